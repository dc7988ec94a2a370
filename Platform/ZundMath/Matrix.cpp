#include "ZundMath/Matrix.h"

namespace zund
{
    namespace
    {
        // The transform of vectors, with the one point that it leaves in place.
        Matrix4d KeepPoint(const Vector3d& point, const Vector3d& x, const Vector3d& y, const Vector3d& z)
        {
            return Matrix4d(x, y, z, point - (x * point.GetX() + y * point.GetY() + z * point.GetZ()));
        }
    } // namespace

    bool Matrix3d::IsIdentity() const
    {
        const auto isUnit = [](const Vector3d& row, const Vector3d& unit) {
            const Vector3d difference = row - unit;
            return std::fabs(difference.GetX()) <= 1e-12 && std::fabs(difference.GetY()) <= 1e-12 && std::fabs(difference.GetZ()) <= 1e-12;
        };
        return isUnit(m_X, Vector3d::UnitX) && isUnit(m_Y, Vector3d::UnitY) && isUnit(m_Z, Vector3d::UnitZ);
    }

    Matrix4d Matrix4d::MakeRotate(const Vector3d& point, const Vector3d& axis, double angle)
    {
        if (axis.IsZero(Constants::DOUBLE_EPS))
            return {};
        const auto turned = [&](const Vector3d& vector) { return Vector3dUtils::RotateVectorAroundAxis(vector, axis, angle); };
        return KeepPoint(point, turned(Vector3d::UnitX), turned(Vector3d::UnitY), turned(Vector3d::UnitZ));
    }
    Matrix4d Matrix4d::MakeMirror(const Vector3d& point, const Vector3d& normal)
    {
        const Vector3d unit = Vector3d(normal).Normalize();
        const auto mirrored = [&](const Vector3d& vector) { return vector - unit * (2 * unit.Dot(vector)); };
        return KeepPoint(point, mirrored(Vector3d::UnitX), mirrored(Vector3d::UnitY), mirrored(Vector3d::UnitZ));
    }
    Matrix4d Matrix4d::MakeScale(const Vector3d& centre, double factor)
    {
        return KeepPoint(centre, Vector3d::UnitX * factor, Vector3d::UnitY * factor, Vector3d::UnitZ * factor);
    }

    Matrix4d Matrix4d::operator*(const Matrix4d& next) const
    {
        const auto then = [&](const Vector3d& vector) { return Vector3dUtils::TransformVector(vector, next); };
        return {then(m_X), then(m_Y), then(m_Z), Vector3dUtils::TransformPoint(m_Translation, next)};
    }
    bool Matrix4d::IsIdentity() const
    {
        return m_Translation.IsZero(Constants::DOUBLE_EPS) && GetRotation().IsIdentity();
    }
} // namespace zund
