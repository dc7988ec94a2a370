/*
 * Declares a persisted system object that stores its owner and a shared set of element ids. The
 * template base takes this class as its argument and supplies the behaviour that isn't specific to
 * wires and conduits.
 */
#pragma once

#include "TavoModel/MepSystem/MepSystemObject.h"
#include "TavoModelInterface/IWireAndConduitSystem.h"

namespace tavo
{
    class WireAndConduitSystem final : public MepSystemObject<WireAndConduitSystem, IWireAndConduitSystem>
    {
        friend MepSystemObject;
        ZUND_PERSISTED(tavo::WireAndConduitSystem, zund::NdbObjectSchematic, "FFBFAA07 - 77CD - 4A32 - 9E58 - A583267A0874", IWireAndConduitSystem)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbSet<zund::ElementId>", zund::NdbShared<zund::NdbSet<zund::ElementId>>, ElementIds)

    public:
        static const MepSystemKind& GetKind();
    };
} // namespace tavo
