// The calculators of wires: they keep the ends where they are connected, and redraw the wire.
#pragma once

#include "TavoModel/Wire/Wire.h"
#include "TavoModelInterface/TavoCalculatorBase.h"

namespace tavo
{
    class WireCalculator : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;

    protected:
        Wire* FindWire() const; // a missing one is warned of
    };

    class WireGRepCalculator final : public WireCalculator
    {
    public:
        using WireCalculator::WireCalculator;
        std::wstring GetCalculatorName() const override { return L"WireGRepCalculator"; }
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };

    // Follows lamps, boards and fittings at both ends at once.
    class WireVerticesCalculator final : public WireCalculator
    {
    public:
        using WireCalculator::WireCalculator;
        std::wstring GetCalculatorName() const override { return L"WireVerticesCalculator"; }
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };

    // Follows another wire at one end. It runs for that end alone: else two joined wires would each put the other one back.
    class WireEndCalculator final : public WireCalculator
    {
    public:
        using WireCalculator::WireCalculator;
        std::wstring GetCalculatorName() const override { return L"WireEndCalculator"; }
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };
} // namespace tavo
