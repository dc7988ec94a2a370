#pragma once

#include "ZundGraphics/GraphicsNodes.h"

namespace zund
{
    class IDocument;
}

namespace tavo
{
    class TavoGraphicsUtils
    {
    public:
        static void RemoveGraphicsStyleId(zund::IDocument* document, zund::IGraphicsElementShape* shape); // from the shape and all its nodes
    };
} // namespace tavo
