/*
 * Turns finished solids into the picture of a gizmo element. DrawSolids gathers them in a new
 * shape, puts the colour into a graphics style and then swaps the shape in; SetEdgeState prepares
 * the edges beforehand. The style is looked up through the shape shown so far, so it must be found
 * before that shape is replaced.
 */
#include "TavoModel/3DMepCurve/GizmoObject.h"

#include "ZundGraphics/GraphicsStyle.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // The one that the element is drawn with already, or a new one that is deleted together with it.
        IGraphicsStyle* GetOrCreateStyle(const IElement& element)
        {
            IDocument* const pDoc = element.GetDocument();
            const IGraphicsElementShape* const shape = element.GetElementModelShape()->GetGraphicsElementShape();
            if (auto* const style = shape ? ObjectCast<IGraphicsStyle>(pDoc->GetElement(shape->GetGraphicsStyleId())) : nullptr)
                return style;
            // The style is made transient or ordinary to match the element it serves.
            IGraphicsStyle* const style = IGraphicsStyle::Create(pDoc, element.IsTransient() ? TransientElement : OrdinaryElement);
            if (style)
                style->GetBasicInformation()->SetTypeId(element.GetElementId()); // elements go with their type
            return style;
        }
    } // namespace

    void GizmoGraphics::SetEdgeState(IGraphicsBRepEdge& edge, int32_t displayState)
    {
        edge.SetIsSnappable(false);
        edge.SetIsEdgeSnappable(true);
        edge.SetDisplayState(displayState);
    }

    // Takes the solids over. An empty list is drawn too and leaves the element without solids,
    // while an early return leaves the former picture in place.
    void GizmoGraphics::DrawSolids(IElement* element, std::vector<OwnerPtr<IGraphicsBRepBody>> solids, const Color& color)
    {
        if (!element)
            return void(Warn(L"pElement为空"));
        if (!element->GetDocument())
            return void(Warn(L"pDoc为空"));
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        shape->SetElementId(element->GetElementId());
        shape->SetIsEdgeSnappable(true);
        for (OwnerPtr<IGraphicsBRepBody>& solid : solids)
            shape->AddChild(std::move(solid));
        IGraphicsStyle* const pGraphicsStyle = GetOrCreateStyle(*element);
        if (!pGraphicsStyle)
            return void(Warn(L"pGraphicsStyle为空"));
        // The colour belongs to the style, not to the solids, so elements sharing one style would
        // change colour together.
        const OwnerPtr<IGraphicsStyleData> data = pGraphicsStyle->GetGraphicsStyleData();
        pGraphicsStyle->SetGraphicsStyleData(data->SetColor(color));
        shape->SetGraphicsStyleId(pGraphicsStyle->GetElementId());
        element->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
    }
} // namespace tavo
