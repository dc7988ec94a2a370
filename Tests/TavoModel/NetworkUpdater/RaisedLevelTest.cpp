// What a storey that is raised or lowered does to the pipes that lead through the building.
#include <gtest/gtest.h>

#include <functional>

#include "Support/PipeNetwork.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Three storeys. On each a pipe leads to the riser, which has a piece for each storey.
    class RaisedLevel : public testing::Test
    {
    protected:
        RaisedLevel()
        {
            const ElementId first = m_Network.LevelId;
            for (const double elevation : {0., 3000., 6000.})
            {
                m_Network.Change([&] {
                    m_Levels.push_back(elevation == 0 ? ruk::LevelUtils::GetLevelById(m_Network, first) : ruk::ILevel::Create(m_Network, L"", elevation));
                });
                m_Network.LevelId = m_Levels.back()->GetElementId();
                m_Mains.push_back(m_Network.AddPipe({0, 0, elevation + 2600}, {4000, 0, elevation + 2600}));
                if (elevation < 6000)
                    m_Risers.push_back(m_Network.AddPipe({4000, 0, elevation + 2600}, {4000, 0, elevation + 5600}));
            }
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
    for (ruk::ILevel* const level : m_Levels)
        for (const double move : {-400., 400.})
        {
            SCOPED_TRACE(testing::Message() << level->GetElevation() << " " << move);
            EXPECT_TRUE(m_Network.Change([&] { level->SetElevation(level->GetElevation() + move); }));
            EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
            for (size_t i = 0; i < m_Mains.size(); ++i)
                for (const Vector3d& end : {m_Mains[i]->GetStartPoint(), m_Mains[i]->GetEndPoint()})
                    EXPECT_NEAR(end.GetZ(), m_Levels[i]->GetElevation() + 2600, 1e-6) << i;
            UndoRedoUtils::Undo(m_Network);
            EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
        }
}

// What is done together with it ends as if it were done after it.
TEST_F(RaisedLevel, LeavesRoomForOtherEdits)
{
    const auto raise = [&] { m_Levels[1]->SetElevation(3300); };
    IElement* const tee = GetConnector(m_Mains[1], 1)->GetConnectedElement();
    const std::pair<const char*, std::function<void()>> edits[] = {
        {"a new size", [&] { m_Mains[1]->SetDiameter(32); }},
        {"a riser moved aside",
         [&] {
             m_Risers[0]->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({200, 0, 0}));
         }},
        {"a tee moved aside", [&] { tee->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({200, 0, 0})); }},
        {"a tee turned", [&] { tee->GetTransformationComponent()->Transform(Matrix4d::MakeRotate({4000, 0, 5900}, Vector3d::UnitZ, 0.5)); }},
        {"a deleted level", [&] { m_Network->DeleteElement(m_Levels[1]->GetElementId()); }},
    };
    const std::string before = sample::DescribeNetwork(*m_Network);
    for (const auto& [name, edit] : edits)
    {
        SCOPED_TRACE(name);
        EXPECT_TRUE(m_Network.Change(raise));
        EXPECT_TRUE(m_Network.Change(edit));
        const std::string expected = sample::DescribeNetwork(*m_Network);
        UndoRedoUtils::Undo(m_Network);
        UndoRedoUtils::Undo(m_Network);
        ASSERT_EQ(sample::DescribeNetwork(*m_Network), before);
        EXPECT_TRUE(m_Network.Change([&] {
            raise();
            edit();
        }));
        EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), expected);
        UndoRedoUtils::Undo(m_Network);
        ASSERT_EQ(sample::DescribeNetwork(*m_Network), before);
    }
}
