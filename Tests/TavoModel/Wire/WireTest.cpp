/*
 * Checks that wires and risers keep their points, connections and plans right while lamps, boards,
 * levels and plans around them change, and that they survive undo, copying, saving and loading.
 * Most tests build a WireNetwork, alter it through Change or Move and compare the resulting
 * vertices in order from start to end. Its storeys begin at 0, 3000 and 6000. Connector 0 is a
 * wire's start and 1 its end; on a riser over three storeys, 2 sits at the plan it passes. Results
 * are read after Change has returned, except where a test looks at single steps within it.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>

#include "Support/Near.h"
#include "Support/WireNetwork.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IConduitSizeSettings.h"
#include "TavoModelInterface/IConduitType.h"
#include "TavoModelInterface/IWireType.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundModel/Copying.h"

using namespace zund;
using namespace tavo;
using sample::WireNetwork;

namespace
{
    // A wrong count ends this helper before an index can run past the shorter list, but the
    // calling test goes on, since ASSERT_EQ returns only from the function it stands in.
    void ExpectVertices(const IWire& wire, const std::vector<Vector3d>& expected)
    {
        ASSERT_EQ(wire.GetVertices().size(), expected.size());
        for (size_t i = 0; i < expected.size(); ++i)
            EXPECT_TRUE(IsNear(wire.GetVertices()[i], expected[i])) << "vertex " << i;
    }

    // Looks at the direct children of the shape and leaves out those whose display state is not
    // Normal. A null shape gives an empty list, so a missing drawing shows up as a wrong count and
    // not as a crash.
    template <class Node>
    std::vector<const Node*> GetNodes(const IGraphicsElementShape* shape)
    {
        std::vector<const Node*> nodes;
        for (int i = 0; shape && i < shape->GetChildrenCount(); ++i)
            if (const auto* const node = ObjectCast<Node>(shape->GetChild(i)); node && node->GetDisplayState() == GraphicsDisplayState::Normal)
                nodes.push_back(node);
        return nodes;
    }
} // namespace

TEST(WireTest, RunsFromABoardOverTwoBendsToALamp)
{
    WireNetwork network;
    IElement* const board = network.AddBoard({0, 0, 1500});
    IElement* const lamp = network.AddLamp({4000, 2000, 2800});
    Wire* const wire = network.AddWire(board, {{2000, 0, 1500}, {2000, 2000, 1500}}, lamp);
    ASSERT_TRUE(wire);
    // The list given to AddWire holds just the two bends; the first and last vertex come from the
    // connectors of board and lamp. The last segment therefore also climbs from 1500 to 2800.
    ExpectVertices(*wire, {{0, 0, 1500}, {2000, 0, 1500}, {2000, 2000, 1500}, {4000, 2000, 2800}});
    EXPECT_EQ(wire->GetWireNumber(), L"4+1");
    EXPECT_EQ(wire->GetWireSpec(), L"2.5") << "that of its area";
    EXPECT_EQ(wire->GetBuildingStoreyId(), network.Levels[0]->GetElementId());
    // The axis of a connector points out of the wire: the first segment runs towards +X, so at the
    // start it is -X.
    EXPECT_TRUE(IsNear(WireNetwork::GetConnector(wire->GetElement(), 0)->GetCoordinate().GetZ(), {-1, 0, 0})) << "looks along the first segment";
    // Three segments and one short line across each of the two bends make five.
    EXPECT_EQ(GetNodes<IGraphicsLine>(wire->GetGraphicsElementShape()).size(), 5u) << "both corners are cut";

    network.Change([&] { wire->SetIsShowWireNum(true); });
    const auto texts = GetNodes<IGraphicsText>(wire->GetGraphicsElementShape());
    ASSERT_EQ(texts.size(), 1u);
    EXPECT_EQ(texts[0]->GetContent(), L"4+1");
    network.Change([&] { wire->SetWireUse(tavo::WireUse::Grounding); });
    EXPECT_EQ(GetNodes<IGraphicsArc>(wire->GetGraphicsElementShape()).size(), 3u) << "one in each stretch";
}

TEST(WireTest, CreationThatFailsLeavesNothingBehind)
{
    WireNetwork network;
    const size_t count = network->GetAllElements().size();
    // Each entry spoils one thing in an input that is otherwise good: no plan, a single point, a
    // coordinate that is no number, a plan's id as type, a type's id as target plan, a target plan
    // equal to the plan itself, and two points in one place.
    const std::function<void(WireInput&)> faults[] = {
        [](WireInput& input) { input.ViewId = ElementId(); },          [](WireInput& input) { input.VertexPoints.pop_back(); },
        [](WireInput& input) { input.VertexPoints[0] = {NAN, 0, 0}; }, [](WireInput& input) { input.TypeId = input.ViewId; },
        [](WireInput& input) { input.TargetViewId = input.TypeId; },   [](WireInput& input) { input.TargetViewId = input.ViewId; },
        [](WireInput& input) { input.VertexPoints[1] = {}; }, // from a lamp to itself
    };
    network.Change([&] {
        for (const auto& fault : faults)
        {
            // A new input for each round keeps the faults from adding up, so each refusal has just
            // one cause.
            WireInput input = network.MakeInput();
            input.VertexPoints = {{0, 0, 0}, {1000, 0, 0}};
            fault(input);
            EXPECT_FALSE(IWire::Create(input));
        }
    });
    // Counted after the change is finished, so an element that a refused creation had already
    // added would be noticed.
    EXPECT_EQ(network->GetAllElements().size(), count);
}

TEST(WireTest, PointsAreWrittenAllOrNone)
{
    WireNetwork network;
    Wire* const wire = network.AddWire(nullptr, {{0, 0, 0}, {1000, 0, 0}}, nullptr);
    network.Change([&] {
        EXPECT_FALSE(wire->SetVertex(1, {0.5, 0, 0})) << "too near";
        EXPECT_FALSE(wire->SetVertex(2, {}));
        EXPECT_FALSE(wire->SetStartPoint({NAN, 0, 0}));
        EXPECT_FALSE(wire->AddVertex({NAN, 0, 0}));
        EXPECT_FALSE(wire->InsertVertex(-1, {}));
        // Two vertices are the least a wire can have, so neither of them can go. Further down the
        // same call succeeds on index 1, because a third vertex has been added first.
        EXPECT_FALSE(wire->RemoveVertex(0));
        ExpectVertices(*wire, {{0, 0, 0}, {1000, 0, 0}});
        // Written one after the other, the new start would fall on the old end at x 1000 and be
        // too near. Both points have to be judged together as the final state.
        EXPECT_TRUE(wire->SetStartAndEndPoint({1000, 0, 0}, {2000, 0, 0})) << "the start comes to where the end was";
        EXPECT_TRUE(wire->AddVertex({2000, 500, 0}));
        EXPECT_TRUE(wire->RemoveVertex(1));
    });
    ExpectVertices(*wire, {{1000, 0, 0}, {2000, 500, 0}});
}

TEST(WireTest, EndsFollowWhatTheyAreConnectedTo)
{
    WireNetwork network;
    IElement* const first = network.AddLamp({0, 0, 2800});
    IElement* const second = network.AddLamp({1000, 0, 2800});
    Wire* const wire = network.AddWire(first, {}, second);
    Wire* const other = network.AddWire(second, {{1000, 3000, 2800}}, nullptr);

    // Both wires hang on the second lamp, one with its end and one with its start, and both ends
    // have to come along although no wire is moved itself.
    EXPECT_TRUE(network.Move({second}, {500, 700, 0}));
    ExpectVertices(*wire, {{0, 0, 2800}, {1500, 700, 2800}});
    EXPECT_TRUE(IsNear(other->GetStartPoint(), {1500, 700, 2800}));
    // One undo takes back the lamp's move together with what the wires did in response, so the two
    // can't come apart.
    ASSERT_TRUE(UndoRedoUtils::Undo(network));
    ExpectVertices(*wire, {{0, 0, 2800}, {1000, 0, 2800}});

    // If the ends followed one by one, the wire would have no length for a moment, with both ends
    // at x 1000. That passing state must neither stop the move nor loosen the connection.
    EXPECT_TRUE(network.Move({first, second}, {1000, 0, 0})) << "the first comes to where the second was";
    ExpectVertices(*wire, {{1000, 0, 2800}, {2000, 0, 2800}});
    EXPECT_TRUE(WireNetwork::GetConnector(wire->GetElement())->IsConnected());

    // The lamps rise with their level, and the wire must rise by the same 100 once, not once for
    // the level and again for the lamps.
    network.Change([&] { network.Levels[0]->SetElevation(100); });
    ExpectVertices(*wire, {{1000, 0, 2900}, {2000, 0, 2900}});
}

TEST(WireTest, KeepsItsHeightAboveItsOwnFloor)
{
    WireNetwork network;
    IElement* const lamp = network.AddLamp({0, 0, 2800});
    Wire* const wire = network.AddWire(lamp, {{1000, 0, 2800}, {1000, 2000, 2700}}, nullptr);
    Wire* const next = network.AddWire(nullptr, {{1000, 2000, 2700}, {3000, 2000, 2700}}, nullptr);
    Wire* const above = network.AddWire(nullptr, {{0, 0, 5800}, {1000, 0, 5800}}, nullptr);
    // The second wire has two reasons to move at its start, its floor and its partner. It must
    // still rise by 100 only, from 2700 to 2800, and its free end with it.
    network.Change([&] { next->ConnectTo(WireNetwork::GetConnector(wire->GetElement(), 1), nullptr); });
    network.Change([&] { network.Levels[0]->SetElevation(100); });
    ExpectVertices(*wire, {{0, 0, 2900}, {1000, 0, 2900}, {1000, 2000, 2800}});
    ExpectVertices(*next, {{1000, 2000, 2800}, {3000, 2000, 2800}});
    // This one lies at 5800, in the storey above, and stays where it is when the lowest floor
    // rises.
    ExpectVertices(*above, {{0, 0, 5800}, {1000, 0, 5800}});

    const IWire* fresh = nullptr;
    WireInput input = network.MakeInput();
    input.VertexPoints = {{5000, 0, 3000}, {6000, 0, 3000}};
    // The floor goes from 100 over 300 to 400 within one change. The old wire gains all 300, from
    // 2900 to 3200, and its bend keeps both shifts of 500 in y. The new wire is created at 3000
    // while the floor is at 300, so it gains just the last 100.
    network.Change([&] { // each step from where the one before it has led
        wire->SetVertex(1, {1000, 500, 2900});
        network.Levels[0]->SetElevation(300);
        fresh = IWire::Create(input);
        wire->SetVertex(1, wire->GetVertex(1) + Vector3d(0, 500, 0));
        network.Levels[0]->SetElevation(400);
    });
    ExpectVertices(*wire, {{0, 0, 3200}, {1000, 1000, 3200}, {1000, 2000, 3100}});
    ExpectVertices(*next, {{1000, 2000, 3100}, {3000, 2000, 3100}});
    ExpectVertices(*fresh, {{5000, 0, 3100}, {6000, 0, 3100}});
    // The whole change is one step for undo, with edits of points and floor alike, so the wire
    // returns to its state at floor 100.
    UndoRedoUtils::Undo(network);
    ExpectVertices(*wire, {{0, 0, 2900}, {1000, 0, 2900}, {1000, 2000, 2800}});
}

TEST(WireTest, ALampOnTheNextBendStaysWired)
{
    WireNetwork network;
    IElement* const lamp = network.AddLamp({0, 0, 2800});
    Wire* const wire = network.AddWire(lamp, {{1000, 0, 2800}, {1000, 2000, 2800}}, nullptr);
    Wire* const second = network.AddWire(nullptr, {{1000, 2000, 2800}, {3000, 2000, 2800}, {3000, 0, 2800}}, nullptr);
    network.Change([&] { second->ConnectTo(WireNetwork::GetConnector(wire->GetElement(), 1), nullptr); });
    const std::vector<Vector3d> vertices = wire->GetVertices();
    const std::vector<Vector3d> others = second->GetVertices();

    EXPECT_TRUE(network.Move({lamp}, {1000, 0, 0}));
    // The first segment shrinks to nothing, yet its two equal vertices both stay. SetVertex
    // refuses such a point, but a wire that follows its lamp has to bear it: with the vertex
    // dropped, the bend could not come back when the lamp moves away again.
    ExpectVertices(*wire, {{1000, 0, 2800}, {1000, 0, 2800}, {1000, 2000, 2800}});
    EXPECT_TRUE(network.Move({lamp, wire->GetElement()}, {2000, 0, 0})) << "the other wire's end comes to its bend";
    ExpectVertices(*second, {{3000, 2000, 2800}, {3000, 2000, 2800}, {3000, 0, 2800}});
    // The moves are taken back in reverse order, and afterwards each vertex must be where it was,
    // with both starts still connected.
    EXPECT_TRUE(network.Move({lamp, wire->GetElement()}, {-2000, 0, 0}));
    EXPECT_TRUE(network.Move({lamp}, {-1000, 0, 0}));
    ExpectVertices(*wire, vertices);
    ExpectVertices(*second, others);
    EXPECT_TRUE(wire->FindPartner(0) && second->FindPartner(0));
}

TEST(WireTest, AnEndThatIsDraggedALittleWayGoesBack)
{
    WireNetwork network;
    IElement* const lamp = network.AddLamp({0, 0, 2800});
    Wire* const wire = network.AddWire(lamp, {{3000, 0, 2800}}, nullptr);
    Wire* const second = network.AddWire(nullptr, {{3000, 0, 2800}, {3000, 2000, 2800}}, nullptr);
    network.Change([&] { second->ConnectTo(WireNetwork::GetConnector(wire->GetElement(), 1), nullptr); });
    // The lamp holds its wire: a start dragged 400 away returns to the connector. The same goes
    // for the start of the second wire, which is held by another wire and not by a lamp.
    network.Change([&] { wire->SetStartPoint({400, 0, 2800}); });
    network.Change([&] { second->SetStartPoint({3000, 400, 2800}); });
    ExpectVertices(*wire, {{0, 0, 2800}, {3000, 0, 2800}});
    ExpectVertices(*second, {{3000, 0, 2800}, {3000, 2000, 2800}});
    // At 600 the drag is taken as meant: the point stays where it was put and the connection is
    // given up. The limit lies between these two distances.
    network.Change([&] { wire->SetStartPoint({600, 0, 2800}); });
    ExpectVertices(*wire, {{600, 0, 2800}, {3000, 0, 2800}});
    EXPECT_FALSE(wire->FindPartner(0)) << "it was drawn off";
}

TEST(WireTest, MovesInItsPlanTogetherWithItsLamps)
{
    WireNetwork network;
    IElement* const first = network.AddLamp({0, 0, 2800});
    IElement* const second = network.AddLamp({2000, 1000, 2800});
    Wire* const wire = network.AddWire(first, {{2000, 0, 2800}}, second);
    Wire* const tail = network.AddWire(second, {{9000, 1000, 2800}}, nullptr);
    IElement* const element = wire->GetElement();
    // Lamps at both ends hold the wire. Moving it alone is refused, and so is moving it with the
    // first lamp only, since the second would stay behind.
    EXPECT_FALSE(network.Move({element}, {100, 0, 0}));
    EXPECT_FALSE(network.Move({element, first}, {100, 0, 0}));
    network.Change([&] {
        EXPECT_FALSE(element->GetTransformationComponent()->Rotate({}, Vector3d::UnitZ, 1));
        // One connected end is enough to forbid turning, although the other end of this wire is
        // free.
        EXPECT_FALSE(tail->GetElement()->GetTransformationComponent()->Rotate({}, Vector3d::UnitZ, 1));
        EXPECT_FALSE(element->GetTransformationComponent()->Transform(Matrix4d::MakeMirror({}, Vector3d::UnitX)));
    });
    // The start lands exactly where the bend was, which must not count as a segment without
    // length. The tail is not among the moved elements, so only its connected start follows and
    // its far end stays at x 9000.
    EXPECT_TRUE(network.Move({element, first, second}, {2000, 0, 0})) << "as far as its first segment is long";
    ExpectVertices(*wire, {{2000, 0, 2800}, {4000, 0, 2800}, {4000, 1000, 2800}});
    ExpectVertices(*tail, {{4000, 1000, 2800}, {9000, 1000, 2800}});

    Wire* const free = network.AddWire(nullptr, {{0, 5000, 0}, {1000, 5000, 0}}, nullptr);
    // The move succeeds, but its height of 800 is dropped: a wire moves within its plan, so y
    // changes to 5100 and z stays 0.
    EXPECT_TRUE(network.Move({free->GetElement()}, {0, 100, 800}));
    ExpectVertices(*free, {{0, 5100, 0}, {1000, 5100, 0}});
    network.Change([&] {
        IElementTransformationComponent& component = *free->GetElement()->GetTransformationComponent();
        // A tilted axis would lift the wire out of its plan and is refused. The axis pointing
        // straight down is accepted and turns clockwise as seen from above, which takes the end
        // from (1000, 5100) to (0, 4100).
        EXPECT_FALSE(component.Rotate({0, 5100, 0}, {0, 0.1, 1}, 1));
        EXPECT_TRUE(component.Rotate({0, 5100, 0}, -Vector3d::UnitZ, Constants::MATH_PI_2));
    });
    ExpectVertices(*free, {{0, 5100, 0}, {0, 4100, 0}});
}

TEST(WireTest, JoinedWiresTakeEachOtherAlong)
{
    WireNetwork network;
    IElement* const lamp = network.AddLamp({0, 0, 2800});
    Wire* const first = network.AddWire(lamp, {{1000, 0, 2800}}, nullptr);
    Wire* const second = network.AddWire(nullptr, {{1000, 0, 2800}, {1000, 2000, 2800}}, nullptr);
    network.Change([&] { second->ConnectTo(WireNetwork::GetConnector(first->GetElement(), 1), nullptr); });
    EXPECT_TRUE(network.Move({lamp, first->GetElement()}, {0, 300, 0}));
    ExpectVertices(*first, {{0, 300, 2800}, {1000, 300, 2800}});
    ExpectVertices(*second, {{1000, 300, 2800}, {1000, 2000, 2800}});
    // Unlike a lamp, a joined wire doesn't hold its partner back. The second wire may move alone,
    // and the end of the first stretches after it from x 1000 to 1100, while its start stays at
    // the lamp.
    EXPECT_TRUE(network.Move({second->GetElement()}, {100, 0, 0}));
    ExpectVertices(*first, {{0, 300, 2800}, {1100, 300, 2800}});
}

TEST(WireTest, RisersPassThePlansBetweenTheirStoreys)
{
    WireNetwork network;
    Wire* const riser = network.AddRiser(0, 2, {500, 500, 0});
    ASSERT_TRUE(riser);
    // The vertex at 3000 isn't given by the caller; it comes from the plan between start and end.
    // A riser between neighbouring storeys has none, and one that leads down lists its upper point
    // first.
    ExpectVertices(*riser, {{500, 500, 0}, {500, 500, 3000}, {500, 500, 6000}});
    ExpectVertices(*network.AddRiser(1, 0, {0, 0, 0}), {{0, 0, 3000}, {0, 0, 0}});
    ASSERT_EQ(std::as_const(*riser).GetConnectorManager()->GetConnectors().size(), 3u);
    Wire* const branch = network.AddWire(nullptr, {{500, 500, 3000}, {4000, 500, 3000}}, nullptr);
    IConnector* added = nullptr;
    network.Change([&] {
        branch->ConnectTo(WireNetwork::GetConnector(riser->GetElement(), 2), nullptr);
        // Besides the connectors at the plans, a riser takes further ones at any height along it.
        // They belong to the riser and move with it, as the check after the move shows.
        added = riser->AddCurveConnector({500, 500, 1000});
        EXPECT_FALSE(branch->AddCurveConnector({600, 500, 3000})) << "risers only";
    });
    EXPECT_TRUE(network.Move({riser->GetElement()}, {2000, 0, 0}));
    EXPECT_TRUE(IsNear(added->GetCoordinate().GetOrigin(), {2500, 500, 1000}));
    ExpectVertices(*branch, {{2500, 500, 3000}, {4000, 500, 3000}});
    // A wire that joins a riser is held by it, in contrast to two plain wires that are joined.
    EXPECT_FALSE(network.Move({branch->GetElement()}, {100, 0, 0})) << "not without the riser";
    network.Change([&] { EXPECT_FALSE(riser->GetElement()->GetTransformationComponent()->Rotate({}, Vector3d::UnitZ, 1)); });
}

TEST(WireTest, RisersStayUprightWithTheirBoards)
{
    WireNetwork network;
    IElement* const lower = network.AddBoard({0, 0, 1500});
    IElement* const upper = network.AddBoard({0, 0, 7500});
    Wire* const riser = network.AddRiser(0, 2, {0, 0, 0});
    Wire* const branch = network.AddWire(nullptr, {{0, 0, 3000}, {4000, 0, 3000}}, nullptr);
    network.Change([&] {
        // Only the upper end is held. When that board moves, the free lower end and the passed
        // vertex go along, so the riser stays upright.
        riser->ConnectTo(nullptr, WireNetwork::GetConnector(upper));
        branch->ConnectTo(WireNetwork::GetConnector(riser->GetElement(), 2), nullptr);
    });
    EXPECT_TRUE(network.Move({upper}, {300, 0, 0}));
    ExpectVertices(*riser, {{300, 0, 0}, {300, 0, 3000}, {300, 0, 7500}});
    EXPECT_TRUE(IsNear(branch->GetStartPoint(), {300, 0, 3000}));

    // The lower board is first brought under the riser, so that connecting it doesn't bend the
    // riser.
    EXPECT_TRUE(network.Move({lower}, {300, 0, 0}));
    network.Change([&] { riser->ConnectTo(WireNetwork::GetConnector(lower), nullptr); });
    // A dragged end goes back from 400 and comes off at 600, as tested above. Distances on both
    // sides of that limit show that moving the whole riser is refused in either case and doesn't
    // pull it off its boards.
    for (const double distance : {300, 600})
        EXPECT_FALSE(network.Move({riser->GetElement()}, {distance, 0, 0})) << "the boards hold it";
    EXPECT_FALSE(network.Move({riser->GetElement(), lower}, {600, 0, 0}));
    EXPECT_TRUE(network.Move({riser->GetElement(), lower, upper}, {600, 0, 0}));
    ExpectVertices(*riser, {{900, 0, 1500}, {900, 0, 3000}, {900, 0, 7500}});
    // With both ends held, a single board can make the riser lean. The passed vertex keeps to the
    // start, so the slant lies between 3000 and 7500, and the branch follows that vertex.
    EXPECT_TRUE(network.Move({lower}, {0, 800, 0}));
    ExpectVertices(*riser, {{900, 800, 1500}, {900, 800, 3000}, {900, 0, 7500}});
    EXPECT_TRUE(IsNear(branch->GetStartPoint(), {900, 800, 3000}));
    // Once the upper board has made the same move, the riser is upright again, with no trace left
    // of the slant.
    EXPECT_TRUE(network.Move({upper}, {0, 800, 0}));
    ExpectVertices(*riser, {{900, 800, 1500}, {900, 800, 3000}, {900, 800, 7500}});
}

TEST(WireTest, IsDrawnAnewWhenItsLookChanges)
{
    WireNetwork network;
    Wire* const wire = network.AddWire(nullptr, {{0, 0, 0}, {2000, 0, 0}}, nullptr);
    // The wire gives out its type as const, and the cast is needed to change it. The type is an
    // element of its own, so its change has to reach the wires that use it.
    auto* const type = const_cast<IWireType*>(ObjectCast<IWireType>(wire->GetMepCurveType()));
    const auto countCircles = [&] { return GetNodes<IGraphicsArc>(wire->GetGraphicsElementShape()).size(); };
    network.Change([&] { type->SetLightningProtectionGroundingType(tavo::LightningProtectionGroundingType::Grounding); });
    EXPECT_EQ(countCircles(), 1u);
    // The type changes while the wire is drawn as an arc. Back to straight, the wire must not
    // bring out its earlier drawing with the circle, so the count has to be 0.
    network.Change([&] { wire->SetWiringType(tavo::WiringType::Arc); });
    network.Change([&] { type->SetLightningProtectionGroundingType(tavo::LightningProtectionGroundingType::None); });
    network.Change([&] { wire->SetWiringType(tavo::WiringType::Straight); });
    EXPECT_EQ(countCircles(), 0u);
}

TEST(WireTest, RefusesPlansThatAreNone)
{
    WireNetwork network;
    Wire* const wire = network.AddWire(nullptr, {{0, 0, 0}, {1000, 0, 0}}, nullptr);
    Wire* const riser = network.AddRiser(0, 1, {0, 0, 0});
    network.Change([&] {
        // One id is made up and the other belongs to a wire type, so an id is not accepted merely
        // because an element bears it.
        for (const ElementId& id : {ElementId(987654), network.WireTypeId})
        {
            EXPECT_FALSE(wire->SetModelViewId(id));
            EXPECT_FALSE(riser->SetTargetModelViewId(id));
        }
        EXPECT_FALSE(wire->SetModelViewId({}));
    });
    EXPECT_EQ(wire->GetModelViewId(), network.Plans[0]->GetElementId());
    EXPECT_EQ(riser->GetTargetModelViewId(), network.Plans[1]->GetElementId());
}

TEST(WireTest, ARiserFollowsItsStoreys)
{
    WireNetwork network;
    Wire* const riser = network.AddRiser(0, 2, {500, 500, 0});
    Wire* const branch = network.AddWire(nullptr, {{500, 500, 3000}, {2000, 500, 3000}}, nullptr);
    network.Change([&] { branch->ConnectTo(WireNetwork::GetConnector(riser->GetElement(), 2), nullptr); });
    // Both levels change in one go and in opposite directions. Each vertex follows the level of
    // its own plan, to -100 and 3200, and the top keeps 6000, so shifting the riser as a whole
    // would be wrong.
    network.Change([&] {
        network.Levels[0]->SetElevation(-100);
        network.Levels[1]->SetElevation(3200);
    });
    ExpectVertices(*riser, {{500, 500, -100}, {500, 500, 3200}, {500, 500, 6000}});
    EXPECT_TRUE(IsNear(branch->GetStartPoint(), {500, 500, 3200}));
}

TEST(WireTest, RisersFollowTheirStoreysWhateverPlansComeAndGo)
{
    WireNetwork network;
    Wire* const riser = network.AddRiser(0, 2, {500, 500, 0});
    Wire* const branch = network.AddWire(nullptr, {{500, 500, 1000}, {2000, 500, 1000}}, nullptr);
    network.Change([&] { branch->ConnectTo(riser->AddCurveConnector({500, 500, 1000}), nullptr); });
    // The gallery at 4500 comes between two storeys the riser already spans. It must not get a
    // vertex there, so the lists below still have three.
    network.Change([&] {
        const ruk::ILevel* const gallery = ruk::ILevel::Create(network, L"Gallery", 4500);
        IModelView::Create(network, IModelView::PlanViewType, L"Gallery")->SetWorkPlaneId(IWorkPlane::Create(network, gallery->GetElementId())->GetElementId());
    });
    // Cleared here so that the check below sees just the warnings raised by moving the levels.
    DebugMessageMgr::GetDebugMessageMgr()->ClearDebugWarns();
    network.Change([&] {
        network.Levels[0]->SetElevation(-100);
        network.Levels[2]->SetElevation(6300);
    });
    EXPECT_TRUE(DebugMessageMgr::GetDebugMessageMgr()->GetDebugWarns().empty());
    ExpectVertices(*riser, {{500, 500, -100}, {500, 500, 3000}, {500, 500, 6300}});
    // The added connector keeps its distance of 1000 to the lowest floor: -100 + 1000 = 900.
    // Sharing out the new height between floors in proportion would give about 933.
    ExpectVertices(*branch, {{500, 500, 900}, {2000, 500, 900}});

    // Now the passed vertex has lost its plan and the top its level. When the lowest floor rises
    // by 200, the passed vertex rises with it from 3000 to 3200, while the top stays at 6300.
    network.Change([&] { network->DeleteElement(network.Plans[1]->GetElementId()); });
    network.Change([&] { network->DeleteElement(network.Levels[2]->GetElementId()); });
    network.Change([&] { network.Levels[0]->SetElevation(100); });
    ExpectVertices(*riser, {{500, 500, 100}, {500, 500, 3200}, {500, 500, 6300}});
    ExpectVertices(*branch, {{500, 500, 1100}, {2000, 500, 1100}});

    // The mirror plane lies halfway between 100 and 6300, so the ends swap heights and the middle
    // stays. Regenerating afterwards must keep this and not set the riser back to the order of its
    // storeys.
    network.Change([&] { riser->Transform(Matrix4d::MakeMirror({0, 0, 3200}, Vector3d::UnitZ)); });
    network.Change([&] { network->GetRegenerator()->RegenerateElement(riser->GetElementId()); });
    ExpectVertices(*riser, {{500, 500, 6300}, {500, 500, 3200}, {500, 500, 100}});
}

TEST(WireTest, CopiedRisersFitIntoStoreysOfAnotherHeight)
{
    WireNetwork network;
    const Wire* const riser = network.AddRiser(0, 1, {500, 500, 0});
    network.Change([&] { network.Levels[2]->SetElevation(6500); });
    std::map<ElementId, ElementId> copies;
    // The copy is shifted by 3000 and starts on the second storey. That one is 3500 high, so the
    // end is fitted to the level at 6500 and not left at 6000.
    network.Change([&] { copies = ICopyOperator::Get()->CopyElements(network, {riser->GetElementId()}, {}, {1000, 0, 3000}); });
    ExpectVertices(*TavoAndZundElementConverter::ToWire(network->GetElement(copies[riser->GetElementId()])), {{1500, 500, 3000}, {1500, 500, 6500}});
}

TEST(WireTest, CopiesBelongToThePlansOfTheirStorey)
{
    WireNetwork network;
    IElement* const lamp = network.AddLamp({0, 0, 2800});
    Wire* const wire = network.AddWire(lamp, {{1000, 0, 2800}}, nullptr);
    Wire* const riser = network.AddRiser(0, 1, {0, 500, 0});
    const size_t viewCount = IModelView::GetAllModelViews(network).size();
    std::map<ElementId, ElementId> copies;
    network.Change([&] {
        copies = ICopyOperator::Get()->CopyElements(network, {lamp->GetElementId(), wire->GetElementId(), riser->GetElementId()}, {}, {5000, 0, 3000});
    });
    ASSERT_EQ(copies.size(), 3u);
    const IWire* const copy = TavoAndZundElementConverter::ToWire(network->GetElement(copies[wire->GetElementId()]));
    ExpectVertices(*copy, {{5000, 0, 5800}, {6000, 0, 5800}});
    // Height decides the plan: the copy lies 3000 higher and belongs to the next storey, with the
    // plan and level that are already there. The count of views below shows that none was created
    // for it.
    EXPECT_EQ(copy->GetModelViewId(), network.Plans[1]->GetElementId());
    EXPECT_EQ(copy->GetBuildingStoreyId(), network.Levels[1]->GetElementId());
    // The connection is carried over within the copied set, so the new wire hangs on the new lamp
    // and not on the one it was copied from.
    EXPECT_EQ(WireNetwork::GetConnector(const_cast<IElement*>(copy->GetElement()))->GetConnectedElementId(), copies[lamp->GetElementId()]);
    const IWire* const copiedRiser = TavoAndZundElementConverter::ToWire(network->GetElement(copies[riser->GetElementId()]));
    EXPECT_EQ(copiedRiser->GetModelViewId(), network.Plans[1]->GetElementId());
    EXPECT_EQ(copiedRiser->GetTargetModelViewId(), network.Plans[2]->GetElementId());
    EXPECT_EQ(IModelView::GetAllModelViews(network).size(), viewCount);

    // The ids are taken beforehand, because the pointers must not be used once the elements are
    // deleted.
    const ElementId wireId = wire->GetElementId();
    const ElementId riserId = riser->GetElementId();
    // The riser starts in this plan and goes with it. Losing a plan it merely passes leaves a
    // riser in place, as the test of storeys that come and go shows.
    network.Change([&] { network->DeleteElement(network.Plans[0]->GetElementId()); });
    EXPECT_FALSE(network->GetElement(wireId)) << "goes with its plan";
    EXPECT_FALSE(network->GetElement(riserId));
}

TEST(WireTest, PanelHasThirteenParameters)
{
    WireNetwork network;
    IElement* const lamp = network.AddLamp({0, 0, 2800});
    Wire* const wire = network.AddWire(lamp, {{1000, 0, 2800}}, nullptr);
    IElementParameters& parameters = *wire->GetElement()->GetElementParameters();
    std::vector<int> ids;
    const IElementParametersCustomizer& customizer = *parameters.GetElementParametersCustomizer();
    customizer.ReportParameterDefinitions(&ids);
    ASSERT_EQ(ids.size(), 13u);
    EXPECT_EQ(std::ranges::count_if(ids, [&](int id) { return customizer.IsParameterModifiable(id); }), 8);

    // Does what the panel does: fetches a parameter, changes its value and hands it back. The
    // result tells whether the wire accepted it, so a refusal can be tested as well.
    const auto write = [&](const IParameterDefinition* definition, const auto& set) {
        const OwnerPtr<IParameter> value = parameters.GetParameterByUid(definition->GetUid());
        set(*value);
        bool isWritten = false;
        network.Change([&] { isWritten = parameters.SetParameter(value.get()); });
        return isWritten;
    };
    // The panel writes the wire number as an integer while the wire gives it as text, here 6
    // against 3+2.
    EXPECT_TRUE(write(GetParamDef_WireNumParameter(), [](IParameter& value) { value.SetValueAsInt(6); }));
    EXPECT_EQ(wire->GetWireNumber(), L"3+2");
    EXPECT_TRUE(write(GetParamDef_WireSpecsParameter(), [](IParameter& value) { value.SetValueAsString(L"4"); }));
    EXPECT_EQ(wire->GetWireSpec(), L"4");
    // This parameter is refused on writing, and the wire's circuit number stays as it was.
    EXPECT_FALSE(write(GetParamDef_CircuitNumberParameter(), [](IParameter& value) { value.SetValueAsString(L"W1"); }));
    EXPECT_EQ(wire->GetCircuitNumber(), L"");
}

TEST(WireTest, LiesInAConduitOfTheSmallestSizeOfTheFirstType)
{
    WireNetwork network;
    // Draws a new wire on each call, so each result reflects the conduit types and standards there
    // are at that moment. A missing size parameter gives 0 and fails the comparison without a
    // crash.
    const auto getConduit = [&] {
        const Wire* const wire = network.AddWire(nullptr, {{0, 0, 1000}, {2000, 0, 1000}}, nullptr);
        const OwnerPtr<IParameter> size = wire->GetElement()->GetElementParameters()->GetParameterByUid(GetParamDef_ConduitSpecListParameter()->GetUid());
        return std::pair(wire->GetConduitTypeName(), size ? size->GetValueAsDouble() : 0);
    };
    EXPECT_EQ(getConduit(), std::pair(std::wstring(), 16.0)) << "of the first standard";
    IConduitType* type = nullptr;
    network.Change([&] { type = IConduitType::Create({network, L"Steel conduit", {}, L"SC"}); });
    EXPECT_EQ(getConduit(), std::pair(std::wstring(L"Steel conduit"), 16.0));
    network.Change([&] {
        // The new standard has the same name as the conduit type and a single size. The type is
        // left without a standard name, so the match by its own name has to find 25 in place of
        // the 16 used before.
        IConduitSizeSettings::GetConduitSizeSettings(network)->AddOneConduitStandard({L"Steel conduit", {{.NominalDiameter = 25}}});
        type->SetStandardName({});
    });
    EXPECT_EQ(getConduit(), std::pair(std::wstring(L"Steel conduit"), 25.0)) << "of the standard that bears its name";
}

TEST(WireTest, OpensFromEarlierVersions)
{
    // Four stored texts in three versions make twelve loads. Wire numbers that are known come
    // through unchanged, and the others become 3, whichever version wrote them.
    for (const auto& [stored, expected] : std::map<std::wstring, std::wstring>{{L"4+1", L"4+1"}, {L"8", L"8"}, {L"9", L"3"}, {L"", L"3"}})
        for (const unsigned version : {1u, 2u, 3u})
        {
            NdbObjectMemoryModelGroupNode node;
            node.Class = Wire::GetClassId();
            node.Version = version;
            node.SetProperty(L"WireNumber", NdbValue(stored));
            // In this version alone the node also carries a conduit type name as text, which must
            // not disturb loading.
            if (version == 2)
                node.SetProperty(L"ConduitTypeName", NdbValue(std::wstring(L"SC")));
            const OwnerPtr<NdbObject> object = NdbUpgradeManager::GetInstance()->LoadObject(Wire::GetClassId(), version, node);
            ASSERT_TRUE(object);
            EXPECT_EQ(static_cast<const Wire&>(*object).GetWireNumber(), expected) << "version " << version;
        }
}

TEST(WireTest, ASavedDocumentOpensWithItsWires)
{
    WireNetwork network;
    const Wire* const drawn = network.AddWire(nullptr, {{0, 0, 1000}, {2000, 0, 1000}, {2000, 3000, 1000}}, nullptr);
    const ElementId riserId = network.AddRiser(0, 2, {500, 500, 0})->GetElementId();
    // Elements are found again by the ids they had before saving. The riser is checked by its
    // count of 3, so the vertex at the passed plan has to be there after opening too.
    const ProjectDocument opened(ProjectDocument::SaveAndOpen(network));
    ASSERT_TRUE(opened.operator IDocument*());
    ExpectVertices(*TavoAndZundElementConverter::ToWire(opened->GetElement(drawn->GetElementId())), drawn->GetVertices());
    EXPECT_EQ(TavoAndZundElementConverter::ToWire(opened->GetElement(riserId))->GetVertexCount(), 3);
}

TEST(WireTypeTest, OrdersItsSpecificationsByNumber)
{
    const ProjectDocument document;
    const IWireType* const type = IWireType::Create({document, L"Copper", 1, {L"NYM", L"4", L"1.5", L"Earth", L"2.5mm²", L"10"}, {}});
    // Sorted by the number a text begins with, so 10 comes after 4 and a unit behind the number
    // does no harm. Texts without a number go last in the order given: NYM stays before Earth.
    EXPECT_EQ(type->GetWireSpecs(), (std::vector<std::wstring>{L"1.5", L"2.5mm²", L"4", L"10", L"NYM", L"Earth"}));
    EXPECT_FALSE(IWireType::Create({}));
    EXPECT_FALSE(IWireType::Create({document, L"Copper 2", NAN, {}, {}}));
    // A multiplier that is not finite is refused on creation and on setting alike, and the value
    // set before remains.
    EXPECT_FALSE(const_cast<IWireType*>(type)->SetNeutralMultiplier(INFINITY));
    EXPECT_EQ(type->GetNeutralMultiplier(), 1);
}
