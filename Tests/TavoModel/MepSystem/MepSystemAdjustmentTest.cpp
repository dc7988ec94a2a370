/*
 * Checks which MEP system pipes, fittings and device connectors belong to after joints are made or
 * cut. The tests lay out pipes and devices in a network, put some pipes into systems with
 * AddSystem, then connect, delete or resize. Nothing assigns the newcomers by hand: the tests read
 * back the system ids and member counts that the edit itself has brought about. Two tests look at
 * what follows for the display, namely a radiator's style override and the box of a system's
 * shape.
 */
#include "TavoModelInterface/MepSystemUtils.h"

#include <gtest/gtest.h>

#include "Support/DeviceNetwork.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    class MepSystemAdjustmentTest : public testing::Test
    {
    protected:
        // One after the other along X, each 1000 long, and connected.
        std::vector<Pipe*> AddRun(size_t count, double y = 0)
        {
            // With a count of 3 the pipes reach from 0 to 1000, 1000 to 2000 and 2000 to 3000.
            // Connector 1 of a pipe is joined to connector 0 of the next, so connector 1 of the
            // last one stays free for the tests to go on from.
            std::vector<Pipe*> run;
            for (size_t i = 0; i < count; ++i)
            {
                const double x = 1000 * static_cast<double>(i);
                run.push_back(m_Network.AddPipe({x, y, 0}, {x + 1000, y, 0}));
                if (i > 0)
                    m_Network.Connect(GetConnector(run[i - 1], 1), GetConnector(run[i], 0));
            }
            return run;
        }
        std::vector<ElementId> GetSystemIds(const std::vector<ElementId>& pipeIds)
        {
            // Looks the pipes up by id at the time of the call, so it can be used again after a
            // deletion has been undone. The pipes must exist then, as the result of GetPipe is
            // used unchecked.
            std::vector<ElementId> ids;
            for (const ElementId& id : pipeIds)
                ids.push_back(m_Network.GetPipe(id)->GetMepSystemId());
            return ids;
        }
        static std::vector<ElementId> GetIds(const std::vector<Pipe*>& pipes)
        {
            std::vector<ElementId> ids;
            for (const Pipe* const pipe : pipes)
                ids.push_back(pipe->GetElementId());
            return ids;
        }

        sample::DeviceNetwork m_Network;
        // Must stay below m_Network: members are initialized in the order of their declaration,
        // and this one already adds its type to the network.
        ElementId m_TypeId = m_Network.AddSystemType(L"Supply");
    };
} // namespace

TEST_F(MepSystemAdjustmentTest, AllThatHangsOnAConnectedPipeJoinsTheSystem)
{
    const std::vector<Pipe*> run = AddRun(3);
    Pipe* const main = m_Network.AddPipe({3000, 0, 0}, {5000, 0, 0});
    // Only this pipe is put into the system. The run and the radiator can get there by the two
    // connections alone.
    const ElementId systemId = m_Network.AddSystem(m_TypeId, {main});
    IMepDevice* const radiator = m_Network.AddDevice(host::Device::Radiator, {5000, 0, -50});
    m_Network.Connect(GetConnector(run[2], 1), GetConnector(main, 0));
    m_Network.Connect(GetConnector(radiator, 1), GetConnector(main, 1));
    // Three pipes of the run, the main pipe, the radiator and the transition make six.
    EXPECT_EQ(m_Network.GetSystem(systemId)->GetElementIds().size(), 6u) << "with the transition to the radiator";
    EXPECT_EQ(GetConnector(radiator, 1)->GetMepSystemId(), systemId);
    EXPECT_FALSE(GetConnector(radiator, 0)->GetMepSystemId().IsValid()) << "its return has a system of its own";
}

TEST_F(MepSystemAdjustmentTest, OfTwoSystemsTheOneWithMoreMembersStays)
{
    // Both orders of the arguments are tried, so that the larger system has to win by its size and
    // not by being named first.
    for (const bool isLargerFirst : {true, false})
    {
        // The second pass lies 5000 aside, away from the pipes that the first one leaves in the
        // network.
        const double y = isLargerFirst ? 0 : 5000;
        const std::vector<Pipe*> run = AddRun(3, y);
        Pipe* const single = m_Network.AddPipe({3000, y, 0}, {4000, y, 0});
        const ElementId largerId = m_Network.AddSystem(m_TypeId, run);
        const ElementId smallerId = m_Network.AddSystem(m_TypeId, {single});
        IConnector* const ofRun = GetConnector(run[2], 1);
        isLargerFirst ? m_Network.Connect(ofRun, GetConnector(single, 0)) : m_Network.Connect(GetConnector(single, 0), ofRun);
        EXPECT_EQ(single->GetMepSystemId(), largerId);
        // The three pipes of the run and the single one.
        EXPECT_EQ(m_Network.GetSystem(largerId)->GetElementIds().size(), 4u);
        EXPECT_FALSE(m_Network.GetSystem(smallerId)) << "it has no members any more";
    }

    Pipe* const first = m_Network.AddPipe({0, -3000, 0}, {1000, -3000, 0});
    Pipe* const second = m_Network.AddPipe({1000, -3000, 0}, {2000, -3000, 0});
    const ElementId supplyId = m_Network.AddSystem(m_TypeId, {first});
    // A system of another type is not merged: the joint is made, yet both pipes keep the systems
    // they had.
    const ElementId returnId = m_Network.AddSystem(m_Network.AddSystemType(L"Return"), {second});
    m_Network.Connect(GetConnector(first, 1), GetConnector(second, 0));
    EXPECT_EQ(first->GetMepSystemId(), supplyId);
    EXPECT_EQ(second->GetMepSystemId(), returnId);
}

TEST_F(MepSystemAdjustmentTest, TheSmallerPartOfACutRunGetsASystemOfItsOwn)
{
    // Ids are kept instead of pointers, because one of these pipes is deleted and brought back by
    // the undo below.
    const std::vector<ElementId> ids = GetIds(AddRun(6));
    const ElementId systemId = m_Network.AddSystem(m_TypeId, {});
    EXPECT_FALSE(m_Network.GetSystem(systemId)) << "without members";
    std::vector<Pipe*> pipes;
    for (const ElementId& id : ids)
        pipes.push_back(m_Network.GetPipe(id));
    const ElementId wholeId = m_Network.AddSystem(m_TypeId, pipes);
    const std::vector<ElementId> before = GetSystemIds(ids);

    // Without the third pipe, two pipes remain on one side and three on the other. The three keep
    // the system's id, and the two move to a new system of the same type.
    m_Network.Change([&] { m_Network->DeleteElement(ids[2]); });
    EXPECT_EQ(m_Network.GetPipe(ids[5])->GetMepSystemId(), wholeId);
    const ElementId newId = m_Network.GetPipe(ids[0])->GetMepSystemId();
    ASSERT_TRUE(m_Network.GetSystem(newId));
    EXPECT_NE(newId, wholeId);
    EXPECT_EQ(m_Network.GetPipe(ids[1])->GetMepSystemId(), newId);
    EXPECT_EQ(m_Network.GetSystem(newId)->GetTypeId(), m_TypeId);

    // A single undo has to bring back the pipe and the old membership together, and remove the new
    // system. This holds only if the split belongs to the same undo step as the deletion.
    UndoRedoUtils::Undo(m_Network);
    EXPECT_EQ(GetSystemIds(ids), before);
    EXPECT_FALSE(m_Network.GetSystem(newId));
}

TEST_F(MepSystemAdjustmentTest, APartWithoutCurvesLeavesTheSystem)
{
    Pipe* const pipe = m_Network.AddPipe({0, 0, 0}, {1000, 0, 0});
    Pipe* const other = m_Network.AddPipe({-1000, 0, 0}, {0, 0, 0});
    IMepDevice* const radiator = m_Network.AddDevice(host::Device::Radiator, {1000, 0, -50});
    // The other pipe and the radiator's connector enter the system through this pipe, one at each
    // end. Deleting it separates them: the pipe's side keeps the system, while the radiator is
    // left with no pipe and its connector without a system.
    const ElementId systemId = m_Network.AddSystem(m_TypeId, {pipe});
    m_Network.Connect(GetConnector(pipe, 1), GetConnector(radiator, 1));
    m_Network.Connect(GetConnector(pipe, 0), GetConnector(other, 1));
    EXPECT_EQ(GetConnector(radiator, 1)->GetMepSystemId(), systemId);
    m_Network.Change([&] { m_Network->DeleteElement(pipe->GetElementId()); });
    EXPECT_FALSE(GetConnector(radiator, 1)->GetMepSystemId().IsValid());
    EXPECT_EQ(m_Network.GetSystem(systemId)->GetElementIds(), std::set<ElementId>{other->GetElementId()});
}

TEST_F(MepSystemAdjustmentTest, AnElbowStaysWithThePipeThatRemains)
{
    Pipe* const first = m_Network.AddPipe({0, 0, 0}, {2000, 0, 0});
    Pipe* const second = m_Network.AddPipe({2000, 0, 0}, {2000, 2000, 0});
    const ElementId firstId = m_Network.AddSystem(m_TypeId, {first});
    const ElementId secondId = m_Network.AddSystem(m_Network.AddSystemType(L"Return"), {second});
    // Each pass makes the elbow and deletes one of the two pipes, so the elbow has to end up in
    // the system of the other.
    for (Pipe* const deleted : {first, second})
    {
        IMepFitting* elbow = nullptr;
        m_Network.Change([&] { elbow = TavoFittingUtils::NewElbowFitting(GetConnector(first, 1), GetConnector(second, 0)); });
        m_Network.Change([&] { m_Network->DeleteElement(deleted->GetElementId()); });
        EXPECT_EQ(elbow->GetMepSystemId(), deleted == first ? secondId : firstId);
        // One undo for the deletion and one for the elbow, so that the next pass starts from two
        // unjoined pipes.
        UndoRedoUtils::Undo(m_Network);
        UndoRedoUtils::Undo(m_Network);
    }
}

TEST_F(MepSystemAdjustmentTest, ARadiatorBetweenTwoSystemsTakesTheColourOfNeither)
{
    const ElementId otherTypeId = m_Network.AddSystemType(L"Return");
    std::map<ElementId, ElementId> styles;
    m_Network.Change([&] {
        for (const ElementId& id : {m_TypeId, otherTypeId})
        {
            // Each type gets a style of its own, so the override on the radiator tells which type
            // it came from.
            styles[id] = IGenericType::Create(m_Network, L"Style")->GetElementId();
            TavoAndZundElementConverter::ToMepSystemType(m_Network->GetElement(id))->SetGraphicsStyleId(styles[id]);
        }
    });
    IMepDevice* const radiator = m_Network.AddDevice(host::Device::Radiator, {3000, 0, 0});
    const auto getStyle = [&] { return radiator->GetElement()->GetGraphicsStyleOverride()->GetOverrideStyleId(); };
    std::vector<ElementId> systemIds;
    for (const int end : {0, 1})
    {
        const Vector3d point = GetConnector(radiator, end)->GetCoordinate().GetOrigin();
        Pipe* const pipe = m_Network.AddPipe(point - Vector3d(2000, 0, 0), point);
        systemIds.push_back(m_Network.AddSystem(end == 0 ? m_TypeId : otherTypeId, {pipe}));
        m_Network.Connect(GetConnector(pipe, 1), GetConnector(radiator, end));
        // After the first pipe the radiator knows one type and takes its style. The second pipe
        // brings another type, and the override becomes an invalid id.
        EXPECT_EQ(getStyle(), end == 0 ? styles[m_TypeId] : ElementId());
    }
    // Changes the type through the element's basic information, not through the system, and the
    // radiator has to follow this way as well. With equal types on both ends it takes their style,
    // and with different ones it loses it again.
    const auto setType = [&](const ElementId& typeId) {
        m_Network.Change([&] { m_Network.GetSystem(systemIds[1])->GetElement()->GetBasicInformation()->SetTypeId(typeId); });
    };
    setType(m_TypeId);
    EXPECT_EQ(getStyle(), styles[m_TypeId]);
    setType(otherTypeId);
    EXPECT_EQ(getStyle(), ElementId());
}

TEST_F(MepSystemAdjustmentTest, ValvesAndRingsHoldASystemTogether)
{
    Pipe* const first = m_Network.AddPipe({0, 0, 0}, {1000, 0, 0});
    // Leaves a gap of 100 after the first pipe, in which the valve is placed.
    Pipe* const second = m_Network.AddPipe({1100, 0, 0}, {2000, 0, 0});
    const ElementId systemId = m_Network.AddSystem(m_TypeId, {first});
    IMepDevice* const valve = m_Network.AddValve(first, second);
    EXPECT_EQ(second->GetMepSystemId(), systemId);
    EXPECT_EQ(valve->GetMepSystemIds(), std::set<ElementId>{systemId});
    m_Network.Change([&] { second->SetDiameter(32); }); // the new transition disconnects and connects again
    EXPECT_EQ(second->GetMepSystemId(), systemId);
    // Two pipes, the valve and the transition that the new diameter needs.
    EXPECT_EQ(m_Network.GetSystem(systemId)->GetElementIds().size(), 4u);
}

TEST_F(MepSystemAdjustmentTest, ASystemIsDrawnAroundMembersOfItsOwnTransaction)
{
    const IMepSystem* system = nullptr;
    // The system, the pipe and the membership all arise in one transaction, so the shape cannot
    // rely on a pipe that was there before. Its box has to span the pipe's 3000 along X.
    m_Network.Change([&] {
        IPipingSystem* const created = IPipingSystem::Create({.Document = m_Network, .SystemTypeId = m_TypeId});
        created->Add(GetConnector(Pipe::Create(m_Network.MakeInput({}, {3000, 0, 0})), 0));
        system = created;
    });
    const IGraphicsElementShape* const shape = system->GetElement()->GetElementModelShape()->GetGraphicsElementShape();
    Box3d box;
    ASSERT_TRUE(shape && shape->GetBox(box));
    EXPECT_NEAR(box.GetSize().GetX(), 3000, 1);
}
