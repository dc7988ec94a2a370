#include "TavoModel/DuctFitting/DuctFitting.h"

#include "ZundDatabase/NdbUpgrade.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(DuctFitting)

    namespace
    {
        void NDBUpgradeDuctFittingToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbAddPropertyChange(L"ModelViewId"));
        }
        const NdbClassSchemaVersion s_Version2(DuctFitting::GetClassId(), 2, NDBUpgradeDuctFittingToVersion2);
    } // namespace
} // namespace tavo
