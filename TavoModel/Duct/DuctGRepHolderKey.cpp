/*
 * Fills the keys with their measures, or leaves them at their defaults when a measure fails the
 * check.
 */
#include "TavoModel/Duct/DuctGRepHolderKey.h"

#include "TavoModel/MepElement/AddedFields.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(DuctRectangularGRepHolderKey)
    ZUND_REGISTER_CLASS(DuctRoundGRepHolderKey)

    namespace
    {
        // The simplify mode came with class version 2 in both keys.
        const AddedFields s_RectangularVersion2(DuctRectangularGRepHolderKey::GetClassId(), 2, {L"CurveSimplifyEnum"});
        const AddedFields s_RoundVersion2(DuctRoundGRepHolderKey::GetClassId(), 2, {L"CurveSimplifyEnum"});
    } // namespace

    DuctRectangularGRepHolderKey::DuctRectangularGRepHolderKey(double width, double height, double length, MepCurveSimplifyEnum mode)
    {
        // All measures are checked before a field is set, so a refused key is never half filled:
        // with a height of -1, width and length stay 0 too, and the mode stays Unset.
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
