// Systems of cable trays, and their types.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    class ICableTraySystemType : public IMepSystemType
    {
    public:
        ZUND_OBJECT(tavo::ICableTraySystemType, IMepSystemType)
        static ICableTraySystemType* Create(const MepSystemTypeInput& input) { return TavoIModelFactory::GetOrNone().CreateCableTraySystemType(input); }
    };

    class ICableTraySystem : public IMepSystem
    {
    public:
        ZUND_OBJECT(tavo::ICableTraySystem, IMepSystem)
        static ICableTraySystem* Create(const MepSystemInput& input) { return TavoIModelFactory::GetOrNone().CreateCableTraySystem(input); }

        ICableTraySystemType* GetSystemType() override { return FindSystemType<ICableTraySystemType>(); }
        const ICableTraySystemType* GetSystemType() const override { return FindSystemType<ICableTraySystemType>(); }
    };
} // namespace tavo
