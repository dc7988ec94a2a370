// Graphics of elements that draw shared shapes through references.
#pragma once

#include "ZundGraphics/GraphicsNodes.h"

namespace tavo
{
    class IMepFitting;

    class MepGrepUtils
    {
    public:
        static zund::OwnerPtr<zund::IGraphicsNodeGroup> GetTransformedTargetElementGGroup(const zund::IDocument* document,
                                                                                          const zund::IGraphicsElementShapeReference* reference);
        // A copy of the element's graphics that holds what the references draw; null without graphics.
        static zund::OwnerPtr<zund::IGraphicsElementShape> CloneGRepReferenceWithGRep(const zund::IElement* element);
        static bool ReplaceGRepReferenceWithGRep(const zund::IDocument* document, zund::OwnerPtr<zund::IGraphicsElementShape>& shape);
        static const zund::IGraphicsElementShapeReference* GetGRepReference(const zund::IGraphicsElementShape* shape); // the first, or null
        static bool IsGRepIncludeText(const zund::IElement* element);
        // Puts bodies into the shape that wrap those of the fitting, thicker all round.
        static void CreateMepFittingInsulationModelGrep(zund::IGraphicsElementShape* shape, IMepFitting* fitting, const double& thickness);
    };
} // namespace tavo
