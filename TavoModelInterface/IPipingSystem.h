// Systems of pipes, and their types.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    // Declared ahead of the system because the system's GetSystemType narrows its return type to
    // this class, which must be complete by then.
    class IPipingSystemType : public IMepSystemType
    {
    public:
        ZUND_OBJECT(tavo::IPipingSystemType, IMepSystemType)
        static IPipingSystemType* Create(const MepSystemTypeInput& input) { return TavoIModelFactory::GetOrNone().CreatePipingSystemType(input); }

        // Stored on the type, so systems that share a type share the mode.
        virtual FlowConversionMode GetFlowConversionMode() const = 0;
        virtual bool SetFlowConversionMode(FlowConversionMode mode) = 0;
        // What a riser drawn as a single line looks like in plan.
        virtual AscendDescentSymbol GetSingleLineDescentSymbol() const = 0;
        virtual bool SetSingleLineDescentSymbol(AscendDescentSymbol symbol) = 0;
        virtual AscendDescentSymbol GetSingleLineAscendSymbol() const = 0;
        virtual bool SetSingleLineAscendSymbol(AscendDescentSymbol symbol) = 0;
        // The T symbols have an enumeration of their own, so they can't be mixed up with the plain
        // ones above.
        virtual AscendDescentTSymbol GetSingleLineTDescentSymbol() const = 0;
        virtual bool SetSingleLineTDescentSymbol(AscendDescentTSymbol symbol) = 0;
        virtual AscendDescentTSymbol GetSingleLineTAscendSymbol() const = 0;
        virtual bool SetSingleLineTAscendSymbol(AscendDescentTSymbol symbol) = 0;
    };

    // Adds the piping figures to the general system and narrows the type that it gives.
    class IPipingSystem : public IMepSystem
    {
    public:
        ZUND_OBJECT(tavo::IPipingSystem, IMepSystem)
        static IPipingSystem* Create(const MepSystemInput& input) { return TavoIModelFactory::GetOrNone().CreatePipingSystem(input); }

        // Overrides with a narrower return type, so even a call through IMepSystem looks for a
        // piping type. The result is null when the document, the type or the right kind of type is
        // missing.
        IPipingSystemType* GetSystemType() override { return FindSystemType<IPipingSystemType>(); }
        const IPipingSystemType* GetSystemType() const override { return FindSystemType<IPipingSystemType>(); }
        // These four figures are only read here; the interface has no setters for them.
        virtual double GetFixtureUnits() const = 0;
        virtual double GetFlow() const = 0;
        virtual double GetStaticPressure() const = 0;
        virtual double GetVolume() const = 0;
    };
} // namespace tavo
