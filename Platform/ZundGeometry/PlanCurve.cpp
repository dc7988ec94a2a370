/*
 * Computes where plan lines and arcs meet, and from that measures loops, offsets them, checks them
 * and finds points in them. A position on a curve is a length from its start, and both ends of a
 * curve are stored, so that neighbours in a loop can be compared directly. FindMeetings picks the
 * routine for the pair of shapes, and the checks for simple loops and valid regions rest on it.
 * Signed areas tell which way a loop runs, and offsetting uses that sign to know where the outside
 * lies. The functions share no state; regions expect their outline as the first loop and holes
 * after it.
 */
#include "ZundGeometry/PlanCurve.h"

#include <algorithm>

#include "ZundGeometry/PlanRegion.h"
#include "ZundMath/MathUtils.h"

namespace zund
{
    namespace
    {
        // Used where the caller passes no tolerance, as in the checks of loops and regions.
        constexpr double Tolerance = Constants::DOUBLE_EPS;
        constexpr double JointTolerance = 1e-3; // a crossing this near to the joint of two curves is the joint itself

        // Positive when b points to the left of a. With a of unit length it is the distance of b's
        // tip from the line along a: (1, 0) and (0, 2) give 2.
        double Cross(const Vector2d& a, const Vector2d& b)
        {
            return a.GetX() * b.GetY() - a.GetY() * b.GetX();
        }
        Vector2d ToDirection(double angle)
        {
            return {std::cos(angle), std::sin(angle)};
        }
        double ToAngle(const Vector2d& direction)
        {
            return std::atan2(direction.GetY(), direction.GetX());
        }
        double ToOneTurn(double angle) // 0 to 2π
        {
            // fmod keeps the sign of the angle, so a negative rest is lifted by a turn: -π/2
            // becomes 3π/2.
            const double turned = std::fmod(angle, Constants::MATH_2PI);
            return turned < 0 ? turned + Constants::MATH_2PI : turned;
        }

        // The tolerance is a length, as the parameter is, and lets a point lie slightly before the
        // start or beyond the end.
        bool IsOn(const PlanCurve& curve, double parameter, double tolerance)
        {
            return parameter >= -tolerance && parameter <= curve.GetLength() + tolerance;
        }
        // Keeps the point when it lies within the ends of both curves.
        void AddMeeting(const PlanCurve& first, const PlanCurve& second, const Vector2d& point, double tolerance,
                        std::vector<std::pair<double, double>>& parameters)
        {
            // GetParameter only projects, so the point must already lie on the line or circle of
            // both curves; what is decided here is whether it falls between their ends.
            const double onFirst = first.GetParameter(point);
            const double onSecond = second.GetParameter(point);
            if (IsOn(first, onFirst, tolerance) && IsOn(second, onSecond, tolerance))
                parameters.emplace_back(onFirst, onSecond);
        }

        // For curves on one line or circle: whether they share a stretch. Where only their ends touch, they meet.
        bool ShareStretch(const PlanCurve& first, const PlanCurve& second, double tolerance, std::vector<std::pair<double, double>>& parameters)
        {
            // Points within the tolerance of an end do not count, so curves that merely follow one
            // another share nothing.
            const auto hasInside = [&](const PlanCurve& curve, const Vector2d& point) {
                const double parameter = curve.GetParameter(point);
                return parameter > tolerance && parameter < curve.GetLength() - tolerance;
            };
            // Asked both ways, since the shorter curve may lie wholly within the longer. The
            // middle is needed for equal curves: two lines from 0 to 10 have no end inside each
            // other, but the middle at 5 is.
            for (const auto& [curve, other] : {std::pair(&first, &second), std::pair(&second, &first)})
                for (const Vector2d& point : {other->Start, other->GetPoint(other->GetLength() / 2), other->End})
                    if (hasInside(*curve, point))
                        return true;
            // Both ends may be reported: two halves of one circle meet twice.
            for (const Vector2d& point : {second.Start, second.End})
                if (first.Start == point || first.End == point)
                    AddMeeting(first, second, point, tolerance, parameters);
            return false;
        }

        bool MeetLines(const PlanCurve& first, const PlanCurve& second, double tolerance, std::vector<std::pair<double, double>>& parameters)
        {
            const Vector2d a = first.GetTangent(0), b = second.GetTangent(0), between = second.Start - first.Start;
            const double sine = Cross(a, b);
            // The tangents are unit vectors, so the sine times the shorter length is how far that
            // line strays from parallel. Within the tolerance the lines count as parallel, which
            // also keeps tiny sines out of the division below. Parallel lines can only share a
            // stretch or an end if they lie on one line.
            if (std::fabs(sine) * std::min(first.GetLength(), second.GetLength()) <= tolerance)
                return std::fabs(Cross(a, between)) <= tolerance && ShareStretch(first, second, tolerance, parameters);
            // Solves first.Start + a * onFirst = second.Start + b * onSecond. For (0, 0) to (10,
            // 0) and (4, -3) to (4, 3), between is (4, -3) and sine is 1, which gives 4 on the
            // first and 3 on the second.
            const double onFirst = Cross(between, b) / sine, onSecond = Cross(between, a) / sine;
            if (IsOn(first, onFirst, tolerance) && IsOn(second, onSecond, tolerance))
                parameters.emplace_back(onFirst, onSecond);
            return false;
        }

        // Points beside `foot` at the half chord on either side; one point where the curves only touch.
        void AddChordEnds(const PlanCurve& first, const PlanCurve& second, const Vector2d& foot, const Vector2d& direction, double halfChord, double tolerance,
                          std::vector<std::pair<double, double>>& parameters)
        {
            // Each end is tested by itself, since the line or arc may stop before one of them.
            AddMeeting(first, second, foot + direction * halfChord, tolerance, parameters);
            if (halfChord > 0)
                AddMeeting(first, second, foot - direction * halfChord, tolerance, parameters);
        }

        void MeetLineAndArc(const PlanCurve& line, const PlanCurve& arc, double tolerance, std::vector<std::pair<double, double>>& parameters)
        {
            const Vector2d direction = line.GetTangent(0), toCenter = arc.Center - line.Start;
            // How far the centre lies from the endless line; the ends of the line are checked
            // later in AddMeeting.
            const double distance = std::fabs(Cross(direction, toCenter));
            if (distance > arc.Radius + tolerance)
                return;
            // Touching gives one point instead of two almost equal ones, and keeps the root from a
            // negative number when the distance slightly exceeds the radius. Otherwise a radius of
            // 5 at a distance of 3 gives a half chord of 4.
            const bool isTouching = arc.Radius - distance <= tolerance;
            const double halfChord = isTouching ? 0.0 : std::sqrt(arc.Radius * arc.Radius - distance * distance);
            // The dot product is the length along the line to the point nearest to the centre. The
            // line's position comes first in each pair, which FindMeetings relies on.
            AddChordEnds(line, arc, line.Start + direction * direction.Dot(toCenter), direction, halfChord, tolerance, parameters);
        }

        bool MeetArcs(const PlanCurve& first, const PlanCurve& second, double tolerance, std::vector<std::pair<double, double>>& parameters)
        {
            const Vector2d between = second.Center - first.Center;
            const double distance = between.GetLength(), a = first.Radius, b = second.Radius;
            // Circles round one centre have no direction between their centres, so they must leave
            // before the division by the distance. They meet only if their radii agree too.
            if (distance <= tolerance)
                return std::fabs(a - b) <= tolerance && ShareStretch(first, second, tolerance, parameters);
            // The circles lie too far apart, or one lies within the other without touching it.
            if (distance > a + b + tolerance || distance < std::fabs(a - b) - tolerance)
                return false;
            const Vector2d direction = between * (1 / distance);
            // Length from the first centre to the chord through both crossings. Radii of 5 and 5
            // at a distance of 8 give 64 / 16 = 4, and so a half chord of 3.
            const double toFoot = (distance * distance + a * a - b * b) / (2 * distance);
            // Touching from outside or from inside. The sign of toFoot tells on which side: radii
            // of 2 and 5 at a distance of 3 give -2, so the point lies behind the first centre as
            // seen from the second.
            const bool isTouching = std::fabs(distance - (a + b)) <= tolerance || std::fabs(distance - std::fabs(a - b)) <= tolerance;
            if (isTouching)
                AddMeeting(first, second, first.Center + direction * std::copysign(a, toFoot), tolerance, parameters);
            else
                AddChordEnds(first, second, first.Center + direction * toFoot, Vector2d(-direction.GetY(), direction.GetX()),
                             std::sqrt(std::max(0.0, a * a - toFoot * toFoot)), tolerance, parameters);
            return false;
        }

        // What the curve adds to the turns that a loop makes round the point.
        double GetAngleSeenFrom(const PlanCurve& curve, const Vector2d& point)
        {
            const Vector2d start = curve.Start - point, end = curve.End - point;
            // The angle of the chord, at most half a turn either way. An arc of 270°
            // counter-clockwise seen from its centre gives -90° here, which the last line turns
            // into 270°.
            const double chordAngle = std::atan2(Cross(start, end), start.Dot(end));
            // From outside the circle, arc and chord span the same angle, because the point cannot
            // lie between them.
            if (!curve.IsArc() || Vector2dUtils::Distance(curve.Center, point) >= curve.Radius)
                return chordAngle;
            // A full circle starts where it ends, so its chord angle says nothing; from inside it
            // makes one whole turn.
            if (std::fabs(curve.Sweep) >= Constants::MATH_2PI)
                return std::copysign(Constants::MATH_2PI, curve.Sweep);
            // From between arc and chord one looks round the other way; from the chord itself half a turn, along with the arc.
            return chordAngle * curve.Sweep < 0 ? chordAngle + std::copysign(Constants::MATH_2PI, curve.Sweep) : chordAngle;
        }

        // Stops at the first meeting, so the list is still empty whenever the next pair is asked.
        // Touching counts as not apart.
        bool AreApart(const PlanLoop& first, const PlanLoop& second)
        {
            std::vector<std::pair<double, double>> meetings;
            for (const PlanCurve& a : first)
                for (const PlanCurve& b : second)
                    if (FindMeetings(a, b, Tolerance, meetings) || !meetings.empty())
                        return false;
            return true;
        }

        // The heights between which no curve begins, ends or turns back.
        std::vector<double> GetLevels(const std::vector<PlanLoop>& loops)
        {
            std::vector<double> levels;
            for (const PlanLoop& loop : loops)
                for (const PlanCurve& curve : loop)
                {
                    // The start is enough, since in a closed loop the end of a curve is the start
                    // of the next.
                    levels.push_back(curve.Start.GetY());
                    // An arc turns back at the top and bottom of its circle, if it passes them.
                    for (const double side : {1.0, -1.0})
                        if (curve.IsArc() && curve.HasAngle(side * Constants::MATH_PI_2))
                            levels.push_back(curve.Center.GetY() + side * curve.Radius);
                }
            std::sort(levels.begin(), levels.end());
            return levels;
        }
        std::vector<double> CutAtHeight(const std::vector<PlanLoop>& loops, double y)
        {
            std::vector<double> cuts;
            for (const PlanLoop& loop : loops)
                for (const PlanCurve& curve : loop)
                {
                    const double rise = curve.IsArc() ? y - curve.Center.GetY() : 0.0;
                    // A height equal to an end counts as above it, so a joint at y is not cut
                    // twice, and level lines are left out before the division by their rise. From
                    // (0, 0) to (10, 4) the height 1 cuts at 10 * 1 / 4 = 2.5.
                    if (!curve.IsArc() && (curve.Start.GetY() < y) != (curve.End.GetY() < y))
                        cuts.push_back(curve.Start.GetX() +
                                       (curve.End.GetX() - curve.Start.GetX()) * (y - curve.Start.GetY()) / (curve.End.GetY() - curve.Start.GetY()));
                    // Lines are done by now; a circle that y misses or only touches gives no cut.
                    if (!curve.IsArc() || std::fabs(rise) >= curve.Radius)
                        continue;
                    const double run = std::sqrt(curve.Radius * curve.Radius - rise * rise);
                    // The height cuts the circle on both sides of its centre, but the arc may pass
                    // only one of these points, or neither.
                    for (const double side : {run, -run})
                        if (curve.HasAngle(std::atan2(rise, side)))
                            cuts.push_back(curve.Center.GetX() + side);
                }
            std::sort(cuts.begin(), cuts.end());
            return cuts;
        }
    } // namespace

    double GetSweep(double startAngle, double endAngle, bool counterClockwise)
    {
        constexpr double equalAngles = 1e-10; // far below the angle of the shortest arc of the greatest radius
        // Measured in the direction of travel. From 350° to 10° the way is 20° counter-clockwise,
        // but 340° clockwise, returned as -340°.
        double sweep = ToOneTurn(counterClockwise ? endAngle - startAngle : startAngle - endAngle);
        // Rounding may leave equal angles just above 0 or just below a turn; both mean a full
        // circle and not an arc without length.
        if (sweep <= equalAngles || sweep >= Constants::MATH_2PI - equalAngles)
            sweep = Constants::MATH_2PI;
        return counterClockwise ? sweep : -sweep;
    }

    PlanCurve PlanCurve::MakeLine(const Vector2d& start, const Vector2d& end)
    {
        // The radius stays 0, which is what makes the curve a line.
        return {.Start = start, .End = end, .Center = {}};
    }
    PlanCurve PlanCurve::MakeArc(const Vector2d& center, double radius, double startAngle, double sweep)
    {
        const Vector2d start = center + ToDirection(startAngle) * radius;
        // A full circle takes over its start unchanged. Computed afresh, the cosine and sine a
        // turn later could differ in the last digits and the loop would not close.
        const Vector2d end = std::fabs(sweep) >= Constants::MATH_2PI ? start : center + ToDirection(startAngle + sweep) * radius;
        return {start, end, center, radius, startAngle, sweep};
    }
    Vector2d PlanCurve::GetPoint(double parameter) const
    {
        // The line must have a length, since the parameter is divided by it.
        if (!IsArc())
            return Start + (End - Start) * (parameter / GetLength());
        // Length over radius is the angle travelled, applied in the direction of the sweep.
        // Parameters count from 0 upwards.
        return Center + ToDirection(StartAngle + std::copysign(parameter / Radius, Sweep)) * Radius;
    }
    Vector2d PlanCurve::GetTangent(double parameter) const
    {
        if (!IsArc())
            return (End - Start).Normalize();
        // A quarter turn from the radius towards the sweep: at angle 0 a counter-clockwise arc
        // leads to 90°, a clockwise one to -90°.
        return ToDirection(StartAngle + std::copysign(parameter / Radius, Sweep) + std::copysign(Constants::MATH_PI_2, Sweep));
    }
    double PlanCurve::GetParameter(const Vector2d& point) const
    {
        if (!IsArc())
            return GetTangent(0).Dot(point - Start);
        // The angle from the start in the direction of travel, possibly whole turns off.
        const double turned = std::copysign(1.0, Sweep) * (ToAngle(point - Center) - StartAngle);
        // Rounds to the turn that brings the point nearest to the arc's middle. With a start at
        // 170° and a sweep of 40°, a point at -170° has turned -340°; (20 + 340) / 360 is one
        // turn, so it lies 20° along. A point just before the start thus comes out slightly
        // negative and stays within reach of a tolerance.
        const double turnsToMiddle = (std::fabs(Sweep) / 2 - turned) / Constants::MATH_2PI;
        return Radius * (turned + Constants::MATH_2PI * std::ceil(turnsToMiddle - 0.5));
    }
    bool PlanCurve::HasAngle(double angle) const
    {
        // There is no tolerance: an angle just before the start comes out as nearly a whole turn
        // and fails, except on a full circle.
        return ToOneTurn(std::copysign(1.0, Sweep) * (angle - StartAngle)) <= std::fabs(Sweep);
    }

    bool FindMeetings(const PlanCurve& first, const PlanCurve& second, double tolerance, std::vector<std::pair<double, double>>& parameters)
    {
        if (first.IsArc() && second.IsArc())
            return MeetArcs(first, second, tolerance, parameters);
        if (!first.IsArc() && !second.IsArc())
            return MeetLines(first, second, tolerance, parameters);
        // A line and an arc cannot run along each other, hence false in either order.
        if (second.IsArc())
            return MeetLineAndArc(first, second, tolerance, parameters), false;
        // Meetings are appended, so the list may hold earlier ones. Only those added here have the
        // line first and must be swapped.
        const size_t known = parameters.size();
        MeetLineAndArc(second, first, tolerance, parameters);
        for (size_t i = known; i < parameters.size(); ++i)
            std::swap(parameters[i].first, parameters[i].second);
        return false;
    }

    LoopMeasure MeasureLoop(const PlanLoop& loop)
    {
        LoopMeasure measure;
        if (loop.empty())
            return measure;
        const Vector2d origin = loop.front().Start; // near the loop, so that no digits are lost far from (0, 0)
        const auto add = [&](double area, const Vector2d& centroid) {
            measure.Area += area;
            measure.Moment = measure.Moment + centroid * area;
        };
        for (const PlanCurve& curve : loop)
        {
            const Vector2d start = curve.Start - origin, end = curve.End - origin;
            // The triangle from the origin to the curve's ends, signed by its direction, so
            // whatever lies outside the loop cancels. A square of side 2 gets 0 + 2 + 2 + 0 = 4.
            add(Cross(start, end) / 2, (start + end) * (1.0 / 3));
            if (!curve.IsArc())
                continue;
            // The part between arc and chord.
            const double halfSine = std::sin(curve.Sweep / 2);
            // Carries the sign of the sweep: half a circle of radius 2 adds 2π counter-clockwise
            // and takes off 2π clockwise.
            const double area = curve.Radius * curve.Radius * (curve.Sweep - std::sin(curve.Sweep)) / 2;
            // Enters the part as if its weight lay at the arc's centre; the next term adds the
            // shift towards the arc's middle. Split this way, nothing is divided by the area,
            // which nearly vanishes on flat arcs.
            add(area, curve.Center - origin);
            measure.Moment =
                measure.Moment + ToDirection(curve.StartAngle + curve.Sweep / 2) * (2.0 / 3 * std::pow(curve.Radius, 3) * halfSine * halfSine * halfSine);
        }
        // Moves the moment back from the local origin to (0, 0); the area does not depend on it.
        measure.Moment = measure.Moment + origin * measure.Area;
        return measure;
    }

    bool IsSimpleLoop(const PlanLoop& loop)
    {
        double length = 0;
        for (size_t i = 0; i < loop.size(); ++i)
        {
            length += loop[i].GetLength();
            // The last curve must lead back to the first; a single full circle is its own
            // neighbour.
            if (loop[i].End != loop[(i + 1) % loop.size()].Start)
                return false;
        }
        // Compared with the length, so that a long strip about as thin as the tolerance does not
        // pass as an area.
        if (loop.empty() || std::fabs(MeasureLoop(loop).Area) <= Tolerance * length)
            return false;
        std::vector<std::pair<double, double>> meetings;
        for (size_t i = 0; i < loop.size(); ++i)
            for (size_t j = i + 1; j < loop.size(); ++j)
            {
                meetings.clear();
                if (FindMeetings(loop[i], loop[j], Tolerance, meetings))
                    return false;
                // In a loop of two curves the second is both next and previous, so both joints are
                // allowed.
                const bool isNext = j == i + 1, isPrevious = i == 0 && j == loop.size() - 1;
                for (const auto& [onFirst, onSecond] : meetings)
                {
                    // Neighbours may meet at their joint but nowhere else, as a line and an arc
                    // could.
                    const Vector2d point = loop[i].GetPoint(onFirst);
                    const bool isJoint = (isNext && Vector2dUtils::Distance(point, loop[i].End) <= JointTolerance) ||
                                         (isPrevious && Vector2dUtils::Distance(point, loop[i].Start) <= JointTolerance);
                    if (!isJoint)
                        return false;
                }
            }
        return true;
    }

    bool IsInsideLoop(const PlanLoop& loop, const Vector2d& point)
    {
        double angle = 0;
        for (const PlanCurve& curve : loop)
            angle += GetAngleSeenFrom(curve, point);
        // For a simple loop the sum is a whole turn either way from inside and 0 from outside.
        // Half a turn separates the two despite rounding, whichever way the loop runs.
        return std::fabs(angle) > Constants::MATH_PI;
    }

    Vector2d GetExtremePoint(const PlanLoop& loop, const Vector2d& direction)
    {
        const Vector2d unit = Vector2d(direction).Normalize(0.0);
        Vector2d furthest;
        // Lets the first point win at once; among equally far ones the earliest stays.
        double reach = Constants::MATH_NEGINFINITY;
        const auto consider = [&](const Vector2d& point) {
            if (point.Dot(unit) > reach)
            {
                furthest = point;
                reach = point.Dot(unit);
            }
        };
        for (const PlanCurve& curve : loop)
        {
            consider(curve.Start);
            // Between its ends an arc reaches furthest where its radius points in the direction
            // asked for; a line is furthest at an end.
            if (curve.IsArc() && curve.HasAngle(ToAngle(unit)))
                consider(curve.Center + unit * curve.Radius);
        }
        return furthest;
    }

    PlanLoop OffsetLoop(const PlanLoop& loop, const std::vector<double>& distances)
    {
        const double side = MeasureLoop(loop).Area > 0 ? 1 : -1; // where the inside lies: 1 for the left
        PlanLoop moved;
        for (size_t i = 0; i < loop.size(); ++i)
        {
            const PlanCurve& curve = loop[i];
            // Right of the tangent is outside for a counter-clockwise loop, and side flips it for
            // a clockwise one. There is one distance per curve, in the same order.
            const Vector2d tangent = curve.GetTangent(0), out = Vector2d(tangent.GetY(), -tangent.GetX()) * (side * distances[i]);
            // An arc that bulges outwards grows and a hollow one shrinks: radius 10 moved by 2
            // becomes 12 or 8.
            const double radius = curve.Radius + (curve.Sweep * side > 0 ? distances[i] : -distances[i]);
            if (curve.IsArc() && radius <= Tolerance)
                return {};
            moved.push_back(curve.IsArc() ? PlanCurve::MakeArc(curve.Center, radius, curve.StartAngle, curve.Sweep)
                                          : PlanCurve::MakeLine(curve.Start + out, curve.End + out));
        }
        for (size_t i = 0; i < moved.size(); ++i)
        {
            PlanCurve &curve = moved[i], &next = moved[(i + 1) % moved.size()];
            // Curves may still meet after the move, as where a line runs smoothly into an arc and
            // both have the same distance.
            if (curve.End == next.Start)
                continue;
            const Vector2d along = loop[i].GetTangent(0), onwards = loop[(i + 1) % loop.size()].GetTangent(0);
            const double sine = Cross(along, onwards);
            // A gap is closed only between two lines that are not parallel; with an arc the loop
            // is given up.
            if (curve.IsArc() || next.IsArc() || std::fabs(sine) <= Constants::ANGLE_EPS)
                return {};
            // Lengthens or shortens both lines to their crossing. With the lower edge moved to (0,
            // -1) and the right one to (11, 0), the corner becomes (11, -1). Directions come from
            // the original loop, which these changes leave alone.
            curve.End = next.Start = curve.Start + along * (Cross(next.Start - curve.Start, onwards) / sine);
        }
        // A result that crosses itself or runs the other way round is given up.
        return IsSimpleLoop(moved) && MeasureLoop(moved).Area * side > 0 ? moved : PlanLoop();
    }

    bool IsValidRegion(const std::vector<PlanLoop>& loops)
    {
        if (loops.empty() || !std::all_of(loops.begin(), loops.end(), IsSimpleLoop))
            return false;
        std::vector<PlanBox> boxes(loops.size());
        for (size_t i = 0; i < loops.size(); ++i)
            for (const PlanCurve& curve : loops[i])
                boxes[i].Merge(curve);
        // Once two loops are apart, one point of each tells whether it lies within the other. The
        // outline is compared with each hole even when their boxes are far apart, because a hole
        // must lie inside it; two holes with distant boxes need no test.
        for (size_t i = 0; i < loops.size(); ++i)
            for (size_t j = i + 1; j < loops.size(); ++j)
                if ((i == 0 || boxes[i].IsNear(boxes[j], Tolerance)) &&
                    (!AreApart(loops[i], loops[j]) || IsInsideLoop(loops[i], loops[j].front().Start) != (i == 0) ||
                     IsInsideLoop(loops[j], loops[i].front().Start)))
                    return false;
        return true;
    }

    LoopMeasure MeasureRegion(const std::vector<PlanLoop>& loops)
    {
        LoopMeasure region;
        for (size_t i = 0; i < loops.size(); ++i)
        {
            const LoopMeasure loop = MeasureLoop(loops[i]);
            // The outline counts as positive and a hole as negative whichever way they run: an
            // outline of 100 and a hole of 4 give 96.
            const double sign = (loop.Area > 0) == (i == 0) ? 1.0 : -1.0;
            region.Area += sign * loop.Area;
            region.Moment = region.Moment + loop.Moment * sign;
        }
        return region;
    }

    Vector2d GetPointInRegion(const std::vector<PlanLoop>& loops)
    {
        // The middle of the roomiest place on lines drawn half-way between the heights at which the outline changes.
        const std::vector<double> levels = GetLevels(loops);
        // Stays as it is when no place is found.
        Vector2d best;
        double bestRoom = 0;
        for (size_t i = 1; i < levels.size(); ++i)
        {
            const double height = levels[i] - levels[i - 1], y = (levels[i] + levels[i - 1]) / 2;
            // The room is at most the height of the strip, so this one could not win. Equal levels
            // are skipped here too.
            if (height <= bestRoom)
                continue;
            const std::vector<double> cuts = CutAtHeight(loops, y);
            for (size_t j = 1; j < cuts.size(); ++j)
            {
                // A plain rectangle of 10 by 4 is cut at height 2 from 0 to 10; the room is 4 and
                // the point (5, 2).
                const double room = std::min(height, cuts[j] - cuts[j - 1]);
                const Vector2d middle((cuts[j] + cuts[j - 1]) / 2, y);
                // The stretch between two cuts may be a hole or lie outside. The cheap comparison
                // comes first.
                if (room > bestRoom && IsInRegion(loops, middle))
                {
                    best = middle;
                    bestRoom = room;
                }
            }
        }
        return best;
    }
} // namespace zund
