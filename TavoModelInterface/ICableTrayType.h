#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    class ICableTrayType : public IMepCurveType
    {
    public:
        ZUND_OBJECT(tavo::ICableTrayType, IMepCurveType)
        static ICableTrayType* Create(const CableTrayTypeInput& input) { return TavoIModelFactory::GetOrNone().CreateCableTrayType(input); }

        virtual double GetBendMultiplier() const = 0; // kept for callers
        virtual bool SetBendMultiplier(double multiplier) = 0;
        virtual bool IsValid() const { return true; }
        virtual CableTrayShape GetShapeType() const = 0;
    };
} // namespace tavo
