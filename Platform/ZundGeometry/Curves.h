// Lines and arcs, in space and in the plan. Their parameters run by length in millimetres, on arcs too.
#pragma once

#include "ZundDatabase/NdbClassSchema.h"
#include "ZundGeometry/PlanCurve.h"
#include "ZundMath/Box3d.h"
#include "ZundMath/Coordinate3d.h"

namespace zund
{
    class ICurve2d;

    class IGeometry : public NdbObjectSchematic, public IObject
    {
        ZUND_OBJECT(zund::IGeometry, NdbObjectSchematic, IObject)
        virtual OwnerPtr<IGeometry> Clone() const; // a full copy; take it as its kind with OwnerCast
    };

    class ICurve3d : public IGeometry
    {
        ZUND_OBJECT(zund::ICurve3d, IGeometry)

        static constexpr int32_t LineType = 4;
        static constexpr int32_t ArcType = 5;

        virtual int32_t GetCurveType() const = 0;
        virtual Vector3d GetStartPoint() const { return GetPointByParameter(GetInterval().GetMin()); }
        virtual Vector3d GetEndPoint() const { return GetPointByParameter(GetInterval().GetMax()); }
        virtual Vector3d GetMiddlePoint() const { return GetPointByParameter(GetInterval().Middle()); }
        virtual double GetLength() const { return GetInterval().GetMax() - GetInterval().GetMin(); }
        virtual Vector3d GetDirection() const = 0; // unit vector at the start

        // Parameter 0 is the start with which the curve was made. It stays there when the curve is trimmed, and goes along
        // with a transform.
        virtual Intervald GetInterval() const = 0;
        virtual bool SetInterval(const Intervald& interval) = 0;                        // trims or extends along the same line or circle
        virtual double GetParameter(const Vector3d& point, double tolerance) const = 0; // of the nearest point, also beyond the ends
        virtual Vector3d GetPointByParameter(double parameter) const = 0;               // also outside the interval

        virtual bool Transform(const Matrix4d& matrix) = 0; // false and unchanged when no line or circle would be left
        virtual Box3d GetBox(const Matrix4d& placement = Matrix4d()) const = 0;
        // Seen square to the frame's XY plane, in its coordinates; null for a line along Z or a tilted arc.
        virtual OwnerPtr<ICurve2d> ToCurve2d(const Coordinate3d& frame) const;
    };

    class ILine3d : public ICurve3d
    {
        ZUND_PERSISTED(zund::ILine3d, zund::ICurve3d, "44AD21E2-7C43-42C5-B455-CBC4869A4BC0")

        ZUND_PROPERTY(zund::Vector3d, Origin)
        ZUND_PROPERTY(zund::Vector3d, Reach, 0.0, 0.0, 1.0)
        ZUND_PROPERTY(zund::Intervald, Interval, 0.0, 1.0)

    public:
        static OwnerPtr<ILine3d> Create(const Vector3d& start, const Vector3d& end); // empty for equal points

        int32_t GetCurveType() const override { return LineType; }
        Vector3d GetDirection() const override;
        Intervald GetInterval() const override { return m_Interval; }
        bool SetInterval(const Intervald& interval) override; // refuses one without length
        double GetParameter(const Vector3d& point, double tolerance) const override;
        Vector3d GetPointByParameter(double parameter) const override;
        bool Transform(const Matrix4d& matrix) override;
        Box3d GetBox(const Matrix4d& placement = Matrix4d()) const override;
        OwnerPtr<ICurve2d> ToCurve2d(const Coordinate3d& frame) const override;
    };

    // Runs counter-clockwise about the Z axis of its own frame.
    class IArc3d : public ICurve3d
    {
        ZUND_PERSISTED(zund::IArc3d, zund::ICurve3d, "D7ACB0CC-0DB6-4B4A-A092-A2095E9A3526")

        ZUND_PROPERTY(zund::Coordinate3d, Frame)
        ZUND_PROPERTY(double, Radius, 1.0)
        ZUND_PROPERTY(zund::Intervald, Interval, 0.0, 1.0)

    public:
        static OwnerPtr<IArc3d> Create(const Vector3d& start, const Vector3d& end, const Vector3d& pointOnArc); // empty when the three lie on one line
        // The angles run from X towards Y, the other way round when not counter-clockwise. Equal ones, or 0 to 2π, are the full circle.
        static OwnerPtr<IArc3d> Create(const Vector3d& centre, const Vector3d& x, const Vector3d& y, double radius, double startAngle, double endAngle,
                                       bool counterClockwise);

        Coordinate3d GetCoordinate3d() const { return m_Frame; } // origin in the centre
        double GetRadius() const { return m_Radius; }
        Vector3d GetTangent(double parameter) const; // unit vector towards growing parameters

        int32_t GetCurveType() const override { return ArcType; }
        Vector3d GetDirection() const override { return GetTangent(m_Interval.GetMin()); }
        Intervald GetInterval() const override { return m_Interval; }
        bool SetInterval(const Intervald& interval) override;                        // an end before the start means once more round the circle
        double GetParameter(const Vector3d& point, double tolerance) const override; // the turn nearest to the middle
        Vector3d GetPointByParameter(double parameter) const override;
        bool Transform(const Matrix4d& matrix) override;
        Box3d GetBox(const Matrix4d& placement = Matrix4d()) const override;
        OwnerPtr<ICurve2d> ToCurve2d(const Coordinate3d& frame) const override;
    };

    OwnerPtr<ICurve3d> MakeCurve3d(const PlanCurve& curve, const Coordinate3d& frame);
    // Equally long and square to each other: a circle whose radii became these is still one.
    bool AreCircleRadii(const Vector3d& x, const Vector3d& y);

    // A plan line or arc. Its parameters run by length from 0 at the start.
    class ICurve2d : public IGeometry
    {
        ZUND_OBJECT(zund::ICurve2d, IGeometry)
        virtual PlanCurve GetPlanCurve() const = 0;
        OwnerPtr<ICurve3d> ToCurve3d(const Coordinate3d& frame) const { return MakeCurve3d(GetPlanCurve(), frame); } // lying in the frame's XY plane
        Vector2d GetStartPoint() const { return GetPlanCurve().Start; }
        Vector2d GetEndPoint() const { return GetPlanCurve().End; }
        double GetLength() const { return GetPlanCurve().GetLength(); }
        Vector2d GetPointByParameter(double parameter) const { return GetPlanCurve().GetPoint(parameter); }
    };

    class ILine2d : public ICurve2d
    {
        ZUND_PERSISTED(zund::ILine2d, zund::ICurve2d, "6D7DC218-FF6A-4D55-BCFF-6D3755F12891")

        ZUND_PROPERTY(zund::Vector2d, StartPoint)
        ZUND_PROPERTY(zund::Vector2d, EndPoint, 1.0, 0.0)

    public:
        static OwnerPtr<ILine2d> Create(const Vector2d& start, const Vector2d& end); // empty for equal points
        Vector2d GetDirection() const { return (m_EndPoint - m_StartPoint).Normalize(); }

        PlanCurve GetPlanCurve() const override { return PlanCurve::MakeLine(m_StartPoint, m_EndPoint); }
    };

    class IArc2d : public ICurve2d
    {
        ZUND_PERSISTED(zund::IArc2d, zund::ICurve2d, "9579B152-C21A-47E9-8120-8A83425799CB")

        ZUND_PROPERTY(zund::Vector2d, Center)
        ZUND_PROPERTY(double, Radius, 1.0)
        ZUND_PROPERTY(double, StartAngle, 0.0)
        ZUND_PROPERTY(double, EndAngle, 0.0)
        ZUND_PROPERTY(bool, IsCounterClockwise, true)

    public:
        // Angles as those of IArc3d.
        static OwnerPtr<IArc2d> Create(const Vector2d& centre, double radius, double startAngle, double endAngle, bool counterClockwise);
        static OwnerPtr<IArc2d> Create(const Vector2d& centre, const Vector2d& start, const Vector2d& end,
                                       bool counterClockwise);                                                  // full circle for equal points
        static OwnerPtr<IArc2d> Create(const Vector2d& start, const Vector2d& end, const Vector2d& pointOnArc); // empty when the three lie on one line

        Vector2d GetCenter() const { return m_Center; }
        double GetRadius() const { return m_Radius; }
        bool IsCounterClockwise() const { return m_IsCounterClockwise; }

        PlanCurve GetPlanCurve() const override;
    };
} // namespace zund
