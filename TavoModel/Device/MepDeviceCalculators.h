// A valve and whatever else sits within a run follows it.
#pragma once

#include "TavoModel/MepElement/GripPointPositionCalculator.h"

namespace tavo
{
    class MepDevicePositionCalculator final : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        // The name repeats the class name by hand, as in the other calculators here, so renaming a
        // class means changing its string too.
        std::wstring GetCalculatorName() const override { return L"MepDevicePositionCalculator"; }
        // Whatever Execute reads should be reported here, since the ids are how a calculator
        // declares what it depends on.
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
        // There is nothing to compute. The class matters for its reported inputs alone: they tie
        // its output to the plane, so what depends on that output is brought up to date when the
        // plane changes.
        void Execute() override {}
    };

    // Draws a grip of a device as a point.
    class MepDeviceGripPointGRepCalculator final : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        // Makes the calculator for one output of the document; the OwnerPtr hands the new object
        // to the caller.
        static zund::OwnerPtr<zund::ICalculator> Create(zund::IDocument* document, const RegenDataId& output);
        std::wstring GetCalculatorName() const override { return L"MepDeviceGripPointGRepCalculator"; }
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };

    // Moves a grip to where its connector of the device is now.
    class MepDeviceGripPointPositionCalculator final : public GripPointPositionCalculator
    {
    public:
        using GripPointPositionCalculator::GripPointPositionCalculator;
        // Reporting inputs and executing aren't overridden here, so those of
        // GripPointPositionCalculator apply; the class adds its name and this factory.
        static zund::OwnerPtr<zund::ICalculator> Create(zund::IDocument* document, const RegenDataId& output);
        std::wstring GetCalculatorName() const override { return L"MepDeviceGripPointPositionCalculator"; }
    };
} // namespace tavo
