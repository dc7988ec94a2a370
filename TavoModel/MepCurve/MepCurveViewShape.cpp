/*
 * Builds the shape of a curve for one view, where that has to differ from the model graphics. The
 * ends are settled first and collected in one set of points: at the symbols of risers, then at the
 * symbols of other connected elements, which may be scaled with the view. From these points comes
 * a riser symbol, a body or a single middle line, depending on the direction of view, the detail
 * level and the kind of curve. A curve that needs none of this gets no shape.
 */
#include "TavoModel/MepCurve/MepCurveViewShape.h"

#include "TavoModel/Graphics/DetailLevels.h"
#include "TavoModel/MepCurve/MepCurveRegenGRepUtils.h"
#include "TavoModel/MepInstance/InstanceViewSpecificShapeUtils.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IPipeFitting.h"
#include "TavoModelInterface/InternalTavoElementUtils.h"
#include "TavoModelInterface/LinkedModelView.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "ZundGeometry/Algorithms.h"
#include "ZundMath/Vector.h"
#include "ZundModel/IDocument.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Ends the curve's line where the riser's symbol begins.
        bool GetMediumCoarsePointByRiserCurve(const IMepCurve& riser, const IModelView& view, bool isStart, MepCurve2dConnectedPoints& points)
        {
            // Works in the plane of the view: the riser becomes a point there, and the line ends
            // at some distance from it, towards the curve.
            const OwnerPtr<IPlane> opWorkPlane = GetWorkPlane(riser.GetOwnerElement(), &view);
            if (!opWorkPlane)
                return Warn(L"opWorkPlane为空");
            Vector3d centre;
            Vector3d start;
            if (!AlgorithmProject::Project(riser.GetStartPoint(), opWorkPlane.get(), centre) ||
                !AlgorithmProject::Project(points.StartPoint, opWorkPlane.get(), start))
                return Warn(L"project failed");
            const double viewScale = view.GetViewScale();
            if (MathUtils::IsZero(viewScale, Constants::DOUBLE_EPS))
                return Warn(L"viewScale为0");
            // The curve's start serves for both ends, as it gives the side of the riser on which
            // the curve lies.
            Vector3d direction = start - centre;
            // A zero vector can't be normalized. The end then counts as not moved, and the caller
            // tries the ordinary symbols for it.
            if (direction.IsZero(Constants::DOUBLE_EPS))
                return Warn(L"dir should not be zero");
            direction.Normalize();
            const OwnerPtr<ILine3d> line = ILine3d::Create(points.StartPoint, points.EndPoint);
            Vector3d& used = isStart ? points.UsedStartPoint : points.UsedEndPoint;
            // 0.5 / viewScale is the radius of the circle that AddRoundRiserSymbol draws below
            // fine detail: 50 at a scale of 0.01. That point lies in the work plane, so it is
            // carried along the plane's normal onto the curve's own line, which may slope or lie
            // at another height.
            return TavoMathUtils::ProjectPointToLineBySpecifcDirection(centre + direction * (0.5 / viewScale), line.get(), opWorkPlane->GetNormal(), used) ||
                   Warn(L"project failed");
        }

        struct MovedEnds
        {
            bool IsStartMoved = false;
            bool IsEndMoved = false;
        };

        MovedEnds GetMediumCoarsePointIfConnectWithRiserCurve(const IMepCurve& curve, const IModelView& view, MepCurve2dConnectedPoints& points)
        {
            const IConnectorManager* const pConnectorManager = curve.GetConnectorManager();
            if (!pConnectorManager)
                return Warn(L"pConnectorManager is nullptr");
            // The first two connectors are read by index below, as start and end.
            if (pConnectorManager->GetConnectors().size() < 2)
                return Warn(L"应该至少有2个连接点");
            const auto move = [&](bool isStart) {
                const IConnector* const pConnector = pConnectorManager->GetConnectors()[isStart ? 0 : 1].get();
                if (!pConnector)
                    return static_cast<bool>(Warn(L"opConnector is nullptr"));
                // Pipes alone end at the symbols of risers.
                const IPipeFitting* const fitting = TavoAndZundElementConverter::ToPipeFitting(pConnector->GetConnectedElement());
                // Stays null when the end has no pipe fitting or no riser is found behind it; the
                // end is then reported as not moved.
                const IMepCurve* riser = nullptr;
                if (fitting)
                    InternalTavoElementUtils::IsFittingConnectedWithRiserCurve(fitting, &view, riser);
                return riser && GetMediumCoarsePointByRiserCurve(*riser, view, isStart, points);
            };
            // Each end is tried by itself, so one may move without the other.
            return {move(true), move(false)};
        }

        // The order matters: ends at risers are settled first, and the later steps get flags that
        // keep them off these. True means that at least one end was moved.
        bool GetStartAndEndMediumCoarsePoint(const IModelView& view, const IMepCurve& curve, bool isLineInPlan, MepCurve2dConnectedPoints& points)
        {
            MovedEnds moved;
            if (isLineInPlan)
                moved = GetMediumCoarsePointIfConnectWithRiserCurve(curve, view, points);
            if (moved.IsStartMoved && moved.IsEndMoved)
                return true;
            const bool isSnapped = MepCurveRegenGRepUtils::GetMepCurve2dConnectedConnectorPoints(
                ConnectorUtils::GetModelViewUserDataIdInFamily(&view), curve.GetConnectorManager(), points, !moved.IsStartMoved, !moved.IsEndMoved);
            // Scaling starts from the points that were just found, so it comes after them, and is
            // left out at fine detail.
            if (isSnapped && view.GetDetailLevel() != FineDetail)
                MepCurveViewShape::ZoomsToViewScale(&curve, &view, points.UsedStartPoint, points.UsedEndPoint, !moved.IsStartMoved, !moved.IsEndMoved);
            return isSnapped || moved.IsStartMoved || moved.IsEndMoved;
        }
    } // namespace

    // Moves the given points in place. Curve and view must not be null. An end that isn't joined
    // to anything keeps its point.
    void MepCurveViewShape::ZoomsToViewScale(const IMepCurve* curve, const IModelView* view, Vector3d& start, Vector3d& end, bool doStart, bool doEnd)
    {
        const IConnectorManager* const pConnectorManager = curve->GetConnectorManager();
        if (!pConnectorManager)
            return void(Warn(L"pConnectorManager为空"));
        const std::wstring viewKey = ConnectorUtils::GetModelViewUserDataIdInFamily(view);
        const auto move = [&](int32_t id, Vector3d& point) {
            const IConnector* const connector = pConnectorManager->GetConnectorById(id);
            const IConnector* const partner = connector ? connector->GetConnectedConnector() : nullptr;
            if (!partner)
                return;
            const IMepDevice* const device = TavoAndZundElementConverter::ToMepDevice(partner->GetOwnerElement());
            // A device brings its own install offset into the transform; other partners start from
            // a default matrix.
            const Matrix4d base = device ? InstanceViewSpecificShapeUtils::GetInstallOffsetDepthTranslateMatrix(device) : Matrix4d();
            // The matrix is worked out from the point's present position and then applied to it,
            // so a second call would start from the moved point.
            const Matrix4d matrix = InstanceViewSpecificShapeUtils::GetConnectedInstanceTransformMatrixByViewScale(viewKey, point, {partner, view}, base);
            point = Vector3dUtils::TransformPoint(point, matrix);
        };
        if (doStart)
            move(0, start);
        if (doEnd)
            move(1, end);
    }

    bool MepCurveViewShape::IsVisibleInModelView(const IModelView* view) const
    {
        return InstanceViewSpecificShapeUtils::IsVisibleInModelViewByLevel({GetOwnerElement(), view});
    }

    // Null comes with a warning when something needed is absent, but also without one when the
    // curve has nothing of its own to show in this view.
    OwnerPtr<IGraphicsElementShape> MepCurveViewShape::CreateViewSpecificElementShape(const IModelView* view) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        const IMepCurve* const pMepCurve = TavoAndZundElementConverter::ToMepCurve(GetOwnerElement());
        // The cast of a null pointer gives null, so the one check below covers both an owner that
        // is no curve and a curve that is no kind.
        const auto* const kind = dynamic_cast<const MepCurveKind*>(pMepCurve);
        if (!kind)
            return Warn(L"pMepCurve为空");
        IDocument* const pDoc = pMepCurve->GetDocument();
        if (!pDoc)
            return Warn(L"pDoc为空");
        const IGraphicsStyleManager* const pStyleManager = pDoc->GetGraphicsStyleManager();
        if (!pStyleManager)
            return Warn(L"pStyleManager为空");
        const bool is3dView = view->GetViewType() == IModelView::View3DViewType || view->GetViewType() == IModelView::Local3DViewType;
        const OwnerPtr<IPlane> opWorkPlane = GetWorkPlane(GetOwnerElement(), view);
        // 3D views can do without a work plane, so it may still be null further down.
        if (!opWorkPlane && !is3dView)
            return Warn(L"opWorkPlane为空");

        MepCurve2dConnectedPoints points(pMepCurve->GetStartPoint(), pMepCurve->GetEndPoint(), kind->GetSectionUp());
        // Riser means parallel to the normal of the view's plane, not upright: a level curve
        // counts as one in a section that looks along it.
        const bool isRiser =
            opWorkPlane && Vector3dUtils::IsParallel(opWorkPlane->GetNormal(), points.EndPoint - points.StartPoint, TavoConstants::TavoAngleRadianTolerance);
        const int level = view->GetDetailLevel();
        // Runs before the decision to draw, as it also fills the used points that the line, the
        // body and the box are made from. Symbols of risers matter only to lines seen from the
        // side, below fine detail and outside 3D.
        const bool isMoved = GetStartAndEndMediumCoarsePoint(*view, *pMepCurve, level != FineDetail && !is3dView && !isRiser, points);
        // In 3D views a riser is treated like any other curve.
        const bool isSymbol = isRiser && !is3dView;
        // A riser symbol is needed even when no end was moved. Otherwise a shape is made only if
        // an end was moved and this kind ends at symbols at this detail level.
        if (!isSymbol && (!isMoved || !kind->EndsAtSymbols(level)))
            return nullptr;

        OwnerPtr<IGraphicsElementShape> shape;
        // From its body level on, the curve is drawn with its section between the used ends; below
        // that, a line stands for it.
        if (!isSymbol && level >= kind->GetBodyDetailLevel())
            shape = MepCurveRegenGRepUtils::CreateShape(*kind, pDoc, points);
        else
        {
            shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            GRepNodeIdManager ids(nullptr, pDoc);
            if (isSymbol && !kind->AddRiserSymbol(*shape, ids, *view))
                return nullptr;
            // The line is tied to the level that it was made for: a curve at medium detail whose
            // body begins at fine gets a line for medium only. A riser symbol has its line at all
            // levels.
            const VisibilityType levels = isSymbol ? VisibilityType::All : level == MediumDetail ? VisibilityType::Medium : VisibilityType::Coarse;
            MepCurveRegenGRepUtils::AddGraphicsNodeOfMiddleLine(&ids, shape.get(), points.UsedStartPoint, points.UsedEndPoint, levels,
                                                                GraphicsDisplayState::Normal, false);
        }
        // Creating the body may have failed, and the steps below need a shape.
        if (!shape)
            return nullptr;
        // Ties the new shape to the curve's element and gives it the style of the curve's
        // category.
        shape->SetElementId(pMepCurve->GetElementId());
        shape->SetGraphicsStyleId(pStyleManager->GetGraphicsStyleIdByCategoryUid(pMepCurve->GetCategoryUid()));
        // The shape of a riser keeps its own box.
        if (!isRiser)
            MepCurveRegenGRepUtils::CopyModelGRepBoxToViewSpecificGRepBox(shape.get(), GetOwnerElement(), points);
        return shape;
    }
} // namespace tavo
