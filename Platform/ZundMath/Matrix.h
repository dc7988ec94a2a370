// Transforms of points: turn, mirror, scale, move. They act on row vectors: `A * B` applies A first, then B.
#pragma once

#include "ZundMath/Vector.h"

namespace zund
{
    // The turning part of a Matrix4d.
    class Matrix3d
    {
    public:
        Matrix3d() = default;
        Matrix3d(const Vector3d& x, const Vector3d& y, const Vector3d& z) : m_X(x), m_Y(y), m_Z(z) {}
        bool IsIdentity() const; // false for a scale, too

    private:
        Vector3d m_X = Vector3d::UnitX;
        Vector3d m_Y = Vector3d::UnitY;
        Vector3d m_Z = Vector3d::UnitZ;
    };

    class Matrix4d
    {
    public:
        Matrix4d() = default;
        Matrix4d(const Vector3d& x, const Vector3d& y, const Vector3d& z, const Vector3d& origin) : m_X(x), m_Y(y), m_Z(z), m_Translation(origin) {}
        [[nodiscard]] static Matrix4d CreateIdentityMatrix4d() { return {}; }
        [[nodiscard]] static Matrix4d MakeTranslate(const Vector3d& move) { return {Vector3d::UnitX, Vector3d::UnitY, Vector3d::UnitZ, move}; }
        [[nodiscard]] static Matrix4d MakeRotate(const Vector3d& point, const Vector3d& axis, double angle); // right-hand rule; identity for a zero axis
        [[nodiscard]] static Matrix4d MakeMirror(const Vector3d& point, const Vector3d& normal);             // in the plane through the point
        [[nodiscard]] static Matrix4d MakeScale(const Vector3d& centre, double factor);

        Matrix4d operator*(const Matrix4d& next) const;
        Matrix4d& operator*=(const Matrix4d& next) { return *this = *this * next; }
        bool IsIdentity() const;
        bool IsMirror() const { return m_X.Cross(m_Y).Dot(m_Z) < 0; }
        Matrix3d GetRotation() const { return {m_X, m_Y, m_Z}; }
        const Vector3d& GetTranslation() const { return m_Translation; }

        // What the unit vectors become.
        const Vector3d& GetX() const { return m_X; }
        const Vector3d& GetY() const { return m_Y; }
        const Vector3d& GetZ() const { return m_Z; }

    private:
        Vector3d m_X = Vector3d::UnitX;
        Vector3d m_Y = Vector3d::UnitY;
        Vector3d m_Z = Vector3d::UnitZ;
        Vector3d m_Translation;
    };

    template <>
    struct NdbDoubles<Matrix4d>
    {
        static std::array<double, 12> Get(const Matrix4d& m)
        {
            std::array<double, 12> numbers;
            size_t i = 0;
            for (const Vector3d* const row : {&m.GetX(), &m.GetY(), &m.GetZ(), &m.GetTranslation()})
                for (const double number : NdbDoubles<Vector3d>::Get(*row))
                    numbers[i++] = number;
            return numbers;
        }
        static Matrix4d Make(const std::array<double, 12>& n)
        {
            return {Vector3d(n[0], n[1], n[2]), Vector3d(n[3], n[4], n[5]), Vector3d(n[6], n[7], n[8]), Vector3d(n[9], n[10], n[11])};
        }
    };
} // namespace zund
