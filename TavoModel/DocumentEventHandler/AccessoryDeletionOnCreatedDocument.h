// Notes what valves and other accessories were connected to, while they are still whole: their runs are closed again at the end
// of the transaction that deletes them.
#pragma once

#include "TavoModel/MepElement/DocumentEventRegistry.h"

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

    // Each document has one.
    class AccessoryDeletionElementsChangeEventHandler final : public zund::IElementsChangeEventHandler,
                                                              public zund::ITransactionEventHandler,
                                                              public zund::IUndoRedoEventHandler
    {
    public:
        explicit AccessoryDeletionElementsChangeEventHandler(zund::IDocument* document);
        void On(zund::IElementsChangeEventArgs* args) override;
        void On(zund::ITransactionEventArgs* args) override;
        void On(zund::IUndoRedoEventArgs* args) override;
        const std::vector<AccessoryJoinData>& GetAccessoryJoinDatas() const { return m_AccessoryJoinDatas; }

    private:
        void NoteWaysThrough(const zund::IElement& element);

        zund::IDocument* m_pDocument;
        std::vector<AccessoryJoinData> m_AccessoryJoinDatas;
    };

    class AccessoryDeletionOnCreatedDocument final : public zund::IDocumentEventHandler
    {
    public:
        static AccessoryDeletionOnCreatedDocument* Get();
        void On(zund::IDocumentEventArgs* args) override;
        AccessoryDeletionElementsChangeEventHandler* GetHandler(const zund::IDocument* document) const { return m_Handlers.Find(document); }

    private:
        DocumentEventRegistry<AccessoryDeletionElementsChangeEventHandler> m_Handlers{L"AccessoryDeletionElementsChangeEventHandler"};
    };
} // namespace tavo
