// Questions about views, their graphics, and the kind of a document.
#pragma once

#include "ZundModel/IModelView.h"

namespace zund
{
    class IBody;
    class IGraphicsBRepBody;
} // namespace zund

namespace ruk
{
    class DrelModelViewUtil
    {
    public:
        static bool IsPlanOrCeilingView(const zund::IModelView* view);
        static zund::ElementId GetWorkLevelId(const zund::IModelView* view); // the level of the view's work plane
    };

    // A view as its type text tells it.
    class IModelViewEntity
    {
    public:
        explicit IModelViewEntity(zund::IModelView* view) : m_View(view) {}
        static IModelViewEntity* GetModelViewEntity(zund::IModelView* view); // null for a view without type text; lives as long as the view
        std::wstring GetViewType() const;

    private:
        zund::WeakReference<zund::IModelView> m_View;
    };

    class DocumentStatesManager
    {
    public:
        static DocumentStatesManager* Get();
        int GetDocumentState(const zund::IDocument* document) const; // 1 a project document, 2 one loaded as a link, 0 any other
    };

    class GraphicsNodeUtils
    {
    public:
        // A copy of the first solid, also inside groups and behind references, in world coordinates; null when there is none.
        static zund::OwnerPtr<zund::IGraphicsBRepBody> GetGRepBody(const zund::IDocument* document, const zund::IGraphicsElementShape* shape);
        static std::vector<zund::OwnerPtr<zund::IBody>> GetBodies(const zund::IDocument* document, const zund::IGraphicsElementShape* shape); // likewise all
    };
} // namespace ruk
