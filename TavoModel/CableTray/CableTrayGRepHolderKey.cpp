/*
 * Fills the key under which cable tray shapes are held, and computes the value that picks the
 * table for it.
 */
#include "TavoModel/CableTray/CableTrayGRepHolderKey.h"

#include "TavoModel/MepElement/AddedFields.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(CableTrayGRepHolderKey)

    namespace
    {
        const AddedFields s_Version2(CableTrayGRepHolderKey::GetClassId(), 2, {L"CurveSimplifyEnum"});
    } // namespace

    CableTrayGRepHolderKey::CableTrayGRepHolderKey(double width, double height, double length, tavo::CableTrayShape shape, MepCurveSimplifyEnum mode)
    {
        // One size that is not positive leaves the whole key at its defaults: sizes of 0, shape
        // None and mode Unset.
        if (!ArePositive({{width, L"宽度小于零，无效"}, {height, L"高度小于零，无效"}, {length, L"长度小于零，无效"}}))
            return;
        m_Width = width;
        m_Height = height;
        m_Length = length;
        m_CableTrayShape = shape;
        m_CurveSimplifyEnum = mode;
    }

    uint64_t CableTrayGRepHolderKey::GetHolderTableKeyValue() const
    {
        // Only the class name and the shape's number go in, so trays of one shape but different
        // sizes get the same value.
        return HashHolderKeyText(m_ClassName + L"_" + std::to_wstring(static_cast<int32_t>(m_CableTrayShape)));
    }
} // namespace tavo
