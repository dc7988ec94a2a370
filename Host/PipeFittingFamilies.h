// The families with which a designer joins pipes: elbow, tee, cross, transition, tap, cap, trap and union. Conduits
// have the first four and the union.
#pragma once

#include "Host/FittingFamilies.h"

namespace host
{
    void RegisterPipeFittingFamilies(); // before a document that has them is opened

    using PipeFittingTypes = FittingTypes;
    PipeFittingTypes LoadPipeFittingFamilies(zund::IDocument* document); // one type for each shape
    void AddPipeFittingRules(const PipeFittingTypes& types, tavo::RoutingPreferenceManagerInput& input);

    void RegisterConduitFittingFamilies();
    FittingTypes LoadConduitFittingFamilies(zund::IDocument* document); // AddFittingRules gives them to a type of conduits
} // namespace host
