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
        zund::IDocument* m_pDocument;
    };
}
