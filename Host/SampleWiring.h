// Lighting of the sample building: on each storey lamps in two rooms, wired to a board, and a riser between the boards.
#pragma once

#include <vector>

#include "ZundFoundation/Identity.h"

namespace zund
{
    class IDocument;
}

namespace host
{
    struct Storey
    {
        zund::ElementId LevelId;
        zund::ElementId PlanId;
    };
    bool DrawWiring(zund::IDocument& document, const std::vector<Storey>& storeys); // from the lowest, which feeds the others
} // namespace host
