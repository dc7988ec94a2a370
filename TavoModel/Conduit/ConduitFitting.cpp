/*
 * Registers the class of conduit fittings and names the stored field that version 2 added.
 */
#include "TavoModel/Conduit/ConduitFitting.h"

#include "TavoModel/MepElement/AddedFields.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(ConduitFitting)

    namespace
    {
        const AddedFields s_Version2(ConduitFitting::GetClassId(), 2, {L"ModelViewId"});
    } // namespace
} // namespace tavo
