// The host's switch that lets fittings be moved past their neighbours, for as long as this lives.
#pragma once

#include "ZundFoundation/Debug.h"

namespace sample
{
    class RepairSwitch
    {
    public:
        explicit RepairSwitch(bool isOn = true) : m_WasOn(m_pMode->IsOn) { m_pMode->IsOn = isOn; }
        ~RepairSwitch() { m_pMode->IsOn = m_WasOn; }
        RepairSwitch(const RepairSwitch&) = delete;
        RepairSwitch& operator=(const RepairSwitch&) = delete;

    private:
        zund::DebugMode* const m_pMode = zund::DebugMode::Find(L"DealWithCrossFitting");
        const bool m_WasOn;
    };
} // namespace sample
