// Schedules, and their list in a document.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/SpaceFunction/RecordListObject.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/ITimeAssignManager.h"

namespace tavo
{
    // One schedule: a name and its map of times, both declared as properties. The setters write
    // through AssignField with the object passed along, not by plain assignment to the member.
    class TimeAssign final : public zund::NdbObjectSchematic, public ITimeAssign
    {
        using Times = zund::NdbMap<int32_t, double>;
        ZUND_PERSISTED(tavo::TimeAssign, zund::NdbObjectSchematic, "6850AEA9 - 15C9 - 4F4C - A3B4 - 1FE99F7C5D21", ITimeAssign)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(std::wstring, TimeAssignPropertyName)
        ZUND_PROPERTY_AS(L"zund::NdbMap<Int32,double>", Times, TimeMap)

    public:
        static zund::OwnerPtr<ITimeAssign> Create(const std::wstring& name, const std::map<int, double>& times);
        bool SetOwnerElement(zund::IElement* element) override { return SetOwner(m_OwnerElement, element); }
        std::wstring GetTimeAssignPropertyName() const override { return m_TimeAssignPropertyName; }
        // Returned by value: changing the returned map leaves the schedule as it was until the map
        // goes back through SetTimeMap.
        std::map<int, double> GetTimeMap() const override { return m_TimeMap; }
        void SetTimeAssignPropertyName(const std::wstring& name) override { zund::AssignField(this, m_TimeAssignPropertyName, name); }
        void SetTimeMap(const std::map<int, double>& times) override { zund::AssignField(this, m_TimeMap, times); }
    };

    // The list of schedules. The base template takes this class as its first argument and does the
    // work on the list, while this class supplies the stored vector and picks entries by name.
    class TimeAssignManager final : public RecordListObject<TimeAssignManager, ITimeAssignManager, ITimeAssign>
    {
        // Opens the private GetRecords to the base template.
        friend RecordListObject;
        ZUND_PERSISTED(tavo::TimeAssignManager, zund::NdbObjectSchematic, "0733F0D4 - 99BF - 4769 - AC6C - FB95A2E0CEB9", ITimeAssignManager)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<tavo::ITimeAssign>>, TimeAssignArr)

    public:
        // Of the input only the document is used.
        static ITimeAssignManager* Create(const TimeAssignManagerInput& input) { return GetOrCreate(input.Document); }
        const std::vector<zund::OwnerPtr<ITimeAssign>>& GetTimeAssignArr() const override { return m_TimeAssignArr; }
        // Overload resolution picks this one on a non-const manager even for a mere read, and it
        // goes through GetRecordsForWrite; a const reference gets the plain member instead.
        std::vector<zund::OwnerPtr<ITimeAssign>>& GetTimeAssignArr() override { return GetRecordsForWrite(); }
        bool NewTimeAssign(const std::wstring& name, const std::map<int, double>& times) override;
        bool ModifyTimeAssign(const std::wstring& name, const std::map<int, double>& times) override;
        bool CopyTimeAssign(const std::wstring& sourceName, const std::wstring& newName) override;
        bool RenameTimeAssign(const std::wstring& oldName, const std::wstring& newName) override;
        bool DeleteTimeAssign(const std::wstring& name) override;
        bool ClearTimeAssign() override { return Clear(); }
        bool SwapTimeAssign(int32_t first, int32_t second) override { return Swap(first, second); }

    private:
        // Returns the vector by reference, so what the base changes lands in TimeAssignArr itself.
        zund::NdbVector<zund::OwnerPtr<ITimeAssign>>& GetRecords() { return m_TimeAssignArr; }
    };
} // namespace tavo
