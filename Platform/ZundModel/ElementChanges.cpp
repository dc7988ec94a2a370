/*
 * Keeps ids of elements that came, went and changed, and lets observers gather them. While an
 * observer stands in the document's list, RecordChange applies each change to its sets as well as
 * the document's own. Collecting does not empty the sets; a caller who wants only news clears them
 * afterwards.
 */
#include "ZundModel/ElementChanges.h"

#include <algorithm>

#include "ZundModel/DocumentState.h"

namespace zund
{
    void ElementChanges::OnCreated(const ElementId& id)
    {
        Created.insert(id);
        Deleted.erase(id);
    }

    void ElementChanges::OnDeleted(const ElementId& id)
    {
        // An element made and deleted between two clearings ends in Deleted alone.
        Created.erase(id);
        Changed.erase(id);
        Deleted.insert(id);
    }

    void ElementChanges::OnChanged(const ElementId& id)
    {
        if (!Deleted.contains(id))
            Changed.insert(id);
    }

    OwnerPtr<IElementsChangeObserver> IElementsChangeObserver::Create()
    {
        return std::make_unique<ElementsChangeObserver>();
    }

    void ElementsChangeObserver::StartObserve(IDocument* document)
    {
        // Otherwise the former document's list would keep a pointer to this observer.
        StopObserve();
        m_pDocument = document;
        if (m_pDocument)
            DocumentAccess::GetState(*m_pDocument).Observers.push_back(this);
    }

    void ElementsChangeObserver::StopObserve()
    {
        if (IDocument* const document = std::exchange(m_pDocument, nullptr))
            std::erase(DocumentAccess::GetState(*document).Observers, this);
    }

    void ElementsChangeObserver::CollectChangedElementIds(std::vector<ElementId>* created, std::vector<ElementId>* deleted,
                                                          std::vector<ElementId>* changed) const
    {
        const auto append = [](std::vector<ElementId>* list, const std::unordered_set<ElementId>& ids) {
            if (!list)
                return;
            // Sorts only the ids added here; what the caller's list already held stays in front.
            const auto first = list->insert(list->end(), ids.begin(), ids.end());
            std::sort(first, list->end());
        };
        append(created, m_Changes.Created);
        append(deleted, m_Changes.Deleted);
        append(changed, m_Changes.Changed);
    }

    void ElementsChangeObserver::ClearChangedElementIds()
    {
        m_Changes = {};
        // Else a rollback would bring back ids from before the clearing.
        m_ChangesBefore = {};
    }
} // namespace zund
