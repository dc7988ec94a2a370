/*
 * Finds elements, types, families and product objects in a document, and tells the main document
 * from linked ones. The queries by category rest on two templates: GetElementsOfKind keeps what
 * can be cast to a kind, and GetElementsExcept takes the whole category from it and removes the
 * kinds that aren't wanted. A null document gives these an empty list.
 */
#include "TavoModelInterface/TavoDocumentUtils.h"

#include "ZundModel/Categories.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Kind may be IElement itself, as GetElementsExcept has it; then nothing of the category
        // is filtered out.
        template <class Kind>
        std::vector<Kind*> GetElementsOfKind(const IDocument* document, const UniIdentity& category)
        {
            std::vector<Kind*> found;
            if (document)
                for (IElement* const element : document->GetElementsByCategory(category))
                    if (Kind* const object = ObjectCast<Kind>(element))
                        found.push_back(object);
            return found;
        }

        template <class... Kinds>
        std::vector<IElement*> GetElementsExcept(const IDocument* document, const UniIdentity& category)
        {
            std::vector<IElement*> elements = GetElementsOfKind<IElement>(document, category);
            // The fold tries the kinds one after the other, and a single match removes the
            // element: with IFamily and IType given, a type goes although it is no family.
            std::erase_if(elements, [](const IElement* element) { return (ObjectCast<Kinds>(element) || ...); });
            return elements;
        }
    } // namespace

    IElement* TavoDocumentUtils::GetRawElement(IDocument* document, const ElementId& id)
    {
        return document ? document->GetElement(id) : nullptr;
    }

    const IElement* TavoDocumentUtils::GetRawElement(const IDocument* document, const ElementId& id)
    {
        return document ? document->GetElement(id) : nullptr;
    }

    const IMepGenericElement* TavoDocumentUtils::GetUniqueMepGenericElementByClassId(const IDocument* document, const UniIdentity& classId)
    {
        if (!document)
            return Warn(L"pDocument为空");
        // An element that isn't a generic one, or whose external object is of another kind, gives
        // null just like a missing one.
        const IGenericElement* const element = ObjectCast<const IGenericElement>(document->GetUniqueElement(classId));
        return element ? ObjectCast<IMepGenericElement>(element->GetExternalObject()) : nullptr;
    }

    IMepGenericElement* TavoDocumentUtils::GetUniqueMepGenericElementByClassId(IDocument* document, const UniIdentity& classId)
    {
        // The cast to a const document selects the other overload; without it this function would
        // call itself without end. Taking the const away again is sound because the caller's own
        // document isn't const.
        return const_cast<IMepGenericElement*>(GetUniqueMepGenericElementByClassId(static_cast<const IDocument*>(document), classId));
    }

    std::vector<IElement*> TavoDocumentUtils::GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(const IDocument* document, const UniIdentity& category)
    {
        return GetElementsExcept<IFamily, IType, ILinkElementProxy>(document, category);
    }

    std::vector<IElement*> TavoDocumentUtils::GetElementsByCategoryExceptElementProxy(const IDocument* document, const UniIdentity& category)
    {
        return GetElementsExcept<ILinkElementProxy>(document, category);
    }

    std::vector<IType*> TavoDocumentUtils::GetTypesByCategory(const IDocument* document, const UniIdentity& category)
    {
        return GetElementsOfKind<IType>(document, category);
    }

    std::vector<IFamily*> TavoDocumentUtils::GetFamliesByCategory(const IDocument* document, const UniIdentity& category)
    {
        return GetElementsOfKind<IFamily>(document, category);
    }

    IDocument* TavoDocumentUtils::GetMainDocument()
    {
        // With several projects open, the first in the manager's order is taken. Null if there is
        // no manager or only linked and other documents are open.
        if (const IDocumentManager* const manager = IDocumentManager::Get())
            for (IDocument* const document : manager->GetDocuments())
                if (document->IsProjectDocument() && !document->IsLinkedDocument())
                    return document;
        return nullptr;
    }

    std::wstring TavoDocumentUtils::GetLinkDocumentDatasetId(const IDocument* main, const IDocument* linked)
    {
        // Must come before the search: a link whose own document is null would otherwise match a
        // null argument.
        if (!linked)
            return {};
        // The links are elements of the main document, but the dataset id is kept by the type of
        // the link. If that type is of another kind, the search goes on with the next link to the
        // same document. An empty string also stands for no link found.
        for (const ILinkDocumentElement* const link : GetElementsOfKind<ILinkDocumentElement>(main, BuiltInCategoryUniIdentities::BICU_LINK_DOCUMENT_ELEMENT))
            if (link->GetLinkedDocument() == linked)
                if (const ILinkDocumentType* const type = ObjectCast<ILinkDocumentType>(link->GetBasicInformation()->GetTypeElement()))
                    return type->GetDatasetId();
        return {};
    }
} // namespace tavo
