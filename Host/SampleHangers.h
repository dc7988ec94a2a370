// What carries the sample building's pipes, and where one goes through a wall.
#pragma once

#include "ZundModel/IDocument.h"

namespace host
{
    // Hangers along the one pipe, a metre apart, and a sleeve around the middle of the other.
    bool AddHangersAndSleeve(zund::IDocument& document, const zund::ElementId& levelId, const zund::ElementId& hungId, const zund::ElementId& sleevedId);
} // namespace host
