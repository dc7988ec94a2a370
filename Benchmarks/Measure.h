// Measuring for programs that show how costs grow: each prints ratios of two times of one run, so the machine doesn't matter.
#pragma once

#include <malloc.h>

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstddef>
#include <cstdio>
#include <limits>
#include <type_traits>

#include "ZundModel/UserTransaction.h"

// How long the action takes, in seconds: the shortest mean of several series, since whatever else the machine does only adds to it.
// What `reset` does after each action doesn't count.
template <class Action, class Reset = std::nullptr_t>
double MeasureSeconds(Action action, Reset reset = nullptr)
{
    struct Shortest final : benchmark::BenchmarkReporter
    {
        bool ReportContext(const Context&) override { return true; }
        void ReportRuns(const std::vector<Run>& runs) override
        {
            for (const Run& run : runs)
                if (run.run_type == Run::RT_Iteration)
                    Seconds = std::min(Seconds, run.real_accumulated_time / static_cast<double>(run.iterations));
        }
        double Seconds = std::numeric_limits<double>::infinity();
    } shortest;
    // What one run gives back stays with the process: getting fresh memory from the system takes longer than filling it.
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
    mallopt(M_MMAP_THRESHOLD, std::numeric_limits<int>::max());
    const auto run = [&](benchmark::State& state) {
        for ([[maybe_unused]] const auto _ : state)
        {
            action();
            if constexpr (!std::is_null_pointer_v<Reset>)
            {
                state.PauseTiming();
                reset();
                state.ResumeTiming();
            }
        }
    };
    action(); // what the first one finds undone is no part of it
    if constexpr (!std::is_null_pointer_v<Reset>)
        reset();
    benchmark::ClearRegisteredBenchmarks();
    benchmark::RegisterBenchmark("action", run)->MinTime(0.1)->Repetitions(7);
    benchmark::RunSpecifiedBenchmarks(&shortest);
    return shortest.Seconds;
}

// What each of so many elements that the action draws takes for good, in bytes. What undo keeps doesn't count: it goes after fifty further steps.
template <class Action>
double MeasureMemory(zund::IDocument* document, int count, Action action)
{
    const auto getUsed = [&] {
        if (const auto entries = zund::UndoRedoUtils::GetUndoEntityBriefs(document); !entries.empty())
            zund::UndoRedoUtils::ClearUndos(document, entries.front().Id, nullptr);
        const struct mallinfo2 memory = mallinfo2();
        return static_cast<double>(memory.uordblks + memory.hblkhd);
    };
    const double before = getUsed();
    action();
    return (getUsed() - before) / count;
}

inline void ReportMemory(const char* what, double bytes)
{
    std::printf("Memory of one more %s: %.0f bytes\n", what, bytes);
}

// Prints what was compared, its ratio and the limit. False when the ratio is beyond it.
inline bool ReportRatio(const char* what, double large, double small, double limit)
{
    const double ratio = large / small;
    std::printf("%s: %.2f (%s %g)\n", what, ratio, ratio <= limit ? "at most" : "TOO HIGH: at most", limit);
    return ratio <= limit;
}
