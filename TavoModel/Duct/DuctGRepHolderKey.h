/*
 * Describes the shape of a duct by its measures and its simplify mode. Nothing in a key names the
 * element or its place, so two ducts with the same section, measures and mode give keys with the
 * same values. Both types offer their measures to the shared base through GetSizes.
 */
#pragma once

#include <array>

#include "TavoModel/MepCurve/MepCurveHolderKey.h"

namespace tavo
{
    class DuctRectangularGRepHolderKey final : public MepCurveHolderKey<DuctRectangularGRepHolderKey>
    {
        // Lets the base reach the private GetSizes.
        friend MepCurveHolderKey;
        ZUND_PERSISTED(tavo::DuctRectangularGRepHolderKey, zund::NdbObjectSchematic, "A1D57482 - 5652 - 4D09 - 9899 - 995DFF72C9BB",
                       IGraphicsElementShapeHolderKey)
        ZUND_PROPERTY(double, Width, 0.0)
        ZUND_PROPERTY(double, Height, 0.0)
        ZUND_PROPERTY(double, Length, 0.0)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum::Unset)
        ZUND_PROPERTY(std::wstring, ClassName, L"TavoRectangularDuct")

    public:
        // Leaves the measures at 0 and the mode Unset, the same state as after refused measures.
        DuctRectangularGRepHolderKey() = default;
        DuctRectangularGRepHolderKey(double width, double height, double length, MepCurveSimplifyEnum mode);

    private:
        // The order counts: 500 by 300 and 300 by 500 give different arrays. A further measure
        // needs a place here and a longer array.
        std::array<double, 3> GetSizes() const { return {m_Width, m_Height, m_Length}; }
    };

    class DuctRoundGRepHolderKey final : public MepCurveHolderKey<DuctRoundGRepHolderKey>
    {
        friend MepCurveHolderKey;
        ZUND_PERSISTED(tavo::DuctRoundGRepHolderKey, zund::NdbObjectSchematic, "FA8D4D37 - 6C6D - 48C1 - 9B85 - D49B8AD36481", IGraphicsElementShapeHolderKey)
        ZUND_PROPERTY(double, Diameter, 0.0)
        ZUND_PROPERTY(double, Length, 0.0)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum::Unset)
        ZUND_PROPERTY(std::wstring, ClassName, L"TavoRoundDuct")

    public:
        DuctRoundGRepHolderKey() = default;
        DuctRoundGRepHolderKey(double diameter, double length, MepCurveSimplifyEnum mode);

    private:
        // A round key has two measures, so its array is shorter than the rectangular one.
        std::array<double, 2> GetSizes() const { return {m_Diameter, m_Length}; }
    };
} // namespace tavo
