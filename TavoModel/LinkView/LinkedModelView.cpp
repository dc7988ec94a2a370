/*
 * Finds the view through which an element's own document is shown in a given view. It walks the
 * link view wrappers in the view's document and follows each one's proxy to the linked view.
 */
#include "TavoModel/LinkView/LinkedModelView.h"

#include "TavoModelInterface/IMepLinkViewWrapper.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;

namespace tavo
{
    const IModelView* GetLinkedModelView(const IElement* element, const IModelView* view)
    {
        if (!element)
            return Warn(L"pElement为空");
        if (!view)
            return Warn(L"pMainModelView为空");
        const IDocument* const pLinkedDoc = element->GetDocument();
        // Documents are compared by address. The given view is also the answer when either side
        // has no document.
        if (!pLinkedDoc || !view->GetDocument() || pLinkedDoc == view->GetDocument())
            return view;
        for (const IElement* const wrapperElement : view->GetDocument()->GetElementsByCategory(TavoCategoryUniIdentities::BICU_LINK_VIEW_WRAPPER))
        {
            const IMepLinkViewWrapper* const wrapper = TavoAndZundElementConverter::ToLinkViewWrapper(wrapperElement);
            const ILinkModelViewProxy* const proxy = wrapper ? wrapper->GetLinkModelViewProxy() : nullptr;
            // Wrappers that belong to other host views are passed over here.
            if (!proxy || proxy->IsInvalid() || proxy->GetHostModelViewId() != view->GetElementId())
                continue;
            const IModelView* const linkedView = proxy->GetLinkedModelView();
            // One host view can have several wrappers, so the linked view must also belong to the
            // element's document; the first match wins.
            if (linkedView && linkedView->GetDocument() == pLinkedDoc)
                return linkedView;
        }
        return nullptr;
    }
} // namespace tavo
