/*
 * Registers the mechanical system type and lists the fields tied to its versions: GraphicsStyleId
 * to 2, SystemCode to 3.
 */
#include "TavoModel/MechanicalSystem/MechanicalSystemType.h"

#include "TavoModel/MepElement/AddedFields.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MechanicalSystemType)

namespace tavo
{
    namespace
    {
        const AddedFields s_Version2(MechanicalSystemType::GetClassId(), 2, {L"GraphicsStyleId"});
        const AddedFields s_Version3(MechanicalSystemType::GetClassId(), 3, {L"SystemCode"});
    } // namespace
} // namespace tavo
