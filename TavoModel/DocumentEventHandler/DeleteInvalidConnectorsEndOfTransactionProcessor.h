// Cuts the connections that a transaction leaves apart, and removes connectors along curves that nothing is connected to.
#pragma once

#include <map>

#include "TavoModel/DocumentEventHandler/VainJoints.h"
#include "ZundModel/DocumentEvents.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    class DeleteInvalidConnectorsEndOfTransactionProcessor final : public zund::IEndOfTransactionProcessor, public zund::ITransactionEventHandler
    {
    public:
        explicit DeleteInvalidConnectorsEndOfTransactionProcessor(zund::IDocument* document);
        ~DeleteInvalidConnectorsEndOfTransactionProcessor() override;
        int64_t GetId() const override { return m_Id; }
        void Process(zund::IDocument* document) override;
        void On(zund::ITransactionEventArgs* args) override;

    private:
        void CutWhatLinksHaveLeft(const zund::IDocument& document, const std::set<zund::ElementId>& changedIds, std::set<zund::ElementId>& cutIds);

        int64_t m_Id;
        zund::IDocument* m_pDocument;
        std::set<zund::ElementId> m_IdsWithUnused; // curves
        VainJoints m_VainJoints;
        std::map<zund::ElementId, zund::RuntimeId> m_ShownDocuments; // by their links, when these were looked at last
        zund::OwnerPtr<zund::IElementsChangeObserver> m_changedElementsCollector;
    };
} // namespace tavo
