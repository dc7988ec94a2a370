// The families with which a designer joins ducts, for round and for rectangular ones, and the transition between the two.
#pragma once

#include "Host/FittingFamilies.h"

namespace host
{
    void RegisterDuctFittingFamilies(); // before a document that has them is opened

    struct DuctFittingTypes
    {
        FittingTypes Round;
        FittingTypes Rectangular;
        zund::ElementId RoundToRectangularId;
    };
    DuctFittingTypes LoadDuctFittingFamilies(zund::IDocument* document); // one type for each shape
    // For the type of a round or a rectangular duct.
    void AddDuctFittingRules(const DuctFittingTypes& types, bool isRound, tavo::RoutingPreferenceManagerInput& input);
} // namespace host
