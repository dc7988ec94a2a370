// Which elements came, went and changed since the last look; what observers show, and what a document reports at the end of a transaction.
#pragma once

#include <unordered_set>

#include "ZundModel/UserTransaction.h"

namespace zund
{
    struct ElementChanges
    {
        std::unordered_set<ElementId> Created;
        std::unordered_set<ElementId> Deleted;
        std::unordered_set<ElementId> Changed; // created ones that were announced since among them

        void OnCreated(const ElementId& id);
        void OnDeleted(const ElementId& id);
        void OnChanged(const ElementId& id);
    };

    class ElementsChangeObserver final : public IElementsChangeObserver
    {
    public:
        ~ElementsChangeObserver() override { StopObserve(); }
        void StartObserve(IDocument* document) override;
        void StopObserve() override;
        void CollectChangedElementIds(std::vector<ElementId>* created, std::vector<ElementId>* deleted, std::vector<ElementId>* changed) const override;
        void ClearChangedElementIds() override;

        ElementChanges& GetChanges() { return m_Changes; }
        void OnTransactionStarted() { m_ChangesBefore = m_Changes; }
        void OnTransactionRolledBack() { m_Changes = m_ChangesBefore; } // forgets what the transaction recorded
        void OnDocumentClosed() { m_pDocument = nullptr; }

    private:
        IDocument* m_pDocument = nullptr;
        ElementChanges m_Changes;
        ElementChanges m_ChangesBefore;
    };
} // namespace zund
