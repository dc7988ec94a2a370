/*
 * Identifies the shape of a conduit by its diameter, length and simplify mode, together with a
 * fixed class name. The shared base does the work on keys and gets the sizes from GetSizes.
 */
#pragma once

#include <array>

#include "TavoModel/MepCurve/MepCurveHolderKey.h"

namespace tavo
{
    class ConduitGRepHolderKey final : public MepCurveHolderKey<ConduitGRepHolderKey>
    {
        friend MepCurveHolderKey;
        ZUND_PERSISTED(tavo::ConduitGRepHolderKey, zund::NdbObjectSchematic, "AF9C81EB - 5849 - 4C73 - AE92 - 34F2E1A2F0E0", IGraphicsElementShapeHolderKey)
        ZUND_PROPERTY(double, Diameter, 0.0)
        ZUND_PROPERTY(double, Length, 0.0)
        ZUND_PROPERTY(std::wstring, ClassName, L"TavoConduit")
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum::Unset)

    public:
        // Leaves both sizes at 0 and the mode Unset.
        ConduitGRepHolderKey() = default;
        ConduitGRepHolderKey(double diameter, double length, MepCurveSimplifyEnum mode);

    private:
        // The simplify mode is not a size and is left out.
        std::array<double, 2> GetSizes() const { return {m_Diameter, m_Length}; }
    };
} // namespace tavo
