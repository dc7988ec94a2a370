// What the host shows while a joined curve, fitting or device is dragged: an element that draws the network around it in black, as it
// would lie after the move. The document itself stays as it is.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/MepElement/ElementTransformation.h"
#include "ZundGraphics/GraphicsNodes.h"

namespace tavo
{
    class MepNetworkShadowTransformationComponent final : public ElementTransformation
    {
        ZUND_PERSISTED(tavo::MepNetworkShadowTransformationComponent, zund::NdbObjectSchematic, "41E63A7F - 1589 - 4C83 - 8E91 - 92F22847424E",
                       zund::IElementTransformationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"int64_t", ElementId, SourceElementId)
        ZUND_PROPERTY(zund::Vector3d, TotalMoveVector)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        // Null for wires, for what is joined to one, and for what is joined to nothing. The caller deletes it.
        static zund::IElement* CreateElementShadow(zund::IDocument* document, const zund::ElementId& sourceId);

        bool Translate(const zund::IElementMoveContext& context) override; // one step of the drag; the sum of all steps is shown
        bool Rotate(const zund::Vector3d&, const zund::Vector3d&, double) override { return false; }
        bool Transform(const zund::Matrix4d&) override { return false; }
        bool CanBeRotated(std::wstring* = nullptr) const override { return false; }
    };
} // namespace tavo
