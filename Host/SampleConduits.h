// The conduits of the sample building: up from the board of a storey, and under its ceiling into both rooms.
#pragma once

#include "ZundFoundation/Identity.h"

namespace zund
{
    class IDocument;
}

namespace host
{
    bool DrawConduits(zund::IDocument& document, const zund::ElementId& levelId);
} // namespace host
