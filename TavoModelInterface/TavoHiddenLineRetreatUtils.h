// What the drawing of hidden lines asks about the product's elements.
#pragma once

#include "TavoModelInterface/IConnector.h"

namespace tavo
{
    class TavoHiddenLineRetreatUtils
    {
    public:
        static double GetRetreatGapValue() { return 1; } // on the sheet
        // Adds what is connected to these connectors. The last argument has no effect.
        static void GetElementConnectionInfo(const IConnectorManager* connectors, std::set<zund::IElement*>& joined, std::set<zund::ElementId>& ids,
                                             int connection);
    };
} // namespace tavo
