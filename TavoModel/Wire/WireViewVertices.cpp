/*
 * Works out where a view shows the points of a wire. The constructor finds the partner of each
 * end, takes the end points that the view uses and then adjusts the neighbouring corners so that
 * the stretches keep their directions where possible. GetCutVertices goes further and trims both
 * ends where the wire leaves the symbols of its partners. It works on copies, so GetVertices still
 * gives the untrimmed points.
 */
#include "TavoModel/Wire/WireViewVertices.h"

#include <algorithm>
#include <optional>

#include "TavoModel/Graphics/DetailLevels.h"
#include "TavoModel/MepCurve/MepCurveRegenGRepUtils.h"
#include "TavoModel/MepCurve/MepCurveViewShape.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "ZundGeometry/Algorithms.h"
#include "ZundModel/Family.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Where the lines through a and b, and through c and d, meet in plan; none for parallel ones.
        std::optional<Vector3d> FindMeeting(const Vector3d& a, const Vector3d& b, const Vector3d& c, const Vector3d& d, double z)
        {
            // Both lines are laid at height z, so that stretches at different heights can still
            // meet; the result has that height too.
            const OwnerPtr<ILine3d> first = ILine3d::Create({a.Vec2d(), z}, {b.Vec2d(), z});
            const OwnerPtr<ILine3d> second = ILine3d::Create({c.Vec2d(), z}, {d.Vec2d(), z});
            std::vector<Vector3d> points;
            return first && second && TavoMathUtils::IntersectCurve3ds(first.get(), second.get(), 3, points) ? std::optional(points.front()) : std::nullopt;
        }

        // Compares in plan only; heights play no part.
        bool HaveSameDirection(const Vector3d& from, const Vector3d& to, const Vector3d& otherFrom, const Vector3d& otherTo)
        {
            return (to - from).Vec2d().Normalize() == (otherTo - otherFrom).Vec2d().Normalize();
        }

        // Draws the first point out to where the whole wire crosses the curves for the last time; what lies before goes.
        void CutStart(std::vector<ViewVertex>& vertices, const std::vector<ViewVertex>& whole, const std::vector<OwnerPtr<ICurve2d>>& curves)
        {
            // Goes backwards from the last stretch, so the first stretch with a crossing is the
            // one where the wire finally leaves the symbol. Needs at least two points, which
            // GetCutVertices checks.
            for (size_t segment = whole.size() - 1; segment-- > 0;)
            {
                // A stretch that gives no line in plan can't be crossed and is passed over.
                const OwnerPtr<ILine2d> line = ILine2d::Create(whole[segment].Point.Vec2d(), whole[segment + 1].Point.Vec2d());
                std::vector<OwnerPtr<ICurveCurveIntersection2d>> crossings;
                for (const OwnerPtr<ICurve2d>& curve : curves)
                    if (std::vector<OwnerPtr<ICurveCurveIntersection2d>> found;
                        line && AlgorithmIntersect::Intersect(curve.get(), line.get(), found, Constants::DISTANCE_ITERATION_EPS))
                        std::ranges::move(found, std::back_inserter(crossings));
                if (crossings.empty())
                    continue;
                const auto getParameter = [](const OwnerPtr<ICurveCurveIntersection2d>& crossing) { return crossing->GetParameterOnSecond(); };
                // The parameter runs along the stretch, so the largest one is the crossing
                // farthest from the start.
                const double last = getParameter(*std::ranges::max_element(crossings, {}, getParameter));
                vertices.front().Point = {line->GetPointByParameter(last), vertices.front().Point.GetZ()};
                // Removes the corners inside the symbol. With five points and a crossing between
                // points 2 and 3, points 1 and 2 go, leaving the moved start and points 3 and 4.
                // The limit keeps the last point, since the first cut may have left fewer points
                // here than in the whole wire.
                vertices.erase(vertices.begin() + 1, vertices.begin() + 1 + static_cast<std::ptrdiff_t>(std::min(segment, vertices.size() - 2)));
                return;
            }
        }
    } // namespace

    WireViewVertices::WireViewVertices(const IWire& wire, const IModelView* view, const ILinkElementProxy* startProxy, const ILinkElementProxy* endProxy)
        : m_View(view)
    {
        for (const Vector3d& vertex : wire.GetVertices())
            m_Vertices.push_back({vertex});
        if (m_Vertices.size() < 2 || !view)
        {
            Warn(view ? L"导线至少两个点" : L"pModelView为空");
            return;
        }
        // Has to come before the points are requested, because the proxies found here are passed
        // along with them.
        FindEnd(wire, 0, startProxy);
        FindEnd(wire, 1, endProxy);

        MepCurve2dConnectedPoints points(m_Vertices.front().Point, m_Vertices.back().Point);
        points.StartLinkProxy = m_Ends[0].Proxy;
        points.EndLinkProxy = m_Ends[1].Proxy;
        MepCurveRegenGRepUtils::GetMepCurve2dConnectedConnectorPoints(ConnectorUtils::GetModelViewUserDataIdInFamily(view), wire.GetConnectorManager(), points,
                                                                      true, true);
        if (view->GetDetailLevel() != FineDetail)
            MepCurveViewShape::ZoomsToViewScale(&wire, view, points.UsedStartPoint, points.UsedEndPoint, !m_Ends[0].Proxy, !m_Ends[1].Proxy);
        // How far the view has shifted each end from its stored place; the corners are adjusted by
        // these amounts.
        m_Ends[0].Move = points.UsedStartPoint - points.StartPoint;
        m_Ends[1].Move = points.UsedEndPoint - points.EndPoint;
        m_Vertices.front() = {points.UsedStartPoint, m_Ends[0].Partner != nullptr};
        m_Vertices.back() = {points.UsedEndPoint, m_Ends[1].Partner != nullptr};

        // From here on the outer points are already the shifted ones, while the corners are still
        // as stored.
        if (m_Vertices.size() > 3)
            AdjustOuterCorners();
        else if (m_Vertices.size() == 3)
            AdjustOnlyCorner();
        else if (m_Vertices.front().IsConnectedEnd != m_Vertices.back().IsConnectedEnd) // a straight wire keeps length and direction
        {
            const bool isStartFree = m_Vertices.back().IsConnectedEnd;
            Vector3d& free = (isStartFree ? m_Vertices.front() : m_Vertices.back()).Point;
            // The free end follows the connected one: if the start of a wire from (0, 0) to (1000,
            // 0) shifts by (0, 50), the end goes to (1000, 50).
            free = free + m_Ends[isStartFree ? 1 : 0].Move;
        }
    }

    void WireViewVertices::FindEnd(const IWire& wire, int32_t id, const ILinkElementProxy* proxy)
    {
        const IConnector* const connector = ConnectorUtils::GetConnector(wire, id);
        if (!connector)
            return void(Warn(id == 0 ? L"pConnectorStart为空" : L"pConnectorEnd为空"));
        End& end = m_Ends[static_cast<size_t>(id)];
        end.Partner = connector->GetConnectedConnector();
        end.Proxy = proxy;
        // A proxy given by the caller wins. Otherwise, a partner in another document is reached
        // through the element that the join names.
        if (!proxy && end.Partner && ConnectorUtils::IsInTwoDocument(connector, end.Partner))
            end.Proxy = ObjectCast<ILinkElementProxy>(connector->GetConnectedElementViaElementJoin());
    }

    // --- corners ---

    void WireViewVertices::AdjustOnlyCorner()
    {
        const Vector3d &start = m_Vertices[0].Point, &end = m_Vertices[2].Point;
        Vector3d& corner = m_Vertices[1].Point;
        // Where the corner would go if it moved along with the start, or with the end on the next
        // line. The line from each outer point to its own candidate keeps the old direction of
        // that stretch.
        const Vector3d withStart = corner + m_Ends[0].Move;
        const Vector3d withEnd = corner + m_Ends[1].Move;
        if (const std::optional<Vector3d> meeting = FindMeeting(start, withStart, end, withEnd, corner.GetZ()))
        {
            // Take (0, 0), (1000, 0), (1000, 800), with the start shifted by (0, 50) and the end
            // by (-30, 0). The lines y = 50 and x = 970 meet at (970, 50), which becomes the
            // corner. If the meeting point lay behind one of the ends, that stretch would turn
            // round, so the corner stays as stored.
            if (HaveSameDirection(start, *meeting, start, withStart) && HaveSameDirection(end, *meeting, end, withEnd))
                corner = *meeting;
        }
        else if (m_Ends[0].Partner && m_Ends[1].Partner) // a straight wire: the longer part keeps its length
            corner = (withStart - start).Vec2d().GetLength() > (withEnd - end).Vec2d().GetLength() ? withStart : withEnd;
    }

    void WireViewVertices::AdjustOuterCorners()
    {
        // Slides the corner next to a connected end along the following stretch, so that both
        // stretches keep their directions. If the start shifts by (0, 50) before a corner at
        // (1000, 0) that leads on to (1000, 800), the corner goes to (1000, 50). An end without a
        // partner gives nothing.
        const auto find = [this](const End& end, size_t first, size_t second, size_t third) {
            const Vector3d& corner = m_Vertices[second].Point;
            return end.Partner ? FindMeeting(m_Vertices[first].Point, corner + end.Move, corner, m_Vertices[third].Point, corner.GetZ()) : std::nullopt;
        };
        const size_t last = m_Vertices.size() - 1;
        Vector3d& atStart = m_Vertices[1].Point;
        Vector3d& atEnd = m_Vertices[last - 1].Point;
        // Both are found before either is written: in a wire of four points, each corner is the
        // third point of the other.
        const std::optional<Vector3d> newAtStart = find(m_Ends[0], 0, 1, 2);
        const std::optional<Vector3d> newAtEnd = find(m_Ends[1], last, last - 1, last - 2);
        // If the two corners would pass each other and reverse the part between them, both stay
        // where they are.
        if (newAtStart && newAtEnd && !HaveSameDirection(atStart, atEnd, *newAtStart, *newAtEnd))
            return;
        atStart = newAtStart.value_or(atStart);
        atEnd = newAtEnd.value_or(atEnd);
    }

    // --- symbols ---

    std::vector<ViewVertex> WireViewVertices::GetCutVertices() const
    {
        std::vector<ViewVertex> vertices = m_Vertices;
        std::vector<ViewVertex> whole = m_Vertices; // for both: the symbols may overlap
        for (const End& end : m_Ends)               // the second one from behind
        {
            // An end whose partner has no outline gives no curves, and CutStart then leaves that
            // end alone.
            if (m_View && whole.size() > 1)
                CutStart(vertices, whole, GetOutline(end));
            // Turning both lists round lets CutStart treat the end as a start; the second pass
            // turns them back into their original order.
            std::ranges::reverse(vertices);
            std::ranges::reverse(whole);
        }
        return vertices;
    }

    // What the view draws of the lamp, board or fitting; null for a wire, which would ask for this one's points in turn.
    OwnerPtr<IGraphicsElementShape> WireViewVertices::CreateSymbol(const End& end) const
    {
        const IElement* const element = end.Partner ? end.Partner->GetOwnerElement() : nullptr;
        if (!ObjectCast<IInstance>(element))
            return nullptr;
        // The view keeps shapes by element id, and an id means something only in its own document,
        // so a partner in a linked document is not looked up.
        const IGraphicsElementShape* const kept =
            element->GetDocument() == m_View->GetDocument() ? m_View->GetElementViewSpecificShape(element->GetElementId()) : nullptr;
        // Cloned because the shape is changed below. The sources are tried in order: the shape
        // kept by the view, one newly made for it, and last the general graphics of the element.
        OwnerPtr<IGraphicsElementShape> shape = kept ? OwnerCast<IGraphicsElementShape>(kept->Clone()) : nullptr;
        const IElementViewSpecificShapeComponent* const component = element->GetElementViewSpecificShapeComponent();
        if (!shape && component)
            shape = component->CreateViewSpecificElementShape(m_View);
        if (shape)
            MepGrepUtils::ReplaceGRepReferenceWithGRep(element->GetDocument(), shape);
        else
            shape = MepGrepUtils::CloneGRepReferenceWithGRep(element);
        // A linked partner is drawn in the coordinates of its own document and has to be brought
        // into those of the host before it can be crossed with the wire.
        if (shape && end.Proxy)
            shape->Transform(ConnectorUtils::GetLinkedDatasetToHostDatasetLatestTransformMat(end.Proxy));
        return shape;
    }

    std::vector<OwnerPtr<ICurve2d>> WireViewVertices::GetOutline(const End& end) const
    {
        std::vector<OwnerPtr<ICurve2d>> outline;
        const OwnerPtr<IGraphicsElementShape> symbol = CreateSymbol(end);
        TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(symbol.get(), [&](const IGraphicsNode* node) {
            const auto* const curve = ObjectCast<IGraphicsCurve3d>(node);
            // Only curves with a visibility filter that shows them in this view count, so hidden
            // lines of the symbol don't cut the wire.
            const IGraphicsNodeVisibilityFilter* const filter = curve && curve->GetCurve() ? curve->GetVisibilityFilter() : nullptr;
            if (!filter || !filter->IsVisible(m_View))
                return;
            // Flattened to plan, as CutStart looks for crossings in two dimensions; a curve with
            // no flat form is left out.
            if (OwnerPtr<ICurve2d> flat = curve->GetCurve()->ToCurve2d(Coordinate3d()))
                outline.push_back(std::move(flat));
        });
        return outline;
    }
} // namespace tavo
