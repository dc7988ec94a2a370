// Draws a model space: the edges of its body, and its area in a colour that compares it with the one that is wanted.
#pragma once

#include "TavoModelInterface/TavoCalculatorBase.h"

namespace tavo
{
    class ModelSpaceGraphicsElementShapeCalculator final : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
        std::wstring GetCalculatorName() const override { return L"ModelSpaceGraphicsElementShapeCalculator"; }
    };
} // namespace tavo
