// At the end of a transaction, gives the parts into which networks fell systems of their own, and deletes systems without members.
#pragma once

#include "TavoModel/MepSystem/SystemBoxes.h"
#include "TavoModelInterface/IConnectorEvent.h"
#include "ZundModel/DocumentEvents.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    class AdjustMepSystemEndOfTransactionProcessor final : public zund::IEndOfTransactionProcessor,
                                                           public zund::ITransactionEventHandler,
                                                           public zund::IUndoRedoEventHandler,
                                                           public IConnectorEventHandler
    {
    public:
        explicit AdjustMepSystemEndOfTransactionProcessor(zund::IDocument* document);
        ~AdjustMepSystemEndOfTransactionProcessor() override;
        int64_t GetId() const override { return m_Id; }
        void Process(zund::IDocument* document) override;
        void On(zund::ITransactionEventArgs* args) override;
        void On(zund::IUndoRedoEventArgs* args) override;
        void On(IConnectorEventArgs* args) override; // notes what is disconnected

    private:
        void UpdateMepSystemOfSplitConnectors();
        void NoteEmptyMepSystems();
        void DeleteEmptyMepSystems(); // not at the end of a step: a later one may still fill them
        bool IsEmptyMepSystem(const zund::ElementId& id) const;
        void Reset();

        int64_t m_Id;
        zund::IDocument* m_pDocument;
        std::set<std::pair<zund::ElementId, int32_t>> m_SplitConnectors; // by their elements and ids: deletion takes connectors away, too
        zund::OwnerPtr<zund::IElementsChangeObserver> m_ElementsChangeObserver;
        std::set<zund::ElementId> m_EmptyIds;
        zund::OwnerPtr<SystemBoxes> m_SystemBoxes; // kept up to date as long as the document is served
    };
} // namespace tavo
