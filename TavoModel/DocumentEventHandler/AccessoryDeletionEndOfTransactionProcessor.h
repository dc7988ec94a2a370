// Closes the run again that a deleted valve or other accessory leaves open: curves of one size become one, others get a transition.
#pragma once

#include "TavoModel/DocumentEventHandler/AccessoryDeletionOnCreatedDocument.h"
#include "TavoModelInterface/IConnector.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    class AccessoryDeletionEndOfTransactionProcessor final : public zund::IEndOfTransactionProcessor
    {
    public:
        explicit AccessoryDeletionEndOfTransactionProcessor(zund::IDocument* document) : m_Id(GenerateId()), m_pDocument(document) {}
        int64_t GetId() const override { return m_Id; }
        void Process(zund::IDocument* document) override;

    private:
        void Close(const AccessoryJoinData& way);
        void Join(IConnector& first, IConnector& second);

        int64_t m_Id;
        zund::IDocument* m_pDocument;
        std::vector<AccessoryJoinData> m_AccessoryJoinDatas; // of the transaction that ends
    };
} // namespace tavo
