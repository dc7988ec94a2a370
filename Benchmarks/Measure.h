// Timing for programs that show how costs grow: each prints a ratio of two times of one run, so the machine doesn't matter.
#pragma once

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <limits>

// The shortest of the times that the action takes, in seconds: whatever else the machine does only adds to it.
template <class Action>
double MeasureSeconds(int runs, Action action)
{
    double shortest = std::numeric_limits<double>::infinity();
    for (int i = 0; i < runs; ++i)
    {
        const auto begin = std::chrono::steady_clock::now();
        action();
        shortest = std::min(shortest, std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
    }
    return shortest;
}

// False when the ratio is beyond its limit.
inline bool ReportRatio(const char* name, double small, double large, double limit)
{
    const double ratio = large / small;
    std::printf("%-60s %10.3f ms %10.3f ms   ratio %6.2f (limit %g)%s\n", name, small * 1000, large * 1000, ratio, limit, ratio > limit ? " TOO HIGH" : "");
    return ratio <= limit;
}
