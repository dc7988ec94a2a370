// An air terminal on a duct moves with it, and not a second time when both are moved together. One at the end of a duct, as old
// documents have them, slides along it only.
#pragma once

#include "TavoModel/MepInstance/MepInstanceTransformationComponent.h"
#include "TavoModelInterface/TavoCalculatorBase.h"

namespace tavo
{
    class IConnector;

    class AirTerminalTransformationComponent final : public MepInstanceTransformationComponent
    {
        ZUND_PERSISTED(tavo::AirTerminalTransformationComponent, zund::NdbObjectSchematic, "3376B884 - F8AB - 4E16 - 9B16 - 53FB6E5C34B5",
                       MepInstanceTransformationComponent)

    public:
        bool Translate(const zund::IElementMoveContext& context) override;
        bool Transform(const zund::Matrix4d& matrix) override;

    private:
        const IConnector* GetConnectedConnector() const;
        bool CanBeTransformed() const; // not while its duct is transformed by the same operation
    };

    // Keeps an air terminal on the face of its duct when the duct changes.
    class AirTerminalTransformMatrixCalculator final : public TavoCalculatorBase
    {
    public:
        using TavoCalculatorBase::TavoCalculatorBase;
        std::wstring GetCalculatorName() const override { return L"AirTerminalTransformMatrixCalculator"; }
        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override;
        void Execute() override;
    };
} // namespace tavo
