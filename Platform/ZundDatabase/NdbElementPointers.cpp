// All that the database knows of elements: finding the one that holds an object, and storing pointers to them.
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/IDocument.h"

namespace zund
{
    // Looks first for an element pointer in the object itself, at the offset that its schema
    // gives, then for the element it was bound to.
    NdbObject* NdbObject::GetTopOwnerObject() const
    {
        const NdbClassSchema* const schema = GetClassSchema();
        // Offset 0 stands for a class without such a field. A null pointer at the offset falls
        // through to the proxy as well.
        if (const size_t offset = schema ? schema->GetElementOffset() : 0)
            if (IElement* const element = *reinterpret_cast<IElement* const*>(reinterpret_cast<const char*>(this) + offset))
                return element;
        return m_pElement ? static_cast<IElement*>(m_pElement->Get()) : nullptr;
    }

    // m_pElement holds one reference to the proxy, given back when another element or null takes
    // its place.
    void NdbObject::BindToElement(const IElement* element)
    {
        // Binding to the same element again leaves the reference count alone.
        if (element && m_pElement && m_pElement->Get() == element)
            return;
        if (m_pElement)
            m_pElement->UnRef();
        m_pElement = element ? element->GetOrCreateProxy() : nullptr;
        if (m_pElement)
            m_pElement->Ref();
    }

    void NdbDataChangeUtils::AnnounceToElement(const NdbObject& object)
    {
        if (auto* const element = ObjectCast<IElement>(object.GetTopOwnerObject()))
            element->AnnounceChange();
    }

    NdbValue NdbField<ElementId>::Save(const ElementId& field)
    {
        return NdbValue((DocUtil::IsTransientElementId(field) ? ElementId() : field).GetValue());
    }

    NdbValue NdbField<IElement*>::Save(IElement* const& field)
    {
        return field ? NdbValue(field->GetElementId().GetValue()) : NdbValue();
    }

    // A null value is accepted and gives a null pointer; a value that is no id fails before field
    // is touched.
    bool NdbField<IElement*>::Load(IElement*& field, const NdbValue& value)
    {
        ElementId id;
        if (!value.IsNull() && !NdbField<ElementId>::Load(id, value))
            return false;
        NdbElementResolver* const resolver = NdbElementResolver::Current();
        // Without a resolver even a valid id gives null, and the load still succeeds.
        field = id.IsValid() && resolver ? resolver->GetElement(id) : nullptr;
        return true;
    }
} // namespace zund
