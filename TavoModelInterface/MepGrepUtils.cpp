#include "TavoModelInterface/MepGrepUtils.h"

#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr int MaxDepth = 16; // damaged shapes may refer to each other

        template <class Node>
        const Node* FindNode(const IGraphicsElementShape* shape)
        {
            const Node* found = nullptr;
            TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(const_cast<IGraphicsElementShape*>(shape), [&](IGraphicsNode* node) {
                if (!found)
                    found = ObjectCast<Node>(node);
            });
            return found;
        }

        void ReplaceReferences(const IDocument* document, IGraphicsNodeGroup& group, int depth)
        {
            for (int i = 0; i < group.GetChildrenCount(); ++i)
            {
                IGraphicsNode* const child = group.GetChild(i);
                if (const auto* const reference = ObjectCast<IGraphicsElementShapeReference>(child))
                {
                    OwnerPtr<IGraphicsNodeGroup> copy = MepGrepUtils::GetTransformedTargetElementGGroup(document, reference);
                    if (!copy)
                        continue;
                    if (depth < MaxDepth)
                        ReplaceReferences(document, *copy, depth + 1);
                    group.ReplaceChild(i, std::move(copy));
                }
                else if (auto* const below = ObjectCast<IGraphicsNodeGroup>(child))
                    ReplaceReferences(document, *below, depth);
            }
        }
    } // namespace

    OwnerPtr<IGraphicsNodeGroup> MepGrepUtils::GetTransformedTargetElementGGroup(const IDocument* document, const IGraphicsElementShapeReference* reference)
    {
        const IGraphicsElementShape* const shape = reference ? reference->GetHolderShape(document) : nullptr;
        if (!shape)
            return nullptr;
        OwnerPtr<IGraphicsNodeGroup> group = IGraphicsNodeGroup::Create();
        for (int i = 0; i < shape->GetChildrenCount(); ++i)
            group->AddChild(shape->GetChild(i)->Clone());
        group->Transform(reference->GetMatrix());
        return group;
    }

    OwnerPtr<IGraphicsElementShape> MepGrepUtils::CloneGRepReferenceWithGRep(const IElement* element)
    {
        const IGraphicsElementShape* const shape = element ? element->GetElementModelShape()->GetGraphicsElementShape() : nullptr;
        if (!shape)
            return nullptr;
        OwnerPtr<IGraphicsElementShape> copy = OwnerCast<IGraphicsElementShape>(shape->Clone());
        ReplaceGRepReferenceWithGRep(element->GetDocument(), copy);
        return copy;
    }

    bool MepGrepUtils::ReplaceGRepReferenceWithGRep(const IDocument* document, OwnerPtr<IGraphicsElementShape>& shape)
    {
        if (!document || !shape)
            return false;
        ReplaceReferences(document, *shape, 0);
        return true;
    }

    const IGraphicsElementShapeReference* MepGrepUtils::GetGRepReference(const IGraphicsElementShape* shape)
    {
        return shape ? FindNode<IGraphicsElementShapeReference>(shape) : nullptr;
    }

    bool MepGrepUtils::IsGRepIncludeText(const IElement* element)
    {
        const OwnerPtr<IGraphicsElementShape> shape = CloneGRepReferenceWithGRep(element);
        return shape && FindNode<IGraphicsText>(shape.get());
    }

    void MepGrepUtils::CreateMepFittingInsulationModelGrep(IGraphicsElementShape* shape, IMepFitting* fitting, const double& thickness)
    {
        const IConnectorManager* const connectors = fitting ? std::as_const(*fitting).GetConnectorManager() : nullptr;
        const OwnerPtr<IGraphicsElementShape> fittingShape = fitting ? CloneGRepReferenceWithGRep(std::as_const(*fitting).GetElement()) : nullptr;
        if (!shape || !connectors || !fittingShape)
            return void(Warn(L"pMepFitting为空"));
        std::optional<Vector3d> onlyOpening; // that of a cap, whose other end is wrapped, too
        if (connectors->GetConnectors().size() == 1 && connectors->GetConnectors().front())
            onlyOpening = connectors->GetConnectors().front()->GetCoordinate().GetOrigin();
        TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(fittingShape.get(), [&](IGraphicsNode* node) {
            const auto* const body = ObjectCast<IGraphicsBRepBody>(node);
            if (body && body->GetBody())
                for (OwnerPtr<IBody>& wrapping : QoBodyBuilder::CreateWrappingBodies(*body->GetBody(), thickness, onlyOpening))
                    shape->AddChild(IGraphicsBRepBody::Create(std::move(wrapping)));
        });
    }
} // namespace tavo
