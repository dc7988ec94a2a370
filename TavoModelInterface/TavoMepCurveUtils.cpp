#include "TavoModelInterface/TavoMepCurveUtils.h"

#include <array>

#include "TavoModelInterface/AnnotationTextUtil.h"
#include "TavoModelInterface/IDuct.h"
#include "TavoModelInterface/IMepPositions.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "ZundGeometry/Curves.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // The texts on the curve stand on the new host from now on, each where it is.
        void MoveTexts(const IMepCurve& curve, const IMepCurve& newHost)
        {
            IDocument* const document = curve.GetDocument();
            for (const ElementId& id : document->GetRelatedElementIds(curve.GetElementId()))
            {
                IMepAnnotationText* const text = AnnotationTextUtil::GetAnnotationText(document->GetElement(id));
                if (!text || text->GetHostElementId() != curve.GetElementId())
                    continue;
                text->SetHostElementId(newHost.GetElementId());
                text->SetHostElementLocationPositions(
                    AnnotationTextUtil::CalculateHostElementLocationPoints(document, newHost.GetElementId(), text->GetWorkPlaneId()));
            }
        }

        // The hangers under both curves, and the points of the axes under which they hang.
        std::map<IMepSupportHanger*, Vector3d> FindHangers(const IMepCurve& first, const IMepCurve& second)
        {
            std::map<IMepSupportHanger*, Vector3d> points;
            for (const IMepCurve* const curve : {&first, &second})
                for (const ElementId& id : curve->GetDocument()->GetRelatedElementIds(curve->GetElementId()))
                    if (IMepSupportHanger* const hanger = TavoAndZundElementConverter::ToSupportHanger(curve->GetDocument()->GetElement(id)))
                        points.emplace(hanger, hanger->GetPointOnMepCurve());
            return points;
        }

        // They stay where they are, under the curve that is left.
        void MoveHangers(const std::map<IMepSupportHanger*, Vector3d>& points, const ElementId& absorbedId, const ElementId& keptId)
        {
            for (const auto& [hanger, point] : points)
            {
                std::set<ElementId> curveIds = hanger->GetMepCurveIds();
                if (curveIds.erase(absorbedId) != 0)
                    curveIds.insert(keptId);
                hanger->HangOn(curveIds, point);
            }
        }

        ElementId GetInsulationId(const IMepCurve& curve)
        {
            const IPipe* const pipe = ObjectCast<IPipe>(&curve);
            const IDuct* const duct = ObjectCast<IDuct>(&curve);
            return pipe ? pipe->GetPipeInsulationId() : duct ? duct->GetDuctInsulationId() : ElementId();
        }

        // A curve without insulation takes over that of the other one.
        void MoveInsulation(const IMepCurve& curve, IMepCurve& newHost)
        {
            IElement* const element = curve.GetDocument()->GetElement(GetInsulationId(curve));
            auto* const insulation = ObjectCast<IInsulationLiningBase>(TavoAndZundElementConverter::ToMepCurve(element));
            if (!insulation || newHost.GetDocument()->GetElement(GetInsulationId(newHost)) || !insulation->SetHostCurveId(newHost.GetElementId()))
                return;
            if (IPipe* const pipe = ObjectCast<IPipe>(&newHost))
                pipe->SetPipeInsulationId(element->GetElementId());
            else if (IDuct* const duct = ObjectCast<IDuct>(&newHost))
                duct->SetDuctInsulationId(element->GetElementId());
            insulation->MarkThicknessRdId(); // it is drawn anew, around its new host
        }
    } // namespace

    bool TavoMepCurveUtils::ProjectPointOnMepCurve(const IMepCurve* curve, const Vector3d& point, Vector3d& projected, double tolerance)
    {
        double nearest = Constants::MATH_INFINITY;
        const std::vector<OwnerPtr<ICurve3d>> path = TavoElementUtils::GetPositionPath(curve ? curve->GetElement() : nullptr);
        for (size_t i = 0; i < path.size(); ++i)
        {
            // Only the ends of the whole path are kept free.
            const double parameter = path[i]->GetParameter(point, tolerance);
            const Intervald interval = path[i]->GetInterval();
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

    bool TavoMepCurveUtils::IsStraight(const IMepCurve* curve)
    {
        const IElementPosition* const position = curve && curve->GetElement() ? curve->GetElement()->GetElementPosition() : nullptr;
        return position && ObjectCast<IMepPositionCurve3d>(position->GetPositionGeometry());
    }

    bool TavoMepCurveUtils::CanJoin(const IMepCurve& first, const IMepCurve& second)
    {
        return first.GetElement()->GetBasicInformation()->GetImplementationUid() == second.GetElement()->GetBasicInformation()->GetImplementationUid() &&
               IsStraight(&first) && IsStraight(&second);
    }

    bool TavoMepCurveUtils::Join(IMepCurve* kept, IMepCurve*& absorbed)
    {
        if (!kept || !absorbed || kept == absorbed || kept->GetDocument() != absorbed->GetDocument() || !CanJoin(*kept, *absorbed))
            return false;
        const std::array<Vector3d, 2> keptEnds{kept->GetStartPoint(), kept->GetEndPoint()};
        const std::array<Vector3d, 2> absorbedEnds{absorbed->GetStartPoint(), absorbed->GetEndPoint()};
        int32_t nearOfKept = 0;
        int32_t nearOfAbsorbed = 0;
        double gap = Constants::MATH_INFINITY;
        for (const int32_t i : {0, 1})
            for (const int32_t j : {0, 1})
                if (const double distance = Vector3dUtils::Distance(keptEnds[static_cast<size_t>(i)], absorbedEnds[static_cast<size_t>(j)]); distance < gap)
                {
                    gap = distance;
                    nearOfKept = i;
                    nearOfAbsorbed = j;
                }
        IConnectorManager* const keptConnectors = kept->GetConnectorManager();
        IConnectorManager* const absorbedConnectors = absorbed->GetConnectorManager();
        IConnector* const joint = keptConnectors ? keptConnectors->GetConnectorById(nearOfKept) : nullptr;
        if (!joint || !absorbedConnectors)
            return false;

        const std::map<IMepSupportHanger*, Vector3d> hangers = FindHangers(*kept, *absorbed);
        const Vector3d farEnd = absorbedEnds[static_cast<size_t>(1 - nearOfAbsorbed)];
        if (!(nearOfKept == 0 ? kept->SetStartPoint(farEnd) : kept->SetEndPoint(farEnd)))
            return false;
        if (IConnector* const partner = joint->GetConnectedConnector())
            joint->DisconnectFrom(partner);

        std::vector<std::pair<IConnector*, IConnector*>> connections; // of `kept`, and what joined the other curve there
        for (const auto& connector : absorbedConnectors->GetConnectorsFW())
            for (IConnector* const partner : connector ? connector->GetAllConnectedConnectors() : std::vector<IConnector*>())
            {
                connector->DisconnectFrom(partner);
                if (connector->GetConnectorType() == ConnectorType::Curve)
                    connections.emplace_back(kept->AddCurveConnector(connector->GetCoordinate().GetOrigin()), partner);
                else if (connector->GetConnectorId() != nearOfAbsorbed)
                    connections.emplace_back(joint, partner);
            }
        MoveTexts(*kept, *kept);
        MoveTexts(*absorbed, *kept);
        MoveHangers(hangers, absorbed->GetElementId(), kept->GetElementId());
        MoveInsulation(*absorbed, *kept);
        kept->GetDocument()->DeleteElement(absorbed->GetElementId());
        absorbed = nullptr;
        for (const auto& [own, partner] : connections)
            if (own)
                own->ConnectTo(partner);
        return true;
    }
} // namespace tavo
