// Timers that tell a developer where the time of a long operation goes. They form trees; the switch of a tree's root
// decides whether it reports. Timers are file-local statics, so they work before main and after it.
#pragma once

#include <chrono>
#include <string>
#include <vector>

namespace zund
{
    class DebugMode;
}

namespace ruk
{
    class TavoPerformanceTimer
    {
    public:
        TavoPerformanceTimer(const std::wstring& name, zund::DebugMode* pSwitch);
        ~TavoPerformanceTimer();
        TavoPerformanceTimer(const TavoPerformanceTimer&) = delete;
        TavoPerformanceTimer& operator=(const TavoPerformanceTimer&) = delete;

        static TavoPerformanceTimer* Find(const std::wstring& name);

        void AddSubtimer(TavoPerformanceTimer* timer) { m_Subtimers.push_back(timer); }
        const std::wstring& GetName() const { return m_Name; }
        const std::vector<TavoPerformanceTimer*>& GetSubtimers() const { return m_Subtimers; }

        void BeginCalculating(); // while it runs already: goes on running
        void EndCalculating();   // adds to the time until Reset
        void ReportResult();     // the tree's times, when its switch is on
        void Reset();            // this timer and all below it

    private:
        using Clock = std::chrono::steady_clock;
        std::wstring ToText(const std::wstring& indent) const;

        std::wstring m_Name;
        zund::DebugMode* m_pSwitch;
        std::vector<TavoPerformanceTimer*> m_Subtimers;
        Clock::duration m_Total{};
        Clock::time_point m_Begin;
        bool m_IsRunning = false;
    };

    class PerformanceTimerScope
    {
    public:
        PerformanceTimerScope(TavoPerformanceTimer& timer, bool) : m_Timer(timer) { m_Timer.BeginCalculating(); }
        ~PerformanceTimerScope() { m_Timer.EndCalculating(); }
        PerformanceTimerScope(const PerformanceTimerScope&) = delete;
        PerformanceTimerScope& operator=(const PerformanceTimerScope&) = delete;

    private:
        TavoPerformanceTimer& m_Timer;
    };
} // namespace ruk
