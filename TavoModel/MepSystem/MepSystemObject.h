// What the objects of all kinds of systems have in common. A kind adds its fields, OwnerElement and ElementIds among them, its
// MepSystemKind as GetKind, and what is its own.
#pragma once

#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/MepSystem/MepSystemMembers.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundDatabase/NdbShared.h"
#include "ZundModel/IGenericElement.h"

namespace tavo
{
    // Self must be the class that derives from this one: its fields and statics are reached by
    // static_cast and by name, not by virtual calls.
    template <class Self, class Interface>
    class MepSystemObject : public zund::NdbObjectSchematic, public Interface
    {
    public:
        static Interface* Create(const MepSystemInput& input)
        {
            if (!input.Document)
                return zund::Warn(L"input.Document为空");
            auto system = std::make_unique<Self>();
            // Taken before the move, after which the unique_ptr is null and the object belongs to
            // the element.
            Self* const created = system.get();
            zund::IElement* const pGenericElement =
                zund::IGenericElement::Create(input.Document, std::move(system), Self::GetClassId().GetGuid(), Self::GetKind().Category, input.CreationOption);
            if (!pGenericElement)
                return zund::Warn(L"pGenericElement为空");
            MepSystemMembers::SetUpElement(*pGenericElement, Self::GetKind(), input);
            // Comes last, when the element already has its name, type and components.
            Self::AttachPanel(*pGenericElement);
            return created;
        }

        // Not virtual: a kind replaces it by declaring a static function of the same name, which
        // Self::AttachPanel then finds.
        static void AttachPanel(zund::IElement&) {} // of a kind that shows parameters of its own

        bool SetOwnerElement(zund::IElement* element) override
        {
            if (!element)
                return zund::Warn(L"pOwnerElement为空");
            GetSelf().m_OwnerElement = element;
            // Checked through the read-only set, so that it is taken for writing only if there is
            // an invalid id to erase.
            if (GetElementIds().contains(zund::ElementId())) // left by members that were not copied with their system
                GetSelf().m_ElementIds.GetForWrite().erase(zund::ElementId());
            return true;
        }
        zund::IElement* GetOwnerElement() override { return GetSelf().m_OwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return GetSelf().m_OwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override
        {
            MepSystemMembers::UpdateForWeakParentDeletion(*this, deletedIds);
        }
        void ReportParents(zund::IElementParentReporter& reporter) const override { MepSystemMembers::ReportParents(*this, reporter); }
        bool LastHostQuery() const override { return true; }

        std::map<zund::ElementId, std::pair<bool, bool>> Add(const std::set<IConnector*>& connectors) override
        {
            return MepSystemMembers::Add(*this, Self::GetKind(), connectors);
        }
        bool Add(IConnector* connector) override { return MepSystemMembers::Add(*this, Self::GetKind(), connector); }
        bool Delete(IConnector* connector) override { return MepSystemMembers::Delete(*this, Self::GetKind(), connector); }
        bool IsEmpty() const override { return GetElementIds().empty(); }
        const std::set<zund::ElementId>& GetElementIds() const override { return GetSelf().m_ElementIds.Get(); }
        // Lets SystemBoxes see whether the set has changed since it last measured, without
        // comparing the ids.
        std::shared_ptr<const void> GetElementIdsStamp() const override { return GetSelf().m_ElementIds.GetStamp(); }
        // The data id is marked when the set is handed out, before the caller has changed
        // anything, so the call alone counts as a change. Where a change is not certain, look with
        // GetElementIds first.
        std::set<zund::ElementId>& GetElementIdsFW() override
        {
            MarkElementRdId(GetOwnerElement(), GetElementIdsRdId());
            return zund::FieldForWrite(this, GetSelf().m_ElementIds).GetForWrite();
        }
        void ClearElementIds() override { zund::FieldForWrite(this, GetSelf().m_ElementIds).GetForWrite().clear(); }
        RegenDataId GetElementIdsRdId() const override
        {
            // A static in a member of a template exists once for each Self, and is made on the
            // first call. It depends on the class alone, so its objects can share it; the owner
            // element tells their ids apart.
            static const int s_Kind = CreateDataKind(L"ElementIds");
            return GetElementRdId(GetOwnerElement(), s_Kind);
        }
        RegenDataId GetMepSystemTypeCodeUpdateRdId() const override
        {
            // Kept apart from the kind of the element list, so that a new type code can be marked
            // without the members counting as changed.
            static const int s_Kind = CreateDataKind(L"MepSystemTypeCodeUpdate");
            return GetElementRdId(GetOwnerElement(), s_Kind);
        }

    protected:
        int CreateDataKind(const wchar_t* name) const
        {
            // The class name goes in beside the name, to tell equal names of different classes
            // apart.
            return zund::IRegeneratorDataIdCreator::CreateRegenDataId(name, GetSelf().GetClassSchema()->GetName());
        }

    private:
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
    };
} // namespace tavo
