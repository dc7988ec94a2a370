// Ranges and boxes along the world axes. Their ends may be infinite; an empty one meets and adds nothing.
#pragma once

#include "ZundMath/Vector.h"

namespace zund
{
    class Intervald
    {
    public:
        Intervald() = default; // empty
        Intervald(double min, double max) : m_Min(min), m_Max(max) {}

        double GetMin() const { return m_Min; }
        double GetMax() const { return m_Max; }
        double Middle() const { return (m_Min + m_Max) / 2; }
        bool IsEmpty() const { return !(m_Min <= m_Max); }
        void Merge(double value);
        bool IsIntersect(const Intervald& other, double eps) const; // overlap or touch within eps

    private:
        double m_Min = Constants::MATH_INFINITY;
        double m_Max = Constants::MATH_NEGINFINITY;
    };

    class Box3d
    {
    public:
        Box3d() = default; // empty
        Box3d(const Vector3d& min, const Vector3d& max) : m_Min(min), m_Max(max) {}
        static Box3d CreateEmptyBox3d() { return {}; }

        bool IsEmpty() const;
        const Vector3d& GetMinPoint() const { return m_Min; }
        const Vector3d& GetMaxPoint() const { return m_Max; }
        Vector3d GetCenter() const { return IsEmpty() ? Vector3d::Zero : (m_Min + m_Max) * 0.5; }
        Vector3d GetSize() const { return IsEmpty() ? Vector3d::Zero : m_Max - m_Min; }
        void MergeBox(const Box3d& other);
        void Translate(const Vector3d& move);
        void ScaleBasedOnCenterPoint(double x, double y, double z); // a factor of 1 keeps that extent
        bool IsIn(const Box3d& other, double eps) const;            // wholly inside the other
        bool IsIntersect(const Box3d& other, double eps) const;     // overlap or touch within eps

    private:
        Vector3d m_Min{Constants::MATH_INFINITY, Constants::MATH_INFINITY, Constants::MATH_INFINITY};
        Vector3d m_Max{Constants::MATH_NEGINFINITY, Constants::MATH_NEGINFINITY, Constants::MATH_NEGINFINITY};
    };

    template <>
    struct NdbDoubles<Intervald>
    {
        static std::array<double, 2> Get(const Intervald& interval) { return {interval.GetMin(), interval.GetMax()}; }
        static Intervald Make(const std::array<double, 2>& n) { return {n[0], n[1]}; }
    };
    template <>
    struct NdbDoubles<Box3d>
    {
        static std::array<double, 6> Get(const Box3d& box)
        {
            const Vector3d &min = box.GetMinPoint(), &max = box.GetMaxPoint();
            return {min.GetX(), min.GetY(), min.GetZ(), max.GetX(), max.GetY(), max.GetZ()};
        }
        static Box3d Make(const std::array<double, 6>& n) { return {Vector3d(n[0], n[1], n[2]), Vector3d(n[3], n[4], n[5])}; }
    };
} // namespace zund
