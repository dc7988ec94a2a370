/*
 * Joins pipes with fittings, edits them and checks that the joints still hold. Two texts carry
 * most checks: DescribeBadJoints, which is empty while the joints are sound, and DescribeNetwork,
 * which is compared before and after to show that something changed or that nothing did. One
 * fixture starts with an empty network, the other with five pipes and three fittings. Edits run
 * inside Change and results are read after it. Some tests also carry the network through undo,
 * copying, saving or a linked document.
 */
#include <filesystem>

#include <gtest/gtest.h>
#include <unistd.h>

#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundFoundation/Text.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Copying.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // Starts without pipes. The helper makes pipes whose connector 0 is the end near the corner,
    // so tests pass that end to the joining functions.
    class PipeFittingTest : public testing::Test
    {
    protected:
        // Each from the corner outwards, 1 m away from it.
        Pipe* AddPipe(const Vector3d& direction, double diameter = 100) { return m_Network.AddPipe(direction * 100, direction * 1100, diameter); }
        // Compares texts and not a flag, so that a failure names the joint that is wrong.
        void ExpectSound() const { EXPECT_EQ(sample::DescribeBadJoints(*m_Network), ""); }

        sample::PipeNetwork m_Network;
    };
    constexpr Vector3d East(1, 0, 0), West(-1, 0, 0), North(0, 1, 0), South(0, -1, 0), Up(0, 0, 1);
} // namespace

TEST_F(PipeFittingTest, FittingsTakeTheSizesAnglesAndPlacesOfThePipesThatTheyJoin)
{
    // The order of Pipes is the order of the ends given to Join, and so decides which are the run
    // and which the branches. Join is a plain function pointer, which the lambdas below convert to
    // because they capture nothing.
    struct Case
    {
        const char* Name;
        std::vector<std::pair<Vector3d, double>> Pipes;
        IMepFitting* (*Join)(const std::vector<IConnector*>&);
    };
    const auto elbow = [](const std::vector<IConnector*>& ends) { return TavoFittingUtils::NewElbowFitting(ends[0], ends[1]); };
    const auto tee = [](const std::vector<IConnector*>& ends) { return TavoFittingUtils::NewTeeFitting(ends[0], ends[1], ends[2]); };
    const auto cross = [](const std::vector<IConnector*>& ends) { return TavoFittingUtils::NewCrossFitting(ends[0], ends[1], ends[2], ends[3]); };
    const auto transition = [](const std::vector<IConnector*>& ends) { return TavoFittingUtils::NewTransitionFitting(ends[0], ends[1]); };
    // All of length one (0.36 + 0.64 = 1), so pipes along them are as long as those along an axis.
    const Vector3d northEast(0.6, 0.8, 0), southWest(-0.6, -0.8, 0), slope(0.8, 0, 0.6);
    // The elbows cover different angles between their pipes: 90 degrees, about 127 for west and
    // northEast (cosine -0.6), and about 53 for east and northEast (cosine 0.6). The others vary
    // the side of the branch, its slant, its size and the plane in which the fitting lies.
    const Case cases[] = {
        {"right elbow", {{West, 100}, {North, 100}}, elbow},
        {"elbow to the other side", {{West, 32}, {South, 32}}, elbow},
        {"flat elbow", {{West, 100}, {northEast, 100}}, elbow},
        {"sharp elbow", {{East, 32}, {northEast, 32}}, elbow},
        {"riser", {{West, 100}, {Up, 100}}, elbow},
        {"riser to a slope", {{Up, 25}, {slope, 25}}, elbow},
        {"tee", {{West, 100}, {East, 100}, {South, 32}}, tee},
        {"tee with the branch to the other side", {{West, 100}, {East, 100}, {North, 100}}, tee},
        {"oblique tee", {{West, 100}, {East, 100}, {northEast, 32}}, tee},
        {"tee on a riser", {{Up, 100}, {-Up, 100}, {North, 32}}, tee},
        {"cross", {{West, 100}, {East, 100}, {South, 32}, {North, 32}}, cross},
        {"oblique cross", {{West, 100}, {East, 100}, {southWest, 32}, {northEast, 32}}, cross},
        {"transition", {{West, 100}, {East, 32}}, transition},
        {"transition in a riser", {{Up, 32}, {-Up, 100}}, transition},
    };
    for (const Case& item : cases)
    {
        SCOPED_TRACE(item.Name);
        std::vector<Pipe*> pipes;
        for (const auto& [direction, diameter] : item.Pipes)
            pipes.push_back(AddPipe(direction, diameter));
        IMepFitting* fitting = nullptr;
        // The ends are fetched and joined in one transaction, so the fitting is checked as it is
        // after the commit.
        EXPECT_TRUE(m_Network.Change([&] {
            std::vector<IConnector*> ends;
            for (Pipe* const pipe : pipes)
                ends.push_back(GetConnector(pipe, 0));
            fitting = item.Join(ends);
        }));
        ASSERT_TRUE(fitting);
        // A thinner branch must not bring a transition along: the tee or cross takes the size
        // itself.
        EXPECT_EQ(m_Network.GetFittings().size(), 1u);
        ExpectSound();
        for (size_t i = 0; i < pipes.size(); ++i)
        {
            EXPECT_EQ(GetConnector(pipes[i], 0)->GetConnectedElementId(), fitting->GetElementId());
            EXPECT_TRUE(IsNear(pipes[i]->GetEndPoint(), item.Pipes[i].first * 1100)) << "the far end stays";
            // The near end may slide along the pipe to make room, but the pipe must keep its
            // direction.
            const Vector3d run = pipes[i]->GetEndPoint() - pipes[i]->GetStartPoint();
            EXPECT_TRUE(Vector3dUtils::IsParallel(run, item.Pipes[i].first, 1e-6));
            Box3d box;
            fitting->GetGraphicsElementShape()->GetBox(box);
            // A box without extent stands for the point where the pipe now begins. It has to lie
            // within the box of the body, give or take 0.001.
            const Vector3d reach = pipes[i]->GetStartPoint();
            EXPECT_TRUE(Box3d(reach, reach).IsIn(box, 1e-3)) << "the body reaches the pipe";
        }
        // Empties the corner again. Left in place, this case's fitting would spoil the count of
        // one in the next.
        m_Network.Change([&] {
            m_Network->DeleteElement(fitting->GetElementId());
            for (Pipe* const pipe : pipes)
                m_Network->DeleteElement(pipe->GetElementId());
        });
    }
}

TEST_F(PipeFittingTest, EndsThatNoFittingCanFaceStayAsTheyAre)
{
    using Ends = std::vector<IConnector*>;
    // Returns the near ends of new, unjoined pipes, in the order of the directions.
    const auto getEnds = [&](const std::vector<Vector3d>& directions) {
        Ends ends;
        for (const Vector3d& direction : directions)
            ends.push_back(GetConnector(AddPipe(direction), 0));
        return ends;
    };
    // The first two are meant as the run of a tee but miss a straight line by about 37 degrees
    // (cosine -0.8 between them).
    const Ends bentRun = getEnds({West, {0.8, 0.6, 0}, South});
    // The run is straight, but the branches, south and up, stand at a right angle where a cross
    // needs them opposite.
    const Ends twistedCross = getEnds({West, East, South, Up});
    Pipe* const pipe = AddPipe(North);
    const std::string before = sample::DescribeNetwork(*m_Network);
    // The notices are shared beyond this test, so earlier ones must go before the refusals are
    // counted.
    NotificationUtils::ClearNotifications();
    // The three refusals happen inside a transaction that is left to end as usual; the description
    // afterwards shows that none of them left anything behind.
    m_Network.Change([&] {
        EXPECT_FALSE(TavoFittingUtils::NewTeeFitting(bentRun[0], bentRun[1], bentRun[2]));
        EXPECT_FALSE(TavoFittingUtils::NewCrossFitting(twistedCross[0], twistedCross[1], twistedCross[2], twistedCross[3]));
        EXPECT_FALSE(TavoFittingUtils::NewTransitionFitting(GetConnector(pipe, 0), GetConnector(pipe, 1)));
    });
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
    const std::vector<Notification>& notices = NotificationUtils::GetNotifications();
    // One notice for each refusal, in the order of the calls. It must hold before the list is
    // indexed below.
    ASSERT_EQ(notices.size(), 3u);
    EXPECT_EQ(notices[0].Text, L"位置不足，无法连接");
    // The notice points to the three pipes of the refused tee.
    EXPECT_EQ(notices[0].Items.size(), 3u);
    EXPECT_EQ(notices[2].Text, L"连接点已连接，或属于同一构件");
}

TEST_F(PipeFittingTest, ACrossTurnsTowardsTheOnlyBranchThatItHas)
{
    // Placed away from the corner, so it has to move there as well as turn.
    IPipeFitting* const cross = m_Network.AddFitting(FittingPartType::Cross, {77, 88, 99});
    // Branch 3 is given and 2 left out, and it rises at a slant of about 53 degrees to the run.
    // The cross must find both its plane and its angle from that one pipe.
    const std::pair<int, Vector3d> ends[] = {{0, West}, {1, East}, {3, {0.6, 0, 0.8}}};
    for (const auto& [id, direction] : ends)
    {
        Pipe* const pipe = AddPipe(direction);
        // A transaction for each pipe, so the cross has to settle again after every connection,
        // with few ends given at first.
        m_Network.Change([&] { GetConnector(cross, id)->ConnectTo(GetConnector(pipe, 0)); });
    }
    // The free end is the single complaint allowed; a gap or a wrong angle at the other three
    // would add lines.
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), std::to_string(cross->GetElementId().GetValue()) + "[2] is cut off\n");
}

namespace
{
    // Two pipes to the west and east of an elbow, one to the north of the elbow's end, a tee with a thinner branch, and a riser.
    class JoinedPipesTest : public testing::Test
    {
    protected:
        // The pipes are members with initializers, so they exist when this body runs. Each fitting
        // is joined at a corner where the ends of its pipes meet, and takes its room from them.
        JoinedPipesTest()
        {
            m_Network.Change([&] {
                m_pWestElbow = TavoFittingUtils::NewElbowFitting(GetConnector(m_pSouth, 0), GetConnector(m_pMain1, 0));
                // The far end of the first half and the near end of the second form the run; the
                // branch comes last and is connector 2 of the tee, on which later tests rely.
                m_pTee = TavoFittingUtils::NewTeeFitting(GetConnector(m_pMain1, 1), GetConnector(m_pMain2, 0), GetConnector(m_pBranch, 0));
                m_pEastElbow = TavoFittingUtils::NewElbowFitting(GetConnector(m_pMain2, 1), GetConnector(m_pRiser, 0));
            });
        }
        void SetUp() override
        {
            // Stands here and not in the constructor because ASSERT macros return from the
            // function, which a constructor does not allow. A failure here skips the test body,
            // which would use the null fittings.
            ASSERT_TRUE(m_pWestElbow && m_pTee && m_pEastElbow);
            ExpectSound("at first");
        }
        void ExpectSound(const std::string& when) const { EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "") << when; }
        // Moves this pipe alone and leaves it to the fittings and neighbours to follow. Opens no
        // transaction, so it has to be called inside Change.
        void Move(Pipe* pipe, const Vector3d& move) { pipe->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(move)); }

        // Must stay declared before the pipes, since members are initialized in this order and
        // each pipe is made through the network.
        sample::PipeNetwork m_Network;
        Pipe* const m_pSouth = m_Network.AddPipe({0, 0, 0}, {0, -3000, 0});
        Pipe* const m_pMain1 = m_Network.AddPipe({0, 0, 0}, {3000, 0, 0});
        Pipe* const m_pMain2 = m_Network.AddPipe({3000, 0, 0}, {6000, 0, 0});
        Pipe* const m_pBranch = m_Network.AddPipe({3000, 0, 0}, {3000, 3000, 0}, 32);
        Pipe* const m_pRiser = m_Network.AddPipe({6000, 0, 0}, {6000, 0, 3000});
        IMepFitting* m_pWestElbow = nullptr;
        IMepFitting* m_pTee = nullptr;
        IMepFitting* m_pEastElbow = nullptr;
    };
} // namespace

TEST_F(JoinedPipesTest, FittingsFollowEveryEditAndUndoTakesItBack)
{
    struct Edit
    {
        const char* Name;
        std::function<void()> Do;
    };
    // Every edit starts from the same network, because the loop takes the one before it back. A
    // new one can therefore be added anywhere in the list.
    const Edit edits[] = {
        {"a pipe is moved sideways",
         [&] {
             Move(m_pMain1, {0, 200, 0});
         }},
        {"a pipe is moved along its axis",
         [&] {
             Move(m_pMain1, {200, 0, 0});
         }},
        {"a pipe is lifted",
         [&] {
             Move(m_pMain2, {0, 0, 150});
         }},
        {"the branch is moved along the run",
         [&] {
             Move(m_pBranch, {300, 0, 0});
         }},
        {"the riser is moved",
         [&] {
             Move(m_pRiser, {400, -300, 0});
         }},
        {"an end pipe becomes thinner", [&] { m_pSouth->SetDiameter(32); }},
        {"one half of the run becomes thinner", [&] { m_pMain2->SetDiameter(32); }},
        {"all pipes become thinner",
         [&] {
             for (Pipe* const pipe : {m_pSouth, m_pMain1, m_pMain2, m_pBranch, m_pRiser})
                 pipe->SetDiameter(25);
         }},
        {"the branch is turned",
         [&] {
             // Slants the branch by roughly 18 degrees (1000 sideways over 3000), so the tee has
             // to change its angle and not just its place.
             m_pBranch->SetEndPoint({4000, 3000, 0});
         }},
        {"the first pipe is turned",
         [&] {
             m_pSouth->SetEndPoint({-1500, -3000, 0});
         }},
    };
    const std::string before = sample::DescribeNetwork(*m_Network);
    for (const Edit& edit : edits)
    {
        EXPECT_TRUE(m_Network.Change(edit.Do));
        ExpectSound(edit.Name);
        const std::string after = sample::DescribeNetwork(*m_Network);
        // Guards against an edit that was refused or put back at once; such a network would be
        // sound as well.
        EXPECT_NE(after, before) << edit.Name;
        // One undo must restore everything, so what the fittings and neighbours did belongs to the
        // same step as the edit. Redo must then give the same result, and the last undo leaves the
        // network ready for the next edit.
        EXPECT_TRUE(UndoRedoUtils::Undo(m_Network));
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), before) << edit.Name;
        EXPECT_TRUE(UndoRedoUtils::Redo(m_Network));
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), after) << edit.Name;
        EXPECT_TRUE(UndoRedoUtils::Undo(m_Network));
    }
}

TEST_F(JoinedPipesTest, AnEndThatIsJoinedToAPreviewIsFreeOnceTheDocumentIsOpened)
{
    // Lies far from the joined pipes, so its ends are free at first.
    const Pipe* const pipe = m_Network.AddPipe({0, 9000, 0}, {3000, 9000, 0});
    PipeInput preview = m_Network.MakeInput({3000, 9000, 0}, {6000, 9000, 0});
    // A transient element is not written to the file, so the reopened document has a pipe whose
    // partner is gone.
    preview.CreationOptions = TransientElement;
    // The pipe is fetched again by its id because the pointer above is const, while connecting
    // needs one that is not.
    m_Network.Change([&] { EXPECT_TRUE(GetConnector(IPipe::Create(preview), 0)->ConnectTo(GetConnector(m_Network.GetPipe(pipe->GetElementId()), 1))); });
    EXPECT_TRUE(ConnectorUtils::HasConnectedConnector(pipe->GetOwnerElement()));
    const ProjectDocument opened(ProjectDocument::SaveAndOpen(m_Network));
    // Looked up by the same id, which saving keeps. The end must count as free, not as joined to
    // an element that does not exist.
    EXPECT_FALSE(ConnectorUtils::HasConnectedConnector(opened->GetElement(pipe->GetElementId())));
}

TEST_F(JoinedPipesTest, AFittingThatIsTurnedByItselfComesBackToWhatItJoins)
{
    // Two elbows without a pipe between them.
    Pipe* const removed = m_Network.AddPipe({6000, 0, 3000}, {7000, 0, 3000});
    // Starts 300 to the side of the riser and goes up, so the second elbow has to turn back
    // upwards right after the first.
    Pipe* const upper = m_Network.AddPipe({6300, 0, 3000}, {6300, 0, 5000});
    IMepFitting* first = nullptr;
    IMepFitting* second = nullptr;
    m_Network.Change([&] {
        first = TavoFittingUtils::NewElbowFitting(GetConnector(m_pRiser, 1), GetConnector(removed, 0));
        // Frees connector 1 of the first elbow, which the next line needs. The pipe served to give
        // that elbow its direction.
        m_Network->DeleteElement(removed->GetElementId());
        second = TavoFittingUtils::NewElbowFitting(GetConnector(first, 1), GetConnector(upper, 0));
    });
    ASSERT_TRUE(second);
    ExpectSound("with two elbows in a row");

    const std::string before = sample::DescribeNetwork(*m_Network);
    // The turn is about the middle of the run, so the elbows are carried away as well as turned.
    // The mirror flips y: it throws the tee's branch, which points north, to the south.
    for (const IMepFitting* const fitting : {m_pWestElbow, m_pTee, m_pEastElbow, first, second})
        for (const Matrix4d& turn : {Matrix4d::MakeRotate({3000, 0, 0}, Vector3d::UnitZ, 0.3), Matrix4d::MakeMirror({3000, 0, 0}, Vector3d::UnitY)})
        {
            // The transaction succeeds and yet nothing differs afterwards: the place of a
            // connected fitting is worked out again from what it joins.
            EXPECT_TRUE(m_Network.Change([&] { fitting->GetElement()->GetTransformationComponent()->Transform(turn); }));
            EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
        }
}

TEST_F(JoinedPipesTest, SizesAndAnglesTypedForAFittingGiveWayToThoseOfItsPipes)
{
    const std::string before = sample::DescribeNetwork(*m_Network);
    IElementParameters& parameters = *m_pTee->GetElement()->GetElementParameters();
    // The section of connector 2 names the parameters of the fitting that drive the size and the
    // angle of its branch.
    const OwnerPtr<ISectionData> branch = GetConnector(m_pTee, 2)->GetSectionData();
    for (const UniIdentity& uid : {branch->GetDiameterOrRadiusBindingParameterUid(), branch->GetAngleBindingParameterUid()})
    {
        const OwnerPtr<IParameter> typed = parameters.GetParameterByUid(uid);
        // Fits neither the branch pipe of 32 nor its right angle, so a value that survived would
        // change the description.
        typed->SetValueAsDouble(2.5);
        // The value is accepted and committed; it is the joined pipes that then set it back, not a
        // refusal.
        EXPECT_TRUE(m_Network.Change([&] { EXPECT_TRUE(parameters.SetParameter(typed.get())); }));
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
    }
}

TEST_F(JoinedPipesTest, TransitionsComeAndGoWithTheDifferenceThatTheyBridge)
{
    const std::string before = sample::DescribeNetwork(*m_Network);
    // The neighbours at both ends keep their 100, so each end needs a transition: three fittings
    // become five.
    m_Network.Change([&] { m_pMain1->SetDiameter(25); });
    ExpectSound("thinner");
    EXPECT_EQ(m_Network.GetFittings().size(), 5u) << "one at each end";
    m_Network.Change([&] { m_pMain1->SetDiameter(100); });
    // More than the count has to return: the pipes must also regain the lengths that the
    // transitions took from them.
    EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
}

TEST_F(JoinedPipesTest, ADeletedPipeLeavesItsFittingsAndAnotherTakesItsPlace)
{
    m_Network.Change([&] { m_Network->DeleteElement(m_pBranch->GetElementId()); });
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), std::to_string(m_pTee->GetElementId().GetValue()) + "[2] is cut off\n");
    // Begins where the open end of the tee now is, and is thinner than the 32 of the pipe that it
    // replaces.
    Pipe* const branch = m_Network.AddPipe(GetConnector(m_pTee, 2)->GetCoordinate().GetOrigin(), {3000, 3000, 0}, 25);
    m_Network.Change([&] { GetConnector(branch, 0)->ConnectTo(GetConnector(m_pTee, 2)); });
    ExpectSound("with a thinner branch");
    // The size comes from the new pipe and not from what the tee had before.
    EXPECT_EQ(GetConnector(m_pTee, 2)->GetSectionData()->GetDiameter(), 25);
}

TEST_F(PipeFittingTest, AFittingTakesTheSizeOfThePipesThatAreLeft)
{
    // Three different sizes: the run is 100 on one side and 32 on the other, so the tee cannot fit
    // both halves by itself.
    Pipe* const west = m_Network.AddPipe({-3000, 0, 0}, {0, 0, 0}, 100);
    Pipe* const east = m_Network.AddPipe({0, 0, 0}, {3000, 0, 0}, 32);
    Pipe* const north = m_Network.AddPipe({0, 0, 0}, {0, 3000, 0}, 25);
    const IMepFitting* tee = nullptr;
    m_Network.Change([&] { tee = TavoFittingUtils::NewTeeFitting(GetConnector(west, 1), GetConnector(east, 0), GetConnector(north, 0)); });
    // With the thick half gone, 32 is the size left for the run. The tee can take it and meet the
    // east pipe directly.
    m_Network.Change([&] { m_Network->DeleteElement(west->GetElementId()); });
    // The tee itself stays, with the end of the deleted pipe open.
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), std::to_string(tee->GetElementId().GetValue()) + "[0] is cut off\n");
    EXPECT_EQ(GetConnector(east, 0)->GetConnectedElementId(), tee->GetElementId()) << "without the transition";
}

TEST_F(JoinedPipesTest, ASavedNetworkOpensAsItWasAndGoesOnFollowing)
{
    // Compares whole descriptions, so places, joints and ids have to survive the file.
    const ProjectDocument opened(ProjectDocument::SaveAndOpen(m_Network));
    EXPECT_EQ(sample::DescribeNetwork(*opened), sample::DescribeNetwork(*m_Network));

    // The opened document has no Change helper, so the transaction is made and committed by hand.
    const auto transaction = IUserTransaction::Create(opened, L"Move", false);
    opened->GetElement(m_pMain1->GetElementId())->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({0, 100, 50}));
    EXPECT_TRUE(transaction->Commit());
    EXPECT_EQ(sample::DescribeBadJoints(*opened), "");
    // Shows that the move took hold; sound joints alone would also be found in a network where
    // nothing happened.
    EXPECT_NE(sample::DescribeNetwork(*opened), sample::DescribeNetwork(*m_Network));
}

TEST_F(JoinedPipesTest, ACopiedFittingIsFreeUnlessItsPipesAreCopiedToo)
{
    // Returns the map from each source element to its copy. Looking up an id that was not copied
    // throws through at, which fails the test.
    const auto copy = [&](const std::vector<ElementId>& ids) {
        std::map<ElementId, ElementId> copies;
        m_Network.Change([&] { copies = ICopyOperator::Get()->CopyElements(m_Network, ids); });
        return copies;
    };
    const ElementId elbow = m_pWestElbow->GetElementId();
    const IMepFitting* const alone = m_Network.GetFitting(copy({elbow}).at(elbow));
    EXPECT_FALSE(alone->GetConnectorManager()->GetConnectors()[0]->IsConnected());
    // The copy must not take the joint over: the pipe stays with the elbow that it had.
    EXPECT_EQ(GetConnector(m_pSouth, 0)->GetConnectedElementId(), elbow);

    // With the pipe in the same call, the joint is carried over to the pair of copies. Connector 0
    // is the one towards the south pipe, which was passed first when the elbow was made.
    const auto copies = copy({elbow, m_pSouth->GetElementId()});
    const IMepFitting* const joined = m_Network.GetFitting(copies.at(elbow));
    EXPECT_EQ(joined->GetConnectorManager()->GetConnectors()[0]->GetConnectedElementId(), copies.at(m_pSouth->GetElementId()));
}

TEST_F(PipeFittingTest, ASlightKinkBehindATransitionDoesNotGrowWithEveryRegeneration)
{
    for (const int thin : {0, 1}) // end of the run, the second of which leads
    {
        SCOPED_TRACE(thin);
        // One half of the run is 32 against 100 for the other half and the branch, so a transition
        // sits on that side. The two passes put it on either end.
        Pipe* const run[] = {AddPipe(West, thin == 0 ? 32 : 100), AddPipe(East, thin == 1 ? 32 : 100)};
        Pipe* const branch = AddPipe(South);
        m_Network.Change([&] { EXPECT_TRUE(TavoFittingUtils::NewTeeFitting(GetConnector(run[0], 0), GetConnector(run[1], 0), GetConnector(branch, 0))); });
        // Moves the far end by 0.04 both ways, a slant of less than 0.006 percent over about 1000:
        // small enough to pass for straight, yet not zero.
        m_Network.Change([&] { EXPECT_TRUE(run[thin]->SetEndPoint(run[thin]->GetEndPoint() + Vector3d(0, 0.04, 0.04))); });
        // Taken once the fittings have settled after the kink, so that the loop has to repeat
        // exactly this state.
        const std::string before = sample::DescribeNetwork(*m_Network);
        std::vector<ElementId> ids;
        for (const IElement* const element : m_Network->GetAllElements())
            ids.push_back(element->GetElementId());
        // Regenerates everything directly, with nothing edited. A tiny correction made on each run
        // would add up over ten of them and show in the description.
        for (int i = 0; i < 10; ++i)
            m_Network->GetRegenerator()->RegenerateElements(ids);
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
    }
}

TEST_F(PipeFittingTest, CapsTrapsTapsAndUnionsFollowTheirPipes)
{
    Pipe* const west = m_Network.AddPipe({-3000, 0, 0}, {-500, 0, 0}, 32);
    Pipe* const east = m_Network.AddPipe({500, 0, 0}, {3000, 0, 0}, 32);
    // Adds a fitting away from the pipes, connects its connector i to the end at place i and
    // expects it to come to them. The order of the ends therefore matters for shapes whose
    // connectors differ.
    const auto join = [&](FittingPartType shape, const std::vector<IConnector*>& ends) {
        IPipeFitting* const fitting = m_Network.AddFitting(shape, {77, 88, 99});
        m_Network.Change([&] {
            for (size_t i = 0; i < ends.size(); ++i)
                GetConnector(fitting, static_cast<int>(i))->ConnectTo(ends[i]);
        });
        ExpectSound();
        return fitting;
    };
    join(FittingPartType::Cap, {GetConnector(west, 0)});
    join(FittingPartType::Trap, {GetConnector(west, 1), GetConnector(east, 0)});
    Pipe* const further = m_Network.AddPipe({3000, 0, 0}, {6000, 0, 0}, 32);
    const IMepFitting* const coupling = join(FittingPartType::Union, {GetConnector(east, 1), GetConnector(further, 0)});

    // A tap on the side of the last pipe: its main connector lies on the pipe's axis.
    Pipe* const branch = m_Network.AddPipe({5000, 500, 0}, {5000, 3000, 0}, 15);
    // Connector 0 goes to the side of the run and connector 1 to the branch.
    IPipeFitting* const tap = m_Network.AddFitting(FittingPartType::Tap, {77, 88, 99});
    m_Network.Change([&] {
        // The pipe has no end at this point, so a connector is added along its length for the tap
        // to hold on to.
        GetConnector(tap, 0)->ConnectTo(further->AddCurveConnector({5000, 0, 0}));
        GetConnector(tap, 1)->ConnectTo(GetConnector(branch, 0));
    });
    ExpectSound();
    EXPECT_TRUE(IsNear(GetConnector(tap, 0)->GetCoordinate().GetOrigin(), {5000, 0, 0}));
    // The branch begins outside of the run: 16 is half of its 32, and 7.5, equal to half of the
    // branch's 15, is left for the tap.
    EXPECT_NEAR(branch->GetStartPoint().GetY(), 16 + 7.5, 1e-6);

    // All three thicken in one transaction, so the two sides of the union stay alike and it need
    // not give way. Half of the run is now 50, and the branch retreats from 23.5 to 57.5.
    m_Network.Change([&] {
        for (Pipe* const pipe : {west, east, further})
            pipe->SetDiameter(100);
    });
    ExpectSound();
    EXPECT_NEAR(branch->GetStartPoint().GetY(), 50 + 7.5, 1e-6) << "the tap begins outside of the thicker pipe";

    // A transition takes the place of a union whose pipes differ.
    const ElementId couplingId = coupling->GetElementId();
    // The east pipe stays at 100, which a union of one size cannot join. The union is deleted with
    // this edit, so it is looked up by the id kept above and not through its old pointer.
    m_Network.Change([&] { further->SetDiameter(32); });
    ExpectSound();
    EXPECT_FALSE(m_Network->GetElement(couplingId));
    const IMepFitting* const transition = m_Network.GetFitting(GetConnector(further, 0)->GetConnectedElementId());
    ASSERT_TRUE(transition);
    EXPECT_EQ(transition->GetFittingPartType(), FittingPartType::Transition);
}

TEST_F(PipeFittingTest, EndsThatLieBesideEachOtherAreBridged)
{
    Pipe* const west = m_Network.AddPipe({-2000, 0, 0}, {0, 0, 0});
    Pipe* const east = m_Network.AddPipe({0, 8, 5}, {2000, 8, 5}, 32);
    // Two ends of pipes are connected with each other and no fitting is asked for; the differing
    // size and place bring one in.
    m_Network.Change([&] { GetConnector(west, 1)->ConnectTo(GetConnector(east, 0)); });
    ASSERT_EQ(m_Network.GetFittings().size(), 1u);
    ExpectSound();
    // The transition takes 50 from each pipe along x. The offset of 8 and 5 stays, as the
    // transition bridges it instead of pulling the pipe into line.
    EXPECT_TRUE(IsNear(east->GetStartPoint(), {50, 8, 5}));

    // One alone is moved while the network is not to follow: the transition goes on bridging.
    IMepNetworkUpdater* const updater = IMepNetworkUpdater::Get(m_Network);
    // Keeps the move from being passed on to the west pipe. It is switched back on right after the
    // transaction, since the state belongs to the network and would hold for later edits.
    updater->DisableNetworkUpdate();
    m_Network.Change([&] { east->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({0, 30, 0})); });
    updater->EnableNetworkUpdate();
    ExpectSound();
    // The offset grows from 8 to 38 and the transition stretches over it, while the west pipe
    // below has not moved.
    EXPECT_TRUE(IsNear(east->GetStartPoint(), {50, 38, 5}));
    EXPECT_TRUE(IsNear(west->GetEndPoint(), {-50, 0, 0}));

    IElement* const transition = m_Network.GetFittings()[0]->GetElement();
    // All three are mirrored in one transaction, so the joints hold between them. At the plane x =
    // 0 the ends swap sides, 50 to -50 and back, and y and z stay.
    m_Network.Change([&] {
        for (const IElement* const element : {west->GetElement(), transition, east->GetElement()})
            element->GetTransformationComponent()->Transform(Matrix4d::MakeMirror({}, Vector3d::UnitX));
    });
    ExpectSound();
    EXPECT_TRUE(IsNear(east->GetStartPoint(), {-50, 38, 5}));
    EXPECT_TRUE(IsNear(west->GetEndPoint(), {50, 0, 0}));
}

TEST_F(PipeFittingTest, PipesOfALinkedDocumentHoldTheirFittings)
{
    // The process id keeps runs at the same time from using one file.
    const std::filesystem::path file = std::filesystem::temp_directory_path() / ("linked" + std::to_string(getpid()));
    IDocumentManager& documents = ProjectDocument::GetManager();
    // Declared outside of the block because the source document ends with it; the id is how the
    // pipe is found again.
    ElementId northId;
    {
        sample::PipeDocument document;
        northId = document.AddPipe({0, 0, 0}, {0, 1000, 0})->GetElement()->GetElementId();
        ASSERT_TRUE(documents.SaveDocument(document, FromUtf8(file.string())));
    }
    const ProjectDocument linked(documents.OpenDocument(FromUtf8(file.string()), true));
    // The document has been opened, and what follows does not need the file.
    std::filesystem::remove(file);
    // A pipe of the other document, with coordinates of its own: it starts at the origin there,
    // which is not where the network sees it.
    IPipe* const north = TavoAndZundElementConverter::ToPipe(linked->GetElement(northId));
    Pipe* const west = m_Network.AddPipe({-1000, 0, 0}, {-100, 0, 0});
    IPipeFitting* const elbow = m_Network.AddFitting(FittingPartType::Elbow, {0, 0, 0});
    m_Network.Change([&] {
        // The link, its place and the proxy for the pipe are made in a transaction of their own,
        // before the elbow is connected to that pipe.
        ILinkDocumentElement* const link = ILinkDocumentElement::Create(m_Network, ILinkDocumentType::Create(m_Network, L"house"), linked);
        link->SetLinkTransform(Matrix4d::MakeTranslate({300, 150, 0}));
        ILinkElementProxy::Create(link, northId);
    });
    m_Network.Change([&] {
        GetConnector(elbow, 0)->ConnectTo(GetConnector(west, 1));
        EXPECT_TRUE(GetConnector(elbow, 1)->ConnectTo(GetConnector(north, 0)));
    });
    // Called after every edit. A failed ASSERT leaves just this lambda, so the test goes on with
    // the next step.
    const auto expectJoined = [&] {
        ASSERT_TRUE(GetConnector(elbow, 0)->IsConnected());
        EXPECT_TRUE(GetConnector(elbow, 1)->IsConnectedViaElementJoin());
        // The start of the linked pipe, (0, 0, 0), shifted by the link's move of (300, 150, 0).
        EXPECT_TRUE(IsNear(GetConnector(elbow, 1)->GetCoordinate().GetOrigin(), {300, 150, 0}));
        // The axes cross at (300, 0, 0). The linked pipe begins 150 from there, so the other arm
        // is as long and the west pipe's side is met at x = 300 - 150 = 150.
        EXPECT_TRUE(IsNear(ConnectorUtils::GetConnectedCoordinate(*GetConnector(elbow, 0)).GetOrigin(), {150, 0, 0}));
        // Nothing may be written to the linked document, so the elbow and the west pipe have to do
        // all the moving.
        EXPECT_TRUE(IsNear(north->GetStartPoint(), {0, 0, 0}));
    };
    expectJoined();
    // The linked pipe keeps its 100, so the elbow must stay where it is and leave the difference
    // to the side of the west pipe.
    m_Network.Change([&] { west->SetDiameter(32); });
    expectJoined();
    EXPECT_DOUBLE_EQ(north->GetDiameter(), 100);
    // Pulls the pipe away along its own axis. The elbow is held by the linked pipe and cannot
    // follow, so the joint has to be closed from the west side.
    m_Network.Change([&] { west->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({-50, 0, 0})); });
    expectJoined();
}
