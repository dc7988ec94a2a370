/*
 * Defines one global debug mode object in the module group, which lives as long as the program.
 */
#include "TavoModel/MepElement/DebugModes.h"

namespace tavo
{
    zund::DebugMode FamilyUpdate(L"FamilyUpdate", L"FamilyUpdate", zund::DebugModeGroup::Module, L"", L"2020-12-29", L"FamilyUpdate");
}
