// Tells that an element is about to be moved, and by how much, so that what is connected to it can follow. Each open
// document has one event; a document without one tells nothing.
#pragma once

#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundMath/Vector.h"
#include "ZundModel/Event.h"

namespace tavo
{
    class ElementTranslateEventArgs;

    class IElementTranslateEventArgs : public zund::IEventArgs
    {
        ZUND_OBJECT(IElementTranslateEventArgs, zund::IEventArgs)
        virtual zund::IElement* GetElement() const = 0;
        virtual const zund::Vector3d& GetMoveVector() const = 0;
    };

    class IElementTranslateEventHandler : public zund::IObject
    {
        ZUND_OBJECT(IElementTranslateEventHandler, zund::IObject)
        virtual void On(ElementTranslateEventArgs* args) = 0;
    };

    class IElementTranslateEvent : public zund::TypedEvent<IElementTranslateEventHandler>
    {
        ZUND_OBJECT(IElementTranslateEvent, zund::IEvent)
    };

    class IElementTranslateEventManager : public zund::IObject
    {
        ZUND_OBJECT(tavo::IElementTranslateEventManager, zund::IObject)
        static IElementTranslateEventManager* Get() { return TavoIModelFactory::GetOrNone().GetElementTranslateEventManager(); }
        virtual IElementTranslateEvent* GetElementTranslateEvent(const zund::IDocument* document) = 0;
    };
} // namespace tavo
