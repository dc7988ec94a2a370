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
        if (!ArePositive({{diameter, L"直径小于零，无效"}, {length, L"长度小于零，无效"}}))
            return;
        m_Diameter = diameter;
        m_Length = length;
        m_CurveSimplifyEnum = mode;
    }
} // namespace tavo
