/*
 * Tells the regeneration which data the two calculators of a fitting depend on, and holds helpers
 * for matching a fitting's section to its partner's. The drive parameter side walks the fitting's
 * connectors, finds the partner of each and reports ids according to whether that partner belongs
 * to a curve or an instance. The transform side depends on the fitting's own symbol graphics and
 * position. Since those graphics carry the new sizes, placing comes after the parameters have been
 * written and the family has been rebuilt.
 */
#include "TavoModel/MepInstance/FittingBaseCalculators.h"

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IMepInstanceBuildingStoreyData.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Reports what a fitting takes from a connected curve. Section size and reference plane
        // are reported for any kind of connection. The far end is added when the curve is joined
        // by one of its ends and the fitting's own connector has a parameter bound to its angle.
        void ReportCurve(const IConnector& connector, const IConnector& partner, const IMepCurve& curve, std::vector<RegenDataId>& ids)
        {
            if (partner.GetConnectorType() != ConnectorType::Curve)
            {
                const OwnerPtr<ISectionData> opSectionData = connector.GetSectionData();
                if (!opSectionData)
                    Warn(L"opSectionData为空");
                else if (opSectionData->GetAngleBindingParameterUid().IsValid()) // its direction matters, and so its far end
                {
                    // The two ends of a curve have the ids 0 and 1, which are also the indices of
                    // its control points, so 1 minus the id gives the opposite end: joined at 0,
                    // the point reported is 1, and the other way round.
                    if (const IElementPositionPoints* const points = partner.GetOwnerElement()->GetElementPositionPoints())
                        ids.push_back(points->GetControlPointRdId(1 - partner.GetConnectorId()));
                    else
                        Warn(L"pConnectedElementControlPt为空");
                }
            }
            ids.push_back(curve.GetSectionSizeRdId());
            ids.push_back(curve.GetReferencePlaneRdId());
        }

        // Reports what a fitting takes from a connected fitting or device, which is normally the
        // graphics shape of that instance. A transition reports its id for the later update of
        // drive parameters in place of its graphics, and a cap reports nothing, so a change of the
        // cap does not cause a recalculation through this path.
        void ReportInstance(const IElement& element, std::vector<RegenDataId>& ids)
        {
            const IMepFitting* const fitting = TavoAndZundElementConverter::ToMepFitting(&element);
            if (FittingPartTypeUtils::IsTransitionFitting(fitting))
                return ids.push_back(fitting->GetShouldUpdateDriveParameterLaterRdId());
            if (fitting && FittingPartTypeUtils::IsCapFitting(fitting))
                return;
            if (const auto* const pConnectedInstance = ObjectCast<IInstance>(&element))
                ids.push_back(pConnectedInstance->GetBaseGRepComponent()->GetGraphicsShapeRdId());
            else
                Warn(L"pConnectedInstance为空");
        }
    } // namespace

    void FittingBaseDriveParameterCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const IElement* const pInstance = GetDocument() ? GetDocument()->GetElement(GetRegenDataId().OwnerElementId) : nullptr;
        if (!pInstance)
            return void(Warn(L"pInstance为空"));
        const IMepFitting* const fitting = TavoAndZundElementConverter::ToMepFitting(pInstance);
        if (!fitting)
            return void(Warn(L"pDuctFitting为空"));
        const IConnectorManager* const pConnectorManager = fitting->GetConnectorManager();
        if (!pConnectorManager)
            return void(Warn(L"pConnectorManager为空"));
        // Reported before any partner is looked at, so that a fitting with all connectors free
        // still depends on its connections and is calculated again when one is made.
        ids->push_back(pConnectorManager->GetConnectedRdId());
        ids->push_back(pInstance->GetBasicInformation()->GetBasicInformationRdId());

        for (const OwnerPtr<IConnector>& opConnector : pConnectorManager->GetConnectors())
        {
            if (!opConnector)
            {
                Warn(L"opConnector为空");
                continue;
            }
            const IConnector& connector = *opConnector;
            // A free connector is a normal state and is passed over without a warning.
            const IConnector* const partner = ConnectorUtils::GetPartner(&connector, Joined::InDocument);
            if (!partner)
                continue;
            const IElement* const element = partner->GetOwnerElement();
            if (const IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(element))
                ReportCurve(connector, *partner, *curve, *ids);
            else if (TavoAndZundElementConverter::ToMepInstance(element))
                ReportInstance(*element, *ids);
            else
                Warn(L"目前管件只允许连接管道、管件或者设备");
        }
        // The storey data is optional: an instance without it gets no dependency on a storey.
        if (const IMepInstanceBuildingStoreyData* const data = IMepInstanceBuildingStoreyData::Get(pInstance))
            ids->push_back(data->GetBuildingStoreyIdRdId());
    }

    bool FittingBaseDriveParameterCalculator::IsAlignTypeCenter(const IMepCurve* curve)
    {
        if (!curve)
            return Warn(L"pMepCurve为空");
        // Both directions must be centred; a curve aligned to the centre horizontally but to its
        // top or bottom vertically gives false.
        return curve->GetHorizontalAlignment() == HorizontalAlignment::Centre && curve->GetVerticalAlignment() == VerticalAlignment::Middle;
    }

    // Reads the section of the directly connected partner and writes it to the parameters bound to
    // this connector. A free connector gives false without a warning, while a missing section or
    // an unknown section type gives a warning as well.
    bool FittingBaseDriveParameterCalculator::ModifyConnectorSectionDataBindingParameter(IConnector* connector, bool swapWidthAndHeight)
    {
        if (!connector)
            return Warn(L"pConnector为空");
        const IConnector* const partner = std::as_const(*connector).GetConnectedConnector();
        if (!partner)
            return false;
        const OwnerPtr<ISectionData> section = partner->GetSectionData();
        if (!section)
            return Warn(L"opSectionData为空");
        switch (section->GetSectionType())
        {
        case SectionType::Round:
            // The binding helper takes a radius, so a partner with a diameter of 200 passes on
            // 100.
            return ConnectorUtils::ModifyConnectorRadiusBindingParameter(connector, section->GetDiameter() / 2);
        case SectionType::Rectangular:
        case SectionType::Oval:
            // With the swap, a partner 400 wide and 200 high makes the connector 200 wide and 400
            // high. Ovals are handled by width and height just as rectangles are.
            return swapWidthAndHeight ? ConnectorUtils::ModifyConnectorWidthAndHeightBindingParameter(connector, section->GetHeight(), section->GetWidth())
                                      : ConnectorUtils::ModifyConnectorWidthAndHeightBindingParameter(connector, section->GetWidth(), section->GetHeight());
        default:
            return Warn(L"还未支持此类型截面数据更新");
        }
    }

    void FittingBaseTransformMatrixCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const IElement* const pInstance = GetDocument() ? GetDocument()->GetElement(GetRegenDataId().OwnerElementId) : nullptr;
        if (!pInstance)
            return void(Warn(L"pInstance为空"));
        if (!TavoAndZundElementConverter::ToMepFitting(pInstance))
            return void(Warn(L"pFitting为空"));
        const auto* const instance = ObjectCast<IInstance>(pInstance);
        if (!instance)
            return void(Warn(L"pSymbolGrepComponent为空"));
        ids->push_back(instance->GetSymbolGRepComponent()->GetGraphicsShapeRdId());
        if (const IElementPosition* const position = instance->GetElementPosition())
            ids->push_back(position->GetPositionRdId()); // turned by itself, it comes back to what it joins
    }
} // namespace tavo
