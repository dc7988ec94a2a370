#include "TavoModel/CableTraySystem/CableTraySystemType.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::CableTraySystemType)

namespace tavo
{
    namespace
    {
        const NdbClassSchemaVersion s_Version2(CableTraySystemType::GetClassId(), 2, NDBUpgradeMepSystemTypeToVersion2);
        const NdbClassSchemaVersion s_Version3(CableTraySystemType::GetClassId(), 3, NDBUpgradeMepSystemTypeToVersion3);
    } // namespace
} // namespace tavo
