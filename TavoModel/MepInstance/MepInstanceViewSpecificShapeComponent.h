// What fittings and devices look like in single views: transitions as lines, fittings at risers without their faces,
// symbols in the scale of the sheet.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "ZundModel/IElement.h"

namespace tavo
{
    class MepInstanceViewSpecificShapeComponent final : public zund::NdbObjectSchematic, public zund::IElementViewSpecificShapeComponent
    {
        ZUND_PERSISTED(tavo::MepInstanceViewSpecificShapeComponent, zund::NdbObjectSchematic, "7603BC04 - F8EE - 458F - BD68 - 392AFC3066C0",
                       zund::IElementViewSpecificShapeComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        bool IsVisibleInModelView(const zund::IModelView* view) const override;
        zund::OwnerPtr<zund::IGraphicsElementShape> CreateViewSpecificElementShape(const zund::IModelView* view) const override;
        bool QueryAfterCreateShape() const override { return true; }
        void LastHostOperation() override {}
    };
} // namespace tavo
