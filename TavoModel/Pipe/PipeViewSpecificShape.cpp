/*
 * Builds what a pipe draws for one particular view: a symbol where it runs along the normal of a
 * view that is not 3D, and a middle line. CreateViewSpecificElementShape classes the pipe, has the
 * ends of the line placed in the used points of one shared points object, and draws from those. An
 * end that meets a riser through a fitting stops short of the riser's symbol; the remaining ends
 * are left to the connector lookup.
 */
#include "TavoModel/MepCurve/MepCurveRegenGRepUtils.h"
#include "TavoModel/MepElement/MepComponentUtils.h"
#include "TavoModel/MepInstance/InstanceViewSpecificShapeUtils.h"
#include "TavoModel/Pipe/PipeComponents.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/InternalTavoElementUtils.h"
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
    ZUND_REGISTER_CLASS(PipeViewSpecificShapeComponent)

    namespace
    {
        constexpr int FineDetail = 2;

        // Ends the pipe's line where the riser's symbol begins.
        bool GetMediumCoarsePointByRiserCurve(const IMepCurve& riser, const IModelView& view, bool isStart, MepCurve2dConnectedPoints& points)
        {
            const OwnerPtr<IPlane> opWorkPlane = view.GetWorkPlane();
            if (!opWorkPlane)
                return Warn(L"opWorkPlane为空");
            Vector3d centre;
            Vector3d start;
            // Both points are flattened on to the work plane, so the distance to the symbol is
            // measured as the view shows it.
            if (!AlgorithmProject::Project(riser.GetStartPoint(), opWorkPlane.get(), centre) ||
                !AlgorithmProject::Project(points.StartPoint, opWorkPlane.get(), start))
                return Warn(L"project failed");
            const double viewScale = view.GetViewScale();
            if (MathUtils::IsZero(viewScale, Constants::DOUBLE_EPS))
                return Warn(L"viewScale为0");
            // Points from the riser into the pipe for either end: at the start end, the start lies
            // beyond the fitting; at the other end, it is the far end of the pipe.
            Vector3d direction = start - centre;
            // With the start straight above or below the riser there is no direction to normalize.
            if (direction.IsZero(Constants::DOUBLE_EPS))
                return Warn(L"dir should not be zero");
            direction.Normalize();
            const OwnerPtr<ILine3d> line = ILine3d::Create(points.StartPoint, points.EndPoint);
            Vector3d& used = isStart ? points.UsedStartPoint : points.UsedEndPoint;
            // The offset shrinks as the scale grows: 50 at a scale of 0.01, 25 at 0.02. The offset
            // point lies in the work plane, so it is carried along the plane's normal back to the
            // pipe's own line, which keeps the end of a sloping pipe at its true height.
            return TavoMathUtils::ProjectPointToLineBySpecifcDirection(centre + direction * (0.5 / viewScale), line.get(), opWorkPlane->GetNormal(), used) ||
                   Warn(L"project failed");
        }

        // Which ends have been placed at a riser and must not be placed again.
        struct MovedEnds
        {
            bool IsStartMoved = false;
            bool IsEndMoved = false;
        };

        MovedEnds GetMediumCoarsePointIfConnectWithRiserCurve(const IPipe& pipe, const IModelView& view, MepCurve2dConnectedPoints& points)
        {
            const IConnectorManager* const pPipeConnectorManager = pipe.GetConnectorManager();
            if (!pPipeConnectorManager)
                return Warn(L"pPipeConnectorManager is nullptr");
            // Connectors 0 and 1 are read below as the start and the end.
            if (pPipeConnectorManager->GetConnectors().size() < 2)
                return Warn(L"应该至少有2个连接点");
            const auto move = [&](bool isStart) {
                const IConnector* const pPipeConnector = pPipeConnectorManager->GetConnectors()[isStart ? 0 : 1].get();
                if (!pPipeConnector)
                    return static_cast<bool>(Warn(L"opPipeConnector is nullptr"));
                const IPipeFitting* const fitting = TavoAndZundElementConverter::ToPipeFitting(pPipeConnector->GetConnectedElement());
                const IMepCurve* riser = nullptr;
                if (fitting)
                    InternalTavoElementUtils::IsFittingConnectedWithRiserCurve(fitting, &view, riser);
                // An end without a fitting or riser counts as not moved, and so does one whose
                // projection fails.
                return riser && GetMediumCoarsePointByRiserCurve(*riser, view, isStart, points);
            };
            return {move(true), move(false)};
        }

        // True when at least one way of placing an end worked. Riser ends go first, because the
        // later steps leave them out.
        bool GetStartAndEndMediumCoarsePoint(const IModelView& view, const IPipe& pipe, bool isLineInPlan, MepCurve2dConnectedPoints& points)
        {
            MovedEnds moved;
            if (isLineInPlan)
                moved = GetMediumCoarsePointIfConnectWithRiserCurve(pipe, view, points);
            if (moved.IsStartMoved && moved.IsEndMoved)
                return true;
            // The last two flags ask only for the ends that no riser has fixed.
            const bool isSnapped = MepCurveRegenGRepUtils::GetMepCurve2dConnectedConnectorPoints(
                ConnectorUtils::GetModelViewUserDataIdInFamily(&view), pipe.GetConnectorManager(), points, !moved.IsStartMoved, !moved.IsEndMoved);
            // A riser end has to keep its gap to the symbol, so it is held out of the scaling as
            // well.
            if (isSnapped && view.GetDetailLevel() != FineDetail)
                MepComponentUtils::ZoomsToViewScale(&pipe, &view, points.UsedStartPoint, points.UsedEndPoint, !moved.IsStartMoved, !moved.IsEndMoved);
            return isSnapped || moved.IsStartMoved || moved.IsEndMoved;
        }
    } // namespace

    bool PipeViewSpecificShapeComponent::IsVisibleInModelView(const IModelView* view) const
    {
        return InstanceViewSpecificShapeUtils::IsVisibleInModelViewByLevel({m_OwnerElement, view});
    }

    OwnerPtr<IGraphicsElementShape> PipeViewSpecificShapeComponent::CreateViewSpecificElementShape(const IModelView* view) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        const IPipe* const pPipe = TavoAndZundElementConverter::ToPipe(static_cast<const IElement*>(m_OwnerElement));
        if (!pPipe)
            return Warn(L"pPipe为空");
        IDocument* const pDoc = pPipe->GetDocument();
        if (!pDoc)
            return Warn(L"pDoc为空");
        const IGraphicsStyleManager* const pStyleManager = pDoc->GetGraphicsStyleManager();
        if (!pStyleManager)
            return Warn(L"pStyleManager为空");
        const OwnerPtr<IPlane> opWorkPlane = view->GetWorkPlane();
        if (!opWorkPlane)
            return Warn(L"opWorkPlane为空");

        MepCurve2dConnectedPoints points(pPipe->GetStartPoint(), pPipe->GetEndPoint());
        // Compared by angle with a tolerance, so a nearly upright pipe in a plan still counts as a
        // riser.
        const bool isRiser = Vector3dUtils::IsParallel(opWorkPlane->GetNormal(), points.EndPoint - points.StartPoint, TavoConstants::TavoAngleRadianTolerance);
        const bool is3dView = view->GetViewType() == IModelView::View3DViewType || view->GetViewType() == IModelView::Local3DViewType;
        const int level = view->GetDetailLevel();
        // Riser neighbours matter only for a pipe that is not itself a riser, at a level other
        // than fine and outside 3D views.
        const bool isMoved = GetStartAndEndMediumCoarsePoint(*view, *pPipe, level != FineDetail && !is3dView && !isRiser, points);
        const bool isSymbol = isRiser && !is3dView;
        // A riser outside 3D goes on at each level, even if no end was placed. Other pipes need a
        // placed end and a level other than fine; without these the view gets no special shape.
        if (!isSymbol && (!isMoved || level == FineDetail))
            return nullptr;

        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        shape->SetElementId(pPipe->GetElementId());
        GRepNodeIdManager ids(nullptr, pDoc);
        // The fine level gets here only with a symbol, and then this value is replaced by All.
        VisibilityType levels = level == 1 ? VisibilityType::Medium : VisibilityType::Coarse;
        if (isSymbol)
        {
            MepCurveRegenGRepUtils::CreateRiserPipeAndConduitViewSpecificGRep(&ids, shape.get(), pPipe, view);
            levels = VisibilityType::All;
        }
        MepCurveRegenGRepUtils::AddGraphicsNodeOfMiddleLine(&ids, shape.get(), points.UsedStartPoint, points.UsedEndPoint, levels, GraphicsDisplayState::Normal,
                                                            false);
        shape->SetGraphicsStyleId(pStyleManager->GetGraphicsStyleIdByCategoryUid(pPipe->GetCategoryUid()));
        if (!isRiser)
            MepCurveRegenGRepUtils::CopyModelGRepBoxToViewSpecificGRepBox(shape.get(), m_OwnerElement, points);
        return shape;
    }
} // namespace tavo
