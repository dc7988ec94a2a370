// Announces moves of elements to the network of their document, before they happen.
#pragma once

#include "TavoModel/MepElement/DocumentEventRegistry.h"
#include "TavoModelInterface/IElementTranslateEvent.h"
#include "ZundModel/DocumentEvents.h"

namespace tavo
{
    class ElementTranslateEventArgs final : public zund::EventArgs<IElementTranslateEventArgs>
    {
    public:
        // The move is zero where it can't be told.
        ElementTranslateEventArgs(zund::IElement* element, const zund::Vector3d& move) : m_pElement(element), m_Move(move) {}
        ElementTranslateEventArgs(zund::IElement* element, const zund::ElementId& oldPlaneId, const zund::ElementId& newPlaneId);
        ElementTranslateEventArgs(zund::IElement* element, double oldOffset, double newOffset);

        zund::IElement* GetElement() const override { return m_pElement; }
        const zund::Vector3d& GetMoveVector() const override { return m_Move; }

    private:
        zund::IElement* m_pElement;
        zund::Vector3d m_Move;
    };

    class ElementTranslateEvent final
        : public zund::Event<IElementTranslateEventManager, IElementTranslateEvent, IElementTranslateEventHandler, ElementTranslateEventArgs>
    {
    public:
        using Event::Event;
        void Emit(ElementTranslateEventArgs* args) { Dispatch(args); }
    };

    class ElementTranslateEventManager final : public IElementTranslateEventManager, public zund::IDocumentEventHandler
    {
        ZUND_OBJECT(ElementTranslateEventManager, IElementTranslateEventManager)
        static ElementTranslateEventManager* Get();

        ElementTranslateEvent* GetElementTranslateEvent(const zund::IDocument* document) override { return m_Events.Find(document); }
        void RegisterElementTranslateEvent(const zund::IDocument* document, zund::OwnerPtr<ElementTranslateEvent> event)
        {
            m_Events.Register(document, std::move(event));
        }
        void On(zund::IDocumentEventArgs* args) override;

        // Tells of the move of an element that stands in a document. The move is given as one of the arguments above takes it.
        template <class... Move>
        static void Announce(zund::IElement* element, const Move&... move)
        {
            ElementTranslateEvent* const event = Get()->GetElementTranslateEvent(element->GetDocument());
            if (!event)
                return;
            ElementTranslateEventArgs args(element, move...);
            event->Emit(&args);
        }

    private:
        ElementTranslateEventManager() = default;
        DocumentEventRegistry<ElementTranslateEvent> m_Events{L"ElementTranslateEvent"};
    };
} // namespace tavo
