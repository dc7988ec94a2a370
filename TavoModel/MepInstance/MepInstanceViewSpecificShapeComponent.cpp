/*
 * Decides whether a fitting or device shows in a view and builds the graphics it has there. The
 * shape starts as the family's own look, which is final at fine detail. Below that, transitions
 * are redrawn as lines, pipe fittings at risers are reduced to their lines and arcs, and devices
 * may be shifted by an install offset. What remains is then zoomed if the view scale or the
 * element's own zoom calls for it. The helpers replace or reset the shape passed to them, so their
 * order matters.
 */
#include "TavoModel/MepInstance/MepInstanceViewSpecificShapeComponent.h"

#include "TavoModel/GRepNode/GRepNodeIdManager.h"
#include "TavoModel/Graphics/DetailLevels.h"
#include "TavoModel/Graphics/MepCurveVisibilityFilter.h"
#include "TavoModel/MepInstance/InstanceViewSpecificShapeUtils.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IPipeFitting.h"
#include "TavoModelInterface/InternalTavoElementUtils.h"
#include "TavoModelInterface/LinkedModelView.h"
#include "TavoModelInterface/MepGrepUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IDocument.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/InstanceViewSpecificShapeComponent.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepInstanceViewSpecificShapeComponent)

    namespace
    {
        using Shape = OwnerPtr<IGraphicsElementShape>;
        constexpr double SymbolScale = 0.01; // in which families draw their symbols

        // The family's own look in the view; for an element of a linked document, in the view through which that is shown.
        Shape CreateFamilyShape(IElement& element, const IModelView& view)
        {
            const auto component = ElementViewSpecificShapeComponentUtils::CreateInstanceViewSpecificShapeComponent();
            auto* const instanceComponent = ObjectCast<InstanceViewSpecificShapeComponent>(component.get());
            if (!instanceComponent)
                return Warn(L"m_opInstanceViewSpecificShapeComponent为空");
            // The owner has to be known before the update below, which draws for it.
            instanceComponent->SetOwnerElement(&element);
            Shape shape;
            // If no view is found, the shape stays null, and the caller clones the element's own
            // graphics should it need something to transform.
            if (const IModelView* const shownView = GetLinkedModelView(&element, &view))
                instanceComponent->UpdateModelViewGrepWithViewRangeIndependentGrep(shownView, shape);
            return shape;
        }

        // False only for a pipe fitting in a view of kind 1, below fine detail, that is connected
        // with a riser. The search for the riser stands last, so it runs only when the simple
        // tests have not settled the matter. The riser it hands back is not used here.
        bool IsMepFittingGRepVisible(const IMepFitting& fitting, const IModelView& view)
        {
            const auto* const pipeFitting = ObjectCast<IPipeFitting>(&fitting);
            const IMepCurve* riser = nullptr;
            return !pipeFitting || view.GetViewKind() != 1 || view.GetDetailLevel() == FineDetail ||
                   !InternalTavoElementUtils::IsFittingConnectedWithRiserCurve(pipeFitting, &view, riser);
        }

        // One line between what it joins; of a pipe's transition nothing else.
        void CreateTransitionViewSpecificElementShape(const std::wstring& viewKey, const IMepFitting& fitting, Shape& shape)
        {
            // Filled by the call below; only the last two points are used, as the ends of the
            // line.
            std::array<Vector3d, 4> points;
            // In this case the family's shape is dropped too, and null goes back to the caller.
            if (InstanceViewSpecificShapeUtils::IsTransitionInverseIn2D(viewKey, &fitting, points))
                return shape.reset();
            const IConnectorManager* const pConnectorManager = fitting.GetConnectorManager();
            if (!pConnectorManager)
                return void(Warn(L"pConnectorManager指针无效"));
            const IConnector* const first = pConnectorManager->GetConnectorById(0);
            // Both ends must exist. Without connector 0 or 1 the shape stays as the family gave
            // it.
            if (!first || !pConnectorManager->GetConnectorById(1))
                return;
            const bool isPipe = first->GetConnectorDomain() == ConnectorDomain::Piping;
            // A pipe's transition starts from an empty shape, so the lines are all it shows. In
            // other domains the line is added to a clone of the element's graphics.
            shape = isPipe ? IGraphicsElementShape::Create(GraphicsRenderLayer::Model) : MepGrepUtils::CloneGRepReferenceWithGRep(fitting.GetOwnerElement());
            if (!shape)
                return void(Warn(L"opGRep指针无效"));
            GRepNodeIdManager ids(shape.get(), fitting.GetDocument());
            // Each call makes a separate line with a filter for one detail level, because a node
            // carries its level in its filter.
            const auto addLine = [&](VisibilityType level) {
                OwnerPtr<IGraphicsLine> line = IGraphicsLine::Create(points[2], points[3]);
                if (!line)
                    return;
                line->SetGraphicsNodeId(ids.GetNextNodeId(GRepNodeIdManager::DetailLevelKind));
                MepVisibilityFilterUtils::SetVisibilityFilterOfGRepNodeForViewDetail(line.get(), std::make_unique<MepCurveVisibilityFilter>(), level);
                shape->AddChild(std::move(line));
            };
            addLine(VisibilityType::Coarse);
            // A pipe's transition thus gets two lines with the same ends, one for coarse and one
            // for medium. Others get only the coarse one, next to their cloned graphics.
            if (isPipe)
                addLine(VisibilityType::Medium);
        }

        // The lines of the fitting, so that the riser's symbol can be seen.
        void CreateViewSpecificElementShapeForInvisibleMepFitting(const IElement& element, Shape& shape)
        {
            // Serves only as a source to pick nodes from. If it can't be had, the shape passed in
            // stays unchanged.
            const Shape opModelGRep = MepGrepUtils::CloneGRepReferenceWithGRep(&element);
            if (!opModelGRep)
                return void(Warn(L"opModelGRep为空"));
            shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            // The new shape starts blank, so the element id and the style have to be carried over
            // from the element and its graphics.
            shape->SetElementId(element.GetElementId());
            shape->SetGraphicsStyleId(opModelGRep->GetGraphicsStyleId());
            TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(opModelGRep.get(), [&](IGraphicsNode* node) {
                // Nodes of other types are left out, but the visit is recursive, so lines and arcs
                // nested in groups are found. They are cloned because the source keeps its own
                // nodes.
                if (node->GetNodeType() == IGraphicsNode::Line || node->GetNodeType() == IGraphicsNode::Arc)
                    shape->AddChild(node->Clone());
            });
        }

        // Whether the element's symbol is as large on the sheet at every scale.
        bool KeepsSizeOnSheet(const ElementInformation& information)
        {
            // Fittings are judged by the first test alone. A device keeps its size if it uses the
            // view scale parameter or its graphics include text. An element that is neither yields
            // true, but the caller then has no zoom matrix for it.
            if (information.GetMepFitting())
                return !InstanceViewSpecificShapeUtils::IsUnzoomableFitting(information);
            return !information.GetMepDevice() || information.IsUseViewScaleParameter() || MepGrepUtils::IsGRepIncludeText(information.Element);
        }
    } // namespace

    bool MepInstanceViewSpecificShapeComponent::IsVisibleInModelView(const IModelView* view) const
    {
        if (!view)
            return Warn(L"参数 const IModelView* 为空指针");
        const ElementInformation information{m_OwnerElement, view};
        ElementId viewId;
        if (const IMepDevice* const device = information.GetMepDevice())
            viewId = device->GetModelViewId();
        else if (const IMepFitting* const fitting = information.GetMepFitting())
            viewId = fitting->GetModelViewId();
        // A valid view id binds the element to that one view. The comparison uses the view found
        // for the element's own document, so it also works for linked elements; if none is found,
        // the element is hidden. Without a valid id only the level test below counts.
        const IModelView* const shownView = viewId.IsValid() ? GetLinkedModelView(m_OwnerElement, view) : nullptr;
        return (!viewId.IsValid() || (shownView && viewId == shownView->GetElementId())) &&
               InstanceViewSpecificShapeUtils::IsVisibleInModelViewByLevel(information);
    }

    Shape MepInstanceViewSpecificShapeComponent::CreateViewSpecificElementShape(const IModelView* view) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        if (!m_OwnerElement)
            return Warn(L"pElement为空");
        const ElementInformation information{m_OwnerElement, view};
        Shape shape = CreateFamilyShape(*m_OwnerElement, *view);
        if (view->GetDetailLevel() == FineDetail)
            return shape;

        const IMepFitting* const fitting = information.GetMepFitting();
        // Looked up only if there is no fitting, so the branches below exclude each other.
        const IMepDevice* const device = fitting ? nullptr : information.GetMepDevice();
        const bool isTransition = fitting && FittingPartTypeUtils::IsTransitionFitting(fitting);
        Matrix4d matrix;
        if (isTransition)
            CreateTransitionViewSpecificElementShape(ConnectorUtils::GetModelViewUserDataIdInFamily(view), *fitting, shape);
        else if (fitting && !IsMepFittingGRepVisible(*fitting, *view))
        {
            // Returns ahead of the zoom, so these lines keep their model size.
            CreateViewSpecificElementShapeForInvisibleMepFitting(*m_OwnerElement, shape);
            return shape;
        }
        else if (device)
            matrix = InstanceViewSpecificShapeUtils::GetInstallOffsetDepthTranslateMatrix(device);

        // With a view scale of 0.01 and an element zoom of 1 nothing is scaled; a view scale of
        // 0.02 or a zoom of 2 is enough to make this true.
        const bool isScaled = !MathUtils::IsEqual(view->GetViewScale(), SymbolScale, Constants::DOUBLE_EPS) ||
                              !MathUtils::IsEqual(information.GetElementZoomScale(), 1, Constants::DOUBLE_EPS);
        // Two questions in one: a scaled element is done if it does not keep its size on the
        // sheet, an unscaled one if it has no offset to apply. An unscaled device with an install
        // offset therefore goes on.
        if (isScaled ? !KeepsSizeOnSheet(information) : matrix.IsIdentity())
            return shape;
        // A transition is fitted by its connectors instead of the general zoom.
        if (isScaled && isTransition)
            matrix = InstanceViewSpecificShapeUtils::GetTransitionMatrixByViewScale(fitting->GetConnectorManager(), view);
        else if (isScaled && (fitting || device))
            matrix = InstanceViewSpecificShapeUtils::GetZoomMatrixByViewScale(information, matrix);
        // The family gave no shape, or the transition branch dropped it. A clone is used because
        // the transformation below must not touch the element's stored graphics.
        if (!shape)
            shape = MepGrepUtils::CloneGRepReferenceWithGRep(m_OwnerElement);
        if (!shape)
            return Warn(L"opGRep指针无效");
        // Only devices with an install offset get here, since the matrix of everything else is
        // still the identity.
        if (!isScaled)
        {
            shape->Transform(matrix);
            return shape;
        }
        // Has to precede the transformation, which is to work on the actual graphics and not on
        // references to them.
        MepGrepUtils::ReplaceGRepReferenceWithGRep(m_OwnerElement->GetDocument(), shape);
        InstanceViewSpecificShapeUtils::TransformGGroupIncludeTextWithoutProtectionRadius(shape.get(), information, matrix);
        return shape;
    }
} // namespace tavo
