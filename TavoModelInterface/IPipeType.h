/*
 * Declares the type of pipes, which adds only its creation through the factory to the general
 * curve type.
 */
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class IPipeType : public IMepCurveType
    {
    public:
        ZUND_OBJECT(tavo::IPipeType, IMepCurveType)
        static IPipeType* Create(const PipeTypeInput& input) { return TavoIModelFactory::GetOrNone().CreatePipeType(input); }
    };
} // namespace tavo
