// Curves of equal sizes, length and simplification share one shape. A kind lists its sizes, the length last, as GetSizes, and has
// the fields CurveSimplifyEnum and ClassName, which is stored and so never changes for a kind of shape.
#pragma once

#include <algorithm>

#include "TavoModel/GRepHolderManager/IGraphicsElementShapeHolderManager.h"
#include "TavoModelInterface/Enumerations.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundFoundation/Debug.h"
#include "ZundMath/MathUtils.h"

namespace tavo
{
    template <class Self>
    class MepCurveHolderKey : public zund::NdbObjectSchematic, public IGraphicsElementShapeHolderKey
    {
    public:
        bool IsEqual(const IGraphicsElementShapeHolderKey* other) const override
        {
            const Self* const key = zund::ObjectCast<Self>(other);
            return key && std::ranges::equal(GetSelf().GetSizes(), key->GetSizes(), AreHolderKeySizesEqual) &&
                   GetSelf().m_CurveSimplifyEnum == key->m_CurveSimplifyEnum;
        }
        uint64_t GetHashValue() const override
        {
            std::wstring text;
            for (const double size : GetSelf().GetSizes())
                text += FormatHolderKeySize(size) + L"_";
            return HashHolderKeyText(text + std::to_wstring(static_cast<int32_t>(GetSelf().m_CurveSimplifyEnum)) + L"_" + GetSelf().m_ClassName);
        }
        uint64_t GetHolderTableKeyValue() const override { return HashHolderKeyText(GetSelf().m_ClassName); }
        zund::OwnerPtr<IGraphicsElementShapeHolderKey> Clone() const override { return std::make_unique<Self>(GetSelf()); }

    protected:
        struct Size
        {
            double Value;
            const wchar_t* Refusal;
        };
        static bool ArePositive(std::initializer_list<Size> sizes)
        {
            for (const Size& size : sizes)
                if (!zund::MathUtils::IsGreaterThan(size.Value, 0, zund::Constants::DOUBLE_EPS))
                    return zund::Warn(size.Refusal);
            return true;
        }

    private:
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
    };
} // namespace tavo
