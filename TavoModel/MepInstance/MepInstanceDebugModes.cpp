/*
 * Defines the module-level debug switch for sharing view graphics among MEP elements.
 */
#include "TavoModel/MepElement/DebugModes.h"

namespace tavo
{
    zund::DebugMode EnableShareModelViewGRepForMEPElements(L"EnableShareModelViewGRepForMEPElements", L"【机电】启用视图GRep共享机制",
                                                           zund::DebugModeGroup::Module, L"", L"2021-04-08", L"启用视图GRep共享机制");
}
