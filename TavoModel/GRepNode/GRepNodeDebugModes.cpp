/*
 * Defines switches for developers: two make GRepNodeIdManager label edges and faces with their
 * numbers, and the third affects the faces it hides.
 */
#include "TavoModel/MepElement/DebugModes.h"

using zund::DebugMode;
using zund::DebugModeGroup;

namespace tavo
{
    DebugMode GRepNodeIdTextShowEdgeInFine(L"GRepNodeIdTextShowEdgeInFine", L"显示GRepBody中Edge GRepNodeId", DebugModeGroup::Module, L"", L"2020-12-24",
                                           L"显示GRepBody中Edge GRepNodeId");
    DebugMode GRepNodeIdTextShowFaceInFine(L"GRepNodeIdTextShowFaceInFine", L"显示GRepBody中Face GRepNodeId", DebugModeGroup::Module, L"", L"2020-12-24",
                                           L"显示GRepBody中Face GRepNodeId");
    // Works the other way round from its name: while it is on, no end faces are hidden.
    DebugMode SimplifyConnectedFace(L"SimplifyConnectedFace", L"关闭简化连接的Body端面", DebugModeGroup::Module, L"", L"2021-08-11", L"简化连接的Body端面");
}
