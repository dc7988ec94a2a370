// Base of the product's calculators. The document may be null.
#pragma once

#include "ZundModel/IDocument.h"
#include "ZundModel/Regeneration.h"

namespace tavo
{
    // Keeps the document and the id of the data that the calculator puts out, and answers from
    // these two. The calculation itself is left to derived classes.
    class TavoCalculatorBase : public zund::ICalculator
    {
    public:
        ZUND_OBJECT(tavo::TavoCalculatorBase, zund::ICalculator)
        TavoCalculatorBase(zund::IDocument* document, const RegenDataId& output) : m_pDocument(document), m_RegenDataId(output) {}
        zund::IDocument* GetDocument() const override { return m_pDocument; }
        const RegenDataId& GetRegenDataId() const override { return m_RegenDataId; }
        // Looked up at each call, so no pointer to the element is held in between.
        zund::IElement* GetTarget() const override { return m_pDocument ? m_pDocument->GetElement(m_RegenDataId.OwnerElementId) : nullptr; }

    private:
        zund::IDocument* m_pDocument;
        RegenDataId m_RegenDataId;
    };
} // namespace tavo
