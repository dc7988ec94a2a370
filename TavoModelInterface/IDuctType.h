#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    class IDuctType : public IMepCurveType
    {
    public:
        ZUND_OBJECT(tavo::IDuctType, IMepCurveType)
        static IDuctType* Create(const DuctTypeInput& input) { return TavoIModelFactory::GetOrNone().CreateDuctType(input); }
        virtual const std::vector<double>& GetDuctSpecs() const = 0; // kept for callers
        virtual bool SetDuctSpecs(const std::vector<double>& specs) = 0;
    };
} // namespace tavo
