/*
 * Builds the table of parameters that a pipe offers. Some rows come from the tables shared by all
 * curves and all systems, the others bind a definition to methods of Pipe. Three conditions on the
 * system split the diameters: a refrigerant pipe offers its two line diameters for writing and its
 * own for reading, while another pipe has its own diameter written from a list.
 */
#include <cmath>

#include "TavoModel/MepCurve/MepCurveParameters.h"
#include "TavoModel/MepElement/MepSystemParameters.h"
#include "TavoModel/Pipe/Pipe.h"
#include "TavoModel/Pipe/PipeComponents.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IDocument.h"
#include "ZundModel/IGenericElement.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(PipeCopyStrategyComponent)
    ZUND_REGISTER_CLASS(PipeParameterGroupBehavior)
    ZUND_REGISTER_CLASS(PipeParametersCustomizer)
    ZUND_REGISTER_CLASS(PipeViewSpecificShapeComponent)

    namespace
    {
        using Value = OwnerPtr<IParameter>;
        using enum ParameterStorageType;
        constexpr auto Process3 = ParameterProcessType::Type3;
        constexpr auto Process4 = ParameterProcessType::Type4;

        // The pipe keeps the old diameter when its segment has no size for the new one.
        template <double (Pipe::*Get)() const, bool (Pipe::*Set)(double)>
        bool WriteLineDiameter(Pipe& pipe, const IParameter& value)
        {
            // Read before the setter runs, because the setter may store the new value and still
            // fail.
            const double old = (pipe.*Get)();
            if ((pipe.*Set)(value.GetValueAsDouble()))
                return true;
            // Puts the old value back only if it was changed. If 16 was stored, 23 is written and
            // the setter keeps 23 but returns false, 16 is set again.
            if ((pipe.*Get)() != old)
                (pipe.*Set)(old);
            // Still a failure after the old value is back, so the caller learns that its value
            // wasn't taken.
            return false;
        }

        // Judged by the system classification found at the connector with id 0. A pipe without a
        // connector manager counts as not refrigerant.
        bool IsRefrigerant(const Pipe& pipe)
        {
            const IConnectorManager* const pConnectorManager = pipe.GetConnectorManager();
            return pConnectorManager &&
                   MepSystemUtils::GetConnectorRealSystemClassification(pConnectorManager->GetConnectorById(0)) == MEPSystemClassification::Refrigerant;
        }

        // The exact opposite of IsRefrigerant, as a function of its own because a row takes a
        // plain function. Thus one of the two rows for the pipe's own diameter applies, not both.
        bool IsNoRefrigerant(const Pipe& pipe)
        {
            return !IsRefrigerant(pipe);
        }

        using Curve = MepCurveParameters<Pipe>;
        using System = MepSystemParameters<Pipe>;
        // The slope row drops the sign both ways: a slope of -2 reads as 2, and writing -2 sets 2.
        // Rows with a null writer, such as the inner and outer diameter, are derived values to
        // read.
        constexpr NativeParameter<Pipe> s_Rows[] = {
            Curve::TopHeight,
            Curve::CenterHeight,
            Curve::BottomHeight,
            Curve::StartCenterHeight,
            Curve::EndCenterHeight,
            {GetParamDef_SlopeParameter, Double, Process3, false,
             [](const Pipe& pipe, Value& value) { return value->SetValueAsDouble(std::abs(pipe.GetSlope())); },
             [](Pipe& pipe, const IParameter& value) { return pipe.SetSlope(std::abs(value.GetValueAsDouble())); }},
            Curve::Size,
            {GetParamDef_DiameterParameter, Double, Process4, false, ReadValue<&Pipe::GetDiameter>, nullptr, IsRefrigerant},
            {GetParamDef_TrachealPipeDiameterParameter, Double, Process3, true, ReadValue<&Pipe::GetTrachealPipeDiameter>,
             WriteLineDiameter<&Pipe::GetTrachealPipeDiameter, &Pipe::SetTrachealPipeDiameter>, IsRefrigerant},
            {GetParamDef_FluidPipeDiameterParameter, Double, Process3, true, ReadValue<&Pipe::GetFluidPipeDiameter>,
             WriteLineDiameter<&Pipe::GetFluidPipeDiameter, &Pipe::SetFluidPipeDiameter>, IsRefrigerant},
            {GetParamDef_DiameterListParameter, Double, Process3, true, ReadValue<&Pipe::GetDiameter>, WriteValue<&Pipe::SetDiameter>, IsNoRefrigerant},
            {GetParamDef_InsideDiameterParameter, Double, Process3, false, ReadValue<&Pipe::GetInnerDiameter>, nullptr},
            {GetParamDef_OuterDiameterParameter, Double, Process3, false, ReadValue<&Pipe::GetOuterDiameter>, nullptr},
            Curve::Length,
            Curve::SurfaceArea,
            System::Classification,
            System::TypeValueList,
            System::Name,
            System::Code,
            Curve::InsulationSize,
            Curve::InsulationThickness,
            Curve::InsulationType,
            Curve::SerialNumber,
            Curve::Material,
        };
    } // namespace

    const NativeParameterTable<Pipe>& Pipe::GetParameters()
    {
        // The table is shared by all pipes, so nothing in it may depend on a single pipe; what
        // differs is decided by the functions in the rows.
        static constexpr NativeParameterTable<Pipe> s_Table(s_Rows);
        return s_Table;
    }
} // namespace tavo
