/*
 * Answers common questions about a product object by passing them to the element that carries it.
 * Nearly everything starts from the virtual GetElement, whose base version returns null, so each
 * answer has a fallback: an empty id, name or pointer, or false. Type data is found in the
 * external data of the type element, under a key that depends on the kind.
 */
#include "TavoModelInterface/IMepElement.h"

#include "TavoModelInterface/TavoKeys.h"

using namespace zund;

namespace tavo
{
    // Matches this class alone; null or another class type gives null. A const method hands out a
    // changeable pointer here, so keeping const is up to the caller.
    void* IMepObject::QueryObject(const char* classType) const
    {
        return classType && classType == ClassType() ? const_cast<IMepObject*>(this) : nullptr;
    }

    bool IMepElement::SetName(const std::wstring& name)
    {
        IElement* const element = GetElement();
        return element && element->GetBasicInformation()->SetName(name);
    }

    std::wstring IMepElement::GetName() const
    {
        const IElement* const element = GetElement();
        return element ? element->GetBasicInformation()->GetName() : std::wstring();
    }

    // Decided from the id alone. Without an element, it is the empty id that is tested.
    bool IMepElement::IsTransient() const
    {
        return DocUtil::IsTransientElementId(GetElementId());
    }

    ElementId IMepElement::GetElementId() const
    {
        const IElement* const element = GetElement();
        return element ? element->GetElementId() : ElementId();
    }

    IDocument* IMepElement::GetDocument() const
    {
        const IElement* const element = GetElement();
        return element ? element->GetDocument() : nullptr;
    }

    UniIdentity IMepElement::GetCategoryUid() const
    {
        const IElement* const element = GetElement();
        return element ? element->GetBasicInformation()->GetCategoryUid() : UniIdentity();
    }

    IGraphicsElementShape* IMepElement::GetGraphicsElementShape() const
    {
        const IElement* const element = GetElement();
        const IElementModelShape* const shape = element ? element->GetElementModelShape() : nullptr;
        // The const_cast is needed because the shape was reached through a const element.
        return shape ? const_cast<IGraphicsElementShape*>(shape->GetGraphicsElementShape()) : nullptr;
    }

    void IMepElement::Regenerate()
    {
        const IDocument* const document = GetDocument();
        // A missing element needs no check of its own, since GetDocument is then null and nothing
        // is regenerated.
        if (IRegenerator* const regenerator = document ? document->GetRegenerator() : nullptr)
            regenerator->RegenerateElement(GetElementId());
    }

    ElementId IMepGenericElement::GetTypeId() const
    {
        const IElement* const element = GetElement();
        return element ? element->GetBasicInformation()->GetTypeId() : ElementId();
    }

    // The result comes from reading the id back, so asking for the type already set also counts as
    // success.
    bool IMepGenericElement::SetTypeId(ElementId id)
    {
        IElement* const element = GetElement();
        if (!element)
            return false;
        element->GetBasicInformation()->SetTypeId(id);
        return element->GetBasicInformation()->GetTypeId() == id; // not every type can be had
    }

    // Returns an invalid parameter object for every id, so that kinds without native parameters
    // need not override it.
    OwnerPtr<IParameter> MepExternalData::GetNativeParameter(int) const
    {
        return IParameter::CreateInvalidParameter();
    }

    IInstance* IMepInstance::GetInstance() const
    {
        return const_cast<IInstance*>(ObjectCast<IInstance>(GetElement()));
    }

    // Basic information yields the type element directly, without the lookup by id that curves
    // use. The key differs too: data stored under the curve types' key is not found here.
    IMepInstanceType* IMepInstance::GetMepInstanceType() const
    {
        const IElement* const element = GetElement();
        IElement* const type = element ? element->GetBasicInformation()->GetTypeElement() : nullptr;
        return type ? ObjectCast<IMepInstanceType>(type->GetExternalDataComponent()->GetExternalData(TavoExternalDataKey::MepInstanceType)) : nullptr;
    }
} // namespace tavo
