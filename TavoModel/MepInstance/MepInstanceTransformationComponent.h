// Moves, turns and mirrors fittings and devices. Their own components derive from this one.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "ZundModel/IElement.h"

namespace tavo
{
    class MepInstanceTransformationComponent : public zund::NdbObjectSchematic, public zund::IElementTransformationComponent
    {
        ZUND_PERSISTED(tavo::MepInstanceTransformationComponent, zund::NdbObjectSchematic, "171B5A37 - 9F2C - 4BF2 - 9BED - 94C95274F93C",
                       zund::IElementTransformationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        bool Translate(const zund::IElementMoveContext& context) override;
        bool Rotate(const zund::Vector3d& point, const zund::Vector3d& axis, double angle) override;
        bool QueryAfterRotate() const override { return false; }
        bool Transform(const zund::Matrix4d& matrix) override; // a mirror that the family can't follow changes nothing
        bool CanBeMoved(std::wstring* = nullptr) const override { return true; }
        bool CanBeRotated(std::wstring* = nullptr) const override { return true; }
        bool LastHostQuery() const override { return false; }
    };
} // namespace tavo
