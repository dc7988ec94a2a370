/*
 * Keeps one change observer for each served document that is new or opened, and empties its lists
 * whenever a transaction has been committed, undone or redone. The document event comes first: it
 * subscribes the single shared object to the document's other two events and stores a started
 * observer in m_Observers. Later events lead back through their document to that observer, and so
 * does the query. What a caller reads is therefore what has gathered since the last clearing, and
 * it must ask before the commit is reported.
 */
#include "TavoModel/TavoElementChangeObserver/TavoElementChangeObserver.h"

#include "TavoModel/MepElement/ServedDocument.h"

using namespace zund;

namespace tavo
{
    TavoElementChangeObserver* TavoElementChangeObserver::Get()
    {
        // Built on the first call and kept until the program ends, so the pointer given to the
        // documents' events stays good while they run.
        static TavoElementChangeObserver observer;
        return &observer;
    }

    void TavoElementChangeObserver::On(IDocumentEventArgs* args)
    {
        IDocument* const document = GetServedDocument(args);
        // The order matters: args is dereferenced only once a document has been found.
        if (!document || !IsNewOrOpened(*args))
            return;
        // Both events are checked before either is subscribed to, so a document that lacks one is
        // not left half subscribed.
        if (!document->GetTransactionEvent())
            return void(Warn(L"pTransactionEvent为空"));
        if (!document->GetUndoRedoEvent())
            return void(Warn(L"pUndoRedoEvent为空"));
        document->GetTransactionEvent()->Add(this);
        document->GetUndoRedoEvent()->Add(this);
        OwnerPtr<IElementsChangeObserver> opObserver = IElementsChangeObserver::Create();
        if (!opObserver)
            return void(Warn(L"opObserver为空"));
        // Must come before the move below, which leaves opObserver empty.
        opObserver->StartObserve(document);
        m_Observers.Add(document, std::move(opObserver));
    }

    void TavoElementChangeObserver::On(ITransactionEventArgs* args)
    {
        if (args && args->GetEventKind() == ITransactionEventArgs::AfterCommit)
            Clear<ITransactionEvent>(args->GetEvent());
    }

    void TavoElementChangeObserver::On(IUndoRedoEventArgs* args)
    {
        if (args && (args->GetEventKind() == IUndoRedoEventArgs::AfterUndo || args->GetEventKind() == IUndoRedoEventArgs::AfterRedo))
            Clear<IUndoRedoEvent>(args->GetEvent());
    }

    template <class TEvent>
    void TavoElementChangeObserver::Clear(IEvent* event)
    {
        // The document is asked of the concrete event type, hence the cast and the template
        // parameter.
        const TEvent* const pEvent = ObjectCast<TEvent>(event);
        if (!pEvent)
            return void(Warn(L"pEvent为空"));
        const IDocument* const pDoc = pEvent->GetDocument();
        if (!pDoc)
            return void(Warn(L"pDoc为空"));
        IElementsChangeObserver* const pElementsChangeObserver = GetElementsChangeObserverOfDocumnet(pDoc);
        if (!pElementsChangeObserver)
            return void(Warn(L"pElementsChangeObserver为空"));
        pElementsChangeObserver->ClearChangedElementIds();
    }

    void TavoElementChangeObserver::GetChangedElementIdsInCurrentUserTransaction(const IDocument* document, std::vector<ElementId>* created,
                                                                                 std::vector<ElementId>* deleted, std::vector<ElementId>* changed) const
    {
        if (!document)
            return void(Warn(L"pDoc为空"));
        // Without an observer the three lists stay as the caller passed them, and no warning is
        // given.
        if (const IElementsChangeObserver* const observer = GetElementsChangeObserverOfDocumnet(document))
            observer->CollectChangedElementIds(created, deleted, changed);
    }

    IElementsChangeObserver* TavoElementChangeObserver::GetElementsChangeObserverOfDocumnet(const IDocument* document) const
    {
        if (!document)
            return Warn(L"pDoc为空");
        return m_Observers.Find(document);
    }
} // namespace tavo
