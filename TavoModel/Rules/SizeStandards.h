// Standards of sizes, as conduits and wires have them: each a name with the sizes that it lists, in ascending order.
#pragma once

#include "TavoModel/MepElement/UniqueElement.h"
#include "TavoModel/Rules/MepSize.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // The settings of one kind, of which a document has one. `Self` adds the fields OwnerElement and, named by GetStandards, the lists by
    // standard. A list names its Size and SizeInput, and hands out its set of sizes as GetSizes.
    template <class Self, class Interface, class List>
    class SizeSettingsObject : public zund::NdbObjectSchematic, public Interface
    {
    public:
        using ListsByStandard = zund::NdbUnorderedMap<std::wstring, zund::OwnerPtr<List>>;

        // Null when the document gives no object. The result of AddStandard is not looked at, so
        // when two standards in the input share a name, the first one stays and the second is
        // skipped.
        static Self* Create(zund::IDocument* document, const typename Interface::Standards& standards)
        {
            Self* const settings = CreateUniqueObject<Self>(document);
            if (settings)
                for (const auto& standard : standards)
                    settings->AddStandard(standard);
            return settings;
        }

        // The settings report no parents, so a deletion leaves nothing to update here.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter&) const override {}
        bool LastHostQuery() const override { return false; }

    protected:
        using Size = typename List::Size;
        using Input = typename List::SizeInput;

        bool HasStandard(const std::wstring& name) const { return GetLists().contains(name); }

        // Sizes that cannot be created, or for which IsOffered is false, are left out without
        // failing the standard. If all of them drop out, the standard is still added, with an
        // empty list. A name already in use gives false and no warning.
        bool AddStandard(const typename Interface::Standards::value_type& standard)
        {
            if (HasStandard(standard.first))
                return false;
            auto list = std::make_unique<List>();
            for (const Input& input : standard.second)
                if (zund::OwnerPtr<Size> size = Size::Create(input); size && IsOffered(*size))
                    list->GetSizes().insert(std::move(size));
            return GetListsForWrite().emplace(standard.first, std::move(list)).second;
        }

        // Clones each size, since both lists own theirs and a later change to one standard must
        // not reach the other. Copying a standard onto its own name is refused, as that name is
        // taken.
        bool CopyStandard(const std::wstring& newName, const std::wstring& name)
        {
            if (HasStandard(newName))
                return zund::Warn(L"已存在同名类型");
            const List* const list = FindList(name);
            if (!list)
                return false;
            auto copy = std::make_unique<List>();
            for (const zund::OwnerPtr<Size>& size : list->GetSizes())
                if (size)
                    copy->GetSizes().insert(size->Clone());
            return GetListsForWrite().emplace(newName, std::move(copy)).second;
        }

        bool DeleteStandard(const std::wstring& name)
        {
            return HasStandard(name) ? GetListsForWrite().erase(name) == 1 : zund::Warn(L"没有该类型，输入参数错误");
        }

        // `size` is moved from only at the insertion, so the caller still holds it when it was
        // refused.
        bool AddSize(const std::wstring& name, zund::OwnerPtr<Size>&& size)
        {
            List* const list = FindList(name);
            // FindList has already warned of a missing list, so only a null size gets a warning
            // here.
            if (!list || !size)
                return list ? zund::Warn(L"opSize为空") : false;
            if (!IsOffered(*size) || list->GetSizes().contains(size))
                return false;
            // The list was reached through FindList, which reads only. The map therefore goes
            // through FieldForWrite here, before the list inside it changes, and the result is not
            // needed.
            GetListsForWrite();
            return list->GetSizes().insert(std::move(size)).second;
        }

        // HasSize also makes sure that the standard has a list, so the result of FindList below
        // can be used without a check.
        bool DeleteSize(const std::wstring& name, double value)
        {
            if (!HasSize(name, value))
                return false;
            GetListsForWrite();
            return FindList(name)->GetSizes().erase(Size::Create({value})) == 1;
        }

        bool HasSize(const std::wstring& name, double value) const
        {
            const List* const list = FindList(name);
            // A size made from the value alone serves as the key of the search.
            return list && list->GetSizes().contains(Size::Create({value}));
        }

        // A missing standard counts 0: FindList warns and returns null, for which the overload
        // taking a list gives no sizes.
        int32_t CountSizes(const std::wstring& name) const { return static_cast<int32_t>(GetSizes(FindList(name)).size()); }

        // Looks in the map directly instead of through FindList, so an unknown name gives an empty
        // result without a warning. The pointers in the result belong to the list and end with its
        // sizes.
        typename Interface::Sizes GetSizes(const std::wstring& name) const
        {
            const auto found = GetLists().find(name);
            return found != GetLists().end() ? GetSizes(found->second.get()) : typename Interface::Sizes();
        }

        // A standard with an empty list appears with no sizes; one whose list is null does not
        // appear.
        std::unordered_map<std::wstring, typename Interface::Sizes> GetAllSizes() const
        {
            std::unordered_map<std::wstring, typename Interface::Sizes> all;
            for (const auto& [name, list] : GetLists())
                if (list)
                    all.emplace(name, GetSizes(list.get()));
            return all;
        }

    private:
        // The map is a field of `Self`, so the base reaches it by a cast to the derived class.
        // That holds as long as `Self` is the class that derives from this one.
        const ListsByStandard& GetLists() const { return static_cast<const Self*>(this)->GetStandards(); }
        // GetStandards gives read access only. Taking the const away is allowed because this
        // method runs on an object that is not const itself.
        ListsByStandard& GetListsForWrite() { return zund::FieldForWrite(this, const_cast<ListsByStandard&>(GetLists())); }

        // Const, yet the list it returns can be changed. A caller that does so must call
        // GetListsForWrite first.
        List* FindList(const std::wstring& name) const // a missing one is warned of
        {
            const auto found = GetLists().find(name);
            if (found == GetLists().end())
                return zund::Warn(L"没有该类型，输入参数错误");
            if (!found->second)
                return zund::Warn(L"opSizeList为空");
            return found->second.get();
        }

        static typename Interface::Sizes GetSizes(const List* list)
        {
            typename Interface::Sizes sizes;
            if (list)
                for (const zund::OwnerPtr<Size>& size : list->GetSizes())
                    if (size)
                        sizes.push_back(size.get());
            return sizes;
        }
    };
} // namespace tavo
