// What a document tells: that it was made, opened or closed; its transactions; undo and redo; changed elements.
#pragma once

#include <vector>

#include "ZundFoundation/Identity.h"
#include "ZundModel/Event.h"

namespace zund
{
    class IDocument;
    class IElement;

    // Kinds: 0 new, 1 opened, 4 and 5 closing. All documents of the process come through one event.
    class IDocumentEventArgs : public IEventArgs
    {
        ZUND_OBJECT(zund::IDocumentEventArgs, IEventArgs)
        virtual IDocument* GetDocument() const = 0;
        virtual int32_t GetEventKind() const = 0;
    };
    class IDocumentEventHandler : public IObject
    {
        ZUND_OBJECT(zund::IDocumentEventHandler, IObject)
        virtual void On(IDocumentEventArgs* args) = 0;
    };
    class IDocumentEvent : public TypedEvent<IDocumentEventHandler>
    {
        ZUND_OBJECT(zund::IDocumentEvent, IEvent)
    };

    // Kinds: 0 all is regenerated, handlers may still change the document; 1 the undo entry stands; 2 the transaction is over.
    class ITransactionEventArgs : public IEventArgs
    {
        ZUND_OBJECT(zund::ITransactionEventArgs, IEventArgs)
        virtual int GetEventKind() const = 0;
    };
    class ITransactionEventHandler : public IObject
    {
        ZUND_OBJECT(zund::ITransactionEventHandler, IObject)
        virtual void On(ITransactionEventArgs* args) = 0;
    };
    class ITransactionEvent : public TypedEvent<ITransactionEventHandler>
    {
        ZUND_OBJECT(zund::ITransactionEvent, IEvent)
        virtual IDocument* GetDocument() const = 0;
    };

    // Kinds: 0 before and 1 after an undo, 2 before and 3 after a redo.
    class IUndoRedoEventArgs : public IEventArgs
    {
        ZUND_OBJECT(zund::IUndoRedoEventArgs, IEventArgs)
        virtual int GetEventKind() const = 0;
    };
    class IUndoRedoEventHandler : public IObject
    {
        ZUND_OBJECT(zund::IUndoRedoEventHandler, IObject)
        virtual void On(IUndoRedoEventArgs* args) = 0;
    };
    class IUndoRedoEvent : public TypedEvent<IUndoRedoEventHandler>
    {
        ZUND_OBJECT(zund::IUndoRedoEvent, IEvent)
        virtual IDocument* GetDocument() const = 0;
    };

    // Kind 0: a new model view, which the document already finds.
    class ISpecificDbElementEventArgs : public IEventArgs
    {
        ZUND_OBJECT(zund::ISpecificDbElementEventArgs, IEventArgs)
        virtual int GetEventKind() const = 0;
        virtual ElementId GetElementId() const = 0;
    };
    class ISpecificDbElementEventHandler : public IObject
    {
        ZUND_OBJECT(zund::ISpecificDbElementEventHandler, IObject)
        virtual void On(ISpecificDbElementEventArgs* args) = 0;
    };
    class ISpecificDbElementEvent : public TypedEvent<ISpecificDbElementEventHandler>
    {
        ZUND_OBJECT(zund::ISpecificDbElementEvent, IEvent)
        virtual IDocument* GetDocument() const = 0;
    };

    // Kinds: 1 added, 2 about to be deleted (still whole), 3 deleted, 5 changed. Handlers are registered for one kind each.
    class IElementsChangeEventArgs : public IEventArgs
    {
        ZUND_OBJECT(zund::IElementsChangeEventArgs, IEventArgs)
        virtual const std::vector<IElement*>& GetChangedElements() const = 0;
    };
    class IElementsChangeEventHandler : public IObject
    {
        ZUND_OBJECT(zund::IElementsChangeEventHandler, IObject)
        virtual void On(IElementsChangeEventArgs* args) = 0;
    };
    class IElementsChangeEvent : public TypedEvent<IElementsChangeEventHandler>
    {
        ZUND_OBJECT(zund::IElementsChangeEvent, IEvent)
        virtual IDocument* GetDocument() const = 0;
        virtual int GetChangeKind() const = 0;
    };

    // Raised at once, each time an element's model graphics are set or rebuilt.
    class IElementModelShapeChangeEventArgs : public IEventArgs
    {
        ZUND_OBJECT(zund::IElementModelShapeChangeEventArgs, IEventArgs)
        virtual ElementId GetElementId() const = 0;
    };
    class IElementModelShapeChangeEventHandler : public IObject
    {
        ZUND_OBJECT(zund::IElementModelShapeChangeEventHandler, IObject)
        virtual void On(IElementModelShapeChangeEventArgs* args) = 0;
    };
    class IElementModelShapeChangeEvent : public TypedEvent<IElementModelShapeChangeEventHandler>
    {
        ZUND_OBJECT(zund::IElementModelShapeChangeEvent, IEvent)
    };
}
