/*
 * Fills the key of a pipe's shape with its sizes and simplify mode, once both sizes are found
 * positive.
 */
#include "TavoModel/Pipe/PipeGRepHolderKey.h"

#include "TavoModel/MepElement/AddedFields.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(PipeGRepHolderKey)

    namespace
    {
        const AddedFields s_Version2(PipeGRepHolderKey::GetClassId(), 2, {L"CurveSimplifyEnum"});
    } // namespace

    PipeGRepHolderKey::PipeGRepHolderKey(double diameter, double length, MepCurveSimplifyEnum mode)
    {
        // One bad size rejects all three values: the key keeps its zero sizes and the Unset mode.
        if (!ArePositive({{diameter, L"直径小于零，无效"}, {length, L"长度小于零，无效"}}))
            return;
        m_Diameter = diameter;
        m_Length = length;
        m_CurveSimplifyEnum = mode;
    }
} // namespace tavo
