/*
 * Wraps a product object or a type name in a new element and hands it to the document, which owns
 * it from then on. The helpers for elements in general report the type and the plane as parents,
 * and gather calculators from the external data that an element carries.
 */
#include "ZundModel/IGenericElement.h"

ZUND_REGISTER_CLASS(zund::IGenericElement)
ZUND_REGISTER_CLASS(zund::IType)
ZUND_REGISTER_CLASS(zund::IGenericType)

namespace zund
{
    const UniIdentity& IGenericElement::GetImplementationUid()
    {
        // Derived from the name at compile time, so the uid is the same in every run, and another
        // string would give another uid.
        static constexpr UniIdentity uid(GuidUtils::FromName("zund::IGenericElement"));
        return uid;
    }

    // Forwards with a default category, for callers that have none to give.
    IGenericElement* IGenericElement::Create(IDocument* document, OwnerPtr<IExternalObject> object, const Guid& classGuid, ElementCreationOptions options,
                                             const Guid& lastGuid, bool lastFlag)
    {
        return Create(document, std::move(object), classGuid, UniIdentity(), options, lastGuid, lastFlag);
    }

    IGenericElement* IGenericElement::Create(IDocument* document, OwnerPtr<IExternalObject> object, const Guid&, const UniIdentity& category,
                                             ElementCreationOptions options, const Guid&, bool)
    {
        // Tested before anything is built, so a refused call leaves the document as it was.
        if (!document || !object)
            return nullptr;
        auto element = std::make_unique<IGenericElement>();
        // The object is in place before AddElement, so GetAttachedObject already finds it while
        // the element is being added.
        element->m_ExternalObject = std::move(object);
        element->m_BasicInformation.SetCategoryUid(category);
        return static_cast<IGenericElement*>(document->AddElement(std::move(element), options));
    }

    IGenericType* IGenericType::Create(IDocument* document, const std::wstring& name)
    {
        if (!document)
            return nullptr;
        auto type = std::make_unique<IGenericType>();
        type->m_BasicInformation.SetName(name);
        return static_cast<IGenericType*>(document->AddElement(std::move(type), OrdinaryElement));
    }

    bool ElementUtils::MakeElementUnique(IElement* element, const UniIdentity& identity)
    {
        // A null element, or one that is in no document, gives false.
        IDocument* const document = element ? element->GetDocument() : nullptr;
        return document && document->MakeElementUnique(*element, identity);
    }

    void ElementUtils::ReportParents(const IElement* element, IElementParentReporter& reporter)
    {
        if (!element)
            return;
        const IElementBasicInformation* const information = element->GetBasicInformation();
        if (information && information->GetTypeId().IsValid())
            reporter.ReportStrong(information->GetTypeId());
        // The link is weak because an element stays where it stood when its plane is deleted,
        // using the frame that its position has kept.
        const ElementId planeId = IElementPosition::GetAssociatedPlaneId(element);
        if (planeId.IsValid())
            reporter.ReportWeak(planeId);
    }

    void ElementUtils::GetCalculators(const IElement* element, ICalculatorCollection* calculators)
    {
        const IExternalDataComponent* const container = element ? element->GetExternalDataComponent() : nullptr;
        if (!container || !calculators)
            return;
        // Entries can be empty, so each one is tested.
        for (const OwnerPtr<IExternalData>& data : container->GetAllExternalData())
            if (data)
                data->GetCalculators(calculators);
    }
} // namespace zund
