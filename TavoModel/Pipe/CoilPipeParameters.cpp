/*
 * Builds the table of parameters that a coil pipe offers and keeps the writes to two others out of
 * that table's hands. The rows tie parameter definitions to functions that read and write a
 * CoilPipe, and GetParameters hands them out as one shared table. SetNativeParameter sees a write
 * first: where the coil pipe has a path it carries out level and bottom offset itself, and the
 * rest goes on to the table customizer.
 */
#include "TavoModel/MepCurve/MepCurveParameters.h"
#include "TavoModel/MepElement/MepSystemParameters.h"
#include "TavoModel/Pipe/CoilPipe.h"
#include "TavoModel/Pipe/CoilPipeComponents.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(CoilPipeCopyStrategyComponent)
    ZUND_REGISTER_CLASS(CoilPipeParameterGroupBehavior)
    ZUND_REGISTER_CLASS(CoilPipeParametersCustomizer)

    namespace
    {
        using Curve = MepCurveParameters<CoilPipe>;
        using System = MepSystemParameters<CoilPipe>;
        constexpr auto Process = ParameterProcessType::Type3;
        // A null in the writer's place, as for the total length, leaves the row with a reader
        // alone.
        constexpr NativeParameter<CoilPipe> s_Rows[] = {
            Curve::Size,
            Curve::CenterHeight,
            {GetParamDef_DiameterListParameter, ParameterStorageType::Double, Process, true, ReadValue<&CoilPipe::GetDiameter>,
             WriteValue<&CoilPipe::SetDiameter>},
            {GetParamDef_TotalLengthParameter, ParameterStorageType::Double, Process, false, ReadValue<&CoilPipe::GetTotalLength>, nullptr},
            System::Classification,
            {GetParamDef_SystemTypeValueListParameter, ParameterStorageType::ElementId, Process, true, System::TypeValueList.Read, nullptr},
            System::Name,
            {GetParamDef_MaterialParameter, ParameterStorageType::Text, Process, false, Curve::Material.Read, nullptr},
            Hide(System::Code),
            Hide(Curve::TopHeight),
            Hide(Curve::BottomHeight),
        };
    } // namespace

    const NativeParameterTable<CoilPipe>& CoilPipe::GetParameters()
    {
        // Being constexpr, the table needs rows that are constant expressions; being static, it
        // outlives each reference handed out.
        static constexpr NativeParameterTable<CoilPipe> s_Table(s_Rows);
        return s_Table;
    }

    // The plane of a plan path would take its level and its height, too, but leave behind what the coil pipe is joined to.
    bool CoilPipeParametersCustomizer::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        // Null for a null parameter or an owner without a CoilPipe, so the branch below can use
        // both pointers unchecked.
        CoilPipe* const coilPipe = parameter ? FindObjectOn<CoilPipe>(GetOwnerElement()) : nullptr;
        if (coilPipe && coilPipe->GetCoilPipePath())
        {
            if (parameter->GetParameterDefinitionUid() == GetParamDef_ElementAssociatedLevelBuiltInParameter()->GetUid())
                return WriteOrTellWhy(error, [&] { return WriteLevel(*coilPipe, *parameter); });
            if (parameter->GetParameterDefinitionUid() == GetParamDef_BottomOffsetBuiltInParameter()->GetUid())
                return WriteOrTellWhy(error, [&] { return coilPipe->SetBottomOffset(parameter->GetValueAsDouble()); });
        }
        return TableCustomizer::SetNativeParameter(parameter, error);
    }
} // namespace tavo
