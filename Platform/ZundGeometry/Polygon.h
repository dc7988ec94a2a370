// Chains of plan curves, and the regions that closed ones enclose.
#pragma once

#include "ZundGeometry/Curves.h"

namespace zund
{
    class IPolyCurve : public IGeometry
    {
        ZUND_PERSISTED(zund::IPolyCurve, zund::IGeometry, "28C6A6F5-0F55-4591-B212-7EF81A196C14")

        ZUND_PROPERTY(std::vector<zund::OwnerPtr<zund::ICurve2d>>, Curves)

    public:
        static OwnerPtr<IPolyCurve> Create();                                    // without curves
        static OwnerPtr<IPolyCurve> Create(const std::vector<Vector2d>& points); // lines; equal neighbours skipped, null when no line is left
        static OwnerPtr<IPolyCurve> Create(std::vector<OwnerPtr<ICurve2d>> curves);

        void AddCurve(OwnerPtr<ICurve2d> curve);
        int32_t GetCurveCount() const { return static_cast<int32_t>(m_Curves.size()); }
        OwnerPtr<ICurve2d> GetCurve(int32_t index) const; // a copy; null outside the chain
        bool IsValid() const;                             // at least one curve, each beginning where the one before ends
        bool IsClosed() const;
        void Close();             // adds the closing line
        bool IsValidLoop() const; // closed, encloses an area, does not cross itself

        PlanLoop GetPlanCurves() const;
    };

    // The first loop is the outline, every further one a hole, whichever way round they run.
    class IPolygon : public IGeometry
    {
        ZUND_PERSISTED(zund::IPolygon, zund::IGeometry, "A7DB1547-762D-4C70-BB3B-7F66284858B7")

        ZUND_PROPERTY(std::vector<zund::OwnerPtr<zund::IPolyCurve>>, Loops)

    public:
        static OwnerPtr<IPolygon> Create();   // without loops
        void AddLoop(const IPolyCurve* loop); // a copy, closed with a line when it is open
        int32_t GetLoopCount() const { return static_cast<int32_t>(m_Loops.size()); }
        OwnerPtr<IPolyCurve> GetLoop(int32_t index) const; // a copy; null outside
        Vector2d GetInnerPoint() const;                    // inside the outline and outside the holes

        std::vector<PlanLoop> GetPlanLoops() const;
    };
} // namespace zund
