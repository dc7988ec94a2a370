#include "TavoCommonData/CheckUtils.h"

#include "ZundFoundation/Debug.h"

namespace tavo
{
    void CheckUtils::CheckDocumentConsistencyByDebugControl()
    {
        OutputDebugStringW(L"CheckDocumentConsistencyByDebugControl\n");
    }
} // namespace tavo
