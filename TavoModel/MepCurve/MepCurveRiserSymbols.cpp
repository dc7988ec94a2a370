/*
 * Draws what is seen of a curve that runs towards the viewer, and finds where to draw it.
 * AddRoundRiserSymbol joins the steps: it takes the plane of the view, asks GetCanSeePoint for the
 * centre, picks a size by detail level, and adds cross lines and a circle to the shape. The circle
 * comes from a function that the caller passes in. The height test and the edge adjustment stand
 * apart and keep no state.
 */
#include "TavoModel/Graphics/DetailLevels.h"
#include "TavoModel/MepCurve/MepCurveGeometryUtils.h"
#include "TavoModel/MepCurve/PlanSymbolDrawing.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/LinkedModelView.h"
#include "TavoModelInterface/TavoModelViewUtils.h"
#include "ZundGeometry/Algorithms.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;
    } // namespace

    // Heights are limited only in plan views of kind 1; other views, and a null view after a
    // warning, count as in range. Both bounds belong to the range, give or take Eps: with a range
    // of 0 to 3000, a height of 3000 passes and 3001 doesn't.
    bool MepCurveGeometryUtils::IsInModelViewRange(const IModelView* view, double height)
    {
        if (!view)
            return Warn(L"pModelView为空"), true;
        if (view->GetViewKind() != 1 || view->GetViewType() != IModelView::PlanViewType)
            return true;
        const Intervald range = TavoModelViewUtils::GetViewRange(*view);
        return !MathUtils::IsLessThan(height, range.GetMin(), Eps) && !MathUtils::IsGreaterThan(height, range.GetMax(), Eps);
    }

    // Outside section views this is the middle of the axis, which is also the answer wherever a
    // later step finds nothing better.
    Vector3d MepCurveGeometryUtils::GetCanSeePoint(const IModelView* view, const IMepCurve* curve)
    {
        if (!curve)
            return Warn(L"pMepCurve为空");
        if (!view)
            return Warn(L"pModelView为空");
        const Vector3d start = curve->GetStartPoint();
        const Vector3d end = curve->GetEndPoint();
        const Vector3d middle = (start + end) * 0.5;
        if (view->GetViewType() != IModelView::SectionViewType)
            return middle;
        const OwnerPtr<IPlane> opPlane = GetWorkPlane(curve->GetOwnerElement(), view);
        if (!opPlane)
            return Warn(L"opPlane为空"), middle;
        const OwnerPtr<ILine3d> opLine3d = ILine3d::Create(start, end);
        if (!opLine3d)
            return Warn(L"opLine3d为空"), middle;
        // Where the axis passes through the section plane, the point of crossing is taken. The
        // list is read only after Intersect has reported a hit, as front() needs an entry.
        std::vector<OwnerPtr<ICurveSurfaceIntersection>> crossings;
        if (AlgorithmIntersect::Intersect(opLine3d.get(), opPlane.get(), crossings, Constants::DISTANCE_ITERATION_EPS))
            return opLine3d->GetPointByParameter(crossings.front()->GetCurveParameter());
        // Without a crossing, an end nearer to the plane than the view depth is taken, and the
        // start goes first. With a depth of 500 and ends 900 and 300 away, the end is returned;
        // with 300 and 400, the start.
        double depth = 0;
        if (!view->GetViewDepth(depth))
            return middle;
        for (const Vector3d& point : {start, end})
            if (MathUtils::IsLessThan(std::abs((point - opPlane->GetOrigin()).Dot(opPlane->GetNormal())), depth, Eps))
                return point;
        return middle;
    }

    // Circle and disk share one radius: a diameter of 100 gives 50 for both.
    OwnerPtr<IGraphicsNodeGroup> MepCurveGeometryUtils::CreateVerticalCircleGNodeGroup(const GRepNodeIdManager* ids, const Coordinate3d& plane,
                                                                                       const Vector3d& centre, double diameter)
    {
        if (!ids)
            return Warn(L"pGRepNodeIdManager为空");
        PlanSymbolDrawing drawing(plane, centre);
        drawing.AddCircle(diameter / 2, ids->GetNodeIdOfPlanSymbol());
        drawing.AddDisk(diameter / 2, Vector3d::UnitZ);
        return drawing.Finish();
    }

    // Each line reaches halfLength to both sides of the centre, so it is twice that long.
    OwnerPtr<IGraphicsNodeGroup> MepCurveGeometryUtils::CreateCrossLinesGNodeGroup(const GRepNodeIdManager* ids, const Coordinate3d& plane,
                                                                                   const Vector3d& centre, double halfLength)
    {
        if (!ids)
            return Warn(L"pGRepNodeIdManager为空");
        PlanSymbolDrawing drawing(plane, centre);
        drawing.AddLine(Vector2d(1, 0), -halfLength, halfLength, ids->GetNodeIdOfPlanSymbol());
        drawing.AddLine(Vector2d(0, 1), -halfLength, halfLength, ids->GetNodeIdOfPlanSymbol());
        return drawing.Finish();
    }

    void MepCurveGeometryUtils::AddRoundRiserSymbol(const IMepCurve& curve, IGraphicsElementShape& shape, GRepNodeIdManager& ids, const IModelView& view,
                                                    const CircleBuilder& createCircle)
    {
        const OwnerPtr<IPlane> opBottomPlane = GetWorkPlane(curve.GetOwnerElement(), &view);
        if (!opBottomPlane)
            return void(Warn(L"opBottomPlane为空"));
        const Vector3d centre = GetCanSeePoint(&view, &curve);
        double diameter = curve.GetDiameter();
        // The whole diameter goes in as half length: for a diameter of 100 the lines are 200 long
        // and stand out 50 beyond the circle on each side.
        if (view.GetDetailLevel() == FineDetail)
            shape.AddChild(CreateCrossLinesGNodeGroup(&ids, opBottomPlane->GetCoordinate3d(), centre, diameter));
        else if (MathUtils::IsZero(view.GetViewScale(), Eps))
            return void(Warn(L"viewScale为0"));
        else
            diameter = 1 / view.GetViewScale();
        shape.AddChild(createCircle(opBottomPlane->GetCoordinate3d(), centre, diameter));
    }

    // Hides just the edges that may be hidden, but takes snapping from all of them, also from
    // those that stay in sight.
    void MepCurveGeometryUtils::AdjustEdgeVisibility(IGraphicsBRepBody* body)
    {
        if (!body)
            return void(Warn(L"GBody为空"));
        for (int i = 0; i < body->GetEdgeCount(); ++i)
        {
            IGraphicsBRepEdge* const edge = body->GetEdge(i);
            if (edge->IsHideable())
                edge->SetDisplayState(GraphicsDisplayState::Hidden);
            edge->SetIsSnappable(false);
            edge->SetIsEdgeSnappable(false);
        }
    }
} // namespace tavo
