// Cable trays are joined to all sides, and what is joined stays joined, and open to one side, whatever is edited.
#include <gtest/gtest.h>

#include <random>

#include "Support/CableTrayDocument.h"
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/ICableTrayFitting.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Joins trays by bends, tees, crosses and a union, edits them and checks that the network is
    // still sound. Tests lay trays with Add and connect their ends with Join. DescribeBadJoints
    // then gives an empty text if all joints fit, and DescribeNetwork gives a text to compare, so
    // that a refused or undone edit can be shown to have changed nothing. Change returns whether
    // an edit was accepted, and a refused one must leave the network as it was.
    class CableTrayNetwork : public testing::Test
    {
    protected:
        // The opening goes in as CurveNormal and must be chosen to suit the joint: trays that open
        // to different sides of a bend can't be joined.
        CableTray* Add(const Vector3d& start, const Vector3d& end, const Vector3d& opening = Vector3d::UnitZ, double width = 200, bool isLadder = false)
        {
            CableTrayInput input = isLadder ? m_Document.MakeLadder(start, end, width) : m_Document.MakeChannel(start, end, width);
            input.CurveNormal = opening;
            return m_Document.AddTray(input);
        }
        // Each end is a tray and the id of its connector, 0 at its start and 1 at its end. With
        // three or four ends the first two are the run and the others branch off. Null means that
        // no fitting could join them.
        IMepFitting* Join(const std::vector<std::pair<CableTray*, int>>& ends)
        {
            IMepFitting* fitting = nullptr;
            m_Document.Change([&] {
                const auto end = [&](size_t i) { return GetConnector(ends[i].first, ends[i].second); };
                fitting = ends.size() == 4   ? TavoFittingUtils::NewCrossFitting(end(0), end(1), end(2), end(3))
                          : ends.size() == 3 ? TavoFittingUtils::NewTeeFitting(end(0), end(1), end(2))
                                             : TavoFittingUtils::NewTransitionFitting(end(0), end(1));
                // A transition joins ends that lie in one line. Only where there can be none is a
                // bend tried, so callers needn't say which of the two they expect.
                if (!fitting && ends.size() == 2)
                    fitting = TavoFittingUtils::NewElbowFitting(end(0), end(1));
            });
            return fitting;
        }
        // The types of fittings are in the same category and are counted too, so only differences
        // between two counts mean something.
        size_t CountFittings() const { return m_Document->GetElementsByCategory(TavoCategoryUniIdentities::BICU_CABLETRAY_FITTING).size(); }

        sample::CableTrayDocument m_Document;
    };
} // namespace

TEST_F(CableTrayNetwork, BendsLeadToAllSides)
{
    const Vector3d corner(3000, 0, 3000);
    // The opening turns with the tray. Where the level tray along X, open to Z, bends up, X
    // becomes Z and Z becomes -X. Where it bends down, Z becomes X. For the slope along (1, 0, 1)
    // it becomes (-1, 0, 1).
    const struct
    {
        Vector3d Way, Opening;
        FittingPartType PartType;
    } cases[] = {
        {{0, 1, 0}, {0, 0, 1}, FittingPartType::ChannelHorizontalElbow},       {{0, -1, 0}, {0, 0, 1}, FittingPartType::ChannelHorizontalElbow},
        {{1, 1, 0}, {0, 0, 1}, FittingPartType::ChannelHorizontalElbow},       {{0, 0, 1}, {-1, 0, 0}, FittingPartType::ChannelVerticalInsideElbow},
        {{0, 0, -1}, {1, 0, 0}, FittingPartType::ChannelVerticalOutsideElbow}, {{1, 0, 1}, {-1, 0, 1}, FittingPartType::ChannelVerticalInsideElbow},
    };
    // Runs on over all cases and both shapes, as nothing is removed in between. Each join must add
    // exactly one fitting.
    size_t count = CountFittings(); // their types among them
    for (const bool isLadder : {false, true})
        for (const auto& each : cases)
        {
            CableTray* const level = Add({0, 0, 3000}, corner, Vector3d::UnitZ, 200, isLadder);
            CableTray* const next = Add(corner, corner + each.Way * 3000, each.Opening, 200, isLadder);
            const IMepFitting* const fitting = Join({{level, 1}, {next, 0}});
            ASSERT_TRUE(fitting) << testing::PrintToString(each.Way);
            // Each ladder part has the number of its channel part plus 1000.
            EXPECT_EQ(static_cast<int>(fitting->GetFittingPartType()), static_cast<int>(each.PartType) + (isLadder ? 1000 : 0));
            EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "") << testing::PrintToString(each.Way);
            // Both trays have the same section, so a transition beside the bend would be one
            // fitting too many.
            EXPECT_EQ(CountFittings(), ++count) << "with transitions";
        }
    // What opens to the other side can't be joined.
    EXPECT_FALSE(Join({{Add({0, 0, 0}, {3000, 0, 0}), 1}, {Add({3000, 0, 0}, {3000, 0, 3000}, Vector3d::UnitX), 0}}));
}

TEST_F(CableTrayNetwork, BranchesLeaveToAllSides)
{
    const Vector3d middle(3000, 0, 3000);
    // Unlike a bend, a branch up or down may open to either side along the run, since the run goes
    // on both ways from it.
    const struct
    {
        Vector3d Way, Opening;
        FittingPartType PartType;
    } cases[] = {
        {{0, 1, 0}, {0, 0, 1}, FittingPartType::ChannelTee},
        {{0, -1, 0}, {0, 0, 1}, FittingPartType::ChannelTee},
        {{0, 0, 1}, {-1, 0, 0}, FittingPartType::ChannelVerticalUpTee},
        {{0, 0, 1}, {1, 0, 0}, FittingPartType::ChannelVerticalUpTee},
        {{0, 0, -1}, {1, 0, 0}, FittingPartType::ChannelVerticalDownTee},
        {{0, 0, -1}, {-1, 0, 0}, FittingPartType::ChannelVerticalDownTee},
    };
    size_t count = CountFittings(); // their types among them
    for (const auto& each : cases)
    {
        CableTray* const first = Add({0, 0, 3000}, middle);
        CableTray* const second = Add(middle, {6000, 0, 3000});
        // Narrower than the run, yet the count below allows for one fitting only: the tee itself
        // must take the width of 150 at its branch.
        CableTray* const branch = Add(middle, middle + each.Way * 3000, each.Opening, 150);
        const IMepFitting* const fitting = Join({{first, 1}, {second, 0}, {branch, 0}});
        ASSERT_TRUE(fitting) << testing::PrintToString(each.Way);
        EXPECT_EQ(fitting->GetFittingPartType(), each.PartType);
        EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "") << testing::PrintToString(each.Way);
        EXPECT_EQ(CountFittings(), ++count) << "with transitions";
    }
    // The second pass swaps the two branches, so a cross must come about whichever side is named
    // first.
    for (const double side : {1, -1})
        EXPECT_TRUE(Join({{Add({0, 0, 0}, {3000, 0, 0}), 1},
                          {Add({3000, 0, 0}, {6000, 0, 0}), 0},
                          {Add({3000, 0, 0}, {3000, side * 3000, 0}, Vector3d::UnitZ, 150), 0},
                          {Add({3000, 0, 0}, {3000, side * -3000, 0}, Vector3d::UnitZ, 150), 0}}));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
}

TEST_F(CableTrayNetwork, AUnionTakesTheSectionOfItsTrays)
{
    // Both trays stop 50 short of x = 3000, where the union is placed. They open to Y and are 300
    // wide, and the input of the union says neither, so it can only learn both from the trays.
    CableTray* const first = Add({0, 0, 0}, {2950, 0, 0}, Vector3d::UnitY, 300);
    CableTray* const second = Add({3050, 0, 0}, {6000, 0, 0}, Vector3d::UnitY, 300);
    CableTrayFittingInput input;
    input.Document = m_Document;
    input.InstanceTypeId = m_Document.FittingTypes.Channel.at(FittingPartType::ChannelUnion);
    input.AssociatedPlaneId = m_Document.LevelId;
    input.CategoryUid = TavoCategoryUniIdentities::BICU_CABLETRAY_FITTING;
    input.Position = {3000, 0, 0};
    ICableTrayFitting* fitting = nullptr;
    m_Document.Change([&] {
        fitting = ICableTrayFitting::Create(input);
        // The order is to create, to regenerate and then to connect, all in one change, so that
        // the union isn't left half joined when the change closes.
        fitting->Regenerate();
        GetConnector(fitting, 0)->ConnectTo(GetConnector(first, 1));
        GetConnector(fitting, 1)->ConnectTo(GetConnector(second, 0));
    });
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
    // The union has turned along with its trays, although nothing in its input asked for that.
    EXPECT_TRUE(IsNear(GetConnector(fitting, 0)->GetCoordinate().GetY(), Vector3d::UnitY));
    // Both heights change before the change closes, so the two sides of the union agree again when
    // the network is put right. The second is set only if the first was accepted.
    m_Document.Change([&] { first->SetHeight(150) && second->SetHeight(150); });
    EXPECT_EQ(sample::DescribeBadJoints(*m_Document), "");
}

// The riser behind the bend can't turn along: it would stand askew to what follows.
TEST_F(CableTrayNetwork, ATurnThatTwistsTheNextTrayIsRefused)
{
    // At 200 the level tray meets the bend directly. At 150 it is narrower than the riser, so a
    // transition stands between them and the turn has to pass through it.
    for (const double width : {200, 150}) // before the bend or a transition
    {
        SCOPED_TRACE(width);
        // Sets the two runs apart, at 20000 and 15000, so that they don't lie in each other.
        const double y = 100 * width;
        CableTray* const level = Add({0, y, 3000}, {3000, y, 3000}, Vector3d::UnitZ, width);
        ASSERT_TRUE(Join({{level, 1}, {Add({3000, y, 3000}, {3000, y, 6000}, -Vector3d::UnitX), 0}}));
        const std::string before = sample::DescribeNetwork(*m_Document);
        const auto turn = [&](double angle) {
            // Turns the tray about its joined end, so that only its direction changes and not the
            // place of the joint. Angles are in radians.
            return m_Document.Change(
                [&] { level->GetOwnerElement()->GetTransformationComponent()->Transform(Matrix4d::MakeRotate(level->GetEndPoint(), Vector3d::UnitZ, angle)); });
        };
        // About 17 degrees is more than the joints can take up, so the whole change is refused and
        // the text of the network stays the same.
        EXPECT_FALSE(turn(0.3));
        EXPECT_EQ(sample::DescribeNetwork(*m_Document), before);
        // About 6 degrees is let through. The joint is then slightly bent, which is why the check
        // below allows for MaxJointAngle instead of asking for an exact fit.
        EXPECT_TRUE(turn(0.1));
        EXPECT_EQ(sample::DescribeBadJoints(*m_Document, TavoConstants::MaxJointAngle), "");
    }
}

// On the other side its bend would open away from the riser.
TEST_F(CableTrayNetwork, ATrayIsMirroredToTheSideToWhichItsRiserOpens)
{
    CableTray* const level = Add({0, 0, 3000}, {3000, 0, 3000});
    const IMepFitting* const bend = Join({{Add({3000, 0, 3000}, {3000, 0, 6000}, -Vector3d::UnitX), 0}, {level, 1}});
    ASSERT_TRUE(bend);
    const std::string before = sample::DescribeNetwork(*m_Document);
    // Mirrored at x = 3000, the level tray comes from 6000, and its bend up would have to open to
    // X. The riser isn't mirrored and still opens to -X, so the change is refused.
    EXPECT_FALSE(m_Document.Change([&] {
        // as_const makes both pointers const IElement*, since a braced list in a for loop needs a
        // single type.
        for (const IElement* const element : {std::as_const(*level).GetOwnerElement(), bend->GetOwnerElement()})
            element->GetTransformationComponent()->Transform(Matrix4d::MakeMirror({3000, 0, 0}, Vector3d::UnitX));
    }));
    EXPECT_EQ(sample::DescribeNetwork(*m_Document), before);
}

// At medium detail its own body shows, and at fine detail its channel.
TEST_F(CableTrayNetwork, CoarsePlansDrawLinesFromSymbolToSymbol)
{
    CableTray* const first = Add({0, 0, 0}, {3000, 0, 0});
    ASSERT_TRUE(Join({{first, 1}, {Add({3000, 0, 0}, {3000, 3000, 0}), 0}}));
    IModelView* const plan = m_Document.AddPlan();
    for (const int level : {0, 1, 2})
    {
        m_Document.Change([&] { plan->SetDetailLevel(level); });
        plan->UpdateViewSpecificShapes({first->GetElementId()});
        const IGraphicsElementShape* const shape = plan->GetElementViewSpecificShape(first->GetElementId());
        // Only at level 0 does the view have a shape of its own for the tray. At the other levels
        // none may be made, or it would stand in for the tray's bodies.
        ASSERT_EQ(shape != nullptr, level == 0);
        if (!shape)
            continue;
        const auto* const line = ObjectCast<IGraphicsLine>(shape->GetChild(0));
        ASSERT_TRUE(line);
        // Nothing is joined to the start, so the line begins right there.
        EXPECT_TRUE(IsNear(line->GetStartPoint(), Vector3d()));
        // At the joined end the line may go on past the tray itself, to reach the symbol of the
        // bend without a gap.
        EXPECT_GE(line->GetEndPoint().GetX(), first->GetEndPoint().GetX());
    }
}

// A run with a cross, a branch down and a bend, and trays that go on from there up and down.
TEST_F(CableTrayNetwork, RandomEditsKeepItSound)
{
    // The first seed makes channels and the second ladders, both in one document.
    for (unsigned seed = 1; seed <= 2; ++seed)
    {
        const bool isLadder = seed % 2 == 0;
        // The runs reach 6000 to both sides, so 30000 between them keeps the two networks apart.
        const Vector3d origin(0, 30000.0 * seed, 0);
        const auto add = [&](const Vector3d& start, const Vector3d& end, const Vector3d& opening = Vector3d::UnitZ, double width = 200) {
            return Add(origin + start, origin + end, opening, width, isLadder);
        };
        // The run goes along X at a height of 9000. Branches leave it to both sides at 6000, one
        // goes down at 12000, and it turns to -Y at 18000. There the riser opens to Y, back to
        // where the turn comes from, and the drop behind the branch opens to Y, away from it.
        CableTray* const first = add({0, 0, 9000}, {6000, 0, 9000});
        CableTray* const second = add({6000, 0, 9000}, {12000, 0, 9000});
        CableTray* const branch = add({6000, 0, 9000}, {6000, 6000, 9000}, Vector3d::UnitZ, 150);
        CableTray* const opposite = add({6000, 0, 9000}, {6000, -6000, 9000}, Vector3d::UnitZ, 150);
        CableTray* const third = add({12000, 0, 9000}, {18000, 0, 9000});
        CableTray* const down = add({12000, 0, 9000}, {12000, 0, 3000}, Vector3d::UnitX);
        CableTray* const turn = add({18000, 0, 9000}, {18000, -6000, 9000});
        CableTray* const riser = add({18000, -6000, 9000}, {18000, -6000, 15000}, Vector3d::UnitY);
        // 200 wide behind a branch of 150, so this joint must also bridge two widths.
        CableTray* const drop = add({6000, 6000, 9000}, {6000, 6000, 3000}, Vector3d::UnitY);
        EXPECT_TRUE(Join({{first, 1}, {second, 0}, {branch, 0}, {opposite, 0}}));
        EXPECT_TRUE(Join({{second, 1}, {third, 0}, {down, 0}}));
        EXPECT_TRUE(Join({{third, 1}, {turn, 0}}));
        EXPECT_TRUE(Join({{turn, 1}, {riser, 0}}));
        EXPECT_TRUE(Join({{branch, 1}, {drop, 0}}));
        // Trays are kept by id and fetched anew in each round, because a pointer may not outlast a
        // deletion and its undo.
        std::vector<ElementId> ids;
        for (const CableTray* const tray : {first, second, branch, opposite, third, down, turn, riser, drop})
            ids.push_back(tray->GetElementId());
        // The standard fixes the numbers that mt19937 gives for a seed, but not those of its
        // distributions. With a plain remainder a failing run can therefore be repeated anywhere.
        std::mt19937 random(seed);
        const auto pick = [&](int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); };
        std::string edits;
        for (int i = 0; i < 25; ++i)
        {
            const size_t index = static_cast<size_t>(pick(static_cast<int>(ids.size())));
            CableTray& tray = *m_Document.GetTray(ids[index]);
            const double amount = 100.0 * (pick(5) + 1);
            // 0 sets the width, 200 to 600, and 1 the height, 150 to 550. 2, 3 and 4 move the tray
            // along X, -Y and Z by 100 to 500. 5 deletes it, and 6 turns it about its own axis by
            // 1 to 5 radians.
            const int edit = pick(7);
            const Vector3d start = tray.GetStartPoint(), axis = (tray.GetEndPoint() - start).Normalize();
            const std::string before = sample::DescribeNetwork(*m_Document);
            // Compared after the edit to see whether it made a step that can be undone. One that
            // changes nothing may be accepted without making any.
            const size_t undoCount = UndoRedoUtils::GetUndoEntityBriefs(m_Document).size();
            const bool isDone = m_Document.Change([&] {
                // The casts to void give all ways out of the lambda the same return type, whatever
                // the calls themselves return.
                if (edit == 5)
                    return void(m_Document->DeleteElement(ids[index]));
                if (edit == 6)
                    return void(tray.GetOwnerElement()->GetTransformationComponent()->Transform(Matrix4d::MakeRotate(start, axis, amount / 100)));
                // Both alignments are drawn anew for sizes and moves as well, so they are accepted
                // or refused together with the edit.
                tray.SetHorizontalAlignment(static_cast<HorizontalAlignment>(pick(3)));
                tray.SetVerticalAlignment(static_cast<VerticalAlignment>(pick(3)));
                if (edit == 0)
                    tray.SetWidth(amount + 100);
                else if (edit == 1)
                    tray.SetHeight(amount + 50);
                else
                    tray.GetOwnerElement()->GetTransformationComponent()->Transform(
                        Matrix4d::MakeTranslate({edit == 2 ? amount : 0, edit == 3 ? -amount : 0, edit == 4 ? amount : 0}));
            });
            // A list of all edits so far, printed when a check fails, so that the way to the fault
            // can be followed.
            edits += std::to_string(edit) + " by " + std::to_string(amount) + " of " + std::to_string(index) + (isDone ? "\n" : " refused\n");
            const std::string after = sample::DescribeNetwork(*m_Document);
            if (!isDone)
            {
                // A refused edit must leave no trace, also not in trays and fittings further
                // along.
                ASSERT_EQ(after, before) << "seed " << seed << ":\n" << edits;
            }
            if (edit != 5) // it leaves fittings cut off, and is undone
            {
                ASSERT_EQ(sample::DescribeBadJoints(*m_Document, TavoConstants::MaxJointAngle), "") << "seed " << seed << ":\n" << edits;
            }
            // Deletions are always undone, also when the list of what can be undone is full.
            if (isDone && (edit == 5 || UndoRedoUtils::GetUndoEntityBriefs(m_Document).size() > undoCount))
            {
                UndoRedoUtils::Undo(m_Document);
                ASSERT_EQ(sample::DescribeNetwork(*m_Document), before) << "seed " << seed << ":\n" << edits;
                // Deletions stay undone, so all nine trays are there for the next round. Of the
                // other edits about one in six stays undone, and the rest are redone and must give
                // the same network as the first time.
                if (edit == 5 || pick(6) == 0)
                    edits += "undone\n";
                else
                {
                    UndoRedoUtils::Redo(m_Document);
                    ASSERT_EQ(sample::DescribeNetwork(*m_Document), after) << "seed " << seed << ":\n" << edits;
                }
            }
        }
    }
}
