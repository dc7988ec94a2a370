// What a document tells: that it was made, opened or closed; its transactions; undo and redo; changed elements.
#pragma once

#include <vector>

#include "ZundFoundation/Identity.h"
#include "ZundModel/Event.h"

namespace zund
{
    class IDocument;
    class IElement;

    // All documents of the process come through one event.
    class IDocumentEventArgs : public IEventArgs
    {
        ZUND_OBJECT(zund::IDocumentEventArgs, IEventArgs)
        static constexpr int32_t New = 0;
        static constexpr int32_t Opened = 1;
        static constexpr int32_t Closing = 4;
        static constexpr int32_t ClosingLast = 5; // right after the former; the document is still whole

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

    class ITransactionEventArgs : public IEventArgs
    {
        ZUND_OBJECT(zund::ITransactionEventArgs, IEventArgs)
        static constexpr int BeforeCommit = 0; // all is regenerated, and handlers may still change the document
        static constexpr int AfterCommit = 1;  // the undo entry stands
        static constexpr int Over = 2;         // after a rollback, too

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

    class IUndoRedoEventArgs : public IEventArgs
    {
        ZUND_OBJECT(zund::IUndoRedoEventArgs, IEventArgs)
        static constexpr int BeforeUndo = 0;
        static constexpr int AfterUndo = 1;
        static constexpr int BeforeRedo = 2;
        static constexpr int AfterRedo = 3;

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

    class ISpecificDbElementEventArgs : public IEventArgs
    {
        ZUND_OBJECT(zund::ISpecificDbElementEventArgs, IEventArgs)
        static constexpr int NewModelView = 0; // the document already finds it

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

    // Handlers are registered for one kind of change each.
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
        static constexpr int Added = 1;
        static constexpr int BeforeDeletion = 2; // the elements are still whole
        static constexpr int Deleted = 3;
        static constexpr int Changed = 5;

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
} // namespace zund
