// Fittings that are moved past their neighbours: the run closes behind them, and they stand in it where they were put.
#include <gtest/gtest.h>

#include "Support/DeviceNetwork.h"
#include "Support/Near.h"
#include "Support/RepairSwitch.h"
#include "Support/RunOfCurves.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModelInterface/IMepFittingInsulation.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "TavoModelInterface/IPipeType.h"
#include "TavoModelInterface/ITavoFittingConnectFactory.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // A run to the east with tees at 3000 and 6000, and what else is asked for.
    class Run : public testing::Test, protected IMepNetworkUpdaterObserver
    {
    protected:
        // Registering the fixture as observer is what fills m_Status; without it the checks on
        // validity and replaced ids would read a default status.
        Run() { IMepNetworkUpdater::Get(m_Network)->AddObserver(this); }
        // Keeps just the latest status, so a test has to read it after its own move and before
        // another status comes in.
        void OnMouseStatus(const MepNetworkMouseStatus& status) override { m_Status = status; }

        // Gives one diameter for each of the three pipes from west to east. Where neighbouring
        // sizes differ, as in {100, 100, 32}, a transition stands between the second tee and the
        // narrower pipe.
        void Build(const std::array<double, 3>& diameters = {100, 100, 100})
        {
            const sample::PipesWithTees run(m_Network, diameters);
            m_Pipes = run.Pipes;
            m_Branches = run.Branches;
            m_Tees = run.Tees;
        }
        // The way is relative to where the element stands. The test changes nothing but this one
        // element; whatever else has shifted after the transaction was put in order by the
        // updater, and belongs to the same undo step.
        void Move(const ElementId& id, const Vector3d& way)
        {
            m_Network.Change([&] { m_Network->GetElement(id)->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way)); });
        }
        // Looks the element up by id on each call, so it must not be asked for a fitting that was
        // replaced: the old id leads to no element then.
        Vector3d GetPlace(const ElementId& id) const { return m_Network->GetElement(id)->GetElementPosition()->GetPointByIndex(0); }

        // Declared before the network, so it is set before the network is built and is released
        // after the network is gone. One test below puts a second switch with false on top of it.
        const sample::RepairSwitch m_Repair;
        sample::DeviceNetwork m_Network;
        std::array<Pipe*, 3> m_Pipes;
        std::array<Pipe*, 2> m_Branches;
        std::array<ElementId, 2> m_Tees;
        MepNetworkMouseStatus m_Status;
    };
} // namespace

// The second tee goes from 6000 to 2000 and so passes the first at 3000. Dragging its branch by
// the same way has to give the same result as dragging the tee itself, hence the loop over both.
TEST_F(Run, TeesChangePlaces)
{
    Build();
    const std::string before = sample::DescribeNetwork(*m_Network);
    for (const ElementId& dragged : {m_Tees[1], m_Branches[1]->GetElementId()})
    {
        Move(dragged, {-4000, 0, 0});
        EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
        EXPECT_TRUE(m_Status.IsNetworkValid);
        EXPECT_TRUE(IsNear(GetPlace(m_Tees[0]), {3000, 0, 0}));
        EXPECT_TRUE(IsNear(GetPlace(m_Tees[1]), {2000, 0, 0}));
        EXPECT_TRUE(IsNear(m_Pipes[0]->GetStartPoint(), {0, 0, 0}));
        EXPECT_TRUE(IsNear(m_Pipes[2]->GetEndPoint(), {9000, 0, 0}));
        // Both tees keep their ids and no fitting is added; the pipes between them are arranged
        // anew.
        EXPECT_EQ(m_Network.GetFittings().size(), 2u);
        const std::string after = sample::DescribeNetwork(*m_Network);
        // A single undo has to bring back the old network, which shows that the repair shares the
        // transaction of the move. Redo must then give the repaired state without repairing it a
        // second time. The last undo clears the way for the next pass.
        ASSERT_TRUE(UndoRedoUtils::Undo(m_Network));
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
        ASSERT_TRUE(UndoRedoUtils::Redo(m_Network));
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), after);
        ASSERT_TRUE(UndoRedoUtils::Undo(m_Network));
    }
}

TEST_F(Run, ATeeTakesTheSizesBehindATransition)
{
    Build({100, 100, 32});
    Move(m_Tees[0], {5000, 0, 0});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    // 3000 + 5000 = 8000 lies behind the second tee at 6000 and behind the transition, where the
    // pipe is 32 wide. The tee was made for 100, so its connectors have to take the size of the
    // pipe it now stands in.
    EXPECT_TRUE(IsNear(GetPlace(m_Tees[0]), {8000, 0, 0}));
    EXPECT_EQ(GetConnector(m_Network.GetFitting(m_Tees[0]), 0)->GetSectionData()->GetDiameter(), 32);
}

// The pipe behind the tees goes; the transition at its end goes with it.
TEST_F(Run, TwoTeesPastTheFreeEndLeaveTheTransitionBehind)
{
    Build({100, 100, 32});
    // Moving the pipe between the tees takes both along: they are bound for 3000 - 7000 = -4000
    // and 6000 - 7000 = -1000, both beyond the free end at 0.
    Move(m_Pipes[1]->GetElementId(), {-7000, 0, 0});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    EXPECT_TRUE(m_Status.IsNetworkValid);
    // The second tee still has a neighbour on either side, the other tee being further out, so it
    // keeps its id and can be looked up by it.
    EXPECT_TRUE(IsNear(GetPlace(m_Tees[1]), {-1000, 0, 0}));
}

// At 6000 - 7000 = -1000 the tee is the outermost thing on the run: one pipe of the run and the
// branch are left to it, and two pipes need an elbow. The new fitting must inherit the insulation
// of the old one.
TEST_F(Run, ATeePastTheFreeEndBecomesAnElbow)
{
    Build();
    const UniIdentity& category = TavoCategoryUniIdentities::BICU_PIPE_INSULATION;
    const std::vector<IElement*> insulationTypes = m_Network->GetElementsByCategory(category);
    ASSERT_FALSE(insulationTypes.empty());
    // The insulation gets a transaction of its own, and the description is taken after it. The one
    // undo at the end therefore goes back to the insulated tee and not to the bare one.
    m_Network.Change([&] { IMepFittingInsulation::Create({m_Network, m_Tees[1], insulationTypes.front()->GetElementId(), 30, category}); });
    const std::string before = sample::DescribeNetwork(*m_Network);
    Move(m_Tees[1], {-7000, 0, 0});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    EXPECT_FALSE(m_Network.GetFitting(m_Tees[1]));
    // The map leads from the id of the fitting that went to the id of the one in its place. The
    // size is checked first, as at() throws if the tee is not in it.
    ASSERT_EQ(m_Status.ReplacedElementIds.size(), 1u);
    const IMepFitting* const elbow = m_Network.GetFitting(m_Status.ReplacedElementIds.at(m_Tees[1]));
    ASSERT_TRUE(elbow);
    EXPECT_EQ(elbow->GetFittingPartType(), FittingPartType::Elbow);
    const IMepFittingInsulation* const insulation =
        TavoAndZundElementConverter::ToMepFittingInsulation(m_Network->GetElement(elbow->GetMepFittingInsulationId()));
    ASSERT_TRUE(insulation);
    // The thickness of 30 given to the tee has to arrive at the elbow, though the elbow is a
    // different element with insulation of its own id.
    EXPECT_EQ(insulation->GetThickness(), 30);
    EXPECT_TRUE(IsNear(GetPlace(elbow->GetElementId()), {-1000, 0, 0}));
    ASSERT_TRUE(UndoRedoUtils::Undo(m_Network));
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
}

// The pipe between the tees goes.
TEST_F(Run, TapsOfAPipeThatGoesKeepTheirPlace)
{
    Build();
    Pipe* const tapped = m_Network.AddPipe({5000, 0, 500}, {5000, 0, 2000}, 25);
    IPipeFitting* const tap = m_Network.AddFitting(FittingPartType::Tap, {5000, 0, 0});
    m_Network.Change([&] {
        // The tap needs a connector made on the side of the pipe at 5000; that connector belongs
        // to the second pipe, the very one that goes in this test. The tap must be handed over to
        // the pipe that covers 5000 afterwards.
        GetConnector(tap, 0)->ConnectTo(m_Pipes[1]->AddCurveConnector({5000, 0, 0}));
        GetConnector(tap, 1)->ConnectTo(GetConnector(tapped, 0));
    });
    // 6000 - 6250 = -250 is past the first tee and just past the free end, so the tee is also
    // replaced, as it has one pipe of the run left.
    Move(m_Tees[1], {-6250, 0, 0});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    EXPECT_TRUE(m_Status.ReplacedElementIds.contains(m_Tees[1]));
    EXPECT_TRUE(IsNear(GetPlace(tap->GetElementId()), {5000, 0, 0}));
}

// 3000 - 3000 = 0 is the border case: the pipe to the free end would have no length at all. It has
// to be treated like a tee that went past the end, not kept as a pipe of zero length.
TEST_F(Run, ATeePutExactlyOnTheFreeEndBecomesAnElbow)
{
    Build();
    Move(m_Tees[0], {-3000, 0, 0});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    EXPECT_TRUE(m_Status.ReplacedElementIds.contains(m_Tees[0]));
}

// The elbow goes from 3000 to -2000, across the far end of its pipe at 0. The pipe then leads west
// instead of east, so the angle at the joint is another one and the old elbow can't fit. A new
// elbow takes its place and is found through the replaced ids.
TEST_F(Run, AnElbowWhosePipeTurnsOverGetsItsNewAngle)
{
    Pipe* const pipe = m_Network.AddPipe({0, 0, 0}, {3000, 0, 0});
    Pipe* const slant = m_Network.AddPipe({3000, 0, 0}, {6000, 3000, 0});
    ElementId elbowId;
    m_Network.Change([&] { elbowId = TavoFittingUtils::NewElbowFitting(GetConnector(pipe, 1), GetConnector(slant, 0))->GetElementId(); });
    Move(elbowId, {-5000, 0, 0});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    EXPECT_FALSE(m_Network.GetFitting(elbowId));
    ASSERT_TRUE(m_Status.ReplacedElementIds.contains(elbowId));
    EXPECT_TRUE(IsNear(GetPlace(m_Status.ReplacedElementIds.at(elbowId)), {-2000, 0, 0}));
}

// The elbow at the end of the run gets a third pipe, and the tee loses one.
TEST_F(Run, ATeePastTheElbowAtTheEndChangesItsShapeWithIt)
{
    Build();
    Pipe* const riser = m_Network.AddPipe({0, 0, 0}, {0, 0, 3000});
    ElementId elbowId;
    m_Network.Change([&] { elbowId = TavoFittingUtils::NewElbowFitting(GetConnector(riser, 0), GetConnector(m_Pipes[0], 0))->GetElementId(); });
    const std::string before = sample::DescribeNetwork(*m_Network);
    Move(m_Tees[0], {-5000, 0, 0});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    std::map<FittingPartType, size_t> shapes;
    for (const IMepFitting* const fitting : m_Network.GetFittings())
        ++shapes[fitting->GetFittingPartType()];
    // There were one elbow and two tees before the move as well, but the shapes have changed
    // places: the tee at 0 and the elbow at -2000 are both new.
    EXPECT_EQ(shapes, (std::map<FittingPartType, size_t>{{FittingPartType::Elbow, 1}, {FittingPartType::Tee, 2}}));
    EXPECT_EQ(m_Status.ReplacedElementIds.size(), 1u); // of what was moved
    // The elbow was replaced, too, though the status doesn't list it because nobody moved it. Code
    // that looks for a neighbour by its old id can't rely on that map.
    EXPECT_FALSE(m_Network.GetFitting(elbowId));
    ASSERT_TRUE(UndoRedoUtils::Undo(m_Network));
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
}

// Here the updater finds a valid order, but the fitting it needs doesn't come into being. The move
// has to be given up as a whole, with the old elbow back in its place.
TEST_F(Run, AFittingThatCantBeMadeAfterAllKeepsTheOldOne)
{
    class IdleFactory : public ITavoFittingConnectFactory
    {
        // Leaves two lines as a result but makes no fitting and joins nothing; the other methods
        // do nothing at all. The caller can notice the failure by looking at the connectors, not
        // by a return value.
        void ConnectTwo(Lines& lines, const CurveEnd&, const CurveEnd&) override { lines.resize(2); }
        void ConnectThree(Lines&, const CurveEnd&, const CurveEnd&, const CurveEnd&) override {}
        void ConnectElbow(IConnector*, IConnector*) override {}
        void ConnectTee(IConnector*, IConnector*, IConnector*) override {}
        void ConnectCross(IConnector*, IConnector*, IConnector*, IConnector*) override {}
    } factory;
    Pipe* const pipe = m_Network.AddPipe({0, 0, 0}, {3000, 0, 0});
    Pipe* const slant = m_Network.AddPipe({3000, 0, 0}, {6000, 3000, 0});
    ElementId elbowId;
    m_Network.Change([&] { elbowId = TavoFittingUtils::NewElbowFitting(GetConnector(pipe, 1), GetConnector(slant, 0))->GetElementId(); });
    const std::string before = sample::DescribeNetwork(*m_Network);
    // Earlier messages are dropped so that the count at the end covers this move alone.
    NotificationUtils::ClearNotifications();
    ITavoFittingConnectFactory::Set(&factory);
    Move(elbowId, {-5000, 0, 0});
    // The factory is set for the whole process and lives on the stack of this test. It has to be
    // taken back before the test ends, or later tests would call a destroyed object.
    ITavoFittingConnectFactory::Set(nullptr);
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
    EXPECT_FALSE(m_Status.IsNetworkValid);
    // The user is told once, not for each connector that stayed open.
    ASSERT_EQ(NotificationUtils::GetNotifications().size(), 1u);
}

// The pipe behind the second tee is narrower and lies higher: its transition stays with it, and a tee that comes past it goes up, too.
TEST_F(Run, EccentricTransitionsKeepTheirPlace)
{
    Pipe* const pipes[] = {m_Network.AddPipe({0, 0, 0}, {3000, 0, 0}), m_Network.AddPipe({3000, 0, 0}, {6000, 0, 0}),
                           m_Network.AddPipe({6000, 0, 0}, {9000, 0, 0}), m_Network.AddPipe({9000, 0, 25}, {14000, 0, 25}, 32)};
    Pipe* const branches[] = {m_Network.AddPipe({3000, 0, 0}, {3000, 2000, 0}), m_Network.AddPipe({6000, 0, 0}, {6000, 2000, 0})};
    ElementId tees[2], transitionId;
    // The transition is made before the tees, while the ends of the third and fourth pipe still
    // meet at 9000 with a difference of 25 in height.
    m_Network.Change([&] {
        transitionId = TavoFittingUtils::NewTransitionFitting(GetConnector(pipes[2], 1), GetConnector(pipes[3], 0))->GetElementId();
        for (size_t i = 0; i < 2; ++i)
            tees[i] = TavoFittingUtils::NewTeeFitting(GetConnector(pipes[i], 1), GetConnector(pipes[i + 1], 0), GetConnector(branches[i], 0))->GetElementId();
    });
    const Vector3d place = GetPlace(transitionId);
    // The first way ends at 3000 + 5000 = 8000, in front of the transition, where the run lies at
    // height 0. The second ends at 11000, behind it, where the axis is 25 higher. The move itself
    // has no part in z, so the 25 has to come from the repair.
    for (const auto& [way, height] : {std::pair(5000., 0.), {8000., 25.}})
    {
        SCOPED_TRACE(way);
        Move(tees[0], {way, 0, 0});
        EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
        EXPECT_TRUE(IsNear(GetPlace(tees[0]), {3000 + way, 0, height}));
        EXPECT_TRUE(IsNear(GetPlace(transitionId), place));
        // The branch rises with its tee as a whole, so even its far end shows the new height. The
        // narrow pipe must stay at 25 in both cases.
        EXPECT_NEAR(branches[0]->GetEndPoint().GetZ(), height, 1e-3);
        EXPECT_NEAR(pipes[3]->GetEndPoint().GetZ(), 25, 1e-3);
        ASSERT_TRUE(UndoRedoUtils::Undo(m_Network));
    }
}

// With a tap on the pipe between them; a valve stands in it where the run leads east.
TEST_F(Run, CrossesAndValvesArePassedInAnyDirectionAndTapsStay)
{
    // The same run is built along three axes and one diagonal, as code that compares places by a
    // single coordinate would pass for the first and fail for the others. Each direction has its
    // own network, so the one of the fixture stays empty and m_Status is of no use here.
    for (const Vector3d& along : {Vector3d::UnitX, Vector3d::UnitY, Vector3d::UnitZ, Vector3d(1, 1, 0).Normalize()})
    {
        SCOPED_TRACE(testing::Message() << along.GetX() << " " << along.GetY() << " " << along.GetZ());
        sample::DeviceNetwork network;
        // Branches have to stand square to the run. Z serves for that unless the run itself goes
        // up, and then X does.
        const Vector3d aside = along.GetZ() == 1 ? Vector3d::UnitX : Vector3d::UnitZ;
        const auto at = [&](double place, double height = 0) { return along * place + aside * height; };
        Pipe* const first = network.AddPipe(at(0), at(3000));
        // True for UnitX alone; the diagonal has an x of about 0.71.
        const bool hasValve = along.GetX() == 1;
        Pipe* const second = network.AddPipe(at(3000), at(hasValve ? 4950 : 8000));
        // With the valve a gap of 100 is left from 4950 to 5050 and a third pipe goes on from
        // there. Without it the second pipe reaches to 8000, and both names mean the same pipe, so
        // the tee and the tap below can be joined to third in either case.
        Pipe* const third = hasValve ? network.AddPipe(at(5050), at(8000)) : second;
        Pipe* const last = network.AddPipe(at(8000), at(12000));
        Pipe* const up = network.AddPipe(at(3000), at(3000, 2000));
        Pipe* const down = network.AddPipe(at(3000), at(3000, -2000));
        Pipe* const branch = network.AddPipe(at(8000), at(8000, 2000));
        Pipe* const tapped = network.AddPipe(at(6500, 500), at(6500, 2000), 25);
        IPipeFitting* const tap = network.AddFitting(FittingPartType::Tap, at(6500));
        ElementId crossId, teeId;
        network.Change([&] {
            crossId =
                TavoFittingUtils::NewCrossFitting(GetConnector(first, 1), GetConnector(second, 0), GetConnector(up, 0), GetConnector(down, 0))->GetElementId();
            teeId = TavoFittingUtils::NewTeeFitting(GetConnector(third, 1), GetConnector(last, 0), GetConnector(branch, 0))->GetElementId();
            GetConnector(tap, 0)->ConnectTo(third->AddCurveConnector(at(6500)));
            GetConnector(tap, 1)->ConnectTo(GetConnector(tapped, 0));
        });
        // Where there is no valve, its place in the loop is taken by the cross, so that the last
        // way is still of use.
        const ElementId valveId = hasValve ? network.AddValve(second, third)->GetElementId() : crossId;
        ASSERT_EQ(sample::DescribeBadJoints(*network), "");
        // The tee at 8000 goes to 2000, past tap, valve and cross, or to 4000, short of the cross.
        // The cross at 3000 goes to 7000, past the valve and the tap. The last way takes the valve
        // from 5000 to 10500, or the cross to 8500, past the tee.
        for (const auto& [id, way] : {std::pair(teeId, -6000.), {teeId, -4000.}, {crossId, 4000.}, {valveId, 5500.}})
        {
            SCOPED_TRACE(way);
            const std::string before = sample::DescribeNetwork(*network);
            const size_t fittingCount = network.GetFittings().size();
            const Vector3d place = network->GetElement(id)->GetElementPosition()->GetPointByIndex(0);
            network.Change([&] { network->GetElement(id)->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(along * way)); });
            EXPECT_EQ(sample::DescribeBadJoints(*network), "");
            EXPECT_TRUE(IsNear(network->GetElement(id)->GetElementPosition()->GetPointByIndex(0), place + along * way));
            EXPECT_EQ(network.GetFittings().size(), fittingCount);
            // The tap at 6500 may end up on another pipe than before, so it is asked whether it is
            // connected, not to which one.
            EXPECT_TRUE(GetConnector(tap, 0)->IsConnected());
            ASSERT_TRUE(UndoRedoUtils::Undo(network));
            EXPECT_EQ(sample::DescribeNetwork(*network), before);
        }
    }
}

// The branches slant, and go along with the cross; the end of the run itself may be passed.
TEST_F(Run, ACrossKeepsABranchOnEitherSide)
{
    const auto add = [&](const Vector3d& end) { return m_Network.AddPipe({3000, 0, 0}, end); };
    Pipe* const pipes[] = {add({-6000, 0, 0}), add({9000, 0, 0}), add({5000, 2000, 0}), add({1000, -2000, 0})};
    ElementId crossId;
    m_Network.Change([&] {
        crossId = TavoFittingUtils::NewCrossFitting(GetConnector(pipes[0], 0), GetConnector(pipes[1], 0), GetConnector(pipes[2], 0), GetConnector(pipes[3], 0))
                      ->GetElementId();
    });
    const std::string before = sample::DescribeNetwork(*m_Network);
    const Vector3d branch = pipes[2]->GetEndPoint() - pipes[2]->GetStartPoint();
    // 8000 and -2000 both lie within the run from -6000 to 9000, so the cross keeps four pipes and
    // its id.
    for (const Vector3d& way : {Vector3d(5000, 0, 0), Vector3d(-5000, 0, 0)})
    {
        Move(crossId, way);
        EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
        EXPECT_TRUE(IsNear(pipes[2]->GetEndPoint() - pipes[2]->GetStartPoint(), branch));
        ASSERT_TRUE(UndoRedoUtils::Undo(m_Network));
    }
    Move(crossId, {0, 5000, 0}); // aside, past the end of a branch
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
    // With the end of the run drawn in to 4000, a cross that goes from 3000 to 5000 has no pipe in
    // front of it. Three pipes are left, and a fitting for three takes its place; both branches
    // must be joined to it.
    m_Network.Change([&] { pipes[1]->SetEndPoint({4000, 0, 0}); });
    Move(crossId, {2000, 0, 0});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    EXPECT_TRUE(m_Status.ReplacedElementIds.contains(crossId));
    EXPECT_TRUE(GetConnector(pipes[2], 0)->IsConnected() && GetConnector(pipes[3], 0)->IsConnected());
}

// A valve sits on the end of the first tee, without a pipe between.
TEST_F(Run, WhatIsJoinedDirectlyIsPassedAndMovedAsOne)
{
    Build({50, 50, 50});
    IConnector* const pipeEnd = GetConnector(m_Pipes[1], 0);
    IConnector* const port = pipeEnd->GetConnectedConnector();
    const Vector3d place = port->GetCoordinate().GetOrigin();
    // Makes room for the valve: the pipe is cut from the tee and starts 100 further on. The valve
    // is put in the middle of the gap at 50, so its two ends meet the port and the pipe.
    m_Network.Change([&] {
        port->DisconnectFrom(pipeEnd);
        m_Pipes[1]->SetStartPoint(place + Vector3d(100, 0, 0));
    });
    IMepDevice* const valve = m_Network.AddDevice(host::Device::Valve, place + Vector3d(50, 0, 0));
    m_Network.Change([&] {
        port->ConnectTo(GetConnector(valve, 0));
        pipeEnd->ConnectTo(GetConnector(valve, 1));
    });
    const std::string before = sample::DescribeNetwork(*m_Network);
    // The second tee has to pass the first one and its valve together, ending at 2000. The first
    // tee takes the valve along to the other side of the second tee, and dragging the valve has to
    // take the tee along likewise.
    for (const auto& [id, way] : {std::pair(m_Tees[1], -4000.), {m_Tees[0], 5000.}, {valve->GetElementId(), 5000.}})
    {
        SCOPED_TRACE(testing::Message() << id.GetValue() << " " << way);
        const Vector3d former = GetPlace(id);
        Move(id, {way, 0, 0});
        EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
        EXPECT_TRUE(IsNear(GetPlace(id), former + Vector3d(way, 0, 0)));
        // The joint without a pipe has to hold through each move: the very same port stays on the
        // valve, with no pipe put in between.
        EXPECT_EQ(port->GetConnectedElementId(), valve->GetElementId());
        EXPECT_TRUE(GetConnector(valve, 1)->IsConnected());
        ASSERT_TRUE(UndoRedoUtils::Undo(m_Network));
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
    }
}

TEST_F(Run, AirTerminalsStayWhereATeeComesPastThem)
{
    sample::DuctDocument document;
    Duct* const first = document.AddDuct(document.MakeRectangular({0, 0, 0}, {3000, 0, 0}));
    Duct* const second = document.AddDuct(document.MakeRectangular({3000, 0, 0}, {9000, 0, 0}));
    Duct* const branch = document.AddDuct(document.MakeRectangular({3000, 0, 0}, {3000, 3000, 0}));
    IMepFitting* tee = nullptr;
    ElementId terminalId;
    document.Change([&] {
        tee = TavoFittingUtils::NewTeeFitting(GetConnector(first, 1), GetConnector(second, 0), GetConnector(branch, 0));
        terminalId = host::PlaceDevice(document, host::LoadDeviceFamilies(document).at(host::Device::AirTerminal), document.LevelId, {4500, 0, -100});
    });
    IConnector* const throat = GetConnector(TavoAndZundElementConverter::ToMepInstance(document->GetElement(terminalId)), 0);
    document.Change([&] { throat->ConnectTo(second->AddCurveConnector({4500, 0, 0})); });
    const Vector3d place = throat->GetCoordinate().GetOrigin();
    // The tee goes from 3000 to 6000 and passes the terminal at 4500. That place now belongs to
    // the first duct, which has grown from 3000 to 6000, so the terminal must change its duct
    // without being moved.
    EXPECT_TRUE(document.Change([&] { tee->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({3000, 0, 0})); }));
    EXPECT_EQ(throat->GetConnectedElementId(), first->GetElementId());
    EXPECT_TRUE(IsNear(throat->GetCoordinate().GetOrigin(), place));
}

TEST_F(Run, WhatCantBePutInOrderStaysAsItWas)
{
    Build();
    Pipe* const outlet = m_Network.AddPipe({9100, 0, 0}, {12000, 0, 0});
    m_Network.AddValve(m_Pipes[2], outlet); // ends at 9000 and 9100
    Pipe* const tapped = m_Network.AddPipe({1000, 0, 500}, {1000, 0, 2000}, 25);
    IPipeFitting* const tap = m_Network.AddFitting(FittingPartType::Tap, {1000, 0, 0});
    m_Network.Change([&] {
        GetConnector(tap, 0)->ConnectTo(m_Pipes[0]->AddCurveConnector({1000, 0, 0}));
        GetConnector(tap, 1)->ConnectTo(GetConnector(tapped, 0));
    });
    const std::string before = sample::DescribeNetwork(*m_Network);
    // Besides the unchanged network, the number of undo steps must be the same: a refused move may
    // not leave an empty step behind that the user would have to undo.
    const auto expectRefusal = [&](const char* name, const ElementId& id, const Vector3d& way) {
        SCOPED_TRACE(name);
        const size_t undoCount = UndoRedoUtils::GetUndoEntityBriefs(m_Network).size();
        Move(id, way);
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
        EXPECT_EQ(UndoRedoUtils::GetUndoEntityBriefs(m_Network).size(), undoCount);
    };
    // 6000 - 3050 = 2950 is past the centre of the first tee by 50, too little for two bodies side
    // by side. The next way ends at 1000, exactly on the tap, and the valve would go from about
    // 9050 to 13050, beyond the end of the outlet at 12000.
    expectRefusal("onto the other tee", m_Tees[1], {-3050, 0, 0});
    expectRefusal("onto the tap", m_Tees[1], {-5000, 0, 0});
    expectRefusal("a valve past the end of its run", outlet->GetConnectorManager()->GetConnectorById(0)->GetConnectedElementId(), {4000, 0, 0});
    // At -1000 the tee would have to become an elbow, and the pipe type has no rule left to choose
    // one by. The rules stay cleared for the rest of the test, so this case has to come after
    // those above.
    TavoAndZundElementConverter::ToPipeType(m_Network->GetElement(m_Network.PipeTypeId))->GetRoutingPreferenceManager()->ClearRules();
    expectRefusal("without a fitting to take its place", m_Tees[1], {-7000, 0, 0});
    // This is the way that TeesChangePlaces takes with success; with the switch off it must not go
    // through. The switch holds until the end of the test, so it comes last.
    const sample::RepairSwitch off(false);
    expectRefusal("switched off", m_Tees[1], {-4000, 0, 0});
}

// The graph is asked directly and the tee is not moved first, so that the reason can be read. The
// tee would come to 2849.5, which is 150.5 from the other one; with half a millimetre left, the
// two bodies take up 150 of that.
TEST_F(Run, ARefusalNamesWhatIsInTheWay)
{
    Build();
    // Half a millimetre is left between the tees.
    const std::optional<RefusalReason> refusal = MepNetworkGraph(m_Network).InitAfterMove({m_Network->GetElement(m_Tees[1])}, {-3150.5, 0, 0});
    ASSERT_TRUE(refusal);
    EXPECT_EQ(refusal->Text, L"位置不足，无法连接");
    // Both sides of the conflict are named, the moved tee and the one it meets.
    EXPECT_EQ(refusal->ElementIds, (std::set{m_Tees[0], m_Tees[1]}));
}

// At the end of the run, with a pipe behind it where it has a second connector.
TEST_F(Run, NothingComesPastCapsTrapsUnionsAndPumps)
{
    Build();
    // NotSet is no shape to be built here; it stands for the pump, which is a device and has a
    // text of its own. The three fittings share one text.
    const std::pair<FittingPartType, std::wstring> cases[] = {
        {FittingPartType::Cap, L"跨P、S弯"}, {FittingPartType::Trap, L"跨P、S弯"}, {FittingPartType::Union, L"跨P、S弯"}, {FittingPartType::NotSet, L"跨设备"}};
    for (const auto& [shape, expected] : cases)
    {
        SCOPED_TRACE(static_cast<int>(shape));
        const ElementId id =
            shape == FittingPartType::NotSet ? m_Network.AddDevice(host::Device::Pump, {})->GetElementId() : m_Network.AddFitting(shape, {})->GetElementId();
        IMepInstance* const obstacle = TavoAndZundElementConverter::ToMepInstance(m_Network->GetElement(id));
        // The obstacle is made at the origin and then shifted so that its first connector, not its
        // centre, lies on the end of the run at 9000.
        Move(id, Vector3d(9000, 0, 0) - GetConnector(obstacle, 0)->GetCoordinate().GetOrigin());
        m_Network.Connect(GetConnector(m_Pipes[2], 1), GetConnector(obstacle, 0));
        std::vector<ElementId> addedIds{id};
        // A cap has one connector, so nothing follows it. For the others a pipe of 4000 leads away
        // along the z axis of the connector, so that there would be a place for the tee at 11000
        // if the obstacle could be passed.
        if (IConnector* const outlet = GetConnector(obstacle, 1))
        {
            const Coordinate3d frame = outlet->GetCoordinate();
            Pipe* const behind = m_Network.AddPipe(frame.GetOrigin(), frame.GetOrigin() + frame.GetZ() * 4000);
            m_Network.Connect(outlet, GetConnector(behind, 0));
            addedIds.push_back(behind->GetElementId());
        }
        const std::string before = sample::DescribeNetwork(*m_Network);
        const std::optional<RefusalReason> refusal = MepNetworkGraph(m_Network).InitAfterMove({m_Network->GetElement(m_Tees[1])}, {5000, 0, 0});
        EXPECT_EQ(refusal ? refusal->Text : L"", expected);
        Move(m_Tees[1], {5000, 0, 0});
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
        // The obstacle and its pipe are removed again, so the next shape meets a bare end at 9000.
        m_Network.Change([&] { m_Network->DeleteElements(addedIds); });
    }
}

namespace
{
    // Repeats the main cases for any kind of curve that has a document class with Draw. A failed
    // ASSERT leaves this function but not the test that calls it, so the other kinds are still
    // tried.
    template <class Kind>
    void ExpectRunsInOrder()
    {
        const auto getPlace = [](const IElement* element) { return element->GetElementPosition()->GetPointByIndex(0); };
        for (const bool hasTransition : {false, true})
            for (const double way : {-4000., -7000., 5000.})
            {
                SCOPED_TRACE(testing::Message() << way << (hasTransition ? ", transition" : ""));
                sample::RunWithTees<Kind> document(hasTransition ? 0.5 : 1);
                const size_t index = way < 0 ? 1 : 0;
                ASSERT_TRUE(document.Tees[0] && document.Tees[1]);
                IElement* const tee = document.Tees[index]->GetElement();
                const IMepCurve* const branch = document.Branches[index];
                const std::string before = sample::DescribeNetwork(*document);
                const Vector3d place = getPlace(tee) + Vector3d(way, 0, 0);
                // Taken before the move, since the pointer to the branch shows the new end
                // afterwards. The branch has to go along in full, even where its tee is replaced.
                const Vector3d branchEnd = branch->GetEndPoint() + Vector3d(way, 0, 0);
                document.Change([&] { tee->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({way, 0, 0})); });
                EXPECT_EQ(sample::DescribeBadJoints(*document), "");
                EXPECT_TRUE(IsNear(branch->GetEndPoint(), branchEnd));
                // A tee that would come to a negative x is past the free end and may have been
                // replaced, so it must not be read; the order of the two conditions sees to that.
                EXPECT_TRUE(place.GetX() < 0 || IsNear(getPlace(tee), place));
                ASSERT_TRUE(UndoRedoUtils::Undo(document));
                EXPECT_EQ(sample::DescribeNetwork(*document), before);
            }
        Kind document;
        IMepCurve* const straight = document.Draw({0, 0, 0}, {3000, 0, 0});
        IMepCurve* const slant = document.Draw({3000, 0, 0}, {6000, 3000, 0});
        IMepFitting* elbow = nullptr;
        document.Change([&] { elbow = TavoFittingUtils::NewElbowFitting(GetConnector(straight, 1), GetConnector(slant, 0)); });
        document.Change([&] { elbow->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({-8000, 0, 0})); });
        EXPECT_EQ(sample::DescribeBadJoints(*document), "");
        // The elbow goes from 3000 to -5000. The end of the straight piece stops short of that by
        // the size of the elbow, which differs from kind to kind, so it is enough that it lies
        // beyond -3000.
        EXPECT_TRUE(GetConnector(straight, 1)->IsConnected() && straight->GetEndPoint().GetX() < -3000);
    }
} // namespace

// Each kind has a block of its own so that its trace ends with it; otherwise a failure of the tray
// would carry the names of the ducts as well.
TEST_F(Run, DuctsAndCableTraysArePutInOrderLikePipes)
{
    {
        SCOPED_TRACE("rectangular");
        ExpectRunsInOrder<sample::RectangularDucts>();
    }
    {
        SCOPED_TRACE("round");
        ExpectRunsInOrder<sample::RoundDucts>();
    }
    {
        SCOPED_TRACE("tray");
        ExpectRunsInOrder<sample::CableTrays>();
    }
}
