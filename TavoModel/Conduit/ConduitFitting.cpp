#include "TavoModel/Conduit/ConduitFitting.h"

#include "ZundDatabase/NdbUpgrade.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(ConduitFitting)

    namespace
    {
        void NDBUpgradeConduitFittingToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbAddPropertyChange(L"ModelViewId"));
        }
        const NdbClassSchemaVersion s_Version2(ConduitFitting::GetClassId(), 2, NDBUpgradeConduitFittingToVersion2);
    } // namespace
} // namespace tavo
