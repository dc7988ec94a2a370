#include "IndependentTag/IIndependentTag.h"

ZUND_REGISTER_CLASS(tag::IIndependentTag)

namespace tag
{
    IIndependentTag* IIndependentTag::Create(zund::IDocument* document, const zund::ElementId& target)
    {
        auto object = std::make_unique<IIndependentTag>();
        IIndependentTag* const created = object.get();
        created->m_TargetElementId = target;
        return zund::IGenericElement::Create(document, std::move(object), GetClassId().GetGuid(), zund::OrdinaryElement) ? created : nullptr;
    }

    IIndependentTag* IndependentTagElementConverter::ToIndependentTag(zund::IElement* element)
    {
        auto* const genericElement = zund::ObjectCast<zund::IGenericElement>(element);
        return genericElement ? zund::ObjectCast<IIndependentTag>(genericElement->GetExternalObject()) : nullptr;
    }
} // namespace tag
