// Work that several threads do at once.
#pragma once

#include <algorithm>
#include <atomic>
#include <functional>
#include <future>
#include <thread>
#include <vector>

namespace zund
{
    // Runs the action in this thread and, as far as the machine has more, in up to so many others; waits for all.
    template <class Action>
    void RunInThreads(size_t otherThreads, const Action& action)
    {
        std::vector<std::future<void>> others(std::min<size_t>(otherThreads, std::max(std::thread::hardware_concurrency(), 1u) - 1));
        for (std::future<void>& other : others)
            other = std::async(std::cref(action));
        action();
        for (std::future<void>& other : others)
            other.get();
    }

    // Runs the action for each number below the count. Several threads take part where there are thousands.
    template <class Action>
    void ForEachInThreads(size_t count, const Action& action)
    {
        constexpr size_t PartSize = 1000;
        std::atomic<size_t> next = 0;
        RunInThreads(count / PartSize, [&] {
            for (size_t i = next.fetch_add(PartSize); i < count; i = next.fetch_add(PartSize))
                for (const size_t end = std::min(i + PartSize, count); i < end; ++i)
                    action(i);
        });
    }
} // namespace zund
