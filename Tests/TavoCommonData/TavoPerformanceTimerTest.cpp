/*
 * Checks that timers can be looked up by name until they are destroyed, and that they tolerate
 * calls out of order.
 */
#include "TavoCommonData/TavoPerformanceTimer.h"

#include <gtest/gtest.h>

using ruk::TavoPerformanceTimer;

TEST(TavoPerformanceTimer, IsFoundByNameWhileItLives)
{
    {
        TavoPerformanceTimer network(L"Network", nullptr);
        TavoPerformanceTimer repair(L"Repair", nullptr);
        // Declared later, repair is destroyed first, while network still lists it as a subtimer.
        network.AddSubtimer(&repair);
        EXPECT_EQ(TavoPerformanceTimer::Find(L"Repair"), &repair);
        EXPECT_EQ(TavoPerformanceTimer::Find(L"Network")->GetSubtimers(), std::vector<TavoPerformanceTimer*>{&repair});
        repair.EndCalculating(); // ends without a begin, and a report in between, do no harm
        network.BeginCalculating();
        network.ReportResult();
        network.Reset();
    }
    EXPECT_EQ(TavoPerformanceTimer::Find(L"Repair"), nullptr);
}
