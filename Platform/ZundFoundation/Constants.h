// Tolerances and numbers that the whole product compares with.
#pragma once

#include <limits>

namespace zund
{
    struct Constants
    {
        static constexpr double DOUBLE_EPS = 1e-6;             // lengths, directions, scales, displayed numbers
        static constexpr double ANGLE_EPS = 1e-6;              // radians
        static constexpr double DISTANCE_ITERATION_EPS = 1e-6; // intersections
        static constexpr double MAX_MODEL_SIZE = 1e9;          // stored in size criteria: never change it
        static constexpr double MATH_PI = 3.14159265358979323846;
        static constexpr double MATH_2PI = 2 * MATH_PI;
        static constexpr double MATH_PI_2 = MATH_PI / 2;
        static constexpr double MATH_PI_4 = MATH_PI / 4;
        static constexpr double MATH_3PI_2 = 3 * MATH_PI / 2;
        static constexpr double MATH_INFINITY = std::numeric_limits<double>::infinity();
        static constexpr double MATH_NEGINFINITY = -MATH_INFINITY;
    };
}
