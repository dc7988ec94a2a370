// The calculators of curves. They rebuild the graphics, and keep a curve with its neighbours, its plane and its system.
#pragma once

#include "TavoModel/MepElement/GripPointPositionCalculator.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    template <class Derived>
    class MepCurveCalculator : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        static zund::OwnerPtr<zund::ICalculator> Create(zund::IDocument* document, const RegenDataId& output)
        {
            return std::make_unique<Derived>(document, output);
        }
        std::wstring GetCalculatorName() const override { return Derived::Name; }

    protected:
        IMepCurve* GetCurve() const; // the target as a curve; a missing one is warned of
        const IMepCurve* GetConstCurve() const { return GetCurve(); }
        // True when a moved level has been found since calculators were asked for: its neighbours are to follow first, then this one runs again.
        bool PostponeIfClosed() const;
    };

    // Builds the curve's model graphics anew.
    class MepCurveGRepCalculator final : public MepCurveCalculator<MepCurveGRepCalculator>
    {
    public:
        static constexpr const wchar_t* Name = L"MepCurveGRepCalculator";
        using MepCurveCalculator::MepCurveCalculator;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };

    // Puts the curve's ends where the fittings and devices at them have their connectors.
    class MepCurvePositionCalculator final : public MepCurveCalculator<MepCurvePositionCalculator>
    {
    public:
        static constexpr const wchar_t* Name = L"MepCurvePositionCalculator";
        using MepCurveCalculator::MepCurveCalculator;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };

    // Passes a change of the curve's plane on. A level that is raised can tear the curve, or what it ends at, off its neighbours.
    class MepCurveReferencePlaneCalculator final : public MepCurveCalculator<MepCurveReferencePlaneCalculator>
    {
    public:
        static constexpr const wchar_t* Name = L"MepCurveReferencePlaneCalculator";
        using MepCurveCalculator::MepCurveCalculator;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };

    // Moves the connectors along the curve onto their partners.
    class CurveConnectorPositionCalculator final : public MepCurveCalculator<CurveConnectorPositionCalculator>
    {
    public:
        static constexpr const wchar_t* Name = L"CurveConnectorPositionCalculator";
        using MepCurveCalculator::MepCurveCalculator;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };

    // Passes a change of the system type's code on.
    class MepCurveSystemTypeCodeChangeCalculator final : public MepCurveCalculator<MepCurveSystemTypeCodeChangeCalculator>
    {
    public:
        static constexpr const wchar_t* Name = L"MepCurveSystemTypeCodeChangeCalculator";
        using MepCurveCalculator::MepCurveCalculator;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override {}
    };

    // Moves a grip to where its curve's end is now.
    class MepCurveGripPointPositionCalculator final : public GripPointPositionCalculator
    {
    public:
        using GripPointPositionCalculator::GripPointPositionCalculator;
        static zund::OwnerPtr<zund::ICalculator> Create(zund::IDocument* document, const RegenDataId& output)
        {
            return std::make_unique<MepCurveGripPointPositionCalculator>(document, output);
        }
        std::wstring GetCalculatorName() const override { return L"MepCurveGripPointPositionCalculator"; }
    };
} // namespace tavo
