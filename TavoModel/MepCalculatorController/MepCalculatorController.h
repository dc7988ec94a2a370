// The switch by which the product's other modules turn off whole groups of a document's calculators.
#pragma once

#include "TavoModelInterface/IMepCalculatorController.h"
#include "ZundModel/DocumentEvents.h"

namespace tavo
{
    class MepCalculatorController final : public IMepCalculatorController
    {
    public:
        static IMepCalculatorController* CreateMepCalculatorController(const zund::IDocument* document);
        static IMepCalculatorController* GetMepCalculatorController(const zund::IDocument* document);

        // 1: fitting calculators off; 2: system calculators off; 3: both off; any other: all on.
        int32_t GetMode() const override { return m_Mode; }
        bool SetMode(int32_t mode) override;
        void ResetMode() override { SetMode(0); }

        explicit MepCalculatorController(const zund::IDocument* document) : m_pDocument(document) {}

    private:
        const zund::IDocument* m_pDocument;
        int32_t m_Mode = 0;
    };

    class MepCalculatorControllerOnCreatedDocument final : public zund::IDocumentEventHandler
    {
    public:
        static MepCalculatorControllerOnCreatedDocument* Get();
        void On(zund::IDocumentEventArgs* args) override;
    };
} // namespace tavo
