// The events of one kind: each open document has one at most.
#pragma once

#include "TavoModel/MepElement/PerDocument.h"

namespace tavo
{
    template <class TEvent>
    class DocumentEventRegistry
    {
    public:
        explicit DocumentEventRegistry(const std::wstring& eventName) : m_EventName(eventName) {}

        TEvent* Find(const zund::IDocument* document) const
        {
            // A missing document is warned of here, before the lookup, and gives null.
            if (!document)
                return zund::Warn(L"pDocument为空");
            return m_Events.Find(document);
        }
        void Register(const zund::IDocument* document, zund::OwnerPtr<TEvent> event)
        {
            if (!document)
                return void(zund::Warn(L"pDocument为空"));
            // The event was passed by value, so the caller has none left whether or not it is
            // accepted. Register returns nothing, which makes the warning the one sign that a
            // second event was turned down.
            if (!m_Events.Add(document, std::move(event)))
                zund::Warn(L"每个文档只能注册一个" + m_EventName);
        }

    private:
        std::wstring m_EventName;
        PerDocument<TEvent> m_Events;
    };
} // namespace tavo
