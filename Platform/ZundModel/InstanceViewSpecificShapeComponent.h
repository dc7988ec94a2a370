// The look that families give their instances in single views.
#pragma once

#include "ZundDatabase/NdbClassSchema.h"
#include "ZundModel/ElementComponents.h"

namespace zund
{
    class InstanceViewSpecificShapeComponent : public NdbObjectSchematic, public IElementViewSpecificShapeComponent
    {
        ZUND_PERSISTED(zund::InstanceViewSpecificShapeComponent, zund::NdbObjectSchematic, "91A7C3E5-D02B-4F64-8EB9-3D6F5A0C1750",
                       zund::IElementViewSpecificShapeComponent)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)

    public:
        // The family's own graphics for the view, where the instance stands; null when the family has none.
        virtual bool UpdateModelViewGrepWithViewRangeIndependentGrep(const IModelView* view, OwnerPtr<IGraphicsElementShape>& shape);

        bool SetOwnerElement(IElement* element) override;
        const IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        IElement* GetOwnerElement() override { return m_pOwnerElement; }
        bool IsVisibleInModelView(const IModelView*) const override { return true; }
        OwnerPtr<IGraphicsElementShape> CreateViewSpecificElementShape(const IModelView* view) const override;
        bool QueryAfterCreateShape() const override { return true; }
        void LastHostOperation() override {}
    };

    class ElementViewSpecificShapeComponentUtils
    {
    public:
        static OwnerPtr<IElementViewSpecificShapeComponent> CreateInstanceViewSpecificShapeComponent();
    };
} // namespace zund
