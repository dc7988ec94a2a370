// However pipes are moved, turned and sized: their joints hold, or nothing changes and the user is told.
#include <gtest/gtest.h>

#include "Support/DeviceNetwork.h"
#include "Support/HeldJoints.h"
#include "Support/Near.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCalculatorController.h"
#include "TavoModelInterface/Neighbours/RefusalReason.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    class HeldJoints : public sample::HeldJoints<sample::PipeNetwork>
    {
    protected:
        // Moves the element of this one pipe and nothing else. That fittings and neighbours follow
        // is what the tests expect of the network's own update.
        static void Transform(Pipe* pipe, const Matrix4d& matrix) { pipe->GetElement()->GetTransformationComponent()->Transform(matrix); }
    };

    // A pipe to the east, on it a tap, and from that a branch to the north.
    class TappedPipe : public HeldJoints
    {
    protected:
        TappedPipe()
        {
            // The pipes and the tap below are created by their member initializers before this
            // body runs, so they can be joined here in one transaction.
            m_Network.Change([&] {
                GetConnector(m_pTap, 0)->ConnectTo(m_pMain->AddCurveConnector({3000, 0, 0}));
                GetConnector(m_pTap, 1)->ConnectTo(GetConnector(m_pBranch, 0));
                TavoFittingUtils::NewElbowFitting(GetConnector(m_pMain, 0), GetConnector(m_pSouth, 0));
            });
        }

        Pipe* const m_pMain = m_Network.AddPipe({0, 0, 0}, {6000, 0, 0});
        // Begins 500 beside the axis of the main pipe, which leaves room for the tap between them.
        Pipe* const m_pBranch = m_Network.AddPipe({3000, 500, 0}, {3000, 3000, 0}, 32);
        Pipe* const m_pSouth = m_Network.AddPipe({0, 0, 0}, {0, -3000, 0});
        // Placed far from both pipes on purpose. Connecting it has to bring it to (3000, 0, 0) on
        // the main pipe, or the first check for bad joints fails.
        IPipeFitting* const m_pTap = m_Network.AddFitting(FittingPartType::Tap, {77, 88, 99});
    };

    // A pipe between two elbows, and one more to the north of each.
    class PipeBetweenElbows : public HeldJoints
    {
    protected:
        PipeBetweenElbows()
        {
            // Both neighbours are joined by their connector 0 and keep connector 1 free at the
            // north, where a further pipe can close the ring.
            m_Network.Change([&] {
                TavoFittingUtils::NewElbowFitting(GetConnector(m_pWest, 0), GetConnector(m_pMiddle, 0));
                TavoFittingUtils::NewElbowFitting(GetConnector(m_pMiddle, 1), GetConnector(m_pEast, 0));
            });
        }

        Pipe* const m_pWest = m_Network.AddPipe({0, 0, 0}, {0, 5000, 0});
        Pipe* const m_pMiddle = m_Network.AddPipe({0, 0, 0}, {4000, 0, 0});
        Pipe* const m_pEast = m_Network.AddPipe({4000, 0, 0}, {4000, 5000, 0});
    };
} // namespace

TEST_F(TappedPipe, TakesItsTapsAndTheirBranchesAlong)
{
    // The joints must be sound before the first edit, otherwise later failures would say nothing
    // about the edits.
    ASSERT_EQ(sample::DescribeBadJoints(*m_Network), "");
    ruk::ILevel* upper = nullptr;
    m_Network.Change([&] { upper = ruk::ILevel::Create(m_Network, L"2F", 400); });
    // ExpectSound takes its edit back when it is done, so each of these edits starts from the same
    // network and the numbers don't add up.
    ExpectSound([&] { m_pMain->SetCenterHeight(300); }, "a typed height");
    ExpectSound([&] { EXPECT_TRUE(m_pMain->SetSlope(2)); }, "a slope");
    ExpectSound([&] { m_pMain->SetAssociatedPlaneId(upper->GetElementId()); }, "another level");
    ExpectSound([&] { ruk::LevelUtils::GetLevelById(m_Network, m_Network.LevelId)->SetElevation(250); }, "a raised level");
    ExpectSound([&] { m_pMain->SetEndPoint({6000, 800, 0}); }, "a dragged end");
    ExpectSound([&] { m_pMain->SetEndPoint({6000, 800, 500}); }, "an end dragged upwards, too");
    // Still 500 beyond the tap at 3000, so the tap keeps its place on the pipe.
    ExpectSound([&] { m_pMain->SetEndPoint({3500, 0, 0}); }, "a shorter pipe");
    ExpectSound([&] { Transform(m_pMain, Matrix4d::MakeTranslate({0, 100, 200})); }, "a move");
    ExpectSound([&] { Transform(m_pBranch, Matrix4d::MakeTranslate({700, 0, 0})); }, "the branch moved along the pipe");
    ExpectSound([&] { m_pBranch->SetEndPoint({3800, 3000, 0}); }, "the branch turned");
    ExpectSound([&] { m_pBranch->SetEndPoint({3800, 3000, 600}); }, "the branch turned upwards, too");
    // An end at 2900 would leave the tap at 3000 without a pipe under it. SetEndPoint says so
    // itself by returning false.
    m_Network.Change([&] { EXPECT_FALSE(m_pMain->SetEndPoint({2900, 0, 0})); });
    // 3000 + 4000 puts the branch at 7000, while the main pipe ends at 6000.
    ExpectRefused([&] { Transform(m_pBranch, Matrix4d::MakeTranslate({4000, 0, 0})); }, "the branch moved past the end");
    // The corner would come to 3500, and the tap at 3000 would lie outside the pipe that is left.
    ExpectRefused([&] { Transform(m_pSouth, Matrix4d::MakeTranslate({3500, 0, 0})); }, "the corner moved past the tap");
}

TEST_F(PipeBetweenElbows, TurnsWithBoth)
{
    ExpectSound([&] { m_pMiddle->SetEndPoint({4000, 1000, 0}); }, "an end");
    ExpectSound([&] { m_pMiddle->SetStartPoint({0, 1000, 0}); }, "the start");
    ExpectSound([&] { m_pMiddle->SetEndPoint({4000, 1000, 500}); }, "an end, upwards, too");
    // Turned by 0.2 about its middle, the pipe shifts its ends by about 400 to the north and to
    // the south. One neighbour has to become shorter and the other longer.
    ExpectSound([&] { Transform(m_pMiddle, Matrix4d::MakeRotate({2000, 0, 0}, Vector3d::UnitZ, 0.2)); }, "the whole pipe");
    ExpectSound([&] { m_pMiddle->SetDiameter(32), m_pMiddle->SetEndPoint({4000, 1000, 0}); }, "a thinner pipe");
    ExpectSound(
        [&] {
            // All three turn about the same point and so keep their places to each other. The
            // elbows are not turned with them and have to be brought along.
            for (Pipe* const pipe : {m_pWest, m_pMiddle, m_pEast})
                Transform(pipe, Matrix4d::MakeRotate({500, 500, 0}, Vector3d::UnitZ, 0.5));
        },
        "all pipes without their elbows");
    // The pipe would stand at x = 2000, parallel to its neighbours at 0 and 4000, so their axes
    // would no longer meet in a corner.
    ExpectRefused([&] { Transform(m_pMiddle, Matrix4d::MakeRotate({2000, 0, 0}, Vector3d::UnitZ, Constants::MATH_PI_2)); }, "a quarter turn");
}

// Also next to a transition, which would let the others tilt.
TEST_F(PipeBetweenElbows, GetsNoSlopeInARing)
{
    // Closes the ring. A slope on one pipe would lift one of its ends against the other, and the
    // remaining pipes would have to tilt to make up for it.
    Pipe* const north = m_Network.AddPipe({0, 5000, 0}, {4000, 5000, 0});
    m_Network.Change([&] {
        m_pMiddle->SetDiameter(32);
        TavoFittingUtils::NewElbowFitting(GetConnector(m_pWest, 1), GetConnector(north, 0));
        TavoFittingUtils::NewElbowFitting(GetConnector(m_pEast, 1), GetConnector(north, 1));
    });
    const std::string before = sample::DescribeNetwork(*m_Network);
    // The refusal is in the return value, and the transaction around it must leave the network
    // exactly as it was.
    m_Network.Change([&] { EXPECT_FALSE(m_pWest->SetSlope(2)); });
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
}

TEST_F(PipeBetweenElbows, EndsWhereItWasPut)
{
    // One end that shortens the pipe and one that lengthens it.
    for (const double x : {3000, 4500})
    {
        const Vector3d end(x, 0, 0);
        ExpectSound([&] { EXPECT_TRUE(m_pMiddle->SetEndPoint(end)); }, "along its axis");
        // ExpectSound has undone the edit, so it is brought back to look at the end point and then
        // undone again for the next value.
        UndoRedoUtils::Redo(m_Network);
        // The point asked for is the end of the pipe itself, not the corner of the axes. The
        // neighbour has to shift until the elbow fits there.
        EXPECT_TRUE(IsNear(m_pMiddle->GetEndPoint(), end));
        UndoRedoUtils::Undo(m_Network);
    }
    // The pipe begins near 0, so an end at -500 would turn its direction round.
    ExpectRefused([&] { m_pMiddle->SetEndPoint({-500, 0, 0}); }, "past the other end");
    const Vector3d start(500, 0, 0), end(3000, 0, 0);
    // Both ends move in one call, so the two neighbours have to give way at the same time.
    m_Network.Change([&] { EXPECT_TRUE(m_pMiddle->SetStartAndEndPoint(start, end)); });
    EXPECT_TRUE(IsNear(m_pMiddle->GetStartPoint(), start) && IsNear(m_pMiddle->GetEndPoint(), end));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
}

TEST_F(TappedPipe, ABranchBetweenTapAndElbowEndsWhereItWasPut)
{
    Pipe* const further = m_Network.AddPipe({3000, 3000, 0}, {6000, 3000, 0}, 32);
    // Now both ends of the branch are held, one by the tap and one by this elbow.
    m_Network.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(m_pBranch, 1), GetConnector(further, 0)); });
    const Vector3d end(3000, 2000, 0);
    m_Network.Change([&] { EXPECT_TRUE(m_pBranch->SetEndPoint(end)); });
    EXPECT_TRUE(IsNear(m_pBranch->GetEndPoint(), end));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    // Taken from the pipe as it is now, because the fitting at this end and not the drawn point
    // determines where the pipe begins.
    const Vector3d start = m_pBranch->GetStartPoint() + Vector3d(0, 300, 0);
    m_Network.Change([&] { EXPECT_TRUE(m_pBranch->SetStartPoint(start)); });
    EXPECT_TRUE(IsNear(m_pBranch->GetStartPoint(), start)) << "the tapped pipe goes along";
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
}

TEST_F(PipeBetweenElbows, AJoinedEndComesBackFromNearbyAndLeavesBeyond)
{
    const std::string before = sample::DescribeNetwork(*m_Network);
    // About 8 away from the joint (the root of 49 + 16), which counts as nearby: the end goes back
    // and the network is unchanged.
    m_Network.Change([&] { m_pWest->SetStartPoint(m_pWest->GetStartPoint() + Vector3d(7, 4, 0)); });
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
    const Vector3d place = m_pWest->GetStartPoint() + Vector3d(0, 50, 0);
    // 50 away is beyond that. The edit is accepted, the end stays where it was put and the joint
    // is given up.
    EXPECT_TRUE(m_Network.Change([&] { m_pWest->SetStartPoint(place); }));
    EXPECT_FALSE(GetConnector(m_pWest, 0)->IsConnected());
    EXPECT_TRUE(IsNear(m_pWest->GetStartPoint(), place));
}

// Neither a bent pipe nor a transition is left at the valve. What was moved in the same edit has taken its neighbours along.
TEST(JoinedInVain, AllStaysAsItWasButForTheMoves)
{
    sample::DeviceNetwork network;
    Pipe* const west = network.AddPipe({-3000, 0, 0}, {0, 0, 0});
    Pipe* const gone = network.AddPipe({100, 0, 0}, {1000, 0, 0});
    // The valve is placed between the two pipes, and this is its connector towards the second. It
    // becomes free when that pipe is deleted below.
    IConnector* const free = GetConnector(network.AddValve(west, gone), 1);
    Pipe* const corner = network.AddPipe({-3000, 0, 0}, {-3000, 3000, 0});
    network.Change([&] {
        network->DeleteElement(gone->GetElementId());
        TavoFittingUtils::NewElbowFitting(GetConnector(west, 0), GetConnector(corner, 0));
    });
    // The starts lie in line with the valve and 400 aside. Over a length of 2000 the rises give
    // directions of about 6° and 45° to its axis.
    for (const Vector3d& start : {Vector3d(50, 0, 0), Vector3d(50, 400, 0)})
        for (const double rise : {200., 2000.})
        {
            SCOPED_TRACE(testing::Message() << start.GetY() << " " << rise);
            Pipe* const pipe = network.AddPipe(start, start + Vector3d(2000, rise, 0), 32);
            // Makes the same move with and without the joint and returns what is left of it. Equal
            // descriptions mean that the failed joint has left no trace, while the corner's move
            // and what followed it remain.
            const auto edit = [&](bool isJoined) {
                // Taken anew in each call, as every round adds another pipe to the network.
                const std::string before = sample::DescribeNetwork(*network);
                EXPECT_TRUE(network.Change([&] {
                    corner->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({-500, 0, 0}));
                    // ConnectTo is called only when a joint is wanted. It returns true even so,
                    // and the joint is given up only later in the edit.
                    EXPECT_TRUE(!isJoined || GetConnector(pipe, 0)->ConnectTo(free));
                }));
                const std::string after = sample::DescribeNetwork(*network);
                UndoRedoUtils::Undo(network);
                EXPECT_EQ(sample::DescribeNetwork(*network), before);
                return after;
            };
            NotificationUtils::ClearNotifications();
            // Each call undoes its own edit, so it doesn't matter which of the two arguments is
            // evaluated first.
            EXPECT_EQ(edit(true), edit(false));
            // The one message comes from the attempt to join, and the plain move adds none.
            ASSERT_EQ(NotificationUtils::GetNotifications().size(), 1u);
            EXPECT_EQ(NotificationUtils::GetNotifications()[0].Items.size(), 2u) << "the pipe and the valve";
        }
}

// As when the drag itself leads the pipe to the other one's end.
TEST(JoinedInVain, WhatWasDraggedThereGoesAllTheSame)
{
    sample::PipeNetwork network;
    Pipe* const corner = network.AddPipe({0, 0, 0}, {0, -3000, 0});
    Pipe* const dragged = network.AddPipe({0, 0, 0}, {3000, 0, 0});
    network.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(dragged, 0), GetConnector(corner, 0)); });
    // One direction leads onwards at about 14° to the dragged pipe, the other leads back almost
    // along it.
    for (const Vector3d& way : {Vector3d(2000, 500, 0), Vector3d(-2000, 100, 0)})
    {
        Pipe* const other = network.AddPipe({3500, 500, 0}, Vector3d(3500, 500, 0) + way, 32);
        const auto edit = [&](bool isJoined) {
            EXPECT_TRUE(network.Change([&] {
                // The end goes from 3000 to 3500 and then 500 to the north with the whole pipe. It
                // thus arrives at (3500, 500, 0), where the other pipe begins.
                dragged->SetEndPoint({3500, 0, 0});
                dragged->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({0, 500, 0}));
                EXPECT_TRUE(!isJoined || GetConnector(dragged, 1)->ConnectTo(GetConnector(other, 0)));
            }));
            const std::string after = sample::DescribeNetwork(*network);
            UndoRedoUtils::Undo(network);
            return after;
        };
        NotificationUtils::ClearNotifications();
        // The drag has to be left in full, including what the corner did to follow it, whether or
        // not the joint was attempted.
        EXPECT_EQ(edit(true), edit(false)) << way.GetX();
        EXPECT_EQ(NotificationUtils::GetNotifications().size(), 1u);
    }
}

TEST_F(HeldJoints, SlopesAreWhatWasTypedOrRefused)
{
    Pipe* const west = m_Network.AddPipe({-500, 0, 0}, {0, 0, 0});
    Pipe* const east = m_Network.AddPipe({0, 0, 0}, {3000, 0, 0});
    Pipe* const north = m_Network.AddPipe({0, 0, 0}, {0, 3000, 0}, 32);
    Pipe* const further = m_Network.AddPipe({3000, 0, 0}, {6000, 0, 0}, 32);
    // The tee joins three pipes at the origin, and the different diameters call for a transition
    // on the north branch and another before the last pipe.
    m_Network.Change([&] {
        TavoFittingUtils::NewTeeFitting(GetConnector(west, 1), GetConnector(east, 0), GetConnector(north, 0));
        GetConnector(east, 1)->ConnectTo(GetConnector(further, 0));
    });
    ASSERT_EQ(sample::DescribeBadJoints(*m_Network), "");
    // Nothing is undone between the passes, so each slope has to be reached in a network that
    // already contains the earlier ones.
    for (Pipe* const pipe : {west, east, north, further})
    {
        m_Network.Change([&] { EXPECT_TRUE(pipe->SetSlope(2)); });
        EXPECT_NEAR(pipe->GetSlope(), 2, 1e-6);
        // Checked with the largest angle allowed at a joint, as sloping pipes may meet their
        // fittings at a slight angle.
        EXPECT_EQ(sample::DescribeBadJoints(*m_Network, TavoConstants::MaxJointAngle), "");
    }
    // Describes the network with its slopes, and this is what the refused ones must leave
    // untouched.
    const std::string before = sample::DescribeNetwork(*m_Network);
    for (Pipe* const pipe : {west, east, further})
        m_Network.Change([&] { EXPECT_FALSE(pipe->SetSlope(-20)); });
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
}

TEST_F(HeldJoints, SlopingEndsOfDifferentSizesAreBridged)
{
    Pipe* const west = m_Network.AddPipe({-3000, 0, 0}, {0, 0, 0});
    // Rises 60 over 3000, which is about 1.1° against the level pipe it is joined to.
    Pipe* const east = m_Network.AddPipe({0, 0, 0}, {3000, 0, 60}, 32);
    m_Network.Change([&] { GetConnector(west, 1)->ConnectTo(GetConnector(east, 0)); });
    // The connection itself inserts the transition between the two diameters, and there is nothing
    // else to bridge the slope.
    EXPECT_EQ(m_Network.GetFittings().size(), 1u);
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network, TavoConstants::MaxJointAngle), "");
}

TEST_F(HeldJoints, SizesThatFindNoPlaceAreRefused)
{
    Pipe* const west = m_Network.AddPipe({-1000, 0, 0}, {0, 0, 0});
    Pipe* const north = m_Network.AddPipe({0, 0, 0}, {0, 1000, 0});
    m_Network.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(west, 1), GetConnector(north, 0)); });
    // The pipes are only 1000 long, and fittings for a diameter of 800 would leave the neighbour
    // no length.
    ExpectRefused([&] { west->SetDiameter(800); }, "too thick for the neighbour");
    EXPECT_EQ(NotificationUtils::GetNotifications().back().Text, RefusalReason::NoRoom);
    ExpectSound([&] { west->SetDiameter(32); }, "thinner");
    // With a length of 200 there is no room for the elbow and the transition down to 32.
    Pipe* const thin = m_Network.AddPipe({0, 1000, 0}, {200, 1000, 0}, 32);
    ExpectRefused([&] { TavoFittingUtils::NewElbowFitting(GetConnector(north, 1), GetConnector(thin, 0)); }, "too short for a transition");
}

TEST_F(HeldJoints, LengthsThatFindNoPlaceAreRefused)
{
    Pipe* const west = m_Network.AddPipe({-1000, 0, 0}, {0, 0, 0});
    Pipe* const east = m_Network.AddPipe({0, 0, 0}, {1000, 0, 0}, 32);
    m_Network.Change([&] { GetConnector(west, 1)->ConnectTo(GetConnector(east, 0)); });
    ASSERT_EQ(m_Network.GetFittings().size(), 1u);
    IElementParameters& parameters = *m_Network.GetFittings()[0]->GetElement()->GetElementParameters();
    const OwnerPtr<IParameter> length = parameters.GetParameterByUid(GetParamDef_TransitionLengthParameter()->GetUid());
    // Reuses the one parameter object for each value. SetParameter decides whether the value is
    // accepted, and the element has to be asked again for what is really stored.
    const auto set = [&](double value) {
        length->SetValueAsDouble(value);
        return parameters.SetParameter(length.get());
    };
    const std::string before = sample::DescribeNetwork(*m_Network);
    // The two pipes together are 2000 long, so 2050 and 5000 cannot fit between their far ends.
    // The others are not lengths at all.
    for (const double value : {0.0, -100.0, 2050.0, 5000.0, double(NAN), double(INFINITY)})
    {
        NotificationUtils::ClearNotifications();
        // The transaction goes through although the value is refused, and the user gets exactly
        // one message.
        EXPECT_TRUE(m_Network.Change([&] { EXPECT_FALSE(set(value)) << value; }));
        EXPECT_EQ(NotificationUtils::GetNotifications().size(), 1u) << value;
    }
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
    EXPECT_DOUBLE_EQ(parameters.GetParameterByUid(length->GetParameterDefinitionUid())->GetValueAsDouble(), 100);
    // Both are below 2000 and leave some length to the pipes, even if it is only 100 in total at
    // 1900.
    for (const double value : {300.0, 1900.0})
        ExpectSound([&] { EXPECT_TRUE(set(value)); }, "longer");
}

TEST_F(HeldJoints, LevelsAndPlacesThatAreNoneAreRefused)
{
    Pipe* const pipe = m_Network.AddPipe({0, 0, 0}, {1000, 0, 0});
    IPipeFitting* const elbow = m_Network.AddFitting(FittingPartType::Elbow, {0, 0, 0});
    const std::string before = sample::DescribeNetwork(*m_Network);
    m_Network.Change([&] {
        // Covers a pipe and a fitting, since both offer the level parameter and a position.
        for (const IElement* const element : {std::as_const(*pipe).GetOwnerElement(), std::as_const(*elbow).GetOwnerElement()})
        {
            IElementParameters& parameters = *element->GetElementParameters();
            const OwnerPtr<IParameter> level = parameters.GetParameterByUid(GetParamDef_ReferenceLevelParameter()->GetUid());
            // Inside a lambda this returns from the lambda alone, so the comparison at the end is
            // made in any case.
            ASSERT_TRUE(level);
            // An invalid id, and the id of an element that exists but is no level.
            for (const ElementId& id : {ElementId(), pipe->GetElementId()})
            {
                level->SetValueAsElementId(id);
                EXPECT_FALSE(parameters.SetParameter(level.get()));
            }
            EXPECT_FALSE(element->GetElementPosition()->SetPointByIndex(0, {NAN, 0, 0}));
        }
    });
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
}

TEST_F(HeldJoints, WhatWasMadeWhileCalculatorsWereOffFollowsLater)
{
    IMepCalculatorController* const controller = IMepCalculatorController::Get(m_Network);
    controller->SetMode(3);
    Pipe* const west = m_Network.AddPipe({-1000, 0, 0}, {0, 0, 0});
    Pipe* const north = m_Network.AddPipe({0, 0, 0}, {0, 1000, 0});
    // The elbow arises while the mode is set. After the reset it has to follow the new diameters
    // like one that was made in the normal mode.
    m_Network.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(west, 1), GetConnector(north, 0)); });
    controller->ResetMode();
    // Both pipes change in one transaction, so the elbow meets two new sizes at once.
    m_Network.Change([&] { west->SetDiameter(32), north->SetDiameter(32); });
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
}

// An elbow sits on the branch of a tee, and the pipe behind it goes on beside the run.
TEST_F(HeldJoints, WhatSitsOnATeeMakesRoomForItsNewSize)
{
    Pipe* const west = m_Network.AddPipe({0, 0, 0}, {3000, 0, 0}, 32);
    Pipe* const east = m_Network.AddPipe({3000, 0, 0}, {6000, 0, 0}, 32);
    Pipe* const branch = m_Network.AddPipe({3000, 0, 0}, {3000, 2000, 0}, 32);
    IMepFitting* tee = nullptr;
    m_Network.Change([&] { tee = TavoFittingUtils::NewTeeFitting(GetConnector(west, 1), GetConnector(east, 0), GetConnector(branch, 0)); });
    // The branch was needed only to make the tee. Deleting it frees connector 2 for the elbow.
    m_Network.Change([&] { m_Network->DeleteElement(branch->GetElementId()); });
    IPipeFitting* const elbow = m_Network.AddFitting(FittingPartType::Elbow, {3000, 72, 0});
    // Begins 48 after the centre of the elbow and runs at a distance of 72 beside the run.
    Pipe* const beside = m_Network.AddPipe({3048, 72, 0}, {6000, 72, 0}, 32);
    m_Network.Change([&] {
        GetConnector(elbow, 0)->ConnectTo(GetConnector(tee, 2));
        GetConnector(elbow, 1)->ConnectTo(GetConnector(beside, 0));
    });
    ASSERT_EQ(sample::DescribeBadJoints(*m_Network), "");
    const auto getBox = [&] {
        Box3d box;
        elbow->GetElement()->GetElementModelShape()->GetGraphicsElementShape()->GetBox(box);
        return box;
    };
    const std::string before = sample::DescribeNetwork(*m_Network);
    m_Network.Change([&] { beside->SetDiameter(100); });
    // The new size has to pass through the elbow to the tee, whose branch connector takes it over.
    EXPECT_EQ(GetConnector(tee, 2)->GetSectionData()->GetDiameter(), 100);
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    m_Network.Change([&] { beside->SetDiameter(32); });
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before) << "both fittings shrink with the pipe";

    ExpectSound([&] { west->SetDiameter(100); }, "the run");
    // The same edit once more, this time kept, because ExpectSound has undone it and the positions
    // are checked below.
    m_Network.Change([&] { west->SetDiameter(100); });
    EXPECT_NEAR(west->GetEndPoint().GetY(), 0, 1e-6);
    // The thicker run pushes the elbow and its pipe outwards from 72 to more than 100, while the
    // run itself stays on its axis.
    EXPECT_GT(beside->GetEndPoint().GetY(), 100);
    // The elbow's shape ends at the pipe's axis plus 16, half of its diameter of 32. So the drawn
    // shape has moved with the pipe and has kept its size.
    EXPECT_NEAR(getBox().GetMaxPoint().GetY(), beside->GetStartPoint().GetY() + 16, 1e-6);
}

// With the new size a transition comes to the pipe's higher end, or goes from there.
TEST_F(HeldJoints, ATopHeightTypedWithASizeIsTheOneThatIsLeft)
{
    Pipe* const pipe = m_Network.AddPipe({0, 0, 1000}, {4000, 0, 1400});
    Pipe* const next = m_Network.AddPipe({4000, 0, 1400}, {4000, 3000, 1400});
    m_Network.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(pipe, 1), GetConnector(next, 0)); });
    // Typed in either order, the size and the height have to give the same top. A transition
    // shortens the pipe, and on a slope a shorter pipe would otherwise end at another height.
    for (const double diameter : {32., 25., 100.})
        for (const bool isSizeFirst : {true, false})
        {
            SCOPED_TRACE(testing::Message() << diameter << " " << isSizeFirst);
            EXPECT_TRUE(m_Network.Change([&] {
                // In this order the size is set again after the height, and the repetition must
                // not shift the top either.
                if (isSizeFirst)
                    pipe->SetDiameter(diameter);
                pipe->SetTopHeight(1500);
                pipe->SetDiameter(diameter);
            }));
            EXPECT_NEAR(pipe->GetTopHeight(), 1500, 0.1);
            EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
            // Only the first order is undone. The second stays, so the next diameter starts from a
            // pipe that already has its top at 1500.
            if (isSizeFirst)
                UndoRedoUtils::Undo(m_Network);
        }
}

TEST(RefusedMove, NamesAllPipesThatStandAgainstIt)
{
    sample::DeviceNetwork network;
    std::vector<const IElement*> moved;
    std::set<ElementId> pipeIds;
    for (const double y : {0., 1000.}) // each between two valves, of which the first is dragged past the second
    {
        Pipe* const pipe = network.AddPipe({100, y, 0}, {900, y, 0});
        pipeIds.insert(pipe->GetElementId());
        IMepDevice* const valves[] = {network.AddDevice(host::Device::Valve, {0, y, 0}), network.AddDevice(host::Device::Valve, {1000, y, 0})};
        network.Connect(GetConnector(valves[0], 1), GetConnector(pipe, 0));
        network.Connect(GetConnector(valves[1], 0), GetConnector(pipe, 1));
        // Just the first valve of each pair is moved. The pipe and the second valve stay behind.
        moved.push_back(std::as_const(*valves[0]).GetOwnerElement());
    }
    // Asks the graph directly, without an edit. The first valves would go from 0 to 1500, beyond
    // the second ones at 1000.
    const std::optional<RefusalReason> refusal = MepNetworkGraph(network).InitAfterMove(moved, {1500, 0, 0});
    ASSERT_TRUE(refusal);
    // Both pipes must be named, so the search may not stop at the first one that has no room.
    EXPECT_EQ(refusal->ElementIds, pipeIds);
}

TEST(JoinedAside, ARiserUnderAToiletGetsAnElbowThoughItMissesTheBranchByAHair)
{
    // The distance by which the axes of branch and riser miss each other.
    for (const double aside : {0.2, 1.})
    {
        sample::DeviceNetwork network;
        Pipe* const branch = network.AddPipe({0, 0, 0}, {0, 1200, 0});
        IMepDevice* const toilet = network.AddDevice(host::Device::Toilet, {aside, 1200, 1000});
        Pipe* const riser = network.AddPipe({aside, 1200, 0}, GetConnector(toilet, 0)->GetCoordinate().GetOrigin());
        network.Connect(GetConnector(riser, 1), GetConnector(toilet, 0));
        EXPECT_TRUE(network.Change([&] { EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(branch, 1), GetConnector(riser, 0))); })) << aside;
    }
}

TEST(JoinedAside, APipeEndsAtTheDeviceOrIsntJoinedToIt)
{
    const Vector3d start(0, 0, 3000), end(3000, 0, 3000);
    for (const double diameter : {20., 32.}) // the port has 20
        for (const bool isDrawnWithIt : {false, true})
            for (const double aside : {2., 20., 500.})
            {
                SCOPED_TRACE(testing::Message() << diameter << ", " << isDrawnWithIt << ", " << aside);
                sample::DeviceNetwork network;
                // The port lies 550 above the radiator's origin, so it is higher than the end of
                // the pipe by the offset: 2450 + 2 + 550 = 3002 against 3000.
                IConnector* const port = GetConnector(network.AddDevice(host::Device::Radiator, {3000, 0, 2450 + aside}), 0);
                Pipe* pipe = isDrawnWithIt ? nullptr : network.AddPipe(start, end, diameter);
                NotificationUtils::ClearNotifications();
                EXPECT_TRUE(network.Change([&] {
                    // Here the pipe is created in the same transaction as its joint, and in the
                    // other case it was there before.
                    if (isDrawnWithIt)
                        pipe = Pipe::Create(network.MakeInput(start, end, diameter));
                    GetConnector(pipe, 1)->ConnectTo(port);
                }));
                // Offsets of 2 and 20 are made up for. At 500 there is no joint but a message, and
                // the pipe stays as drawn.
                const bool isNear = aside < 500;
                EXPECT_EQ(port->IsConnected(), isNear);
                EXPECT_EQ(NotificationUtils::GetNotifications().size(), isNear ? 0u : 1u);
                const bool hasTransition = isNear && diameter != 20; // which takes up the offset
                EXPECT_EQ(network.GetFittings().size(), hasTransition ? 1u : 0u);
                // With the port's own diameter the pipe's end moves to the port, for example to
                // 3020 for an offset of 20. With a transition, or without a joint, it stays at
                // 3000.
                EXPECT_NEAR(pipe->GetEndPoint().GetZ(), isNear && !hasTransition ? end.GetZ() + aside : end.GetZ(), 1e-3);
                EXPECT_EQ(sample::DescribeBadJoints(*network, TavoConstants::MaxJointAngle), "");
            }
}
