// A hanger follows the first of its curves: one calculator gives its family the width, one puts it under the section.
#pragma once

#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "TavoModelInterface/TavoCalculatorBase.h"

namespace tavo
{
    class MepSupportHangerCalculator : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;

    protected:
        const IMepSupportHanger* GetSupportHanger() const; // a missing one is warned of
        // Of each curve; a missing one stops nothing but itself.
        void ReportOfCurves(std::vector<RegenDataId>* ids, void (*report)(const IMepCurve& curve, std::vector<RegenDataId>* ids)) const;
    };

    // Writes the family's parameter "B".
    class MepSupportHangerDriveParameterCalculator final : public MepSupportHangerCalculator
    {
    public:
        using MepSupportHangerCalculator::MepSupportHangerCalculator;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
        std::wstring GetCalculatorName() const override { return L"MepSupportHangerDriveParameterCalculator"; }
    };

    // At its distance from the curve's start, across the curve, upright. It reads its own place, too: dragged away, it comes back.
    class MepSupportHangerPositionCalculator final : public MepSupportHangerCalculator
    {
    public:
        using MepSupportHangerCalculator::MepSupportHangerCalculator;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
        std::wstring GetCalculatorName() const override { return L"MepSupportHangerPositionCalculator"; }
    };
} // namespace tavo
