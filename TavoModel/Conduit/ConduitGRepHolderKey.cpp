/*
 * Builds the key for the shape of a conduit and registers its class, with the upgrade that brings
 * the simplify mode into version 2.
 */
#include "TavoModel/Conduit/ConduitGRepHolderKey.h"

#include "ZundDatabase/NdbUpgrade.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(ConduitGRepHolderKey)

    namespace
    {
        void NDBUpgradeConduitGRepHolderKeyToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbAddPropertyChange(L"CurveSimplifyEnum"));
        }
        const NdbClassSchemaVersion s_Version2(ConduitGRepHolderKey::GetClassId(), 2, NDBUpgradeConduitGRepHolderKeyToVersion2);
    } // namespace

    ConduitGRepHolderKey::ConduitGRepHolderKey(double diameter, double length, MepCurveSimplifyEnum mode)
    {
        // When a size is refused, all three fields keep their defaults, 0, 0 and Unset, so a key
        // never holds just one of the two sizes.
        if (!ArePositive({{diameter, L"直径小于零，无效"}, {length, L"长度小于零，无效"}}))
            return;
        m_Diameter = diameter;
        m_Length = length;
        m_CurveSimplifyEnum = mode;
    }
} // namespace tavo
