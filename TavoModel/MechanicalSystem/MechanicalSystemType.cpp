#include "TavoModel/MechanicalSystem/MechanicalSystemType.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MechanicalSystemType)

namespace tavo
{
    namespace
    {
        const NdbClassSchemaVersion s_Version2(MechanicalSystemType::GetClassId(), 2, NDBUpgradeMepSystemTypeToVersion2);
        const NdbClassSchemaVersion s_Version3(MechanicalSystemType::GetClassId(), 3, NDBUpgradeMepSystemTypeToVersion3);
    } // namespace
} // namespace tavo
