// Styles for what is drawn for a moment only, like grips: one of each look in a document, neither stored nor undone.
#pragma once

#include "ZundFoundation/Color.h"
#include "ZundModel/IDocument.h"

namespace tavo
{
    zund::ElementId GetTransientStyleId(zund::IDocument* document, const zund::Color& color, double number = 1); // made when it is first asked for
}
