// Deletes the shared shapes that no element draws any more, at the end of each transaction.
#pragma once

#include <unordered_map>

#include "ZundModel/UserTransaction.h"

namespace tavo
{
    class EndOfTransactionProcessorClearElementGRepHolder final : public zund::IEndOfTransactionProcessor, public zund::ITransactionEventHandler
    {
    public:
        static void Register(zund::IDocument* document); // once for each document
        int64_t GetId() const override { return m_Id; }
        void Process(zund::IDocument* document) override;
        void On(zund::ITransactionEventArgs* args) override; // for what the processors after it released

    private:
        std::set<zund::ElementId> FindReleasedHolders(zund::IDocument& document);

        const int64_t m_Id = GenerateId();
        // Large buildings have many shapes, with many users: only what changed since the last run is looked at; all of it in the first one.
        zund::OwnerPtr<zund::IElementsChangeObserver> m_pChanges;
        std::unordered_multimap<zund::ElementId, zund::ElementId> m_DrawnHolderIds; // by element
        std::unordered_map<zund::ElementId, size_t> m_UserCounts;                   // by holder
    };
} // namespace tavo
