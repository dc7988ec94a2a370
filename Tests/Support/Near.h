// Points compared with a tolerance, and printed when they differ.
#pragma once

#include "ZundMath/Box3d.h"

#include <gtest/gtest.h>

namespace zund
{
    // GoogleTest finds PrintTo by argument-dependent lookup, so it has to stay in the namespace of
    // the type it prints.
    inline void PrintTo(const Vector2d& v, std::ostream* out)
    {
        *out << "(" << v.GetX() << ", " << v.GetY() << ")";
    }
    inline void PrintTo(const Vector3d& v, std::ostream* out)
    {
        *out << "(" << v.GetX() << ", " << v.GetY() << ", " << v.GetZ() << ")";
    }
} // namespace zund

inline testing::AssertionResult IsNear(const zund::Vector3d& a, const zund::Vector3d& b, double eps = 1e-6)
{
    if (zund::Vector3dUtils::IsEqual(a, b, eps))
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << testing::PrintToString(a) << " is not " << testing::PrintToString(b);
}
inline testing::AssertionResult IsNear(const zund::Vector2d& a, const zund::Vector2d& b, double eps = 1e-6)
{
    // Both points get z = 0, so the third coordinate can't add a difference; a failure shows them
    // with three coordinates.
    return IsNear(zund::Vector3d(a, 0), zund::Vector3d(b, 0), eps);
}
inline testing::AssertionResult IsNear(const zund::Box3d& a, const zund::Box3d& b, double eps = 1e-6)
{
    const auto min = IsNear(a.GetMinPoint(), b.GetMinPoint(), eps);
    // A failure at the lower corner is returned as it is, and the upper corner is then not
    // compared.
    return min ? IsNear(a.GetMaxPoint(), b.GetMaxPoint(), eps) : min;
}
