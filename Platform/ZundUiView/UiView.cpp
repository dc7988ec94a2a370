#include "ZundUiView/UiView.h"

namespace zund
{
    OwnerPtr<IUiDocument> IUiDocument::Create(IDocument* document)
    {
        auto uiDocument = std::make_unique<IUiDocument>();
        uiDocument->m_pDocument = document;
        return uiDocument;
    }

    OwnerPtr<IUiView> IUiView::Create(IUiDocument* document, IModelView* view, std::shared_ptr<ICanvas> canvas)
    {
        auto uiView = std::make_unique<IUiView>();
        uiView->m_Document = document;
        uiView->m_View = view;
        uiView->m_Canvas = std::move(canvas);
        return uiView;
    }

    IUiDocumentViewManager* IUiDocumentViewManager::Get()
    {
        static auto* const manager = new IUiDocumentViewManager;
        return manager;
    }
} // namespace zund
