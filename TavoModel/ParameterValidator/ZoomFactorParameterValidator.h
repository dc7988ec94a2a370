// Refuses zoom factors with which a device's plan symbol could not be seen.
#pragma once

#include "TavoModel/ParameterValidator/ValidatorOverride.h"

namespace tavo
{
    // The check applies to one parameter definition only, the zoom factor of the plan symbol, so
    // attaching it to another parameter refuses nothing there.
    class ZoomFactorParameterValidator final : public zund::NdbObjectSchematic, public zund::IParameterValidator
    {
        ZUND_PERSISTED(tavo::ZoomFactorParameterValidator, zund::NdbObjectSchematic, "89CDC88C - 0F9F - 4A3F - 9DD7 - E9208E8013D7", zund::IParameterValidator)

    public:
        // A new instance is as good as a copy, because the validator has no state. A field added
        // here would have to be copied too.
        zund::OwnerPtr<zund::IParameterValidator> Clone() const override { return std::make_unique<ZoomFactorParameterValidator>(); }
        bool Validate(const zund::IParameter* pNewParameter, const zund::IElement* pElement, std::wstring* pErrorMessage) const override;
    };

    // Brings the validator to an element's parameter.
    class ZoomFactorParameterValidatorCustomizedOverride final
        : public ValidatorOverride<ZoomFactorParameterValidatorCustomizedOverride, ZoomFactorParameterValidator>
    {
        // The base's GetParameterUid reads m_ParameterUid of this class, which needs the
        // friendship.
        friend ValidatorOverride;
        ZUND_PERSISTED(tavo::ZoomFactorParameterValidatorCustomizedOverride, zund::NdbObjectSchematic, "4FBE006B - B3B7 - 4BDE - ADC6 - 581096501E91",
                       zund::IParameterOverride)
        ZUND_PROPERTY(zund::UniIdentity, ParameterUid)

    public:
        // Without an argument the override holds a default identity, and so names no particular
        // parameter.
        explicit ZoomFactorParameterValidatorCustomizedOverride(const zund::UniIdentity& parameterUid = {}) : m_ParameterUid(parameterUid) {}
    };
} // namespace tavo
