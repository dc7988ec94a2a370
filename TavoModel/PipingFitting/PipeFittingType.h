// The data on the type of a pipe fitting, and what the types of all kinds of fittings say about their parameters.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IPipeFitting.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    class PipeFittingType final : public zund::NdbObjectSchematic, public IPipeFittingType
    {
        ZUND_PERSISTED(tavo::PipeFittingType, zund::NdbObjectSchematic, "4CF64530 - CAE1 - 4A2F - 8578 - CED9F90F016F", IPipeFittingType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(FittingPartType, Type, FittingPartType::NotSet)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static PipeFittingType* Create(zund::IInstanceType* type); // its part type is still to be set

        void SetPartType(FittingPartType type) override { zund::AssignField(this, m_Type, type); }
        FittingPartType GetPartType() const override { return m_Type; }

        // Parameters of the type's family.
        int GetCrossMethod() const override;
        bool SetCrossMethod(int method) override;
        std::wstring GetKCoefficientTable() override { return {}; }
        double GetKCoefficient() const override;
        bool SetKCoefficient(double value) override;
    };

    // All parameters of a fitting type are its family's, and are changed there.
    class FittingTypeParametersCustomizer final : public zund::NdbObjectSchematic, public zund::IElementParametersCustomizer
    {
        ZUND_PERSISTED(tavo::FittingTypeParametersCustomizer, zund::NdbObjectSchematic, "5CC904F9 - A902 - 491B - 9FBB - 1326343215E4",
                       zund::IElementParametersCustomizer)
        TAVO_COMPONENT_OWNER(pOwnerElement)

    public:
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int) const override { return zund::IParameter::CreateInvalidParameter(); }
        bool SetNativeParameter(const zund::IParameter*, std::wstring*) override { return false; }
        void ReportParameterDefinitions(std::vector<int>*) const override {}
        bool IsParameterModifiable(int) const override { return false; }
        bool IsPresetParameter(const zund::UniIdentity&) const override { return true; }
        void FilterParameterValues(const zund::UniIdentity&, std::vector<zund::OwnerPtr<zund::IParameterValueStorage>>&) const override {}

    private:
        zund::IElement* m_pOwnerElement = nullptr;
    };
} // namespace tavo
