// What makes fittings follow what they are connected to. Each kind of fitting has its own pair of calculators: one writes
// the parameters that drive the family, the other places the instance.
#pragma once

#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoCalculatorBase.h"

namespace tavo
{
    class FittingBaseDriveParameterCalculator : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override; // sizes and places of all that is connected

        static bool IsAlignTypeCenter(const IMepCurve* curve);
        // Gives the fitting the section of what the connector is connected to.
        static bool ModifyConnectorSectionDataBindingParameter(IConnector* connector, bool swapWidthAndHeight);
    };

    class FittingBaseTransformMatrixCalculator : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override; // its place, and the family's graphics, which have the new sizes
    };
} // namespace tavo
