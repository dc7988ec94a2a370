// The components of a system's element: it is drawn as a box around its members, and passes changes of its type on to them.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/TavoCalculatorBase.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundModel/ElementComponents.h"

namespace tavo
{
    class MepSystemRegenerationComponent final : public zund::NdbObjectSchematic, public zund::IElementRegenerationComponent
    {
        ZUND_PERSISTED(tavo::MepSystemRegenerationComponent, zund::NdbObjectSchematic, "B0025313 - 8D88 - 4E27 - 8F8C - 31DF2019CDB8",
                       zund::IElementRegenerationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        bool CanHaveRegenData() const override { return true; }
        bool CanHaveCalculators() const override { return true; }
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
    };

    class MepSystemCopyStrategyComponent final : public zund::NdbObjectSchematic, public zund::IElementCopyStrategyComponent
    {
        ZUND_PERSISTED(tavo::MepSystemCopyStrategyComponent, zund::NdbObjectSchematic, "9D38B38A - A6E2 - 4885 - B251 - 7448E5A4F0D0",
                       zund::IElementCopyStrategyComponent)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(pOwnerElement)

    public:
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;
    };

    class MepSystemCalculator : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        zund::IElement* GetTarget() const override;                   // the system's element
        static RegenDataId GetTypeRdId(const zund::IElement* system); // changes when the system gets another type

    protected:
        const IMepSystem* GetSystem() const; // a missing one is warned of
    };

    class MepSystemGRepCalculator final : public MepSystemCalculator
    {
    public:
        using MepSystemCalculator::MepSystemCalculator;
        std::wstring GetCalculatorName() const override { return L"MepSystemGRepCalculator"; }
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };

    // A change of the type's code is one of the system, on which its members depend.
    class MepSystemTypeCodeChangeCalculator final : public MepSystemCalculator
    {
    public:
        using MepSystemCalculator::MepSystemCalculator;
        std::wstring GetCalculatorName() const override { return L"MepSystemTypeCodeChangeCalculator"; }
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override {}
    };
} // namespace tavo
