/*
 * Registers the duct fitting class and ties its ModelViewId field to class version 2.
 */
#include "TavoModel/DuctFitting/DuctFitting.h"

#include "TavoModel/MepElement/AddedFields.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(DuctFitting)

    namespace
    {
        const AddedFields s_Version2(DuctFitting::GetClassId(), 2, {L"ModelViewId"});
    } // namespace
} // namespace tavo
