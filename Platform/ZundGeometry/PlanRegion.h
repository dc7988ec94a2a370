// Rooms in the plan: what lines and arcs that cross, touch and overlap enclose around a point.
#pragma once

#include "ZundGeometry/PlanCurve.h"

namespace zund
{
    // The smallest region around the point: its outline, then its holes. Empty when nothing encloses the point, and for an outline
    // or a hole that touches itself. Curves nearer to each other than the tolerance meet; what leads nowhere encloses nothing.
    std::vector<PlanLoop> FindRegion(const std::vector<PlanCurve>& curves, const Vector2d& point, double tolerance);

    bool IsInRegion(const std::vector<PlanLoop>& loops, const Vector2d& point); // within the outline and outside the holes
} // namespace zund
