// A valve and whatever else sits within a run follows it.
#pragma once

#include "TavoModelInterface/TavoCalculatorBase.h"

namespace tavo
{
    class MepDevicePositionCalculator final : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        std::wstring GetCalculatorName() const override { return L"MepDevicePositionCalculator"; }
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };

    class MepValveBreaksIntoDriveParameterCalculator final : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        std::wstring GetCalculatorName() const override { return L"MepValveBreaksIntoDriveParameterCalculator"; }
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };

    // Passes changes of the device's plane on.
    class MepDeviceReferencePlaneCalculator final : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        std::wstring GetCalculatorName() const override { return L"MepDeviceReferencePlaneCalculator"; }
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override {}
    };
} // namespace tavo
