// Joints to a linked building: over there nothing moves, and here they hold, are refused to be torn, or are cut.
#include <gtest/gtest.h>

#include "Support/DeviceNetwork.h"
#include "Support/LinkedHouse.h"
#include "Support/Near.h"
#include "TavoModelInterface/NetworkUtils.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // One place turns and shifts the house, the other mirrors it. The points passed to LinkedHouse
    // are those in the project, so the tests expect the same coordinates for either place.
    const Matrix4d s_Places[] = {
        Matrix4d::MakeRotate({1000, 0, 0}, Vector3d::UnitZ, 0.5) * Matrix4d::MakeTranslate({300, 150, 3000}),
        Matrix4d::MakeMirror({500, 0, 0}, Vector3d::UnitX),
    };

    // An own pipe to the east, and an elbow from there to the linked one in the north.
    struct PipeAtLinkedElbow : sample::LinkedHouse<sample::Pipes>
    {
        static constexpr double Leg = 150; // of an elbow of this size
        explicit PipeAtLinkedElbow(const Matrix4d& place = {}) : LinkedHouse({0, Leg, 0}, {0, 3000, 0}, place)
        {
            // The base class and the members below are initialised before this body runs, so the
            // linked curve, the own pipe and the elbow all exist when they are joined.
            Change([&] {
                EXPECT_TRUE(GetConnector(Elbow, 0)->ConnectTo(GetConnector(Own, 1)));
                EXPECT_TRUE(GetConnector(Elbow, 1)->ConnectTo(GetConnector(GetLinkedCurve(), 0)));
            });
        }
        void ExpectJoined(const char* name) const
        {
            EXPECT_EQ(sample::DescribeBadJoints(**this), "") << name;
            // Shows that the joint to the house is there at all, and not just that none of the
            // existing joints is bad.
            EXPECT_TRUE(GetConnector(Elbow, 1)->IsConnectedViaElementJoin()) << name;
        }

        Pipe* Own = AddPipe({-3000, 0, 0}, {-100, 0, 0});
        IPipeFitting* Elbow = AddFitting(FittingPartType::Elbow, {0, 0, 0});
    };

    template <class Object>
    void Move(Object* object, const Vector3d& way)
    {
        // Moves by the element's transformation, as opposed to setting an end point, which the
        // tests below treat differently: a move may not tear a joint to the house.
        object->GetElement()->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate(way));
    }
} // namespace

TEST(LinkedJoint, HoldsWhereverTheBuildingStands)
{
    for (const Matrix4d& place : s_Places)
    {
        PipeAtLinkedElbow project(place);
        project.ExpectJoined("joined");
        EXPECT_TRUE(IsNear(GetConnector(project.Elbow, 1)->GetCoordinate().GetOrigin(), {0, PipeAtLinkedElbow::Leg, 0}));
        EXPECT_TRUE(project.Change([&] { project.Own->SetDiameter(32); }));
        project.ExpectJoined("thinner");
        // A move along the pipe is allowed. The elbow is held by the house, so the joined end
        // stays and the pipe gets shorter.
        EXPECT_TRUE(project.Change([&] { Move(project.Own, {500, 0, 0}); }));
        project.ExpectJoined("stretched");
        const std::string before = sample::DescribeNetwork(*project);
        // Both moves would need the linked pipe to give way, so Change has to return false. The
        // comparison afterwards shows that nothing of them remains, neither on the pipe nor on the
        // elbow.
        EXPECT_FALSE(project.Change([&] { Move(project.Own, {0, 500, 0}); }));
        EXPECT_FALSE(project.Change([&] { Move(project.Elbow, {0, 50, 0}); }));
        EXPECT_EQ(sample::DescribeNetwork(*project), before);
    }
}

TEST(LinkedJoint, IsCutWhereTheBuildingOrTheLevelLeavesIt)
{
    PipeAtLinkedElbow project;
    const std::string before = sample::DescribeNetwork(*project);
    const auto isJoined = [&] { return GetConnector(project.Elbow, 1)->IsConnectedViaElementJoin(); };
    // The description must be the same in each step, joined or not: when the house goes away, the
    // own pipe and the elbow stay where they are and don't follow it.
    const auto expectSame = [&](bool areJoined, const char* name) {
        EXPECT_EQ(sample::DescribeNetwork(*project), before) << name;
        EXPECT_EQ(isJoined(), areJoined) << name;
    };
    EXPECT_TRUE(project.Change([&] { project.GetLink()->SetLinkTransform(Matrix4d::MakeTranslate({5, 0, 0})); }));
    expectSame(true, "moved by less than joints may gape");
    // A regeneration looks at the elbow again while the gap of 5 is there, and must not take it as
    // a reason to cut.
    EXPECT_TRUE(project.Change([&] { project->GetRegenerator()->RegenerateElements({project.Elbow->GetElement()->GetElementId()}); }));
    expectSame(true, "regenerated");
    EXPECT_TRUE(project.Change([&] { project.GetLink()->SetLinkTransform(Matrix4d::MakeTranslate({100, 0, 0})); }));
    expectSame(false, "moved");
    UndoRedoUtils::Undo(project);
    expectSame(true, "moved back");
    // The level lifts the own pipe and elbow by 250 while the house stays, so the joint can't
    // hold. Unlike a sideways move of the pipe, this isn't refused.
    EXPECT_TRUE(project.Change([&] { ruk::LevelUtils::GetLevelById(project, project.LevelId)->SetElevation(250); }));
    EXPECT_FALSE(isJoined());
    EXPECT_EQ(project.Own->GetEndPoint().GetZ(), 250);
    UndoRedoUtils::Undo(project);

    // Now the house itself changes: its pipe lies 100 further east in the newly loaded document,
    // while the link stays in place.
    project.Load({100, PipeAtLinkedElbow::Leg, 0}, {100, 3000, 0});
    project.GetLink()->SetLinkedDocument(*project.House);
    // The name has nothing to do with the joint. The change is there because the joint is compared
    // with the new house when the project is next edited.
    EXPECT_TRUE(project.Change([&] { project.Own->GetElement()->GetBasicInformation()->SetName(L"1"); }));
    expectSame(false, "revised");
}

TEST(LinkedJoint, WaitsWhileTheFileIsNotLoaded)
{
    PipeAtLinkedElbow project;
    EXPECT_TRUE(project.Change([&] { project.Own->SetDiameter(32); })); // the elbow stays as large as the linked pipe
    const IDocument* const house = *project.House;
    // While the link has no document, nothing can be compared. The edits that follow must succeed,
    // and must not cut the joint for want of the other side.
    project.GetLink()->SetLinkedDocument(nullptr);
    EXPECT_TRUE(project.Change([&] { project.Own->GetElement()->GetBasicInformation()->SetName(L"1"); }));
    EXPECT_TRUE(project.Change([&] { project.Own->SetStartPoint({-2000, 0, 0}); }));
    project.GetLink()->SetLinkedDocument(house);
    project.ExpectJoined("loaded");
    // One more edit with the house present, since a joint may be cut at the first change after
    // loading and not on loading itself.
    EXPECT_TRUE(project.Change([&] { project.Own->SetStartPoint({-3000, 0, 0}); }));
    project.ExpectJoined("edited again");

    project.GetLink()->SetLinkedDocument(nullptr);
    // With the house loaded, such a move of the elbow is refused. Now it goes through, and the
    // elbow ends up 500 away from the linked pipe.
    EXPECT_TRUE(project.Change([&] { Move(project.Elbow, {0, 500, 0}); }));
    project.GetLink()->SetLinkedDocument(house);
    // Keeps to Y 500, where the elbow has taken the pipe. This first change after loading finds
    // the gap and has to cut the joint rather than fail.
    EXPECT_TRUE(project.Change([&] { project.Own->SetStartPoint({-2000, 500, 0}); }));
    EXPECT_FALSE(GetConnector(project.Elbow, 1)->IsConnected());
}

TEST(LinkedJoint, HoldsAPipeWithoutAFitting)
{
    for (const Matrix4d& place : s_Places)
    {
        sample::LinkedHouse<sample::Pipes> project({0, 0, 0}, {3000, 0, 0}, place);
        Pipe* const own = project.AddPipe({-3000, 0, 0}, {0, 0, 0.4}); // which can't be seen
        project.Change([&] { EXPECT_TRUE(GetConnector(own, 1)->ConnectTo(GetConnector(project.GetLinkedCurve(), 0))); });
        const auto expectJoined = [&](const char* name) {
            EXPECT_TRUE(GetConnector(own, 1)->IsConnectedViaElementJoin()) << name;
            // The own end started 0.4 above the linked one. It is the own pipe that gives way, so
            // its end has to lie where the linked one starts.
            EXPECT_TRUE(IsNear(own->GetEndPoint(), {0, 0, 0})) << name;
        };
        expectJoined("joined");
        // The preview has to agree with the move that follows: although the pipe is moved by 500,
        // its joined end goes nowhere.
        EXPECT_TRUE(IsNear(NetworkUtils::CollectConnectorMoves({own->GetElement()}, {500, 0, 0}).at(GetConnector(own, 1)), {0, 0, 0})) << "as previewed";
        EXPECT_TRUE(project.Change([&] { Move(own, {500, 0, 0}); }));
        EXPECT_TRUE(IsNear(own->GetStartPoint(), {-2500, 0, 0}));
        expectJoined("stretched");
        // Even 5 to the side is refused for a move, although a link that shifts by 5 keeps its
        // joints in the test above.
        EXPECT_FALSE(project.Change([&] { Move(own, {0, 5, 0}); }));
        EXPECT_FALSE(project.Change([&] { Move(own, {0, 500, 0}); }));
        // Setting the free end aside would turn the pipe out of line with the linked one, and
        // there is no fitting to make the corner.
        EXPECT_FALSE(project.Change([&] { own->SetStartPoint({-3000, 1000, 0}); }));
        expectJoined("pushed aside");
        // Setting the joined end itself is allowed and cuts the joint, where moving the whole pipe
        // sideways was refused.
        EXPECT_TRUE(project.Change([&] { own->SetEndPoint({-500, 0, 0}); }));
        EXPECT_FALSE(GetConnector(own, 1)->IsConnected()) << "drawn off";
    }
}

template <class Kind>
class LinkedCurve : public testing::Test
{
};
using Kinds = testing::Types<sample::Pipes, sample::RectangularDucts, sample::RoundDucts, sample::CableTrays>;
TYPED_TEST_SUITE(LinkedCurve, Kinds);

// Runs for pipes, both sorts of ducts and cable trays. The own curve is drawn with a factor of
// 0.5, so its size differs from the linked one and a transition has to come between them.
TYPED_TEST(LinkedCurve, GetsTransitionsOnTheOwnSide)
{
    for (const Matrix4d& place : s_Places)
    {
        sample::LinkedHouse<TypeParam> project({0, 0, 0}, {3000, 0, 0}, place);
        IMepCurve* const own = project.Draw({-3000, 0, 0}, {0, 0, 0}, 0.5);
        project.Change([&] { EXPECT_TRUE(GetConnector(own, 1)->ConnectTo(GetConnector(project.GetLinkedCurve(), 0))); });
        EXPECT_EQ(sample::DescribeBadJoints(*project), "");
        // The transition takes its length from the own curve, whose end goes back from X 0 by more
        // than 50. The linked curve can't be shortened.
        EXPECT_LT(own->GetEndPoint().GetX(), -50);
        EXPECT_TRUE(project.Change([&] { Move(own, {500, 0, 0}); }));
        EXPECT_FALSE(project.Change([&] { Move(own, {0, 500, 0}); }));
        EXPECT_TRUE(project.Change([&] { ruk::LevelUtils::GetLevelById(project, project.LevelId)->SetElevation(-3); })); // by less than joints may gape
        EXPECT_TRUE(project.Change([&] {
            // A width above 0 tells the rectangular kinds from the round ones, which have a
            // diameter to set instead.
            if (own->GetWidth() > 0)
                own->SetWidth(400);
            else
                own->SetDiameter(project.GetLinkedCurve()->GetDiameter());
        }));
        EXPECT_TRUE(GetConnector(own, 1)->IsConnectedViaElementJoin());
        // The start has gone from -3000 to -2500 by the move, and the level has lowered it by 3.
        EXPECT_TRUE(IsNear(own->GetStartPoint(), {-2500, 0, -3}));
        // The end is back at X 0, so the transition has gone now that the sizes agree. It stays 3
        // below the linked curve, and the joint bears that.
        EXPECT_TRUE(IsNear(own->GetEndPoint(), {0, 0, -3}));
    }
}

TEST(LinkedJoint, AnElbowComesOnlyBetweenOwnPipes)
{
    sample::LinkedHouse<sample::Pipes> project({0, 0, 0}, {0, 3000, 0});
    const std::string house = sample::DescribeNetwork(**project.House);
    // Repeated with a new own pipe each time and with the connectors in both orders, so that
    // traces of a refused attempt would add up in the house.
    for (int i = 0; i < 5; ++i)
    {
        Pipe* const own = project.AddPipe({-3000, 0, 0}, {0, 0, 0});
        project.Change([&] {
            EXPECT_FALSE(TavoFittingUtils::NewElbowFitting(GetConnector(own, 1), GetConnector(project.GetLinkedCurve(), 0)));
            EXPECT_FALSE(TavoFittingUtils::NewElbowFitting(GetConnector(project.GetLinkedCurve(), 0), GetConnector(own, 1)));
        });
    }
    EXPECT_EQ(sample::DescribeNetwork(**project.House), house);
}

TEST(LinkedJoint, AValveThereLeavesTheOwnPipeItsSize)
{
    // Adds the Draw that a network for LinkedHouse offers, and leaves its third number unused.
    struct Devices : sample::DeviceNetwork
    {
        IMepCurve* Draw(const Vector3d& start, const Vector3d& end, double = 1) { return AddPipe(start, end); }
    };
    for (const Matrix4d& place : s_Places)
    {
        // The ends of the valve lie 50 to either side of the origin, hence the linked pipe starts
        // at X 50 and the own one ends at -50.
        sample::LinkedHouse<Devices> project({50, 0, 0}, {3000, 0, 0}, place);
        Pipe* const own = project.AddPipe({-3000, 0, 0}, {-50, 0, 0});
        IMepDevice* const valve = project.AddDevice(host::Device::Valve, {0, 0, 0});
        project.Change([&] {
            EXPECT_TRUE(GetConnector(valve, 0)->ConnectTo(GetConnector(own, 1)));
            EXPECT_TRUE(GetConnector(valve, 1)->ConnectTo(GetConnector(project.GetLinkedCurve(), 0)));
        });
        EXPECT_TRUE(project.Change([&] { own->SetDiameter(32); }));
        EXPECT_EQ(sample::DescribeBadJoints(*project), "");
        // The difference in size is taken up by one fitting. The valve keeps its joint to the
        // house, and the own pipe keeps the size it was given.
        EXPECT_EQ(project.GetFittings().size(), 1u);
        EXPECT_TRUE(project.Change([&] { own->SetDiameter(100); }));
        EXPECT_EQ(sample::DescribeBadJoints(*project), "");
        EXPECT_TRUE(GetConnector(valve, 1)->IsConnectedViaElementJoin());
    }
}

TEST(LinkedJoint, KnowsTheFirstOfSeveralCopies)
{
    sample::LinkedHouse<sample::Pipes> project({0, 0, 0}, {3000, 0, 0});
    // A second link to the same house, 9000 to the north, with a proxy of its own for the same
    // curve.
    project.Change([&] {
        ILinkDocumentElement* const copy =
            ILinkDocumentElement::Create(project, ObjectCast<ILinkDocumentType>(project.GetLink()->GetBasicInformation()->GetTypeElement()), *project.House);
        copy->SetLinkTransform(Matrix4d::MakeTranslate({0, 9000, 0}));
        ILinkElementProxy::Create(copy, project.CurveId);
    });
    for (const double y : {9000, 0})
    {
        Pipe* const own = project.AddPipe({-3000, y, 0}, {0, y, 0});
        NotificationUtils::ClearNotifications();
        // Both copies share one linked document and so one connector, which can't tell which copy
        // is meant. The first link decides: the pipe at Y 0 meets it, and the one at Y 9000 is
        // refused although it ends at the copy.
        project.Change([&] { EXPECT_EQ(GetConnector(own, 1)->ConnectTo(GetConnector(project.GetLinkedCurve(), 0)), y == 0); });
        // A refusal must tell the user once, and a success must stay silent. The notifications are
        // cleared in each round, so the counts don't add up.
        EXPECT_EQ(NotificationUtils::GetNotifications().size(), y == 0 ? 0u : 1u);
    }
}

TEST(LinkedJoint, IsEachProjectsOwn)
{
    PipeAtLinkedElbow first;
    PipeAtLinkedElbow second;
    // The joint to the second project's own house is cut first, because that house is about to be
    // replaced by the one of the first project.
    second.Change([&] { GetConnector(second.Elbow, 1)->DisconnectFrom(GetConnector(second.GetLinkedCurve(), 0)); });
    second.GetLink()->SetLinkedDocument(*first.House);
    // The same house stands 500 higher in the second project, so one linked connector has two
    // positions, depending on who asks.
    const Matrix4d place = Matrix4d::MakeTranslate({0, 0, 500});
    second.Change([&] { second.GetLink()->SetLinkTransform(place); });
    EXPECT_TRUE(second.Change([&] {
        // Pipe and elbow go up together in one change, which keeps them joined to each other.
        Move(second.Own, {0, 0, 500});
        Move(second.Elbow, {0, 0, 500});
    }));
    second.Change([&] { EXPECT_TRUE(GetConnector(second.Elbow, 1)->ConnectTo(GetConnector(first.GetLinkedCurve(), 0))); });
    // The one linked connector now has a joint in both projects. Editing either must find its own
    // elbow and place, and leave the other project's joint alone.
    for (PipeAtLinkedElbow* const project : {&first, &second})
    {
        project->ExpectJoined("joined to one house");
        EXPECT_TRUE(project->Change([&] { project->Own->SetDiameter(32); }));
        project->ExpectJoined("thinner");
    }
}

TEST(LinkedJoint, PushesTheOwnPipeAsideWhenTheLinkedOneGetsAnotherSize)
{
    for (const Matrix4d& place : s_Places)
    {
        PipeAtLinkedElbow project(place);
        // The house comes back with its pipe in the same place but drawn with a factor of 0.8, so
        // the elbow no longer has the right size.
        project.Load({0, PipeAtLinkedElbow::Leg, 0}, {0, 3000, 0}, place, 0.8);
        project.GetLink()->SetLinkedDocument(*project.House);
        EXPECT_TRUE(project.Change([&] { project.Own->SetDiameter(32); }));
        project.ExpectJoined("revised");
        EXPECT_NEAR(project.Own->GetStartPoint().GetY(), project.Own->GetEndPoint().GetY(), 1e-6);
        // The elbow takes the size of the linked pipe, so its leg gets shorter than 150, while the
        // linked end stays at Y 150. The corner therefore moves towards it and takes the whole own
        // pipe along. A leg of 120, for example, would put the pipe at Y 30.
        EXPECT_GT(project.Own->GetEndPoint().GetY(), 10);
    }
}

// The building is turned, and so is the riser in it.
TEST(LinkedJoint, NeedsSectionsThatStandAlike)
{
    const Matrix4d turn = Matrix4d::MakeRotate({}, Vector3d::UnitZ, 0.5);
    sample::LinkedHouse<sample::RectangularDucts> project({0, 0, 3000}, {0, 0, 6000}, turn);
    IMepCurve* const own = project.Draw({0, 0, 0}, {0, 0, 3000});
    const auto connect = [&] { return GetConnector(own, 1)->ConnectTo(GetConnector(project.GetLinkedCurve(), 0)); };
    // The ends meet at Z 3000 and the axes are in line, but the rectangular sections are turned
    // against each other by 0.5, which no straight joint can take up.
    project.Change([&] { EXPECT_FALSE(connect()); });
    // Both ends of the riser lie on the axis of this turn, so they stay where they are and only
    // the section turns. After that the same connection must succeed.
    project.Change([&] { own->GetElement()->GetTransformationComponent()->Transform(turn); });
    project.Change([&] { EXPECT_TRUE(connect()); });
    EXPECT_EQ(sample::DescribeBadJoints(*project), "");
}
