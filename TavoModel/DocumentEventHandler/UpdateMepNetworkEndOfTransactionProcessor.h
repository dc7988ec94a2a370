// Lets the neighbours follow all that a transaction has moved.
#pragma once

#include "TavoModel/NetworkUpdater/MepNetworkUpdaterManager.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    class UpdateMepNetworkEndOfTransactionProcessor final : public zund::IEndOfTransactionProcessor
    {
    public:
        explicit UpdateMepNetworkEndOfTransactionProcessor(zund::IDocument*) : m_Id(GenerateId()) {}
        int64_t GetId() const override { return m_Id; }

        void Process(zund::IDocument* pDocument) override
        {
            if (!pDocument)
                return void(zund::Warn(L"pDocument为空"));
            MepNetworkUpdater* const pMepNetworkUpdater = MepNetworkUpdaterManager::GetNetworkUpdater(pDocument);
            if (!pMepNetworkUpdater)
                return void(zund::Warn(L"pMepNetworkUpdater为空"));
            pMepNetworkUpdater->KeepMoves();
            pMepNetworkUpdater->HoldHeights();
            std::set<IMepCurve*> unresolved; // the updater has told the user of them
            pMepNetworkUpdater->UpdatePendingNetworks(false, unresolved);
            pMepNetworkUpdater->OnTransactionEnding();
        }

    private:
        int64_t m_Id;
    };
} // namespace tavo
