// Where a curve turns when a grip is dragged, and how a vertical one shows in a plan view: a symbol at the point where the
// view sees it.
#pragma once

#include "TavoModel/GRepNode/GRepNodeIdManager.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/IPipeFitting.h"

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
        static const IConnector* GetPresentConnector(const zund::IModelView* view,
                                                     const IConnectorManager* connectors); // the connected end in the view's range, the upper first
        // What the fitting at that end says about the symbol; nothing is written where there is none.
        static void GetPipeAscendDescentSymbolDirection(const zund::IModelView* view, const IPipe* pipe, bool& isAscend, bool& isElbow, bool& isTee,
                                                        zund::Vector3d& direction);
        static zund::Vector3d GetElbowDirection(const IPipeFitting* fitting, int32_t connectorId); // in which the elbow's outlet leaves it
        static zund::Vector3d GetTDirection(const IPipeFitting* fitting);                          // of the main run

        // --- symbols, in the plane through the centre parallel to the work plane; null when none can be made ---
        static zund::OwnerPtr<zund::IGraphicsNodeGroup> CreatePipeVerticalGNodeGroup(const GRepNodeIdManager* ids, const zund::IModelView* view,
                                                                                     const IPipe* pipe, const zund::Vector3d& centre, double diameter);
        static zund::OwnerPtr<zund::IGraphicsNodeGroup> CreateVerticalCircleGNodeGroup(const GRepNodeIdManager* ids, const zund::Coordinate3d& plane,
                                                                                       const zund::Vector3d& centre, double diameter);
        static zund::OwnerPtr<zund::IGraphicsNodeGroup> CreateCrossLinesGNodeGroup(const GRepNodeIdManager* ids, const zund::Coordinate3d& plane,
                                                                                   const zund::Vector3d& centre, double halfLength);

        static void AdjustEdgeVisibility(zund::IGraphicsBRepBody* body); // hides the edges of round faces; none is snapped to
    };

    void SetMepCurveGripPointsPositionAroundOnePoint(IMepCurve* curve, int index, const zund::Vector3d& newPoint, const zund::Vector3d& pivot);
} // namespace tavo
