#include "TavoModelInterface/InternalTavoElementUtils.h"

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/ICoilPipe.h"
#include "TavoModelInterface/LinkedModelView.h"
#include "TavoModelInterface/Neighbours/FittingJoint.h"
#include "TavoModelInterface/Neighbours/FittingPlacement.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundGeometry/Body.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    void InternalTavoElementUtils::UpdateFitting(IMepFitting* fitting, bool driveParameters)
    {
        if (!fitting)
            return;
        const std::vector<const IConnector*> partners = ConnectorUtils::GetPartners(*fitting);
        if (driveParameters)
            return void(FittingPlacement::Resize(fitting, partners));
        FittingPlacement::MakeRoom(*fitting, partners);
        if (!FittingPlacement::Place(fitting, partners))
            return;
        FittingPlacement::BringPartnersAside(*fitting, partners);
        FittingPlacement::PutCurveEndsOntoFitting(partners);
    }

    bool InternalTavoElementUtils::TransformCap(IMepFitting* cap)
    {
        UpdateFitting(cap, false);
        return cap != nullptr;
    }

    bool InternalTavoElementUtils::UpdateTapFittingParameters(IMepFitting* tap, IConnector* mainPartner, IConnector* branchPartner)
    {
        return FittingPlacement::Resize(tap, {mainPartner, branchPartner});
    }

    bool InternalTavoElementUtils::TransformTapByTwoConnectors(IMepFitting* tap, IConnector* mainPartner, IConnector* branchPartner)
    {
        return FittingPlacement::PlaceTap(tap, mainPartner, branchPartner);
    }

    bool InternalTavoElementUtils::TransformTrapByTwoConnectors(IConnector* partner0, IConnector* partner1, IMepFitting* trap)
    {
        return TransformTransitionByTwoConnectors(partner0, partner1, trap);
    }

    bool InternalTavoElementUtils::TransformTransitionByTwoConnectors(const IConnector* partner0, const IConnector* partner1, IMepFitting* transition)
    {
        if (!FittingPlacement::Place(transition, {partner0, partner1}))
            return false;
        FittingPlacement::PutCurveEndsOntoFitting({partner0, partner1});
        return true;
    }

    bool InternalTavoElementUtils::ModifyFittingParameters(IMepFitting* fitting, const std::map<std::wstring, TavoParameterValue>& values)
    {
        IElement* const element = fitting ? fitting->GetElement() : nullptr;
        IElementParameters* const parameters = element ? element->GetElementParameters() : nullptr;
        if (!parameters)
            return false;
        bool isAnyWritten = false;
        for (const auto& family : parameters->GetFamilyParameters())
            if (const auto value = family ? values.find(family->GetName()) : values.end(); value != values.end())
                isAnyWritten |= TavoElementUtils::SetParameterValue(element, family->GetParameterDefinitionUid(), value->second.Value);
        return isAnyWritten;
    }

    bool InternalTavoElementUtils::ModifyConnectorAngleBindingParameter(IConnector* connector, double angle)
    {
        const OwnerPtr<ISectionData> section = connector ? connector->GetSectionData() : nullptr;
        return section && TavoElementUtils::SetParameterValue(connector->GetOwnerElement(), section->GetAngleBindingParameterUid(), angle);
    }

    bool InternalTavoElementUtils::SetFittingConnectorOffset(IConnector* connector, double widthOffset, double heightOffset)
    {
        const IElement* const element = connector ? connector->GetOwnerElement() : nullptr;
        const bool isWidthSet = TavoElementUtils::SetParameterValue(element, GetParamDef_OffsetWidthParameter()->GetUid(), widthOffset);
        const bool isHeightSet = TavoElementUtils::SetParameterValue(element, GetParamDef_OffsetHeightParameter()->GetUid(), heightOffset);
        return isWidthSet && isHeightSet;
    }

    bool InternalTavoElementUtils::DeleteTransitionFitting(IMepFitting* transition)
    {
        if (!transition)
            return false;
        const std::vector<const IConnector*> partners = ConnectorUtils::GetPartners(*transition);
        if (partners.size() < 2 || !partners[0] || !partners[1])
            return false;
        auto* const first = const_cast<IConnector*>(partners[0]);
        auto* const second = const_cast<IConnector*>(partners[1]);
        const auto getOwnCurve = [](IConnector& end) { return ConnectorUtils::IsLinked(end) ? nullptr : Converter::ToMepCurve(end.GetOwnerElement()); };
        IMepCurve* curve = getOwnCurve(*first);
        IMepCurve* other = getOwnCurve(*second);
        if (!curve && !other)
            return false;
        IDocument* const document = transition->GetDocument();
        if (curve && other)
        {
            if (!FittingJoint::To(*first).HasSizeOf(FittingJoint::To(*second)))
                return false;
            if (TavoMepCurveUtils::CanJoin(*curve, *other) && TavoMepCurveUtils::AreAlike(*curve, *other))
                return document->DeleteElement(transition->GetElementId()) && TavoMepCurveUtils::Join(curve, other);
        }
        // Straight curves meet where the transition has come between them; else the one that can reaches to the other side. Coil pipes keep their
        // path, and linked ends their place, perhaps a little aside of the transition.
        const auto canReach = [](const IMepCurve* end) { return TavoMepCurveUtils::IsStraight(end) && !Converter::ToCoilPipe(end->GetElement()); };
        const auto getPlace = [&](size_t id) { return ConnectorUtils::GetConnector(*transition, id)->GetCoordinate().GetOrigin(); };
        const bool isFirstHeld = !curve || (other && !canReach(curve) && canReach(other));
        const Vector3d point = canReach(curve) && canReach(other) ? TavoMepCurveUtils::GetMeetingPoint(*first, *second) : getPlace(isFirstHeld ? 0 : 1);
        if ((curve && !first->MoveTo(point)) || (other && !second->MoveTo(point)))
            return false;
        return document->DeleteElement(transition->GetElementId()) && first->ConnectTo(second);
    }

    bool InternalTavoElementUtils::AdjustMepCurveWhileConnectedConnectorChanged(IMepCurve* curve)
    {
        return curve && FittingPlacement::PutEndsOntoInstances(*curve);
    }

    bool InternalTavoElementUtils::IsFittingConnectedWithRiserCurve(const IPipeFitting* fitting, const IModelView* view, const IMepCurve*& riser)
    {
        riser = nullptr;
        const OwnerPtr<IPlane> plane = fitting ? GetWorkPlane(fitting->GetOwnerElement(), view) : nullptr;
        if (!plane)
            return false;
        for (const IConnector* const partner : ConnectorUtils::GetPartners(*fitting))
        {
            const IMepCurve* const curve = partner ? Converter::ToMepCurve(partner->GetOwnerElement()) : nullptr;
            if (curve && Vector3dUtils::IsParallel(curve->GetEndPoint() - curve->GetStartPoint(), plane->GetNormal(), TavoConstants::TavoAngleRadianTolerance))
            {
                riser = curve;
                return true;
            }
        }
        return false;
    }
} // namespace tavo
