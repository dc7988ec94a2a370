// Fittings that are moved past their neighbours: the run closes behind them, and they stand in it where they were put.
#include <gtest/gtest.h>

#include "Support/DeviceNetwork.h"
#include "Support/Near.h"
#include "TavoModel/DebugModes.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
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
        Run()
        {
            DealWithCrossFitting.IsOn = true;
            IMepNetworkUpdater::Get(m_Network)->AddObserver(this);
        }
        ~Run() override { DealWithCrossFitting.IsOn = false; }
        void OnMouseStatus(const MepNetworkMouseStatus& status) override { m_Status = status; }

        void Build(std::vector<double> diameters = {100, 100, 100})
        {
            for (size_t i = 0; i < 3; ++i)
                m_Pipes[i] = m_Network.AddPipe({3000. * static_cast<double>(i), 0, 0}, {3000. * static_cast<double>(i + 1), 0, 0}, diameters[i]);
            for (size_t i = 0; i < 2; ++i)
                m_Branches[i] = m_Network.AddPipe({3000. * static_cast<double>(i + 1), 0, 0}, {3000. * static_cast<double>(i + 1), 2000, 0});
            m_Network.Change([&] {
                for (size_t i = 0; i < 2; ++i)
                    m_Tees[i] = TavoFittingUtils::NewTeeFitting(GetConnector(m_Pipes[i], 1), GetConnector(m_Pipes[i + 1], 0), GetConnector(m_Branches[i], 0))
                                    ->GetElementId();
            });
        }
        void Move(const ElementId& id, const Vector3d& way)
        {
            m_Network.Change([&] { m_Network->GetElement(id)->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way)); });
        }
        Vector3d GetPlace(const ElementId& id) const { return m_Network->GetElement(id)->GetElementPosition()->GetPointByIndex(0); }

        sample::DeviceNetwork m_Network;
        std::array<Pipe*, 3> m_Pipes;
        std::array<Pipe*, 2> m_Branches;
        std::array<ElementId, 2> m_Tees;
        MepNetworkMouseStatus m_Status;
    };
} // namespace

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
        EXPECT_EQ(m_Network.GetFittings().size(), 2u);
        const std::string after = sample::DescribeNetwork(*m_Network);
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
    EXPECT_TRUE(IsNear(GetPlace(m_Tees[0]), {8000, 0, 0}));
    EXPECT_EQ(GetConnector(m_Network.GetFitting(m_Tees[0]), 0)->GetSectionData()->GetDiameter(), 32);
}

TEST_F(Run, ATeePastTheFreeEndBecomesAnElbow)
{
    Build();
    const std::string before = sample::DescribeNetwork(*m_Network);
    Move(m_Tees[1], {-7000, 0, 0});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    EXPECT_FALSE(m_Network.GetFitting(m_Tees[1]));
    ASSERT_EQ(m_Status.ReplacedElementIds.size(), 1u);
    const IMepFitting* const elbow = m_Network.GetFitting(m_Status.ReplacedElementIds.at(m_Tees[1]));
    ASSERT_TRUE(elbow);
    EXPECT_EQ(elbow->GetFittingPartType(), FittingPartType::Elbow);
    EXPECT_TRUE(IsNear(GetPlace(elbow->GetElementId()), {-1000, 0, 0}));
    ASSERT_TRUE(UndoRedoUtils::Undo(m_Network));
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
}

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
