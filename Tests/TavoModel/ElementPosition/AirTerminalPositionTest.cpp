/*
 * Checks the position of an air terminal that is connected to the side of a duct, where it has to
 * sit on the face its throat looks at. The fixture makes the connection in its constructor, so
 * each test begins with a terminal that is already held by the duct. From there the tests move,
 * turn or reshape the duct, mirror the terminal, or break the tie by disconnecting, deleting or
 * copying. IsOnDuct tells by the kind of position geometry whether the tie exists, and the point
 * shows where the terminal ended up.
 */
#include "TavoModel/ElementPosition/AirTerminalPositionGeometry.h"

#include <gtest/gtest.h>

#include "Support/MoveRecorder.h"
#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallNetwork.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/Copying.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using sample::SmallCurve;
using tavo::AirTerminalPositionGeometry;

namespace
{
    // A terminal below a duct of 400 by 200 that runs along X at 3000, connected to the duct's side.
    class AirTerminalPosition : public testing::Test
    {
    protected:
        // Runs after all members are initialized, so the level, the duct and the terminal exist by
        // now. Connecting is what brings the terminal onto the duct; no test places it there
        // itself.
        AirTerminalPosition() { GetConnector()->ConnectTo(m_pDuct->AddCurveConnector({2000, 0, 3000})); }
        tavo::IConnector* GetConnector() const { return tavo::ConnectorUtils::GetConnectorManager(m_pTerminal)->GetConnectorById(0); }
        IElementPosition& GetPosition() const { return *m_pTerminal->GetElementPosition(); }
        Vector3d GetPoint() const { return GetPosition().GetPointByIndex(0); }
        // The cast gives null for any other kind of position geometry, which is how a free
        // terminal is told from a held one.
        static bool IsOnDuct(const IElementPosition& position) { return ObjectCast<AirTerminalPositionGeometry>(position.GetPositionGeometry()) != nullptr; }

        ProjectDocument m_Document;
        ruk::ILevel* const m_pLevel = ruk::ILevel::Create(m_Document, L"1F", 500);
        SmallCurve* const m_pDuct = SmallCurve::Create(m_Document, m_pLevel->GetElementId(), {0, 0, 3000}, {5000, 0, 3000}, tavo::ConnectorDomain::Piping,
                                                       tavo::SectionType::Rectangular);
        // Deliberately off its final place, by 30 in Y and 100 in Z, so that a test can see it
        // being drawn onto the duct. Its throat looks up, which makes the lower face the right
        // one.
        IElement* const m_pTerminal =
            sample::SmallNetwork(m_Document).AddDevice(tavo::TavoCategoryUniIdentities::BICU_HVAC_AIR_TERMINAL, {2000, 30, 2800}, {Vector3d::UnitZ});
    };
} // namespace

TEST_F(AirTerminalPosition, SitsOnTheFaceIntoWhichItBlowsAndGoesWithTheDuct)
{
    EXPECT_TRUE(IsOnDuct(GetPosition()));
    // The axis at 3000 less half the height of 200 gives 2900, and the 30 in Y is gone.
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(2000, 0, 2900)));
    // The offset is the full height of 2900, not one above the level at 500.
    EXPECT_NEAR(GetPosition().GetBasePlaneOffset(), 2900, 1e-6);

    IElementPosition& duct = *m_pDuct->GetElement()->GetElementPosition();
    duct.Transform(Matrix4d::MakeRotate(Vector3d(), Vector3d::UnitZ, Constants::MATH_PI_2));
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(0, 2000, 2900)));
    // Shortens the duct at its start by 700. The terminal keeps its place in space, not its
    // distance from the start.
    duct.SetPointByIndex(0, Vector3d(0, 700, 3000));
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(0, 2000, 2900)));

    // The duct runs along Y by now, so only the 300 has an effect: the 50 across it and the 70
    // upwards are dropped, yet the call succeeds.
    EXPECT_TRUE(GetPosition().Translate(Vector3d(50, 300, 70)));
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(0, 2300, 2900)));
    // The duct decides the height, so another offset doesn't move the terminal.
    GetPosition().GetPositionAssociatedPlane()->SetBasePlaneOffset(1000);
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(0, 2300, 2900)));
}

TEST_F(AirTerminalPosition, FollowsANewSectionOfTheDuct)
{
    // Another type alone is not relied on to move the terminal; the test calls AdjustToDuct
    // itself. A round duct has its lowest point one radius below the axis.
    m_pDuct->SetTypeId(sample::SmallCurveType::Create(m_Document, tavo::SectionType::Round));
    ObjectCast<AirTerminalPositionGeometry>(GetPosition().GetPositionGeometry())->AdjustToDuct();
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(2000, 0, 3000 - m_pDuct->GetDiameter() / 2)));
}

TEST_F(AirTerminalPosition, IsMirroredWithItsThroatWhicheverWayThatLooks)
{
    for (const bool canBeMirrored : {true, false}) // the others are turned
    {
        IElement* const terminal =
            sample::SmallNetwork(m_Document).AddDevice(tavo::TavoCategoryUniIdentities::BICU_HVAC_AIR_TERMINAL, {1000, 300, 3000}, {-Vector3d::UnitY});
        // Without its family parameters the terminal can't be mirrored and takes the other way,
        // which must lead to the same place and direction.
        if (!canBeMirrored)
            terminal->GetElementParameters()->SetFamilyParameters({});
        tavo::IConnector* const throat = tavo::ConnectorUtils::GetAllConnectors(terminal).front();
        throat->ConnectTo(m_pDuct->AddCurveConnector({1000, 0, 3000}));
        IElementPosition& position = *terminal->GetElementPosition();
        // The throat looks towards negative Y, so the terminal sits on the face at 400 / 2 = 200.
        // Mirrored, it belongs at -200 with the throat looking the other way.
        EXPECT_TRUE(IsNear(position.GetPointByIndex(0), {1000, 200, 3000}));
        ObjectCast<AirTerminalPositionGeometry>(position.GetPositionGeometry())->MirrorWithDuct();
        EXPECT_TRUE(IsNear(position.GetPointByIndex(0), {1000, -200, 3000}));
        EXPECT_TRUE(IsNear(throat->GetCoordinate().GetZ(), Vector3d::UnitY));
    }
}

TEST_F(AirTerminalPosition, StaysWhereItIsWhenItLeavesTheDuct)
{
    // Created after the fixture has connected the terminal, so it records only what the
    // disconnecting does.
    MoveRecorder recorder(m_Document);
    GetConnector()->DisconnectFrom(GetConnector()->GetConnectedConnector());
    EXPECT_FALSE(IsOnDuct(GetPosition()));
    // It keeps the place on the face and doesn't go back to where it was created, at 2800.
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(2000, 0, 2900)));
    EXPECT_TRUE(recorder.Moves.empty());

    GetConnector()->ConnectTo(m_pDuct->GetConnectorManager()->GetConnectorById(1)); // at its end
    EXPECT_FALSE(IsOnDuct(GetPosition()));
}

TEST_F(AirTerminalPosition, StaysWhenTheDuctIsDeletedAndUndoPutsItBack)
{
    // The terminal is looked up again by this id after the undo, rather than through the old
    // pointer.
    const ElementId id = m_pTerminal->GetElementId();
    {
        const auto transaction = IUserTransaction::Create(m_Document, L"delete", false);
        m_Document->DeleteElement(m_pDuct->GetElementId());
        transaction->Commit();
    }
    EXPECT_FALSE(IsOnDuct(GetPosition()));
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(2000, 0, 2900)));
    UndoRedoUtils::Undo(m_Document);
    const IElementPosition& position = *m_Document->GetElement(id)->GetElementPosition();
    EXPECT_TRUE(IsOnDuct(position));
    EXPECT_TRUE(IsNear(position.GetPointByIndex(0), Vector3d(2000, 0, 2900)));
}

TEST_F(AirTerminalPosition, ACopyWithoutTheDuctStandsWhereTheCopyBelongs)
{
    const ElementId id = m_pTerminal->GetElementId();
    // Copies the given elements and returns the position of the terminal's copy, so ids must
    // contain the terminal; at() throws otherwise.
    const auto copyPosition = [&](const std::vector<ElementId>& ids, const Vector3d& move) -> const IElementPosition& {
        const std::map<ElementId, ElementId> copies = ICopyOperator::Get()->CopyElements(m_Document, ids, ElementId(), move);
        return *m_Document->GetElement(copies.at(id))->GetElementPosition();
    };
    const IElementPosition& alone = copyPosition({id}, Vector3d(100, 200, -50));
    EXPECT_FALSE(IsOnDuct(alone));
    // Without a duct the whole move counts: 2000 + 100, 0 + 200 and 2900 - 50.
    EXPECT_TRUE(IsNear(alone.GetPointByIndex(0), Vector3d(2100, 200, 2850)));
    EXPECT_TRUE(IsOnDuct(copyPosition({id, m_pDuct->GetElementId()}, Vector3d())));
    EXPECT_TRUE(IsNear(GetPoint(), Vector3d(2000, 0, 2900)));
}
