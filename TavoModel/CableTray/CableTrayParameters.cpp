/*
 * Lists the parameters that a cable tray shows and ties each to the method that reads or writes
 * it. Rows common to all curves come from MepCurveParameters, the others name members of
 * CableTray. The file also registers the tray's component classes.
 */
#include "TavoModel/CableTray/CableTrayComponents.h"
#include "TavoModel/MepCurve/MepCurveParameters.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(CableTrayCopyStrategyComponent)
    ZUND_REGISTER_CLASS(CableTrayParameterGroupBehavior)
    ZUND_REGISTER_CLASS(CableTrayParametersCustomizer)
    ZUND_REGISTER_CLASS(CableTrayTransformationComponent)
    ZUND_REGISTER_CLASS(CableTrayViewSpecificShapeComponent)

    namespace
    {
        using enum ParameterStorageType;
        constexpr auto Process3 = ParameterProcessType::Type3;

        using Curve = MepCurveParameters<CableTray>;
        // Width and height are written through SetWidth and SetHeight, so an edited value meets
        // the same limits as one set in code and may be refused. The type name has no writer, and
        // the last two rows are never shown.
        constexpr NativeParameter<CableTray> s_Rows[] = {
            Curve::TopHeight,
            Curve::CenterHeight,
            Curve::BottomHeight,
            Curve::StartCenterHeight,
            Curve::EndCenterHeight,
            Curve::HorizontalAlignment,
            Curve::VerticalAlignment,
            {GetParamDef_WidthListParameter, Double, Process3, true, ReadValue<&CableTray::GetWidth>, WriteValue<&CableTray::SetWidth>},
            {GetParamDef_HeightListParameter, Double, Process3, true, ReadValue<&CableTray::GetHeight>, WriteValue<&CableTray::SetHeight>},
            Curve::Length,
            {GetParamDef_CableTrayUsageParameter, Integer, Process3, true, ReadValue<&CableTray::GetCableTrayUsage>, WriteValue<&CableTray::SetCableTrayUsage>},
            {GetParamDef_CableTrayTypeParameter, Text, Process3, false, ReadTypeName, nullptr, IsNeverShown},
            {GetParamDef_ReferenceLevelParameter, ParameterStorageType::ElementId, Process3, true, IsGivenByPosition, WriteLevel, IsNeverShown},
        };
    } // namespace

    const NativeParameterTable<CableTray>& CableTray::GetParameters()
    {
        // Refers to s_Rows, which lives as long as the program, so the returned reference stays
        // valid.
        static constexpr NativeParameterTable<CableTray> s_Table(s_Rows);
        return s_Table;
    }
} // namespace tavo
