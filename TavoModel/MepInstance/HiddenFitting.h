// A fitting or a device that stands in the document for a while, unseen, to show what one of its type would be like.
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "ZundGraphics/GraphicsNodes.h"

namespace tavo
{
    class HiddenFitting
    {
    public:
        static zund::ElementId Create(zund::IDocument* document, const zund::ElementId& typeId); // invalid where it can't be made
        static zund::OwnerPtr<zund::IGraphicsNodeGroup> CopyGraphics(IMepInstance& fitting);     // what it shows with its present sizes
    };
} // namespace tavo
