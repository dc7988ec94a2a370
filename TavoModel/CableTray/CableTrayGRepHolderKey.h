/*
 * Describes a cable tray shape by its sizes, shape and simplify mode, so that trays with equal
 * values can use one held shape. Thickness and rung sizes are not part of it, so it stands for a
 * tray only while CableTray::IsShapeShared is true.
 */
#pragma once

#include <array>

#include "TavoModel/MepCurve/MepCurveHolderKey.h"

namespace tavo
{
    class CableTrayGRepHolderKey final : public MepCurveHolderKey<CableTrayGRepHolderKey>
    {
        // Lets the base reach the private GetSizes.
        friend MepCurveHolderKey;
        ZUND_PERSISTED(tavo::CableTrayGRepHolderKey, zund::NdbObjectSchematic, "AB75E58F - 9EC4 - 4089 - B082 - C4EE246F9FB4", IGraphicsElementShapeHolderKey)
        ZUND_PROPERTY(double, Width, 0.0)
        ZUND_PROPERTY(double, Height, 0.0)
        ZUND_PROPERTY(double, Length, 0.0)
        ZUND_PROPERTY(CableTrayShape, CableTrayShape, CableTrayShape::None)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum::Unset)
        ZUND_PROPERTY(std::wstring, ClassName, L"TavoCableTray")

    public:
        // Gives zero sizes and shape None, the same state that the other constructor leaves when
        // it refuses a size.
        CableTrayGRepHolderKey() = default;
        CableTrayGRepHolderKey(double width, double height, double length, tavo::CableTrayShape shape, MepCurveSimplifyEnum mode);
        uint64_t GetHolderTableKeyValue() const override; // channels and ladders have a table each

    private:
        // With the shape, so that equal keys have equal hashes.
        std::array<double, 4> GetSizes() const { return {m_Width, m_Height, m_Length, static_cast<double>(m_CableTrayShape)}; }
    };
} // namespace tavo
