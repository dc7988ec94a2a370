// The consistency check at the end of every transaction.
#pragma once

namespace tavo
{
    class CheckUtils
    {
    public:
        // While the platform's switch "CheckDocumentConsistency" is on: warns of each id that an element of an open document names and
        // that no element there has.
        static void CheckDocumentConsistencyByDebugControl();
    };
} // namespace tavo
