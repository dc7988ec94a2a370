// The consistency check that developers can hook onto the end of every transaction.
#pragma once

#include <functional>

namespace tavo
{
    class CheckUtils
    {
    public:
        static void CheckDocumentConsistencyByDebugControl();
        static void SetCheck(std::function<void()> check); // called from now on; an empty one ends it
    };
} // namespace tavo
