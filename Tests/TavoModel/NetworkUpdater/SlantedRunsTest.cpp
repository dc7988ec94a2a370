// What is dragged among slanted and sloping curves takes along as little as possible.
#include <gtest/gtest.h>

#include <limits>
#include <random>

#include "Support/DeviceNetwork.h"
#include "Support/KeptLines.h"
#include "Support/Near.h"
#include "Support/RunOfCurves.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/NetworkUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    using NamedIds = std::vector<std::pair<std::string, ElementId>>;

    // Drags the element, expects what the preview would show, and undoes it. The names of the curves that have left their lines.
    std::string Drag(sample::PipeDocument& document, const ElementId& id, const Vector3d& way, const NamedIds& curves)
    {
        const IElement* const element = std::as_const(*document).GetElement(id);
        // Bad joints are compared with those before the drag instead of with none, because a
        // network may hold some from the start. The drag just must not change them.
        const std::string before = sample::DescribeNetwork(*document), askewBefore = sample::DescribeBadJoints(*document); // valves stay level on drains
        const sample::KeptLines lines(*document);
        std::map<const IConnector*, Vector3d> places = NetworkUtils::CollectConnectorMoves({element}, way);
        // CollectConnectorMoves gives a way for each connector, so the old origin is added here,
        // while the connectors still stand where they were. After the change the same map holds
        // the places they must have reached.
        for (auto& [connector, place] : places)
            place = place + connector->GetCoordinate().GetOrigin();
        // A refused change returns ahead of the Undo further down, which would have no step of
        // this drag to take back.
        if (!document.Change([&] { document->GetElement(id)->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way)); }))
            return "refused";
        for (const auto& [connector, place] : places)
            EXPECT_TRUE(IsNear(connector->GetCoordinate().GetOrigin(), place, 1e-3));
        EXPECT_EQ(sample::DescribeBadJoints(*document), askewBefore);
        EXPECT_EQ(lines.DescribeNeedlesslyMoved(id), "");
        // The names come in the order of the list, not in that of the dragging. A name shared by
        // several curves is repeated for each that has left, and an empty string means that all
        // the listed ones kept their lines.
        std::string left;
        for (const auto& [name, curveId] : curves)
            if (lines.HasLeft(curveId))
                left += (left.empty() ? "" : " ") + name;
        // Undone only after the names are read, since HasLeft looks at the dragged network. Each
        // taken drag thus ends where it began, and a test can run many cases on one network in
        // whatever order.
        UndoRedoUtils::Undo(document);
        EXPECT_EQ(sample::DescribeNetwork(*document), before);
        return left;
    }

    // Empty, since a typed suite needs a class template to hang on. The test makes its own
    // networks from TypeParam.
    template <class Kind>
    class OffsetRuns : public testing::Test
    {
    };
    using Kinds = testing::Types<sample::Pipes, sample::RectangularDucts, sample::RoundDucts, sample::Conduits, sample::CableTrays>;
} // namespace
TYPED_TEST_SUITE(OffsetRuns, Kinds);

// A run passes something: it goes aside at an angle, lies 1.5 m beside its axis for a while, and comes back.
TYPED_TEST(OffsetRuns, KeepTheirAxisWhenTheOffsetIsDragged)
{
    for (const double angle : {15., 22.5, 30., 45., 60.})
        for (const bool isInPlan : {false, true})
        {
            TypeParam network;
            const Vector3d aside = isInPlan ? Vector3d::UnitY : Vector3d::UnitZ, start(0, 0, 3000);
            // The length along the axis in which a slanted piece gets 1500 mm aside: 1500 at 45°,
            // about 866 at 60° and about 5598 at 15°.
            const double reach = 1500 / std::tan(angle * Constants::MATH_PI / 180);
            // Seven corners make six pieces, and the last two corners lie on the axis of the
            // second piece again. At 45° the X values are 0, 0, 5000, 6500, 9500, 11000 and 16000.
            const Vector3d corners[] = {start - Vector3d(0, 3000, 0),
                                        start,
                                        start + Vector3d(5000, 0, 0),
                                        start + Vector3d(5000 + reach, 0, 0) + aside * 1500,
                                        start + Vector3d(8000 + reach, 0, 0) + aside * 1500,
                                        start + Vector3d(8000 + 2 * reach, 0, 0),
                                        start + Vector3d(13000 + 2 * reach, 0, 0)};
            const char* const names[] = {"across", "before", "away", "middle", "back", "behind"};
            NamedIds curves;
            std::vector<IMepCurve*> drawn;
            for (size_t i = 0; i < std::size(names); ++i)
            {
                drawn.push_back(network.Draw(corners[i], corners[i + 1]));
                curves.emplace_back(names[i], drawn.back()->GetElementId());
            }
            ElementId elbowId; // between the middle and the piece before it
            network.Change([&] {
                // The elbow is made in the initialiser of the if, so each pair of neighbours gets
                // one. The condition only picks the id to keep: at i == 3 the elbow joins away,
                // drawn[2], with middle, drawn[3].
                for (size_t i = 1; i < drawn.size(); ++i)
                    if (const IMepFitting* const elbow = TavoFittingUtils::NewElbowFitting(GetConnector(drawn[i - 1], 1), GetConnector(drawn[i], 0)); i == 3)
                        elbowId = elbow->GetElementId();
            });
            const ElementId across = curves[0].second, before = curves[1].second, away = curves[2].second, middle = curves[3].second;
            // The answers follow from keeping lines. Middle dragged along itself stays on its
            // line, but away and back shift with it, while before and behind change their length.
            // Dragged aside, it leaves its line, and away and back only get longer or shorter on
            // theirs.
            const struct
            {
                ElementId Dragged;
                Vector3d Way;
                // In the order of curves, as Drag returns them. In the last case the direction
                // matters: across is drawn along Y, so in plan it slides on its own line and only
                // before is moved off, while in height both are lifted.
                const char* Left;
            } cases[] = {{middle, {300, 0, 0}, "away back"},
                         {middle, aside * 200, "middle"},
                         {middle, aside * -200, "middle"},
                         {middle, Vector3d(300, 0, 0) + aside * 200, "away middle back"},
                         {away, {300, 0, 0}, "away"},
                         {away, aside * 200, "away"},
                         {elbowId, {300, 0, 0}, "away"},
                         {elbowId, aside * 200, "away middle"},
                         {across, aside * 200, isInPlan ? "before" : "across before"}};
            for (const auto& [dragged, way, left] : cases)
                EXPECT_EQ(Drag(network, dragged, way, curves), left)
                    << angle << "° in " << (isInPlan ? "plan" : "height") << ", by " << way.GetX() << ", " << way.GetY() << ", " << way.GetZ();
            // Where a piece would be used up, what is behind it goes along.
            EXPECT_NE(Drag(network, middle, aside * 2400, curves), "refused") << angle;
            // Of the 1500 mm aside, 1490 are used up. That leaves 10 mm, or some 14 mm of slanted
            // piece at 45°. Away is then expected to give up its line and take middle with it,
            // while back keeps its own.
            if (angle >= 45)
            {
                EXPECT_EQ(Drag(network, before, aside * 1490, curves), isInPlan ? "before away middle" : "across before away middle") << angle;
            }
        }
}

// Toilets stand beside a drain, which leads to a stack. They hang on risers, and on branches that are square or slanted.
TEST(SlopingDrains, StayWhenWhatHangsOnThemIsDragged)
{
    for (const double slope : {0.005, 0.02, 0.05})
        for (const double slant : {0., 1000.})
        {
            SCOPED_TRACE(testing::Message() << slope << ", " << slant);
            sample::DeviceNetwork network;
            // The drain falls towards the stack: at a slope of 0.02 it lies at -60 for x = 3000,
            // at -120 for 6000 and at -180 for 9000.
            const auto getPoint = [&](double x) { return Vector3d(x, 0, -slope * x); };
            const std::array drain{network.AddPipe(getPoint(0), getPoint(3000)), network.AddPipe(getPoint(3000), getPoint(6000)),
                                   network.AddPipe(getPoint(6000), getPoint(9000))};
            Pipe* const stack = network.AddPipe(getPoint(9000), getPoint(9000) - Vector3d(0, 0, 3000));
            std::array<Pipe*, 2> branches{}, risers{};
            std::array<IMepDevice*, 2> toilets{};
            for (const size_t i : {0, 1})
            {
                // The foot rises by the slope times the length in plan, which makes the branch as
                // steep as the drain. At 0.02 that is 20 mm over 1000 when it is square, and about
                // 28.3 mm over 1414 when it is slanted.
                const Vector3d joint = getPoint(3000. + 3000 * i), foot = joint + Vector3d(-slant, 1000, slope * std::hypot(slant, 1000));
                toilets[i] = network.AddDevice(host::Device::Toilet, {foot.GetX(), foot.GetY(), 1000});
                branches[i] = network.AddPipe(joint, foot);
                // Ends exactly at the toilet's connector, because these two are connected
                // directly, with no fitting between them.
                risers[i] = network.AddPipe(foot, GetConnector(toilets[i], 0)->GetCoordinate().GetOrigin());
                network.Connect(GetConnector(risers[i], 1), GetConnector(toilets[i], 0));
            }
            // Branch i starts at the joint between pieces i and i + 1 of the drain, so three
            // pieces take two tees.
            const std::array tees = sample::AddTees(network, drain, branches);
            std::array<IMepFitting*, 2> elbows{};
            network.Change([&] {
                for (const size_t i : {0, 1})
                    elbows[i] = TavoFittingUtils::NewElbowFitting(GetConnector(branches[i], 1), GetConnector(risers[i], 0));
                TavoFittingUtils::NewElbowFitting(GetConnector(drain[2], 1), GetConnector(stack, 0));
            });
            // The pieces of the drain share one name, so "drain drain drain" in an answer means
            // that none of them stayed. What hangs on the first joint is called other, as it is
            // never dragged itself and should mostly stay.
            const NamedIds curves{{"drain", drain[0]->GetElementId()},           {"drain", drain[1]->GetElementId()},
                                  {"drain", drain[2]->GetElementId()},           {"stack", stack->GetElementId()},
                                  {"other branch", branches[0]->GetElementId()}, {"other riser", risers[0]->GetElementId()},
                                  {"branch", branches[1]->GetElementId()},       {"riser", risers[1]->GetElementId()}};
            const std::pair<const char*, ElementId> dragged[] = {{"toilet", toilets[1]->GetElementId()},
                                                                 {"riser", risers[1]->GetElementId()},
                                                                 {"elbow", elbows[1]->GetElementId()},
                                                                 {"branch", branches[1]->GetElementId()},
                                                                 {"tee", tees[1]->GetElementId()}};
            // Whichever of the five is taken hold of, the answer has to be the same, and the drain
            // keeps its line. At a slope of 0.02 a way of 300 mm along X changes the height of the
            // joint by 6 mm.
            for (const auto& [name, id] : dragged)
                for (const double way : {-300., 300.})
                    EXPECT_EQ(Drag(network, id, {way, 0, 0}, curves), "branch riser") << name << ", " << way;
            EXPECT_EQ(Drag(network, stack->GetElementId(), {300, 0, 0}, curves), "stack");
            // The branches are not in the answer: they take up the way in their length. The stack
            // has to follow the end of the drain.
            EXPECT_EQ(Drag(network, drain[0]->GetElementId(), {0, 300, 0}, curves), "drain drain drain stack");
            // Risers and stack are upright, so they only change their length, while both branches
            // are lifted with the drain.
            EXPECT_EQ(Drag(network, drain[0]->GetElementId(), {0, 0, 60}, curves), "drain drain drain other branch branch"); // straight up
        }
}

// Around a corner at its upper end, also behind a transition. The pump under it has a pipe of its own.
TEST(SlopingDrains, StayWhenTheirLastBranchIsDraggedHoweverThinItIs)
{
    for (const double diameter : {100., 32.})
    {
        sample::DeviceNetwork network;
        // Main and branch both rise at 0.02: 120 mm over 6000, then 40 mm over 2000.
        const Vector3d corner(6000, 0, 3120), foot(6000, 2000, 3160);
        IMepDevice* const pump = network.AddDevice(host::Device::Pump, {6000, 2000, 1000});
        const Vector3d inlet = GetConnector(pump, 0)->GetCoordinate().GetOrigin();
        Pipe* const main = network.AddPipe({0, 0, 3000}, corner);
        Pipe* const branch = network.AddPipe(corner, foot, diameter);
        Pipe* const drop = network.AddPipe(foot, GetConnector(pump, 1)->GetCoordinate().GetOrigin(), diameter);
        network.Connect(GetConnector(drop, 1), GetConnector(pump, 1));
        network.Connect(GetConnector(network.AddPipe(inlet, inlet - Vector3d(2000, 0, 0), 50), 0), GetConnector(pump, 0));
        network.Change([&] {
            TavoFittingUtils::NewElbowFitting(GetConnector(main, 1), GetConnector(branch, 0));
            TavoFittingUtils::NewElbowFitting(GetConnector(branch, 1), GetConnector(drop, 0));
        });
        const NamedIds curves{{"main", main->GetElementId()}, {"branch", branch->GetElementId()}, {"drop", drop->GetElementId()}};
        // The way runs along the main in plan, so the main can stay on its line and change only
        // its length. 300 mm along it make 6 mm in height.
        for (const double way : {-300., 300.})
            EXPECT_EQ(Drag(network, branch->GetElementId(), {way, 0, 0}, curves), "branch drop") << diameter << ", " << way;
    }
}

TEST(SlopingDrains, LetAJumpBeLiftedByItself)
{
    sample::PipeNetwork network;
    // The fall is taken off the given height, so the raised part slopes like the rest. The second
    // and third corners come to lie at -100 and 880.
    const auto getPoint = [](double x, double height) { return Vector3d(x, 0, height - 0.02 * x); };
    const Vector3d corners[] = {getPoint(0, 0), getPoint(5000, 0), getPoint(6000, 1000), getPoint(9000, 1000), getPoint(10000, 0), getPoint(15000, 0)};
    const char* const names[] = {"before", "away", "middle", "back", "behind"};
    std::vector<Pipe*> drawn;
    NamedIds curves;
    for (size_t i = 0; i < std::size(names); ++i)
    {
        drawn.push_back(network.AddPipe(corners[i], corners[i + 1]));
        curves.emplace_back(names[i], drawn.back()->GetElementId());
    }
    network.Change([&] {
        for (size_t i = 1; i < drawn.size(); ++i)
            TavoFittingUtils::NewElbowFitting(GetConnector(drawn[i - 1], 1), GetConnector(drawn[i], 0));
    });
    // Away and back are prolonged on their slanted lines, so only middle leaves its own. Drag
    // undoes this, and the heights below start from the network as drawn.
    EXPECT_EQ(Drag(network, drawn[2]->GetElementId(), {0, 0, 250}, curves), "middle");

    // A typed height holds exactly, or isn't taken: where a slanted piece lies, its neighbours say.
    for (const auto& [piece, isTaken] : {std::pair(drawn[2], true), std::pair(drawn[1], false), std::pair(drawn[3], false)})
        for (const auto& [get, set] : {std::pair(&Pipe::GetCenterHeight, &Pipe::SetCenterHeight), std::pair(&Pipe::GetTopHeight, &Pipe::SetTopHeight),
                                       std::pair(&Pipe::GetBottomHeight, &Pipe::SetBottomHeight)})
        {
            // Nothing is undone between the rounds, so the height is read anew in each. Middle
            // goes first and sinks by 150 for centre, top and bottom, 450 in all, from 1000 to 550
            // above the line of the outer pieces.
            const double height = (piece->*get)();
            // The change itself has to succeed even where the setter says no. The refusal shows in
            // what the setter returns, and the height must then be what it was.
            EXPECT_TRUE(network.Change([&] { EXPECT_EQ((piece->*set)(height - 150), isTaken); }));
            EXPECT_NEAR((piece->*get)(), isTaken ? height - 150 : height, 1e-3);
        }
}

namespace
{
    using Ends = std::vector<Vector3d>;

    // Two places for each curve, its start and then its end, in the order of the curves. Lists
    // made from the same curves can be compared index by index.
    Ends GetEnds(const std::vector<IMepCurve*>& curves)
    {
        Ends ends;
        for (const IMepCurve* const curve : curves)
            ends.insert(ends.end(), {curve->GetStartPoint(), curve->GetEndPoint()});
        return ends;
    }

    // Goes by the length of the first list, so the second must be at least as long. With no ends
    // the distance is 0.
    double GetGreatestDistance(const Ends& ends, const Ends& others)
    {
        double greatest = 0;
        for (size_t i = 0; i < ends.size(); ++i)
            greatest = std::max(greatest, Vector3dUtils::Distance(ends[i], others[i]));
        return greatest;
    }

    // Tells whether the change was taken. Unlike Drag it undoes nothing, so the drags of a test
    // add up.
    bool Move(sample::PipeDocument& document, const ElementId& id, const Vector3d& way)
    {
        return document.Change([&] { document->GetElement(id)->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way)); });
    }
} // namespace

// With a stack at its end, and branches of different slopes to both sides, which lead to toilets or risers. Corners are hardly exact.
TEST(SlopingDrains, CanBeDraggedPieceByPieceAndBack)
{
    for (unsigned seed = 0; seed < 6; ++seed)
    {
        // The standard lays down the numbers of this generator, so a failing seed can be run
        // again. Each pick uses up one number: a pick added or left out shifts what the later ones
        // of that seed get.
        std::mt19937 random(seed);
        // The array takes its type from the values, so they must all be of one type: 0. and not 0
        // beside 0.005.
        const auto pick = [&](const auto&... values) { return std::array{values...}[random() % sizeof...(values)]; };
        const auto getCorner = [&](const Vector3d& point) { return point + Vector3d(pick(0., .1, -.1), pick(0., .1, -.1), pick(0., .1, -.1)); };
        sample::DeviceNetwork network;
        std::vector<IMepCurve*> curves;
        std::vector<ElementId> ids;
        // Fills both lists together. The ids also get the fittings and toilets, so all of these
        // are dragged later, while distances are measured on the curves alone.
        const auto add = [&](const Vector3d& start, const Vector3d& end) {
            Pipe* const pipe = network.AddPipe(start, end);
            curves.push_back(pipe);
            ids.push_back(pipe->GetElementId());
            return pipe;
        };
        // Change has to come first in the condition, since it runs the lambda that sets the
        // fitting. A fitting that fails is reported, and the test goes on without it.
        const auto join = [&](auto create) {
            IMepFitting* fitting = nullptr;
            if (network.Change([&] { fitting = create(); }) && fitting)
                ids.push_back(fitting->GetOwnerElement()->GetElementId());
            else
                ADD_FAILURE() << "no fitting, seed " << seed;
        };
        const double slope = pick(0., 0.005, 0.01, 0.02, 0.05);
        const auto getPoint = [&](int i) { return Vector3d(2500. * i, 0, -slope * 2500 * i); };
        Pipe* last = add(getPoint(0), getPoint(1));
        for (int i = 1; i < 4; ++i)
        {
            Pipe* const next = add(getPoint(i), getPoint(i + 1));
            const Vector3d aside(pick(0., -1500.), pick(-1500., 1500.), 0);
            // The slope of the branch is picked by itself and may differ from that of the drain.
            // For an aside of (-1500, 1500), about 2121 mm long, 0.03 lifts the foot by some 64
            // mm.
            const Vector3d foot = getPoint(i) + aside + Vector3d(0, 0, pick(0., 0.005, 0.01, 0.03) * aside.GetLength());
            Pipe* const branch = add(getPoint(i), foot);
            join([&] { return TavoFittingUtils::NewTeeFitting(GetConnector(last, 1), GetConnector(next, 0), GetConnector(branch, 0)); });
            IMepDevice* const toilet = pick(false, true) ? network.AddDevice(host::Device::Toilet, {foot.GetX(), foot.GetY(), 1000}) : nullptr;
            // The lower end may miss the end of the branch by a tenth of a millimetre in each
            // direction. The upper end is exact at a toilet, where it is connected directly, and
            // otherwise hangs free about 1500 mm above the foot.
            Pipe* const riser = add(getCorner(foot), toilet ? GetConnector(toilet, 0)->GetCoordinate().GetOrigin() : getCorner(foot + Vector3d(0, 0, 1500)));
            if (toilet)
            {
                network.Connect(GetConnector(riser, 1), GetConnector(toilet, 0));
                ids.push_back(std::as_const(*toilet).GetOwnerElement()->GetElementId());
            }
            join([&] { return TavoFittingUtils::NewElbowFitting(GetConnector(branch, 1), GetConnector(riser, 0)); });
            last = next;
        }
        Pipe* const stack = add(getCorner(getPoint(4)), getCorner(getPoint(4) - Vector3d(0, 0, 3000)));
        join([&] { return TavoFittingUtils::NewElbowFitting(GetConnector(last, 1), GetConnector(stack, 0)); });

        // Taken when the fittings are in, so what joining did to the ends is no drift. Distances
        // are measured from here and not from the drag before, so small errors that pile up are
        // caught too.
        const Ends start = GetEnds(curves);
        for (const ElementId& id : ids)
            for (const Vector3d& way : {Vector3d(200, 0, 0), Vector3d(0, -200, 0), Vector3d(50, 30, 0)})
            {
                const auto name = testing::Message() << "seed " << seed << ", " << id.GetValue() << " by " << way.GetX() << ", " << way.GetY();
                EXPECT_TRUE(Move(network, id, way)) << name;
                EXPECT_LT(GetGreatestDistance(GetEnds(curves), start), 300) << name;
                EXPECT_TRUE(Move(network, id, -way)) << name;
                // Stops at the first drag that does not come back, since those after it would
                // start from a shifted network.
                ASSERT_LT(GetGreatestDistance(GetEnds(curves), start), 0.3) << name;
            }
        EXPECT_EQ(sample::DescribeBadJoints(*network, TavoConstants::MaxJointAngle), "");
    }
}

// Nothing stands exactly square in plans that others have drawn.
TEST(SlopingDrains, StayBesideARiserThatIsHardlyAskew)
{
    const struct
    {
        // In the first case the main falls by 30 mm and the riser is 0.1 mm out of plumb over
        // 2000. In the second the main is 0.05 mm off over 3000.
        Vector3d Corners[3]; // along a main, and down
        Vector3d Way;
    } cases[] = {{{{0, 0, 30}, {3000, 0, 0}, {3000, 0.1, -2000}}, {0, 300, 0}}, {{{0, 0, 0}, {3000, 0.05, 0}, {3000, 0.05, -2000}}, {300, 0, 0}}};
    for (const auto& [corners, way] : cases)
    {
        sample::PipeNetwork network;
        Pipe* const main = network.AddPipe(corners[0], corners[1]);
        Pipe* const riser = network.AddPipe(corners[1], corners[2]);
        network.Change([&] { TavoFittingUtils::NewElbowFitting(GetConnector(main, 1), GetConnector(riser, 0)); });
        EXPECT_TRUE(Move(network, riser->GetElementId(), way));
        // If the main kept to the riser's old line after 300 mm sideways, it would have to go 300
        // × 2000 / 0.1 = 6,000,000 mm in height. So its height shows whether the tenth was taken
        // for a slope.
        EXPECT_NEAR(main->GetStartPoint().GetZ(), corners[0].GetZ(), 0.2);
        EXPECT_TRUE(IsNear(riser->GetEndPoint(), corners[2] + way, 0.2));
        EXPECT_EQ(sample::DescribeBadJoints(*network), "");
    }
}

TEST(SlopingDrains, LeaveAStackWhereItWasWhenACornerIsDraggedAndBack)
{
    sample::PipeNetwork network;
    std::vector<IMepCurve*> curves;
    ElementId cornerId;
    Pipe* above = nullptr;
    for (const double height : {6000., 3000.}) // each storey's drain comes around a corner to the stack
    {
        // The last argument is the length along the pipes from the stack, at a slope of 0.02. The
        // branch ends 2828 mm beyond the joint, hence 6000 + 2828 = 8828.
        const auto getPoint = [&](double x, double y, double way) { return Vector3d(x, y, height + 0.02 * way); };
        const Vector3d foot = getPoint(0, 0, 0), corner = getPoint(-3000, 0, 3000), joint = getPoint(-3000, 3000, 6000);
        Pipe* const drain = network.AddPipe(corner, foot);
        Pipe* const aside = network.AddPipe(corner, joint);
        Pipe* const next = network.AddPipe(joint, getPoint(-3000, 6000, 9000));
        Pipe* const branch = network.AddPipe(joint, getPoint(-5000, 5000, 8828));
        Pipe* const stack = network.AddPipe(foot, foot - Vector3d(0, 0, 3000));
        curves.insert(curves.end(), {drain, aside, next, branch, stack});
        network.Change([&] {
            // Set anew for each storey, so the corner dragged later is the one of the lower
            // storey.
            cornerId = TavoFittingUtils::NewElbowFitting(GetConnector(drain, 0), GetConnector(aside, 0))->GetElementId();
            TavoFittingUtils::NewTeeFitting(GetConnector(aside, 1), GetConnector(next, 0), GetConnector(branch, 0));
            // The upper storey comes first and has no stack above it, so an elbow will do. The
            // lower one joins the stack above, its own stack and its drain in a tee.
            if (above)
                TavoFittingUtils::NewTeeFitting(GetConnector(above, 1), GetConnector(stack, 0), GetConnector(drain, 1));
            else
                TavoFittingUtils::NewElbowFitting(GetConnector(drain, 1), GetConnector(stack, 0));
        });
        above = stack;
    }
    const Ends start = GetEnds(curves);
    // The second way takes back the first by dragging, not by undoing. Each is about 58 mm long,
    // and no end may get 100 mm away from its start.
    for (const Vector3d& way : {Vector3d(50, 30, 0), Vector3d(-50, -30, 0)})
    {
        EXPECT_TRUE(Move(network, cornerId, way));
        EXPECT_LT(GetGreatestDistance(GetEnds(curves), start), 100);
    }
    EXPECT_LT(GetGreatestDistance(GetEnds(curves), start), 0.01);
}

// A valve keeps its height above the drain, not above the floor.
TEST(SlopingDrains, StayWhenAValveIsDraggedAlong)
{
    sample::DeviceNetwork network;
    // Both pipes fall by 58 mm over 2900, which is 0.02. The valve spans the 200 mm between them
    // without a fall, so their lines lie 4 mm apart in height.
    Pipe* const before = network.AddPipe({0, 0, 0}, {2900, 0, -58});
    Pipe* const after = network.AddPipe({3100, 0, -58}, {6000, 0, -116}); // the valve itself is level
    const ElementId valveId = std::as_const(*network.AddValve(before, after)).GetOwnerElement()->GetElementId();
    const NamedIds curves{{"before", before->GetElementId()}, {"after", after->GetElementId()}};
    // Neither pipe may leave its line, so the valve has to change its height with them: 10 mm for
    // 500 mm along the drain.
    for (const double way : {-500., 500.})
        EXPECT_EQ(Drag(network, valveId, {way, 0, 0}, curves), "");
}

TEST(OffsetRun, SlidesAlongBothPartsHoweverShortItsSlantedPieceIs)
{
    sample::DuctDocument network;
    // The jump climbs 400 mm over 400, at 45°, and is only about 566 mm long between ducts of 500
    // by 300.
    const Vector3d corners[] = {{0, 0, 3000}, {5000, 0, 3000}, {5400, 0, 3400}, {10000, 0, 3400}};
    const char* const names[] = {"before", "jump", "behind"};
    std::vector<Duct*> drawn;
    NamedIds curves;
    for (size_t i = 0; i < std::size(names); ++i)
    {
        drawn.push_back(network.AddDuct(network.MakeRectangular(corners[i], corners[i + 1], 500, 300)));
        curves.emplace_back(names[i], drawn.back()->GetElementId());
    }
    network.Change([&] {
        for (const size_t i : {1, 2})
            TavoFittingUtils::NewElbowFitting(GetConnector(drawn[i - 1], 1), GetConnector(drawn[i], 0));
    });
    // Lowering a line at 45° by 200 is the same as pushing it 200 mm along X. The jump then meets
    // the other ducts at 5200 and 5600 instead of 5000 and 5400, and both keep their axes.
    EXPECT_EQ(Drag(network, curves[1].second, {0, 0, -200}, curves), "jump");
}

TEST(OffsetRun, EndsTheComputationWhereAPlaceIsNoNumber)
{
    sample::PipeNetwork network;
    const std::array drain{network.AddPipe({0, 0, 0}, {3000, 0, 30}), network.AddPipe({3000, 0, 30}, {6000, 0, 60}),
                           network.AddPipe({6000, 0, 60}, {9000, 0, 90})};
    sample::AddTees(network, drain, {network.AddPipe({3000, 0, 30}, {3000, 2000, 50}), network.AddPipe({6000, 0, 60}, {6000, 2000, 80})});
    const double none = std::numeric_limits<double>::quiet_NaN();
    // Comparisons with NaN are false, so a loop that waits for places to agree would not end by
    // itself. The call has to return, and with moves in it; what these are is not checked.
    EXPECT_FALSE(NetworkUtils::CollectConnectorMoves({drain[1]->GetElement()}, {none, 0, 0}).empty());
}
