#include "ZundMath/Vector.h"

#include "ZundMath/MathUtils.h"
#include "ZundMath/Matrix.h"

namespace zund
{
    namespace
    {
        // An angle that rounding left just below 2π is none: a direction along the reference must sort first.
        double ToFullTurn(double angle)
        {
            if (angle < 0)
                angle += Constants::MATH_2PI;
            return angle > Constants::MATH_2PI - Constants::ANGLE_EPS ? 0.0 : angle;
        }

        template <class Vector>
        Vector& NormalizeInPlace(Vector& vector, double eps)
        {
            const double length = vector.GetLength();
            if (length <= eps)
                return vector = Vector();
            if constexpr (std::is_same_v<Vector, Vector2d>)
                return vector = Vector2d(vector.GetX() / length, vector.GetY() / length);
            else
                return vector = Vector3d(vector.GetX() / length, vector.GetY() / length, vector.GetZ() / length);
        }
    } // namespace

    Vector2d& Vector2d::Normalize(double eps)
    {
        return NormalizeInPlace(*this, eps);
    }
    Vector3d& Vector3d::Normalize(double eps)
    {
        return NormalizeInPlace(*this, eps);
    }

    double Vector2dUtils::GetAngle(const Vector2d& from, const Vector2d& to)
    {
        return Vector3dUtils::GetAngle(Vector3d(from, 0), Vector3d(to, 0), Vector3d::UnitZ);
    }
    Vector2d Vector2dUtils::Rotate(const Vector2d& vector, double angle)
    {
        const double c = std::cos(angle), s = std::sin(angle);
        return {c * vector.GetX() - s * vector.GetY(), s * vector.GetX() + c * vector.GetY()};
    }

    bool Vector3dUtils::IsParallel(const Vector3d& a, const Vector3d& b, double eps)
    {
        const double angle = GetAngle(a, b);
        return angle <= eps || Constants::MATH_PI - angle <= eps;
    }
    bool Vector3dUtils::IsPerpendicular(const Vector3d& a, const Vector3d& b, double eps)
    {
        return !a.IsZero(Constants::DOUBLE_EPS) && !b.IsZero(Constants::DOUBLE_EPS) && MathUtils::IsEqual(GetAngle(a, b), Constants::MATH_PI_2, eps);
    }
    double Vector3dUtils::GetAngle(const Vector3d& a, const Vector3d& b)
    {
        if (a.IsZero(Constants::DOUBLE_EPS) || b.IsZero(Constants::DOUBLE_EPS))
            return 0.0;
        return std::atan2(a.Cross(b).GetLength(), a.Dot(b));
    }
    double Vector3dUtils::GetAngle(const Vector3d& from, const Vector3d& to, const Vector3d& normal)
    {
        const Vector3d axis = Vector3d(normal).Normalize();
        const Vector3d start = from - axis * axis.Dot(from);
        const Vector3d end = to - axis * axis.Dot(to);
        if (axis.IsZero(Constants::DOUBLE_EPS) || start.IsZero(Constants::DOUBLE_EPS) || end.IsZero(Constants::DOUBLE_EPS))
            return 0.0;
        return ToFullTurn(std::atan2(axis.Dot(start.Cross(end)), start.Dot(end)));
    }
    Vector3d Vector3dUtils::TransformPoint(const Vector3d& point, const Matrix4d& matrix)
    {
        return TransformVector(point, matrix) + matrix.GetTranslation();
    }
    Vector3d Vector3dUtils::TransformVector(const Vector3d& vector, const Matrix4d& matrix)
    {
        return matrix.GetX() * vector.GetX() + matrix.GetY() * vector.GetY() + matrix.GetZ() * vector.GetZ();
    }
    Vector3d Vector3dUtils::RotateVectorAroundAxis(const Vector3d& vector, const Vector3d& axis, double angle)
    {
        const Vector3d unit = Vector3d(axis).Normalize();
        if (unit.IsZero(Constants::DOUBLE_EPS))
            return vector;
        const Vector3d along = unit * unit.Dot(vector);
        return along + (vector - along) * std::cos(angle) + unit.Cross(vector) * std::sin(angle);
    }
} // namespace zund
