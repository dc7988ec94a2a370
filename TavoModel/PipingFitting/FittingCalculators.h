// Fittings follow what they join: when a neighbour is moved, turned, resized, connected or taken away, one calculator
// writes the sizes and angles that drive the family, and one puts the fitting in its place.
#pragma once

#include <initializer_list>

#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    // Adds the calculators of the fitting's shape if it is one of those given, the fitting is connected, and it is to follow now.
    void AddFittingCalculators(const IMepFitting& fitting, std::initializer_list<FittingPartType> shapes, zund::ICalculatorCollection* calculators);

    // All shapes that there are between cable trays, by whichever code.
    struct AllCableTrayShapes
    {
    };
    void AddFittingCalculators(const IMepFitting& fitting, AllCableTrayShapes, zund::ICalculatorCollection* calculators);
} // namespace tavo
