#include "ZundMath/Coordinate3d.h"

namespace zund
{
    Coordinate3d::Coordinate3d(const Vector3d& origin, const Vector3d& z) : m_Origin(origin)
    {
        const Vector3d direction = Vector3d(z).Normalize();
        if (direction.IsZero(Constants::DOUBLE_EPS))
            return;
        m_Z = direction;
        m_X = Vector3d::UnitZ.Cross(m_Z).Normalize();
        m_Y = m_Z.Cross(m_X);
        if (m_X.IsZero(Constants::DOUBLE_EPS))
        {
            m_Y = m_Z.Cross(Vector3d::UnitX).Normalize();
            m_X = m_Y.Cross(m_Z);
        }
    }

    void Coordinate3d::Set(const Vector3d& origin, const Vector3d& x, const Vector3d& y)
    {
        const Vector3d first = Vector3d(x).Normalize();
        const Vector3d second = Vector3d(y).Normalize();
        m_Origin = origin;
        if (first.IsZero(Constants::DOUBLE_EPS))
        {
            m_X = Vector3d::UnitX;
            m_Y = Vector3d::UnitY;
            m_Z = Vector3d::UnitZ;
            return;
        }
        m_X = first;
        m_Z = first.Cross(second).Normalize();
        // Without a side of its own the frame lies level, or square to the world's Y when X is vertical.
        for (const Vector3d& up : {Vector3d::UnitZ, Vector3d::UnitY})
            if (m_Z.IsZero(Constants::DOUBLE_EPS))
                m_Z = first.Cross(up.Cross(first)).Normalize();
        m_Y = m_Z.Cross(m_X).Normalize();
    }

    void Coordinate3d::Transform(const Matrix4d& matrix)
    {
        Set(Vector3dUtils::TransformPoint(m_Origin, matrix), Vector3dUtils::TransformVector(m_X, matrix), Vector3dUtils::TransformVector(m_Y, matrix));
    }
    Matrix4d Coordinate3d::GetLocalMatrix() const
    {
        return {GetLocalVector(Vector3d::UnitX), GetLocalVector(Vector3d::UnitY), GetLocalVector(Vector3d::UnitZ), GetLocalPoint(Vector3d::Zero)};
    }
    Matrix4d Coordinate3d::GetTransformMatrix(const Coordinate3d& target) const
    {
        return target.GetWorldMatrix() * GetLocalMatrix();
    }

    double Coordinate3dUtils::DistanceToXOY(const Coordinate3d& frame, const Vector3d& point)
    {
        return frame.GetLocalPoint(point).GetZ();
    }
} // namespace zund
