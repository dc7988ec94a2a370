/*
 * Clears the graphics style id from a shape and the nodes below it, writing only to those nodes
 * that hold a valid one.
 */
#include "TavoModelInterface/TavoGraphicsUtils.h"

#include "TavoModelInterface/TavoGraphicsNodeUtils.h"

using namespace zund;

namespace tavo
{
    void TavoGraphicsUtils::RemoveGraphicsStyleId(IDocument*, IGraphicsElementShape* shape)
    {
        TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(shape, [](IGraphicsNode* node) {
            if (node->GetGraphicsStyleId().IsValid())
                node->SetGraphicsStyleId(ElementId());
        });
    }
} // namespace tavo
