#include "ZundModel/InstanceViewSpecificShapeComponent.h"

#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Family.h"

ZUND_REGISTER_CLASS(zund::InstanceViewSpecificShapeComponent)

namespace zund
{
    bool InstanceViewSpecificShapeComponent::UpdateModelViewGrepWithViewRangeIndependentGrep(const IModelView* view, OwnerPtr<IGraphicsElementShape>& shape)
    {
        shape = CreateViewSpecificElementShape(view);
        return shape != nullptr;
    }

    bool InstanceViewSpecificShapeComponent::SetOwnerElement(IElement* element)
    {
        m_pOwnerElement = element;
        return true;
    }

    OwnerPtr<IGraphicsElementShape> InstanceViewSpecificShapeComponent::CreateViewSpecificElementShape(const IModelView* view) const
    {
        const IInstance* const instance = ObjectCast<IInstance>(m_pOwnerElement);
        const IFamily* const family = instance ? instance->GetFamily() : nullptr;
        const FamilyDefinition* const definition = family ? FamilyLibrary::Find(family->GetPath()) : nullptr;
        if (!view || !definition || !definition->CreateViewShape)
            return nullptr;
        auto shape = definition->CreateViewShape(*instance, *view);
        if (shape)
            shape->Transform(instance->ComputeFamilyToWorldMatrix());
        return shape;
    }

    OwnerPtr<IElementViewSpecificShapeComponent> ElementViewSpecificShapeComponentUtils::CreateInstanceViewSpecificShapeComponent()
    {
        return std::make_unique<InstanceViewSpecificShapeComponent>();
    }
} // namespace zund
