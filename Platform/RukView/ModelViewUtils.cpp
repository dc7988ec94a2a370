/*
 * Answers questions about view types, work levels and document kinds, and collects the solids of a
 * shape. Both solid queries use the one walk in VisitBodies, which hands each solid over with its
 * accumulated placement; the visitor's answer decides whether the walk ends there. They transform
 * clones, so the graphics of the document stay as they are.
 */
#include "RukView/ModelViewUtils.h"

#include "RukView/ILevel.h"
#include "ZundGraphics/GraphicsNodes.h"

namespace ruk
{
    namespace
    {
        constexpr int MaxReferenceDepth = 8; // a damaged document may hold shapes that refer to each other

        // Goes through all solids, also inside groups and behind references, until one ends it by answering true.
        template <class Visit>
        bool VisitBodies(const zund::IDocument* document, const zund::IGraphicsNode& node, const zund::Matrix4d& placement, int depth, const Visit& visit)
        {
            if (const auto* const body = zund::ObjectCast<zund::IGraphicsBRepBody>(&node))
                return visit(*body, placement);
            if (const auto* const reference = zund::ObjectCast<zund::IGraphicsElementShapeReference>(&node))
            {
                // Only references add to the depth, groups do not. Depths 0 to 7 are followed; at
                // 8 the reference counts as empty and the walk goes on with its siblings.
                const zund::IGraphicsElementShape* const shape = depth < MaxReferenceDepth ? reference->GetHolderShape(document) : nullptr;
                // Nested placements accumulate here. The order of the factors matters, as matrix
                // products do not commute.
                return shape && VisitBodies(document, *shape, reference->GetMatrix() * placement, depth + 1, visit);
            }
            for (int i = 0; i < node.GetChildrenCount(); ++i)
                if (const zund::IGraphicsNode* const child = node.GetChild(i))
                    if (VisitBodies(document, *child, placement, depth, visit))
                        return true;
            return false;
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
        // The lookup also confirms that the id names a level. A break anywhere in the chain from
        // view to work plane to level ends in an invalid id.
        const ILevel* const level = workPlane ? LevelUtils::GetLevelById(document, workPlane->GetAssociatedLevelId()) : nullptr;
        return level ? level->GetElementId() : zund::ElementId();
    }

    IModelViewEntity* IModelViewEntity::GetModelViewEntity(zund::IModelView* view)
    {
        static auto* const entities = new std::map<const zund::IModelView*, IModelViewEntity>;
        // Entries of vanished views go first. Otherwise a new view at the same address would find
        // the old entry, whose weak reference is dead.
        std::erase_if(*entities, [](const auto& entry) { return !entry.second.m_View.Get(); });
        if (!view || view->GetViewType().empty())
            return nullptr;
        // Creates an entry only for a view not yet known. Map nodes do not move, so pointers
        // handed out earlier survive other insertions and removals.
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
        // Tested before the link, so a family document gives 0 even when it is linked.
        if (!document || document->IsFamilyDocument())
            return 0;
        return document->IsLinkedDocument() ? 2 : 1;
    }

    zund::OwnerPtr<zund::IGraphicsBRepBody> GraphicsNodeUtils::GetGRepBody(const zund::IDocument* document, const zund::IGraphicsElementShape* shape)
    {
        zund::OwnerPtr<zund::IGraphicsBRepBody> first;
        if (shape)
            VisitBodies(document, *shape, zund::Matrix4d(), 0, [&](const zund::IGraphicsBRepBody& body, const zund::Matrix4d& placement) {
                first = zund::OwnerCast<zund::IGraphicsBRepBody>(body.Clone());
                first->Transform(placement);
                // Ends the walk at the first solid.
                return true;
            });
        return first;
    }

    std::vector<zund::OwnerPtr<zund::IBody>> GraphicsNodeUtils::GetBodies(const zund::IDocument* document, const zund::IGraphicsElementShape* shape)
    {
        std::vector<zund::OwnerPtr<zund::IBody>> bodies;
        if (shape)
            VisitBodies(document, *shape, zund::Matrix4d(), 0, [&](const zund::IGraphicsBRepBody& body, const zund::Matrix4d& placement) {
                // A solid without a body, or one whose transformation fails, is left out, so the
                // result can be shorter than the number of solids.
                if (auto solid = body.GetBody() ? zund::OwnerCast<zund::IBody>(body.GetBody()->Clone()) : nullptr; solid && solid->Transform(placement))
                    bodies.push_back(std::move(solid));
                // Keeps the walk going to the last solid.
                return false;
            });
        return bodies;
    }
} // namespace ruk
