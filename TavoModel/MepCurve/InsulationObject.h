// What the objects of all insulations have in common. A kind adds its fields, its host and how it is wrapped.
#pragma once

#include "TavoModel/MepCurve/InsulationComponents.h"
#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/MepElement/MepSystemParameters.h"
#include "TavoModelInterface/IMepElement.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/IGenericElement.h"

namespace tavo
{
    // Self is the deriving class itself. It must have the fields m_OwnerElement, m_MepSystemId,
    // m_BuildingStoreyId and m_Thickness, open to this base, which reaches them through GetSelf
    // without virtual calls.
    template <class Self, class Interface>
    class InsulationObject : public zund::NdbObjectSchematic, public Interface, public InsulationKind
    {
    public:
        bool SetOwnerElement(zund::IElement* element) override
        {
            if (!element)
                return zund::Warn(L"无效pOwnerElement");
            GetSelf().m_OwnerElement = element;
            return true;
        }
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, GetSelf().m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return GetSelf().m_OwnerElement; }
        bool LastHostQuery() const override { return false; }
        void ReportParents(zund::IElementParentReporter& reporter) const override
        {
            if (!GetOwnerElement())
                return void(zund::Warn(L"IElement为空"));
            zund::ElementUtils::ReportParents(GetOwnerElement(), reporter);
            // The host is a strong parent, system and storey are weak ones. Only for the weak ones
            // does UpdateForWeakParentDeletion have anything to clear.
            if (GetHostId().IsValid())
                reporter.ReportStrong(GetHostId());
            for (const zund::ElementId& id : {GetSelf().m_MepSystemId, GetSelf().m_BuildingStoreyId})
                if (id.IsValid())
                    reporter.ReportWeak(id);
        }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override
        {
            // Pointers, because the fields themselves are assigned; a list of ids would hold
            // copies.
            for (zund::ElementId* const id : {&GetSelf().m_BuildingStoreyId, &GetSelf().m_MepSystemId})
                if (deletedIds.contains(*id))
                    zund::AssignField(this, *id, zund::ElementId());
        }

        double GetThickness() const override { return GetSelf().m_Thickness; }
        bool SetThickness(double thickness) override
        {
            // Checked first, so a refused thickness leaves the old value and marks nothing. After
            // the assignment the mark is needed, as the calculator has this data id among its
            // inputs.
            if (!InsulationUtils::CheckThickness(thickness))
                return false;
            zund::AssignField(this, GetSelf().m_Thickness, thickness);
            MarkThicknessRdId();
            return true;
        }
        RegenDataId GetThicknessRdId() const override
        {
            // Created at the first call and then kept. Each kind instantiates the template for
            // itself and so has its own static, made with its own schema name.
            static const int s_Kind = CreateDataKind(L"Thickness");
            return GetElementRdId(GetOwnerElement(), s_Kind);
        }
        void MarkThicknessRdId() override { MarkElementRdId(GetOwnerElement(), GetThicknessRdId()); }

    protected:
        // A new one around the host in place of its former one. The host then has to be told of it. Null, and nothing changed,
        // without a host, or where the former one is better than what was asked.
        template <class Components, class Input>
        static Self* CreateAround(const IMepElement* host, const zund::ElementId& formerId, const Input& input)
        {
            const bool isReplacing = host && input.Document->GetElement(formerId);
            // When replacing, the thickness is checked before anything is made: the former
            // insulation is deleted at the end and would otherwise be given up for one whose
            // thickness is refused.
            if (!host || (isReplacing && !InsulationUtils::CheckThickness(input.Thickness)))
                return nullptr;
            auto insulation = std::make_unique<Self>();
            // Taken before the move below, which empties the smart pointer. The host id is set
            // beforehand too, so the object already has it when its element is created.
            Self* const created = insulation.get();
            created->SetHostId(host->GetElementId());
            zund::IGenericElement* const element =
                zund::IGenericElement::Create(input.Document, std::move(insulation), Self::GetClassId().GetGuid(), input.CategoryUid, input.CreationOption);
            if (!element)
                return zund::Warn(L"创建IGenericElement失败");
            InsulationUtils::SetUpElement(element, input.TypeId, Interface::GetImplementationUid(), std::make_unique<typename Components::Regeneration>(),
                                          std::make_unique<typename Components::Customizer>(), std::make_unique<typename Components::CopyStrategy>());
            // Has to follow the creation of the element, since the marking in it goes through
            // GetOwnerElement.
            created->SetThickness(input.Thickness);
            created->MarkThicknessRdId();
            // Deleted last: if the creation fails above, the former insulation is still in place.
            if (isReplacing)
                input.Document->DeleteElement(formerId);
            return created;
        }

        int CreateDataKind(const wchar_t* name) const
        {
            // The schema name goes in beside the given name, so that equal names of two kinds,
            // such as their thickness, are told apart.
            return zund::IRegeneratorDataIdCreator::CreateRegenDataId(name, GetSelf().GetClassSchema()->GetName());
        }

    private:
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
    };
} // namespace tavo
