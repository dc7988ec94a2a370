/*
 * Keeps a space's drawn body up to date and derives from it what a view shows. The regeneration
 * component hands out a calculator whose output is the element's graphics shape; when it runs,
 * Space::UpdateRegion finds the region and draws the body. The view component reads that body back
 * from the element's shape, projects it onto the view's work plane and adds lines through a point,
 * so it depends on the body having been drawn before. The Space is looked up from the element on
 * each call, and without one there is nothing to calculate or show.
 */
#include "TavoModel/Space/SpaceComponents.h"

#include "RukView/ModelViewUtils.h"
#include "TavoModel/ElementPosition/PlaceInputs.h"
#include "TavoModel/MepElement/ElementObject.h"
#include "TavoModel/MepInstance/InstanceViewSpecificShapeUtils.h"
#include "TavoModel/Space/Space.h"
#include "TavoModelInterface/LinkedModelView.h"
#include "TavoModelInterface/SpaceUtils.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoModelViewUtils.h"
#include "ZundGeometry/Algorithms.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundModel/PlanPosition.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(SpaceRegenerationComponent)
    ZUND_REGISTER_CLASS(SpaceViewSpecificShapeComponent)

    namespace
    {
        // Of the space's solid; the lines lie in the plane.
        void AddOutlineAndLines(IGraphicsElementShape& shape, const IPlane& plane, const IBody& solid, const Vector3d* point)
        {
            // A solid that gives no projection adds nothing, and the caller still returns its
            // shape, only without these nodes.
            const OwnerPtr<IPolygon> opPolygon = AlgorithmProject::Project(plane.GetCoordinate3d(), &solid);
            if (!opPolygon)
                return void(Warn(L"opPolygon为空"));
            // Without a given point the lines run through an inner point of the outline. That
            // point is two-dimensional in the plane's own coordinates, hence the lift to world
            // coordinates.
            const Vector3d center = point ? *point : plane.GetCoordinate3d().GetWorldPoint(Vector3d(opPolygon->GetInnerPoint(), 0));
            std::vector<OwnerPtr<ICurve3d>> lines;
            SpaceUtils::GetReferenceLines(&plane, opPolygon.get(), center, lines);
            OwnerPtr<IGraphicsNodeGroup> lineGroup = IGraphicsNodeGroup::Create();
            for (const OwnerPtr<ICurve3d>& line : lines)
                lineGroup->AddChild(IGraphicsCurve3d::Create(line.get()));
            OwnerPtr<IGraphicsNodeGroup> bodyGroup = IGraphicsNodeGroup::Create();
            // The node gets a clone because the solid is only lent by the caller, whose body node
            // goes away when it returns.
            bodyGroup->AddChild(IGraphicsBRepBody::Create(OwnerCast<IBody>(solid.Clone())));
            bodyGroup->SetGroupFlag(false);
            shape.AddChild(std::move(bodyGroup));
            shape.AddChild(std::move(lineGroup));
            // Taken only after both groups were added, so that the box covers the body and the
            // lines.
            Box3d box;
            shape.GetBox(box);
            shape.SetBox(box);
            shape.SetDisplayState(GraphicsDisplayState::Auxiliary); // else it would hide what runs through the room
        }
    } // namespace

    // --- regeneration ---

    OwnerPtr<ICalculator> SpaceGRepCalculator::Create(IDocument* document, const RegenDataId& output)
    {
        return std::make_unique<SpaceGRepCalculator>(document, output);
    }

    Space* SpaceGRepCalculator::FindSpace() const
    {
        return FindObjectOn<Space>(GetTarget());
    }

    void SpaceGRepCalculator::Execute()
    {
        // An element that no longer carries a space is passed over silently.
        if (Space* const space = FindSpace())
            space->UpdateRegion();
    }

    // Reports what must trigger a new run: the owner element, the lower and upper level, the list
    // of references and whatever the customizer adds. An input left out here means a body that
    // stays stale when that input changes. A missing customizer is warned of, but the ids reported
    // before it still count.
    void SpaceGRepCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const Space* const space = FindSpace();
        if (!space)
            return;
        ReportPlane(space->GetOwnerElement(), ids);
        if (const IPositionTwoAssociatedPlanes* const planes = space->GetPositionTwoAssociatedPlanes())
            for (const ElementId& id : {planes->GetAssociatedPlaneId(), planes->GetTopAssociatedPlaneId()})
                ReportPlane(GetDocument()->GetElement(id), ids);
        ids->push_back(space->GetReferenceElementIdsRdId());
        if (const ISpaceBodyCustomizer* const pSpaceBodyCustomizer = space->GetSpaceBodyCustomizer())
            pSpaceBodyCustomizer->ReportInputDataIds(*ids);
        else
            Warn(L"pSpaceBodyCustomizer不能为空");
    }

    void SpaceRegenerationComponent::GetCalculators(ICalculatorCollection* calculators) const
    {
        if (!FindObjectOn<Space>(m_pOwnerElement))
            return;
        const IElementModelShape* const pElementModelShape = m_pOwnerElement->GetElementModelShape();
        if (!pElementModelShape)
            return void(Warn(L"pElementModelShape为空！"));
        // The output is the id of the element's shape, so whatever depends on that shape is
        // recalculated after the region was found.
        calculators->AddCalculator(SpaceGRepCalculator::Create(m_pOwnerElement->GetDocument(), pElementModelShape->GetGraphicsShapeRdId()), false);
    }

    // --- views ---

    bool SpaceViewSpecificShapeComponent::IsVisibleInModelView(const IModelView* view) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        const std::wstring type = view->GetViewType();
        // The view type is tested first, so the level test runs only for views that can show a
        // space at all.
        if (type == IModelView::ElevationViewType || type == IModelView::View3DViewType ||
            !InstanceViewSpecificShapeUtils::IsVisibleInModelViewByLevel({m_pOwnerElement, view}))
            return false;
        // Only plans are tested further, by height against the range of their linked view. Other
        // views, and plans without a linked view or planes, rest on the level test alone.
        const IModelView* const shownView = type == IModelView::PlanViewType ? GetLinkedModelView(m_pOwnerElement, view) : nullptr;
        const Space* const space = FindObjectOn<Space>(m_pOwnerElement);
        const IPositionTwoAssociatedPlanes* const planes = space ? space->GetPositionTwoAssociatedPlanes() : nullptr;
        if (!shownView || !planes)
            return true;
        const double floor = planes->GetBasePlaneHeight();
        // A floor at 3000 with a height of 2800 is tested as the span from 3000 to 5800.
        return TavoModelViewUtils::ReachesInto(TavoModelViewUtils::GetViewRange(*shownView), floor, floor + planes->GetHeight());
    }

    OwnerPtr<IGraphicsElementShape> SpaceViewSpecificShapeComponent::CreateViewSpecificElementShape(const IModelView* view) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        // An ordinary case, hence null without a warning.
        if (view->GetViewType() == IModelView::View3DViewType)
            return nullptr;
        const OwnerPtr<IPlane> opWorkPlane = GetWorkPlane(m_pOwnerElement, view);
        if (!opWorkPlane)
            return Warn(L"opWorkPlane为空");
        const Space* const space = FindObjectOn<Space>(m_pOwnerElement);
        if (!space || !m_pOwnerElement->GetElementPosition())
            return nullptr;
        const IPositionTwoAssociatedPlanes* const pTwoPlanes = space->GetPositionTwoAssociatedPlanes();
        if (!pTwoPlanes)
            return Warn(L"pTwoPlanes不能为空");
        const IDocument* const pDoc = m_pOwnerElement->GetDocument();
        if (!pDoc)
            return Warn(L"pDoc不能为空");
        if (pTwoPlanes->GetAssociatedPlaneId().IsValid())
        {
            // Brings the outline to the room's floor: an origin of (100, 200, 0) with a base at
            // 3000 becomes (100, 200, 3000). A vertical section plane only slides within itself by
            // this, so its cut stays where it was.
            const Vector3d& origin = opWorkPlane->GetOrigin();
            opWorkPlane->SetOrigin({origin.GetX(), origin.GetY(), pTwoPlanes->GetBasePlaneHeight()});
        }

        const IElementModelShape* const pElementModelShape = m_pOwnerElement->GetElementModelShape();
        const IGraphicsElementShape* const pGrep = pElementModelShape ? pElementModelShape->GetGraphicsElementShape() : nullptr;
        if (!pGrep)
            return Warn(L"pGrep为空");
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        shape->SetElementId(m_pOwnerElement->GetElementId());
        const OwnerPtr<IGraphicsBRepBody> opBrep = ruk::GraphicsNodeUtils::GetGRepBody(pDoc, pGrep);
        if (!opBrep)
            return Warn(L"opBrep为空");
        // Without a solid the shape is still returned with its style, but empty.
        if (const IBody* const solid = opBrep->GetBody())
        {
            // Kept in a local because its address is passed on. In plans and ceiling views the
            // lines cross at the space's own point; elsewhere null lets the outline supply one.
            const Vector3d point = space->GetPosition();
            AddOutlineAndLines(*shape, *opWorkPlane, *solid, ruk::DrelModelViewUtil::IsPlanOrCeilingView(view) ? &point : nullptr);
        }
        if (const IGraphicsStyleManager* const styles = pDoc->GetGraphicsStyleManager())
            shape->SetGraphicsStyleId(styles->GetGraphicsStyleIdByCategoryUid(m_pOwnerElement->GetBasicInformation()->GetCategoryUid()));
        return shape;
    }
} // namespace tavo
