/*
 * Registers the pipe fitting class, ties its ModelViewId field to class version 2, and takes a
 * fitting's discipline from the MEP system it belongs to.
 */
#include "TavoModel/PipingFitting/PipeFitting.h"

#include "TavoModel/MepElement/AddedFields.h"
#include "TavoModel/MepElement/MepSystemParameters.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(PipeFitting)

    namespace
    {
        const AddedFields s_Version2(PipeFitting::GetClassId(), 2, {L"ModelViewId"});
    } // namespace

    MEPDisciplineId PipeFitting::GetMepDiscipline() const
    {
        return GetDisciplineOfMepSystem(GetDocument(), GetMepSystemId());
    }
} // namespace tavo
