// Checks the document after all other work at the end of a transaction, when the developers ask for it.
#pragma once

#include "TavoCommonData/CheckUtils.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    class ConsistencyCheckEndOfTransactionProcessor final : public zund::IEndOfTransactionProcessor
    {
    public:
        explicit ConsistencyCheckEndOfTransactionProcessor(zund::IDocument*) : m_Id(GenerateId()) {}
        int64_t GetId() const override { return m_Id; }
        void Process(zund::IDocument*) override { CheckUtils::CheckDocumentConsistencyByDebugControl(); }

    private:
        int64_t m_Id;
    };
} // namespace tavo
