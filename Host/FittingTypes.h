// Makes a family's type one of the product's kinds of fittings.
#pragma once

#include "TavoModelInterface/Enumerations.h"
#include "ZundModel/Family.h"

namespace host
{
    template <class FittingType>
    bool SetUpFittingType(zund::IInstanceType* type, tavo::FittingPartType partType)
    {
        FittingType* const fittingType = FittingType::Create(type);
        if (fittingType)
            fittingType->SetPartType(partType);
        return fittingType != nullptr;
    }
} // namespace host
