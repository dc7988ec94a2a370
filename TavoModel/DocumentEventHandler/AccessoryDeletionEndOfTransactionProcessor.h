// Closes the run again that a deleted valve or other accessory leaves open: curves of one size become one, others get a transition.
#pragma once

#include "TavoModelInterface/IConnector.h"
#include "ZundModel/DocumentEvents.h"
#include "ZundModel/UserTransaction.h"

namespace tavo
{
    // A straight way through a deleted accessory: what it was connected to on either side.
    struct AccessoryJoinData
    {
        zund::ElementId FirstElementId;
        zund::ElementId SecondElementId;
        int32_t FirstConnectorId;
        int32_t SecondConnectorId;
    };

    class AccessoryDeletionEndOfTransactionProcessor final : public zund::IEndOfTransactionProcessor,
                                                             public zund::IElementsChangeEventHandler,
                                                             public zund::ITransactionEventHandler,
                                                             public zund::IUndoRedoEventHandler
    {
    public:
        explicit AccessoryDeletionEndOfTransactionProcessor(zund::IDocument* document);
        ~AccessoryDeletionEndOfTransactionProcessor() override;
        int64_t GetId() const override { return m_Id; }
        void Process(zund::IDocument* document) override;
        void On(zund::IElementsChangeEventArgs* args) override; // notes accessories while they are still whole
        void On(zund::ITransactionEventArgs* args) override;
        void On(zund::IUndoRedoEventArgs* args) override;

    private:
        void NoteWaysThrough(const zund::IElement& element);
        void Close(const AccessoryJoinData& way);
        void Join(IConnector& first, IConnector& second);

        int64_t m_Id;
        zund::IDocument* m_pDocument;
        std::vector<AccessoryJoinData> m_AccessoryJoinDatas;
    };
} // namespace tavo
