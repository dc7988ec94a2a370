// The schedules of a document, in the order in which they are listed. Of several with one name the first counts.
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/ITimeAssign.h"

namespace tavo
{
    class ITimeAssignManager : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::ITimeAssignManager, IMepGenericElement)
        static ITimeAssignManager* Get(zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetTimeAssignManager(document); }
        static const ITimeAssignManager* Get(const zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetTimeAssignManager(document); }
        static ITimeAssignManager* Create(zund::IDocument* document) // the one that is there, if any
        {
            return TavoIModelFactory::GetOrNone().CreateTimeAssignManager(document);
        }

        virtual const std::vector<zund::OwnerPtr<ITimeAssign>>& GetTimeAssignArr() const = 0;
        virtual std::vector<zund::OwnerPtr<ITimeAssign>>& GetTimeAssignArr() = 0; // for changing it
        virtual bool NewTimeAssign(const std::wstring& name, const std::map<int, double>& times) = 0;
        virtual bool ModifyTimeAssign(const std::wstring& name, const std::map<int, double>& times) = 0;
        virtual bool CopyTimeAssign(const std::wstring& sourceName, const std::wstring& newName) = 0; // puts the copy after its source
        virtual bool RenameTimeAssign(const std::wstring& oldName, const std::wstring& newName) = 0;
        virtual bool DeleteTimeAssign(const std::wstring& name) = 0;
        virtual bool ClearTimeAssign() = 0;
        virtual bool SwapTimeAssign(int32_t first, int32_t second) = 0;
    };
} // namespace tavo
