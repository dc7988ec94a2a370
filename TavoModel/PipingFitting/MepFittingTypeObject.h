// What the types of all kinds of fittings have in common. A kind adds its fields, OwnerElement and Type, and what is its own.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // All parameters of a fitting type are its family's, and are changed there.
    class FittingTypeParametersCustomizer final : public zund::NdbObjectSchematic, public zund::IElementParametersCustomizer
    {
        ZUND_PERSISTED(tavo::FittingTypeParametersCustomizer, zund::NdbObjectSchematic, "5CC904F9 - A902 - 491B - 9FBB - 1326343215E4",
                       zund::IElementParametersCustomizer)
        TAVO_COMPONENT_OWNER(pOwnerElement)

    public:
        // There are no native parameters on a type, so every id gets an invalid parameter, and the
        // report below adds nothing.
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int) const override { return zund::IParameter::CreateInvalidParameter(); }
        // Refuses every value, in line with IsParameterModifiable, and leaves the error text
        // untouched.
        bool SetNativeParameter(const zund::IParameter*, std::wstring*) override { return false; }
        void ReportParameterDefinitions(std::vector<int>*) const override {}
        bool IsParameterModifiable(int) const override { return false; }
        bool IsPresetParameter(const zund::UniIdentity&) const override { return true; }
        // Leaves the list of values as it came, so no choice is removed.
        void FilterParameterValues(const zund::UniIdentity&, std::vector<zund::OwnerPtr<zund::IParameterValueStorage>>&) const override {}

    private:
        // A plain pointer to the element that this component serves; TAVO_COMPONENT_OWNER works on
        // it, and nothing here deletes it.
        zund::IElement* m_pOwnerElement = nullptr;
    };

    // As with the fittings themselves, Self holds the fields and the methods here reach them
    // through GetSelf. Self has to provide m_OwnerElement and m_Type and make them accessible to
    // this base.
    template <class Self, class Interface>
    class MepFittingTypeObject : public zund::NdbObjectSchematic, public Interface
    {
    public:
        static Self* Create(zund::IInstanceType* type) // its part type is still to be set
        {
            if (!type)
                return zund::Warn(L"无效pIntanceType");
            auto created = std::make_unique<Self>();
            // Kept because created is null after the move below. From then on the instance type
            // holds the object, so the caller gets a pointer to use and not to delete.
            Self* const fittingType = created.get();
            // The owner is set before the object is handed over, so the type never receives data
            // that does not know its element.
            fittingType->SetOwnerElement(type);
            type->GetExternalDataComponent()->SetExternalData(TavoExternalDataKey::MepInstanceType, std::move(created));
            // Replaces the customizer of the type's parameters, which is what makes them read-only
            // on the type.
            type->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<FittingTypeParametersCustomizer>());
            return fittingType;
        }

        // A null element is refused with a warning, and the former owner stays in place.
        bool SetOwnerElement(zund::IElement* element) override
        {
            if (!element)
                return zund::Warn(L"pOwnerElement为空");
            GetSelf().m_OwnerElement = element;
            return true;
        }
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, GetSelf().m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return GetSelf().m_OwnerElement; }
        // Create leaves this to its caller; until it is called, GetPartType returns the value
        // m_Type starts with.
        void SetPartType(FittingPartType type) override { zund::AssignField(this, GetSelf().m_Type, type); }
        FittingPartType GetPartType() const override { return GetSelf().m_Type; }

    private:
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
    };
} // namespace tavo
