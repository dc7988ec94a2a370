/*
 * Lists the parameters a duct shows, as one constant table that ties each definition to the code
 * that reads and writes it. Rows common to other curves or to system members come from
 * MepCurveParameters and MepSystemParameters, and the duct's own rows are written out here.
 * Duct::GetParameters hands out the table, and the same rows serve every duct, with tests on the
 * section type to tell round from rectangular.
 */
#include "TavoModel/Duct/Duct.h"
#include "TavoModel/Duct/DuctComponents.h"
#include "TavoModel/MepCurve/MepCurveParameters.h"
#include "TavoModel/MepElement/MepSystemParameters.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(DuctCopyStrategyComponent)
    ZUND_REGISTER_CLASS(DuctParameterGroupBehavior)
    ZUND_REGISTER_CLASS(DuctParametersCustomizer)
    ZUND_REGISTER_CLASS(DuctTransformationComponent)
    ZUND_REGISTER_CLASS(DuctViewSpecificShapeComponent)

    namespace
    {
        using enum ParameterStorageType;
        constexpr auto Process3 = ParameterProcessType::Type3;

        // IsRound and IsRectangular are the tests at the end of a row. They read the duct at the
        // time of asking, and a duct with neither section type fails both.
        bool IsRound(const Duct& duct)
        {
            return duct.GetSectionType() == SectionType::Round;
        }
        bool IsRectangular(const Duct& duct)
        {
            return duct.GetSectionType() == SectionType::Rectangular;
        }

        using Curve = MepCurveParameters<Duct>;
        using System = MepSystemParameters<Duct>;
        // In a row written out here, false goes with a null writer, as for the slope, which is
        // only read; true goes with a setter. A 400 by 200 duct passes the test for width, height
        // and equivalent diameter but not for diameter. The hydraulic diameter has no test, so it
        // serves both sections.
        constexpr NativeParameter<Duct> s_Rows[] = {
            System::TypeValueList,
            System::Name,
            System::Code,
            Curve::HorizontalAlignment,
            Curve::VerticalAlignment,
            Curve::TopHeight,
            Curve::CenterHeight,
            Curve::BottomHeight,
            Curve::StartCenterHeight,
            Curve::EndCenterHeight,
            {GetParamDef_SlopeParameter, Double, Process3, false, ReadValue<&Duct::GetSlope>, nullptr},
            Curve::Size,
            Curve::Length,
            Curve::SurfaceArea,
            Curve::InsulationSize,
            Curve::InsulationThickness,
            Curve::InsulationType,
            {GetParamDef_DiameterListParameter, Double, Process3, true, ReadValue<&Duct::GetDiameter>, WriteValue<&Duct::SetDiameter>, IsRound},
            {GetParamDef_WidthListParameter, Double, Process3, true, ReadValue<&Duct::GetWidth>, WriteValue<&Duct::SetWidth>, IsRectangular},
            {GetParamDef_HeightListParameter, Double, Process3, true, ReadValue<&Duct::GetHeight>, WriteValue<&Duct::SetHeight>, IsRectangular},
            {GetParamDef_EquivalentDiameterParameter, Double, Process3, false, ReadValue<&Duct::GetEquivalentDiameter>, nullptr, IsRectangular},
            {GetParamDef_HydraulicDiameterParameter, Double, Process3, false, ReadValue<&Duct::GetHydraulicDiameter>, nullptr},
            Curve::SerialNumber,
            Hide(System::Classification),
            Curve::Material,
        };
    } // namespace

    const NativeParameterTable<Duct>& Duct::GetParameters()
    {
        // Static because the caller gets a reference, and constexpr so that it is ready before any
        // code runs.
        static constexpr NativeParameterTable<Duct> s_Table(s_Rows);
        return s_Table;
    }
} // namespace tavo
