// What the user has open: a document, a view of it, and the canvas on which the view is drawn.
#pragma once

#include "ZundModel/IModelView.h"

namespace zund
{
    class ICanvas;

    class IUiDocument : public IObject
    {
        ZUND_OBJECT(zund::IUiDocument, IObject)
        static OwnerPtr<IUiDocument> Create(IDocument* document);
        virtual IDocument* GetDocument() const { return m_pDocument; }

    private:
        IDocument* m_pDocument = nullptr;
    };

    class IUiView : public IObject
    {
        ZUND_OBJECT(zund::IUiView, IObject)
        static OwnerPtr<IUiView> Create(IUiDocument* document, IModelView* view, std::shared_ptr<ICanvas> canvas); // each may be null
        virtual IUiDocument* GetUiDocument() const { return m_Document.Get(); }
        virtual IModelView* GetModelView() const { return m_View.Get(); }
        virtual ICanvas* GetCanvas() const { return m_Canvas.get(); }

    private:
        WeakReference<IUiDocument> m_Document;
        WeakReference<IModelView> m_View;
        std::shared_ptr<ICanvas> m_Canvas;
    };

    class IUiDocumentViewManager
    {
    public:
        static IUiDocumentViewManager* Get();
        IUiView* GetCurrentUiView() { return m_CurrentView.Get(); } // null until one is set, and after it is closed
        void SetCurrentUiView(IUiView* view) { m_CurrentView = view; }

    private:
        WeakReference<IUiView> m_CurrentView;
    };
} // namespace zund
