// A frame in space, always orthonormal and right-handed. The frame of a connector has its Z axis pointing out of the element.
#pragma once

#include "ZundMath/Matrix.h"

namespace zund
{
    class Coordinate3d
    {
    public:
        Coordinate3d() = default;                                // the world frame
        Coordinate3d(const Vector3d& origin, const Vector3d& z); // X is horizontal
        Coordinate3d(const Vector3d& origin, const Vector3d& x, const Vector3d& y) { Set(origin, x, y); }

        // The axes may have any length, and Y only shows the side: Z is square to both, and Y is made square to X.
        void Set(const Vector3d& origin, const Vector3d& x, const Vector3d& y);
        const Vector3d& GetOrigin() const { return m_Origin; }
        const Vector3d& GetX() const { return m_X; }
        const Vector3d& GetY() const { return m_Y; }
        const Vector3d& GetZ() const { return m_Z; }

        void Transform(const Matrix4d& matrix); // a mirroring one turns Z round
        Vector3d GetWorldPoint(const Vector3d& local) const { return m_Origin + GetWorldVector(local); }
        Vector3d GetLocalPoint(const Vector3d& world) const { return GetLocalVector(world - m_Origin); }
        Vector3d GetWorldVector(const Vector3d& local) const { return m_X * local.GetX() + m_Y * local.GetY() + m_Z * local.GetZ(); }
        Vector3d GetLocalVector(const Vector3d& world) const { return {m_X.Dot(world), m_Y.Dot(world), m_Z.Dot(world)}; }
        Matrix4d GetWorldMatrix() const { return {m_X, m_Y, m_Z, m_Origin}; } // local coordinates to world
        Matrix4d GetLocalMatrix() const;                                      // world to local
        Matrix4d GetTransformMatrix(const Coordinate3d& target) const;        // the target's local coordinates to this frame's

    private:
        friend struct NdbDoubles<Coordinate3d>;
        Vector3d m_Origin;
        Vector3d m_X = Vector3d::UnitX;
        Vector3d m_Y = Vector3d::UnitY;
        Vector3d m_Z = Vector3d::UnitZ;
    };

    class Coordinate3dUtils
    {
    public:
        static double DistanceToXOY(const Coordinate3d& frame, const Vector3d& point); // positive on the Z side
    };

    // Stored bit for bit: a frame made anew from its axes would drift.
    template <>
    struct NdbDoubles<Coordinate3d>
    {
        static std::array<double, 12> Get(const Coordinate3d& frame) { return NdbDoubles<Matrix4d>::Get(frame.GetWorldMatrix()); }
        static Coordinate3d Make(const std::array<double, 12>& numbers)
        {
            const Matrix4d matrix = NdbDoubles<Matrix4d>::Make(numbers);
            Coordinate3d frame;
            frame.m_X = matrix.GetX();
            frame.m_Y = matrix.GetY();
            frame.m_Z = matrix.GetZ();
            frame.m_Origin = matrix.GetTranslation();
            return frame;
        }
    };
} // namespace zund
