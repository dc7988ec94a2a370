/*
 * Registers the class of cable tray fittings and names the stored fields that versions 2 and 3 of
 * it added.
 */
#include "TavoModel/CableTrayFitting/CableTrayFitting.h"

#include "TavoModel/MepElement/AddedFields.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(CableTrayFitting)

    namespace
    {
        // The names must match the stored properties of the class.
        const AddedFields s_Version2(CableTrayFitting::GetClassId(), 2, {L"ModelViewId"});
        const AddedFields s_Version3(CableTrayFitting::GetClassId(), 3, {L"CableTrayUsage"});
    } // namespace
} // namespace tavo
