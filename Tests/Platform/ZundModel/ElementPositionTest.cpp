/*
 * Checks how an element's position follows its level, what is left when a new position is refused
 * or empty, and which marks a moved point leaves in the regenerator. Each test builds its own
 * document with a pole on a level. Heights are read at point 0, the foot, so the level's elevation
 * shows directly in the result.
 */
#include "ZundModel/IElementPosition.h"

#include <gtest/gtest.h>

#include "Platform/ZundModel/Pole.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace
{
    double GetFoot(const IElement& pole)
    {
        return pole.GetElementPosition()->GetPointByIndex(0).GetZ();
    }
} // namespace

TEST(ElementPosition, FollowsItsLevelAndStaysWhenTheLevelIsDeleted)
{
    IDocument document;
    ruk::ILevel* const level = ruk::ILevel::Create(&document, L"2F", 3000);
    ruk::ILevel* const other = ruk::ILevel::Create(&document, L"3F", 6000);
    const IElement& pole = *sample::Pole::Create(document, level->GetElementId());
    // No regeneration is run in between: the foot has to be right as soon as the level has moved.
    level->SetElevation(3300);
    EXPECT_EQ(GetFoot(pole), 3300);

    const auto transaction = IUserTransaction::Create(&document, L"delete", false);
    document.DeleteElement(level->GetElementId());
    // Checked before and after the commit, since either the deletion or the commit could drop the
    // height taken from the level.
    EXPECT_EQ(GetFoot(pole), 3300);
    ASSERT_TRUE(transaction->Commit());
    EXPECT_EQ(GetFoot(pole), 3300);

    pole.GetElementPosition()->GetPositionAssociatedPlane()->SetAssociatedPlaneId(other->GetElementId());
    EXPECT_EQ(GetFoot(pole), 6000);
}

TEST(ElementPosition, KeepsTheOldPositionWhenTheGeometryRefusesThePlane)
{
    IDocument document;
    IElement* const pole = sample::Pole::Create(document, ruk::ILevel::Create(&document, L"1F", 100)->GetElementId());
    const std::vector points{Vector3d()};
    // Create reports failure by a null result and must leave the position the pole already has,
    // with its foot at 100.
    EXPECT_FALSE(IElementPosition::Create(pole, std::make_unique<sample::PoleGeometry>(points), std::make_unique<sample::PolePlane>()));
    EXPECT_EQ(GetFoot(*pole), 100);

    EXPECT_TRUE(IElementPosition::Create(pole, nullptr, nullptr));
    // Fetched anew, as the successful call has replaced the position. Without geometry and plane,
    // queries give empty answers and a write to a point returns false.
    const IElementPosition& bare = *pole->GetElementPosition();
    EXPECT_FALSE(bare.GetPlaneElementId().IsValid());
    EXPECT_EQ(bare.GetControlPointCount(), 0);
    EXPECT_TRUE(bare.GetWorldCoordinateSystems().empty());
    EXPECT_FALSE(pole->GetElementPosition()->SetPointByIndex(0, Vector3d()));
}

TEST(ElementPosition, OnlyAMovedEndIsMarkedAsMoved)
{
    IDocument document;
    IElement* const pole = sample::Pole::Create(document, ruk::ILevel::Create(&document, L"1F", 0)->GetElementId());
    pole->SetElementPositionPoints(IElementPositionPoints::CreateBaseOnElementPosition(pole));
    IElementPosition& position = *pole->GetElementPosition();
    IElementPositionPoints& points = *pole->GetElementPositionPoints();
    IRegenerator& regenerator = *document.GetRegenerator();

    regenerator.ClearMarkLists();
    points.SetControlPoint(1, Vector3d(0, 0, 1500));
    EXPECT_EQ(regenerator.GetMarks(), std::vector{points.GetControlPointRdId(1)});
    EXPECT_EQ(regenerator.GetPlatformMarks(), std::vector{position.GetPositionRdId()});
    EXPECT_EQ(points.GetControlPoint(1).GetZ(), 1500);

    regenerator.ClearMarkLists();
    // Point 1 is already at 1500, and Translate moves both ends alike; neither may mark a control
    // point.
    position.SetPointByIndex(1, Vector3d(0, 0, 1500));
    position.Translate(Vector3d(100, 0, 0));
    EXPECT_TRUE(regenerator.GetMarks().empty());
}
