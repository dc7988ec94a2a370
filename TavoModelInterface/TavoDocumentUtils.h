// Finding what belongs to the product in a document, and the documents themselves.
#pragma once

#include "TavoModelInterface/IMepElement.h"

namespace tavo
{
    class TavoDocumentUtils
    {
    public:
        static zund::IElement* GetRawElement(zund::IDocument* document, const zund::ElementId& id);
        static const zund::IElement* GetRawElement(const zund::IDocument* document, const zund::ElementId& id);
        // The object of the element that is unique in its document under the class id.
        static IMepGenericElement* GetUniqueMepGenericElementByClassId(zund::IDocument* document, const zund::UniIdentity& classId);
        static const IMepGenericElement* GetUniqueMepGenericElementByClassId(const zund::IDocument* document, const zund::UniIdentity& classId);

        // Of exactly this category, hidden ones included.
        static std::vector<zund::IElement*> GetElementsByCategoryExceptFamilyAndTypeAndElementProxy(const zund::IDocument* document,
                                                                                                    const zund::UniIdentity& category);
        static std::vector<zund::IElement*> GetElementsByCategoryExceptElementProxy(const zund::IDocument* document, const zund::UniIdentity& category);
        static std::vector<zund::IType*> GetTypesByCategory(const zund::IDocument* document, const zund::UniIdentity& category);
        static std::vector<zund::IFamily*> GetFamliesByCategory(const zund::IDocument* document, const zund::UniIdentity& category);

        static zund::IDocument* GetMainDocument(); // the open project that is not loaded as a link
        static std::wstring GetLinkDocumentDatasetId(const zund::IDocument* main, const zund::IDocument* linked);
    };
} // namespace tavo
