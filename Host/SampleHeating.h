// What the sample building's heating has besides its pipes: insulation, and a coil in the floor.
#pragma once

#include <vector>

#include "ZundModel/IDocument.h"

namespace host
{
    bool InsulatePipesAndFittings(zund::IDocument& document, const std::vector<zund::ElementId>& pipeIds); // with the fittings between them
    bool LayCoilPipe(zund::IDocument& document, const zund::ElementId& levelId, const zund::ElementId& pipeTypeId);
} // namespace host
