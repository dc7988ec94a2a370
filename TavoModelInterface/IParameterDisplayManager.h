// How the values of parameters read where they are shown: a choice from a list by its text in place of what is stored.
#pragma once

#include <map>

#include "ZundModel/IDocument.h"

namespace tavo
{
    class IParameterValueList : public zund::IObject
    {
        ZUND_OBJECT(tavo::IParameterValueList, zund::IObject)
        virtual std::wstring GetDisplayString(zund::IDocument* document, const std::wstring& value, std::vector<std::wstring>& scratch) const = 0;
    };

    class IParameterDisplay : public zund::IObject
    {
        ZUND_OBJECT(tavo::IParameterDisplay, zund::IObject)
    };

    class IParameterDisplayDropdownList : public IParameterDisplay
    {
        ZUND_OBJECT(tavo::IParameterDisplayDropdownList, IParameterDisplay)
        virtual const IParameterValueList* GetValueList() const = 0;
    };

    class IParameterDisplayManager
    {
    public:
        static IParameterDisplayManager* Get(zund::IDocument* document);            // one for all documents; null without one
        IParameterDisplay* GetParameterDisplay(const zund::UniIdentity& key) const; // null for a parameter that is shown as it is stored
        void SetParameterDisplay(const zund::UniIdentity& key, zund::OwnerPtr<IParameterDisplay> display);

    private:
        std::map<zund::UniIdentity, zund::OwnerPtr<IParameterDisplay>> m_Displays;
    };
} // namespace tavo
