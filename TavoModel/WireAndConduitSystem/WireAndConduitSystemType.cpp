/*
 * Registers the system type class and tells the platform, through two file-scope objects built
 * during static initialization, which stored fields came with data versions 2 and 3.
 */
#include "TavoModel/WireAndConduitSystem/WireAndConduitSystemType.h"

#include "TavoModel/MepElement/AddedFields.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::WireAndConduitSystemType)

namespace tavo
{
    namespace
    {
        const AddedFields s_Version2(WireAndConduitSystemType::GetClassId(), 2, {L"GraphicsStyleId"});
        const AddedFields s_Version3(WireAndConduitSystemType::GetClassId(), 3, {L"SystemCode"});
    } // namespace
} // namespace tavo
