// The cable trays of the sample building: a channel that turns to both sides, with a branch and a riser, and a ladder beside it.
#pragma once

#include "ZundFoundation/Identity.h"

namespace zund
{
    class IDocument;
}

namespace host
{
    bool DrawTrays(zund::IDocument& document, const zund::ElementId& levelId);
} // namespace host
