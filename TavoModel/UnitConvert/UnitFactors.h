// How the units of each quantity relate.
#pragma once

#include "TavoModelInterface/Units.h"

namespace tavo
{
    int32_t GetUnitCount(UnitCategory quantity);
    // False, the result left as it was, when the quantity lacks one of the units.
    bool ConvertUnit(UnitCategory quantity, double value, int32_t from, int32_t to, double& result);
} // namespace tavo
