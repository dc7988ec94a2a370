// Comparisons with a tolerance: a limit that is just reached, or passed by no more than eps, is not exceeded.
#pragma once

#include <cmath>

namespace zund
{
    class MathUtils
    {
    public:
        static bool IsEqual(double a, double b, double eps) { return a == b || std::fabs(a - b) <= eps; } // equal infinities are equal
        static bool IsZero(double a, double eps) { return std::fabs(a) <= eps; }
        static bool IsGreaterThan(double a, double b, double eps) { return a - b > eps; }
        static bool IsLessThan(double a, double b, double eps) { return b - a > eps; }
    };
} // namespace zund
