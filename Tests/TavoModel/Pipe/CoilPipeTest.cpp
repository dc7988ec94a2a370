/*
 * Builds coil pipes from a chain of 3D curves, a plan path or two bare points, and checks that
 * path, heights, grips and joints still agree after edits. The edits run inside m_Network.Change,
 * and their results are read from the elements once it has returned. Many expected numbers come
 * from the loop of MakeLoop, which starts at (0, 0), ends at (0, 300) and is lifted to height 100.
 * Connector 0 is the start of a curve and connector 1 its end, and the tests with neighbouring
 * pipes join them there.
 */
#include <limits>

#include <gtest/gtest.h>

#include "Support/Near.h"
#include "Support/PipeNetwork.h"
#include "TavoModel/Pipe/CoilPipe.h"
#include "TavoModel/Pipe/CoilPipeGripPoint.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundEdit/MoveUtils.h"
#include "ZundGraphics/GraphicsNodes.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    // The test framework makes a new fixture for each test, so every test starts with its own
    // network and elements don't carry over.
    class CoilPipeTest : public testing::Test
    {
    protected:
        using Curves = std::vector<OwnerPtr<ICurve3d>>;

        // Two lines of 2 m, joined by a half circle of radius 150.
        static Curves MakeLoop()
        {
            Curves curves;
            curves.push_back(ILine3d::Create({0, 0, 0}, {2000, 0, 0}));
            // The third point lies on the arc and isn't its end: it is 150 from the centre (2000,
            // 150), so the loop bulges towards larger x. Each piece has to begin where the one
            // before it ends.
            curves.push_back(IArc3d::Create(Vector3d(2000, 0, 0), Vector3d(2000, 300, 0), Vector3d(2150, 150, 0)));
            curves.push_back(ILine3d::Create({2000, 300, 0}, {0, 300, 0}));
            return curves;
        }
        // Makes a coil pipe along the curves or the plan path, or straight between the two points
        // if it gets neither. The result is null when Create turns the path down, which the tests
        // of bad paths rely on.
        CoilPipe* Add(Curves curves, OwnerPtr<IPolyCurve> planPath = nullptr)
        {
            CoilPipeInput input;
            input.Document = m_Network;
            input.TypeId = m_Network.PipeTypeId;
            input.AssociatedPlaneId = m_Network.LevelId;
            input.CategoryUid = TavoCategoryUniIdentities::BICU_COILPIPE_CURVE;
            input.EndPoint = Vector3d(3000, 0, 100);
            input.StartPoint = Vector3d(0, 0, 100);
            input.Curves = std::move(curves);
            input.PolyCurve = std::move(planPath);
            // Curves and plan paths are drawn at z 0 and get their height from the offset. The two
            // points have z 100 already, so their offset is 0 and all three kinds lie at height
            // 100.
            input.Offset = input.Curves.empty() && !input.PolyCurve ? 0 : 100;
            input.Diameter = 20;
            CoilPipe* created = nullptr;
            m_Network.Change([&] { created = CoilPipe::Create(input); });
            return created;
        }
        // The same loop, flattened to 2D curves and handed over as a plan path with no 3D curves
        // beside it, so that results for both kinds can be compared number by number.
        CoilPipe* AddOnPlan()
        {
            std::vector<OwnerPtr<ICurve2d>> plan;
            for (const OwnerPtr<ICurve3d>& curve : MakeLoop())
                plan.push_back(curve->ToCurve2d(Coordinate3d()));
            return Add({}, IPolyCurve::Create(std::move(plan)));
        }
        // Goes through the shape at any depth and adds 1 for a BRep body, 0 for other nodes.
        static int CountBodies(const CoilPipe& coilPipe)
        {
            int count = 0;
            TavoGraphicsNodeUtils::VisitGraphicsNodeRecursive(coilPipe.GetGraphicsElementShape(), [&](const IGraphicsNode* node) {
                count += node->GetNodeType() == IGraphicsNode::BRepBody;
            });
            return count;
        }

        sample::PipeNetwork m_Network;
    };
} // namespace

TEST_F(CoilPipeTest, EachKindOfPathHasEndsLengthHeightsAndOneTube)
{
    // Two lines of 2000 and half the circumference of a circle of radius 150, about 4471.24 in
    // all.
    constexpr double Loop = 4000 + 150 * Constants::MATH_PI;
    const struct
    {
        const char* Name;
        CoilPipe* Created;
        double Length;
        Vector3d End;
    } cases[] = {
        {"chain", Add(MakeLoop()), Loop, {0, 300, 100}},
        {"plan path", AddOnPlan(), Loop, {0, 300, 100}},
        {"two points", Add({}), 3000, {3000, 0, 100}},
    };
    for (const auto& [name, coilPipe, length, end] : cases)
    {
        SCOPED_TRACE(name);
        ASSERT_TRUE(coilPipe);
        EXPECT_TRUE(IsNear(coilPipe->GetStartPoint(), {0, 0, 100}));
        EXPECT_TRUE(IsNear(coilPipe->GetEndPoint(), end));
        EXPECT_TRUE(IsNear(GetConnector(coilPipe, 1)->GetCoordinate().GetOrigin(), end));
        EXPECT_NEAR(coilPipe->GetLength(), length, 1e-6);
        EXPECT_EQ(CountBodies(*coilPipe), 1);
        EXPECT_NEAR(coilPipe->GetCenterHeight(), 100, 1e-6);
        // The diameter is 20, so top and bottom are 10 from the centre: 100 + 10 here, and a
        // bottom of 500 puts the centre at 510 below.
        EXPECT_NEAR(coilPipe->GetTopHeight(), 110, 1e-6);
        m_Network.Change([&] { EXPECT_TRUE(coilPipe->SetBottomHeight(500)); });
        EXPECT_NEAR(coilPipe->GetBottomHeight(), 500, 1e-6);
        EXPECT_NEAR(coilPipe->GetCenterHeight(), 510, 1e-6);
        m_Network.Change([&] { EXPECT_TRUE(coilPipe->SetCenterHeight(200)); });
        EXPECT_NEAR(coilPipe->GetCenterHeight(), 200, 1e-6);
        // Neither height may be taken over. The start point is still expected at z 200 further
        // down, which shows that the refused calls left the path alone.
        for (const double height : {std::numeric_limits<double>::quiet_NaN(), 1e300})
            m_Network.Change([&] { EXPECT_FALSE(coilPipe->SetCenterHeight(height)); });
        // The end was noted at height 100 but the pipe is at 200 by now, so the extra 100 in z
        // keeps it level. In x the two-point pipe goes from 3000 to 2500 and the loops from 0 to
        // -500.
        m_Network.Change([&] { EXPECT_TRUE(coilPipe->SetEndPoint(end + Vector3d(-500, 0, 100))); });
        EXPECT_TRUE(IsNear(coilPipe->GetEndPoint(), end + Vector3d(-500, 0, 100)));
        EXPECT_TRUE(IsNear(coilPipe->GetStartPoint(), {0, 0, 200}));
    }
}

TEST_F(CoilPipeTest, CornersDivideTheTubeAndBadPathsLeaveNothing)
{
    Curves corner;
    corner.push_back(ILine3d::Create({0, 0, 0}, {1000, 0, 0}));
    corner.push_back(ILine3d::Create({1000, 0, 0}, {1000, 1000, 0}));
    const CoilPipe* const bent = Add(std::move(corner));
    ASSERT_TRUE(bent);
    // The direction jumps by 90 degrees at (1000, 0), so each leg gets a body of its own. The
    // lines and the arc of the loop meet without a kink and make a single one.
    EXPECT_EQ(CountBodies(*bent), 2);

    // Counted after the good pipe is in, so that an element left over from either refused path,
    // the one with a gap from 1000 to 2000 or the one with a null piece, would show.
    const size_t count = m_Network->GetAllElements().size();
    Curves gap;
    gap.push_back(ILine3d::Create({0, 0, 0}, {1000, 0, 0}));
    gap.push_back(ILine3d::Create({2000, 0, 0}, {3000, 0, 0}));
    EXPECT_FALSE(Add(std::move(gap)));
    Curves missing;
    missing.push_back(nullptr);
    EXPECT_FALSE(Add(std::move(missing)));
    EXPECT_EQ(m_Network->GetAllElements().size(), count);
}

TEST_F(CoilPipeTest, GripsStayInTheMiddlesOfTheStraightPieces)
{
    CoilPipe* const coilPipe = Add(MakeLoop());
    // Adds a grip for the piece with this index in the path: 0 and 2 are the lines of the loop, 1
    // is the arc. UpdatePosition then puts it in the middle of its piece, for the last line
    // halfway between (2000, 300) and (0, 300).
    const auto addGrip = [&](int curve) {
        IElementShapeHandle* grip = nullptr;
        m_Network.Change([&] {
            grip = IElementShapeHandle::Create(m_Network, coilPipe->GetElementId(), curve, std::make_unique<CoilPipeGripPointBehavior>(m_Network, ElementId()));
            grip->GetElementShapeHandleBehavior()->UpdatePosition();
        });
        return grip;
    };
    IElementShapeHandle* const first = addGrip(0);
    IElementShapeHandle* const last = addGrip(2);
    EXPECT_TRUE(IsNear(last->GetPosition(), {1000, 300, 100}));

    m_Network.Change([&] { EXPECT_TRUE(MoveUtils::MoveElement(last, {400, 0, 0}, nullptr)); });
    // The last line now runs from x 2400 to 400, with its middle at 1400. The arc has moved by 400
    // as well, which stretches the first line to 0..2400 and puts its middle at 1200.
    EXPECT_TRUE(IsNear(last->GetPosition(), {1400, 300, 100}));
    EXPECT_TRUE(IsNear(first->GetPosition(), {1200, 0, 100})); // its end went along with the arc
    EXPECT_TRUE(IsNear(coilPipe->GetEndPoint(), {400, 300, 100}));
    // Grip positions have to follow undo and redo too, without another call of UpdatePosition from
    // here.
    UndoRedoUtils::Undo(m_Network);
    EXPECT_TRUE(IsNear(last->GetPosition(), {1000, 300, 100}));
    UndoRedoUtils::Redo(m_Network);
    EXPECT_TRUE(IsNear(first->GetPosition(), {1200, 0, 100}));

    // Drawing the first grip may add a style element, and the second has to use the same one. The
    // check is an upper bound because the style may exist before either is drawn.
    const size_t count = m_Network->GetAllElements().size();
    first->GetElementShapeHandleBehavior()->CreateGrahicsElementShapeInModelView(nullptr);
    last->GetElementShapeHandleBehavior()->CreateGrahicsElementShapeInModelView(nullptr);
    EXPECT_LE(m_Network->GetAllElements().size(), count + 1); // one style for all grips
}

// What a coil pipe is joined to takes it along as a whole; a piece at a joint isn't torn off it.
TEST_F(CoilPipeTest, JoinedOnesKeepTheirPathAndTheirJoints)
{
    CoilPipe* const coilPipe = Add(MakeLoop());
    Pipe* const pipe = m_Network.AddPipe({-2000, 0, 100}, {0, 0, 100}, 20);
    m_Network.Change([&] { GetConnector(pipe, 1)->ConnectTo(GetConnector(coilPipe, 0)); });
    const double length = coilPipe->GetLength();
    EXPECT_NEAR(coilPipe->GetTotalLength(), length, 1e-6);
    m_Network.Change([&] { EXPECT_TRUE(MoveUtils::MoveElement(pipe->GetElement(), {0, 700, 0}, nullptr)); });
    // Both ends have moved by 700, the far one from y 300 to 1000. With the length unchanged as
    // well, the loop was shifted and not stretched at the joint.
    EXPECT_TRUE(IsNear(coilPipe->GetStartPoint(), {0, 700, 100}));
    EXPECT_TRUE(IsNear(coilPipe->GetEndPoint(), {0, 1000, 100}));
    EXPECT_NEAR(coilPipe->GetLength(), length, 1e-6);
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");

    IElementShapeHandle* grip = nullptr;
    m_Network.Change([&] {
        grip = IElementShapeHandle::Create(m_Network, coilPipe->GetElementId(), 0, std::make_unique<CoilPipeGripPointBehavior>(m_Network, ElementId()));
    });
    // Moving the first line sideways would pull the start of the path away from the pipe joined
    // there, so the move as a whole has to fail and leave joint and position as they were.
    m_Network.Change([&] { EXPECT_FALSE(MoveUtils::MoveElement(grip, {0, 100, 0}, nullptr)); });
    EXPECT_TRUE(GetConnector(coilPipe, 0)->IsConnected());
    EXPECT_TRUE(IsNear(coilPipe->GetStartPoint(), {0, 700, 100}));
}

// Whatever its path is made of.
TEST_F(CoilPipeTest, PipesFollowTheCoilPipeBetweenThem)
{
    // Both coil pipes exist before the first round and lie in the same place. The explicit
    // ConnectTo calls decide which pipes belong to which.
    for (CoilPipe* const coilPipe : {Add(MakeLoop()), AddOnPlan()})
    {
        Pipe* const flow = m_Network.AddPipe({-2000, 0, 100}, {0, 0, 100}, 20);
        Pipe* const back = m_Network.AddPipe({0, 300, 100}, {-2000, 300, 100}, 20);
        m_Network.Change([&] {
            GetConnector(flow, 1)->ConnectTo(GetConnector(coilPipe, 0));
            GetConnector(back, 0)->ConnectTo(GetConnector(coilPipe, 1));
        });
        // Mirroring at the plane y = 500 turns y into 1000 - y: flow goes from 0 to 1000 and back
        // from 300 to 700, and the second round returns both. The far ends at x -2000 are checked,
        // so the pipes have to move as a whole and not just at their joints.
        for (const double y : {1000., 0.})
        {
            const Matrix4d mirror = Matrix4d::MakeMirror({0, 500, 0}, Vector3d::UnitY);
            EXPECT_TRUE(m_Network.Change([&] { EXPECT_TRUE(coilPipe->GetElement()->GetTransformationComponent()->Transform(mirror)); }));
            EXPECT_TRUE(IsNear(flow->GetStartPoint(), {-2000, y, 100}));
            EXPECT_TRUE(IsNear(back->GetEndPoint(), {-2000, y == 0 ? 300. : 700, 100}));
        }
        m_Network.Change([&] { EXPECT_TRUE(MoveUtils::MoveElement(coilPipe->GetElement(), {0, 700, 0}, nullptr)); });
        EXPECT_TRUE(IsNear(flow->GetStartPoint(), {-2000, 700, 100}));
        m_Network.Change([&] { EXPECT_TRUE(coilPipe->SetCenterHeight(400)); });
        EXPECT_TRUE(IsNear(back->GetEndPoint(), {-2000, 1000, 400}));
        ElementId upperId;
        m_Network.Change([&] { upperId = ruk::ILevel::Create(m_Network, L"2F", 3000)->GetElementId(); });
        m_Network.Change([&] { EXPECT_TRUE(coilPipe->SetAssociatedPlaneId(upperId)); });
        m_Network.Change([&] { EXPECT_FALSE(coilPipe->SetAssociatedPlaneId(flow->GetElementId())) << "no level"; });
        // The offset of 400 is kept and now counts from the level at 3000, which gives 3400. The
        // refused plane before it must have changed nothing.
        EXPECT_TRUE(IsNear(flow->GetStartPoint(), {-2000, 700, 3400}));
        IElementParameters* const panel = coilPipe->GetElement()->GetElementParameters();
        const OwnerPtr<IParameter> systemType = panel->GetParameterByUid(GetParamDef_SystemTypeValueListParameter()->GetUid());
        m_Network.Change([&] { EXPECT_FALSE(panel->SetParameter(systemType.get(), nullptr)) << "it has that of its pipes"; });
        if (const OwnerPtr<IParameter> height = panel->GetParameterByUid(GetParamDef_BottomOffsetBuiltInParameter()->GetUid());
            IParameter::IsValidParameter(height)) // only plan paths have it
        {
            // Counted from the upper level to the axis of the pipes: 3000 + 50 = 3050.
            height->SetValueAsDouble(50);
            m_Network.Change([&] { EXPECT_TRUE(panel->SetParameter(height.get(), nullptr)); });
            EXPECT_TRUE(IsNear(flow->GetStartPoint(), {-2000, 700, 3050}));
        }
        // All diameters are 20 and the pipes meet the coil pipe in a straight line, so none of
        // these changes may have put a fitting in between.
        EXPECT_TRUE(m_Network.GetFittings().empty());
    }
}

// A transition between them turns with the pipe, about the end of what is behind.
TEST_F(CoilPipeTest, ItKeepsItsPlaceAndDirectionWhenAPipeThereGetsASlope)
{
    // The list type is spelled out because coil pipes and a plain pipe are mixed, and no common
    // type could be deduced from them. The new pipe is 32 wide against 20 here, so joining them
    // needs a transition.
    for (IMepCurve* const behind : std::initializer_list<IMepCurve*>{Add(MakeLoop()), AddOnPlan(), Add({}), m_Network.AddPipe({0, 0, 100}, {3000, 0, 100}, 20)})
    {
        Pipe* const pipe = m_Network.AddPipe({0, 0, 100}, {-2000, 0, 100}, 32);
        m_Network.Change([&] { GetConnector(pipe, 0)->ConnectTo(GetConnector(behind, 0)); });
        const Vector3d place = behind->GetStartPoint();
        EXPECT_TRUE(IsNear(place, {TavoAndZundElementConverter::ToPipe(behind->GetElement()) ? 50. : 0., 0, 100})); // pipes make room for the transition
        const std::string before = sample::DescribeNetwork(*m_Network);
        // The last slope is 0 again, so the description of the whole network must equal the one
        // taken after joining. Any drift gathered over the steps would show there.
        for (const double slope : {2.0, 4.0, 0.0})
        {
            m_Network.Change([&] { EXPECT_TRUE(pipe->SetSlope(slope)); });
            EXPECT_NEAR(pipe->GetSlope(), slope, 1e-6);
            EXPECT_TRUE(IsNear(behind->GetStartPoint(), place));
            // The transition slopes while what is behind stays level, so the joint has a small
            // kink and is judged by the largest angle allowed.
            EXPECT_EQ(sample::DescribeBadJoints(*m_Network, TavoConstants::MaxJointAngle), "");
        }
        EXPECT_EQ(sample::DescribeNetwork(*m_Network), before);
    }
}

TEST_F(CoilPipeTest, ASlopingPipeThereEndsWhereItDidWhenItsSizeComesBack)
{
    CoilPipe* const coilPipe = Add(MakeLoop());
    Pipe* const pipe = m_Network.AddPipe({0, 0, 100}, {-2000, 0, 180}, 32);
    m_Network.Change([&] { GetConnector(pipe, 0)->ConnectTo(GetConnector(coilPipe, 0)); });
    const Vector3d start = pipe->GetStartPoint();
    // At 20 the sizes are equal and no transition is needed, at 32 it is needed again. The pipe
    // rises 80 over 2000, so a start put back without regard to the slope would miss its old
    // place.
    for (const double diameter : {20., 32.})
        EXPECT_TRUE(m_Network.Change([&] { EXPECT_TRUE(pipe->SetDiameter(diameter)); }));
    EXPECT_TRUE(IsNear(pipe->GetStartPoint(), start, 1e-3));
}

TEST_F(CoilPipeTest, OneThatBeginsWithAnArcGetsAnotherDiameter)
{
    Curves curves;
    // A half circle around (0, 150) that leaves (0, 0) in the direction of x, so the pipe arriving
    // from -2000 joins it without a kink. There is no straight piece at this end that could be
    // shortened.
    curves.push_back(IArc3d::Create(Vector3d(0, 0, 0), Vector3d(0, 300, 0), Vector3d(150, 150, 0)));
    curves.push_back(ILine3d::Create({0, 300, 0}, {-2000, 300, 0}));
    CoilPipe* const coilPipe = Add(std::move(curves));
    Pipe* const pipe = m_Network.AddPipe({-2000, 0, 100}, {0, 0, 100}, 20);
    m_Network.Change([&] { GetConnector(pipe, 1)->ConnectTo(GetConnector(coilPipe, 0)); });
    const double length = coilPipe->GetLength();
    EXPECT_TRUE(m_Network.Change([&] { EXPECT_TRUE(coilPipe->SetDiameter(25)); }));
    EXPECT_EQ(coilPipe->GetDiameter(), 25);
    EXPECT_NEAR(coilPipe->GetLength(), length, 1e-6); // the pipe makes room for the transition
    // The one fitting is the transition between the 20 of the pipe and the new 25.
    EXPECT_EQ(m_Network.GetFittings().size(), 1u);
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
}
