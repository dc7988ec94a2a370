#pragma once

#include "ZundModel/IElementParameters.h"

namespace tavo
{
    class TavoParameterGroupUtils
    {
    public:
        static bool ParameterGroupComparator(const zund::ParameterGroup& first, const zund::ParameterGroup& second); // the order in a panel
    };
} // namespace tavo
