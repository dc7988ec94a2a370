// What the types of pipe and duct insulations have in common.
#pragma once

#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModel/MepElement/TypeElement.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // Self is the concrete type that derives from this template and passes itself in. It holds
    // m_OwnerElement, m_MaterialId, m_Explanation and m_ProjectSettingRecordId under exactly these
    // names and must let this base reach them. Interface brings the virtual functions that are
    // overridden here.
    template <class Self, class Interface>
    class InsulationTypeObject : public zund::NdbObjectSchematic, public Interface
    {
    public:
        bool SetOwnerElement(zund::IElement* element) override
        {
            // A null element is refused and the earlier owner stays.
            if (!element)
                return zund::Warn(L"pOwnerElement为空");
            GetSelf().m_OwnerElement = element;
            return true;
        }
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, GetSelf().m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return GetSelf().m_OwnerElement; }
        void ReportParents(zund::IElementParentReporter& reporter) const override
        {
            if (GetSelf().m_MaterialId.IsValid())
                reporter.ReportWeak(GetSelf().m_MaterialId);
        }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override
        {
            // Goes with ReportParents: once the material is among the deleted, the id falls back
            // to a default one, so that the type doesn't go on pointing at an element that is
            // gone.
            if (deletedIds.contains(GetSelf().m_MaterialId))
                zund::AssignField(this, GetSelf().m_MaterialId, zund::ElementId());
        }

        std::wstring GetExplanation() const override { return GetSelf().m_Explanation; }
        bool SetExplanation(const std::wstring& explanation) override { return zund::AssignField(this, GetSelf().m_Explanation, explanation); }
        zund::UniIdentity GetProjectSettingRecordId() const override { return GetSelf().m_ProjectSettingRecordId; }
        bool SetProjectSettingRecordId(const zund::UniIdentity& id) override { return zund::AssignField(this, GetSelf().m_ProjectSettingRecordId, id); }

    private:
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
    };

    // Those that each new project offers. The warning names what is missing.
    template <class Create>
    void CreateDefaultInsulationTypes(zund::IDocumentEventArgs* args, const std::wstring& name, const Create& create)
    {
        zund::IDocument* const document = GetServedDocument(args);
        if (!document || args->GetEventKind() != zund::IDocumentEventArgs::New)
            return;
        // Counted up before each attempt, so the warning counts from one: if the third material
        // fails for the name Duct, it reads pDuct3为空. The loop ends there; the two types made
        // before it aren't taken back, and the fourth isn't tried.
        int number = 0;
        for (const wchar_t* const material : {L"柔性泡沫橡塑", L"玻璃棉制品", L"超细玻璃棉制品", L"岩棉制品"})
            if (++number; !create(document, material))
                return void(zund::Warn(L"p" + name + std::to_wstring(number) + L"为空"));
    }
} // namespace tavo
