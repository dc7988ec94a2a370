// What keeps a text up to date: with the code of its host's system, with the host's place, and with its type's text style.
#pragma once

#include "TavoModelInterface/TavoCalculatorBase.h"

namespace tavo
{
    class MepAnnotationText;

    class AnnotationTextCalculator : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;

    protected:
        MepAnnotationText* GetText() const; // the target as a text; a missing one is warned of
        const zund::IElement* FindHost() const;
        void ReportWorkPlane(std::vector<RegenDataId>* ids) const;
    };

    class AnnotationTextContentCalculator final : public AnnotationTextCalculator
    {
    public:
        using AnnotationTextCalculator::AnnotationTextCalculator;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
        std::wstring GetCalculatorName() const override { return L"AnnotationTextContentCalculator"; }
    };

    class AnnotationTextHostElementMoveCalculator final : public AnnotationTextCalculator
    {
    public:
        using AnnotationTextCalculator::AnnotationTextCalculator;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
        std::wstring GetCalculatorName() const override { return L"AnnotationTextHostElementMoveCalculator"; }
    };

    class AnnotationTextScaleCalculator final : public AnnotationTextCalculator
    {
    public:
        using AnnotationTextCalculator::AnnotationTextCalculator;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
        std::wstring GetCalculatorName() const override { return L"AnnotationTextScaleCalculator"; }
    };

    class TavoTextUpdateByStyleCalculator final : public AnnotationTextCalculator
    {
    public:
        using AnnotationTextCalculator::AnnotationTextCalculator;
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
        std::wstring GetCalculatorName() const override { return L"TavoTextUpdateByStyleCalculator"; }
    };
} // namespace tavo
