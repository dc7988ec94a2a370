// Brings a validator to one parameter of an element, and changes nothing else about it. A kind adds its persisted field ParameterUid.
#pragma once

#include "ZundModel/IParameter.h"

namespace tavo
{
    template <class Self, class Validator>
    class ValidatorOverride : public zund::NdbObjectSchematic, public zund::IParameterOverride
    {
    public:
        zund::UniIdentity GetParameterUid() const override { return static_cast<const Self*>(this)->m_ParameterUid; }
        bool HostQuery2() const override { return false; }
        bool HostQuery3() const override { return true; }
        bool HostQuery4() const override { return false; }
        bool HostQuery5() const override { return true; }
        bool HostQuery6() const override { return false; }
        std::wstring HostQuery7() const override { return {}; }
        bool HostQuery8() const override { return true; }
        const zund::IParameterValidator* GetValidator() const override
        {
            static const Validator validator;
            return &validator;
        }
        const void* HostQuery10() const override { return nullptr; }
        const void* HostQuery11() const override { return nullptr; }
        bool HostQuery12() const override { return true; }
    };
} // namespace tavo
