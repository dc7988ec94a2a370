// A distribution board no longer feeds another one when the wire between them is disconnected.
#pragma once

#include "TavoModelInterface/IConnectorEvent.h"

namespace tavo
{
    class DistributionConnectorEventHandler final : public IConnectorEventHandler
    {
    public:
        static DistributionConnectorEventHandler* Get();
        void On(IConnectorEventArgs* args) override;

    private:
        DistributionConnectorEventHandler() = default;
    };
} // namespace tavo
