// Which distribution board a wire takes its current from.
#pragma once

#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IWire.h"

namespace tavo
{
    class DistributionBoardUtils
    {
    public:
        // The nearest board over wires and devices; between two boards the one that feeds the other. Null when there is none.
        static IMepDevice* GetMainDistributionBoardOfWire(const IWire* wire);
    };
} // namespace tavo
