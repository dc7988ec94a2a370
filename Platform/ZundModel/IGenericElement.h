// Elements that carry one product object, types that carry product data, and what is common to handling elements.
#pragma once

#include "ZundModel/IDocument.h"

namespace zund
{
    class IGeometryRelationshipComponent : public INoElementIdDbObject
    {
        ZUND_OBJECT(zund::IGeometryRelationshipComponent, INoElementIdDbObject)
    };

    class IGenericElement : public IElement
    {
        ZUND_PERSISTED(zund::IGenericElement, zund::IElement, "726831BA-1085-413B-9C1B-D5046392C0A9")
        ZUND_PROPERTY(zund::OwnerPtr<zund::IExternalObject>, ExternalObject)

    public:
        static const UniIdentity& GetImplementationUid();
        // The object's SetOwnerElement has been called when it returns; null, the object destroyed, without document or object.
        static IGenericElement* Create(IDocument* document, OwnerPtr<IExternalObject> object, const Guid& classGuid, ElementCreationOptions options,
                                       const Guid& = GuidUtils::GetInvalid(), bool = false);
        static IGenericElement* Create(IDocument* document, OwnerPtr<IExternalObject> object, const Guid& classGuid, const UniIdentity& category,
                                       ElementCreationOptions options, const Guid& = GuidUtils::GetInvalid(), bool = false);

        virtual IExternalObject* GetExternalObject() { return m_ExternalObject.get(); }
        virtual const IExternalObject* GetExternalObject() const { return m_ExternalObject.get(); }
        void SetGeometryRelationshipComponent(OwnerPtr<IGeometryRelationshipComponent>) {}

    protected:
        IExternalObject* GetAttachedObject() const override { return m_ExternalObject.get(); }
    };

    // The type of other elements, found by the type id in their basic information.
    class IType : public IElement
    {
        ZUND_PERSISTED(zund::IType, zund::IElement, "4BEBFE9E-9563-4CEF-843E-B09BAB099BE3")
    };

    class IGenericType : public IType
    {
        ZUND_PERSISTED(zund::IGenericType, zund::IType, "0782D0A9-5679-46F2-AA4D-D7DEF5FA1334")

    public:
        static IGenericType* Create(IDocument* document, const std::wstring& name); // null without a document
    };

    class ElementUtils
    {
    public:
        static bool MakeElementUnique(IElement* element, const UniIdentity& identity); // false when there is one already
        static void ReportParents(const IElement* element, IElementParentReporter& reporter); // its type, strong; the plane of its position, weak
        static void UpdateForWeakParentDeletion(IElement*, const std::set<ElementId>&) {}
        static void GetCalculators(const IElement* element, ICalculatorCollection* calculators); // those of its external data
    };
}
