// Points, moves and directions, in the plan and in space. Lengths are millimetres, angles radians. A vector not
// longer than DOUBLE_EPS counts as the zero vector.
#pragma once

#include <array>
#include <cmath>

#include "ZundFoundation/Constants.h"

namespace zund
{
    class Matrix4d;
    template <class T>
    struct NdbDoubles;

    class Vector2d
    {
    public:
        constexpr Vector2d() = default;
        constexpr Vector2d(double x, double y) : m_X(x), m_Y(y) {}

        static const Vector2d UnitX;

        constexpr double GetX() const { return m_X; }
        constexpr double GetY() const { return m_Y; }

        constexpr Vector2d operator+(const Vector2d& other) const { return {m_X + other.m_X, m_Y + other.m_Y}; }
        constexpr Vector2d operator-(const Vector2d& other) const { return {m_X - other.m_X, m_Y - other.m_Y}; }
        constexpr Vector2d operator-() const { return {-m_X, -m_Y}; }
        constexpr Vector2d operator*(double factor) const { return {m_X * factor, m_Y * factor}; }
        friend constexpr Vector2d operator*(double factor, const Vector2d& vector) { return vector * factor; }
        bool operator==(const Vector2d& other) const { return (*this - other).GetLength() <= Constants::DOUBLE_EPS; }

        constexpr double Dot(const Vector2d& other) const { return m_X * other.m_X + m_Y * other.m_Y; }
        double GetLength() const { return std::sqrt(Dot(*this)); }
        Vector2d& Normalize(double eps = Constants::DOUBLE_EPS); // (0, 0) when not longer than eps

    private:
        double m_X = 0.0;
        double m_Y = 0.0;
    };
    inline constexpr Vector2d Vector2d::UnitX(1, 0);

    class Vector2dUtils
    {
    public:
        static double Distance(const Vector2d& a, const Vector2d& b) { return (a - b).GetLength(); }
        static double GetAngle(const Vector2d& from, const Vector2d& to); // counter-clockwise, 0 to 2π
        static Vector2d Rotate(const Vector2d& vector, double angle);     // counter-clockwise
    };

    class Vector3d
    {
    public:
        constexpr Vector3d() = default;
        constexpr Vector3d(double x, double y, double z) : m_X(x), m_Y(y), m_Z(z) {}
        constexpr Vector3d(const Vector2d& xy, double z) : m_X(xy.GetX()), m_Y(xy.GetY()), m_Z(z) {}

        static const Vector3d Zero;
        static const Vector3d UnitX;
        static const Vector3d UnitY;
        static const Vector3d UnitZ;
        static const Vector3d NegaUnitX;

        constexpr double GetX() const { return m_X; }
        constexpr double GetY() const { return m_Y; }
        constexpr double GetZ() const { return m_Z; }
        void SetZ(double z) { m_Z = z; }
        constexpr Vector2d Vec2d() const { return {m_X, m_Y}; }

        constexpr Vector3d operator+(const Vector3d& other) const { return {m_X + other.m_X, m_Y + other.m_Y, m_Z + other.m_Z}; }
        constexpr Vector3d operator-(const Vector3d& other) const { return {m_X - other.m_X, m_Y - other.m_Y, m_Z - other.m_Z}; }
        constexpr Vector3d operator-() const { return {-m_X, -m_Y, -m_Z}; }
        constexpr Vector3d operator*(double factor) const { return {m_X * factor, m_Y * factor, m_Z * factor}; }
        friend constexpr Vector3d operator*(double factor, const Vector3d& vector) { return vector * factor; }

        constexpr double Dot(const Vector3d& other) const { return m_X * other.m_X + m_Y * other.m_Y + m_Z * other.m_Z; }
        constexpr Vector3d Cross(const Vector3d& other) const
        {
            return {m_Y * other.m_Z - m_Z * other.m_Y, m_Z * other.m_X - m_X * other.m_Z, m_X * other.m_Y - m_Y * other.m_X};
        }
        double GetLength() const { return std::sqrt(Dot(*this)); }
        Vector3d& Normalize(double eps = Constants::DOUBLE_EPS); // (0, 0, 0) when not longer than eps
        bool IsZero(double eps) const { return GetLength() <= eps; }
        bool IsValid() const { return std::isfinite(m_X) && std::isfinite(m_Y) && std::isfinite(m_Z); }

    private:
        double m_X = 0.0;
        double m_Y = 0.0;
        double m_Z = 0.0;
    };
    inline constexpr Vector3d Vector3d::Zero(0, 0, 0);
    inline constexpr Vector3d Vector3d::UnitX(1, 0, 0);
    inline constexpr Vector3d Vector3d::UnitY(0, 1, 0);
    inline constexpr Vector3d Vector3d::UnitZ(0, 0, 1);
    inline constexpr Vector3d Vector3d::NegaUnitX(-1, 0, 0);

    // The eps of IsParallel and IsPerpendicular is an angle. The zero vector is parallel to everything and
    // perpendicular to nothing.
    class Vector3dUtils
    {
    public:
        static double Distance(const Vector3d& a, const Vector3d& b) { return (a - b).GetLength(); }
        static bool IsEqual(const Vector3d& a, const Vector3d& b, double eps) { return Distance(a, b) <= eps; }
        static bool IsParallel(const Vector3d& a, const Vector3d& b, double eps); // same or opposite sense
        static bool IsPerpendicular(const Vector3d& a, const Vector3d& b, double eps);
        static double GetAngle(const Vector3d& a, const Vector3d& b); // 0 to π; 0 for a zero vector
        // Counter-clockwise about the normal, seen in the plane square to it: 0 to 2π. 0 when either vector has no part in that plane.
        static double GetAngle(const Vector3d& from, const Vector3d& to, const Vector3d& normal);
        static Vector3d TransformPoint(const Vector3d& point, const Matrix4d& matrix);
        static Vector3d TransformVector(const Vector3d& vector, const Matrix4d& matrix); // without the translation
        static Vector3d RotateVectorAroundAxis(const Vector3d& vector, const Vector3d& axis, double angle);
    };

    template <>
    struct NdbDoubles<Vector2d>
    {
        static std::array<double, 2> Get(const Vector2d& v) { return {v.GetX(), v.GetY()}; }
        static Vector2d Make(const std::array<double, 2>& n) { return {n[0], n[1]}; }
    };
    template <>
    struct NdbDoubles<Vector3d>
    {
        static std::array<double, 3> Get(const Vector3d& v) { return {v.GetX(), v.GetY(), v.GetZ()}; }
        static Vector3d Make(const std::array<double, 3>& n) { return {n[0], n[1], n[2]}; }
    };
} // namespace zund
