/*
 * Joined curves, fittings and devices are turned into a graph of edges and vertices, and the graph
 * is then asked about ends, straight runs and crossings. Most tests place elements in a document,
 * join them, start the graph from one element with Init and look up what it found by element id.
 * The elements have to be placed and joined before Init, which reads them from the document. Other
 * tests build vertices and edges by hand, or take an edge out and split it. The last one needs no
 * graph and only compares sections.
 */
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"

#include <gtest/gtest.h>

#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallNetwork.h"
#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModel/Connector/InstanceConnector.h"
#include "TavoModel/NetworkUpdater/StraightRun.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/IWireType.h"
#include "TavoModelInterface/NetworkUtils.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using Categories = TavoCategoryUniIdentities;

namespace
{
    // The directions point outwards from a fitting or device, towards what is joined there. South
    // is written as -North.
    constexpr Vector3d East(1, 0, 0), West(-1, 0, 0), North(0, 1, 0);

    class Network : public testing::Test
    {
    protected:
        ElementId AddCurve(const Vector3d& start, const Vector3d& end) { return m_Network.AddCurve(start, end)->GetElementId(); }
        ElementId AddFitting(FittingPartType type, const Vector3d& point, const std::vector<Vector3d>& directions)
        {
            return m_Network.AddFitting(type, point, directions)->GetElementId();
        }
        const IElement* Get(const ElementId& id) const { return m_Document->GetElement(id); }

        // The document has to be declared first. The network and the graph are built from it, and
        // members are made in the order of their declaration and destroyed in reverse.
        ProjectDocument m_Document;
        sample::SmallNetwork m_Network{m_Document};
        MepNetworkGraph m_Graph{m_Document};
    };
} // namespace

TEST_F(Network, CurvesEndAtFittingsDevicesAndFreeEnds)
{
    // Curves stop 50 short of the point of a fitting, where its connectors lie. The transition at
    // 950 and the elbow at 1050 therefore touch at 1000, with no curve between them.
    const ElementId first = AddCurve({-1000, 0, 0}, {-50, 0, 0});
    const ElementId between = AddFitting(FittingPartType::Transition, {0, 0, 0}, {West, East}); // of two curves
    const ElementId second = AddCurve({50, 0, 0}, {900, 0, 0});
    const ElementId before = AddFitting(FittingPartType::Transition, {950, 0, 0}, {West, East}); // of the elbow
    const ElementId elbow = AddFitting(FittingPartType::Elbow, {1050, 0, 0}, {West, North});
    const ElementId third = AddCurve({1050, 50, 0}, {1050, 1000, 0});
    const ElementId last = AddFitting(FittingPartType::Transition, {1050, 1050, 0}, {-North, North}); // nothing behind it
    m_Network.Join();
    // The search starts at the third curve and has to find its way back through the elbow to the
    // first.
    ASSERT_TRUE(m_Graph.Init(Get(third)));

    ASSERT_EQ(m_Graph.GetEdges().size(), 3u);
    // The four are the free end of the first curve, the transition between two curves, the elbow
    // and the last transition. The one before the elbow has no vertex of its own and is counted
    // among the elbow's instances.
    ASSERT_EQ(m_Graph.GetVertexs().size(), 4u);
    // No fitting stands at a free end, so its vertex is found under the id of the curve itself.
    EXPECT_TRUE(m_Graph.GetVertex(first)->IsCurveEnd());
    EXPECT_TRUE(IsNear(m_Graph.GetVertex(first)->GetPosition(), Vector3d(-1000, 0, 0)));
    EXPECT_TRUE(m_Graph.GetVertex(between)->IsTransition());
    EXPECT_FALSE(m_Graph.GetVertex(before));
    EXPECT_TRUE(m_Graph.GetVertex(last)->IsTransition());
    EXPECT_EQ(m_Graph.GetEdge(first)->GetEndVertex(), m_Graph.GetVertex(between));
    EXPECT_EQ(m_Graph.GetEdge(second)->GetStartVertex(), m_Graph.GetVertex(between));
    EXPECT_EQ(m_Graph.GetEdge(second)->GetEndVertex(), m_Graph.GetVertex(elbow));
    EXPECT_EQ(m_Graph.GetVertex(elbow)->GetRelatedMepInstanceIds(), (std::vector{elbow, before}));
    EXPECT_FALSE(m_Graph.HasReversedMepCurve());

    m_Graph.Clear();
    EXPECT_FALSE(m_Graph.GetVertex(elbow));
    EXPECT_FALSE(m_Graph.GetEdge(second));
}

TEST_F(Network, AStraightRunThatLeadsBackEndsThere)
{
    // Both edges lie between the same two vertices, one leading there and one leading back, so
    // following the run returns to where it began.
    MepNetworkVertex* const west = m_Graph.AddVertex(MepNetworkVertexType::CurveEnd, {0, 0, 0}, {});
    MepNetworkVertex* const east = m_Graph.AddVertex(MepNetworkVertexType::CurveEnd, {1000, 0, 0}, {});
    m_Graph.AddEdge(west, east, {}, AddCurve({0, 0, 0}, {1000, 0, 0}), true);
    m_Graph.AddEdge(east, west, {}, AddCurve({1000, 0, 0}, {2000, 0, 0}), false); // joined to the first one's start, as only a damaged document has it
    // Each edge is taken once and the walk ends back at its first vertex. Without that end it
    // would go round for ever. Two edges still give three stops, as in a run that doesn't lead
    // back.
    const std::vector<StraightRun> runs = GetCrossedRuns(m_Graph);
    ASSERT_EQ(runs.size(), 1u);
    EXPECT_EQ(runs[0].Edges.size(), 2u);
    EXPECT_EQ(runs[0].Stops.size(), 3u);
}

TEST_F(Network, WiresLeadToNoFurtherPipes)
{
    const ElementId pipe = AddCurve({0, 0, 0}, {950, 0, 0});
    IElement* const pump = m_Network.AddDevice(Categories::BICU_PLUMBING_PUMP, {1000, 0, 0}, {West});
    // The cast is unchecked, so the pump's manager has to be a ConnectorManager.
    auto& connectors = static_cast<ConnectorManager&>(*ConnectorUtils::GetConnectorManager(pump));
    connectors.AddConnector(std::make_unique<InstanceConnector>(Coordinate3d(), nullptr, ConnectorDomain::Electrical));
    m_Network.Join();
    WireInput input;
    input.Document = m_Document;
    input.TypeId = IWireType::Create({m_Document, L"Copper", 1, {}, {}})->GetElementId();
    input.ViewId = IModelView::Create(m_Document, IModelView::PlanViewType)->GetElementId();
    // The pump came with one connector, the one to the west, so the electrical one added after it
    // has the id 1.
    input.StartConnector = connectors.GetConnectorById(1);
    input.VertexPoints = {{3000, 0, 0}};
    ASSERT_TRUE(IWire::Create(input));

    EXPECT_TRUE(m_Graph.Init(Get(pipe)));
    // The wire starts at the same pump but must not become a second edge.
    EXPECT_EQ(m_Graph.GetEdges().size(), 1u);
    EXPECT_TRUE(m_Graph.GetVertex(pump->GetElementId())->IsDevice());
}

TEST_F(Network, OneCurveWithoutAPlaceKeepsNoOtherOut)
{
    const ElementId first = AddCurve({0, 0, 0}, {1000, 0, 0});
    const ElementId second = AddCurve({1000, 0, 0}, {1950, 0, 0}); // joined to the first with nothing between
    const ElementId elbow = AddFitting(FittingPartType::Elbow, {2000, 0, 0}, {West, North});
    const ElementId third = AddCurve({2000, 50, 0}, {2000, 1000, 0});
    m_Network.Join();
    // Init reports the failure and still goes on: the third curve lies behind the one that was
    // left out and has its edge all the same. A false result therefore doesn't mean an empty
    // graph.
    EXPECT_FALSE(m_Graph.Init(Get(first)));
    EXPECT_FALSE(m_Graph.GetEdge(second));
    ASSERT_TRUE(m_Graph.GetEdge(third));
    EXPECT_EQ(m_Graph.GetEdge(third)->GetStartVertex(), m_Graph.GetVertex(elbow));
}

TEST_F(Network, RemovedEdgesComeBackBetweenTheSameVertices)
{
    const ElementId curve = AddCurve({0, 0, 0}, {1000, 0, 0});
    ASSERT_TRUE(m_Graph.Init(Get(curve)));
    MepNetworkEdge* const edge = m_Graph.GetEdge(curve);
    MepNetworkVertex* const start = edge->GetStartVertex();
    MepNetworkVertex* const end = edge->GetEndVertex();
    ASSERT_NE(start, end);

    // Removing takes the edge from its vertices and from the usual lookup but doesn't destroy it,
    // so the pointer stays good for the checks below.
    ASSERT_TRUE(m_Graph.RemoveEdge(edge));
    EXPECT_FALSE(m_Graph.GetEdge(curve));
    EXPECT_EQ(m_Graph.GetEdgeIncludeDeleted(curve), edge);
    EXPECT_TRUE(start->GetEdges().empty());
    // Direction counts: from end to start is another edge, and a new one is made. Only the same
    // start and end bring the old one back. It keeps its curve, as it is found under that id again
    // although none was given.
    EXPECT_NE(m_Graph.AddEdge(end, start, {}, {}, false), edge);
    EXPECT_EQ(m_Graph.AddEdge(start, end, {}, {}, false), edge);
    EXPECT_EQ(m_Graph.GetEdge(curve), edge);

    // The id belongs to no element. The graph needs none to split an edge.
    MepNetworkVertex* const middle = m_Graph.AddVertex(MepNetworkVertexType::Fitting, {400, 0, 0}, ElementId(77));
    // The edge keeps the part from its start to the new vertex, here 400 of 1000. The other 600
    // come back as a new edge that belongs to the caller.
    const OwnerPtr<MepNetworkEdge> rest = edge->SplitAt(middle);
    ASSERT_TRUE(rest);
    EXPECT_EQ(edge->GetLength(), 400);
    EXPECT_EQ(rest->GetLength(), 600);
    EXPECT_TRUE(middle->HasInvalidEdge());
    EXPECT_EQ(end->IndexOf(edge), -1);
    // The rest takes the edge's place at the end vertex. Index 0 there belongs to the edge that
    // was added the other way round.
    EXPECT_EQ(end->IndexOf(rest.get()), 1);
    EXPECT_FALSE(edge->SplitAt(start));
}

// A straight run from -3000 to 4000 with a tee at 0 and something at 2000, which is moved along it.
TEST_F(Network, NotEverythingMayBePushedThroughTheNetwork)
{
    const auto valve = Categories::BICU_PLUMBING_PIPE_VALVE;
    // An empty reason means that the move is allowed. The others are compared word for word with
    // the text of the refusal.
    struct Case
    {
        const char* Name;
        FittingPartType Part; // of a fitting at 2000; a device when it is not set
        UniIdentity Device;
        bool HasBranch;
        double Move;
        std::wstring Reason;
    };
    // The moves count from 2000. With -1800 the device stops at 200, short of the tee, which
    // reaches from -50 to 50. With -2060 it stands at -60 and covers part of the tee, with -2500
    // it is clear of it at -500. With -5500 it comes to -3500, beyond the end of the run at -3000.
    const Case cases[] = {
        {"no further than the tee", FittingPartType::NotSet, Categories::BICU_PLUMBING_PUMP, true, -1800, L""},
        {"a valve behind the tee", FittingPartType::NotSet, valve, true, -2500, L""},
        {"a valve into the tee", FittingPartType::NotSet, valve, true, -2060, L"存在重合的管件"},
        {"a valve past the end of the run", FittingPartType::NotSet, valve, true, -5500, L"跨设备"},
        {"some other device", FittingPartType::NotSet, Categories::BICU_PLUMBING_PUMP, true, -2500, L"跨设备"},
        {"a trap", FittingPartType::Trap, {}, true, -2500, L"跨P、S弯"},
        {"a valve past a tee with an open branch", FittingPartType::NotSet, valve, false, -2500, L"跨不完全连接的管件"},
    };
    double height = 0;
    for (const Case& c : cases)
    {
        SCOPED_TRACE(c.Name);
        // All cases share one document, so each is built 1000 higher than the one before and
        // touches none of the others.
        const Vector3d up(0, 0, height += 1000);
        sample::SmallNetwork network(m_Document);
        network.AddCurve(up + Vector3d(-3000, 0, 0), up + Vector3d(-50, 0, 0));
        network.AddFitting(FittingPartType::Tee, up, {West, East, North});
        network.AddCurve(up + Vector3d(50, 0, 0), up + Vector3d(1950, 0, 0));
        const Vector3d place = up + Vector3d(2000, 0, 0);
        const IElement* const moved =
            c.Part == FittingPartType::NotSet ? network.AddDevice(c.Device, place, {West, East}) : network.AddFitting(c.Part, place, {West, East});
        network.AddCurve(up + Vector3d(2050, 0, 0), up + Vector3d(4000, 0, 0));
        if (c.HasBranch)
            network.AddCurve(up + Vector3d(0, 50, 0), up + Vector3d(0, 1000, 0));
        network.Join();

        // The moves are only collected here. The elements stay where they are, and just the graphs
        // treat them as moved.
        const ConnectorMoves moves = NetworkUtils::CollectConnectorMoves({moved}, {c.Move, 0, 0});
        MepNetworkGraph before(m_Document); // moved while it stands, as while dragging
        ASSERT_TRUE(before.Init(moved));
        before.SetImaginaryConnectorMovesAndUpdate(moves);
        // Here the moves are known before the graph is built. Both ways have to give the same
        // answers.
        MepNetworkGraph after(m_Document);
        after.SetImaginaryConnectorMoves(moves);
        ASSERT_TRUE(after.Init(moved));
        // The curve between the tee and the moved element runs from 50 to 1950. Moved by -2500 it
        // would end at -550, before its start, and so be reversed. Moved by -1800 it ends at 150
        // and still runs forward. The second condition is for the valve behind the tee, which is
        // reversed though allowed.
        EXPECT_EQ(after.HasReversedMepCurve(), !c.Reason.empty() || c.Move < -2000);
        for (const MepNetworkGraph* const graph : {&before, &after})
        {
            const std::optional<RefusalReason> refusal = graph->FindIllegalCrossing();
            EXPECT_EQ(refusal ? refusal->Text : L"", c.Reason);
            EXPECT_TRUE(IsNear(graph->GetVertex(moved->GetElementId())->GetPosition(), place + Vector3d(c.Move, 0, 0)));
        }
    }
}

TEST(MepNetworkSectionData, AreOrderedByShapeThenBySize)
{
    // Each entry has to come before all that follow it: none, then round ones by diameter, then
    // those with two sides. That is why 50 by 100 comes after a diameter of 100. The widths of the
    // last two differ by 1e-9 only, and their heights, 50 and 60, lead to the same order.
    const MepNetworkSectionData sorted[] = {{}, MepNetworkSectionData(80), MepNetworkSectionData(100), {50, 100}, {100, 50}, {100 + 1e-9, 60}};
    for (size_t i = 0; i < std::size(sorted); ++i)
        for (size_t j = 0; j < std::size(sorted); ++j)
        {
            // Every pair is tried both ways round and each entry against itself, so the order must
            // never hold in both directions nor between equals. Sorting needs that.
            EXPECT_EQ(sorted[i] < sorted[j], i < j) << i << " " << j;
            EXPECT_EQ(sorted[i] == sorted[j], i == j && i > 0) << i << " " << j; // without a section nothing is equal
        }
}
