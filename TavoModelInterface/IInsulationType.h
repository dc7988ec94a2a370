// What the types of pipe and duct insulations say of their material. How thick it is, each insulation says itself.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"

namespace tavo
{
    class IInsulationType : public IMepGenericElementType
    {
    public:
        ZUND_OBJECT(tavo::IInsulationType, IMepGenericElementType)
        virtual std::wstring GetExplanation() const = 0;
        virtual bool SetExplanation(const std::wstring& explanation) = 0;
        virtual zund::UniIdentity GetProjectSettingRecordId() const = 0;
        virtual bool SetProjectSettingRecordId(const zund::UniIdentity& id) = 0;
    };
} // namespace tavo
