/*
 * Covers elements that stand at a point with an offset above a level: how their height is worked
 * out, what is announced when level or offset change, and what is refused. The fixture puts a
 * device on the level at 3000, and the tests then work on its position or on planes and geometries
 * made beside it. A MoveRecorder collects the announced moves, so it has to exist before the
 * change it is to see.
 */
#include "TavoModel/ElementPosition/MepPositionPoint3d.h"

#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "Support/MoveRecorder.h"
#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallCurve.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using tavo::MepElementPositionUtils;

namespace
{
    class PointPosition : public testing::Test
    {
    protected:
        PointPosition()
        {
            // With an offset of 0 the height comes from the point: 3300 on a level at 3000 gives
            // an offset of 300.
            MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(m_pDevice, m_pLevel->GetElementId(), 0, {100, 200, 3300});
        }
        IElementPosition& GetPosition() const { return *m_pDevice->GetElementPosition(); }
        Vector3d GetPoint() const { return GetPosition().GetPointByIndex(0); }
        Coordinate3d GetFrame() const { return GetPosition().GetWorldCoordinateSystems().front(); }

        // The order of these members counts: the levels need the document, and the device needs
        // the id of a level.
        ProjectDocument m_Document;
        ruk::ILevel* const m_pLevel = ruk::ILevel::Create(m_Document, L"2F", 3000);
        ruk::ILevel* const m_pUpperLevel = ruk::ILevel::Create(m_Document, L"3F", 6000);
        IElement* const m_pDevice = sample::SmallCurve::Create(m_Document, m_pLevel->GetElementId(), {}, {1000, 0, 0})->GetElement();
    };
} // namespace

TEST_F(PointPosition, StandsAtAHeightAboveItsLevelAndMovesWithIt)
{
    EXPECT_NEAR(GetPosition().GetBasePlaneOffset(), 300, 1e-6);
    m_pLevel->SetElevation(3500);
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(100, 200, 3800)));
    // An offset other than 0 wins over the height of the point: 3500 + 50 = 3550, not 3300.
    MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(m_pDevice, m_pLevel->GetElementId(), 50, {100, 200, 3300});
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(100, 200, 3550)));
}

TEST_F(PointPosition, AnotherLevelOrOffsetIsAnnouncedBefore)
{
    MoveRecorder recorder(m_Document);
    IPositionAssociatedPlane& plane = *GetPosition().GetPositionAssociatedPlane();
    // From 300 to 100 the point goes down by 200, then the level at 6000 lifts it from 3100 to
    // 6100. Places hold where it stood before each move.
    EXPECT_TRUE(plane.SetBasePlaneOffset(100));
    EXPECT_TRUE(plane.SetAssociatedPlaneId(m_pUpperLevel->GetElementId()));
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(100, 200, 6100)));
    ASSERT_EQ(recorder.Moves.size(), 2u);
    EXPECT_TRUE(IsNear(recorder.Moves[0], Vector3d(0, 0, -200)));
    EXPECT_TRUE(IsNear(recorder.Places[0], Vector3d(100, 200, 3300)));
    EXPECT_TRUE(IsNear(recorder.Moves[1], Vector3d(0, 0, 3000)));
    EXPECT_TRUE(IsNear(recorder.Places[1], Vector3d(100, 200, 3100)));

    // From where a deleted level stood.
    m_Document->DeleteElement(m_pUpperLevel->GetElementId());
    // The move is still 3000 - 6000 = -3000, so the old height must be known without the level's
    // element.
    EXPECT_TRUE(plane.SetAssociatedPlaneId(m_pLevel->GetElementId()));
    EXPECT_TRUE(IsNear(recorder.Moves[2], Vector3d(0, 0, -3000)));
}

TEST_F(PointPosition, WhatIsRefusedIsNeitherAnnouncedNorReportedAsWritten)
{
    MoveRecorder recorder(m_Document);
    // Both planes are made for the device but not put into its position. The list keeps them alive
    // while the loop runs.
    for (const OwnerPtr<IPositionAssociatedPlane>& plane :
         {OwnerPtr<IPositionAssociatedPlane>(tavo::IMepPositionSingleAssociatedPlane::Create(m_pDevice, m_pLevel->GetElementId())),
          OwnerPtr<IPositionAssociatedPlane>(tavo::IMepPositionSingleAssociatedPlaneWithTwoOffsets::Create(m_pDevice, m_pLevel->GetElementId()))})
    {
        const auto set = [&](const IParameterDefinition* definition, auto change) {
            const int id = IParameterDefinitionLibrary::Get(m_Document)->GetParameterDefinitionIdByUid(definition->GetUid());
            const OwnerPtr<IParameter> parameter = plane->GetNativeParameter(id);
            change(*parameter);
            return plane->SetNativeParameter(parameter.get());
        };
        // First the device has a position that this plane is no part of, then none at all. A write
        // has to fail in both cases.
        IElementPosition::Create(m_pDevice, nullptr, nullptr);
        EXPECT_FALSE(set(GetParamDef_OffsetParameter(), [](IParameter& parameter) { parameter.SetValueAsDouble(70); }));
        m_pDevice->SetElementPosition(nullptr);
        EXPECT_FALSE(set(GetParamDef_ReferenceLevelParameter(), [&](IParameter& parameter) { parameter.SetValueAsElementId(m_pUpperLevel->GetElementId()); }));
        EXPECT_EQ(plane->GetAssociatedPlaneId(), m_pLevel->GetElementId());
    }
    EXPECT_TRUE(recorder.Moves.empty());
}

TEST_F(PointPosition, NothingStandsOnWhatIsNoLevel)
{
    const Vector3d place = GetPoint();
    MoveRecorder recorder(m_Document);
    // The first id belongs to an element that is no level.
    for (const ElementId& id : {m_pDevice->GetElementId(), ElementId(123456)})
    {
        EXPECT_FALSE(GetPosition().GetPositionAssociatedPlane()->SetAssociatedPlaneId(id));
        // The id must be checked before the old position is replaced, or the device would end up
        // at the origin given here.
        EXPECT_FALSE(MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(m_pDevice, id, 0, {}));
        EXPECT_FALSE(MepElementPositionUtils::CreateCurve3dOnMepPositionSingleAssociatedPlaneWithTwoOffsetsPosition(m_pDevice, id,
                                                                                                                    ILine3d::Create({}, {1000, 0, 0})));
    }
    EXPECT_TRUE(IsNear(GetPoint(), place));
    EXPECT_TRUE(recorder.Moves.empty());
}

TEST_F(PointPosition, StaysRightHandedWhenItIsMirrored)
{
    MoveRecorder recorder(m_Document);
    EXPECT_TRUE(GetPosition().Transform(Matrix4d::MakeRotate(GetPoint(), Vector3d::UnitZ, Constants::MATH_PI_2)));
    GetPosition().SetPointByIndex(0, Vector3d(500, 0, 3000)); // the axes stay
    EXPECT_TRUE(IsNear(GetFrame().GetX(), Vector3d::UnitY));
    // The point goes from x = 500 to -500. The frame has its X along the world's Y and its Y along
    // -X. If both were mirrored and Z kept, the axes would be left-handed, so X and Z stay and Y
    // has to follow from them.
    EXPECT_TRUE(GetPosition().Transform(Matrix4d::MakeMirror(Vector3d(), Vector3d::UnitX)));
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(-500, 0, 3000)));
    EXPECT_TRUE(IsNear(GetFrame().GetX(), Vector3d::UnitY));
    EXPECT_TRUE(IsNear(GetFrame().GetZ(), Vector3d::UnitZ));
    // Transform and SetPointByIndex move the point without the announcement that a change of level
    // or offset makes.
    EXPECT_TRUE(recorder.Moves.empty());
}

TEST_F(PointPosition, EachGeometryTakesItsOwnKindOfPlane)
{
    const ElementId level = m_pLevel->GetElementId();
    const auto point = tavo::IMepPositionPoint3d::Create(m_pDevice, Coordinate3d());
    const auto curve = tavo::IMepPositionCurve3d::Create(m_pDevice, ILine3d::Create({}, {1000, 0, 0}));
    const auto one = tavo::IMepPositionSingleAssociatedPlane::Create(m_pDevice, level);
    const auto two = tavo::IMepPositionSingleAssociatedPlaneWithTwoOffsets::Create(m_pDevice, level);
    EXPECT_TRUE(point->IsSupportedAssociatedPlane(one.get()));
    EXPECT_FALSE(point->IsSupportedAssociatedPlane(two.get()));
    EXPECT_FALSE(point->IsSupportedAssociatedPlane(nullptr));
    EXPECT_TRUE(curve->IsSupportedAssociatedPlane(two.get()));
    EXPECT_FALSE(curve->IsSupportedAssociatedPlane(one.get()));
}

TEST_F(PointPosition, AParameterWithoutADefinitionIsNone)
{
    const auto plane = tavo::IMepPositionSingleAssociatedPlaneWithTwoOffsets::Create(m_pDevice, m_pLevel->GetElementId());
    plane->SetAssociatedPlaneParameterUid({});
    std::vector<int> ids;
    plane->ReportParameterDefinitions(&ids);
    // The order of the reported ids counts: the level's parameter comes first. Without its Uid it
    // yields null, while the next one still works.
    EXPECT_EQ(plane->GetNativeParameter(ids[0]), nullptr);
    EXPECT_NE(plane->GetNativeParameter(ids[1]), nullptr);
}
