// However ducts are sized, rolled and joined: their joints hold, or nothing changes and the user is told.
#include <gtest/gtest.h>

#include "Host/DeviceFamilies.h"
#include "Support/DuctDocument.h"
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IDuctType.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    class DuctJoints : public testing::Test
    {
    protected:
        Duct* Add(const Vector3d& start, const Vector3d& end, double width = 400) { return m_Document.AddDuct(m_Document.MakeRectangular(start, end, width)); }
        void JoinByElbow(Duct* first, Duct* second)
        {
            m_Document.Change([&] { EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(first, 1), GetConnector(second, 0))); });
        }
        static void Roll(Duct* duct, double degrees)
        {
            const Vector3d start = duct->GetStartPoint();
            duct->GetElement()->GetTransformationComponent()->Transform(
                Matrix4d::MakeRotate(start, (duct->GetEndPoint() - start).Normalize(), degrees * Constants::MATH_PI / 180));
        }
        template <class Edit>
        void ExpectRefused(Edit edit, const char* name)
        {
            const std::string before = sample::DescribeNetwork(*m_Document);
            const size_t errorCount = UserTransactionUtils::GetTransactionErrors(m_Document).size();
            EXPECT_FALSE(m_Document.Change(edit)) << name;
            EXPECT_EQ(sample::DescribeNetwork(*m_Document), before) << name;
            EXPECT_EQ(UserTransactionUtils::GetTransactionErrors(m_Document).size(), errorCount + 1) << name;
        }
        // Undoes it.
        template <class Edit>
        void ExpectSound(Edit edit, const char* name)
        {
            const std::string before = sample::DescribeNetwork(*m_Document);
            EXPECT_TRUE(m_Document.Change(edit)) << name;
            EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "") << name;
            EXPECT_NE(sample::DescribeNetwork(*m_Document), before) << name;
            UndoRedoUtils::Undo(m_Document);
            EXPECT_EQ(sample::DescribeNetwork(*m_Document), before) << name;
        }
        void RemoveTransitions()
        {
            m_Document.Change([&] {
                for (const ElementId& id : {m_Document.RoundTypeId, m_Document.RectangularTypeId})
                {
                    IRoutingPreferenceManager* const preferences =
                        TavoAndZundElementConverter::ToDuctType(m_Document->GetElement(id))->GetRoutingPreferenceManager();
                    while (preferences->GetNumberOfRules(RoutingPreferenceRuleGroupType::Transitions) > 0)
                        preferences->RemoveRule(RoutingPreferenceRuleGroupType::Transitions, 0);
                }
            });
        }

        sample::DuctDocument m_Document;
    };
} // namespace

TEST_F(DuctJoints, SizesThatFindNoPlaceAreRefused)
{
    Duct* const west = Add({-1000, 0, 0}, {0, 0, 0});
    Duct* const north = Add({0, 0, 0}, {0, 3000, 0});
    Duct* const east = Add({0, 3000, 0}, {1000, 3000, 0});
    JoinByElbow(west, north);
    JoinByElbow(north, east);
    for (Duct* const duct : {west, north, east})
    {
        ExpectRefused([&] { duct->SetWidth(2400); }, "too wide for the neighbours");
        const std::string before = sample::DescribeNetwork(*m_Document);
        bool isSet = true;
        const bool isDone = m_Document.Change([&] { duct->SetHorizontalAlignment(tavo::HorizontalAlignment::Left), isSet = duct->SetWidth(2400); });
        EXPECT_FALSE(isDone && isSet) << "one side held";
        EXPECT_EQ(sample::DescribeNetwork(*m_Document), before);
        ExpectSound([&] { duct->SetWidth(300); }, "narrower");
    }
}

TEST_F(DuctJoints, WithoutATransitionOtherSizesAreRefused)
{
    Duct* const west = Add({-3000, 0, 0}, {0, 0, 0});
    Duct* const east = Add({0, 0, 0}, {3000, 0, 0});
    Duct* const north = Add({3000, 0, 0}, {3000, 3000, 0});
    Duct* const narrow = Add({-6000, 0, 0}, {-3000, 0, 0}, 300);
    Duct* const round = m_Document.AddDuct(m_Document.MakeRound({3000, 3000, 0}, {3000, 6000, 0}));
    m_Document.Change([&] { GetConnector(west, 1)->ConnectTo(GetConnector(east, 0)); });
    JoinByElbow(east, north);
    RemoveTransitions();
    ExpectRefused([&] { west->SetWidth(500); }, "a size");
    ExpectRefused([&] { GetConnector(west, 0)->ConnectTo(GetConnector(narrow, 1)); }, "a joint of two sizes");
    ExpectRefused([&] { GetConnector(north, 1)->ConnectTo(GetConnector(round, 0)); }, "a joint of two shapes");
}

TEST_F(DuctJoints, ADuctOfAnotherSectionKeepsItsWidthAndItsNeighbours)
{
    Duct* const west = Add({-3000, 0, 0}, {0, 0, 0});
    JoinByElbow(west, Add({0, 0, 0}, {0, 3000, 0}));
    m_Document.Change([&] { west->GetElement()->GetBasicInformation()->SetTypeId(m_Document.RoundTypeId); });
    EXPECT_EQ(west->GetDiameter(), 400);
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
    m_Document.Change([&] { EXPECT_TRUE(west->SetTypeId(m_Document.RectangularTypeId)); });
    EXPECT_EQ(west->GetSizeString(), L"400mmx400mm");
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
}

TEST_F(DuctJoints, RolledDuctsTakeTheirFittingsAlongOrStay)
{
    Duct* const west = Add({-3000, 0, 0}, {0, 0, 0});
    Duct* const east = Add({0, 0, 0}, {3000, 0, 0});
    m_Document.Change([&] { GetConnector(west, 1)->ConnectTo(GetConnector(east, 0)); });
    ExpectRefused([&] { Roll(west, 45); }, "beside a duct");
    ExpectRefused([&] { west->SetCurveNormal({0, 1, 1}); }, "its normal");
    ExpectSound([&] { Roll(west, 90); }, "a quarter turn");

    Duct* const north = Add({3000, 0, 0}, {3000, 3000, 0});
    JoinByElbow(east, north);
    ExpectRefused([&] { Roll(north, 45); }, "at an elbow");
}

TEST_F(DuctJoints, ADeviceStaysWhenItsDuctIsWidenedOnOneSide)
{
    ElementId id;
    m_Document.Change([&] { id = host::PlaceDevice(m_Document, host::LoadDeviceFamilies(m_Document).at(host::Device::AirTerminal), m_Document.LevelId, {}); });
    IMepDevice* const device = TavoAndZundElementConverter::ToMepDevice(m_Document->GetElement(id));
    const Vector3d place = GetConnector(device, 0)->GetCoordinate().GetOrigin();
    DuctInput input = m_Document.MakeRectangular(place, place + Vector3d(0, 0, 3000), 300);
    input.CurveNormal = Vector3d::UnitY;
    input.HorizontalAlignment = tavo::HorizontalAlignment::Left;
    Duct* const duct = m_Document.AddDuct(input);
    m_Document.Change([&] { GetConnector(duct, 0)->ConnectTo(GetConnector(device, 0)); });
    EXPECT_TRUE(m_Document.GetFittings().empty());
    ExpectSound([&] { EXPECT_TRUE(duct->SetWidth(500)); }, "widened");
    UndoRedoUtils::Redo(m_Document);
    EXPECT_TRUE(IsNear(GetConnector(device, 0)->GetCoordinate().GetOrigin(), place));
    EXPECT_NEAR(std::abs(duct->GetEndPoint().GetX()), 100, 1e-6);
    ASSERT_EQ(m_Document.GetFittings().size(), 1u);
    EXPECT_EQ(m_Document.GetFittings().front()->GetFittingPartType(), FittingPartType::Transition);
}
