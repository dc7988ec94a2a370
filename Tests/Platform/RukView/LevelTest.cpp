/*
 * Checks how levels are listed and sorted by elevation, and how one level behaves as a plane that
 * tells the regenerator when it moves. Every test builds its own document, and the levels are
 * reached through that document or through their owner element.
 */
#include "RukView/ILevel.h"

#include <algorithm>

#include <gtest/gtest.h>

using namespace ruk;

TEST(Level, StoreysRunFromLowToHigh)
{
    zund::IDocument document;
    ILevel* const upper = ILevel::Create(&document, L"2F", 3000);
    ILevel* const ground = ILevel::Create(&document, L"1F", 0);
    ILevel* const ceiling = ILevel::Create(&document, L"吊顶", 2600);
    ILevel* const alsoGround = ILevel::Create(&document, L"室外", 0);
    ceiling->SetIsStorey(false);

    EXPECT_EQ(LevelUtils::GetLevels(&document), (std::vector{upper, ground, ceiling, alsoGround}));
    // Both levels at elevation 0 keep the order of their creation. The ceiling level, no longer a
    // storey, is left out here but not above.
    EXPECT_EQ(LevelUtils::GetStoreyLevelsFromLowToHigh(&document), (std::vector{ground, alsoGround, upper}));
    std::vector<const ILevel*> levels{nullptr, upper, nullptr, ground};
    // Null pointers sort behind every level.
    std::ranges::sort(levels, LowerLevelComparer());
    EXPECT_EQ(levels, (std::vector<const ILevel*>{ground, upper, nullptr, nullptr}));
}

TEST(Level, IsAPlaneThatReportsItsMoves)
{
    zund::IDocument document;
    ILevel* const level = ILevel::Create(&document, L"2F", 3000);
    const zund::IElementPositionReportComponent& report = *level->GetOwnerElement()->GetPositionReportComponent();
    std::vector<RegenDataId> ids;
    report.ReportRegenDataIds(&ids);

    // Clears the marks left by creating the level, so that those found below can only come from
    // SetElevation. Setting the same 3000 again must mark nothing.
    document.GetRegenerator()->ClearMarkLists();
    level->SetElevation(3000);
    EXPECT_TRUE(document.GetRegenerator()->GetPlatformMarks().empty());
    level->SetElevation(3200);
    EXPECT_EQ(document.GetRegenerator()->GetPlatformMarks(), ids);
    zund::Coordinate3d frame;
    EXPECT_TRUE(report.GetCoordinate3d(frame));
    EXPECT_EQ(frame.GetOrigin().GetZ(), 3200);

    double elevation = -1;
    EXPECT_TRUE(LevelUtils::GetLevelElevation(&document, level->GetElementId(), elevation));
    EXPECT_FALSE(LevelUtils::GetLevelElevation(&document, zund::ElementId(), elevation));
    // The failed lookup leaves the output as the successful one set it.
    EXPECT_EQ(elevation, 3200);
}
