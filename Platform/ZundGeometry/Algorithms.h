// Crossings, projections and measures of curves and solids.
#pragma once

#include "ZundGeometry/Body.h"

namespace zund
{
    class ICurveSurfaceIntersection
    {
    public:
        explicit ICurveSurfaceIntersection(double curveParameter) : m_CurveParameter(curveParameter) {}
        double GetCurveParameter() const { return m_CurveParameter; }

    private:
        double m_CurveParameter;
    };

    class ICurveCurveIntersection2d
    {
    public:
        explicit ICurveCurveIntersection2d(double parameterOnSecond) : m_ParameterOnSecond(parameterOnSecond) {}
        int32_t GetKind() const { return 1; } // a point
        double GetParameterOnSecond() const { return m_ParameterOnSecond; }

    private:
        double m_ParameterOnSecond;
    };

    // Crossings within the ends of the curves, or beyond them by no more than the tolerance. A line in the plane, or two
    // curves that overlap, give none. True when there is at least one.
    class AlgorithmIntersect
    {
    public:
        static bool Intersect(const ICurve3d* curve, const ISurface* surface, std::vector<OwnerPtr<ICurveSurfaceIntersection>>& results, double tolerance);
        static bool Intersect(const ICurve2d* first, const ICurve2d* second, std::vector<OwnerPtr<ICurveCurveIntersection2d>>& results, double tolerance);
    };

    class AlgorithmProject
    {
    public:
        static bool Project(const Vector3d& point, const IPlane* plane, Vector3d& projected);
        static bool Project(const Vector3d& point, const ICurve3d* curve, double& parameter, Vector3d& projected); // stops at the curve's ends
        // The outline of the body in the frame's own plan coordinates: exact along an extrusion and square to it, else the convex one.
        static OwnerPtr<IPolygon> Project(const Coordinate3d& frame, const IBody* body);
        static OwnerPtr<ICurve3d> ProjectReturnCurve3d(const ICurve3d* curve, const ISurface* surface); // null for a line along the normal or a tilted arc
    };

    class AlgorithmProperty
    {
    public:
        static double GetArea(const IPolygon* polygon); // mm², holes taken off
        static double GetVolume(const IBody* body);     // mm³
    };

    class IExtremum
    {
    public:
        void GetExtremePoints(const IBody* body, const Vector3d& direction, Vector3d& lowest, Vector3d& highest) const;
    };

    class IAlgorithmFactory
    {
    public:
        OwnerPtr<IExtremum> CreateExtremum() const { return std::make_unique<IExtremum>(); }
    };

    class GeometryFactoryManager
    {
    public:
        static GeometryFactoryManager* Get();
        IAlgorithmFactory* GetAlgorithmFactory() const;
    };
} // namespace zund
