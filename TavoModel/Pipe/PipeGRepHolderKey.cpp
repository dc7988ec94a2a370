#include "TavoModel/Pipe/PipeGRepHolderKey.h"

#include "ZundDatabase/NdbUpgrade.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(PipeGRepHolderKey)

    namespace
    {
        void NDBUpgradePipeGRepHolderKeyToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbAddPropertyChange(L"CurveSimplifyEnum"));
        }
        const NdbClassSchemaVersion s_Version2(PipeGRepHolderKey::GetClassId(), 2, NDBUpgradePipeGRepHolderKeyToVersion2);
    } // namespace

    PipeGRepHolderKey::PipeGRepHolderKey(double diameter, double length, MepCurveSimplifyEnum mode)
    {
        if (!MathUtils::IsGreaterThan(diameter, 0, Constants::DOUBLE_EPS))
            Warn(L"直径小于零，无效");
        else if (!MathUtils::IsGreaterThan(length, 0, Constants::DOUBLE_EPS))
            Warn(L"长度小于零，无效");
        else
        {
            m_Diameter = diameter;
            m_Length = length;
            m_CurveSimplifyEnum = mode;
        }
    }

    bool PipeGRepHolderKey::IsEqual(const IGraphicsElementShapeHolderKey* other) const
    {
        const auto* const key = ObjectCast<PipeGRepHolderKey>(other);
        return key && AreHolderKeySizesEqual(m_Length, key->m_Length) && AreHolderKeySizesEqual(m_Diameter, key->m_Diameter) &&
               m_CurveSimplifyEnum == key->m_CurveSimplifyEnum;
    }

    uint64_t PipeGRepHolderKey::GetHashValue() const
    {
        return HashHolderKeyText(FormatHolderKeySize(m_Diameter) + L"_" + FormatHolderKeySize(m_Length) + L"_" +
                                 std::to_wstring(static_cast<int32_t>(m_CurveSimplifyEnum)) + L"_" + m_ClassName);
    }
} // namespace tavo
