/*
 * Moves parts of small pipe networks inside a transaction and checks what the commit makes of it:
 * either the neighbours have followed and the joints are closed, or the commit is refused and
 * everything is back in its place. The first tests share a fixture with five joined elements, and
 * reach the updater through its document. The later ones build pipes and let fittings be generated
 * between them, to see them turn, change size and keep a slope. The last one walks through random
 * moves, each starting from what the one before has left.
 */
#include "TavoModel/NetworkUpdater/MepNetworkUpdater.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "Support/KeptLines.h"
#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "Support/SmallNetwork.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;

namespace
{
    constexpr Vector3d East(1, 0, 0), West(-1, 0, 0), North(0, 1, 0);

    // Two pipes to the east, and a third from the end of one to the end of the other.
    class MovedNetwork : public testing::Test
    {
    protected:
        // Runs after all members are initialised, so the five elements already exist when they are
        // joined. Without it they would only lie end to end.
        MovedNetwork() { m_Network.Join(); }

        // The edit runs inside an open transaction, since neighbours follow at the commit and not
        // at the single move. The assertion leaves only this function, so a test goes on after a
        // failed commit. With isRefused set, a commit that succeeds is the failure.
        template <class Edit>
        void Commit(Edit edit, bool isRefused = false)
        {
            const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(m_Document, L"Move", false);
            edit();
            ASSERT_EQ(transaction->Commit(), !isRefused);
        }
        static void Move(const IElement* element, const Vector3d& move)
        {
            ASSERT_TRUE(element->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(move)));
        }
        static Vector3d GetPlace(const IElement* element) { return element->GetElementPosition()->GetPointByIndex(0); }
        // Gives only the errors added since the last call. The document keeps its list, so the
        // position reached is remembered: after a refusal has been taken once, a second call
        // without a new error returns an empty list.
        std::vector<std::wstring> TakeErrors()
        {
            std::vector<std::wstring> errors;
            const auto& shown = UserTransactionUtils::GetTransactionErrors(m_Document);
            for (; m_SeenErrors < shown.size(); ++m_SeenErrors)
                errors.push_back(shown[m_SeenErrors]->GetText());
            return errors;
        }
        void ExpectJoined() const
        {
            for (const IElement* const element : {m_pSouth, m_pSouthElbow, m_pEast, m_pNorthElbow, m_pNorth})
                EXPECT_TRUE(sample::GetJointGaps(element).empty());
        }

        // The order of the members matters: the network needs the document, and the elements need
        // the network. Fittings reach 50 from their centre, so the pipe to an elbow at x = 2000
        // ends at 1950, and the next one starts at y = 50.
        ProjectDocument m_Document;
        sample::SmallNetwork m_Network{m_Document};
        const IElement* const m_pSouth = m_Network.AddCurve({0, 0, 0}, {1950, 0, 0});
        const IElement* const m_pSouthElbow = m_Network.AddFitting(FittingPartType::Elbow, {2000, 0, 0}, {West, North});
        const IElement* const m_pEast = m_Network.AddCurve({2000, 50, 0}, {2000, 1950, 0});
        const IElement* const m_pNorthElbow = m_Network.AddFitting(FittingPartType::Elbow, {2000, 2000, 0}, {West, -North});
        const IElement* const m_pNorth = m_Network.AddCurve({0, 2000, 0}, {1950, 2000, 0});
        IMepNetworkUpdater& m_Updater = *IMepNetworkUpdater::Get(m_Document);
        size_t m_SeenErrors = 0;
    };
} // namespace

// Two moves of one element add up to (300, 0, 50) before a neighbour reacts. Were each handled on
// its own, the second would find the network already changed by the first.
TEST_F(MovedNetwork, NeighboursFollowAllMovesOfAnElementTogether)
{
    Commit([&] {
        Move(m_pEast, {100, 0, 0});
        Move(m_pEast, {200, 0, 50});
        for (const IElement* const element : {m_pEast, m_pSouthElbow}) // until then nothing is put back or pulled askew
            EXPECT_FALSE(m_Updater.IsCalculatorNeedOpen(element));
    });
    ExpectJoined();
    // The north pipe takes only the height of the move: its free start stays at x = 0, while its
    // other end is stretched by 300 to stay at the elbow.
    EXPECT_TRUE(IsNear(GetPlace(m_pEast), Vector3d(2300, 50, 50)));
    EXPECT_TRUE(IsNear(GetPlace(m_pNorthElbow), Vector3d(2300, 2000, 50)));
    EXPECT_TRUE(IsNear(GetPlace(m_pNorth), Vector3d(0, 2000, 50)));
    EXPECT_TRUE(m_Updater.IsCalculatorNeedOpen(m_pEast));

    // A single undo takes back the move and what followed from it, so both belong to the same undo
    // step.
    ASSERT_TRUE(UndoRedoUtils::Undo(m_Document));
    ExpectJoined();
    EXPECT_TRUE(IsNear(GetPlace(m_pNorth), Vector3d(0, 2000, 0)));
}

// The rollback puts the pipe back, but a move still remembered would be acted on by the next
// commit. That commit is left empty, so an elbow found at x = 2100 instead of 2000 could only come
// from the forgotten move.
TEST_F(MovedNetwork, MovesOfARolledBackTransactionAreForgotten)
{
    const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(m_Document, L"Move", false);
    Move(m_pEast, {100, 0, 0});
    transaction->RollBack();
    Commit([] {});
    ExpectJoined();
    EXPECT_TRUE(IsNear(GetPlace(m_pSouthElbow), Vector3d(2000, 0, 0)));
}

// Two pumps with a pipe each, not connected to one another, show that a transaction is accepted or
// refused as a whole, not network by network.
TEST_F(MovedNetwork, ARefusalTakesBackWhatWasMovedWithIt)
{
    const UniIdentity pump = TavoCategoryUniIdentities::BICU_PLUMBING_PUMP;
    const IElement* const first = m_Network.AddDevice(pump, {0, 5000, 0}, {East});
    const IElement* const firstPipe = m_Network.AddCurve({50, 5000, 0}, {1000, 5000, 0});
    const IElement* const second = m_Network.AddDevice(pump, {0, 6000, 0}, {East});
    m_Network.AddCurve({50, 6000, 0}, {1000, 6000, 0});
    m_Network.Join();

    Commit([&] {
        Move(first, {-100, 10, 0});
        Move(second, {10, 10, 0});
    });
    // The pipe began at (50, 5000, 0). It goes along with its pump by 10 sideways, and its start
    // is pulled back by 100 to -50, which the pipe can do by getting longer.
    EXPECT_TRUE(IsNear(GetPlace(firstPipe), Vector3d(-50, 5010, 0)));
    EXPECT_TRUE(sample::GetJointGaps(second).empty());
    EXPECT_TRUE(TakeErrors().empty());

    const IElement* const freePipe = m_Network.AddCurve({0, 7000, 0}, {1000, 7000, 0});
    Commit([] {});
    // The second pump's pipe now runs from x = 60 to 1000, and the move would put its start at
    // 2060. The first pump could have moved, and the free pipe has no neighbour at all, yet both
    // must return with it.
    Commit(
        [&] {
            Move(first, {0, 100, 0});
            Move(second, {2000, 0, 0}); // past the end of its pipe
            Move(freePipe, {2000, 0, 0});
        },
        true);
    // One error stands for the whole transaction, however many elements were moved in it.
    EXPECT_EQ(TakeErrors(), std::vector<std::wstring>{L"管网更新失败!"});
    EXPECT_TRUE(IsNear(GetPlace(first), Vector3d(-100, 5010, 0)));
    EXPECT_TRUE(IsNear(GetPlace(firstPipe), Vector3d(-50, 5010, 0)));
    EXPECT_TRUE(IsNear(GetPlace(second), Vector3d(10, 6010, 0)));
    EXPECT_TRUE(IsNear(GetPlace(freePipe), Vector3d(0, 7000, 0)));
    EXPECT_TRUE(sample::GetJointGaps(first).empty());
    EXPECT_TRUE(sample::GetJointGaps(second).empty());
    // Refused moves must not be tried again: an empty commit afterwards adds no error.
    Commit([] {});
    EXPECT_TRUE(TakeErrors().empty());
}

// With updating off, a commit leaves the neighbours alone and the joints open. The calculator is
// needed even while the transaction runs, unlike in the first test, where it isn't until the
// commit.
TEST_F(MovedNetwork, NothingFollowsWhenSwitchedOff)
{
    m_Updater.DisableNetworkUpdate();
    Commit([&] {
        Move(m_pEast, {100, 0, 0});
        EXPECT_TRUE(m_Updater.IsCalculatorNeedOpen(m_pSouthElbow));
    });
    EXPECT_TRUE(IsNear(GetPlace(m_pSouthElbow), Vector3d(2000, 0, 0)));
    // The check is called by hand here, with the pipe that was moved, and updating must be on once
    // it returns.
    m_Updater.CheckElementsMoveTriggerNetwork({m_pEast->GetElementId()});
    EXPECT_TRUE(m_Updater.IsNetworkUpdateEnabled());
}

TEST_F(MovedNetwork, NeighboursFollowAllThatIsMovedTogether)
{
    // Each elbow takes one coordinate from each of its two pipes. The south elbow gets x = 2100
    // from the east pipe and y = -300 from the south pipe; the north elbow gets the same x, and y
    // = 2500 from the north pipe.
    Commit([&] {
        Move(m_pNorth, {0, 500, 0});
        Move(m_pEast, {100, 0, 0});
        Move(m_pSouth, {0, -300, 0});
    });
    ExpectJoined();
    EXPECT_TRUE(TakeErrors().empty());
    EXPECT_TRUE(IsNear(GetPlace(m_pSouthElbow), Vector3d(2100, -300, 0)));
    EXPECT_TRUE(IsNear(GetPlace(m_pNorthElbow), Vector3d(2100, 2500, 0)));

    Commit(
        [&] { // one level pipe can't end at two heights
            Move(m_pSouth, {0, 0, 10});
            Move(m_pNorth, {0, 0, 500});
        },
        true);
    ExpectJoined();
    EXPECT_EQ(TakeErrors(), std::vector<std::wstring>{L"管网更新失败!"});
    EXPECT_TRUE(IsNear(GetPlace(m_pSouthElbow), Vector3d(2100, -300, 0)));
}

// The transaction error has the same general text in both cases. The reason, and the element it
// concerns, are found in the notification.
TEST_F(MovedNetwork, ARefusalNamesItsReasonAndElements)
{
    struct Case
    {
        std::vector<std::pair<const IElement*, Vector3d>> Moves;
        std::wstring Reason;
    };
    // In the first case the ends of the east pipe would be at heights 10 and 500. In the second
    // the south elbow would come to y = 1960, so the pipe would have to start at 2010 and end at
    // 1950. A refusal restores the network, so the second case starts from the same places as the
    // first.
    const Case cases[] = {
        {{{m_pSouth, {0, 0, 10}}, {m_pNorth, {0, 0, 500}}}, L"相连的管道会倾斜"},
        {{{m_pSouth, {0, 1960, 0}}}, L"位置不足，无法连接"},
    };
    for (const auto& [moves, reason] : cases)
    {
        NotificationUtils::ClearNotifications();
        Commit(
            [&] {
                for (const auto& [element, move] : moves)
                    Move(element, move);
            },
            true);
        EXPECT_EQ(TakeErrors(), std::vector<std::wstring>{L"管网更新失败!"});
        // Asserted, not expected, because the next lines read the first entry. Clearing beforehand
        // makes the count that of this commit alone.
        ASSERT_EQ(NotificationUtils::GetNotifications().size(), 1u);
        EXPECT_EQ(NotificationUtils::GetNotifications()[0].Text, reason);
        // The east pipe is named in both cases, though it was not moved itself: it is the one
        // between the moved elements that can't be fitted.
        EXPECT_EQ(NotificationUtils::GetNotifications()[0].Items, std::vector{L"Small curve (" + std::to_wstring(m_pEast->GetElementId().GetValue()) + L")"});
    }
}

// A new diameter and a move of the elbow meet in one transaction, in either order. Neither may
// make the other get lost.
TEST(MovedFitting, KeepsItsMoveWhenItsPipeIsResizedWithIt)
{
    for (const bool isResizedFirst : {true, false})
    {
        sample::PipeNetwork network;
        Pipe* const west = network.AddPipe({-3000, 0, 0}, {0, 0, 0});
        Pipe* const north = network.AddPipe({0, 0, 0}, {0, 3000, 0});
        IMepFitting* elbow = nullptr;
        network.Change([&] { elbow = TavoFittingUtils::NewElbowFitting(sample::GetConnector(west, 1), sample::GetConnector(north, 0)); });
        ASSERT_TRUE(elbow);
        const auto resize = [&] {
            west->SetDiameter(32);
            north->SetDiameter(32);
        };
        network.Change([&] {
            if (isResizedFirst)
                resize();
            elbow->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({200, -300, 0}));
            if (!isResizedFirst)
                resize();
        });
        EXPECT_EQ(sample::DescribeBadJoints(*network), "");
        // Each pipe goes along sideways and is stretched lengthwise. The west pipe takes the -300
        // in y and keeps its far end at x = -3000; the north pipe takes the 200 in x and keeps its
        // far end at y = 3000.
        EXPECT_TRUE(IsNear(west->GetStartPoint(), Vector3d(-3000, -300, 0)));
        EXPECT_TRUE(IsNear(north->GetEndPoint(), Vector3d(200, 3000, 0)));
    }
}

// Where a pipe would come to point the other way, elbows turn with it; what can't turn, or has no room to, stays where it is.
TEST(MovedFitting, TurnsWithAPipeOrStaysWhereItIs)
{
    sample::PipeNetwork network;
    Pipe* const west = network.AddPipe({-3000, 0, 0}, {0, 0, 0});
    Pipe* const east = network.AddPipe({0, 0, 0}, {3000, 0, 0});
    Pipe* const branch = network.AddPipe({0, 0, 0}, {0, 2000, 0});
    Pipe* const riser = network.AddPipe({3000, 0, 0}, {3000, 0, 2000});
    IMepFitting* elbow = nullptr;
    network.Change([&] {
        // A failed assertion leaves only the lambda, before the elbow is made. The pointer then
        // stays null, and the check after the change ends the test.
        ASSERT_TRUE(TavoFittingUtils::NewTeeFitting(sample::GetConnector(west, 1), sample::GetConnector(east, 0), sample::GetConnector(branch, 0)));
        elbow = TavoFittingUtils::NewElbowFitting(sample::GetConnector(east, 1), sample::GetConnector(riser, 0));
    });
    ASSERT_TRUE(elbow);
    const std::string before = sample::DescribeNetwork(*network);
    // The riser's free end is at height 2000. Lifting the elbow to 3000 turns the riser downwards,
    // but 1900 and 2100 leave only 100 for it. At y = 3000 the tee has passed the end of its
    // branch at 2000. Moving by -4000 takes the elbow past the tee, and by -2800 leaves just 200
    // between their centres.
    const std::pair<Vector3d, bool> moves[] = {
        {{0, 0, 3000}, true}, {{0, 3000, 0}, true}, {{0, 0, 1900}, false}, {{0, 0, 2100}, false}, {{-4000, 0, 0}, false}, {{-2800, 0, 0}, false},
    };
    for (const auto& [move, isMade] : moves)
    {
        SCOPED_TRACE(testing::Message() << move.GetX() << " " << move.GetY() << " " << move.GetZ());
        const size_t undoCount = UndoRedoUtils::GetUndoEntityBriefs(network).size();
        NotificationUtils::ClearNotifications();
        network.Change([&] { elbow->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(move)); });
        EXPECT_EQ(sample::DescribeBadJoints(*network), "");
        EXPECT_EQ(sample::DescribeNetwork(*network) != before, isMade);
        // The flag counts as 0 or 1: a move that is made adds one undo entry and no notification,
        // a refused one adds no entry and one notification.
        EXPECT_EQ(UndoRedoUtils::GetUndoEntityBriefs(network).size(), undoCount + isMade);
        EXPECT_EQ(NotificationUtils::GetNotifications().size(), !isMade);
        // Only a move that was made needs undoing. Either way the next one starts from the network
        // described in before.
        if (isMade)
            UndoRedoUtils::Undo(network);
    }
}

// Out of the plane of the others. Where the pipe has another size, a transition lies between, and turns too.
TEST(TurnedPipe, TakesItsFittingsAlong)
{
    for (const double diameter : {100., 32.})
        for (const bool isBranch : {true, false})
        {
            SCOPED_TRACE(testing::Message() << (isBranch ? "tee, " : "elbow, ") << diameter);
            sample::PipeNetwork network;
            Pipe* const west = network.AddPipe({-3000, 0, 0}, {0, 0, 0});
            Pipe* const east = isBranch ? network.AddPipe({0, 0, 0}, {3000, 0, 0}) : nullptr;
            Pipe* const north = network.AddPipe({0, 0, 0}, {0, 3000, 0}, diameter);
            network.Change([&] {
                if (isBranch)
                    TavoFittingUtils::NewTeeFitting(sample::GetConnector(west, 1), sample::GetConnector(east, 0), sample::GetConnector(north, 0));
                else
                    TavoFittingUtils::NewElbowFitting(sample::GetConnector(west, 1), sample::GetConnector(north, 0));
            });
            // The end leaves both the line of the pipe and the plane of the fitting. The fitting
            // has to turn at the joint, while the far end of the west pipe stays put.
            network.Change([&] { north->SetEndPoint({600, 3000, 800}); });
            EXPECT_EQ(sample::DescribeBadJoints(*network), "");
            EXPECT_TRUE(IsNear(north->GetEndPoint(), {600, 3000, 800}));
            EXPECT_TRUE(IsNear(west->GetStartPoint(), {-3000, 0, 0}));

            const Vector3d freeEnd = north->GetEndPoint();
            // Turning the whole pipe about its free end swings the joined end away. The fitting
            // must follow there, and the free end may not be moved to close the joint.
            network.Change([&] { north->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeRotate(freeEnd, Vector3d::UnitZ, 0.2)); });
            EXPECT_EQ(sample::DescribeBadJoints(*network), "");
            EXPECT_TRUE(sample::GetConnector(north, 0)->IsConnected());
            EXPECT_TRUE(IsNear(north->GetEndPoint(), freeEnd));
        }
}

// A drain: each pipe falls by 2 %, whatever the order in which that is said, and keeps its fall when the drain is moved.
TEST(SlopingPipes, TakeAlongWhatTheyEndAt)
{
    for (const bool isDownstream : {true, false})
    {
        sample::PipeNetwork network;
        Pipe* const first = network.AddPipe({0, 0, 0}, {3000, 0, 0});
        Pipe* const second = network.AddPipe({3000, 0, 0}, {6000, 0, 0});
        Pipe* const third = network.AddPipe({6000, 0, 0}, {6000, 3000, 0});
        Pipe* const riser = network.AddPipe({6000, 3000, 0}, {6000, 3000, -3000});
        Pipe* const branch = network.AddPipe({3000, 0, 0}, {3000, 2000, 0}, 32);
        IMepFitting* tee = nullptr;
        network.Change([&] {
            tee = TavoFittingUtils::NewTeeFitting(sample::GetConnector(first, 1), sample::GetConnector(second, 0), sample::GetConnector(branch, 0));
            TavoFittingUtils::NewElbowFitting(sample::GetConnector(second, 1), sample::GetConnector(third, 0));
            TavoFittingUtils::NewElbowFitting(sample::GetConnector(third, 1), sample::GetConnector(riser, 0));
        });
        std::vector<Pipe*> sloping{first, second, third};
        // Holds the list by reference, so it checks the same three pipes after they are reversed.
        // The riser is checked for being upright, since its top is carried along by the slopes and
        // the moves.
        const auto expectSound = [&] {
            EXPECT_EQ(sample::DescribeBadJoints(*network), "");
            for (const Pipe* const pipe : sloping)
                EXPECT_NEAR(pipe->GetSlope(), -2, 1e-3);
            EXPECT_TRUE(Vector3dUtils::IsParallel(riser->GetEndPoint() - riser->GetStartPoint(), Vector3d::UnitZ, 1e-6));
        };
        // Reversed, the lowest pipe is sloped first, so each later call has to lower pipes that
        // already have their fall, without changing it.
        if (!isDownstream)
            std::ranges::reverse(sloping);
        network.Change([&] {
            for (Pipe* const pipe : sloping)
                EXPECT_TRUE(pipe->SetSlope(-2));
        });
        expectSound();
        // The corner is 6000 along the drain, which at 2 % makes a fall of 120. The other 3 are
        // the fall over 150 more. The riser takes this up by getting shorter, as its lower end
        // stays at -3000.
        EXPECT_NEAR(third->GetStartPoint().GetZ(), -123, 0.01);
        EXPECT_TRUE(IsNear(riser->GetEndPoint(), {6000, 3000, -3000}));

        // These moves are not undone in between, so they add up, and the slopes must hold after
        // each.
        for (const Vector3d& move : {Vector3d(0, 0, 300), Vector3d(300, 0, 0), Vector3d(-200, 400, 100)})
        {
            network.Change([&] { tee->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(move)); });
            expectSound();
        }
    }
}

TEST(SlopingPipes, MoveNothingWhenTheyWouldGetTooLong)
{
    sample::PipeNetwork network;
    Pipe* const first = network.AddPipe({0, 0, 0}, {3000, 0, 0});
    Pipe* const second = network.AddPipe({3000, 0, 0}, {3000, 3000, 0});
    network.Change([&] { TavoFittingUtils::NewElbowFitting(sample::GetConnector(first, 1), sample::GetConnector(second, 0)); });
    const std::string before = sample::DescribeNetwork(*network);
    // At 1e12 % a pipe of 3000 would have to rise by 3e13. The call itself returns false inside
    // the transaction, and the commit then has nothing to change.
    network.Change([&] { EXPECT_FALSE(first->SetSlope(1e12)); });
    EXPECT_EQ(sample::DescribeNetwork(*network), before);
}

// Its ends have transitions to larger elbows. In a ring it would have to lift its own start.
TEST(SlopingPipes, TurnWithTheirTransitionsAndNeverInARing)
{
    for (const bool isRing : {false, true})
    {
        sample::PipeNetwork network;
        Pipe* const south = network.AddPipe({0, 0, 0}, {3000, 0, 0}, 32);
        Pipe* const east = network.AddPipe({3000, 0, 0}, {3000, 3000, 0});
        Pipe* const north = network.AddPipe({3000, 3000, 0}, {0, 3000, 0});
        Pipe* const west = network.AddPipe({0, 3000, 0}, {0, 0, 0});
        // Only the ring gets the fourth elbow. Without it the ends of north and west lie at the
        // same point but are not joined, so north can rise alone.
        network.Change([&] {
            TavoFittingUtils::NewElbowFitting(sample::GetConnector(west, 1), sample::GetConnector(south, 0));
            TavoFittingUtils::NewElbowFitting(sample::GetConnector(south, 1), sample::GetConnector(east, 0));
            TavoFittingUtils::NewElbowFitting(sample::GetConnector(east, 1), sample::GetConnector(north, 0));
            if (isRing)
                TavoFittingUtils::NewElbowFitting(sample::GetConnector(north, 1), sample::GetConnector(west, 0));
        });
        network.Change([&] { EXPECT_EQ(south->SetSlope(4), !isRing); });
        EXPECT_NEAR(south->GetSlope(), isRing ? 0 : 4, 1e-3);
        // A slope of 4 % over 3000 lifts the end of the south pipe by 120, and the level pipes
        // after it carry that on to the free end. In a ring the lift would come round to the south
        // pipe's own start, so the slope is refused and the height stays 0.
        EXPECT_NEAR(north->GetEndPoint().GetZ(), isRing ? 0 : 120, 1e-3);
        EXPECT_EQ(sample::DescribeBadJoints(*network), "");
    }
}

// Stairs with a branch on every landing, square and slanted ones: whatever is moved, all stay joined, or all stay where they are. What can be stretched isn't
// taken along.
TEST(RandomMoves, KeepNetworksTogether)
{
    for (const unsigned seed : {1u, 2u, 3u})
    {
        SCOPED_TRACE(seed);
        std::mt19937 random(seed);
        const ProjectDocument document;
        sample::SmallNetwork network(document);
        std::vector<const IElement*> elements;
        for (int i = 0; i < 8; ++i)
        {
            // Seed 1 gives a flight straight to the north, 2 and 3 lean it east by 500 and 1000.
            // The sum is unsigned, so a seed of 0 would wrap round to a huge number.
            const Vector3d flight(seed * 500 - 500, 2000, 0), upwards = Vector3d(flight).Normalize();
            const Vector3d tee = (flight + Vector3d(2000, 0, 0)) * i;
            const Vector3d elbow = tee + Vector3d(2000, 0, 0);
            elements.push_back(network.AddFitting(FittingPartType::Tee, tee, {East, West, -upwards}));
            elements.push_back(network.AddCurve(tee - Vector3d(50, 0, 0), tee - Vector3d(1000, 0, 0)));
            elements.push_back(network.AddCurve(tee + Vector3d(50, 0, 0), elbow - Vector3d(50, 0, 0)));
            elements.push_back(network.AddFitting(FittingPartType::Elbow, elbow, {West, upwards}));
            // Ends 50 short of where the next tee sits, as that is one flight further and its
            // third arm points back down. After the last landing this end is free, and so is the
            // third arm of the first tee.
            elements.push_back(network.AddCurve(elbow + upwards * 50, elbow + flight - upwards * 50));
        }
        network.Join();

        const auto getPlaces = [&] {
            std::vector<Vector3d> places;
            for (const IElement* const element : elements)
                places.push_back(element->GetElementPosition()->GetPointByIndex(0));
            return places;
        };
        const auto getErrorCount = [&] { return UserTransactionUtils::GetTransactionErrors(document).size(); };
        for (int step = 0; step < 60; ++step)
        {
            const IElement* const moved = elements[random() % elements.size()];
            const Vector3d directions[] = {East, North, Vector3d::UnitZ, Vector3d(1, 1, 0)};
            // Distances run from -3000 to 3000. The cast comes before the subtraction, because the
            // generator's numbers are unsigned and would wrap below zero.
            const Vector3d move = directions[random() % 4] * (static_cast<double>(random() % 6001) - 3000);
            const std::vector<Vector3d> before = getPlaces();
            // Has to be made before the move, as it keeps the lines to compare with afterwards.
            const sample::KeptLines lines(*document);
            const size_t errorsBefore = getErrorCount();
            const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(document, L"Move", false);
            moved->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(move));
            // The result isn't checked, since both outcomes are allowed. The number of errors
            // tells below which of them it was.
            transaction->Commit();

            const std::vector<Vector3d> after = getPlaces();
            // The loop runs only when the commit has added an error; then each element must be
            // back at its earlier place.
            for (size_t i = 0; i < after.size() && getErrorCount() > errorsBefore; ++i)
                ASSERT_TRUE(IsNear(after[i], before[i])) << step;
            for (const IElement* const element : elements)
                ASSERT_TRUE(sample::GetJointGaps(element).empty()) << step;
            // Staying joined is not enough: dragging the whole network along would manage that
            // too. The moved element is passed in because its own move is wanted.
            ASSERT_EQ(lines.DescribeNeedlesslyMoved(moved->GetElementId()), "") << step;
        }
    }
}
