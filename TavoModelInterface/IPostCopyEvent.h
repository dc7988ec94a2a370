// Tells the product's modules that elements were copied, once all copies and their connections exist.
#pragma once

#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundModel/Event.h"

namespace tavo
{
    class IPostCopyEventArgs : public zund::IEventArgs
    {
        // Also opens the public part of the class: the members below have no label of their own,
        // yet AnnounceCopies calls Create from outside.
        ZUND_OBJECT(IPostCopyEventArgs, zund::IEventArgs)
        static zund::OwnerPtr<IPostCopyEventArgs> Create(zund::IDocument* document, const std::map<zund::ElementId, zund::ElementId>& copies)
        {
            return TavoIModelFactory::GetOrNone().CreatePostCopyEventArgs(document, copies);
        }

        virtual zund::IDocument* GetDocument() const = 0;
        // If element 10 was copied to 25, looking up 10 gives 25. The source is the key, so the
        // map holds at most one copy for each source.
        virtual const std::map<zund::ElementId, zund::ElementId>& GetElementIdMap() const = 0; // from source to copy
    };

    // A handler gets arguments that AnnounceCopies frees once Emit returns, so it must copy the
    // ids that it needs later instead of keeping the pointer.
    class IPostCopyEventHandler : public zund::IObject
    {
        ZUND_OBJECT(IPostCopyEventHandler, zund::IObject)
        virtual void On(const IPostCopyEventArgs* args) = 0;
    };

    class IPostCopyEvent : public zund::TypedEvent<IPostCopyEventHandler>
    {
        ZUND_OBJECT(IPostCopyEvent, zund::IEvent)
        virtual void Emit(IPostCopyEventArgs* args) = 0;
    };

    class IPostCopyEventManager : public zund::IObject
    {
        ZUND_OBJECT(tavo::IPostCopyEventManager, zund::IObject)
        static IPostCopyEventManager* Get() { return TavoIModelFactory::GetOrNone().GetPostCopyEventManager(); }
        // Callers must expect null, as AnnounceCopies does for the manager and for the event.
        virtual IPostCopyEvent* GetPostCopyEvent(const zund::IDocument* document) = 0;
    };
} // namespace tavo
