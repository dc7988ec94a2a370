// The platform's own switches, beside those of its modules.
#pragma once

#include "ZundFoundation/Debug.h"

namespace zund
{
    extern DebugMode CheckDocumentConsistency;
}
