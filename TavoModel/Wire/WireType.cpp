/*
 * Creates wire types, guards their numbers and publishes their parameter table. Create makes the
 * element first and then fills it through the ordinary setters, so the same checks and
 * regeneration marks apply as in later edits.
 */
#include "TavoModel/Wire/WireType.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "TavoModel/MepElement/AddedFields.h"
#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/MepElement/LeadingNumber.h"
#include "TavoModel/MepElement/TypeElement.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::WireType)

namespace tavo
{
    namespace
    {
        const AddedFields s_Version2(WireType::GetClassId(), 2, {L"WireSpecs"});

        constexpr NativeParameter<WireType> s_Rows[] = {
            {GetParamDef_NeutralMultiplierParameter, ParameterStorageType::Double, ParameterProcessType::Type3, true,
             ReadValue<&WireType::GetNeutralMultiplier>, WriteValue<&WireType::SetNeutralMultiplier>},
        };
    } // namespace

    IWireType* WireType::Create(const WireTypeInput& input)
    {
        // Checked before the element is made: SetNeutralMultiplier would also refuse NaN or
        // infinity, but by then the type would already be in the document.
        if (!std::isfinite(input.NeutralMultiplier))
            return Warn(L"input.NeutralMultiplier不合法");
        WireType* const type = CreateTypeElement<WireType>(input.Document, input.Name, TavoCategoryUniIdentities::BICU_ELECTRICAL_WIRE);
        if (!type)
            return nullptr;
        type->SetLightningProtectionGroundingType(input.LightningProtectionGroundingType);
        type->SetNeutralMultiplier(input.NeutralMultiplier);
        type->SetWireSpecs(input.WireSpecs);
        type->SortWireSpecs();
        return type;
    }

    void WireType::SortWireSpecs()
    {
        // Sorts by number and not by text, so 2.5 comes before 10. A spec without a leading number
        // counts as infinite and goes last; equal numbers keep their given order.
        std::ranges::stable_sort(FieldForWrite(this, m_WireSpecs), {},
                                 [](const std::wstring& spec) { return GetLeadingNumber(spec).value_or(std::numeric_limits<double>::infinity()); });
    }

    bool WireType::SetNeutralMultiplier(double value)
    {
        return std::isfinite(value) ? AssignField(this, m_NeutralMultiplier, value) : static_cast<bool>(Warn(L"中性线倍数不合法"));
    }

    bool WireType::SetLightningProtectionGroundingType(tavo::LightningProtectionGroundingType type)
    {
        AssignField(this, m_LightningProtectionGroundingType, type);
        // Tells whatever depends on the look of this type to regenerate. The mark is set even when
        // the value is unchanged.
        MarkElementRdId(m_OwnerElement, GetLookRdId());
        return true;
    }

    RegenDataId WireType::GetLookRdId() const
    {
        // The kind is created once and shared by all wire types; the owner element tells their ids
        // apart.
        static const int s_Kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"Look", L"WireType");
        return GetElementRdId(m_OwnerElement, s_Kind);
    }

    const NativeParameterTable<WireType>& WireType::GetParameters()
    {
        static constexpr NativeParameterTable<WireType> s_Table(s_Rows);
        return s_Table;
    }
} // namespace tavo
