#include "RukView/ModelViewUtils.h"

#include "RukView/ILevel.h"
#include "ZundGraphics/GraphicsNodes.h"

namespace ruk
{
    namespace
    {
        constexpr int MaxReferenceDepth = 8; // a damaged document may hold shapes that refer to each other

        zund::OwnerPtr<zund::IGraphicsBRepBody> FindBody(const zund::IDocument* document, const zund::IGraphicsNode& node, const zund::Matrix4d& placement,
                                                         int depth)
        {
            if (node.GetNodeType() == zund::IGraphicsNode::BRepBody)
            {
                auto body = zund::OwnerCast<zund::IGraphicsBRepBody>(node.Clone());
                if (body)
                    body->Transform(placement);
                return body;
            }
            if (const auto* const reference = zund::ObjectCast<zund::IGraphicsElementShapeReference>(&node))
            {
                const zund::IGraphicsElementShape* const shape = depth < MaxReferenceDepth ? reference->GetHolderShape(document) : nullptr;
                return shape ? FindBody(document, *shape, reference->GetMatrix() * placement, depth + 1) : nullptr;
            }
            for (int i = 0; i < node.GetChildrenCount(); ++i)
                if (const zund::IGraphicsNode* const child = node.GetChild(i))
                    if (auto body = FindBody(document, *child, placement, depth))
                        return body;
            return nullptr;
        }
    } // namespace

    bool DrelModelViewUtil::IsPlanOrCeilingView(const zund::IModelView* view)
    {
        const std::wstring type = view ? view->GetViewType() : std::wstring();
        return type == zund::IModelView::PlanViewType || type == zund::IModelView::CeilingViewType;
    }

    zund::ElementId DrelModelViewUtil::GetWorkLevelId(const zund::IModelView* view)
    {
        const zund::IDocument* const document = view ? view->GetDocument() : nullptr;
        const auto* const workPlane = document ? zund::ObjectCast<zund::IWorkPlane>(document->GetElement(view->GetWorkPlaneId())) : nullptr;
        const ILevel* const level = workPlane ? LevelUtils::GetLevelById(document, workPlane->GetAssociatedLevelId()) : nullptr;
        return level ? level->GetElementId() : zund::ElementId();
    }

    IModelViewEntity* IModelViewEntity::GetModelViewEntity(zund::IModelView* view)
    {
        static auto* const entities = new std::map<const zund::IModelView*, IModelViewEntity>;
        std::erase_if(*entities, [](const auto& entry) { return !entry.second.m_View.Get(); });
        if (!view || view->GetViewType().empty())
            return nullptr;
        return &entities->try_emplace(view, view).first->second;
    }

    std::wstring IModelViewEntity::GetViewType() const
    {
        const zund::IModelView* const view = m_View.Get();
        return view ? view->GetViewType() : std::wstring();
    }

    DocumentStatesManager* DocumentStatesManager::Get()
    {
        static DocumentStatesManager manager;
        return &manager;
    }

    int DocumentStatesManager::GetDocumentState(const zund::IDocument* document) const
    {
        if (!document || document->IsFamilyDocument())
            return 0;
        return document->IsLinkedDocument() ? 2 : 1;
    }

    zund::OwnerPtr<zund::IGraphicsBRepBody> GraphicsNodeUtils::GetGRepBody(const zund::IDocument* document, const zund::IGraphicsElementShape* shape)
    {
        return shape ? FindBody(document, *shape, zund::Matrix4d(), 0) : nullptr;
    }
} // namespace ruk
