/*
 * Lists the parameters of a wire, each row joining a definition and a storage type to the
 * functions that read and write the value on Wire. Many rows go straight to a getter and a setter.
 * The conduit size has functions of its own, because the wire keeps it as text while the parameter
 * is a number.
 */
#include <algorithm>

#include "TavoModel/MepCurve/MepCurveParameters.h"
#include "TavoModel/MepElement/LeadingNumber.h"
#include "TavoModel/MepElement/MepSystemParameters.h"
#include "TavoModel/Wire/Wire.h"
#include "TavoModelInterface/IConduitSizeSettings.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundFoundation/Text.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Value = OwnerPtr<IParameter>;
        using enum ParameterStorageType;
        constexpr auto Process3 = ParameterProcessType::Type3;

        // Looks in three places and stops at the first that applies: the wire's own spec text, the
        // size of its conduit type, then the size settings of the document. Returns false with the
        // value untouched when none of them has a size.
        bool ReadConduitSpec(const Wire& wire, Value& value)
        {
            // A spec without a leading number reads as 0; it does not fall through to the conduit
            // type.
            if (!wire.GetConduitSpec().empty())
                return value->SetValueAsDouble(GetLeadingNumber(wire.GetConduitSpec()).value_or(0));
            if (const std::optional<double> size = wire.FindSizeOfConduitType())
                return value->SetValueAsDouble(*size);
            const IConduitSizeSettings* const settings = IConduitSizeSettings::GetConduitSizeSettings(wire.GetDocument());
            const auto standards = settings ? settings->GetAllStandardTypeConduitSizes() : std::unordered_map<std::wstring, IConduitSizeSettings::Sizes>();
            // The map has no fixed order, so the choice is made by key: false sorts before true,
            // which puts filled standards ahead of empty ones, and then the name decides. With A
            // empty and B and C filled, B is taken.
            const auto first = std::ranges::min_element(standards, {}, [](const auto& standard) { return std::pair(standard.second.empty(), standard.first); });
            return first != standards.end() && !first->second.empty() && value->SetValueAsDouble(first->second.front()->GetNominalDiameter());
        }

        using System = MepSystemParameters<Wire>;
        // Rows written out here with false have no write function; those with true have one.
        constexpr NativeParameter<Wire> s_Rows[] = {
            System::Classification,
            System::TypeValueList,
            {GetParamDef_WireTypeParameter, Text, Process3, false, ReadTypeName, nullptr},
            {GetParamDef_CircuitNumberParameter, Text, Process3, false, ReadValue<&Wire::GetCircuitNumber>, nullptr},
            {GetParamDef_WireSpecsParameter, Text, Process3, true, ReadValue<&Wire::GetWireSpec>, WriteValue<&Wire::SetWireSpec>},
            {GetParamDef_WireNumParameter, Integer, Process3, true, ReadValue<&Wire::GetWireNumberValue>, WriteValue<&Wire::SetWireNumberValue>},
            {GetParamDef_IsShowWireNumParameter, Boolean, Process3, true, ReadValue<&Wire::IsShowWireNum>, WriteValue<&Wire::SetIsShowWireNum>},
            {GetParamDef_LayingModeParameter, Integer, Process3, true, ReadValue<&Wire::GetLayingMode>, WriteValue<&Wire::SetLayingMode>},
            {GetParamDef_FireProtectionTypeParameter, Integer, Process3, true, ReadValue<&Wire::GetFireProtectionType>,
             WriteValue<&Wire::SetFireProtectionType>},
            {GetParamDef_PowerSupplyCabinetParameter, Text, Process3, false, ReadValue<&Wire::GetMainDistributionBoard>, nullptr},
            {GetParamDef_ConduitTypeListParameter, ParameterStorageType::ElementId, Process3, true, ReadValue<&Wire::GetConduitTypeId>,
             WriteValue<&Wire::SetConduitTypeId>},
            {GetParamDef_ConduitSpecListParameter, Double, Process3, true, ReadConduitSpec,
             [](Wire& wire, const IParameter& value) {
                 // Checked before it is stored as text, from which ReadConduitSpec takes the
                 // number back.
                 const double diameter = value.GetValueAsDouble();
                 return IsSectionSize(diameter, L"直径不能小于0") && wire.SetConduitSpec(StringUtil::ToWString(diameter, 3));
             }},
            System::Code,
        };
    } // namespace

    const NativeParameterTable<Wire>& Wire::GetParameters()
    {
        static constexpr NativeParameterTable<Wire> s_Table(s_Rows);
        return s_Table;
    }
} // namespace tavo
