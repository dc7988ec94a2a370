// The consistency check at the end of every transaction.
#pragma once

namespace tavo
{
    class CheckUtils
    {
    public:
        static void CheckDocumentConsistencyByDebugControl(); // notes in the debug output that it was called
    };
} // namespace tavo
