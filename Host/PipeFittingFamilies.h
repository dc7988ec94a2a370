// The families with which a designer joins pipes: elbow, tee, cross, transition, tap, cap, trap and union. Their sizes and
// angles are driving parameters; the connectors are bound to them.
#pragma once

#include "TavoModelInterface/CreationInputs.h"

namespace host
{
    void RegisterPipeFittingFamilies(); // before a document that has them is opened

    using PipeFittingTypes = std::map<tavo::FittingPartType, zund::ElementId>;
    PipeFittingTypes LoadPipeFittingFamilies(zund::IDocument* document); // one type for each shape

    // For the type of a pipe: which fittings it takes, whatever the size. Junctions are tees.
    void AddPipeFittingRules(const PipeFittingTypes& types, tavo::RoutingPreferenceManagerInput& input);
} // namespace host
