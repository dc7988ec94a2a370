// Tells of connectors that are connected and disconnected, before and after. Each open document has one event.
#pragma once

#include "TavoModelInterface/IConnector.h"
#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundModel/Event.h"

namespace tavo
{
    class IConnectorEventArgs : public zund::IEventArgs
    {
        ZUND_OBJECT(IConnectorEventArgs, zund::IEventArgs)
        static constexpr int32_t BeforeConnect = 0;
        static constexpr int32_t AfterConnect = 1;
        static constexpr int32_t BeforeDisconnect = 2;
        static constexpr int32_t AfterDisconnect = 3;

        virtual int32_t GetEventType() const = 0;
        virtual IConnector* GetFirstConnector() const = 0; // the one that was told to connect or disconnect
        virtual IConnector* GetSecondConnector() const = 0;
    };

    class IConnectorEventHandler : public zund::IObject
    {
        ZUND_OBJECT(IConnectorEventHandler, zund::IObject)
        virtual void On(IConnectorEventArgs* args) = 0;
    };

    class IConnectorEvent : public zund::TypedEvent<IConnectorEventHandler>
    {
        ZUND_OBJECT(IConnectorEvent, zund::IEvent)
    };

    class IConnectorEventManager : public zund::IObject
    {
        ZUND_OBJECT(tavo::IConnectorEventManager, zund::IObject)
        static IConnectorEventManager* Get() { return TavoIModelFactory::GetOrNone().GetConnectorEventManager(); }
        virtual IConnectorEvent* GetConnectorEvent(const zund::IDocument* document) = 0;
    };
} // namespace tavo
