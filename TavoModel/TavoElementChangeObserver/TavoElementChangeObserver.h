// Tells the product's other modules which elements the current user transaction has added, deleted and changed.
#pragma once

#include "TavoModel/MepElement/PerDocument.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    // One object takes all three kinds of event: the document event subscribes it to the other
    // two, and these then empty the lists.
    class TavoElementChangeObserver final : public zund::IDocumentEventHandler, public zund::ITransactionEventHandler, public zund::IUndoRedoEventHandler
    {
    public:
        static TavoElementChangeObserver* Get();

        void On(zund::IDocumentEventArgs* args) override;
        void On(zund::ITransactionEventArgs* args) override;
        void On(zund::IUndoRedoEventArgs* args) override;

        void GetChangedElementIdsInCurrentUserTransaction(const zund::IDocument* document, std::vector<zund::ElementId>* created,
                                                          std::vector<zund::ElementId>* deleted, std::vector<zund::ElementId>* changed) const;
        // May be null, so callers test it. The observer still belongs to m_Observers and must not
        // be deleted.
        zund::IElementsChangeObserver* GetElementsChangeObserverOfDocumnet(const zund::IDocument* document) const;

    private:
        // Defined in the source file beside its two uses; a call from another file would not link.
        template <class TEvent>
        void Clear(zund::IEvent* event);

        PerDocument<zund::IElementsChangeObserver> m_Observers;
    };
} // namespace tavo
