// Moves, turns and mirrors fittings and devices. Their own components derive from this one.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/MepElement/ElementTransformation.h"

namespace tavo
{
    class MepInstanceTransformationComponent : public ElementTransformation
    {
        ZUND_PERSISTED(tavo::MepInstanceTransformationComponent, zund::NdbObjectSchematic, "171B5A37 - 9F2C - 4BF2 - 9BED - 94C95274F93C",
                       zund::IElementTransformationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        bool Transform(const zund::Matrix4d& matrix) override; // a mirror that the family can't follow changes nothing
    };
} // namespace tavo
