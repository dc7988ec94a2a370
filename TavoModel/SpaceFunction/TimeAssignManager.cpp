/*
 * Edits a document's list of named schedules, each a map from whole numbers to doubles. Modify,
 * copy, rename and delete pick their entry with a HasName predicate and leave the search to the
 * inherited list operations; new and copied entries are both built by TimeAssign::Create.
 */
#include "TavoModel/SpaceFunction/TimeAssignManager.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(TimeAssign)
    ZUND_REGISTER_CLASS(TimeAssignManager)

    namespace
    {
        auto HasName(const std::wstring& name)
        {
            // The name is captured by reference, so the predicate must not outlive the string it
            // was made from; the callers here use it within one call.
            return [&name](const ITimeAssign& times) { return times.GetTimeAssignPropertyName() == name; };
        }
    } // namespace

    OwnerPtr<ITimeAssign> TimeAssign::Create(const std::wstring& name, const std::map<int, double>& times)
    {
        auto created = std::make_unique<TimeAssign>();
        created->SetTimeAssignPropertyName(name);
        created->SetTimeMap(times);
        return created;
    }

    bool TimeAssignManager::NewTimeAssign(const std::wstring& name, const std::map<int, double>& times)
    {
        return Append(TimeAssign::Create(name, times));
    }

    bool TimeAssignManager::ModifyTimeAssign(const std::wstring& name, const std::map<int, double>& times)
    {
        ITimeAssign* const found = Find(HasName(name));
        // The setter's result is not used: the comma turns a finished write into true, while an
        // unknown name gives false and writes nothing.
        return found && (found->SetTimeMap(times), true);
    }

    bool TimeAssignManager::CopyTimeAssign(const std::wstring& sourceName, const std::wstring& newName)
    {
        return InsertCopy(HasName(sourceName), [&](const ITimeAssign& source) { return TimeAssign::Create(newName, source.GetTimeMap()); });
    }

    bool TimeAssignManager::RenameTimeAssign(const std::wstring& oldName, const std::wstring& newName)
    {
        ITimeAssign* const found = Find(HasName(oldName));
        return found && (found->SetTimeAssignPropertyName(newName), true);
    }

    bool TimeAssignManager::DeleteTimeAssign(const std::wstring& name)
    {
        return Delete(HasName(name));
    }
} // namespace tavo
