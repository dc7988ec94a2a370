#include "ZundModel/LinkedDocuments.h"

#include "ZundModel/Categories.h"
#include "ZundModel/IModelView.h"

ZUND_REGISTER_CLASS(zund::ILinkDocumentType)
ZUND_REGISTER_CLASS(zund::ILinkDocumentElement)
ZUND_REGISTER_CLASS(zund::ILinkElementProxy)
ZUND_REGISTER_CLASS(zund::ILinkModelViewProxy)

namespace zund
{
    namespace
    {
        template <class T>
        T* Find(const IDocument* document, const ElementId& id)
        {
            return document ? ObjectCast<T>(document->GetElement(id)) : nullptr;
        }
    } // namespace

    ILinkDocumentType* ILinkDocumentType::Create(IDocument* document, const std::wstring& datasetId)
    {
        if (!document || datasetId.empty())
            return nullptr;
        auto created = std::make_unique<ILinkDocumentType>();
        created->m_DatasetId = datasetId;
        return ObjectCast<ILinkDocumentType>(document->AddElement(std::move(created), OrdinaryElement));
    }

    ILinkDocumentElement* ILinkDocumentElement::Create(IDocument* document, const ILinkDocumentType* type, IDocument* linkedDocument)
    {
        if (!document)
            return nullptr;
        auto* const link = ObjectCast<ILinkDocumentElement>(document->AddElement(std::make_unique<ILinkDocumentElement>(), OrdinaryElement));
        link->GetBasicInformation()->SetCategoryUid(BuiltInCategoryUniIdentities::BICU_LINK_DOCUMENT_ELEMENT);
        if (type)
            link->GetBasicInformation()->SetTypeId(type->GetElementId());
        link->SetLinkedDocument(linkedDocument);
        return link;
    }

    std::vector<ElementId> ILinkDocumentElement::GetProxyElementIds() const
    {
        std::vector<zund::ElementId> ids;
        if (GetDocument())
            for (const zund::ElementId& id : GetDocument()->GetRelatedElementIds(GetElementId()))
                if (Find<ILinkElementProxy>(GetDocument(), id))
                    ids.push_back(id);
        return ids;
    }

    IDocument* ILinkDocumentElement::GetLinkedDocument() const
    {
        if (IDocumentManager* const manager = IDocumentManager::Get())
            for (IDocument* const document : manager->GetDocuments())
                if (document->GetRuntimeId() == m_LinkedRuntimeId)
                    return document;
        return nullptr;
    }

    void ILinkDocumentElement::SetLinkedDocument(const IDocument* document)
    {
        m_LinkedRuntimeId = document ? document->GetRuntimeId() : -1;
    }

    void ILinkDocumentElement::SetLinkTransform(const Matrix4d& matrix)
    {
        AnnounceChange();
        m_LinkTransform = matrix;
    }

    ILinkElementProxy* ILinkElementProxy::Create(const ILinkDocumentElement* link, const zund::ElementId& linkedElementId)
    {
        if (!link || !link->GetDocument())
            return nullptr;
        auto created = std::make_unique<ILinkElementProxy>();
        created->m_LinkDocumentElementId = link->GetElementId();
        created->m_LinkedElementId = linkedElementId;
        auto* const proxy = ObjectCast<ILinkElementProxy>(link->GetDocument()->AddElement(std::move(created), OrdinaryElement));
        if (const IElement* const linked = Find<IElement>(link->GetLinkedDocument(), linkedElementId))
            proxy->GetBasicInformation()->SetCategoryUid(linked->GetBasicInformation()->GetCategoryUid());
        return proxy;
    }

    const ILinkDocumentElement* ILinkElementProxy::GetLinkDocumentElement() const
    {
        return Find<ILinkDocumentElement>(GetDocument(), m_LinkDocumentElementId);
    }

    void ILinkElementProxy::ReportParents(IElementParentReporter& reporter) const
    {
        IElement::ReportParents(reporter);
        reporter.ReportStrong(m_LinkDocumentElementId);
    }

    ILinkModelViewProxy* ILinkModelViewProxy::Create(IDocument* document, const ILinkDocumentElement* link, const zund::ElementId& hostModelViewId,
                                                     const zund::ElementId& linkedModelViewId)
    {
        if (!document)
            return nullptr;
        auto created = std::make_unique<ILinkModelViewProxy>();
        created->m_LinkDocumentElementId = link ? link->GetElementId() : zund::ElementId();
        created->m_HostModelViewId = hostModelViewId;
        created->m_LinkedModelViewId = linkedModelViewId;
        return ObjectCast<ILinkModelViewProxy>(document->AddElement(std::move(created), OrdinaryElement));
    }

    IModelView* ILinkModelViewProxy::GetLinkedModelView() const
    {
        const ILinkDocumentElement* const link = GetLinkDocumentElement();
        return link ? Find<IModelView>(link->GetLinkedDocument(), m_LinkedModelViewId) : nullptr;
    }

    ILinkDocumentElement* ILinkModelViewProxy::GetLinkDocumentElement() const
    {
        return Find<ILinkDocumentElement>(GetDocument(), m_LinkDocumentElementId);
    }

    void ILinkModelViewProxy::SetIsInvalid(bool isInvalid)
    {
        AnnounceChange();
        m_IsInvalid = isInvalid;
    }

    void ILinkModelViewProxy::ReportParents(IElementParentReporter& reporter) const
    {
        IElement::ReportParents(reporter);
        for (const zund::ElementId& id : {m_LinkDocumentElementId, m_HostModelViewId})
            if (id.IsValid())
                reporter.ReportStrong(id);
    }
} // namespace zund
