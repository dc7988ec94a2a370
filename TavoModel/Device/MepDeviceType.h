// The data on the type of a device, and what its panel adds: the size of an air terminal's throat.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IMepDevice.h"

namespace tavo
{
    // Lives in the external data of an instance type, which owns it, and reaches that type's
    // parameters through OwnerElement.
    class MepDeviceType final : public zund::NdbObjectSchematic, public IMepDeviceType
    {
        ZUND_PERSISTED(tavo::MepDeviceType, zund::NdbObjectSchematic, "5709EF1B - 4ACF - 4643 - 98AB - 0767156FBC95", IMepDeviceType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        // Returns null for a null type. The result belongs to the type and must not be deleted.
        static MepDeviceType* Create(zund::IInstanceType* type);
        // Create calls this itself; being static, it needs no MepDeviceType.
        static void AttachPanel(const zund::IInstanceType& type);
        int32_t GetDevicePartType() const override; // -1 when the family doesn't say
    };

    // The customizer is read-only: writing is refused and no parameter is modifiable, since the
    // size it adds is worked out from other parameters.
    class DeviceTypeParametersCustomizer final : public zund::NdbObjectSchematic, public zund::IElementParametersCustomizer
    {
        ZUND_PERSISTED(tavo::DeviceTypeParametersCustomizer, zund::NdbObjectSchematic, "797AE9A8 - 1106 - 4D08 - A17C - A14C96BC8DB4",
                       zund::IElementParametersCustomizer)
        TAVO_UNSTORED_OWNER

    public:
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override;
        bool SetNativeParameter(const zund::IParameter*, std::wstring*) override { return false; }
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override;
        bool IsParameterModifiable(int) const override { return false; }
        bool IsPresetParameter(const zund::UniIdentity&) const override { return true; }
        // Leaves the offered values as they are.
        void FilterParameterValues(const zund::UniIdentity&, std::vector<zund::OwnerPtr<zund::IParameterValueStorage>>&) const override {}
    };
} // namespace tavo
