/*
 * Places a neighbouring document in another as a link, moved but not turned, and pairs plan views
 * of the two by name so that the neighbour shows in them. A second function gives link elements
 * that a document already has their neighbour again.
 */
#include "Host/LinkedBuilding.h"

#include "TavoModelInterface/IMepLinkViewWrapper.h"
#include "ZundModel/Categories.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;

namespace host
{
    bool LinkBuilding(IDocument& document, const IDocument& neighbour, const Vector3d& place)
    {
        ILinkDocumentElement* const link =
            ILinkDocumentElement::Create(&document, ILinkDocumentType::Create(&document, L"neighbour"), const_cast<IDocument*>(&neighbour));
        link->SetLinkTransform(Matrix4d::MakeTranslate(place));
        bool isShown = false;
        for (const IModelView* const view : IModelView::GetAllModelViews(&document))
            for (const IModelView* const linkedView : IModelView::GetAllModelViews(&neighbour))
                if (view->GetViewType() == IModelView::PlanViewType && view->GetBasicInformation()->GetName() == linkedView->GetBasicInformation()->GetName())
                {
                    const ILinkModelViewProxy* const proxy = ILinkModelViewProxy::Create(&document, link, view->GetElementId(), linkedView->GetElementId());
                    // The wrapper takes the proxy's id, so the proxy has to be created first.
                    isShown = tavo::IMepLinkViewWrapper::Create({&document, proxy->GetElementId(), link->GetElementId(), view->GetElementId()}) != nullptr;
                }
        return isShown;
    }

    void FindLinkedBuilding(IDocument& document, const IDocument& neighbour)
    {
        // All links in the document get the same neighbour, so this suits documents that link to
        // one building only.
        for (IElement* const element : document.GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_LINK_DOCUMENT_ELEMENT))
            if (auto* const link = ObjectCast<ILinkDocumentElement>(element))
                link->SetLinkedDocument(&neighbour);
    }
} // namespace host
