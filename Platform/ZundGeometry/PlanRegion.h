// Rooms in the plan: what lines and arcs that cross, touch and overlap enclose around a point.
#pragma once

#include <algorithm>

#include "ZundGeometry/PlanCurve.h"

namespace zund
{
    // A plain one, since most of a search is comparing them.
    struct PlanBox
    {
        double Left = Constants::MATH_INFINITY, Right = Constants::MATH_NEGINFINITY;
        double Bottom = Constants::MATH_INFINITY, Top = Constants::MATH_NEGINFINITY;

        void Merge(const Vector2d& point)
        {
            Left = std::min(Left, point.GetX()), Right = std::max(Right, point.GetX());
            Bottom = std::min(Bottom, point.GetY()), Top = std::max(Top, point.GetY());
        }
        void Merge(const PlanCurve& curve) // of an arc its whole circle
        {
            const Vector2d reach(curve.Radius, curve.Radius);
            Merge(curve.IsArc() ? curve.Center - reach : curve.Start);
            Merge(curve.IsArc() ? curve.Center + reach : curve.End);
        }
        bool IsNear(const PlanBox& other, double tolerance) const
        {
            return Left <= other.Right + tolerance && other.Left <= Right + tolerance && Bottom <= other.Top + tolerance && other.Bottom <= Top + tolerance;
        }
    };

    // The smallest region around the point: its outline, then its holes; those that touch it or each other have that corner cut off.
    // Empty when nothing encloses the point. Curves nearer to each other than the tolerance meet; what leads nowhere encloses nothing.
    std::vector<PlanLoop> FindRegion(const std::vector<PlanCurve>& curves, const Vector2d& point, double tolerance);

    bool IsInRegion(const std::vector<PlanLoop>& loops, const Vector2d& point); // within the outline and outside the holes
} // namespace zund
