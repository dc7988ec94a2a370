/*
 * Declares the key that a pipe's shape is held under, made of diameter, length, simplify mode and
 * a fixed class name.
 */
#pragma once

#include <array>

#include "TavoModel/MepCurve/MepCurveHolderKey.h"

namespace tavo
{
    class PipeGRepHolderKey final : public MepCurveHolderKey<PipeGRepHolderKey>
    {
        friend MepCurveHolderKey;
        ZUND_PERSISTED(tavo::PipeGRepHolderKey, zund::NdbObjectSchematic, "179F28CA - CE75 - 4DD9 - B9F6 - F33B1A9F2F24", IGraphicsElementShapeHolderKey)
        ZUND_PROPERTY(double, Diameter, 0.0)
        ZUND_PROPERTY(double, Length, 0.0)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum::Unset)
        ZUND_PROPERTY(std::wstring, ClassName, L"TavoPipe")

    public:
        PipeGRepHolderKey() = default;
        PipeGRepHolderKey(double diameter, double length, MepCurveSimplifyEnum mode);

    private:
        // Hands the base template the two lengths; the simplify mode isn't among them, as it is no
        // size.
        std::array<double, 2> GetSizes() const { return {m_Diameter, m_Length}; }
    };
} // namespace tavo
