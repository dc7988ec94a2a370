// What keeps a model space up to date.
#pragma once

#include "TavoModelInterface/TavoCalculatorBase.h"

namespace tavo
{
    // A region that stands on its level stays on it when that is raised.
    class ModelSpaceLevelCalculator final : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
        std::wstring GetCalculatorName() const override { return L"ModelSpaceLevelCalculator"; }
    };

    // Draws the edges of the body, and the area in a colour that compares it with the one that is wanted.
    class ModelSpaceGraphicsElementShapeCalculator final : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
        std::wstring GetCalculatorName() const override { return L"ModelSpaceGraphicsElementShapeCalculator"; }
    };
} // namespace tavo
