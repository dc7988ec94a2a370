// Curves that an installed factory adds where a single fitting can't connect others.
#pragma once

#include <optional>

#include "TavoModel/NetworkUpdater/MepNetworkEdge.h"

namespace zund
{
    class IDocument;
}

namespace tavo
{
    // The centre lines by which the factory would connect the curves at the vertex, where it is the one to ask: none when it can't, one more
    // than there are curves when a short extra one is needed.
    std::optional<std::vector<zund::OwnerPtr<zund::ILine3d>>> AskConnectFactory(zund::IDocument& document, const MepNetworkVertex& vertex);
} // namespace tavo
