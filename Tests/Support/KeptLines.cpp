/*
 * Remembers the ends of all straight curves in a document, then tells after an edit which of them
 * lie off their former lines and which of those had no need to. A KeptLines is therefore built
 * before the edit and asked after it. HasLeft compares a curve with its former line, and
 * DescribeNeedlesslyMoved adds a check of each end through CanStayAt, which looks at the joints as
 * they are after the edit.
 */
#include "Support/KeptLines.h"

#include <algorithm>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"

using namespace zund;
using namespace tavo;

namespace sample
{
    namespace
    {
        constexpr double Tolerance = 0.01;

        // Gives null for wires and for curves that aren't straight, so callers treat these as
        // having no line to keep.
        const IMepCurve* ToStraightCurve(const IElement* element)
        {
            const IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(element);
            return !TavoAndZundElementConverter::ToWire(element) && TavoMepCurveUtils::IsStraight(curve) ? curve : nullptr;
        }

        // Measures to the endless line through both points, so stretching or shortening a curve
        // along itself counts as no move. For a line from (0, 0) to (10, 0), the point (25, 3) is
        // 3 away, though it lies well past the end.
        double GetDistance(const std::array<Vector3d, 2>& line, const Vector3d& point)
        {
            return (point - line[0]).Cross((line[1] - line[0]).Normalize()).GetLength();
        }

        // True for the element itself, for one connected directly, and for one reached through a
        // transition.
        bool IsNextTo(const IElement& element, const IElement& other)
        {
            return &element == &other || std::ranges::any_of(ConnectorUtils::GetAllConnectors(&element), [&](const IConnector* connector) {
                const IConnector* const behind = ConnectorUtils::GetConnectedConnectorSkipTransition(connector);
                return connector->GetConnectedElement() == &other || (behind && behind->GetOwnerElement() == &other);
            });
        }
    } // namespace

    // Keeps a reference, so the document has to outlive this object. Wires and bent curves aren't
    // recorded.
    KeptLines::KeptLines(const IDocument& document) : m_Document(document)
    {
        for (const IElement* const element : document.GetAllElements())
            if (const IMepCurve* const curve = ToStraightCurve(element))
                m_FormerEnds[element->GetElementId()] = {curve->GetStartPoint(), curve->GetEndPoint()};
    }

    // The id has to be that of a curve recorded by the constructor; at() throws for others.
    bool KeptLines::HasLeft(const ElementId& id) const
    {
        const IMepCurve* const curve = ToStraightCurve(m_Document.GetElement(id));
        const Ends& former = m_FormerEnds.at(id);
        return !curve || GetDistance(former, curve->GetStartPoint()) > Tolerance || GetDistance(former, curve->GetEndPoint()) > Tolerance;
    }

    std::string KeptLines::DescribeNeedlesslyMoved(const ElementId& draggedId) const
    {
        const IElement* const dragged = m_Document.GetElement(draggedId);
        std::string text;
        // HasLeft is also true for a curve that is gone, hence the separate check that the element
        // still exists. Both ends have to be able to stay, or the move was needed. If the dragged
        // element itself is gone, nothing is reported.
        for (const auto& [id, former] : m_FormerEnds)
            if (dragged && id != draggedId && m_Document.GetElement(id) && HasLeft(id) && CanStayAt(id, former, 0, *dragged) &&
                CanStayAt(id, former, 1, *dragged))
                text += "needn't have moved: " + std::to_string(id.GetValue()) + "\n";
        return text;
    }

    // Whether all that is joined there could meet the former line: the other curves of a fitting by being stretched themselves, by up to half of their
    // lengths. What is next to the dragged element has to be where it is.
    bool KeptLines::CanStayAt(const ElementId& id, const Ends& former, size_t end, const IElement& dragged) const
    {
        const IElement* const curve = m_Document.GetElement(id);
        const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(curve);
        const IConnector* const joint = ConnectorUtils::GetConnectedConnectorSkipTransition(connectors[end]);
        // A curve with more than two connectors is never reported as needlessly moved. With just
        // two, an end joined to nothing can stay anywhere.
        if (connectors.size() > 2 || !joint)
            return connectors.size() == 2;
        const IElement& element = *joint->GetOwnerElement();
        // Such a joint can't be expected to shift, so the former line has to pass through where it
        // is now.
        if (!TavoAndZundElementConverter::ToMepFitting(&element) || IsNextTo(element, dragged))
            return GetDistance(former, joint->GetCoordinate().GetOrigin()) <= Tolerance;
        const Vector3d axis = former[1] - former[0];
        std::optional<Vector3d> meeting;
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&element))
        {
            const IConnector* const far = connector == joint ? nullptr : ConnectorUtils::GetConnectedConnectorSkipTransition(connector);
            const IMepCurve* const other = far ? ToStraightCurve(far->GetOwnerElement()) : nullptr;
            if (!other || other->GetElementId() == id)
                continue;
            const Vector3d way = other->GetEndPoint() - other->GetStartPoint();
            const std::optional<Vector3d> point = TavoMathUtils::GetNearestPoint(other->GetStartPoint(), way, former[0], axis);
            // Half of the shorter of the two lengths: with 1000 for the former line and 600 for
            // the other curve, the meeting point may be at most 300 from the former end and 300
            // from the other curve's present end.
            const double most = std::min(way.GetLength(), axis.GetLength()) / 2;
            if (!point || GetDistance(former, *point) > Tolerance || (meeting && !Vector3dUtils::IsEqual(*meeting, *point, Tolerance)) ||
                Vector3dUtils::Distance(*point, former[end]) > most || Vector3dUtils::Distance(*point, far->GetCoordinate().GetOrigin()) > most)
                return false;
            // With several other curves, as at a tee, each has to meet the former line at this
            // same point.
            meeting = point;
        }
        // Still empty if the fitting joins no other straight curve; then nothing shows that the
        // end could have stayed.
        return meeting.has_value();
    }
} // namespace sample
