#include "TavoModel/PipingFitting/PipeFitting.h"

#include "TavoModel/MepElement/MepSystemParameters.h"
#include "ZundDatabase/NdbUpgrade.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(PipeFitting)

    namespace
    {
        void NDBUpgradePipeFittingToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbAddPropertyChange(L"ModelViewId"));
        }
        const NdbClassSchemaVersion s_Version2(PipeFitting::GetClassId(), 2, NDBUpgradePipeFittingToVersion2);
    } // namespace

    MEPDisciplineId PipeFitting::GetMepDiscipline() const
    {
        return GetDisciplineOfMepSystem(GetDocument(), GetMepSystemId());
    }
} // namespace tavo
