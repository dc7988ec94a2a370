/*
 * Builds lines and arcs from points or angles, then measures, trims, transforms, boxes and
 * projects them. A curve in space keeps an origin or frame that fixes parameter 0, and an interval
 * for the stretch in use, so trimming changes nothing but the interval. Methods that change a
 * curve check first and write last, so a refusal leaves it as it was. Plan curves enter space
 * through MakeCurve3d and return through ToCurve2d. The plan tells an arc's direction by a flag or
 * the sign of its sweep, space by the way its Z axis points.
 */
#include "ZundGeometry/Curves.h"

#include <algorithm>

#include "ZundMath/MathUtils.h"

ZUND_REGISTER_CLASS(zund::ILine3d)
ZUND_REGISTER_CLASS(zund::IArc3d)
ZUND_REGISTER_CLASS(zund::ILine2d)
ZUND_REGISTER_CLASS(zund::IArc2d)

namespace zund
{
    namespace
    {
        // Gives GetBox a first box around a real point of the curve, so that merging cannot take
        // in a place where the curve never is.
        Box3d MakeBox(const Vector3d& point)
        {
            return Box3d(point, point);
        }
    } // namespace

    OwnerPtr<IGeometry> IGeometry::Clone() const
    {
        return OwnerCast<IGeometry>(NdbObjectUtils::Clone(*this));
    }
    OwnerPtr<ICurve2d> ICurve3d::ToCurve2d(const Coordinate3d&) const
    {
        return nullptr;
    }

    // A negative sweep is a clockwise arc: the end angle then lies below the start angle, and the
    // flag has to agree with it. The result is null when the line or radius is too small for
    // Create.
    OwnerPtr<ICurve3d> MakeCurve3d(const PlanCurve& curve, const Coordinate3d& frame)
    {
        const auto lift = [&](const Vector2d& point) { return frame.GetWorldPoint(Vector3d(point, 0)); };
        if (!curve.IsArc())
            return ILine3d::Create(lift(curve.Start), lift(curve.End));
        return IArc3d::Create(lift(curve.Center), frame.GetX(), frame.GetY(), curve.Radius, curve.StartAngle, curve.StartAngle + curve.Sweep, curve.Sweep > 0);
    }

    // Tolerances grow with the length, and with its square for the dot product, so large and small
    // circles are judged alike. Both tests are needed: when a circle is stretched along one axis,
    // the radii at 45 degrees to it stay equally long but are no longer square.
    bool AreCircleRadii(const Vector3d& x, const Vector3d& y)
    {
        const double length = x.GetLength();
        return length > Constants::DOUBLE_EPS && MathUtils::IsEqual(y.GetLength(), length, Constants::DOUBLE_EPS * length) &&
               MathUtils::IsZero(x.Dot(y), Constants::DOUBLE_EPS * length * length);
    }

    // --- lines in space ---

    OwnerPtr<ILine3d> ILine3d::Create(const Vector3d& start, const Vector3d& end)
    {
        const double length = Vector3dUtils::Distance(start, end);
        // Written as a negated comparison so that NaN is refused too.
        if (!(length > Constants::DOUBLE_EPS) || !std::isfinite(length))
            return nullptr;
        auto line = std::make_unique<ILine3d>();
        line->m_Origin = start;
        line->m_Reach = end - start;
        line->m_Interval = Intervald(0, length);
        return line;
    }
    Vector3d ILine3d::GetDirection() const
    {
        return Vector3d(m_Reach).Normalize();
    }
    // Origin and Reach stay, so a parameter means the same point before and after trimming.
    bool ILine3d::SetInterval(const Intervald& interval)
    {
        const double length = interval.GetMax() - interval.GetMin();
        if (!(length > Constants::DOUBLE_EPS) || !std::isfinite(length))
            return false;
        m_Interval = interval;
        return true;
    }
    double ILine3d::GetParameter(const Vector3d& point, double) const
    {
        return GetDirection().Dot(point - m_Origin);
    }
    // Reach counts for its direction alone here. With a reach of (3, 4, 0) from the origin,
    // parameter 10 gives (6, 8, 0), even if the interval ends at 5.
    Vector3d ILine3d::GetPointByParameter(double parameter) const
    {
        return m_Origin + m_Reach * (parameter / m_Reach.GetLength());
    }
    bool ILine3d::Transform(const Matrix4d& matrix)
    {
        const Vector3d origin = Vector3dUtils::TransformPoint(m_Origin, matrix);
        const Vector3d reach = Vector3dUtils::TransformVector(m_Reach, matrix);
        const double scale = reach.GetLength() / m_Reach.GetLength();
        // The reach keeps its length when the line is trimmed, so the trimmed length has to be
        // tested as well.
        if (!origin.IsValid() || !reach.IsValid() || reach.IsZero(Constants::DOUBLE_EPS) || !(GetLength() * scale > Constants::DOUBLE_EPS))
            return false;
        m_Origin = origin;
        m_Reach = reach;
        // Parameters are lengths and must grow with the line: doubling its size turns the interval
        // 2 to 5 into 4 to 10.
        m_Interval = Intervald(m_Interval.GetMin() * scale, m_Interval.GetMax() * scale);
        return true;
    }
    Box3d ILine3d::GetBox(const Matrix4d& placement) const
    {
        Box3d box = MakeBox(Vector3dUtils::TransformPoint(GetStartPoint(), placement));
        box.MergeBox(MakeBox(Vector3dUtils::TransformPoint(GetEndPoint(), placement)));
        return box;
    }
    OwnerPtr<ICurve2d> ILine3d::ToCurve2d(const Coordinate3d& frame) const
    {
        return ILine2d::Create(frame.GetLocalPoint(GetStartPoint()).Vec2d(), frame.GetLocalPoint(GetEndPoint()).Vec2d());
    }

    // --- arcs in space ---

    OwnerPtr<IArc3d> IArc3d::Create(const Vector3d& start, const Vector3d& end, const Vector3d& pointOnArc)
    {
        const Vector3d toEnd = end - start, toPoint = pointOnArc - start;
        // About this normal the way from start through pointOnArc to end is counter-clockwise. Its
        // length divided by the longest side is the height of the triangle, so the test below
        // refuses points that are nearly in line.
        const Vector3d normal = toPoint.Cross(toEnd);
        const double longestSide = std::max({toEnd.GetLength(), toPoint.GetLength(), Vector3dUtils::Distance(end, pointOnArc)});
        if (!(normal.GetLength() > Constants::DOUBLE_EPS * longestSide) || !normal.IsValid())
            return nullptr;
        // Centre of the circle through the three points, seen from the start. For start (0, 0, 0),
        // end (2, 0, 0) and point (1, 1, 0) it is (8, 0, 0) / 8 = (1, 0, 0).
        const Vector3d toCentre = (toPoint * toEnd.Dot(toEnd) - toEnd * toPoint.Dot(toPoint)).Cross(toEnd.Cross(toPoint)) * (1 / (2 * normal.Dot(normal)));
        const Vector3d x = -toCentre, y = normal.Cross(x);
        return Create(start + toCentre, x, y, toCentre.GetLength(), 0, Vector3dUtils::GetAngle(x, toEnd - toCentre, normal), true);
    }
    OwnerPtr<IArc3d> IArc3d::Create(const Vector3d& centre, const Vector3d& x, const Vector3d& y, double radius, double startAngle, double endAngle,
                                    bool counterClockwise)
    {
        if (!(radius > Constants::DOUBLE_EPS) || !std::isfinite(radius) || !centre.IsValid() || Vector3dUtils::IsParallel(x, y, Constants::ANGLE_EPS))
            return nullptr;
        // The start lies on the arc's own X axis, and the arc runs towards its own Y axis.
        const Coordinate3d frame(centre, x, y);
        const double side = counterClockwise ? 1.0 : -1.0, c = std::cos(startAngle), s = std::sin(startAngle);
        auto arc = std::make_unique<IArc3d>();
        // For a clockwise arc Y is reversed and Z with it, so the stored arc still runs
        // counter-clockwise about its own Z. Clockwise from 90 degrees, X becomes the given Y and
        // Y the given X.
        arc->m_Frame.Set(centre, frame.GetX() * c + frame.GetY() * s, (frame.GetY() * c - frame.GetX() * s) * side);
        arc->m_Radius = radius;
        arc->m_Interval = Intervald(0, radius * std::fabs(GetSweep(startAngle, endAngle, counterClockwise)));
        return arc;
    }
    Vector3d IArc3d::GetTangent(double parameter) const
    {
        const double angle = parameter / m_Radius;
        return m_Frame.GetY() * std::cos(angle) - m_Frame.GetX() * std::sin(angle);
    }
    bool IArc3d::SetInterval(const Intervald& interval)
    {
        const double circle = Constants::MATH_2PI * m_Radius;
        // Whole turns drop out. An infinite length becomes NaN here and is refused below.
        double length = std::fmod(interval.GetMax() - interval.GetMin(), circle);
        if (!std::isfinite(length))
            return false;
        // With radius 1, the interval 5 to 1 has length -4, which becomes 2.28, so the arc runs
        // from 5 to 7.28. A length of nothing becomes the full circle, and the minimum keeps it
        // from exceeding one.
        if (length <= Constants::DOUBLE_EPS)
            length = std::min(length + circle, circle);
        m_Interval = Intervald(interval.GetMin(), interval.GetMin() + length);
        return true;
    }
    double IArc3d::GetParameter(const Vector3d& point, double) const
    {
        const Vector3d local = m_Frame.GetLocalPoint(point);
        const double parameter = m_Radius * std::atan2(local.GetY(), local.GetX()), circle = Constants::MATH_2PI * m_Radius;
        // Adds the whole circles that bring the parameter nearest to the middle. With radius 1 and
        // interval 5 to 7, a point at angle 0.2 gives 6.48. An exact tie goes to the lower value,
        // so the seam of a full circle counts as its start.
        return parameter + circle * std::ceil((m_Interval.Middle() - parameter) / circle - 0.5);
    }
    Vector3d IArc3d::GetPointByParameter(double parameter) const
    {
        const double angle = parameter / m_Radius;
        return m_Frame.GetWorldPoint(Vector3d(m_Radius * std::cos(angle), m_Radius * std::sin(angle), 0));
    }
    // Only a matrix that keeps the circle round is accepted. The frame is set again from the moved
    // X and Y, so the arc still runs from X towards Y after mirroring.
    bool IArc3d::Transform(const Matrix4d& matrix)
    {
        const Vector3d centre = Vector3dUtils::TransformPoint(m_Frame.GetOrigin(), matrix);
        const Vector3d x = Vector3dUtils::TransformVector(m_Frame.GetX(), matrix), y = Vector3dUtils::TransformVector(m_Frame.GetY(), matrix);
        const double scale = x.GetLength();
        if (!centre.IsValid() || !AreCircleRadii(x, y) || !(m_Radius * scale > Constants::DOUBLE_EPS))
            return false;
        m_Frame.Set(centre, x, y);
        m_Radius *= scale;
        m_Interval = Intervald(m_Interval.GetMin() * scale, m_Interval.GetMax() * scale);
        return true;
    }
    Box3d IArc3d::GetBox(const Matrix4d& placement) const
    {
        const auto angleOf = [&](double x, double y) { return std::atan2(y, x); };
        // The moved axes may differ in length or be skew, since the box needs no circle: each
        // coordinate is still a cosine and a sine added together, with its extremes at the angles
        // tried below.
        const Vector3d x = Vector3dUtils::TransformVector(m_Frame.GetX(), placement), y = Vector3dUtils::TransformVector(m_Frame.GetY(), placement);
        // Serves just to ask which angles the arc covers, so its centre does not matter.
        const PlanCurve arc = PlanCurve::MakeArc({}, m_Radius, m_Interval.GetMin() / m_Radius, GetLength() / m_Radius);
        Box3d box = MakeBox(Vector3dUtils::TransformPoint(GetStartPoint(), placement));
        box.MergeBox(MakeBox(Vector3dUtils::TransformPoint(GetEndPoint(), placement)));
        // Along each axis the circle is furthest at one angle and at the one opposite.
        for (const double angle : {angleOf(x.GetX(), y.GetX()), angleOf(x.GetY(), y.GetY()), angleOf(x.GetZ(), y.GetZ())})
            for (const double turned : {angle, angle + Constants::MATH_PI})
                if (arc.HasAngle(turned))
                    box.MergeBox(MakeBox(Vector3dUtils::TransformPoint(GetPointByParameter(turned * m_Radius), placement)));
        return box;
    }
    OwnerPtr<ICurve2d> IArc3d::ToCurve2d(const Coordinate3d& frame) const
    {
        if (!Vector3dUtils::IsParallel(frame.GetZ(), m_Frame.GetZ(), Constants::ANGLE_EPS))
            return nullptr;
        // The angle is measured anew in the given frame, whose X axis may point elsewhere than the
        // arc's. Seen from behind, a quarter arc starting at 0 ends at -90 degrees and is
        // clockwise.
        const Vector3d start = frame.GetLocalVector(GetStartPoint() - m_Frame.GetOrigin());
        const double startAngle = std::atan2(start.GetY(), start.GetX()), sweep = GetLength() / m_Radius;
        const bool isCounterClockwise = frame.GetZ().Dot(m_Frame.GetZ()) > 0;
        return IArc2d::Create(frame.GetLocalPoint(m_Frame.GetOrigin()).Vec2d(), m_Radius, startAngle,
                              isCounterClockwise ? startAngle + sweep : startAngle - sweep, isCounterClockwise);
    }

    // --- in the plan ---

    OwnerPtr<ILine2d> ILine2d::Create(const Vector2d& start, const Vector2d& end)
    {
        if (!(Vector2dUtils::Distance(start, end) > Constants::DOUBLE_EPS))
            return nullptr;
        auto line = std::make_unique<ILine2d>();
        line->m_StartPoint = start;
        line->m_EndPoint = end;
        return line;
    }

    OwnerPtr<IArc2d> IArc2d::Create(const Vector2d& centre, double radius, double startAngle, double endAngle, bool counterClockwise)
    {
        if (!(radius > Constants::DOUBLE_EPS) || !std::isfinite(radius))
            return nullptr;
        auto arc = std::make_unique<IArc2d>();
        arc->m_Center = centre;
        arc->m_Radius = radius;
        arc->m_StartAngle = startAngle;
        arc->m_EndAngle = endAngle;
        arc->m_IsCounterClockwise = counterClockwise;
        return arc;
    }
    // The radius comes from the start; the end gives no more than an angle and may lie off the
    // circle. Equal points share one vector so that both angles are identical, which means the
    // full circle.
    OwnerPtr<IArc2d> IArc2d::Create(const Vector2d& centre, const Vector2d& start, const Vector2d& end, bool counterClockwise)
    {
        const Vector2d toStart = start - centre, toEnd = start == end ? toStart : end - centre;
        return Create(centre, toStart.GetLength(), std::atan2(toStart.GetY(), toStart.GetX()), std::atan2(toEnd.GetY(), toEnd.GetX()), counterClockwise);
    }
    // The detour through space finds the direction: (0, 0) to (2, 0) by way of (1, 1) has its
    // normal along -Z, so ToCurve2d makes it clockwise.
    OwnerPtr<IArc2d> IArc2d::Create(const Vector2d& start, const Vector2d& end, const Vector2d& pointOnArc)
    {
        const auto arc = IArc3d::Create(Vector3d(start, 0), Vector3d(end, 0), Vector3d(pointOnArc, 0));
        return arc ? OwnerCast<IArc2d>(arc->ToCurve2d(Coordinate3d())) : nullptr;
    }
    // The stored angles do not tell the sweep by themselves; the direction decides which way round
    // they are joined.
    PlanCurve IArc2d::GetPlanCurve() const
    {
        return PlanCurve::MakeArc(m_Center, m_Radius, m_StartAngle, GetSweep(m_StartAngle, m_EndAngle, m_IsCounterClockwise));
    }
} // namespace zund
