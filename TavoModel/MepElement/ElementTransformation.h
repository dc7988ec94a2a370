// Moving and turning an element are transforms of it. A kind says what a transform does, and adds its id and its owner.
#pragma once

#include "ZundMath/Matrix.h"
#include "ZundModel/IElement.h"

namespace tavo
{
    class ElementTransformation : public zund::NdbObjectSchematic, public zund::IElementTransformationComponent
    {
    public:
        bool Translate(const zund::IElementMoveContext& context) override { return Transform(zund::Matrix4d::MakeTranslate(context.GetMoveVector())); }
        bool Rotate(const zund::Vector3d& point, const zund::Vector3d& axis, double angle) override
        {
            return Transform(zund::Matrix4d::MakeRotate(point, axis, angle));
        }
        bool QueryAfterRotate() const override { return false; }
        bool CanBeMoved(std::wstring* = nullptr) const override { return true; }
        bool CanBeRotated(std::wstring* = nullptr) const override { return true; }
        bool LastHostQuery() const override { return false; }
    };
} // namespace tavo
