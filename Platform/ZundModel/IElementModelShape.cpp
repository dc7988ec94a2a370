#include "ZundModel/IElementModelShape.h"

#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IDocument.h"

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
        AnnounceChange();
        m_Shape = shape;
        Mark(GetGraphicsShapeRdId());
        if (IDocument* const document = GetDocumentOfElement())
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
