// What the module keeps for each open document: it comes when it is first needed, and goes when the document closes, also after the module
// was uninitialised.
#pragma once

#include <unordered_map>

#include "ZundFoundation/Debug.h"
#include "ZundModel/IDocument.h"

namespace tavo
{
    template <class T>
    class PerDocument final : private zund::IDocumentEventHandler
    {
    public:
        // May be asked of documents that are gone.
        T* Find(const zund::IDocument* document) const
        {
            const auto entry = m_Entries.find(document);
            return entry == m_Entries.end() ? nullptr : entry->second.get();
        }
        // Null for a document that has one: that one stays.
        T* Add(const zund::IDocument* document, zund::OwnerPtr<T> value)
        {
            const auto [entry, isNew] = m_Entries.try_emplace(document, std::move(value));
            if (!isNew)
                return nullptr;
            zund::IDocumentManager::Get()->GetDocumentEvent()->Add(this); // refused from the second on
            return entry->second.get();
        }
        T& Get(const zund::IDocument* document)
        {
            T* const known = Find(document);
            return known ? *known : *Add(document, std::make_unique<T>());
        }
        void Remove(const zund::IDocument* document) { m_Entries.erase(document); }

    private:
        void On(zund::IDocumentEventArgs* args) override
        {
            if (args && args->GetEventKind() == zund::IDocumentEventArgs::ClosingLast)
                Remove(args->GetDocument());
        }

        std::unordered_map<const zund::IDocument*, zund::OwnerPtr<T>> m_Entries;
    };
} // namespace tavo
