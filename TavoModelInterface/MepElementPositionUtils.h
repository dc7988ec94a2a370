// Gives elements their places: a geometry on a plane, as a rule a level. What the element had is replaced, and no move is
// announced. False when the position can't be made.
#pragma once

#include "ZundGeometry/Polygon.h"
#include "ZundModel/IElement.h"

namespace tavo
{
    class MepElementPositionUtils
    {
    public:
        static zund::IPositionAssociatedPlane* GetAssociatedPlane(zund::IElement* element); // null for an element without place

        // Points and the single curve are given in the world.
        static bool CreateCurve3dOnMepPositionSingleAssociatedPlaneWithTwoOffsetsPosition(zund::IElement* element, const zund::ElementId& planeId,
                                                                                          const std::vector<zund::Vector3d>& startAndEnd, bool positionFlag,
                                                                                          double positionValue);
        static bool CreateCurve3dOnMepPositionSingleAssociatedPlaneWithTwoOffsetsPosition(zund::IElement* element, const zund::ElementId& planeId,
                                                                                          zund::OwnerPtr<zund::ICurve3d> curve);
        // At the given height above the plane; 0 keeps the point's own.
        static bool CreatePoint3dOnPositionSingleAssociatedPlanePosition(zund::IElement* element, const zund::ElementId& planeId, double offset,
                                                                         const zund::Vector3d& point);

        // Frames, plan paths and chains are given in the coordinates of the plane.
        static bool CreatePoint3dOnPositionSingleAssociatedPlanePosition(zund::IElement* element, const zund::ElementId& planeId,
                                                                         const zund::Coordinate3d& frame);
        static bool CreateCoordinateOnCurve3dOnPositionSingleAssociatedPlanePosition(zund::IElement* element, const zund::ElementId& planeId,
                                                                                     const zund::Coordinate3d& frame); // of an air terminal on its duct
        static bool CreatePolyCurve2dOnSingleAssociatedPlanePosition(zund::IElement* element, const zund::ElementId& planeId, double offset,
                                                                     zund::OwnerPtr<zund::IPolyCurve> path);
        static bool CreatePolyCurve3dOnSingleAssociatedPlanePosition(zund::IElement* element, const zund::ElementId& planeId, double offset,
                                                                     std::vector<zund::OwnerPtr<zund::ICurve3d>> curves); // lifted by the offset
    };
} // namespace tavo
