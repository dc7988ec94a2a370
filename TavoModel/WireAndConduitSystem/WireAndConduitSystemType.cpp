#include "TavoModel/WireAndConduitSystem/WireAndConduitSystemType.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::WireAndConduitSystemType)

namespace tavo
{
    namespace
    {
        const NdbClassSchemaVersion s_Version2(WireAndConduitSystemType::GetClassId(), 2, NDBUpgradeMepSystemTypeToVersion2);
        const NdbClassSchemaVersion s_Version3(WireAndConduitSystemType::GetClassId(), 3, NDBUpgradeMepSystemTypeToVersion3);
    } // namespace
} // namespace tavo
