// What a storey that is raised or lowered does to the pipes that lead through the building.
#include <gtest/gtest.h>

#include <functional>
#include <regex>

#include "Support/DeviceNetwork.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/Copying.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Three storeys. On each a pipe leads to the riser, which has a piece for each storey.
    class RaisedLevel : public testing::Test
    {
    protected:
        // The mains lie 2600 above their levels, at 2600, 5600 and 8600. The risers stand at x =
        // 4000 and reach from one main to the next, each on the level it starts from, so a level
        // that moves has to stretch or shorten them.
        RaisedLevel()
        {
            const ElementId first = m_Network.LevelId;
            for (const double elevation : {0., 3000., 6000.})
            {
                m_Network.Change([&] {
                    // The document already has its first level, which is used for elevation 0;
                    // only the two above are created.
                    m_Levels.push_back(elevation == 0 ? ruk::LevelUtils::GetLevelById(m_Network, first) : ruk::ILevel::Create(m_Network, L"", elevation));
                });
                // Set before the pipes are added, so that they belong to the storey at hand. After
                // the loop it stays on the top level, and pipes that a test adds later belong
                // there.
                m_Network.LevelId = m_Levels.back()->GetElementId();
                m_Mains.push_back(m_Network.AddPipe({0, 0, elevation + 2600}, {4000, 0, elevation + 2600}));
                if (elevation < 6000)
                    m_Risers.push_back(m_Network.AddPipe({4000, 0, elevation + 2600}, {4000, 0, elevation + 5600}));
            }
            // The joints come last, as each riser has to be tied to mains of two storeys. They
            // give an elbow at 2600, a tee at 5600 and an elbow at 8600.
            m_Network.Change([&] {
                TavoFittingUtils::NewElbowFitting(GetConnector(m_Mains[0], 1), GetConnector(m_Risers[0], 0));
                TavoFittingUtils::NewTeeFitting(GetConnector(m_Risers[0], 1), GetConnector(m_Risers[1], 0), GetConnector(m_Mains[1], 1)); // stands on 1F
                TavoFittingUtils::NewElbowFitting(GetConnector(m_Risers[1], 1), GetConnector(m_Mains[2], 1));
            });
        }

        sample::PipeNetwork m_Network;
        std::vector<ruk::ILevel*> m_Levels;
        std::vector<Pipe*> m_Mains, m_Risers;
    };
} // namespace

TEST_F(RaisedLevel, TakesAlongWhatLiesOnItAndNothingElse)
{
    const std::string before = sample::DescribeNetwork(*m_Network);
    ASSERT_EQ(m_Network.GetFittings().size(), 3u);
    // Each level goes down and up by 400. With the middle one at 3400, its main has to lie at 6000
    // while the others stay at 2600 and 8600, and the risers take up the difference.
    for (ruk::ILevel* const level : m_Levels)
        for (const double move : {-400., 400.})
        {
            SCOPED_TRACE(testing::Message() << level->GetElevation() << " " << move);
            EXPECT_TRUE(m_Network.Change([&] { level->SetElevation(level->GetElevation() + move); }));
            EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
            // The elevation is read after the change, so one formula holds for the level that
            // moved and for those that must not have moved. Both ends are checked, as a pipe that
            // follows at one end alone would slope.
            for (size_t i = 0; i < m_Mains.size(); ++i)
                for (const Vector3d& end : {m_Mains[i]->GetStartPoint(), m_Mains[i]->GetEndPoint()})
                    EXPECT_NEAR(end.GetZ(), m_Levels[i]->GetElevation() + 2600, 1e-6) << i;
            UndoRedoUtils::Undo(m_Network);
            EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
        }
}

// What is done together with it ends as if each had its own transaction, in either order.
TEST_F(RaisedLevel, LeavesRoomForOtherEdits)
{
    const auto raise = [&] { m_Levels[1]->SetElevation(3300); };
    // Created before the description is taken, as it belongs to the starting state. At 3100 it is
    // close to the middle level but doesn't move with it.
    const ruk::ILevel* landing = nullptr;
    m_Network.Change([&] { landing = ruk::ILevel::Create(m_Network, L"", 3100); });
    const auto move = [](IElement* element, const Vector3d& way) { element->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way)); };
    IElement* const tee = GetConnector(m_Mains[1], 1)->GetConnectedElement();
    // It starts on the axis of the lowest main but isn't joined to it; one of the edits below does
    // that.
    Pipe* const branch = m_Network.AddPipe({2000, 0, 2600}, {2000, 3000, 2600}, 32);
    const std::pair<const char*, std::function<void()>> edits[] = {
        {"a new size", [&] { m_Mains[1]->SetDiameter(32); }},
        {"a riser of a new size", [&] { m_Risers[0]->SetDiameter(32); }},
        {"a riser moved aside",
         [&] {
             move(m_Risers[0]->GetElement(), {200, 0, 0});
         }},
        {"a tee moved aside",
         [&] {
             move(tee, {200, 0, 0});
         }},
        {"two elements moved",
         [&] {
             move(m_Mains[0]->GetElement(), {0, 100, 0});
             move(tee, {0, 100, 0});
         }},
        {"a tee turned",
         [&] {
             // The axis is upright, so its height of 5900 makes no difference to whether the tee
             // still stands at 5600 or has already gone up by 300.
             tee->GetTransformationComponent()->Transform(Matrix4d::MakeRotate({4000, 0, 5900}, Vector3d::UnitZ, 0.5));
         }},
        {"a tee at another height", [&] { tee->GetElementPosition()->GetPositionAssociatedPlane()->SetBasePlaneOffset(5700); }},
        {"a riser lifted and shortened",
         [&] {
             // The new start at 6200 is above the tee whether that is at 5600 or at 5900, and the
             // length drops from 3000 to 2300, so neither end is where its joint was.
             m_Risers[1]->SetStartAndEndPoint({4000, 0, 6200}, {4000, 0, 8500});
         }},
        {"a pipe on another level", [&] { m_Mains[1]->SetAssociatedPlaneId(landing->GetElementId()); }},
        {"a deleted riser", [&] { m_Network->DeleteElement(m_Risers[0]->GetElementId()); }},
        {"a riser cut off", [&] { GetConnector(m_Risers[0], 1)->DisconnectFrom(GetConnector(m_Risers[0], 1)->GetConnectedConnector()); }},
        {"copies",
         [&] {
             ICopyOperator::Get()->CopyElements(m_Network, {m_Risers[0]->GetElementId(), tee->GetElementId()}, {}, {0, 5000, 0});
         }},
        {"a copy", [&] { ICopyOperator::Get()->CopyElement(m_Risers[0]->GetElement()); }},
        {"a branch at a side",
         [&] {
             GetConnector(branch, 0)->ConnectTo(m_Mains[0]->AddCurveConnector({2000, 0, 2600}));
         }},
        {"a new pipe on it",
         [&] {
             // Lies away from the other pipes at y = 9000 and is tied to the middle level by its
             // input alone, with no joint that could pull it along.
             PipeInput input = m_Network.MakeInput({0, 9000, 5600}, {4000, 9000, 5600});
             input.LevelId = m_Levels[1]->GetElementId();
             Pipe::Create(input);
         }},
        {"a deleted level", [&] { m_Network->DeleteElement(m_Levels[1]->GetElementId()); }},
    };
    // The digits in front of a bracket are cut out, because elements created in the two runs get
    // different ids and would make equal networks look different.
    const auto describe = [&] { return std::regex_replace(sample::DescribeNetwork(*m_Network), std::regex("[0-9]+\\["), "["); }; // new ids aside
    const std::string before = describe();
    for (const auto& [name, edit] : edits)
        for (const bool isRaisedFirst : {true, false})
        {
            // A level that is gone can't be raised. The name is a plain char pointer, so one side
            // has to be a std::string for the text to be compared and not the address.
            if (!isRaisedFirst && name == std::string("a deleted level"))
                continue;
            SCOPED_TRACE(testing::Message() << name << (isRaisedFirst ? " after it" : " before it"));
            const std::function<void()> steps[] = {isRaisedFirst ? raise : edit, isRaisedFirst ? edit : raise};
            // The expected state comes from two separate transactions, which therefore need two
            // undos. The combined change below must be a single step and is taken back with one.
            EXPECT_TRUE(m_Network.Change(steps[0]));
            EXPECT_TRUE(m_Network.Change(steps[1]));
            const std::string expected = describe();
            UndoRedoUtils::Undo(m_Network);
            UndoRedoUtils::Undo(m_Network);
            ASSERT_EQ(describe(), before);
            EXPECT_TRUE(m_Network.Change([&] {
                steps[0]();
                steps[1]();
            }));
            EXPECT_EQ(describe(), expected);
            UndoRedoUtils::Undo(m_Network);
            ASSERT_EQ(describe(), before);
        }
}

// Raising the level in the middle of a transaction must not sweep away new things that nothing
// uses yet: the side connector and the system are put to use after it. What is still unused at the
// end has to go.
TEST_F(RaisedLevel, LeavesTimeToUseWhatWasJustMade)
{
    Pipe* const branch = m_Network.AddPipe({2000, 0, 5600}, {2000, 3000, 5600}, 32);
    ElementId systemId, unusedId;
    EXPECT_TRUE(m_Network.Change([&] {
        const ElementId typeId = IPipingSystemType::Create({m_Network, MEPSystemClassification::Refrigerant, L"Refrigerant", {}, L""})->GetElementId();
        IPipingSystem* const system = IPipingSystem::Create({.Document = m_Network, .SystemTypeId = typeId});
        systemId = system->GetElementId();
        // Nothing is joined to this connector when the level is raised; ConnectTo below relies on
        // it being there still. The one on the lowest main is never joined and serves as the
        // counterpart.
        IConnector* const side = m_Mains[1]->AddCurveConnector({2000, 0, 5600});
        m_Mains[0]->AddCurveConnector({2000, 0, 2600});
        m_Levels[1]->SetElevation(3300);
        EXPECT_TRUE(GetConnector(branch, 0)->ConnectTo(side));
        EXPECT_TRUE(system->Add(GetConnector(branch, 1)));
        unusedId = IPipingSystem::Create({.Document = m_Network, .SystemTypeId = typeId})->GetElementId();
    }));
    EXPECT_EQ(GetConnector(branch, 0)->GetConnectedElementId(), m_Mains[1]->GetElementId());
    EXPECT_EQ(branch->GetMepSystemId(), systemId);
    // Two connectors are the ends of the pipe, so the one added at its side is gone.
    EXPECT_EQ(m_Mains[0]->GetConnectorManager()->GetConnectors().size(), 2u) << "what nothing uses goes at the end";
    EXPECT_FALSE(m_Network->GetElement(unusedId));
}

// The middle pipe is tied to the first by a valve and to the third by an elbow, but belongs to
// another level. When the level of its neighbours rises, it has to follow them, or both joints
// would break.
TEST(RaisedLevelWithAValve, TakesAlongAPipeThatStandsOnAnotherOne)
{
    sample::DeviceNetwork network;
    Pipe* const pipes[] = {network.AddPipe({0, 0, 100}, {3000, 0, 100}), network.AddPipe({3100, 0, 100}, {6000, 0, 100}),
                           network.AddPipe({6000, 0, 100}, {6000, 3000, 100})};
    network.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(pipes[1], 1), GetConnector(pipes[2], 0)); });
    network.AddValve(pipes[0], pipes[1]);
    // The new level is at elevation 0 like the old one, so the change of level leaves the pipe at
    // its height.
    EXPECT_TRUE(network.Change([&] { pipes[1]->SetAssociatedPlaneId(ruk::ILevel::Create(network, L"2F", 0)->GetElementId()); }));
    // 100 + 250 = 350 is expected for all three pipes, including the one whose own level has
    // stayed at 0.
    EXPECT_TRUE(network.Change([&] { ruk::LevelUtils::GetLevelById(network, network.LevelId)->SetElevation(250); }));
    EXPECT_EQ(sample::DescribeBadJoints(*network), "");
    for (const Pipe* const pipe : pipes)
        EXPECT_NEAR(pipe->GetStartPoint().GetZ(), 350, 1e-6);
}
