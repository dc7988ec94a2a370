// Refuses lengths of a transition for which the curves at its ends have no room.
#pragma once

#include "TavoModel/ParameterValidator/ValidatorOverride.h"

namespace tavo
{
    // Has no fields: whatever the check needs comes in with the call, so one instance can serve
    // all overrides of this kind.
    class TransitionLengthValidator final : public zund::NdbObjectSchematic, public zund::IParameterValidator
    {
        ZUND_PERSISTED(tavo::TransitionLengthValidator, zund::NdbObjectSchematic, "5B0E2D67 - 8C1A - 4F39 - A7D4 - 1E93C06B72F8", zund::IParameterValidator)

    public:
        zund::OwnerPtr<zund::IParameterValidator> Clone() const override { return std::make_unique<TransitionLengthValidator>(); }
        // The element must be the transition itself, since its former length and its connectors
        // are read from it. The message may be null.
        bool Validate(const zund::IParameter* newValue, const zund::IElement* element, std::wstring* message) const override;
    };

    class TransitionLengthOverride final : public ValidatorOverride<TransitionLengthOverride, TransitionLengthValidator>
    {
        // Lets the base template read m_ParameterUid through its cast to this class.
        friend ValidatorOverride;
        ZUND_PERSISTED(tavo::TransitionLengthOverride, zund::NdbObjectSchematic, "C2746F1E - 39B5 - 4D08 - 9E6A - 60D7A15F83BC", zund::IParameterOverride)
        ZUND_PROPERTY(zund::UniIdentity, ParameterUid)

    public:
        explicit TransitionLengthOverride(const zund::UniIdentity& parameterUid = {}) : m_ParameterUid(parameterUid) {}
    };
} // namespace tavo
