// Gives every project document its network updater while it is open.
#pragma once

#include "TavoModel/NetworkUpdater/MepNetworkUpdater.h"

namespace tavo
{
    class MepNetworkUpdaterManager final : public zund::IDocumentEventHandler
    {
    public:
        static MepNetworkUpdaterManager* Get();
        static MepNetworkUpdater* GetNetworkUpdater(const zund::IDocument* document);
        void On(zund::IDocumentEventArgs* args) override;
    };
} // namespace tavo
