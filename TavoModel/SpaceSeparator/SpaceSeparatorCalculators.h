// Draws a separator anew when it, or its level, was moved.
#pragma once

#include "TavoModelInterface/TavoCalculatorBase.h"

namespace tavo
{
    class SpaceSeparatorGRepCalculator final : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
        std::wstring GetCalculatorName() const override { return L"SpaceSeparatorGRepCalculator"; }
    };
} // namespace tavo
