// The components of a device: its connectors, which come from its family, its panel, its grips, and how it moves.
#pragma once

#include "TavoModel/MepCurve/MepCurveComponents.h"
#include "TavoModel/MepInstance/ConnectorPositionPoints.h"
#include "TavoModel/MepInstance/MepInstanceTransformationComponent.h"

namespace tavo
{
    // Connectors keep their numbers, connections and systems when the family changes; new ones come in a fixed order: those of
    // radiators by their place, others by the serial numbers in their ids, the main one first.
    class DeviceUpdateCustomProcessorForConnectorData final : public zund::NdbObjectSchematic, public zund::IInstanceUpdateCustomProcessor
    {
        ZUND_PERSISTED(tavo::DeviceUpdateCustomProcessorForConnectorData, zund::NdbObjectSchematic, "84ACD4F6 - 26DB - 4C8A - B7C8 - 7F7E29130FD8",
                       zund::IInstanceUpdateCustomProcessor)

    public:
        bool IsPostProcessNeeded() const override { return true; }
        bool PostProcess(zund::IInstance* instance) override;
    };

    class MepDevicePositionPoints final : public ConnectorPositionPoints
    {
        ZUND_PERSISTED(tavo::MepDevicePositionPoints, tavo::MepInstancePositionPoints, "CE667ADC - 024D - 421D - 8591 - A6CAE267F458")

    public:
        using ConnectorPositionPoints::ConnectorPositionPoints;
    };

    class MepDeviceTransformationComponent final : public MepInstanceTransformationComponent
    {
        ZUND_PERSISTED(tavo::MepDeviceTransformationComponent, zund::NdbObjectSchematic, "52F5BBC3 - 2225 - 458F - 863A - 0639E975209D",
                       MepInstanceTransformationComponent)
    };

    // Shows the device's systems, and says which of the family's parameters can be changed.
    class MepDeviceParametersCustomizer final : public MepCurveParametersCustomizer
    {
        ZUND_PERSISTED(tavo::MepDeviceParametersCustomizer, tavo::MepCurveParametersCustomizer, "1A070E2B - B134 - 4CBB - B871 - 9E6C6808179F")

    public:
        using MepCurveParametersCustomizer::MepCurveParametersCustomizer;
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override;
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override; // writes nothing: marks that a parameter changes
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override;
        bool IsParameterModifiable(int definitionId) const override;
    };

    // Shows the basic properties among the others.
    class MepDeviceParameterGroupBehavior final : public zund::NdbObjectSchematic, public zund::IElementParameterGroupOverride
    {
        ZUND_PERSISTED(tavo::MepDeviceParameterGroupBehavior, zund::NdbObjectSchematic, "F945AC38 - 6FF1 - 48FB - 94AA - B270D4485F51",
                       zund::IElementParameterGroupOverride)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        void AdjustParameterGroup(const std::vector<zund::ParameterGroup>& groups, std::vector<zund::ParameterGroup>& adjusted) const override;
        void LastHostOperation() override {}
    };
} // namespace tavo
