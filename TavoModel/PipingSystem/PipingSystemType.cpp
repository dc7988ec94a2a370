/*
 * Registers the piping system type, ties some of its fields to class versions 2 to 4, and lists
 * the parameters through which its choices are read and set. Apart from the classification, each
 * row is made by MakeChoice, which converts between an enum and an integer parameter and calls the
 * getter and setter of the type.
 */
#include "TavoModel/PipingSystem/PipingSystemType.h"

#include "TavoModel/MepElement/AddedFields.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::PipingSystemType)

namespace tavo
{
    namespace
    {
        // The strings here and in the next two entries repeat property names from the class
        // declaration, so a property renamed there has to be looked at here too.
        const AddedFields s_Version2(PipingSystemType::GetClassId(), 2, {L"GraphicsStyleId"});
        const AddedFields s_Version3(PipingSystemType::GetClassId(), 3, {L"SystemCode"});
        const AddedFields s_Version4(PipingSystemType::GetClassId(), 4,
                                     {L"SingleLineDescentSymbol", L"SingleLineAscendSymbol", L"SingleLineTDescentSymbol", L"SingleLineTAscendSymbol"});

        // A choice that is stored as a number.
        template <auto Get, auto Set>
        constexpr NativeParameter<PipingSystemType> MakeChoice(const IParameterDefinition* (*definition)())
        {
            using Value = decltype((std::declval<const PipingSystemType&>().*Get)());
            // Writing goes through Set and not straight to the field, so a riser symbol that is
            // set as a parameter marks its datum just as a direct call does. A parameter value of
            // 1, for example, is cast to Value, the enum that Get returns, and then passed to Set.
            return {definition,
                    ParameterStorageType::Integer,
                    ParameterProcessType::Type3,
                    true,
                    [](const PipingSystemType& type, OwnerPtr<IParameter>& value) { return value->SetValueAsInt(static_cast<int>((type.*Get)())); },
                    [](PipingSystemType& type, const IParameter& value) { return (type.*Set)(static_cast<Value>(value.GetValueAsInt())); }};
        }
    } // namespace

    const NativeParameterTable<PipingSystemType>& PipingSystemType::GetParameters()
    {
        using Self = PipingSystemType;
        static constexpr NativeParameter<Self> rows[]{
            ClassificationParameter,
            MakeChoice<&Self::GetFlowConversionMode, &Self::SetFlowConversionMode>(GetParamDef_FlowConversionMethodParameter),
            MakeChoice<&Self::GetSingleLineDescentSymbol, &Self::SetSingleLineDescentSymbol>(GetParamDef_SingleLineDescentSymbolParameter),
            MakeChoice<&Self::GetSingleLineAscendSymbol, &Self::SetSingleLineAscendSymbol>(GetParamDef_SingleLineAscendSymbolParameter),
            MakeChoice<&Self::GetSingleLineTDescentSymbol, &Self::SetSingleLineTDescentSymbol>(GetParamDef_SingleLineTDescentSymbolParameter),
            MakeChoice<&Self::GetSingleLineTAscendSymbol, &Self::SetSingleLineTAscendSymbol>(GetParamDef_SingleLineTAscendSymbolParameter),
        };
        // Static, so the returned reference stays valid after the call.
        static constexpr NativeParameterTable<Self> table(rows);
        return table;
    }
} // namespace tavo
