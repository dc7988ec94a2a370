/*
 * Keeps one processor for reversed curves per document and calls it from the document's
 * transaction events, which reach the manager through its handler base.
 */
#pragma once

#include "TavoModel/MepElement/PerDocument.h"
#include "TavoModelInterface/IMepCurveReverseProcessorManager.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    class MepCurveReverseProcessorManager final : public IMepCurveReverseProcessorManager, public zund::ITransactionEventHandler
    {
    public:
        static MepCurveReverseProcessorManager* Get();
        bool SetMepCurveReverseProcessor(zund::IDocument* document, IMepCurveReverseProcessor* processor) override;
        const IMepCurveReverseProcessor* GetMepCurveReverseProcessor(zund::IDocument* document) const override;
        IMepCurveReverseProcessor* GetMepCurveReverseProcessor(zund::IDocument* document) override;
        bool DeleteMepCurveReverseProcessor(zund::IDocument* document) override;
        void On(zund::ITransactionEventArgs* args) override;

    private:
        struct Entry
        {
            // Doesn't keep the processor alive: whoever sets it has to own it, and it must be
            // checked for null before each use.
            zund::WeakReference<IMepCurveReverseProcessor> Processor;
            zund::OwnerPtr<zund::IElementsChangeObserver> Observer; // null: the document is not served
        };
        // Entries can vanish during a call to a processor, so no pointer to one may be kept across
        // it.
        PerDocument<Entry> m_Entries;
    };
} // namespace tavo
