// Events, their arguments, and the handlers that hear them through weak references.
#pragma once

#include <list>
#include <string>

#include "ZundFoundation/Object.h"

namespace zund
{
    class IEvent : public IObject
    {
        ZUND_OBJECT(zund::IEvent, IObject)

        virtual std::wstring GetName() const = 0;
        virtual bool Add(WeakReferenceable* handler) = 0;    // false for null and for a handler that is there
        virtual bool Delete(WeakReferenceable* handler) = 0; // false for one that is not
    };

    // An event for handlers of one kind: the right one of a handler's bases is chosen by itself.
    template <class THandler>
    class TypedEvent : public IEvent
    {
    public:
        bool Add(THandler* handler) { return static_cast<IEvent*>(this)->Add(static_cast<WeakReferenceable*>(handler)); }
        bool Delete(THandler* handler) { return static_cast<IEvent*>(this)->Delete(static_cast<WeakReferenceable*>(handler)); }

    private:
        using IEvent::Add;
        using IEvent::Delete;
    };

    class IEventArgs : public IObject
    {
        ZUND_OBJECT(zund::IEventArgs, IObject)

        virtual IEvent* GetEvent() const = 0; // null before the arguments are raised
    };

    // The part that all arguments share: the event that raises them.
    template <class TArgs>
    class EventArgs : public TArgs
    {
    public:
        IEvent* GetEvent() const override { return m_pEvent; }
        void SetEvent(IEvent* event) { m_pEvent = event; }

    private:
        IEvent* m_pEvent = nullptr;
    };

    // TEvent is the event's interface; the manager that sends it owns the event.
    template <class TManager, class TEvent, class THandler, class TArgs>
    class Event : public TEvent
    {
    public:
        Event(const std::wstring& name, TManager* sender) : m_Name(name), m_pSender(sender) {}

        std::wstring GetName() const override { return m_Name; }
        bool Add(WeakReferenceable* handler) override
        {
            if (!handler || Find(handler))
                return false;
            m_Handlers.emplace_back(static_cast<THandler*>(handler));
            return true;
        }
        bool Delete(WeakReferenceable* handler) override
        {
            WeakReference<THandler>* const entry = handler ? Find(handler) : nullptr;
            if (!entry)
                return false;
            entry->Reset(); // a running dispatch still stands on it
            return true;
        }
        virtual TManager* GetSender() { return m_pSender; }

        // Calls the handlers in the order of adding. They may be removed or destroyed, and further ones added, on the way.
        void Dispatch(TArgs* args)
        {
            args->SetEvent(this);
            ++m_Depth;
            for (auto& entry : m_Handlers)
                if (THandler* const handler = entry.Get())
                    handler->On(args);
            if (--m_Depth == 0)
                m_Handlers.remove_if([](const auto& entry) { return !entry.Get(); });
        }

    private:
        WeakReference<THandler>* Find(WeakReferenceable* handler)
        {
            for (auto& entry : m_Handlers)
                if (static_cast<WeakReferenceable*>(entry.Get()) == handler)
                    return &entry;
            return nullptr;
        }

        std::wstring m_Name;
        TManager* m_pSender;
        std::list<WeakReference<THandler>> m_Handlers;
        int m_Depth = 0;
    };
}
