// What stands behind a document and the document manager: for the platform's own files, which change, undo, open, save and copy.
#pragma once

#include "ZundModel/DocumentSettings.h"
#include "ZundModel/ElementChanges.h"
#include "ZundModel/ElementIndex.h"

namespace zund
{
    class UserTransaction;

    // The arguments of an event that tells its kind.
    template <class TArgs>
    class KindEventArgs : public EventArgs<TArgs>
    {
    public:
        explicit KindEventArgs(int kind) : m_Kind(kind) {}
        int GetEventKind() const override { return m_Kind; }

    private:
        int m_Kind;
    };

    // The events of one document.
    template <class TEvent, class THandler, class TArgs>
    class EventOfDocument : public Event<IDocument, TEvent, THandler, TArgs>
    {
    public:
        EventOfDocument(const std::wstring& name, IDocument* document) : Event<IDocument, TEvent, THandler, TArgs>(name, document), m_pDocument(document) {}
        IDocument* GetDocument() const override { return m_pDocument; }

    private:
        IDocument* m_pDocument;
    };

    class SpecificDbElementEventArgs final : public KindEventArgs<ISpecificDbElementEventArgs>
    {
    public:
        SpecificDbElementEventArgs(int kind, const ElementId& id) : KindEventArgs(kind), m_ElementId(id) {}
        ElementId GetElementId() const override { return m_ElementId; }

    private:
        ElementId m_ElementId;
    };
    class ModelShapeChangeEventArgs final : public EventArgs<IElementModelShapeChangeEventArgs>
    {
    public:
        explicit ModelShapeChangeEventArgs(const ElementId& id) : m_ElementId(id) {}
        ElementId GetElementId() const override { return m_ElementId; }

    private:
        ElementId m_ElementId;
    };
    class ElementsChangeEventArgs final : public EventArgs<IElementsChangeEventArgs>
    {
    public:
        explicit ElementsChangeEventArgs(const std::vector<IElement*>& elements) : m_Elements(elements) {}
        const std::vector<IElement*>& GetChangedElements() const override { return m_Elements; }

    private:
        const std::vector<IElement*>& m_Elements;
    };
    class ElementsChangeEvent final : public EventOfDocument<IElementsChangeEvent, IElementsChangeEventHandler, ElementsChangeEventArgs>
    {
    public:
        ElementsChangeEvent(IDocument* document, int kind) : EventOfDocument(L"ElementsChangeEvent", document), m_Kind(kind) {}
        int GetChangeKind() const override { return m_Kind; }

    private:
        int m_Kind;
    };

    // One element that a transaction touched.
    struct UndoRecord
    {
        bool WasThere = true;       // before the transaction
        bool IsThere = true;        // after it
        OwnerPtr<IElement> Element; // while it is out of the document
        OwnerPtr<IElement> State;   // a free element with the state that the present one replaced; null for one that was made
    };
    using UndoRecords = std::map<ElementId, UndoRecord>; // the document's settings under the invalid id
    struct UndoEntry
    {
        int32_t Id = 0;
        std::wstring Name;
        UndoRecords Records;
        std::vector<UndoEntry> FormerRedos; // what could be done again before it: it still can if nothing has changed
    };

    struct IDocument::State
    {
        State(IDocument& document, EnKind kind);

        template <class Action>
        void RecordChange(Action action)
        {
            action(Changes);
            for (ElementsChangeObserver* const observer : Observers)
                action(observer->GetChanges());
        }
        void RaiseTransactionEvent(int kind);
        void RaiseUndoRedoEvent(int kind);
        void RaiseElementsChange(int kind, const std::vector<IElement*>& elements);     // nothing without elements
        std::vector<IElement*> FindAll(const std::unordered_set<ElementId>& ids) const; // by id; those that are gone left out

        void OnChange(IElement& element, bool isKept); // before it changes; its state is kept for undo, or not
        void Remove(const ElementId& id);              // out of the document, kept as long as anything may bring it back or look at it
        void TakeInObjects();                          // those that elements took since: they belong to them now, and may refer to others

        // For undo: Undo.cpp.
        void KeepState(IElement& element);                        // once in a transaction
        void SetRecordsAside();                                   // at the end of the step: what follows can be taken back by itself
        void EndRecords();                                        // of the transaction's present step
        UndoRecords TakeRecords();                                // of the whole transaction
        bool IsAnythingChanged(const UndoRecords& records) const; // false when all that was done was taken back
        void AddUndo(const std::wstring& name, UndoRecords records);
        void Exchange(UndoRecords& records); // puts the other state of each in place; the records then hold the one that was there

        template <class T>
        void Discard(OwnerPtr<T> object) // destroyed at the end of the transaction: it may be at work
        {
            if (object)
                Discarded.push_back(std::shared_ptr<T>(std::move(object)));
        }

        IDocument& Document;
        EnKind Kind;
        RuntimeId Number;
        int64_t NextId = 1;
        int64_t NextTransientId = DocUtil::FirstTransientId;
        ElementIndex Elements;
        std::unordered_set<ElementId> LeavingIds; // of a deletion under way, still whole
        IRegenerator Regenerator;
        IElementRelationships Relationships{&Document};
        OwnerPtr<DocumentSettings> Settings;

        EventOfDocument<ITransactionEvent, ITransactionEventHandler, KindEventArgs<ITransactionEventArgs>> TransactionEvent;
        EventOfDocument<IUndoRedoEvent, IUndoRedoEventHandler, KindEventArgs<IUndoRedoEventArgs>> UndoRedoEvent;
        EventOfDocument<ISpecificDbElementEvent, ISpecificDbElementEventHandler, SpecificDbElementEventArgs> DbElementEvent;
        Event<IDocument, IElementModelShapeChangeEvent, IElementModelShapeChangeEventHandler, ModelShapeChangeEventArgs> ModelShapeChangeEvent;
        std::map<int, ElementsChangeEvent> ElementsChangeEvents; // by kind

        ElementChanges Changes; // since the last transaction ended
        ElementChanges ChangesBefore;
        std::vector<RegenDataId> MarksBefore; // both: when the present transaction began
        std::vector<ElementsChangeObserver*> Observers;

        UserTransaction* Transaction = nullptr;
        bool IsRecording = false;     // changes stand in the transaction's undo entry
        bool IsBusy = false;          // a transaction ends, or an undo runs
        bool IsRefused = false;       // the transaction is to be taken back at its end
        bool CanRefuse = true;        // false: it stays, and the user is told what is wrong with it
        bool IsExchanging = false;    // states come from elsewhere: nothing is a change
        bool AreLevelsMoving = false; // in the transaction's present step
        UndoRecords Records;          // of that step
        UndoRecords RecordsBeforeEnd; // likewise, up to where the step began to end
        UndoRecords FormerRecords;    // of those before it
        int32_t LastEntryId = 0;
        std::vector<UndoEntry> Undos; // newest last, as the next
        std::vector<UndoEntry> Redos;
        std::vector<std::shared_ptr<void>> Discarded;

        std::vector<OwnerPtr<IEndOfTransactionProcessor>> Processors; // null: deleted while they run
        bool AreProcessorsRunning = false;
        std::function<void()> ChangeBeforeEnd; // with which the transaction ends anew
        std::vector<OwnerPtr<ITransactionError>> PostedErrors;
        std::vector<OwnerPtr<ITransactionError>> ShownErrors;
    };

    class DocumentAccess
    {
    public:
        using State = IDocument::State;
        static State& GetState(const IDocument& document) { return *document.m_State; }
        static State* GetState(const IDocument* document) { return document ? document->m_State.get() : nullptr; }

        // New elements that refer to each other: they get their ids first, and each is found before the first one is attached.
        static ElementId TakeNextId(IDocument& document, ElementCreationOptions options);
        static void SetElementId(IElement& element, const ElementId& id) { element.m_ElementId = id; }
        static void AddElements(IDocument& document, std::vector<OwnerPtr<IElement>> elements);

        // Opening and saving. Loaded elements come with their ids and owners, and are neither new nor changed; the settings are loaded before.
        // From the beginning of the loading on nothing is a change.
        static void BeginLoading(IDocument& document) { GetState(document).IsExchanging = true; }
        static void LoadElements(IDocument& document, std::vector<OwnerPtr<IElement>> elements, int64_t nextId);
        static std::vector<IElement*> GetStoredElements(const IDocument& document); // by id, without transient ones
        static int64_t GetNextId(const IDocument& document) { return GetState(document).NextId; }

        static void SetDocument(IElement& element, IDocument& document) { element.m_pDocument = &document; }
        static void SetUniqueIdentity(IElement& element, const UniIdentity& identity) { element.m_UniqueIdentity = identity; }
    };

    // What a new document has before anybody hears of it.
    void PrepareNewDocument(IDocument& document);
    void CountUpgradeStepsAsHad(IDocument& document); // they would convert the values of today

    struct IDocumentManager::State
    {
        using Args = KindEventArgs<IDocumentEventArgs>;
        class DocumentEventArgs final : public Args
        {
        public:
            DocumentEventArgs(IDocument* document, int kind) : Args(kind), m_pDocument(document) {}
            IDocument* GetDocument() const override { return m_pDocument; }

        private:
            IDocument* m_pDocument;
        };

        IDocument* Add(OwnerPtr<IDocument> document); // as the current one
        void Raise(IDocument* document, int kind);

        Event<IDocumentManager, IDocumentEvent, IDocumentEventHandler, DocumentEventArgs> DocumentEvent{L"DocumentEvent", nullptr};
        std::vector<OwnerPtr<IDocument>> Documents; // the current one last
        std::wstring LastError;
    };
} // namespace zund
