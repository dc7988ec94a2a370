// What the types of all kinds of systems have in common. A kind adds its fields, OwnerElement, SystemClassification,
// ProjectSettingRecordId, GraphicsStyleId and SystemCode among them, and s_Category and s_ClassificationType; GetParameters
// when it shows more than its classification.
#pragma once

#include "TavoCommonData/MEPDefinitions.h"
#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModel/MepElement/TypeElement.h"
#include "TavoModel/MepSystem/MepSystemMembers.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundFoundation/Text.h"

namespace tavo
{
    // Of all kinds of systems, and of their types.
    constexpr zund::UniIdentity SystemCategories[] = {TavoCategoryUniIdentities::BICU_PIPING_SYSTEM, TavoCategoryUniIdentities::BICU_HVAC_MECHANICAL_SYSTEM,
                                                      TavoCategoryUniIdentities::BICU_WIRE_AND_CONDUIT_SYSTEM,
                                                      TavoCategoryUniIdentities::BICU_CABLE_TRAY_SYSTEM};

    // Notes on the element of a system's type to which discipline it belongs: 0 for a classification of none.
    inline void SetDiscipline(zund::IElement& type, MEPSystemClassification classification)
    {
        // The bounds are inclusive, and numbers between the ranges belong to no discipline: 14 is
        // mechanical, 15 to 20 give None, 21 is piping, 41 is electrical.
        const auto number = static_cast<int32_t>(classification);
        const auto isWithin = [&](int32_t first, int32_t last) { return first <= number && number <= last; };
        const MEPDisciplineId discipline = isWithin(1, 14)    ? MEPDisciplineId::Mechanical
                                           : isWithin(21, 40) ? MEPDisciplineId::Piping
                                           : isWithin(41, 60) ? MEPDisciplineId::Electrical
                                                              : MEPDisciplineId::None;
        type.GetAttributes()->SetInt(TavoElementAttributeKey::DisciplineOfMepSystemType, static_cast<int32_t>(discipline));
    }

    // Self must be the class that derives from this one. Calls such as Self::GetParameters find
    // the kind's own static function if it declares one, and the one here otherwise.
    template <class Self, class Interface>
    class MepSystemTypeObject : public zund::NdbObjectSchematic, public Interface
    {
    public:
        static Interface* Create(const MepSystemTypeInput& input)
        {
            // Checked before the element is made, so that a refused classification leaves nothing
            // behind in the document.
            if (!IsAllowed(input.SystemClassification))
                return zund::Warn(L"系统分类不合法");
            Self* const type = CreateTypeElement<Self>(input.Document, zund::StringUtil::TrimSpace(input.Name), Self::s_Category);
            if (!type)
                return nullptr;
            // The fields are written directly, without AssignField and the setters: the type is
            // new, so there is no former style to pass on to systems.
            type->m_SystemClassification = input.SystemClassification;
            type->m_GraphicsStyleId = input.GraphicsStyleId;
            type->m_SystemCode = input.SystemCode;
            // Relies on CreateTypeElement having set the owner element. The discipline is derived
            // from the classification, so the two are written together here and in
            // SetSystemClassification.
            SetDiscipline(*type->m_OwnerElement, input.SystemClassification);
            return type;
        }

        static const NativeParameterTable<Self>& GetParameters()
        {
            // The rows are static because the table is built on them and is handed out by
            // reference, so both must outlast the call.
            static constexpr NativeParameter<Self> s_Rows[]{ClassificationParameter};
            static constexpr NativeParameterTable<Self> s_Table(s_Rows);
            return s_Table;
        }

        bool SetOwnerElement(zund::IElement* element) override
        {
            if (!element)
                return zund::Warn(L"pOwnerElement为空");
            GetSelf().m_OwnerElement = element;
            return true;
        }
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, GetSelf().m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return GetSelf().m_OwnerElement; }
        // Goes through the setter rather than the field, so that members which show the deleted
        // style lose it as well.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override
        {
            if (deletedIds.contains(GetGraphicsStyleId()))
                SetGraphicsStyleId(zund::ElementId());
        }
        void ReportParents(zund::IElementParentReporter& reporter) const override
        {
            // Weak, so that the type can outlive its style; UpdateForWeakParentDeletion then
            // clears the id. A type without a style reports nothing.
            if (GetGraphicsStyleId().IsValid())
                reporter.ReportWeak(GetGraphicsStyleId());
        }

        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override
        {
            if (!definitionIds)
                return void(zund::Warn(L"pParameterDefinitionIds为空"));
            Self::GetParameters().Report(GetSelf(), *definitionIds);
        }
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override
        {
            // Reading, writing and reporting use the same table, so a row added to it is served by
            // all three.
            return Self::GetParameters().Read(GetSelf(), this->GetDocument(), definitionId);
        }
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override
        {
            return parameter ? Self::GetParameters().Write(GetSelf(), *parameter, error) : zund::Warn(L"pParameter为空");
        }
        bool IsParameterModifiable(int definitionId) const override
        {
            const auto* const row = Self::GetParameters().Find(definitionId);
            // A parameter that has no row in the table counts as modifiable.
            return !row || row->IsModifiable;
        }

        MEPSystemClassification GetSystemClassification() const override { return GetSelf().m_SystemClassification; }
        // False for a classification that the kind does not allow, and when AssignField reports no
        // assignment; the discipline is then left as it was.
        bool SetSystemClassification(MEPSystemClassification value) override
        {
            if (!IsAllowed(value) || !zund::AssignField(this, GetSelf().m_SystemClassification, value))
                return false;
            SetDiscipline(*GetSelf().m_OwnerElement, value);
            return true;
        }
        const zund::UniIdentity& GetProjectSettingRecordId() const override { return GetSelf().m_ProjectSettingRecordId; }
        bool SetProjectSettingRecordId(const zund::UniIdentity& id) override
        {
            GetSelf().m_ProjectSettingRecordId = id;
            return true;
        }
        zund::ElementId GetGraphicsStyleId() const override { return GetSelf().m_GraphicsStyleId; }
        // Stores the style and passes it on to the members of the systems of this type. False if
        // the style is already the one asked for, in which case no member is visited.
        bool SetGraphicsStyleId(const zund::ElementId& id) override
        {
            // Read before the assignment overwrites it: ChangeStyle needs the former style to
            // recognise the members that follow the type.
            const zund::ElementId former = GetGraphicsStyleId();
            // The new style must be stored before the loop below, because for devices ChangeStyle
            // reads it back from the type.
            if (id == former || !zund::AssignField(this, GetSelf().m_GraphicsStyleId, id))
                return false;
            // A type that is in no document has no systems to visit, and just keeps the new style.
            if (const zund::IDocument* const document = this->GetDocument())
                for (const zund::IElement* const system : document->GetElementsOfType(this->GetElementId()))
                    MepSystemMembers::ChangeStyle(*system, former, id);
            return true;
        }
        std::wstring GetSystemCode() const override { return GetSelf().m_SystemCode; }
        void SetSystemCode(const std::wstring& code) override
        {
            zund::AssignField(this, GetSelf().m_SystemCode, code);
            // Marked after the code is stored, so that what is recalculated for this id reads the
            // new code. The mark is set even if AssignField had nothing to change.
            MarkElementRdId(GetSelf().m_OwnerElement, GetSystemTypeCodeChangeRdId());
        }
        RegenDataId GetSystemTypeCodeChangeRdId() const override
        {
            // Made once for each Self, on the first call; the owner element then tells the types
            // of one class apart.
            static const int s_Kind = CreateDataKind(L"SystemTypeCodeChange");
            return GetElementRdId(GetOwnerElement(), s_Kind);
        }

    protected:
        // The text is worked out from the classification when it is asked for, so there is no
        // second copy to keep in step.
        static constexpr NativeParameter<Self> ClassificationParameter{
            GetParamDef_SystemClassificationParameter,
            zund::ParameterStorageType::Text,
            zund::ParameterProcessType::Type4,
            false,
            [](const Self& type, zund::OwnerPtr<zund::IParameter>& value) {
                return value->SetValueAsString(MEPSystemClassificationDefinition::GetSystemClassificationName(type.GetSystemClassification()));
            },
            nullptr};

        int CreateDataKind(const wchar_t* name) const
        {
            return zund::IRegeneratorDataIdCreator::CreateRegenDataId(name, GetSelf().GetClassSchema()->GetName());
        }

    private:
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
        // What is allowed depends on the kind through s_ClassificationType, so the same value can
        // be accepted by one kind and refused by another.
        static bool IsAllowed(MEPSystemClassification value)
        {
            return MEPSystemClassificationDefinition::GetAvailableSystemClassificationListBySystemClassificationType(Self::s_ClassificationType)
                .contains(value);
        }
    };
} // namespace tavo
