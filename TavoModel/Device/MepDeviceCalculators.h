// A valve and whatever else sits within a run follows it: it lies on the axis of the larger curve that it joins, and takes its size.
#pragma once

#include "TavoModelInterface/TavoCalculatorBase.h"

namespace tavo
{
    constexpr int32_t PartWithinRun = 6; // the part type of such devices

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
