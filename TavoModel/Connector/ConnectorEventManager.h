// Announces connecting and disconnecting: the event of each open document, and what it tells its handlers.
#pragma once

#include "TavoModel/MepElement/DocumentEventRegistry.h"
#include "TavoModelInterface/IConnectorEvent.h"

namespace tavo
{
    // What handlers are told about one connecting or disconnecting. The two connectors are plain
    // pointers that it does not own, so they must live at least as long as these arguments.
    class ConnectorEventArgs final : public zund::EventArgs<IConnectorEventArgs>
    {
    public:
        ConnectorEventArgs(int32_t eventType, IConnector* first, IConnector* second) : m_EventType(eventType), m_pFirst(first), m_pSecond(second) {}
        int32_t GetEventType() const override { return m_EventType; }
        IConnector* GetFirstConnector() const override { return m_pFirst; }
        IConnector* GetSecondConnector() const override { return m_pSecond; }

    private:
        int32_t m_EventType;
        IConnector* m_pFirst;
        IConnector* m_pSecond;
    };

    using ConnectorEvent = zund::Event<IConnectorEventManager, IConnectorEvent, IConnectorEventHandler, ConnectorEventArgs>;

    class ConnectorEventManager final : public IConnectorEventManager
    {
        ZUND_OBJECT(ConnectorEventManager, IConnectorEventManager)
        static ConnectorEventManager* Get(); // null once the module is being unloaded
        ~ConnectorEventManager() override;

        // Looks the event up by the document's pointer; the event stays in the registry's hands.
        ConnectorEvent* GetConnectorEvent(const zund::IDocument* document) override { return m_Events.Find(document); }
        // Takes over the event. It is not part of the interface, so the caller needs the concrete
        // manager from Get.
        void RegisterConnectorEvent(const zund::IDocument* document, zund::OwnerPtr<ConnectorEvent> event) { m_Events.Register(document, std::move(event)); }

    private:
        // Private, so that the static object in Get stays the one way to a manager.
        ConnectorEventManager() = default;
        DocumentEventRegistry<ConnectorEvent> m_Events{L"ConnectorEvent"};
    };
} // namespace tavo
