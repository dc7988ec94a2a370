/*
 * Checks that a plan path takes its height from a level plus an offset, follows moves, and refuses
 * to be tilted.
 */
#include "ZundModel/PlanPathPosition.h"

#include <gtest/gtest.h>

#include "Platform/ZundModel/Pole.h"
#include "Support/Near.h"

using namespace zund;

TEST(PlanPathPosition, LiesAboveItsLevelAndMovesInThePlan)
{
    IDocument document;
    ruk::ILevel* const level = ruk::ILevel::Create(&document, L"2F", 3000);
    IElement* const element = sample::Pole::Create(document);
    ASSERT_TRUE(IElementPosition::Create(element, std::make_unique<PlanPathGeometry>(element, IPolyCurve::Create({{0, 0}, {1000, 0}, {1000, 500}})),
                                         std::make_unique<RaisedPlane>(element, level->GetElementId(), 50)));
    IElementPosition& position = *element->GetElementPosition();
    // Index 1 is the end of the path, not its second vertex. The height is 3000 + 50.
    EXPECT_TRUE(IsNear(position.GetPointByIndex(1), Vector3d(1000, 500, 3050)));

    level->SetElevation(4000);
    // The path keeps the level's last height after the deletion: 4000 + 50, plus 20 from the move,
    // gives 4070.
    document.DeleteElement(level->GetElementId());
    EXPECT_TRUE(position.Translate(Vector3d(0, 100, 20)));
    EXPECT_TRUE(IsNear(position.GetPointByIndex(0), Vector3d(0, 100, 4070)));
    EXPECT_NEAR(position.GetPositionAssociatedPlane()->GetBasePlaneHeight(), 4070, 1e-6);
    EXPECT_TRUE(position.Transform(Matrix4d::MakeMirror(Vector3d(), Vector3d::UnitX)));
    EXPECT_TRUE(IsNear(position.GetPointByIndex(1), Vector3d(-1000, 600, 4070)));
    // Tilting would take the path out of the plan, so it fails and moves nothing.
    EXPECT_FALSE(position.Transform(Matrix4d::MakeRotate(Vector3d(), Vector3d::UnitX, 0.1)));
    EXPECT_TRUE(IsNear(position.GetPointByIndex(1), Vector3d(-1000, 600, 4070)));
}
