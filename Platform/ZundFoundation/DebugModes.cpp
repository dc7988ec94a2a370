/*
 * Defines the switch described as checking every open document when a transaction ends.
 */
#include "ZundFoundation/DebugModes.h"

namespace zund
{
    DebugMode CheckDocumentConsistency(L"CheckDocumentConsistency", L"检查文档一致性", DebugModeGroup::Module, L"", L"2020-02-19",
                                       L"开启此mode，每次事务结束时检查所有打开的文档。");
}
