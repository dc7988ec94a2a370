// Ducts that are joined: their fittings take over the sections, however these stand.
#include <gtest/gtest.h>

#include "Support/DuctDocument.h"
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IDuctFitting.h"
#include "TavoModelInterface/TavoFittingUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Joins ducts by elbows, tees, transitions, taps and a wye and checks that DescribeBadJoints
    // finds nothing, in some tests also after a duct was widened or moved. GetShapes looks at the
    // fittings of the whole document, so tests that loop over cases delete what they drew before
    // the next one.
    class DuctFittingTest : public testing::Test
    {
    protected:
        // up becomes the normal along which the height is measured, so the width lies across both
        // it and the duct's axis.
        Duct* Add(const Vector3d& start, const Vector3d& end, double width = 400, double height = 200, const Vector3d& up = Vector3d::UnitZ)
        {
            DuctInput input = m_Document.MakeRectangular(start, end, width, height);
            input.CurveNormal = up;
            return m_Document.AddDuct(input);
        }
        // Makes a tee if a branch is given and an elbow otherwise. The branch is taken at its
        // connector 0, so it has to be drawn away from the joint. The result is null if no fitting
        // came about.
        IMepFitting* Join(Duct* first, int firstEnd, Duct* second, int secondEnd, Duct* branch = nullptr)
        {
            IMepFitting* fitting = nullptr;
            m_Document.Change([&] {
                IConnector* const ends[] = {GetConnector(first, firstEnd), GetConnector(second, secondEnd)};
                fitting =
                    branch ? TavoFittingUtils::NewTeeFitting(ends[0], ends[1], GetConnector(branch, 0)) : TavoFittingUtils::NewElbowFitting(ends[0], ends[1]);
            });
            return fitting;
        }
        std::vector<FittingPartType> GetShapes() const
        {
            std::vector<FittingPartType> shapes;
            for (const IMepFitting* const fitting : m_Document.GetFittings())
                shapes.push_back(fitting->GetFittingPartType());
            // Sorted by the values of the enum, so an expected list has to keep that order too,
            // such as Elbow before Transition.
            std::ranges::sort(shapes);
            return shapes;
        }

        sample::DuctDocument m_Document;
        using Shapes = std::vector<FittingPartType>;
    };
} // namespace

TEST_F(DuctFittingTest, OneElbowLeadsUpwardsOrAside)
{
    const struct
    {
        // From leads into the origin and To out of it. Up is the normal of the second duct; the
        // first keeps Z.
        Vector3d From, To, Up;
    } cases[] = {
        {{0, -3000, 0}, {0, 0, 3000}, Vector3d::UnitY}, // the width lies across both
        {{-3000, 0, 0}, {0, 0, 3000}, Vector3d::UnitX},
        {{-3000, 0, 0}, {0, 3000, 0}, Vector3d::UnitZ},
        {{-3000, 0, 0}, {2000, 2000, 0}, Vector3d::UnitZ},
    };
    for (const auto& each : cases)
    {
        Duct* const first = Add(each.From, {});
        Duct* const second = Add({}, each.To, 400, 200, each.Up);
        EXPECT_TRUE(Join(first, 1, second, 0));
        EXPECT_EQ(GetShapes(), Shapes{FittingPartType::Elbow});
        EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
        m_Document.Change([&] {
            for (const ElementId& id : {m_Document.GetFittings().front()->GetElementId(), first->GetElementId(), second->GetElementId()})
                m_Document->DeleteElement(id);
        });
    }
}

TEST_F(DuctFittingTest, OneTeeLetsABranchOutUpwardsAsideOrAskew)
{
    const struct
    {
        Vector3d To, Up;
        double Width;
    } cases[] = {{{0, 0, 3000}, Vector3d::UnitX, 400}, {{0, 3000, 0}, Vector3d::UnitZ, 300}, {{2000, -2000, 0}, Vector3d::UnitZ, 300}};
    for (const auto& each : cases)
    {
        // The run leaves a gap from -100 to 100, and the branch starts on its axis. In the third
        // case the branch leaves at 45 degrees.
        Duct* const run1 = Add({-3000, 0, 0}, {-100, 0, 0});
        Duct* const run2 = Add({100, 0, 0}, {3000, 0, 0});
        Duct* const branch = Add({}, each.To, each.Width, 200, each.Up);
        IMepFitting* const tee = Join(run1, 1, run2, 0, branch);
        // The tee is used below when the case is cleared away, so the test has to end here if
        // there is none.
        ASSERT_TRUE(tee);
        EXPECT_EQ(GetShapes(), Shapes{FittingPartType::Tee});
        EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
        m_Document.Change([&] {
            for (const ElementId& id : {tee->GetElementId(), run1->GetElementId(), run2->GetElementId(), branch->GetElementId()})
                m_Document->DeleteElement(id);
        });
    }
}

TEST_F(DuctFittingTest, SectionsThatAreTwistedAgainstEachOtherAreNotJoined)
{
    Duct* const first = Add({-3000, 0, 0}, {});
    // This duct runs along Y, so the normal {1, 0, 1} rolls it by 45 degrees against the first
    // one.
    Duct* const rolled = Add({}, {0, 3000, 0}, 400, 200, {1, 0, 1});
    EXPECT_FALSE(Join(first, 1, rolled, 0));
    EXPECT_TRUE(GetShapes().empty());
    // The end is still where it was drawn, so the failed attempt has not left the duct trimmed or
    // moved.
    EXPECT_TRUE(IsNear(first->GetEndPoint(), Vector3d()));
}

TEST_F(DuctFittingTest, ATransitionBridgesWidthsAlsoWhereADuctSlopes)
{
    // Rises by 30 over 3000, about 0.6 degrees, so the elbow has to cope with a slight slope
    // besides the widths of 500 and 400.
    Duct* const sloping = Add({-3000, 0, -30}, {}, 500);
    Duct* const level = Add({}, {0, 3000, 0}, 400);
    EXPECT_TRUE(Join(sloping, 1, level, 0));
    EXPECT_EQ(GetShapes(), (Shapes{FittingPartType::Elbow, FittingPartType::Transition}));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
    // At 500 the widths agree and there is nothing left to bridge, so the transition must go and
    // the elbow stay.
    m_Document.Change([&] { level->SetWidth(500); });
    EXPECT_EQ(GetShapes(), Shapes{FittingPartType::Elbow});
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
}

TEST_F(DuctFittingTest, RoundAndRectangularDuctsMeetInATransitionForBoth)
{
    for (const bool isRoundFirst : {true, false})
    {
        Duct* const round = m_Document.AddDuct(m_Document.MakeRound({-3000, 0, 0}, {-150, 0, 0}));
        Duct* const rectangular = Add({150, 0, 0}, {3000, 0, 0});
        IMepFitting* transition = nullptr;
        m_Document.Change([&] {
            IConnector* const ends[] = {GetConnector(round, 1), GetConnector(rectangular, 0)};
            // Both orders of the ends are tried, as the result must not depend on whether the
            // round or the rectangular one comes first.
            transition = TavoFittingUtils::NewTransitionFitting(ends[isRoundFirst ? 0 : 1], ends[isRoundFirst ? 1 : 0]);
        });
        ASSERT_TRUE(transition);
        EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
        const ElementId id = transition->GetElementId();
        m_Document.Change([&] { rectangular->SetWidth(600); });
        // The same id shows that the transition was adapted to the width of 600 and not made anew.
        EXPECT_TRUE(m_Document->GetElement(id)) << "replaced by another";
        EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
        m_Document.Change([&] {
            for (const ElementId& each : {id, round->GetElementId(), rectangular->GetElementId()})
                m_Document->DeleteElement(each);
        });
    }
}

TEST_F(DuctFittingTest, TapsReachToTheSideThroughWhichTheyLeave)
{
    const struct
    {
        Vector3d To, Up;
        // Distance from the main duct's axis to the side through which the branch leaves: half the
        // height, 100, upwards, and half the width, 200, sideways.
        double Reach;
    } cases[] = {{{0, 0, 3000}, Vector3d::UnitY, 100}, {{0, 3000, 0}, Vector3d::UnitZ, 200}};
    for (const auto& each : cases)
    {
        Duct* const main = Add({-3000, 0, 0}, {3000, 0, 0});
        // Starts 600 from the axis, clear of the main duct. Joining the tap has to bring that
        // start in to more than Reach and at most Reach + 100.
        Duct* const branch = Add(each.To * 0.2, each.To, 200, 100, each.Up);
        IMepFitting* const tap = m_Document.AddFitting(m_Document.FittingTypes.Rectangular.at(FittingPartType::Tap), {});
        m_Document.Change([&] {
            // Connector 0 of the tap goes to a new connector halfway along the main duct,
            // connector 1 to the branch.
            GetConnector(tap, 0)->ConnectTo(main->AddCurveConnector({0, 0, 0}));
            GetConnector(tap, 1)->ConnectTo(GetConnector(branch, 0));
        });
        EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
        const double start = branch->GetStartPoint().GetLength();
        EXPECT_TRUE(start > each.Reach && start <= each.Reach + 100) << start;
        m_Document.Change([&] {
            for (const ElementId& id : {tap->GetElementId(), main->GetElementId(), branch->GetElementId()})
                m_Document->DeleteElement(id);
        });
    }
}

TEST_F(DuctFittingTest, AWyeFollowsItsDucts)
{
    Duct* const run1 = Add({-3000, 0, 0}, {-500, 0, 0});
    Duct* const run2 = Add({500, 0, 0}, {3000, 0, 0});
    Duct* const branch = Add({700, -700, 0}, {3000, -3000, 0}, 300);
    IMepFitting* const wye = m_Document.AddFitting(m_Document.FittingTypes.Rectangular.at(FittingPartType::Wye), {});
    m_Document.Change([&] {
        // The position in this array is the id of the wye's connector: 0 and 1 take the run, 2 the
        // branch.
        IConnector* const ends[] = {GetConnector(run1, 1), GetConnector(run2, 0), GetConnector(branch, 0)};
        for (int i = 0; i < 3; ++i)
            GetConnector(wye, i)->ConnectTo(ends[i]);
    });
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
    // Shifts the branch along the run, so its axis crosses that of the run at x = 400 and no
    // longer at 0. The joints have to follow.
    m_Document.Change([&] { branch->GetOwnerElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({400, 0, 0})); });
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
    EXPECT_EQ(wye->GetMepDiscipline(), MEPDisciplineId::Mechanical);
}
