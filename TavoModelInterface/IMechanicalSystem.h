// Systems of ducts, and their types.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    class IMechanicalSystemType : public IMepSystemType
    {
    public:
        ZUND_OBJECT(tavo::IMechanicalSystemType, IMepSystemType)
        static IMechanicalSystemType* Create(const MepSystemTypeInput& input) { return TavoIModelFactory::GetOrNone().CreateMechanicalSystemType(input); }
    };

    class IMechanicalSystem : public IMepSystem
    {
    public:
        ZUND_OBJECT(tavo::IMechanicalSystem, IMepSystem)
        static IMechanicalSystem* Create(const MepSystemInput& input) { return TavoIModelFactory::GetOrNone().CreateMechanicalSystem(input); }

        IMechanicalSystemType* GetSystemType() override { return FindSystemType<IMechanicalSystemType>(); }
        const IMechanicalSystemType* GetSystemType() const override { return FindSystemType<IMechanicalSystemType>(); }
        virtual int32_t GetElementCount() const = 0;
        virtual double GetFlow() const = 0;
        virtual double GetStaticPressure() const = 0;
    };
} // namespace tavo
