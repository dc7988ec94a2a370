#include "TavoCommonData/TavoPerformanceTimer.h"

#include <algorithm>

#include "ZundFoundation/Debug.h"

namespace ruk
{
    namespace
    {
        std::vector<TavoPerformanceTimer*>& GetTimers()
        {
            static auto& timers = *new std::vector<TavoPerformanceTimer*>(); // timers are destroyed after everything else
            return timers;
        }
    } // namespace

    TavoPerformanceTimer::TavoPerformanceTimer(const std::wstring& name, zund::DebugMode* pSwitch) : m_Name(name), m_pSwitch(pSwitch)
    {
        GetTimers().push_back(this);
    }

    TavoPerformanceTimer::~TavoPerformanceTimer()
    {
        std::erase(GetTimers(), this);
    }

    TavoPerformanceTimer* TavoPerformanceTimer::Find(const std::wstring& name)
    {
        const auto& timers = GetTimers();
        const auto found = std::find_if(timers.begin(), timers.end(), [&](const TavoPerformanceTimer* timer) { return timer->m_Name == name; });
        return found == timers.end() ? nullptr : *found;
    }

    void TavoPerformanceTimer::BeginCalculating()
    {
        if (m_IsRunning)
            return;
        m_IsRunning = true;
        m_Begin = Clock::now();
    }

    void TavoPerformanceTimer::EndCalculating()
    {
        if (m_IsRunning)
            m_Total += Clock::now() - m_Begin;
        m_IsRunning = false;
    }

    void TavoPerformanceTimer::ReportResult()
    {
        if (m_pSwitch && m_pSwitch->IsOn)
            OutputDebugStringW(ToText(L"").c_str());
    }

    std::wstring TavoPerformanceTimer::ToText(const std::wstring& indent) const
    {
        const auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(m_Total).count();
        std::wstring text = indent + m_Name + L": " + std::to_wstring(milliseconds) + L" ms\n";
        for (const TavoPerformanceTimer* const timer : m_Subtimers)
            text += timer->ToText(indent + L"    ");
        return text;
    }

    void TavoPerformanceTimer::Reset()
    {
        m_Total = {};
        m_IsRunning = false;
        for (TavoPerformanceTimer* const timer : m_Subtimers)
            timer->Reset();
    }
} // namespace ruk
