// What the lists of a document's space functions and schedules have in common: there is one of each, made when it is first
// asked for, and their records are named, ordered, copied and deleted alike.
#pragma once

#include <algorithm>

#include "TavoModel/MepElement/UniqueElement.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // A kind adds its fields, OwnerElement among them, and gives the list of its records as GetRecords.
    template <class Self, class Interface, class Record>
    class RecordListObject : public zund::NdbObjectSchematic, public Interface
    {
    public:
        // Only looks the object up; GetOrCreate also makes it.
        static Self* Get(const zund::IDocument* document) { return GetUniqueObject<Self>(document); }

        bool SetOwnerElement(zund::IElement* element) override
        {
            // A null element is refused before anything changes, so the former owner stays.
            if (!element)
                return zund::Warn(L"pOwnerElement为空");
            GetSelf().m_OwnerElement = element;
            // Hands the owner on to records that came in before the list had one. Later records
            // receive it in Insert.
            for (const zund::OwnerPtr<Record>& record : GetSelf().GetRecords())
                if (record)
                    record->SetOwnerElement(element);
            return true;
        }
        // Opens the owner field for writing, since the caller receives an element it may change.
        // The const overload only reads.
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, GetSelf().m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return GetSelf().m_OwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter&) const override {}
        bool LastHostQuery() const override { return false; }

    protected:
        static Self* GetOrCreate(zund::IDocument* document)
        {
            if (!document)
                return zund::Warn(L"input.Document为空");
            // Looking first is what keeps it to one object per document when this is called again.
            Self* const present = Get(document);
            return present ? present : CreateUniqueObject<Self>(document);
        }

        // The first one for which `matches` is true; null when there is none.
        template <class Matches>
        Record* Find(Matches matches)
        {
            const size_t index = FindIndex(matches);
            // FindIndex returns the size of the list when nothing matches, so this one comparison
            // covers a missing record and an empty list.
            return index < GetSelf().GetRecords().size() ? GetSelf().GetRecords()[index].get() : nullptr;
        }

        // An empty list takes it whatever the position.
        bool Insert(zund::OwnerPtr<Record> record, int32_t position)
        {
            const size_t count = GetSelf().GetRecords().size();
            // The position may equal the count, which means the end. With four records, 0 to 4 are
            // accepted, while -1 and 5 are refused.
            if (!record || (count > 0 && (position < 0 || static_cast<size_t>(position) > count)))
                return false;
            // A list without an owner leaves the record as it is; SetOwnerElement reaches it
            // later.
            if (GetSelf().m_OwnerElement)
                record->SetOwnerElement(GetSelf().m_OwnerElement);
            auto& records = GetRecordsForWrite();
            // For an empty list the position was not checked, so 0 takes its place: an offset of 7
            // from the start would lie outside the vector.
            records.insert(records.begin() + (count > 0 ? position : 0), std::move(record));
            return true;
        }
        // The count is a valid position, so only a null record is refused.
        bool Append(zund::OwnerPtr<Record> record) { return Insert(std::move(record), static_cast<int32_t>(GetSelf().GetRecords().size())); }

        // Puts what `copy` makes of the first match after it.
        template <class Matches, class Copy>
        bool InsertCopy(Matches matches, Copy copy)
        {
            const size_t index = FindIndex(matches);
            // With a match at index 2 the copy lands at 3, which in a list of three is the end.
            // Insert refuses a null copy and gives the new record its owner.
            return index < GetSelf().GetRecords().size() && Insert(copy(*GetSelf().GetRecords()[index]), static_cast<int32_t>(index + 1));
        }

        template <class Matches>
        bool Delete(Matches matches)
        {
            const size_t index = FindIndex(matches);
            // Leaving here keeps the list from being opened for writing when there is nothing to
            // delete.
            if (index >= GetSelf().GetRecords().size())
                return false;
            auto& records = GetRecordsForWrite();
            // Erasing destroys the record, so a pointer obtained from Find is no longer valid.
            records.erase(records.begin() + static_cast<std::ptrdiff_t>(index));
            return true;
        }

        bool Swap(int32_t first, int32_t second)
        {
            // Unlike in Insert, a position equal to the count is refused, as no record stands
            // there.
            const auto isInList = [count = GetSelf().GetRecords().size()](int32_t position) { return position >= 0 && static_cast<size_t>(position) < count; };
            if (!isInList(first) || !isInList(second))
                return false;
            auto& records = GetRecordsForWrite();
            // Only the owning pointers change places. The records stay where they are in memory,
            // so pointers to them remain valid.
            std::swap(records[static_cast<size_t>(first)], records[static_cast<size_t>(second)]);
            return true;
        }

        bool Clear()
        {
            if (GetSelf().GetRecords().empty())
                return false;
            GetRecordsForWrite().clear();
            return true;
        }

        // Insert, Delete, Swap and Clear all make their changes through this, after their checks
        // have passed.
        auto& GetRecordsForWrite() { return zund::FieldForWrite(this, GetSelf().GetRecords()); }

    private:
        template <class Matches>
        size_t FindIndex(Matches matches)
        {
            const auto& records = GetSelf().GetRecords();
            // Null entries never reach the predicate but still count, so the result is a true
            // position in the vector.
            const auto found = std::ranges::find_if(records, [&](const zund::OwnerPtr<Record>& record) { return record && matches(*record); });
            return static_cast<size_t>(found - records.begin());
        }
        // The cast holds only if Self is the very class that derives from this template.
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
    };
} // namespace tavo
