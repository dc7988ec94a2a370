// Pipes of equal diameter, length and simplification share one shape.
#pragma once

#include "TavoModel/GRepHolderManager/IGraphicsElementShapeHolderManager.h"
#include "TavoModelInterface/Enumerations.h"

namespace tavo
{
    class PipeGRepHolderKey final : public zund::NdbObjectSchematic, public IGraphicsElementShapeHolderKey
    {
        ZUND_PERSISTED(tavo::PipeGRepHolderKey, zund::NdbObjectSchematic, "179F28CA - CE75 - 4DD9 - B9F6 - F33B1A9F2F24", IGraphicsElementShapeHolderKey)
        ZUND_PROPERTY(double, Diameter, 0.0)
        ZUND_PROPERTY(double, Length, 0.0)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, static_cast<MepCurveSimplifyEnum>(-1))
        ZUND_PROPERTY(std::wstring, ClassName, L"TavoPipe")

    public:
        PipeGRepHolderKey() = default;
        PipeGRepHolderKey(double diameter, double length, MepCurveSimplifyEnum mode);

        bool IsEqual(const IGraphicsElementShapeHolderKey* other) const override;
        uint64_t GetHashValue() const override;
        uint64_t GetHolderTableKeyValue() const override { return HashHolderKeyText(m_ClassName); }
        zund::OwnerPtr<IGraphicsElementShapeHolderKey> Clone() const override { return std::make_unique<PipeGRepHolderKey>(*this); }
    };
} // namespace tavo
