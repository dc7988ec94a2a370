/*
 * Creates groups together with their types, and makes further groups by copying the members of an
 * existing one. A first group gets a new type that holds the same member ids; a further group asks
 * its type for source ids, has them copied and keeps the copies as its members. Members are weak
 * parents, so deleting some of them only shortens the set.
 */
#include "ZundModel/IGroup.h"

#include "ZundModel/Copying.h"
#include "ZundModel/IModelView.h"

ZUND_REGISTER_CLASS(zund::IGroupType)
ZUND_REGISTER_CLASS(zund::IGroup)

namespace zund
{
    namespace
    {
        // Drops the ids that the document no longer resolves. The result comes from a set, so it
        // is sorted and free of duplicates.
        std::vector<ElementId> GetExistingIds(const IDocument& document, const std::set<ElementId>& ids)
        {
            std::vector<ElementId> existing(ids.begin(), ids.end());
            std::erase_if(existing, [&](const ElementId& id) { return !document.GetElement(id); });
            return existing;
        }
    } // namespace

    IGroupType* IGroupType::Create(IDocument* document, const std::wstring& name, const std::set<ElementId>& memberIds)
    {
        auto type = std::make_unique<IGroupType>();
        type->m_BasicInformation.SetName(name);
        type->m_MemberIds = memberIds;
        return ObjectCast<IGroupType>(document->AddElement(std::move(type), OrdinaryElement));
    }

    std::vector<ElementId> IGroupType::FindMemberIds() const
    {
        // The first group with a member that still exists decides. If one group is empty and the
        // next holds 7 and 8, of which 8 is deleted, the result is 7 alone.
        for (const IElement* const element : GetDocument()->GetElementsOfType(GetElementId()))
            if (const IGroup* const group = ObjectCast<IGroup>(element))
                if (std::vector<ElementId> ids = GetExistingIds(*GetDocument(), group->GetMemberIds()); !ids.empty())
                    return ids;
        // The type does not remove deleted ids from its own set, so they are filtered out on
        // reading; the result can be empty.
        return GetExistingIds(*GetDocument(), m_MemberIds);
    }

    IGroup* IGroup::Create(IDocument& document, const std::wstring& name, const std::set<ElementId>& memberIds, const ElementId& typeId)
    {
        auto group = std::make_unique<IGroup>();
        group->m_BasicInformation.SetName(name);
        group->m_BasicInformation.SetTypeId(typeId);
        group->m_MemberIds = memberIds;
        return ObjectCast<IGroup>(document.AddElement(std::move(group), OrdinaryElement));
    }

    IGroup* IGroup::Create(IDocument* document, const IModelView*, const std::wstring& name, const std::set<ElementId>& memberIds, void*)
    {
        // A null document yields an empty list, so the one test below covers both cases, and no
        // type is created without a group.
        const std::vector<ElementId> ids = document ? GetExistingIds(*document, memberIds) : std::vector<ElementId>();
        if (ids.empty())
            return nullptr;
        const std::set<ElementId> existingIds(ids.begin(), ids.end());
        // The type has to be in the document first, because the group stores its id.
        return Create(*document, name, existingIds, IGroupType::Create(document, name, existingIds)->GetElementId());
    }

    IGroup* IGroup::Create(IDocument* document, const IModelView* view, const ElementId& groupTypeId, void*)
    {
        const IGroupType* const type = document ? ObjectCast<IGroupType>(document->GetElement(groupTypeId)) : nullptr;
        if (!type)
            return nullptr;
        const std::vector<ElementId> sourceIds = type->FindMemberIds();
        const std::map<ElementId, ElementId> copyIds = ICopyOperator::Get()->CopyElements(document, sourceIds, view ? view->GetElementId() : ElementId());
        std::set<ElementId> memberIds;
        // With sources 3 and 4 and the copies 3 to 10, 4 to 11 and 5 to 12, the group gets 10 and
        // 11; 12 stays outside it.
        for (const ElementId& id : sourceIds) // without what else came along
            if (const auto copy = copyIds.find(id); copy != copyIds.end())
                memberIds.insert(copy->second);
        // When nothing was copied, the result is null and no group is added.
        return memberIds.empty() ? nullptr : Create(*document, type->GetBasicInformation()->GetName(), memberIds, groupTypeId);
    }

    void IGroup::ReportParents(IElementParentReporter& reporter) const
    {
        IElement::ReportParents(reporter);
        for (const zund::ElementId& id : m_MemberIds)
            reporter.ReportWeak(id);
    }

    void IGroup::UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds)
    {
        IElement::UpdateForWeakParentDeletion(deletedIds);
        AnnounceChange();
        // The group remains even when its set becomes empty; FindMemberIds then passes over it.
        std::erase_if(m_MemberIds, [&](const zund::ElementId& id) { return deletedIds.contains(id); });
    }

    void IGroup::ReportCopy(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        IElement::ReportCopy(context, reporter);
        // This serves copying the group itself. Creating a group from a type hands the member ids
        // to the copy operator directly.
        for (const zund::ElementId& id : m_MemberIds)
            reporter.ReportToCopy(id);
    }
} // namespace zund
