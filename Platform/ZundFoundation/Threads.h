// Work that several threads do at once.
#pragma once

#include <algorithm>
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
} // namespace zund
