// Runs of curves keep their axes, sizes and types, whatever is joined to them and changed about them.
#include <gtest/gtest.h>

#include "Support/HeldJoints.h"
#include "Support/Near.h"
#include "Support/RunOfCurves.h"
#include "TavoModel/MepCurve/MepCurveHeights.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Every test of this fixture runs once for each type in Kinds, each time with a new fixture
    // and so with a network of its own. Elements are drawn and altered through m_Network, and the
    // tests read the result of Change to learn whether an alteration stood. Tests reach the
    // members through this->, since the base class depends on the type parameter.
    template <class Kind>
    class JoinedRuns : public testing::Test
    {
    protected:
        using Ends = std::vector<IConnector*>;

        // Each from the corner outwards, 100 away from it.
        Ends Draw(const std::vector<std::pair<Vector3d, Vector3d>>& lines)
        {
            // Connector 0 sits at the start of a line, so the first point of each pair is the end
            // that gets joined and the second stays the far end. The result keeps the order of the
            // lines, which Join relies on.
            Ends ends;
            for (const auto& [start, end] : lines)
                ends.push_back(GetConnector(m_Network.Draw(start, end), 0));
            return ends;
        }
        IMepFitting* Join(const Ends& ends)
        {
            // Two ends make an elbow. Any other number is taken as a tee and reads ends[2], so
            // three must be given then, with the branch last. The result stays null when no
            // fitting could be made.
            IMepFitting* fitting = nullptr;
            m_Network.Change([&] {
                fitting = ends.size() == 2 ? TavoFittingUtils::NewElbowFitting(ends[0], ends[1]) : TavoFittingUtils::NewTeeFitting(ends[0], ends[1], ends[2]);
            });
            return fitting;
        }
        void Resize(IMepCurve& curve, double scale)
        {
            // A round section knows just two sizes here: 100 for a scale of 1 and 32 for any other
            // scale. Other sections follow the scale itself, so 0.5 turns a width of 400 into 200.
            // The check is on the whole change: a size that is refused fails the test.
            EXPECT_TRUE(m_Network.Change([&] {
                curve.GetMepCurveType()->GetSectionType() == int32_t(SectionType::Round) ? curve.SetDiameter(scale == 1 ? 100 : 32)
                                                                                         : curve.SetWidth(400 * scale);
            }));
        }

        Kind m_Network;
    };
    using Kinds = testing::Types<sample::Pipes, sample::RectangularDucts, sample::RoundDucts, sample::Conduits, sample::CableTrays>;
} // namespace
TYPED_TEST_SUITE(JoinedRuns, Kinds);

TYPED_TEST(JoinedRuns, MeetThoughTheirAxesMissEachOtherByAHair)
{
    // In a tee the first two lines are the run and the third is the branch.
    struct Case
    {
        const char* Name;
        std::vector<std::pair<Vector3d, Vector3d>> Lines;
        bool IsJoined;
    };
    // The numbers stand close to what is still joined. Axes that pass 0.19 or 0.9 apart make an
    // elbow, 3 apart they don't. The bent run climbs 28 over 700 and 120 over 3000, both 0.04, so
    // its axis still passes through the corner at about 2.3 degrees. The run beside itself has
    // parallel halves 30 apart, which meet nowhere. The riser leans by 0.4 and 0.3, together 0.5,
    // over a height of 2300.
    const Case cases[] = {
        {"an elbow of axes that pass each other", {{{-700, 0, 0}, {-3000, 0, 0}}, {{0, 700, 0.19}, {0, 3000, 0.19}}}, true},
        {"an elbow of short curves", {{{-700, 0, 0}, {-1300, 0, 0}}, {{0, 700, 0.9}, {0, 1300, 0.9}}}, true},
        {"an elbow of leaning curves", {{{-700, 0, 0}, {-6000, 0, 0.5}}, {{0, 700, -0.5}, {0.5, 6000, 0.5}}}, true},
        {"too far", {{{-700, 0, 0}, {-3000, 0, 0}}, {{0, 700, 3}, {0, 3000, 3}}}, false},
        {"a tee in a run that is broken aside", {{{-700, 0, 0}, {-3000, 0, 0}}, {{700, 0.3, 0}, {3000, 0.3, 0}}, {{0, -700, 0.2}, {0, -3000, 0.2}}}, true},
        {"a tee in a bent run", {{{-700, 0, 0}, {-3000, 0, 0}}, {{700, 28, 0}, {3000, 120, 0}}, {{0, -700, 0}, {0, -3000, 0}}}, true},
        {"a run that lies beside itself", {{{-700, 0, 0}, {-30000, 0, 0}}, {{700, 30, 0}, {30000, 30, 0}}, {{0, -700, 0}, {0, -3000, 0}}}, false},
        {"an elbow of a leaning riser", {{{700, 0, 0}, {3000, 0, 0}}, {{0, 0, 700}, {0.4, 0.3, 3000}}}, true},
    };
    for (const Case& item : cases)
    {
        SCOPED_TRACE(item.Name);
        const auto ends = this->Draw(item.Lines);
        const IMepFitting* const fitting = this->Join(ends);
        EXPECT_EQ(fitting != nullptr, item.IsJoined);
        // Joints are looked at only where a fitting was made. Without one the ends stand open, and
        // an empty text is compared with itself.
        EXPECT_EQ(fitting ? sample::DescribeBadJoints(*this->m_Network, TavoConstants::MaxJointAngle) : "", "");
        // Making room for a fitting may move the near ends only. The far ends have to stay where
        // they were drawn, also when the joining fails.
        for (size_t i = 0; i < ends.size(); ++i)
            EXPECT_TRUE(IsNear(TavoAndZundElementConverter::ToMepCurve(ends[i]->GetOwnerElement())->GetEndPoint(), item.Lines[i].second)) << i;
        // The cases share one network and lie around the same corner, so each has to clear away
        // its curves and its fitting before the next is drawn.
        this->m_Network.Change([&] {
            for (const IConnector* const end : ends)
                this->m_Network->DeleteElement(end->GetOwnerElement()->GetElementId());
            if (fitting)
                this->m_Network->DeleteElement(fitting->GetElementId());
        });
    }
}

// Sizes go to and fro: nothing creeps.
TYPED_TEST(JoinedRuns, LieWhereTheyWereWhenSizesComeBack)
{
    // The run bends by 14 over 700, which is 0.02 or a little more than one degree, and the branch
    // passes 0.3 above it. Both faults of the axes are there while the sizes change.
    const auto ends = this->Draw({{{-700, 0, 0}, {-6000, 0, 0}}, {{700, 14, 0}, {6000, 120, 0}}, {{0, -700, 0.3}, {0, -6000, 0.3}}});
    ASSERT_TRUE(this->Join(ends));
    const auto resize = [&](size_t i, double scale) { this->Resize(*TavoAndZundElementConverter::ToMepCurve(ends[i]->GetOwnerElement()), scale); };
    // The curves first get the very sizes they will come back to. Otherwise the first way back
    // could differ from the text below by its sizes alone.
    for (size_t i = 0; i < 3; ++i)
        resize(i, 1);
    const std::string before = sample::DescribeNetwork(*this->m_Network);
    // Each way back is compared with the first state and not with the round before, so small
    // shifts would add up and show. All three curves take their turn, the branch as well as both
    // halves of the run.
    for (int round = 0; round < 3; ++round)
        for (size_t i = 0; i < 3; ++i)
        {
            resize(i, 0.5);
            EXPECT_EQ(sample::DescribeBadJoints(*this->m_Network, TavoConstants::MaxJointAngle), "") << i;
            resize(i, 1);
            EXPECT_EQ(sample::DescribeNetwork(*this->m_Network), before) << round << " " << i;
        }
}

// The tee gets longer while the run is bent in it.
TYPED_TEST(JoinedRuns, LieWhereTheyWereWhenTheyAreTurnedBack)
{
    const auto ends = this->Draw({{{-700, 0, 0}, {-6000, 0, 0}}, {{700, 0, 0}, {6000, 0, 0}}, {{0, -700, 0}, {0, -6000, 0}}});
    ASSERT_TRUE(this->Join(ends));
    const std::string before = sample::DescribeNetwork(*this->m_Network);
    // This is the half of the run on the positive side. The other half and the branch are not
    // touched by the test itself.
    IMepCurve* const turned = TavoAndZundElementConverter::ToMepCurve(ends[1]->GetOwnerElement());
    // The second pass, with a slope of 0, lays the curve level again. Only after it can the
    // network be compared with its first state.
    for (const double slope : {4, 0})
    {
        // The inner check tells that the slope was taken, the outer one that the change as a whole
        // stood.
        EXPECT_TRUE(this->m_Network.Change([&] { EXPECT_TRUE(MepCurveHeights::SetSlope(*turned, slope)); }));
        EXPECT_EQ(sample::DescribeBadJoints(*this->m_Network, TavoConstants::MaxJointAngle), "");
        // The bend has to be taken up in the tee. The other half of the run must not be lifted or
        // lowered by it.
        EXPECT_NEAR(ends[0]->GetCoordinate().GetOrigin().GetZ(), 0, 1e-3);
    }
    EXPECT_EQ(sample::DescribeNetwork(*this->m_Network), before);
}

// Only slopes bend them a little. A sloping one can still be drawn out.
TYPED_TEST(JoinedRuns, AreNotBentInTheirTeesByDraggingAnEnd)
{
    sample::RunWithTees<TypeParam> network(1);
    IMepCurve* const middle = network.Run[1];
    IMepCurve* const last = network.Run[2];
    // The description is taken anew at each call, so the same nine drags can be tried on the level
    // run and on the sloping one. A refused change has to be taken back whole: each drag starts
    // from the points as they are, and one comparison at the end covers all nine.
    const auto expectRefusals = [&] {
        const std::string before = sample::DescribeNetwork(*network);
        // None of these has a part along x: they push an end to either side or upwards.
        for (const Vector3d& aside : {Vector3d(0, 100, 0), Vector3d(0, -40, 0), Vector3d(0, 0, 100)})
        {
            EXPECT_FALSE(network.Change([&] { middle->SetStartPoint(middle->GetStartPoint() + aside); }));
            EXPECT_FALSE(network.Change([&] { middle->SetEndPoint(middle->GetEndPoint() + aside); }));
            EXPECT_FALSE(network.Change([&] { last->SetEndPoint(last->GetEndPoint() + aside); }));
        }
        EXPECT_EQ(sample::DescribeNetwork(*network), before);
    };
    expectRefusals();
    EXPECT_TRUE(network.Change([&] { EXPECT_TRUE(MepCurveHeights::SetSlope(*last, 2)); }));
    expectRefusals();
    // The new end lies on the curve's own axis, a tenth of its length further out: a curve of 1000
    // would become 1100. The direction stays, and so does the angle in the tee.
    const Vector3d end = last->GetEndPoint() + (last->GetEndPoint() - last->GetStartPoint()) * 0.1;
    EXPECT_TRUE(network.Change([&] { last->SetEndPoint(end); }));
    EXPECT_TRUE(IsNear(last->GetEndPoint(), end));
}

// As when they are put there first and joined later.
TYPED_TEST(JoinedRuns, TakeAnEndThatIsPutToThemAndJoinedInOneGo)
{
    // Each of the two curves has an elbow at its other end, so neither is free to shift as a
    // whole. The end that is put moves from (3000, 0, 0) to (4000, 1, 0), which turns its axis by
    // 1 in 4000.
    auto& network = this->m_Network;
    IMepCurve* const held = network.Draw({4000, 1, 0}, {8000, 1, 0});
    ASSERT_TRUE(this->Join({GetConnector(held, 1), GetConnector(network.Draw({8000, 1, 0}, {8000, 3000, 0}), 0)}));
    IMepCurve* const put = network.Draw({0, 0, 0}, {3000, 0, 0});
    ASSERT_TRUE(this->Join({GetConnector(put, 0), GetConnector(network.Draw({0, 0, 0}, {0, 3000, 0}), 0)}));
    // Joined first, the two connectors are still 1000 apart when ConnectTo is called, and that
    // must be accepted: the place is put right later in the same change.
    for (const bool isJoinedFirst : {false, true})
    {
        const auto join = [&] { EXPECT_TRUE(GetConnector(put, 1)->ConnectTo(GetConnector(held, 0))); };
        EXPECT_TRUE(network.Change([&] {
            if (isJoinedFirst)
                join();
            EXPECT_TRUE(put->SetEndPoint({4000, 1, 0}));
            if (!isJoinedFirst)
                join();
        }));
        EXPECT_TRUE(GetConnector(put, 1)->IsConnected());
        EXPECT_TRUE(IsNear(put->GetEndPoint(), {4000, 1, 0}));
        EXPECT_EQ(sample::DescribeBadJoints(*network, TavoConstants::MaxJointAngle), "");
        // One undo takes back both the move and the joint, since they are one change. The second
        // order then starts from the same open end.
        UndoRedoUtils::Undo(network);
    }
}

// A transition there lies on one of the axes, and they don't become one when it goes.
TYPED_TEST(JoinedRuns, KeepTheirAxesWhereOneBendsIntoTheOther)
{
    // The second curve climbs 60 over 3000, a slope of 0.02, and the two are joined end to start
    // with no fitting between them.
    IMepCurve* const curves[] = {this->m_Network.Draw({-3000, 0, 0}, {0, 0, 0}), this->m_Network.Draw({0, 0, 0}, {3000, 60, 0})};
    this->m_Network.Change([&] { EXPECT_TRUE(GetConnector(curves[0], 1)->ConnectTo(GetConnector(curves[1], 0))); });
    for (IMepCurve* const curve : curves)
        this->Resize(*curve, 1);
    const std::string before = sample::DescribeNetwork(*this->m_Network);
    for (IMepCurve* const curve : curves)
    {
        this->Resize(*curve, 0.5);
        EXPECT_EQ(sample::DescribeBadJoints(*this->m_Network, TavoConstants::MaxJointAngle), "");
        // This makes sure that the new size did something. Otherwise the checks of the axes would
        // hold for an untouched network.
        EXPECT_NE(sample::DescribeNetwork(*this->m_Network), before);
        EXPECT_NEAR(curves[0]->GetEndPoint().GetY(), 0, 1e-6);
        // The start may slide, but only along the line y = 0.02 x: at x = 100 it has to lie at y =
        // 2.
        EXPECT_NEAR(curves[1]->GetStartPoint().GetY(), curves[1]->GetStartPoint().GetX() * 0.02, 1e-6);
        this->Resize(*curve, 1);
        EXPECT_EQ(sample::DescribeNetwork(*this->m_Network), before);
    }
}

// Two curves in line are held apart by a transition until the narrow one gets the size of the wide
// one. The transition then goes in both rounds. Alike curves become one, while curves with other
// parameters stay two and are joined directly.
TYPED_TEST(JoinedRuns, BecomeOneOnlyWhereTheyAreAlike)
{
    auto& network = this->m_Network;
    for (const bool isAlike : {true, false})
    {
        IMepCurve* const wide = network.Draw({0, 0, 0}, {3000, 0, 0});
        IMepCurve* const narrow = network.Draw({3000, 0, 0}, {8000, 0, 0}, 0.5);
        // The ids are kept because the narrow curve may be gone after the resize. From then on it
        // is asked for by id only, while the pointer to the wide one is still used.
        const ElementId ids[] = {wide->GetElementId(), narrow->GetElementId()};
        network.Change([&] { EXPECT_TRUE(TavoFittingUtils::NewTransitionFitting(GetConnector(wide, 1), GetConnector(narrow, 0))); });
        const ElementId transitionId = GetConnector(wide, 1)->GetConnectedElementId();
        if (!isAlike)
            network.Change([&] {
                // Parameters that a kind of curve doesn't have are skipped. At least one of the
                // three has to be there, or the curves would stay alike and the round would fail
                // below.
                IElementParameters& panel = *wide->GetElement()->GetElementParameters();
                for (const auto* const definition :
                     {GetParamDef_SerialNumberParameter(), GetParamDef_CableTrayUsageParameter(), GetParamDef_LayingModeParameter()})
                    if (const OwnerPtr<IParameter> parameter = panel.GetParameterByUid(definition->GetUid()); IParameter::IsValidParameter(parameter))
                    {
                        // The number is tried only when the parameter doesn't take the text. The
                        // altered parameter then has to be handed back to the panel with
                        // SetParameter.
                        EXPECT_TRUE(parameter->SetValueAsString(L"7") || parameter->SetValueAsInt(2));
                        EXPECT_TRUE(panel.SetParameter(parameter.get()));
                    }
            });
        // A diameter above 0 tells the round kinds from those with a width.
        network.Change([&] { EXPECT_TRUE(narrow->GetDiameter() > 0 ? narrow->SetDiameter(wide->GetDiameter()) : narrow->SetWidth(wide->GetWidth())); });
        EXPECT_FALSE(network->GetElement(transitionId));
        EXPECT_EQ(network->GetElement(ids[0]) && network->GetElement(ids[1]), !isAlike);
        EXPECT_EQ(sample::DescribeBadJoints(*network), "");
        // Grown into one, the wide curve ends at 8000 with a free end. Otherwise it still ends at
        // 3000 and leads straight to the narrow one.
        EXPECT_EQ(GetConnector(wide, 1)->GetConnectedElementId(), isAlike ? ElementId() : ids[1]);
        EXPECT_TRUE(IsNear(wide->GetEndPoint(), {isAlike ? 8000. : 3000., 0, 0}));
        network.Change([&] { network->DeleteElements({ids[0], ids[1]}); });
    }
}

// The transition beside the elbow goes with the new size.
TYPED_TEST(JoinedRuns, KeepTheirElbowWhereANewSizeHasNoRoom)
{
    // This curve is only 1000 long, so the sizes tried below soon ask for more room than it has.
    IMepCurve* const narrow = this->m_Network.Draw({-1000, 0, 0}, {0, 0, 0}, 0.5);
    IMepCurve* const wide = this->m_Network.Draw({0, 0, 0}, {0, 3000, 0});
    this->m_Network.Change([&] { EXPECT_TRUE(TavoFittingUtils::NewElbowFitting(GetConnector(narrow, 1), GetConnector(wide, 0))); });
    const std::string before = sample::DescribeNetwork(*this->m_Network);
    for (const double size : {700., 1000., 1500., 3000.})
    {
        // The result is not checked, since a size may be taken or refused. What counts is that the
        // joints hold in either case.
        this->m_Network.Change([&] { narrow->GetDiameter() > 0 ? narrow->SetDiameter(size) : narrow->SetWidth(size); });
        EXPECT_TRUE(GetConnector(narrow, 1)->IsConnected() && GetConnector(wide, 0)->IsConnected()) << size;
        EXPECT_EQ(sample::DescribeBadJoints(*this->m_Network), "") << size;
        // Only a size that went in is undone. After a refusal there is nothing of this round to
        // take back.
        if (sample::DescribeNetwork(*this->m_Network) != before) // there was room
            UndoRedoUtils::Undo(this->m_Network);
        EXPECT_EQ(sample::DescribeNetwork(*this->m_Network), before) << size;
    }
}

// It misses their axis by a hair.
TYPED_TEST(JoinedRuns, TakeAlongWhatEndsOnThem)
{
    IMepCurve* const main = this->m_Network.Draw({0, 0, 0}, {6000, 0, 0});
    IMepCurve* const branch = this->m_Network.Draw({3000, 0, 0.4}, {3000, 3000, 0.4});
    this->m_Network.Change([&] { EXPECT_TRUE(GetConnector(branch, 0)->ConnectTo(main->AddCurveConnector({3000, 0, 0}))); });
    EXPECT_EQ(sample::DescribeBadJoints(*this->m_Network), "");
    // The two ways add up: the main curve starts at x = 500 after the first and at x = -300, y =
    // 300 after the second, which also pushes it along the branch.
    for (const Vector3d& way : {Vector3d(500, 0, 0), Vector3d(-800, 300, 0)})
    {
        EXPECT_TRUE(this->m_Network.Change([&] { main->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way)); }));
        EXPECT_EQ(sample::DescribeBadJoints(*this->m_Network), "");
        // The far end has to come along in x too. If only the joined end moved, the branch would
        // stand askew.
        EXPECT_NEAR(branch->GetStartPoint().GetX(), branch->GetEndPoint().GetX(), 1e-6);
    }
}
