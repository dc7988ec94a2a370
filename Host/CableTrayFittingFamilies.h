// The families with which a designer joins cable trays, those of channels and those of ladders.
#pragma once

#include "Host/FittingFamilies.h"

namespace host
{
    void RegisterCableTrayFittingFamilies(); // before a document that has them is opened

    struct CableTrayFittingTypes
    {
        FittingTypes Channel;
        FittingTypes Ladder;
    };
    CableTrayFittingTypes LoadCableTrayFittingFamilies(zund::IDocument* document); // one type for each shape
    // For the type of a tray of that shape.
    void AddCableTrayFittingRules(const CableTrayFittingTypes& types, tavo::CableTrayShape shape, tavo::RoutingPreferenceManagerInput& input);
} // namespace host
