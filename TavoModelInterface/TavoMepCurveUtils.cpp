/*
 * Joins straight curves that lie in one line, finds points on curves, and hands over what is
 * attached to some curves to others. Join does the whole handover: a ThingsAlongMepCurves first
 * records what both curves carry, then the kept curve is lengthened, the other one is freed of its
 * connections, the recorded things are put on the kept one, and the other is deleted. The record
 * has to be made while the curves still lie in their former places, since it holds points measured
 * on them. Ends go by the ids of their connectors, 0 for the start and 1 for the end.
 */
#include "TavoModelInterface/TavoMepCurveUtils.h"

#include <algorithm>

#include "TavoModelInterface/AnnotationTextUtil.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/ICableTray.h"
#include "TavoModelInterface/IMepPositions.h"
#include "TavoModelInterface/IMepProvisionOpening.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "TavoModelInterface/Units.h"
#include "ZundGeometry/Curves.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // How far the point lies beyond the curve's ends, and aside. The first counts more: curves of one run may lie aside of each other.
        std::pair<double, double> GetDistance(const IMepCurve& curve, const Vector3d& point)
        {
            // For a curve from (0, 0, 0) to (10, 0, 0) and the point (13, 4, 0) the share is 130 /
            // 100 = 1.3, so the result is 0.3 * 10 = 3 beyond the end and 4 aside.
            const Vector3d start = curve.GetStartPoint();
            const Vector3d axis = curve.GetEndPoint() - start;
            // The lower bound of the divisor keeps a curve without length from dividing by zero:
            // its share is 0, and what counts is the distance from its start.
            const double share = (point - start).Dot(axis) / std::max(axis.Dot(axis), Constants::DOUBLE_EPS);
            return {std::abs(share - std::clamp(share, 0.0, 1.0)) * axis.GetLength(), Vector3dUtils::Distance(start + axis * share, point)};
        }

        // Pairs compare by their first number and only on a tie by the second, so a curve beside
        // which the point lies wins over one that ends before it, however far aside. Of equals the
        // first in the list wins; an empty list gives null.
        IMepCurve* FindNearest(const std::vector<IMepCurve*>& curves, const Vector3d& point)
        {
            return curves.empty() ? nullptr : *std::ranges::min_element(curves, {}, [&](const IMepCurve* curve) { return GetDistance(*curve, point); });
        }

        // Each id but 0 means the end point, so callers get the opposite end with 1 - id.
        Vector3d GetEnd(const IMepCurve& curve, int32_t id)
        {
            return id == 0 ? curve.GetStartPoint() : curve.GetEndPoint();
        }

        // Both the points stored in a text and the foot computed for it come from here, so that
        // they fit each other.
        std::vector<Vector3d> GetPointsInWorkPlane(const IMepCurve& curve, const IMepAnnotationText& text)
        {
            return AnnotationTextUtil::CalculateHostElementLocationPoints(curve.GetDocument(), curve.GetElementId(), text.GetWorkPlaneId());
        }

        // The point of the curve beside which the text stands.
        Vector3d FindFoot(const IMepCurve& curve, const IMepAnnotationText& text)
        {
            const std::vector<Vector3d> points = GetPointsInWorkPlane(curve, text);
            return AnnotationTextUtil::GetNewTextPositionWhenMoveLineTargetElement(text.GetAnchorPosition(), points, points);
        }

        // An end of the first curve and one of the second, by the ids of their connectors.
        std::pair<int32_t, int32_t> FindNearestEnds(const IMepCurve& first, const IMepCurve& second)
        {
            const auto getGap = [&](const std::pair<int32_t, int32_t>& ends) {
                return Vector3dUtils::Distance(GetEnd(first, ends.first), GetEnd(second, ends.second));
            };
            // When several pairs have the same gap, the first in this order is taken.
            return std::ranges::min({std::pair(0, 0), std::pair(0, 1), std::pair(1, 0), std::pair(1, 1)}, {}, getGap);
        }

        // Whether nobody sees that one curve from end to end lies elsewhere than both.
        bool AreInLine(const IMepCurve& first, const IMepCurve& second)
        {
            // Takes the line between the two outer ends and measures how far the two inner ends
            // lie from it. With curves from 0 to 10 and from 12 to 20 on one axis, the line runs
            // from 0 to 20, and 10 and 12 are measured. The gap between the inner ends doesn't
            // matter.
            const auto [nearOfFirst, nearOfSecond] = FindNearestEnds(first, second);
            const Vector3d start = GetEnd(first, 1 - nearOfFirst);
            // The axis must have length 1, because only then is the length of the cross product
            // below the distance from the line.
            const Vector3d axis = (GetEnd(second, 1 - nearOfSecond) - start).Normalize();
            return std::ranges::all_of(std::array{GetEnd(first, nearOfFirst), GetEnd(second, nearOfSecond)},
                                       [&](const Vector3d& point) { return (point - start).Cross(axis).GetLength() <= TavoConstants::MaxUnseenOffset; });
        }

        // The associated level is recognised by its own definition, everything else by its unit.
        bool IsPlaceOrSize(const IParameter& parameter)
        {
            const IParameterDefinition* const definition = parameter.GetParameterDefinition();
            const UniIdentity unit = definition ? definition->GetUnitTypeUid() : UniIdentity();
            return unit == GetUnitUid_TavoLength() || unit == GetUnitUid_TavoArea() || unit == GetUnitUid_TavoSlope() ||
                   parameter.GetParameterDefinitionUid() == GetParamDef_ElementAssociatedLevelBuiltInParameter()->GetUid();
        }

        // What the panel says, but for places and sizes.
        auto ReadPanel(const IMepCurve& curve)
        {
            // The lists are compared as a whole: two curves match only when their parameters come
            // in the same order and each number is exactly equal, without a tolerance. Every value
            // is read in all three forms, so the storage type needs no distinction.
            std::vector<std::tuple<UniIdentity, double, std::wstring, ElementId>> values;
            for (const OwnerPtr<IParameter>& parameter : curve.GetElement()->GetElementParameters()->GetAllParameters())
                if (!IsPlaceOrSize(*parameter))
                    values.emplace_back(parameter->GetParameterDefinitionUid(), parameter->GetValueAsDouble(), parameter->GetValueAsString(),
                                        parameter->GetValueAsElementId());
            return values;
        }

        // False for anything that isn't a cable tray, so two curves of another kind never differ
        // in this.
        bool HasFireProofCoating(const IMepCurve& curve) // which no panel shows
        {
            const ICableTray* const tray = ObjectCast<ICableTray>(&curve);
            return tray && tray->GetHasFireProofCoating();
        }

        // The action must compile for both classes of openings, hence the generic lambdas of the
        // callers. Its result is dropped; an empty action makes this a mere test.
        template <class Action>
        bool WithOpening(IElement* element, const Action& action) // of either kind; false for other elements
        {
            if (auto* const opening = TavoAndZundElementConverter::ToProvisionOpeningNew(element))
                return action(*opening), true;
            auto* const opening = ObjectCast<IMepProvisionOpening_Deprecated>(TavoAndZundElementConverter::ToMepGenericElement(element));
            return opening && (action(*opening), true);
        }
    } // namespace

    // Must run before any of the curves is moved. Taps are not recorded here but in TakeOffTaps,
    // because that also disconnects them.
    ThingsAlongMepCurves::ThingsAlongMepCurves(const std::vector<IMepCurve*>& curves)
    {
        for (const IMepCurve* const curve : curves)
        {
            m_FormerIds.insert(curve->GetElementId());
            m_Covers.Add(*curve);
            for (const ElementId& id : curve->GetDocument()->GetRelatedElementIds(curve->GetElementId()))
            {
                IElement* const element = curve->GetDocument()->GetElement(id);
                // A hanger or opening related to two of the curves is kept once, as its container
                // takes no duplicates. A text is taken only from the curve that hosts it, since
                // its foot is measured on that one.
                if (IMepSupportHanger* const hanger = TavoAndZundElementConverter::ToSupportHanger(element))
                    m_Hangers.emplace(hanger, hanger->GetPointOnMepCurve());
                else if (IMepAnnotationText* const text = AnnotationTextUtil::GetAnnotationText(element);
                         text && text->GetHostElementId() == curve->GetElementId())
                    m_Texts.emplace_back(text, FindFoot(*curve, *text));
                else if (WithOpening(element, [](const auto&) {}))
                    m_Openings.insert(element);
            }
        }
    }

    void ThingsAlongMepCurves::TakeOffTaps(IMepCurve& curve)
    {
        for (IConnector* const connector : ConnectorUtils::GetAllConnectors(curve.GetElement()))
            if (connector && connector->GetConnectorType() == ConnectorType::Curve)
                for (IConnector* const tap : connector->GetAllConnectedConnectors())
                {
                    // What is kept is the place of the curve's own connector, not that of the tap;
                    // PutOn makes the new connector there.
                    m_Taps.emplace_back(tap, connector->GetCoordinate().GetOrigin());
                    connector->DisconnectFrom(tap);
                }
    }

    // With no curves given, texts, hangers and taps are passed over and openings keep their curve
    // ids.
    void ThingsAlongMepCurves::PutOn(const std::vector<IMepCurve*>& curves)
    {
        for (const auto& [text, formerFoot] : m_Texts)
            if (const IMepCurve* const host = FindNearest(curves, text->GetAnchorPosition()))
            {
                text->SetHostElementId(host->GetElementId());
                text->SetHostElementLocationPositions(GetPointsInWorkPlane(*host, *text));
                // Moves the text by as much as its foot has moved, so its offset from the curve
                // stays: with the foot formerly at (5, 0) and now at (5, 1), an anchor at (5, 3)
                // goes to (5, 4).
                text->SetAnchorPosition(text->GetAnchorPosition() + FindFoot(*host, *text) - formerFoot); // the run may have gone aside, or end before it
            }
        for (const auto& [hanger, point] : m_Hangers)
            if (const IMepCurve* const host = FindNearest(curves, point))
            {
                // Curves outside the recorded ones stay with the hanger: if it hangs on 7, 8 and
                // 9, the record holds 7 and 8, and the host is 7, it then hangs on 7 and 9.
                std::set<ElementId> curveIds = hanger->GetMepCurveIds();
                std::erase_if(curveIds, [&](const ElementId& id) { return m_FormerIds.contains(id); });
                curveIds.insert(host->GetElementId());
                hanger->HangOn(curveIds, point);
            }
        for (IElement* const element : m_Openings)
            WithOpening(element, [&](auto& opening) {
                const IMepCurve* const host = FindNearest(curves, opening.GetPositionPoint());
                std::vector<ElementId> curveIds;
                // Each former id is replaced by the host's where it stands, and an id already
                // listed is left out: 7, 9, 8 with 7 and 8 recorded and 7 as host becomes 7, 9.
                // The order of the others stays.
                for (const ElementId& id : opening.GetMepCurveIds())
                    if (const ElementId curveId = host && m_FormerIds.contains(id) ? host->GetElementId() : id; !std::ranges::count(curveIds, curveId))
                        curveIds.push_back(curveId);
                opening.SetMepCurveIds(curveIds);
            });
        for (const auto& [tap, point] : m_Taps)
            if (IMepCurve* const host = FindNearest(curves, point))
                if (IConnector* const connector = host->AddCurveConnector(point))
                    connector->ConnectTo(tap);
        m_Covers.PutOn(curves);
    }

    // Tries each piece of the path and keeps the nearest foot that lies within its piece. When
    // none does, `projected` is left as it was.
    bool TavoMepCurveUtils::ProjectPointOnMepCurve(const IMepCurve* curve, const Vector3d& point, Vector3d& projected, double tolerance)
    {
        double nearest = Constants::MATH_INFINITY;
        const std::vector<OwnerPtr<ICurve3d>> path = TavoElementUtils::GetPositionPath(curve ? curve->GetElement() : nullptr);
        for (size_t i = 0; i < path.size(); ++i)
        {
            // Only the ends of the whole path are kept free.
            const double parameter = path[i]->GetParameter(point, tolerance);
            const Intervald interval = path[i]->GetInterval();
            // With two pieces from 0 to 10 and a tolerance of 1, the first accepts 1 to 10 and the
            // second 0 to 9; a single piece accepts 1 to 9. Without this distinction, points near
            // an inner joint would be refused.
            const double start = interval.GetMin() + (i == 0 ? tolerance : 0), end = interval.GetMax() - (i + 1 == path.size() ? tolerance : 0);
            const Vector3d foot = path[i]->GetPointByParameter(parameter);
            const double distance = Vector3dUtils::Distance(foot, point);
            if (parameter < start || parameter > end || distance >= nearest)
                continue;
            nearest = distance;
            projected = foot;
        }
        return nearest < Constants::MATH_INFINITY;
    }

    Vector3d TavoMepCurveUtils::GetPlaceOfJoined(const IConnector& alongCurve)
    {
        const Vector3d place = ConnectorUtils::GetConnectedCoordinate(alongCurve).GetOrigin();
        const IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(alongCurve.GetOwnerElement());
        const IElement* const joined = alongCurve.GetConnectedElement();
        if (!curve || !joined || !ConnectorUtils::IsAirTerminalOnDuct(*joined))
            return place;
        // A terminal sits on the duct's face, so only the part of its offset that runs along the
        // axis is added to the start: for a duct from (0, 0, 0) to (10, 0, 0), a place at (4, 0,
        // 1) gives (4, 0, 0).
        const Vector3d start = curve->GetStartPoint();
        return start + TavoMathUtils::GetProjectVector(place - start, curve->GetEndPoint() - start);
    }

    // Both limits are themselves allowed. CanJoin doesn't ask for lengths.
    bool TavoMepCurveUtils::HasAllowedLength(double length)
    {
        return length >= TavoConstants::MinMepCurveLength && length <= TavoConstants::MaxMepCurveLength;
    }

    // Judged by the class of the position's geometry, not by the points; without a curve, element
    // or position it is false.
    bool TavoMepCurveUtils::IsStraight(const IMepCurve* curve)
    {
        const IElementPosition* const position = curve && curve->GetElement() ? curve->GetElement()->GetElementPosition() : nullptr;
        return position && ObjectCast<IMepPositionCurve3d>(position->GetPositionGeometry());
    }

    // Straightness must be asked besides the line, because AreInLine looks at nothing but the
    // ends, and those of a bent path may also lie in one line. Types and parameters are left to
    // AreAlike.
    bool TavoMepCurveUtils::CanJoin(const IMepCurve& first, const IMepCurve& second)
    {
        return first.GetElement()->GetBasicInformation()->GetImplementationUid() == second.GetElement()->GetBasicInformation()->GetImplementationUid() &&
               IsStraight(&first) && IsStraight(&second) && AreInLine(first, second);
    }

    // Says nothing of where the curves lie; that is for CanJoin.
    bool TavoMepCurveUtils::AreAlike(const IMepCurve& first, const IMepCurve& second)
    {
        return first.GetTypeId() == second.GetTypeId() && ReadPanel(first) == ReadPanel(second) && HasFireProofCoating(first) == HasFireProofCoating(second);
    }

    // Each return of false comes before anything is disconnected or deleted. On success `absorbed`
    // is null.
    bool TavoMepCurveUtils::Join(IMepCurve* kept, IMepCurve*& absorbed)
    {
        if (!kept || !absorbed || kept == absorbed || kept->GetDocument() != absorbed->GetDocument() || !CanJoin(*kept, *absorbed))
            return false;
        // Has to be found before the kept curve changes, as all that follows tells near from far
        // by these ids. For curves from 0 to 10 and from 12 to 20 they are 1 and 0, and the kept
        // curve's end goes from 10 to 20.
        const auto [nearOfKept, nearOfAbsorbed] = FindNearestEnds(*kept, *absorbed);
        IConnectorManager* const keptConnectors = kept->GetConnectorManager();
        IConnectorManager* const absorbedConnectors = absorbed->GetConnectorManager();
        IConnector* const joint = keptConnectors ? keptConnectors->GetConnectorById(nearOfKept) : nullptr;
        if (!joint || !absorbedConnectors)
            return false;

        ThingsAlongMepCurves things({kept, absorbed});
        const Vector3d farEnd = GetEnd(*absorbed, 1 - nearOfAbsorbed);
        if (!(nearOfKept == 0 ? kept->SetStartPoint(farEnd) : kept->SetEndPoint(farEnd)))
            return false;
        // The joint now lies at the far end. What was connected to it between the curves must go,
        // so that it is free for the partners there.
        if (IConnector* const partner = joint->GetConnectedConnector())
            joint->DisconnectFrom(partner);

        // Must come before the loop below, which tells connectors apart only by whether their id
        // is that of the near end, and so would take a tap for a partner at the far end.
        things.TakeOffTaps(*absorbed);
        std::vector<IConnector*> partners; // at the far end
        for (const auto& connector : absorbedConnectors->GetConnectorsFW())
            for (IConnector* const partner : connector ? connector->GetAllConnectedConnectors() : std::vector<IConnector*>())
            {
                connector->DisconnectFrom(partner);
                // Partners at the near end are disconnected too, but not remembered: they lay
                // between the curves.
                if (connector->GetConnectorId() != nearOfAbsorbed)
                    partners.push_back(partner);
            }
        // Comes before the deletion, so that hangers, texts and openings already name the kept
        // curve when the other one goes.
        things.PutOn({kept});
        kept->GetDocument()->DeleteElement(absorbed->GetElementId());
        absorbed = nullptr;
        for (IConnector* const partner : partners)
            joint->ConnectTo(partner);
        return true;
    }

    // For ends at (0, 0) along x and at (4, 4) along y the axes cross at (4, 0). That is 2.8 from
    // the middle (2, 2) and the ends are 5.7 apart, so the crossing is taken.
    Vector3d TavoMepCurveUtils::GetMeetingPoint(const IConnector& first, const IConnector& second)
    {
        const Coordinate3d ends[] = {first.GetCoordinate(), second.GetCoordinate()};
        const Vector3d middle = (ends[0].GetOrigin() + ends[1].GetOrigin()) * 0.5;
        if (Vector3dUtils::IsParallel(ends[0].GetZ(), ends[1].GetZ(), TavoConstants::TavoAngleRadianTolerance))
            return middle;
        const Vector3d bend = TavoMathUtils::GetNearestPoint(ends[1].GetOrigin(), ends[1].GetZ(), ends[0].GetOrigin(), ends[0].GetZ()).value_or(middle);
        // Axes that are almost parallel may cross far away. A crossing that lies no nearer to the
        // middle than the ends lie to each other is given up for the middle.
        return Vector3dUtils::Distance(bend, middle) < Vector3dUtils::Distance(ends[0].GetOrigin(), ends[1].GetOrigin()) ? bend : middle;
    }
} // namespace tavo
