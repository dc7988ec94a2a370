// What the fittings of pipes, ducts, cable trays and conduits share: how one is created, its connectors, which come from
// its family, its grips, its parameters and their groups.
#pragma once

#include "TavoModel/MepCurve/MepCurveComponents.h"
#include "TavoModel/MepInstance/ConnectorPositionPoints.h"
#include "TavoModel/MepInstance/MepInstanceTransformationComponent.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    // An instance of the family, with the fitting's data and all components. Null, and nothing left in the document, when it fails.
    zund::IInstance* CreateFittingInstance(const MepInstanceInput& input, const std::wstring& name, const zund::UniIdentity& implementationUid,
                                           zund::OwnerPtr<IMepFitting> fitting);

    // Makes the connectors that the family defines, and keeps them up to date: the main one, the one linked to it, then the
    // others by their direction, counter-clockwise from the main axis.
    class MepFittingUpdateCustomProcessorForConnectorData final : public zund::NdbObjectSchematic, public zund::IInstanceUpdateCustomProcessor
    {
        ZUND_PERSISTED(tavo::MepFittingUpdateCustomProcessorForConnectorData, zund::NdbObjectSchematic, "A3A24162 - E309 - 4615 - AE17 - B8611F5901F5",
                       zund::IInstanceUpdateCustomProcessor)

    public:
        bool IsPostProcessNeeded() const override { return true; }
        bool PostProcess(zund::IInstance* instance) override;
    };

    class MepFittingPositionPoints final : public ConnectorPositionPoints
    {
        ZUND_PERSISTED(tavo::MepFittingPositionPoints, tavo::MepInstancePositionPoints, "E106D9FA - 49BE - 4ADD - AF8E - 91047CFCB511")

    public:
        using ConnectorPositionPoints::ConnectorPositionPoints;
    };

    class MepFittingTransformationComponent final : public MepInstanceTransformationComponent
    {
        ZUND_PERSISTED(tavo::MepFittingTransformationComponent, zund::NdbObjectSchematic, "DA4E4B66 - 827E-4465 - A925 - E0606104EB07",
                       MepInstanceTransformationComponent)
    };

    class MepFittingParametersCustomizer final : public MepCurveParametersCustomizer
    {
        ZUND_PERSISTED(tavo::MepFittingParametersCustomizer, tavo::MepCurveParametersCustomizer, "5914A826 - E5CC - 494F - 9340 - 5CEE9F7BE308")

    public:
        using MepCurveParametersCustomizer::MepCurveParametersCustomizer;
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override;
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override;
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override;
        bool IsParameterModifiable(int definitionId) const override;
    };

    // Gathers the sizes in one group, and keeps the basic properties and the offsets out of the panel.
    class MepFittingParameterGroupBehavior final : public zund::NdbObjectSchematic, public zund::IElementParameterGroupOverride
    {
        ZUND_PERSISTED(tavo::MepFittingParameterGroupBehavior, zund::NdbObjectSchematic, "B2501A98 - E8B9 - 4F34 - B6F2 - FAFA8F0C6E50",
                       zund::IElementParameterGroupOverride)
        TAVO_COMPONENT_OWNER(pOwnerElement)

    public:
        void AdjustParameterGroup(const std::vector<zund::ParameterGroup>& groups, std::vector<zund::ParameterGroup>& adjusted) const override;
        void LastHostOperation() override {}

    private:
        zund::IElement* m_pOwnerElement = nullptr;
    };
} // namespace tavo
