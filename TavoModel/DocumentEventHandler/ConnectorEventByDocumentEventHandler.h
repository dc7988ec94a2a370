// Gives every new or opened document its connector event, with the handlers that follow connections, until it closes.
#pragma once

#include "ZundModel/DocumentEvents.h"

namespace tavo
{
    class ConnectorEventByDocumentEventHandler final : public zund::IDocumentEventHandler
    {
    public:
        static ConnectorEventByDocumentEventHandler* Get();
        void On(zund::IDocumentEventArgs* args) override;
    };
} // namespace tavo
