// Cuts the connections that a transaction leaves apart, and removes connectors along curves that nothing is connected to.
#pragma once

#include "TavoModelInterface/IConnector.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    class DeleteInvalidConnectorsEndOfTransactionProcessor final : public zund::IEndOfTransactionProcessor
    {
    public:
        explicit DeleteInvalidConnectorsEndOfTransactionProcessor(zund::IDocument* document);
        ~DeleteInvalidConnectorsEndOfTransactionProcessor() override;
        int64_t GetId() const override { return m_Id; }
        void Process(zund::IDocument* document) override;

    private:
        int64_t m_Id;
        zund::OwnerPtr<zund::IElementsChangeObserver> m_changedElementsCollector;
    };
} // namespace tavo
