#include "TavoModel/Duct/DuctGRepHolderKey.h"

#include "ZundDatabase/NdbUpgrade.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(DuctRectangularGRepHolderKey)
    ZUND_REGISTER_CLASS(DuctRoundGRepHolderKey)

    namespace
    {
        void NDBUpgradeDuctGRepHolderKeyToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbAddPropertyChange(L"CurveSimplifyEnum"));
        }
        const NdbClassSchemaVersion s_RectangularVersion2(DuctRectangularGRepHolderKey::GetClassId(), 2, NDBUpgradeDuctGRepHolderKeyToVersion2);
        const NdbClassSchemaVersion s_RoundVersion2(DuctRoundGRepHolderKey::GetClassId(), 2, NDBUpgradeDuctGRepHolderKeyToVersion2);
    } // namespace

    DuctRectangularGRepHolderKey::DuctRectangularGRepHolderKey(double width, double height, double length, MepCurveSimplifyEnum mode)
    {
        if (!ArePositive({{width, L"宽度小于零，无效"}, {height, L"高度小于零，无效"}, {length, L"长度小于零，无效"}}))
            return;
        m_Width = width;
        m_Height = height;
        m_Length = length;
        m_CurveSimplifyEnum = mode;
    }

    DuctRoundGRepHolderKey::DuctRoundGRepHolderKey(double diameter, double length, MepCurveSimplifyEnum mode)
    {
        if (!ArePositive({{diameter, L"直径小于零，无效"}, {length, L"长度小于零，无效"}}))
            return;
        m_Diameter = diameter;
        m_Length = length;
        m_CurveSimplifyEnum = mode;
    }
} // namespace tavo
