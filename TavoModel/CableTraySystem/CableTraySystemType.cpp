/*
 * Registers the type of cable tray systems and names the stored fields that versions 2 and 3
 * added.
 */
#include "TavoModel/CableTraySystem/CableTraySystemType.h"

#include "TavoModel/MepElement/AddedFields.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::CableTraySystemType)

namespace tavo
{
    namespace
    {
        // The names must match the stored properties of the class.
        const AddedFields s_Version2(CableTraySystemType::GetClassId(), 2, {L"GraphicsStyleId"});
        const AddedFields s_Version3(CableTraySystemType::GetClassId(), 3, {L"SystemCode"});
    } // namespace
} // namespace tavo
