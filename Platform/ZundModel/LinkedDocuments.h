// Other documents shown in this one: the link, its type, and the elements and views that stand for those of the linked document.
#pragma once

#include "ZundModel/IGenericElement.h"

namespace zund
{
    class IModelView;

    class ILinkDocumentType : public IType
    {
        ZUND_PERSISTED(zund::ILinkDocumentType, zund::IType, "1E7A94C0-B5D2-4F86-93EB-7C0D6A2F8530")
        ZUND_PROPERTY(std::wstring, DatasetId)

    public:
        static ILinkDocumentType* Create(IDocument* document, const std::wstring& datasetId); // null without an id
        virtual std::wstring GetDatasetId() const { return m_DatasetId; }
    };

    class ILinkDocumentElement : public IElement
    {
        ZUND_PERSISTED(zund::ILinkDocumentElement, zund::IElement, "C95B20E7-3F6D-48A1-8C74-E1A9D0F5B631")
        ZUND_PROPERTY(zund::Matrix4d, LinkTransform)

    public:
        static ILinkDocumentElement* Create(IDocument* document, const ILinkDocumentType* type, IDocument* linkedDocument);
        virtual std::vector<zund::ElementId> GetProxyElementIds() const;
        virtual IDocument* GetLinkedDocument() const; // null while it is not open
        void SetLinkedDocument(const IDocument* document);
        virtual Matrix4d GetLinkTransform() const { return m_LinkTransform; } // where the linked document stands in this one
        void SetLinkTransform(const Matrix4d& matrix);

    private:
        RuntimeId m_LinkedRuntimeId = -1;
    };

    // Stands for one element of a linked document, and is deleted with the link.
    class ILinkElementProxy : public IElement
    {
        ZUND_PERSISTED(zund::ILinkElementProxy, zund::IElement, "7A06D3F8-E29C-4B51-A5B7-40F8C1E6D932")
        ZUND_PROPERTY(ElementId, LinkDocumentElementId)
        ZUND_PROPERTY(ElementId, LinkedElementId)

    public:
        static ILinkElementProxy* Create(const ILinkDocumentElement* link, const zund::ElementId& linkedElementId); // of the linked element's category
        virtual zund::ElementId GetLinkedElementId() const { return m_LinkedElementId; }
        virtual const ILinkDocumentElement* GetLinkDocumentElement() const;
        void ReportParents(IElementParentReporter& reporter) const override;
    };

    // Shows one view of a linked document in one view of this one.
    class ILinkModelViewProxy : public IElement
    {
        ZUND_PERSISTED(zund::ILinkModelViewProxy, zund::IElement, "28F5B1C4-06EA-4D93-B7D0-9C3E5A7F1033")
        ZUND_PROPERTY(ElementId, LinkDocumentElementId)
        ZUND_PROPERTY(ElementId, HostModelViewId)
        ZUND_PROPERTY(ElementId, LinkedModelViewId)
        ZUND_PROPERTY(bool, IsInvalid, false)

    public:
        static ILinkModelViewProxy* Create(IDocument* document, const ILinkDocumentElement* link, const zund::ElementId& hostModelViewId,
                                           const zund::ElementId& linkedModelViewId);
        virtual zund::ElementId GetHostModelViewId() const { return m_HostModelViewId; }
        virtual IModelView* GetLinkedModelView() const;
        virtual ILinkDocumentElement* GetLinkDocumentElement() const;
        virtual bool IsInvalid() const { return m_IsInvalid; } // passed over
        void SetIsInvalid(bool isInvalid);
        virtual void SetSwitch1(bool) {}
        virtual void SetSwitch2(bool) {}
        virtual void SetSwitch3(bool) {}
        void ReportParents(IElementParentReporter& reporter) const override;
    };
} // namespace zund
