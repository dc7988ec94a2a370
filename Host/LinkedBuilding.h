// A neighbouring building in a document of its own, shown in the plans of the main one.
#pragma once

#include "ZundModel/IDocument.h"

namespace host
{
    // Its plans are shown in those of the same name.
    bool LinkBuilding(zund::IDocument& document, const zund::IDocument& neighbour, const zund::Vector3d& place);
    void FindLinkedBuilding(zund::IDocument& document, const zund::IDocument& neighbour); // after opening
} // namespace host
