// Plan lines and arcs as plain numbers: what areas, crossings, outlines and solids are computed from.
#pragma once

#include <utility>
#include <vector>

#include "ZundMath/Vector.h"

namespace zund
{
    struct PlanCurve
    {
        Vector2d Start;
        Vector2d End;
        Vector2d Center;
        double Radius = 0; // 0: a line
        double StartAngle = 0;
        double Sweep = 0; // positive counter-clockwise

        static PlanCurve MakeLine(const Vector2d& start, const Vector2d& end);
        static PlanCurve MakeArc(const Vector2d& center, double radius, double startAngle, double sweep);

        bool IsArc() const { return Radius > 0; }
        double GetLength() const { return IsArc() ? Radius * std::fabs(Sweep) : Vector2dUtils::Distance(Start, End); }
        Vector2d GetPoint(double parameter) const;        // by length from 0 at the start
        Vector2d GetTangent(double parameter) const;      // unit vector
        double GetParameter(const Vector2d& point) const; // of the point beside it; on an arc the turn nearest to its middle
        bool HasAngle(double angle) const;                // whether the arc passes this angle of its circle
    };

    using PlanLoop = std::vector<PlanCurve>;

    // The positions, by length on either curve, at which two curves meet within their ends. True when they run along each
    // other for a stretch, which gives no positions.
    bool FindMeetings(const PlanCurve& first, const PlanCurve& second, double tolerance, std::vector<std::pair<double, double>>& parameters);

    // Positive for a counter-clockwise loop. The moment divided by the area is the centroid.
    struct LoopMeasure
    {
        double Area = 0;
        Vector2d Moment;
    };
    LoopMeasure MeasureLoop(const PlanLoop& loop);

    bool IsSimpleLoop(const PlanLoop& loop); // closed, encloses an area, does not cross or touch itself
    bool IsInsideLoop(const PlanLoop& loop, const Vector2d& point);
    Vector2d GetExtremePoint(const PlanLoop& loop, const Vector2d& direction); // the point furthest that way
    // The loop with each of its curves moved outwards by its distance, the corners with them; empty where they no longer meet.
    PlanLoop OffsetLoop(const PlanLoop& loop, const std::vector<double>& distances);

    // The first loop is the outline, the others are holes: apart from each other and within the outline.
    bool IsValidRegion(const std::vector<PlanLoop>& loops);
    LoopMeasure MeasureRegion(const std::vector<PlanLoop>& loops); // positive, the holes taken off
    Vector2d GetPointInRegion(const std::vector<PlanLoop>& loops);

    // How far an arc runs from one angle to another; a full turn when they are equal or a turn apart. Negative for a clockwise one.
    double GetSweep(double startAngle, double endAngle, bool counterClockwise);
} // namespace zund
