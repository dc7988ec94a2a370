// The plan of a room: what its walls, columns and separators enclose, and the lines that mark it.
#pragma once

#include "ZundGeometry/Polygon.h"
#include "ZundModel/IDocument.h"

namespace zund
{
    class IPlane;
}

namespace tavo
{
    class SpaceUtils
    {
    public:
        static zund::OwnerPtr<zund::ICurve3d> ICurve2dToICurve3d(const zund::ICurve2d* curve, const zund::Coordinate3d& frame);
        // The outline, then what stands within. Null when the elements don't enclose the point, and for one in a wall or column.
        static zund::OwnerPtr<zund::IPolygon> ComputeSpaceRegion(zund::IDocument* document, const std::vector<zund::ElementId>& referenceElements,
                                                                 const zund::Vector3d& point);
        // Two lines through the point, along the axes of the plane and from side to side of the outline, which is given in the plane.
        static bool GetReferenceLines(const zund::IPlane* plane, const zund::IPolygon* outline, const zund::Vector3d& point,
                                      std::vector<zund::OwnerPtr<zund::ICurve3d>>& lines);
        // The chain as it lies when it is drawn in the frame, a level one.
        static zund::OwnerPtr<zund::IPolyCurve> MakePolyCurve(const zund::PlanLoop& curves, const zund::Coordinate3d& frame = {});
    };
} // namespace tavo
