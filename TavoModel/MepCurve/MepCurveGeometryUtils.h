// What happens to a curve when the grip at one of its ends is dragged: it turns about a point, in the plane of the view.
#pragma once

#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class MepCurveGeometryUtils
    {
    public:
        // The curve's other end; its corner with the next curve, when an elbow, tee or tap joins them there.
        static zund::Vector3d GetRotatePointOnDraggingGripPoint(const IMepCurve* curve, int32_t gripIndex);
    };

    void SetMepCurveGripPointsPositionAroundOnePoint(IMepCurve* curve, int index, const zund::Vector3d& newPoint, const zund::Vector3d& pivot);
} // namespace tavo
