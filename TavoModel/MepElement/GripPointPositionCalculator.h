// Puts a grip back onto the point of its element that it stands for, whenever that has moved. Each kind of element names its own.
#pragma once

#include "TavoModelInterface/TavoCalculatorBase.h"

namespace tavo
{
    class GripPointPositionCalculator : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };
} // namespace tavo
