// Where a curve turns when a grip is dragged, and how a vertical one shows in a plan view: a symbol at the point where the
// view sees it.
#pragma once

#include <functional>

#include "TavoModel/GRepNode/GRepNodeIdManager.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class MepCurveGeometryUtils
    {
    public:
        // The curve's other end; its corner with the next curve, when an elbow, tee or tap joins them there.
        static zund::Vector3d GetRotatePointOnDraggingGripPoint(const IMepCurve* curve, int32_t gripIndex);

        // --- what a view sees of a vertical curve ---
        static zund::Vector3d GetCanSeePoint(const zund::IModelView* view, const IMepCurve* curve); // where its plan symbol stands
        static bool IsInModelViewRange(const zund::IModelView* view, double height);

        // --- symbols, in the plane through the centre parallel to the work plane; null when none can be made ---
        static zund::OwnerPtr<zund::IGraphicsNodeGroup> CreateVerticalCircleGNodeGroup(const GRepNodeIdManager* ids, const zund::Coordinate3d& plane,
                                                                                       const zund::Vector3d& centre, double diameter);
        static zund::OwnerPtr<zund::IGraphicsNodeGroup> CreateCrossLinesGNodeGroup(const GRepNodeIdManager* ids, const zund::Coordinate3d& plane,
                                                                                   const zund::Vector3d& centre, double halfLength);

        // Of pipes and conduits: a circle, as large as the curve and with cross lines at fine detail, else of one size on the sheet.
        using CircleBuilder =
            std::function<zund::OwnerPtr<zund::IGraphicsNodeGroup>(const zund::Coordinate3d& plane, const zund::Vector3d& centre, double diameter)>;
        static void AddRoundRiserSymbol(const IMepCurve& curve, zund::IGraphicsElementShape& shape, GRepNodeIdManager& ids, const zund::IModelView& view,
                                        const CircleBuilder& createCircle);

        static void AdjustEdgeVisibility(zund::IGraphicsBRepBody* body); // hides the edges of round faces; none is snapped to
    };

    void SetMepCurveGripPointsPositionAroundOnePoint(IMepCurve* curve, int index, const zund::Vector3d& newPoint, const zund::Vector3d& pivot);
} // namespace tavo
