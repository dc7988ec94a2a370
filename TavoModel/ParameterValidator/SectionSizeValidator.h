// Refuses sizes that no section has, for the parameters of a family that drive its connectors, and those of throats.
#pragma once

#include "TavoModel/ParameterValidator/ValidatorOverride.h"
#include "ZundModel/IElementParameters.h"

namespace tavo
{
    class SectionSizeValidator final : public zund::NdbObjectSchematic, public zund::IParameterValidator
    {
        ZUND_PERSISTED(tavo::SectionSizeValidator, zund::NdbObjectSchematic, "0D89B296 - EA5B - 4D23 - 8DD1 - E749BC222FD9", zund::IParameterValidator)

    public:
        zund::OwnerPtr<zund::IParameterValidator> Clone() const override { return std::make_unique<SectionSizeValidator>(); }
        bool Validate(const zund::IParameter* newValue, const zund::IElement* element, std::wstring* message) const override;
    };

    class SectionSizeOverride final : public ValidatorOverride<SectionSizeOverride, SectionSizeValidator>
    {
        friend ValidatorOverride;
        ZUND_PERSISTED(tavo::SectionSizeOverride, zund::NdbObjectSchematic, "AEDAD60C - C653 - 4999 - AFB3 - 7884FE5C62B5", zund::IParameterOverride)
        ZUND_PROPERTY(zund::UniIdentity, ParameterUid)

    public:
        static void AddTo(zund::IElementParameters& panel, const zund::UniIdentity& parameterUid); // once, if the panel has the parameter
        explicit SectionSizeOverride(const zund::UniIdentity& parameterUid = {}) : m_ParameterUid(parameterUid) {}
    };
} // namespace tavo
