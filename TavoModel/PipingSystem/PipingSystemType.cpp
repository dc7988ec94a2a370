#include "TavoModel/PipingSystem/PipingSystemType.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::PipingSystemType)

namespace tavo
{
    namespace
    {
        void NDBUpgradePipingSystemTypeToVersion4(const ClassId&, NdbClassSchemaChange& change)
        {
            for (const wchar_t* const name : {L"SingleLineDescentSymbol", L"SingleLineAscendSymbol", L"SingleLineTDescentSymbol", L"SingleLineTAscendSymbol"})
                change.AddPropertyChange(NdbAddPropertyChange(name));
        }
        const NdbClassSchemaVersion s_Version2(PipingSystemType::GetClassId(), 2, NDBUpgradeMepSystemTypeToVersion2);
        const NdbClassSchemaVersion s_Version3(PipingSystemType::GetClassId(), 3, NDBUpgradeMepSystemTypeToVersion3);
        const NdbClassSchemaVersion s_Version4(PipingSystemType::GetClassId(), 4, NDBUpgradePipingSystemTypeToVersion4);

        // A choice that is stored as a number.
        template <auto Get, auto Set>
        constexpr NativeParameter<PipingSystemType> MakeChoice(const IParameterDefinition* (*definition)())
        {
            using Value = decltype((std::declval<const PipingSystemType&>().*Get)());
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
        static constexpr NativeParameterTable<Self> table(rows);
        return table;
    }
} // namespace tavo
