// Makes a join when a connector is connected to one of a linked document, and deletes it when they are disconnected.
#pragma once

#include "TavoModelInterface/IConnectorEvent.h"

namespace tavo
{
    class UpdateMepElementJoinEventHandler final : public IConnectorEventHandler
    {
    public:
        static UpdateMepElementJoinEventHandler* Get();
        void On(IConnectorEventArgs* args) override;
    };
} // namespace tavo
