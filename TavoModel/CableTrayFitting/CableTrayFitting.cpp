#include "TavoModel/CableTrayFitting/CableTrayFitting.h"

#include "ZundDatabase/NdbUpgrade.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(CableTrayFitting)

    namespace
    {
        void NDBUpgradeCableTrayFittingToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbAddPropertyChange(L"ModelViewId"));
        }
        void NDBUpgradeCableTrayFittingToVersion3(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbAddPropertyChange(L"CableTrayUsage"));
        }
        const NdbClassSchemaVersion s_Version2(CableTrayFitting::GetClassId(), 2, NDBUpgradeCableTrayFittingToVersion2);
        const NdbClassSchemaVersion s_Version3(CableTrayFitting::GetClassId(), 3, NDBUpgradeCableTrayFittingToVersion3);
    } // namespace
} // namespace tavo
