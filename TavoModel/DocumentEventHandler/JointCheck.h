// Whether the joints of changed elements hold. Those that are older than the transaction have to: an edit that breaks one is refused.
#pragma once

#include <optional>

#include "TavoModelInterface/IConnector.h"
#include "TavoModelInterface/Neighbours/RefusalReason.h"

namespace tavo
{
    class JointCheck
    {
    public:
        static std::optional<RefusalReason> FindFault(const std::vector<zund::IElement*>& elements, const std::vector<zund::ElementId>& createdIds);
        static bool IsValidConnector(const IConnector* connector); // whether what it is connected to still lies there and faces it
        static bool IsTriedInVain(const IConnector* connector);    // whether it was connected in this transaction, and that doesn't hold
        // Whether it was connected in this transaction to an end that doesn't face it, which no move can mend: neither of the two was turned. Fittings
        // may still adapt.
        static bool IsNewAndAskew(const IConnector* connector);
        static bool HasNewSize(const IConnector& connector); // since the transaction began
    };
} // namespace tavo
