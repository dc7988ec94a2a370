// The circle with arrows that a plan shows where a riser begins, ends or passes.
#pragma once

#include "TavoModel/Wire/Wire.h"

namespace tavo
{
    zund::OwnerPtr<zund::IGraphicsElementShape> CreateRiserSymbol(const Wire& riser, const zund::IModelView& view); // null when it can't be drawn
} // namespace tavo
