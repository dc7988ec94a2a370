/*
 * Replaces an element's model graphics and tells those who depend on them. Both ways of setting a
 * shape end in one path: the former state is kept for undo, the shape is swapped, its regeneration
 * datum is marked and the document raises its model-shape-change event. Without a document, the
 * first and the last of these steps fall away.
 */
#include "ZundModel/IElementModelShape.h"

#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/DocumentState.h"

ZUND_REGISTER_CLASS(zund::IElementModelShape)

namespace zund
{
    void IElementModelShape::SetGraphicsElementShape(OwnerPtr<IGraphicsElementShape> shape)
    {
        SharedGraphicsShape shared;
        shared.Set(std::move(shape), GetDocumentOfElement());
        ShareGraphicsElementShape(shared);
    }

    void IElementModelShape::ShareGraphicsElementShape(const SharedGraphicsShape& shape)
    {
        IDocument* const document = GetDocumentOfElement();
        // All is drawn anew while a document is upgraded, which nobody takes back: keeping the former elements would take longer than drawing.
        if (document)
            DocumentAccess::GetState(*document).OnChange(*GetElement(), DocumentAccess::GetState(*document).CanRefuse);
        // Only after OnChange, which has to meet the element with its former shape.
        m_Shape = shape;
        Mark(GetGraphicsShapeRdId());
        if (document)
            document->RaiseModelShapeChange(GetElement()->GetElementId());
    }

    OwnerPtr<IGraphicsElementShape> IElementModelShape::CloneGraphicsElementShape() const
    {
        return m_Shape.Clone();
    }

    RegenDataId IElementModelShape::GetGraphicsShapeRdId() const
    {
        static const int kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"GraphicsShape", L"IElementModelShape");
        return MakeRdId(kind);
    }
} // namespace zund
