/*
 * Registers the conduit components and lists the parameters that a conduit shows or takes. Each
 * row ties a parameter definition to a reader and, where it can be edited, a writer on Conduit;
 * rows common to curves or to system members come from shared sets. GetParameters hands out the
 * list as one table.
 */
#include "TavoModel/Conduit/Conduit.h"
#include "TavoModel/Conduit/ConduitComponents.h"
#include "TavoModel/MepCurve/MepCurveParameters.h"
#include "TavoModel/MepElement/MepSystemParameters.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(ConduitCopyStrategyComponent)
    ZUND_REGISTER_CLASS(ConduitParameterGroupBehavior)
    ZUND_REGISTER_CLASS(ConduitParametersCustomizer)
    ZUND_REGISTER_CLASS(ConduitViewSpecificShapeComponent)

    namespace
    {
        using enum ParameterStorageType;
        // A short name that keeps the rows readable.
        constexpr auto Process3 = ParameterProcessType::Type3;

        using Curve = MepCurveParameters<Conduit>;
        using System = MepSystemParameters<Conduit>;
        // The spec list and nominal diameter rows read and write the same field, so an edit of one
        // shows in the other. The inner and outer diameters have no writer, because they follow
        // from the nominal one and the standard. Rows that end in IsNeverShown stay hidden but can
        // still be reached as parameters.
        constexpr NativeParameter<Conduit> s_Rows[] = {
            Curve::TopHeight,
            Curve::CenterHeight,
            Curve::BottomHeight,
            Curve::StartCenterHeight,
            Curve::EndCenterHeight,
            Curve::Length,
            System::TypeValueList,
            System::Classification,
            {GetParamDef_ConduitSpecListParameter, Double, Process3, true, ReadValue<&Conduit::GetDiameter>, WriteValue<&Conduit::SetDiameter>},
            {GetParamDef_LayingModeParameter, Integer, Process3, true, ReadValue<&Conduit::GetLayingMode>, WriteValue<&Conduit::SetLayingMode>},
            System::Code,
            {GetParamDef_NominalDiameterParameter, Double, Process3, true, ReadValue<&Conduit::GetDiameter>, WriteValue<&Conduit::SetDiameter>, IsNeverShown},
            {GetParamDef_InsideDiameterParameter, Double, Process3, false, ReadValue<&Conduit::GetInnerDiameter>, nullptr, IsNeverShown},
            {GetParamDef_OuterDiameterParameter, Double, Process3, false, ReadValue<&Conduit::GetOuterDiameter>, nullptr, IsNeverShown},
            {GetParamDef_ConduitTypeParameter, Text, Process3, false, ReadTypeName, nullptr, IsNeverShown},
            {GetParamDef_ElementAssociatedLevelBuiltInParameter, ParameterStorageType::ElementId, Process3, true, IsGivenByPosition, WriteLevel, IsNeverShown},
        };
    } // namespace

    const NativeParameterTable<Conduit>& Conduit::GetParameters()
    {
        // Made at compile time from s_Rows and shared by all conduits.
        static constexpr NativeParameterTable<Conduit> s_Table(s_Rows);
        return s_Table;
    }
} // namespace tavo
