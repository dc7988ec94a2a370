// What is connected to a system belongs to it at once.
#pragma once

#include "TavoModelInterface/IConnectorEvent.h"

namespace tavo
{
    class UpdateSystemConnectorEventHandler final : public IConnectorEventHandler
    {
    public:
        static UpdateSystemConnectorEventHandler* Get();
        void On(IConnectorEventArgs* args) override;
    };
} // namespace tavo
