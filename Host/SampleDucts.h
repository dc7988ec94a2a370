// The ventilation of the sample building: a rectangular run with a riser, a branch and a transition, in a system of its own.
#pragma once

#include "ZundFoundation/Identity.h"

namespace zund
{
    class IDocument;
}

namespace host
{
    bool DrawDucts(zund::IDocument& document, const zund::ElementId& levelId);
} // namespace host
