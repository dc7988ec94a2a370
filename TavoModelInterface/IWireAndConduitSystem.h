// Systems of wires and conduits, and their types.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    // Adds no behaviour to the base, but gives these types a class of their own, by which
    // FindSystemType can ask for them. It must stand before the system class, whose overrides
    // return it.
    class IWireAndConduitSystemType : public IMepSystemType
    {
    public:
        ZUND_OBJECT(tavo::IWireAndConduitSystemType, IMepSystemType)
        static IWireAndConduitSystemType* Create(const MepSystemTypeInput& input)
        {
            return TavoIModelFactory::GetOrNone().CreateWireAndConduitSystemType(input);
        }
    };

    class IWireAndConduitSystem : public IMepSystem
    {
    public:
        ZUND_OBJECT(tavo::IWireAndConduitSystem, IMepSystem)
        static IWireAndConduitSystem* Create(const MepSystemInput& input) { return TavoIModelFactory::GetOrNone().CreateWireAndConduitSystem(input); }

        // Narrows the base's return type, so that callers need no cast.
        IWireAndConduitSystemType* GetSystemType() override { return FindSystemType<IWireAndConduitSystemType>(); }
        // Overridden together with the one above: a single override would hide the other overload
        // from callers of this class.
        const IWireAndConduitSystemType* GetSystemType() const override { return FindSystemType<IWireAndConduitSystemType>(); }
    };
} // namespace tavo
