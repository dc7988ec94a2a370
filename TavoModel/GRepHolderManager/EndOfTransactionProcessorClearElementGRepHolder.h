// Deletes the shared shapes that no element draws any more, at the end of each transaction.
#pragma once

#include "ZundModel/UserTransaction.h"

namespace tavo
{
    class EndOfTransactionProcessorClearElementGRepHolder final : public zund::IEndOfTransactionProcessor
    {
    public:
        static void Register(zund::IDocument* document); // once for each document
        int64_t GetId() const override { return m_Id; }
        void Process(zund::IDocument* document) override;

    private:
        const int64_t m_Id = GenerateId();
    };
} // namespace tavo
