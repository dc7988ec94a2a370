// Rooms of the sample building: walls, and a separator that makes two spaces of what they enclose.
#pragma once

#include "ZundFoundation/Identity.h"

namespace zund
{
    class IDocument;
}

namespace host
{
    bool DrawRooms(zund::IDocument& document, const zund::ElementId& levelId);
} // namespace host
