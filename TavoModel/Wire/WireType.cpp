#include "TavoModel/Wire/WireType.h"

#include <algorithm>
#include <cmath>
#include <cwchar>

#include "TavoModel/MepElement/AddedFields.h"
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
        WireType* const type = CreateTypeElement<WireType>(input.Document, input.Name, TavoCategoryUniIdentities::BICU_ELECTRICAL_WIRE);
        if (!type)
            return nullptr;
        type->SetLightningProtectionGroundingType(input.LightningProtectionGroundingType);
        type->SetNeutralMultiplier(input.NeutralMultiplier);
        type->SetWireSpecs(input.WireSpecs);
        type->SortWireSpecs();
        return type;
    }

    std::optional<float> WireType::ReadLeadingNumber(const std::wstring& spec)
    {
        wchar_t* end = nullptr;
        const float number = std::wcstof(spec.c_str(), &end);
        return end != spec.c_str() && std::isfinite(number) ? std::optional(number) : std::nullopt;
    }

    void WireType::SortWireSpecs()
    {
        std::ranges::stable_sort(FieldForWrite(this, m_WireSpecs), {},
                                 [](const std::wstring& spec) { return ReadLeadingNumber(spec).value_or(std::numeric_limits<float>::infinity()); });
    }

    const NativeParameterTable<WireType>& WireType::GetParameters()
    {
        static constexpr NativeParameterTable<WireType> s_Table(s_Rows);
        return s_Table;
    }
} // namespace tavo
