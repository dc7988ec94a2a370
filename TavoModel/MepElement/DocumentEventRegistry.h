// The events of one kind: each open document has one at most.
#pragma once

#include <unordered_map>

#include "ZundFoundation/Debug.h"
#include "ZundModel/IDocument.h"

namespace tavo
{
    template <class TEvent>
    class DocumentEventRegistry
    {
    public:
        explicit DocumentEventRegistry(const std::wstring& eventName) : m_EventName(eventName) {}

        TEvent* Find(const zund::IDocument* document) const
        {
            if (!document)
                return zund::Warn(L"pDocument为空");
            const auto event = m_Events.find(document);
            return event == m_Events.end() ? nullptr : event->second.get();
        }
        void Register(const zund::IDocument* document, zund::OwnerPtr<TEvent> event)
        {
            if (!document)
                return void(zund::Warn(L"pDocument为空"));
            if (!m_Events.try_emplace(document, std::move(event)).second)
                zund::Warn(L"每个文档只能注册一个" + m_EventName);
        }
        void Unregister(const zund::IDocument* document)
        {
            if (!document)
                return void(zund::Warn(L"pDocument为空"));
            if (!m_Events.erase(document))
                zund::Warn(L"尚未为该文档注册" + m_EventName);
        }

    private:
        std::wstring m_EventName;
        std::unordered_map<const zund::IDocument*, zund::OwnerPtr<TEvent>> m_Events;
    };
} // namespace tavo
