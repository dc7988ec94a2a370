/*
 * Checks three kinds of plan position: a path above a level, a room between two levels, and a
 * point with axes of its own. Each test sets up levels and a pole element without a position,
 * gives it one, then moves levels or the position and compares the resulting points, heights and
 * offsets.
 */
#include "ZundModel/PlanPosition.h"

#include <gtest/gtest.h>

#include "Platform/ZundModel/Pole.h"
#include "Support/Near.h"

using namespace zund;

TEST(PlanPosition, APathLiesAboveItsLevelAndMovesInThePlan)
{
    IDocument document;
    ruk::ILevel* const level = ruk::ILevel::Create(&document, L"2F", 3000);
    IElement* const element = sample::Pole::Create(document);
    ASSERT_TRUE(IElementPosition::Create(element, std::make_unique<PlanPathGeometry>(element, IPolyCurve::Create({{0, 0}, {1000, 0}, {1000, 500}})),
                                         std::make_unique<RaisedPlane>(element, level->GetElementId(), 50)));
    IElementPosition& position = *element->GetElementPosition();
    EXPECT_TRUE(IsNear(position.GetPointByIndex(1), Vector3d(1000, 500, 3050)));

    level->SetElevation(4000);
    document.DeleteElement(level->GetElementId());
    EXPECT_TRUE(position.Translate(Vector3d(0, 100, 20)));
    // The raised level still counts after its deletion: 4000 + 50 + 20 = 4070. The vertical part
    // of the move went into the height of the plane.
    EXPECT_TRUE(IsNear(position.GetPointByIndex(0), Vector3d(0, 100, 4070)));
    EXPECT_NEAR(position.GetPositionAssociatedPlane()->GetBasePlaneHeight(), 4070, 1e-6);
    EXPECT_TRUE(position.Transform(Matrix4d::MakeMirror(Vector3d(), Vector3d::UnitX)));
    EXPECT_TRUE(IsNear(position.GetPointByIndex(1), Vector3d(-1000, 600, 4070)));
    EXPECT_FALSE(position.Transform(Matrix4d::MakeRotate(Vector3d(), Vector3d::UnitX, 0.1)));
    EXPECT_TRUE(IsNear(position.GetPointByIndex(1), Vector3d(-1000, 600, 4070)));
}

TEST(PlanPosition, ARoomReachesFromLevelToLevelOrHasAHeight)
{
    IDocument document;
    const ElementId bottomId = ruk::ILevel::Create(&document, L"1F", 0)->GetElementId();
    ruk::ILevel* const top = ruk::ILevel::Create(&document, L"2F", 4000);
    IElement* const room = sample::Pole::Create(document);
    ASSERT_TRUE(IElementPosition::CreatePoint2dOnTwoAssociatedPlanesPositionBehavior(room, bottomId, {500, 600, 70}, Vector3d::UnitX, Vector3d::UnitY,
                                                                                     top->GetElementId()));
    const IElementPosition& position = *room->GetElementPosition();
    auto* const planes = ObjectCast<IPositionTwoAssociatedPlanes>(room->GetElementPosition()->GetPositionAssociatedPlane());
    ASSERT_TRUE(planes);
    // Height is top minus bottom, offsets included: 4000 - (0 + 100) = 3900.
    planes->SetOffset(100);
    EXPECT_EQ(planes->GetHeight(), 3900);
    planes->SetHeight(3000);
    // Works out the top offset that fits a height of 3000: 100 + 0 + 3000 - 4000 = -900. The
    // height therefore reads 3000 afterwards too.
    planes->SetTopOffset(planes->GetOffset() + planes->GetBottomPlaneElevation() + 3000 - planes->GetTopPlaneElevation());
    EXPECT_EQ(planes->GetTopOffset(), -900);
    EXPECT_EQ(planes->GetHeight(), 3000);
    // The z of 70 given at creation is not used. The height comes from the bottom level and its
    // offset, 0 + 100.
    EXPECT_TRUE(IsNear(position.GetPointByIndex(0), Vector3d(500, 600, 100)));

    top->SetElevation(5000);
    // The top offset stays at -900 while the level rises: 5000 - 900 - 100 = 4000.
    EXPECT_EQ(planes->GetHeight(), 4000);
    const auto readTopOffset = [&] {
        return room->GetElementParameters()->GetParameterByUid(GetParamDef_TopOffsetBuiltInParameter()->GetUid())->GetValueAsDouble();
    };
    EXPECT_EQ(readTopOffset(), -900);
    // Without a top level the height freezes at its present 4000, so raising the level to 9000 has
    // no effect. The top then lies at 0 + 100 + 4000 = 4100, and its offset reads 0.
    planes->SetTopAssociatedPlaneId(ElementId::InvalidID);
    top->SetElevation(9000);
    EXPECT_EQ(planes->GetHeight(), 4000); // that of the moment
    EXPECT_EQ(planes->GetTopPlaneElevation(), 4100);
    EXPECT_EQ(readTopOffset(), 0);

    double height = -1;
    std::vector<RegenDataId> ids;
    EXPECT_FALSE(room->GetPositionReportComponent()->GetHeight(height)); // others don't stand on it
    room->GetPositionReportComponent()->ReportRegenDataIds(&ids);
    EXPECT_EQ(ids, (std::vector{position.GetAssociatedPlaneRdId(), position.GetPositionRdId(), position.GetAssociatedPlaneOffsetRdId()}));
}

TEST(PlanPosition, APointTurnsAndMovesWithItsElement)
{
    IDocument document;
    const ElementId levelId = ruk::ILevel::Create(&document, L"2F", 3000)->GetElementId();
    IElement* const element = sample::Pole::Create(document);
    ASSERT_TRUE(IElementPosition::CreatePoint2dOnSingleAssociatedPlanePositionBehavior(element, levelId, {100, 0, 8}, Vector3d::UnitX, Vector3d::UnitY, 50));
    IElementPosition& position = *element->GetElementPosition();
    // A quarter turn about Z takes (100, 0) to (0, 100) and the X axis to Y. The given z of 8 is
    // not used: the point lies at 3000 + 50.
    EXPECT_TRUE(position.Transform(Matrix4d::MakeRotate({}, Vector3d::UnitZ, Constants::MATH_PI_2)));
    // Setting a point splits the move: 5 goes into the plan, 20 into the offset, which grows from
    // 50 to 70.
    EXPECT_TRUE(position.SetPointByIndex(0, position.GetPointByIndex(0) + Vector3d(5, 0, 20)));
    EXPECT_TRUE(IsNear(position.GetPointByIndex(0), Vector3d(5, 100, 3070)));
    EXPECT_TRUE(IsNear(position.GetWorldCoordinateSystems().front().GetX(), Vector3d::UnitY));
    EXPECT_EQ(position.GetBasePlaneOffset(), 70);
    EXPECT_FALSE(position.Transform(Matrix4d::MakeRotate({}, Vector3d::UnitX, 0.1)));
}
