// Groups: elements that are copied together. Further groups of the same type have copies of the members.
#pragma once

#include "ZundModel/IGenericElement.h"

namespace zund
{
    class IModelView;

    class IGroupType : public IType
    {
        ZUND_PERSISTED(zund::IGroupType, zund::IType, "90B7E1C4-5D3A-4F28-86E0-1A6C94F2D735")
        ZUND_PROPERTY(zund::NdbSet<zund::ElementId>, MemberIds) // of the group with which the type was made

    public:
        std::vector<ElementId> FindMemberIds() const; // what a further group is copied from: of a group that still has members, else of the first
        static IGroupType* Create(IDocument* document, const std::wstring& name, const std::set<ElementId>& memberIds);
    };

    class IGroup : public IElement
    {
        ZUND_PERSISTED(zund::IGroup, zund::IElement, "B3F4A86D-E072-4C19-A5D8-7E90C1B6342F")
        ZUND_PROPERTY(zund::NdbSet<zund::ElementId>, MemberIds)

    public:
        // Of existing elements, with a new type; null when there are none.
        static IGroup* Create(IDocument* document, const IModelView* view, const std::wstring& name, const std::set<ElementId>& memberIds, void* unused);
        // Of the type, with copies of its members; null when the id names no type of groups.
        static IGroup* Create(IDocument* document, const IModelView* view, const ElementId& groupTypeId, void* unused);
        std::set<ElementId> GetMemberIds() const { return m_MemberIds; }
        void SetGroupFlag(bool) {}

        void ReportParents(IElementParentReporter& reporter) const override; // a group outlives its members, and they outlive it
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportCopy(const ICopyContext& context, ICopyStrategyReporter& reporter) const override; // brings the members

    private:
        static IGroup* Create(IDocument& document, const std::wstring& name, const std::set<ElementId>& memberIds, const ElementId& typeId);
    };
} // namespace zund
