/*
 * Finds out on the graph whether changed fittings and the curves between them have room, and moves
 * neighbours aside where a fitting that stays takes another size. BringAside is the common step:
 * it records a move in the plan, shifts the vertices and edges that come along, and checks the
 * curves that result. MakeRoomBesideChangedFittings calls it from one fitting to the next, while
 * HaveFittingsRoom just checks lengths and taps. They share the graph and its plan, where false
 * means that the new order is given up and Refusal may name what is in its way.
 */
#include "TavoModel/NetworkUpdater/MepNetworkRoom.h"

#include <algorithm>

#include "TavoModel/NetworkUpdater/ExtraCurves.h"
#include "TavoModel/NetworkUpdater/MepNetworkFitting.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/Neighbours/FollowingMoves.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        using CurveEnds = std::map<const MepNetworkEdge*, std::array<Vector3d, 2>>; // at the fittings that are to come

        // Whether there is a curve of their run, after the move, wherever something is joined along one.
        bool HaveTapsAPlace(MepNetworkGraph& graph, const CurveEnds& curveEnds)
        {
            std::set<ElementId> changedIds;
            for (const auto& [edge, ends] : curveEnds)
                changedIds.insert(edge->GetCurveId());
            // Stops at the first tap without a place, which RefuseFor then puts into the Refusal.
            return std::ranges::all_of(graph.GetPlan().GetTapped(*graph.GetDocument(), std::move(changedIds)), [&](const IConnector* connector) {
                const Vector3d place = graph.GetConnectorOrigin(*connector);
                const MepNetworkEdge* const main = graph.GetPlan().FindNewMain(graph, *Converter::ToMepCurve(connector->GetOwnerElement()), place);
                const auto changed = curveEnds.find(main);
                // Where fittings have changed a curve's ends, the tap has to lie between the new
                // ones: on a curve from 0 to 1000 whose fitting takes the first 100, a tap at 50
                // has lost its place. Other curves were dealt with in FindNewMain.
                return (main && (changed == curveEnds.end() || TavoMathUtils::IsAlong(changed->second, place))) || graph.GetPlan().RefuseFor(*connector);
            });
        }

        // Works through a growing list of vertices. MakeBeside compares the connectors a fitting
        // will have with where its neighbours will be and pushes these by the difference;
        // neighbours that change size themselves join the list.
        class RoomBesideFittings
        {
        public:
            explicit RoomBesideFittings(MepNetworkGraph& graph) : m_Graph(graph), m_Plan(graph.GetPlan())
            {
                for (const MepNetworkEdge* const edge : m_Plan.RejoinedEdges)
                    for (const MepNetworkVertex* const vertex : {edge->GetStartVertex(), edge->GetEndVertex()})
                        AddChanged(*vertex);
            }

            bool Make()
            {
                // By index, because FindPlace may append to the vector and move its storage. The
                // loop comes to an end since AddChanged takes each vertex once.
                for (size_t i = 0; i < m_Changed.size(); ++i) // more are found on the way
                    if (!m_Changed[i]->NeedsNewFitting() && !MakeBeside(*m_Changed[i]))
                        return false;
                return true;
            }

        private:
            void AddChanged(const MepNetworkVertex& vertex)
            {
                if (std::ranges::find(m_Changed, &vertex) == m_Changed.end())
                    m_Changed.push_back(&vertex);
            }

            bool MakeBeside(const MepNetworkVertex& vertex)
            {
                const std::optional<MepNetworkFitting> fitting = GetNewFitting(m_Graph, vertex);
                // Nothing to push here; a missing fitting isn't refused at this point, but in
                // HaveFittingsRoom.
                if (!fitting || fitting->Connectors.empty())
                    return true;
                const IElement& present = *std::as_const(*m_Graph.GetDocument()).GetElement(vertex.GetOwnerId());
                // How far the fitting as a whole is moved, from its position in the document to
                // that in the graph.
                const Vector3d move = vertex.GetPosition() - present.GetElementPosition()->GetPointByIndex(0);
                const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(&present);
                // Present and future connectors are paired by index, so both lists have to be in
                // the same order.
                for (size_t i = 0; i < fitting->Connectors.size(); ++i)
                {
                    const IConnector* const partner = ConnectorUtils::GetPartner(connectors[i], Joined::InNetwork);
                    if (!partner || !ConnectorUtils::IsJoinedDirectly(*connectors[i]))
                        continue; // the others follow by themselves
                    // Looking at the last entry is enough to add the id once, as the connectors of
                    // one fitting are handled in a row.
                    if (m_Plan.ResizedIds.empty() || m_Plan.ResizedIds.back() != vertex.GetOwnerId())
                        m_Plan.ResizedIds.push_back(vertex.GetOwnerId());
                    // Where the neighbour will be before it is pushed: at its own new connector if
                    // it changes size too, otherwise where this connector is now, plus the move.
                    const Vector3d place = FindPlace(*partner).value_or(connectors[i]->GetCoordinate().GetOrigin() + move);
                    // With the present connector at 100, no move, and the new one at 130, the
                    // neighbour goes 30 outwards.
                    if (!Push(*partner->GetOwnerElement(), fitting->Connectors[i]->Point - place, present))
                        return false;
                }
                return true;
            }

            // Of a connector whose own fitting takes another size, too.
            std::optional<Vector3d> FindPlace(const IConnector& connector)
            {
                const MepNetworkVertex* const vertex = m_Graph.GetVertex(connector.GetOwnerElement()->GetElementId());
                const std::optional<MepNetworkFitting> fitting = vertex ? GetNewFitting(m_Graph, *vertex) : std::nullopt;
                if (!fitting || fitting->Connectors.empty())
                    return std::nullopt;
                // The neighbour's other connectors shift as well, so it has to have its turn in
                // Make.
                AddChanged(*vertex);
                // The connector's id serves as the index, which needs ids that count up from 0 in
                // the order of the fitting's connectors.
                return fitting->Connectors[static_cast<size_t>(connector.GetConnectorId())]->Point;
            }

            bool Push(const IElement& element, const Vector3d& aside, const IElement& fitting)
            {
                if (aside.IsZero(TavoConstants::TavoLengthTolerance))
                    return true;
                m_Graph.TakeIn(element);
                // An element that was pushed before can't be pushed again: the insertion fails,
                // BringAside isn't called, and Make gives up. Shifts below the tolerance don't
                // count, as they have returned above.
                return m_Pushed.insert(&element).second && BringAside(m_Graph, element, aside, m_Plan.RejoinedEdges, &fitting);
            }

            MepNetworkGraph& m_Graph;
            MepNetworkPlan& m_Plan;
            std::vector<const MepNetworkVertex*> m_Changed;
            std::set<const IElement*> m_Pushed; // each once
        };
    } // namespace

    bool HasRoom(const MepNetworkEdge& edge, const Vector3d& direction)
    {
        // The angle catches a curve whose ends have passed each other: from 0 to 300 with its
        // start pushed to 500, it is still 200 long but points the other way.
        return Vector3dUtils::GetAngle(edge.GetDirection(), direction) <= TavoConstants::TavoAngleRadianTolerance &&
               TavoMepCurveUtils::HasAllowedLength(edge.GetLength());
    }

    bool BringAside(MepNetworkGraph& graph, const IElement& element, const Vector3d& aside, const std::vector<MepNetworkEdge*>& heldCurves,
                    const IElement* heldFitting)
    {
        std::set<const IElement*> held;
        for (const MepNetworkEdge* const edge : heldCurves)
            held.insert(std::as_const(*graph.GetDocument()).GetElement(edge->GetCurveId()));
        if (heldFitting)
            held.insert(heldFitting);
        MepNetworkPlan::Aside& entry = graph.GetPlan().Asides.emplace_back(MepNetworkPlan::Aside{element.GetElementId(), aside, {}});
        // Has to come before the next statement, which moves the set away. Rebuild later needs the
        // ids to hold the same elements.
        for (const IElement* const other : held)
            entry.HeldIds.push_back(other->GetElementId());
        const FollowingMoves following({{&element, aside}}, std::move(held));
        // Every curve that comes along is taken in before the first edge is looked up below.
        for (const FollowingMoves::CurveMove& move : following.GetCurves())
            graph.TakeIn(*move.Curve->GetOwnerElement());
        struct Line
        {
            MepNetworkEdge* Edge;
            std::array<Vector3d, 2> Ends;
            Vector3d Direction;
        };
        std::vector<Line> lines;
        // The ends are worked out before a vertex moves, because the points of an edge depend on
        // its vertices. Just the difference between the curve's new and present ends is added, as
        // the graph may already be ahead of the document: an edge starting at 20, on a curve that
        // goes from 0 to 30, gets 50.
        for (const FollowingMoves::CurveMove& move : following.GetCurves())
            if (MepNetworkEdge* const edge = graph.GetEdge(move.Curve->GetElementId()))
                lines.push_back(
                    {edge,
                     {edge->GetStartPoint() + move.Ends[0] - move.Curve->GetStartPoint(), edge->GetEndPoint() + move.Ends[1] - move.Curve->GetEndPoint()},
                     edge->GetDirection()});
            else if (!move.IsSound())
            {
                // A curve outside the graph has no edge to check later, so it is judged at once
                // and named by its own id.
                graph.GetPlan().Refusal.ElementIds.insert(move.Curve->GetElementId());
                return false;
            }
        for (const auto& [instance, move] : following.GetInstances())
            if (MepNetworkVertex* const moved = graph.GetVertex(instance->GetElementId()))
                moved->SetPosition(moved->GetPosition() + move);
            else
            {
                const Vector3d former = graph.GetImaginaryMoves().GetMove(instance);
                // The first time, the entry starts with the move that the graph already has for
                // the instance; later, the recorded sum is kept. Two pushes of 10 after a former
                // move of 5 give 25, with the 5 counted once.
                Vector3d& whole = graph.GetPlan().OtherMoves.try_emplace(instance->GetElementId(), former).first->second;
                whole = whole + move;
            }
        for (const auto& [edge, ends, direction] : lines)
        {
            // Offsets count from the vertex, so they are set after the vertices have moved: with a
            // vertex brought to 130 and an end meant for 180, the offset is 50.
            edge->SetStartOffset(ends[0] - edge->GetStartVertex()->GetPosition());
            edge->SetEndOffset(ends[1] - edge->GetEndVertex()->GetPosition());
        }
        // Compares with the direction from before the move, which is why Line stores it.
        return std::ranges::all_of(lines, [&](const Line& line) { return HasRoom(*line.Edge, line.Direction) || graph.GetPlan().RefuseAt(*line.Edge); });
    }

    bool MakeRoomBesideChangedFittings(MepNetworkGraph& graph)
    {
        return RoomBesideFittings(graph).Make();
    }

    bool HaveFittingsRoom(MepNetworkGraph& graph)
    {
        const std::vector<MepNetworkEdge*>& rejoined = graph.GetPlan().RejoinedEdges;
        if (rejoined.empty())
            return true;
        std::set<const MepNetworkVertex*> changed;
        for (const MepNetworkEdge* const edge : rejoined)
            changed.insert({edge->GetStartVertex(), edge->GetEndVertex()});
        // Tap fittings are checked wherever they are in the graph, also away from the rejoined
        // curves.
        for (const auto& vertex : graph.GetVertexs())
            if (vertex->IsFitting() && FittingPartTypeUtils::IsTapFitting(Converter::ToMepFitting(graph.GetDocument()->GetElement(vertex->GetOwnerId()))))
                changed.insert(vertex.get());
        CurveEnds curveEnds;
        for (const MepNetworkVertex* const vertex : changed)
        {
            // An answer from the factory settles the vertex: empty lines mean refusal, others
            // acceptance, without new curve ends. No answer leads on to a single fitting.
            if (const auto lines = AskConnectFactory(*graph.GetDocument(), *vertex))
            {
                if (lines->empty())
                    return graph.GetPlan().RefuseAt(*vertex);
                continue;
            }
            const std::optional<MepNetworkFitting> fitting = GetNewFitting(graph, *vertex);
            if (!fitting)
            {
                graph.GetPlan().Refusal.Text = RefusalReason::NoFitting;
                return graph.GetPlan().RefuseAt(*vertex);
            }
            // A curve may get an end from a fitting on either side. The entry starts with the
            // edge's own points, and the comparison picks the one to replace: 0 for the start, 1
            // for the end.
            for (const auto& [edge, end] : fitting->CurveEnds)
                curveEnds.try_emplace(edge, std::array{edge->GetStartPoint(), edge->GetEndPoint()}).first->second[edge->GetEndVertex() == vertex] = end;
        }
        const auto hasRoom = [&](const auto& curve) {
            const auto& [edge, ends] = curve;
            // Measured along the edge's direction, so overlapping fittings give a negative length:
            // on a curve of 300 with 200 taken at each side, the ends are at 200 and 100, which
            // makes -100 and not 100.
            return TavoMepCurveUtils::HasAllowedLength((ends[1] - ends[0]).Dot(edge->GetDirection())) || graph.GetPlan().RefuseAt(*edge);
        };
        // Taps are looked at once all curves are long enough, so a refusal for lack of length
        // isn't overwritten by one for a tap.
        return std::ranges::all_of(curveEnds, hasRoom) && HaveTapsAPlace(graph, curveEnds);
    }
} // namespace tavo
