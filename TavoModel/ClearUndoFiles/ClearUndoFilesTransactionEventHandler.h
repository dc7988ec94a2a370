// Keeps the undo history of a document short.
#pragma once

#include "ZundModel/DocumentEvents.h"

namespace tavo
{
    class ClearUndoFilesTransactionEventHandler final : public zund::ITransactionEventHandler
    {
    public:
        explicit ClearUndoFilesTransactionEventHandler(zund::IDocument* document);
        ~ClearUndoFilesTransactionEventHandler() override;
        void On(zund::ITransactionEventArgs* args) override;

    private:
        zund::ITransactionEvent* GetTransactionEvent() const;

        zund::IDocument* m_pDocument;
        zund::WeakReference<zund::ITransactionEvent> m_TransactionEvent; // a document may close after the module was uninitialised
    };
} // namespace tavo
