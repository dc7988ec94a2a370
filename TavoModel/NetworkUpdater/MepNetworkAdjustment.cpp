// How what comes past its neighbours is put in order: the vertices of a straight run as they lie, and between them the curves that the run had.
#include <algorithm>

#include "TavoModel/MepElement/DebugModes.h"
#include "TavoModel/NetworkUpdater/MepNetworkFitting.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModel/NetworkUpdater/MepNetworkRoom.h"
#include "TavoModel/NetworkUpdater/StraightRun.h"
#include "TavoModel/NetworkUpdater/VertexJoints.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // Whether the curves there, the run first, lie as those of an elbow, a tee, or a cross with a branch on either side.
        bool CanBeJoined(const MepNetworkVertex& vertex)
        {
            // Relies on the order of the edges, the two of the run first and then the branches,
            // which PutEdgesInOrder has to establish beforehand.
            const std::vector<MepNetworkEdge*>& edges = vertex.GetEdges();
            // Two curves must not be opposite, as an elbow needs a bend; with three or four the
            // first two must be, as they form the run. Fewer than two leave nothing to join.
            if (edges.size() < 2 || AreOpposite(edges[0]->GetWayOut(vertex), edges[1]->GetWayOut(vertex)) != (edges.size() > 2))
                return false;
            const Vector3d run = edges[0]->GetWayOut(vertex);
            // The cross product drops the part of a branch that lies along the run, so slanting
            // branches are judged as well. With the run along x and branches along +y and -y, the
            // products point to +z and -z, and their dot product is negative: they lie on opposite
            // sides.
            return edges.size() != 4 || run.Cross(edges[2]->GetWayOut(vertex)).Dot(run.Cross(edges[3]->GetWayOut(vertex))) < 0;
        }

        // Changes the edge alone. The vertex keeps its own list of edges, which the caller has to
        // bring into line. The offset leads from the position of the vertex to the end of the
        // curve.
        void PutEnd(MepNetworkEdge& edge, bool isStart, MepNetworkVertex* vertex, const Vector3d& offset)
        {
            if (isStart)
            {
                edge.SetStartVertex(vertex);
                edge.SetStartOffset(offset);
            }
            else
            {
                edge.SetEndVertex(vertex);
                edge.SetEndOffset(offset);
            }
        }

        // False when more than curves has to be joined.
        bool MakeAnew(MepNetworkGraph& graph, MepNetworkVertex& vertex)
        {
            const IDocument& document = *graph.GetDocument();
            // The kind of the former fitting decides: elbows, tees and crosses can be made anew
            // from their curves, while other instances can't be replaced that way.
            const IMepFitting* const former = Converter::ToMepFitting(document.GetElement(vertex.GetOwnerId()));
            if (!FittingPartTypeUtils::IsElbowFitting(former) && !FittingPartTypeUtils::IsTeeOrCrossFitting(former))
                return false;
            const std::vector<ElementId>& ids = vertex.GetRelatedMepInstanceIds();
            // Besides the main fitting, only transitions may go. The check comes before the first
            // change, so a refusal leaves the vertex and the plan as they were.
            for (const ElementId& id : ids)
                if (id != vertex.GetOwnerId() && !FittingPartTypeUtils::IsTransitionFitting(Converter::ToMepFitting(document.GetElement(id))))
                    return false;
            vertex.SetNeedsNewFitting(true);
            std::vector<ElementId>& deletedIds = graph.GetPlan().DeletedIds;
            // The transitions around the fitting are deleted with it.
            deletedIds.insert(deletedIds.end(), ids.begin(), ids.end());
            return true;
        }

        // Works on one straight run and changes the graph as it goes. Stops and pieces are held in
        // two lists, where piece i lies between stops i and i + 1, so there is one stop more than
        // there are pieces; each step has to keep this. Sort changes the order of the stops but
        // leaves the pieces in their slots, and the later steps join the two lists again. Nothing
        // is undone on failure.
        class StraightRunOrder
        {
        public:
            StraightRunOrder(MepNetworkGraph& graph, const StraightRun& run) : m_Graph(graph), m_Document(*graph.GetDocument()), m_Run(run)
            {
                for (size_t i = 0; i < run.Stops.size(); ++i)
                {
                    const StraightRun::Stop& stop = run.Stops[i];
                    // The middle of the extent serves as the place. The former side is noted now,
                    // because after sorting the index no longer tells it.
                    m_Stops.push_back({stop.Vertices, stop.Extent.Middle(), GetWayAlong(stop), i == 0 ? -1 : i + 1 == run.Stops.size() ? 1 : 0});
                    // A piece that doesn't start at the vertex behind its stop runs against the
                    // run. The point on the axis is kept since the ends of the edge are going to
                    // change.
                    if (i < run.Edges.size())
                        m_Pieces.push_back({run.Edges[i], run.Edges[i]->GetStartVertex() != stop.Vertices[1], run.Edges[i]->GetStartPoint()});
                }
            }

            bool PutInOrder()
            {
                const auto isBareJoint = [](const StraightRun::Stop& stop) { return !stop.Vertices[0]->GetOwnerId().IsValid(); };
                // A crossed joint without a fitting ends the attempt before anything has been
                // altered.
                if (std::ranges::any_of(m_Run.Stops, [&](const StraightRun::Stop& stop) { return stop.IsCrossed && isBareJoint(stop); }))
                    return false;
                // The order matters: losses can be told only from the sorted stops, and pieces can
                // be joined only once it is settled which stops and pieces remain.
                Sort();
                RemoveLosses();
                // A curve needs a stop at either end.
                if (m_Stops.size() < 2)
                    return Warn(L"至少有两个顶点");
                // The && stops at the first step that fails. Room is asked for last, when the ends
                // are joined and the fittings to be made anew are marked.
                return JoinPieces() && SuitChangedEnds() && Rejoin();
            }

        private:
            struct Stop
            {
                std::array<MepNetworkVertex*, 2> Vertices; // at the curve before it, and at that behind it
                double Place;                              // along the run
                double Way;                                // that it has gone along it
                int FormerSide;                            // -1 at the beginning of the run, 1 at its end
            };
            struct Piece
            {
                MepNetworkEdge* Edge;
                bool IsAgainst; // it runs against the run
                Vector3d PointOnAxis;
            };

            // Along the run, from where the stop is in the document to where it comes to lie.
            double GetWayAlong(const StraightRun::Stop& stop) const
            {
                double way = 0;
                // Keeps the longest way with its sign: of -30 and 20 along the run it retains -30.
                const auto examine = [&](const Vector3d& move) {
                    if (std::abs(move.Dot(m_Run.Direction)) > std::abs(way))
                        way = move.Dot(m_Run.Direction);
                };
                for (const MepNetworkEdge* const edge : m_Run.Edges)
                    for (const MepNetworkVertex* const vertex : stop.Vertices)
                    {
                        // Only curves that touch the stop can tell how far it went; those that the
                        // document doesn't have as curves are passed over.
                        const IMepCurve* const curve = edge->HasVertex(vertex) ? Converter::ToMepCurve(m_Document.GetElement(edge->GetCurveId())) : nullptr;
                        if (!curve)
                            continue;
                        const Vector3d startMove = edge->GetStartPoint() - curve->GetStartPoint();
                        const Vector3d endMove = edge->GetEndPoint() - curve->GetEndPoint();
                        examine(edge->GetStartVertex() == vertex ? startMove : endMove);
                        // If either end differs from the document, the curve still has its former
                        // place there and the difference has told the way.
                        if (!startMove.IsZero(Constants::DOUBLE_EPS) || !endMove.IsZero(Constants::DOUBLE_EPS))
                            continue;
                        // A curve that has been moved is there already: what it is joined to tells how far it went.
                        const MepNetworkVertex& joined = vertex->IsCurveEnd() ? *edge->GetOtherVertex(vertex) : *vertex;
                        const IElement* const element = joined.IsMepInstance() ? m_Document.GetElement(joined.GetOwnerId()) : nullptr;
                        // The instance's first position point in the document is the counterpart
                        // of the vertex position.
                        if (element)
                            examine(joined.GetPosition() - element->GetElementPosition()->GetPointByIndex(0));
                    }
                return way;
            }

            // The vertices change places one by one. Of the three curves around them the outer two stay; that in the middle becomes as the one
            // into which the vertex has come. A transition has its different sizes on both sides, whichever of the two was moved. What was put
            // exactly on a free end has passed it.
            void Sort()
            {
                // The point on the axis goes along with the curve's properties, as JoinPiece later
                // aligns the vertex with it.
                const auto takeOver = [](Piece& piece, const Piece& model) {
                    piece.Edge->TakeOver(*model.Edge);
                    piece.PointOnAxis = model.PointOnAxis;
                };
                // An insertion sort, so that stops change places with direct neighbours alone and
                // the curve between them can be settled at each exchange. The tolerance makes
                // stops at equal places swap too; the loop still ends, since j falls each time.
                for (size_t i = 1; i < m_Stops.size(); ++i)
                    for (size_t j = i; j > 0 && m_Stops[j].Place < m_Stops[j - 1].Place + TavoConstants::TavoLengthTolerance; --j)
                    {
                        const Stop& first = m_Stops[j - 1];
                        const Stop& second = m_Stops[j];
                        const bool isTransition = first.Vertices[0]->IsTransition();
                        // True when the middle curve has to become as the one before the pair. A
                        // tee from the 300 side that comes in front of a transition from 200 to
                        // 300 is the second of the pair, and the curve between them becomes 200.
                        // Without exactly one transition, the longer way tells which stop has
                        // passed the other.
                        const bool isBefore = isTransition != second.Vertices[0]->IsTransition() ? isTransition : std::abs(second.Way) >= std::abs(first.Way);
                        // At an end of the run there is no further curve to take after, so the
                        // middle one stays as it is.
                        if (isBefore && j > 1)
                            takeOver(m_Pieces[j - 1], m_Pieces[j - 2]);
                        else if (!isBefore && j < m_Pieces.size())
                            takeOver(m_Pieces[j - 1], m_Pieces[j]);
                        std::swap(m_Stops[j - 1], m_Stops[j]);
                    }
            }

            // Goes by the present order, so the answer for a stop may change when stops are sorted
            // or removed.
            int GetSide(size_t stop) const { return stop == 0 ? -1 : stop + 1 == m_Stops.size() ? 1 : 0; }
            bool IsSideChanged(size_t stop) const { return GetSide(stop) != m_Stops[stop].FormerSide; }

            // The stop that the run has no place for, and the piece that goes with it: transitions that came out of it, and free ends that came
            // into it.
            std::optional<std::pair<size_t, size_t>> FindLoss() const
            {
                for (size_t i = 0; i < m_Stops.size(); ++i)
                {
                    const int side = GetSide(i);
                    // A transition at the very end has nothing to lead to, so the outermost piece
                    // goes with it: piece 0 at the beginning, the last one at the end.
                    if (m_Stops[i].Vertices[0]->IsTransition() && side != 0 && m_Stops[i].FormerSide == 0)
                        return std::pair(i, side < 0 ? 0 : i - 1);
                    // A free end in the middle takes along the piece on the side where its run
                    // used to be. One that was the beginning and is now stop 1 drops piece 1, and
                    // piece 0 then connects its neighbours.
                    if (m_Stops[i].Vertices[0]->IsCurveEnd() && side == 0)
                        return std::pair(i, m_Stops[i].FormerSide < 0 ? i : i - 1);
                }
                return std::nullopt;
            }

            void RemoveLosses()
            {
                std::vector<ElementId>& deletedIds = m_Graph.GetPlan().DeletedIds;
                // Searched afresh after each removal, because the indices shift and another stop
                // may have become an end. One stop and one piece go together, which keeps the two
                // lists in step.
                while (const auto loss = FindLoss())
                {
                    const auto [stop, piece] = *loss;
                    // Copied before the stop is erased from the list.
                    const std::array<MepNetworkVertex*, 2> vertices = m_Stops[stop].Vertices;
                    MepNetworkEdge* const edge = m_Pieces[piece].Edge;
                    m_Stops.erase(m_Stops.begin() + static_cast<ptrdiff_t>(stop));
                    m_Pieces.erase(m_Pieces.begin() + static_cast<ptrdiff_t>(piece));
                    // The id is noted while the edge is still in the graph.
                    deletedIds.push_back(edge->GetCurveId());
                    m_Graph.RemoveEdge(edge);
                    for (const MepNetworkVertex* const vertex : vertices)
                        if (m_Graph.RemoveVertex(vertex) && vertex->IsTransition())
                            deletedIds.push_back(vertex->GetOwnerId());
                }
            }

            bool JoinPieces()
            {
                // All pieces are taken from their vertices before the first is joined again. A
                // vertex might otherwise keep an edge that now belongs to another stop, or lose
                // one it had just been given.
                for (const Piece& piece : m_Pieces)
                    for (MepNetworkVertex* const vertex : {piece.Edge->GetStartVertex(), piece.Edge->GetEndVertex()})
                        vertex->RemoveEdge(piece.Edge);
                // Piece i lies behind stop i and before stop i + 1.
                for (size_t i = 0; i < m_Pieces.size(); ++i)
                    if (!JoinPiece(m_Pieces[i], i, true) || !JoinPiece(m_Pieces[i], i + 1, false))
                        return false;
                return true;
            }

            // Joins one end of the piece to one stop; isBehindStop says on which side of the stop
            // the piece lies.
            bool JoinPiece(const Piece& piece, size_t stop, bool isBehindStop)
            {
                MepNetworkEdge& edge = *piece.Edge;
                MepNetworkVertex* const vertex = m_Stops[stop].Vertices[isBehindStop ? 1 : 0];
                // Behind the stop, a piece that follows the run is joined by its start; one that
                // runs against it, by its end. Before the stop it is the other way round.
                const bool isStart = isBehindStop != piece.IsAgainst;
                // Needed even if nothing else changes, since JoinPieces has taken the edge out of
                // the list.
                vertex->AddEdge(&edge);
                if (!IsSideChanged(stop) && vertex == (isStart ? edge.GetStartVertex() : edge.GetEndVertex()))
                    return true; // still joined there
                Vector3d offset;
                // An instance whose side has changed gets no port and a zero offset, so the curve
                // leads to the position of the vertex itself; SuitChangedEnds deals with that
                // fitting afterwards.
                if (vertex->IsMepInstance() && !IsSideChanged(stop))
                {
                    // The port has to look towards the piece: along the run if the piece is behind
                    // the stop, against it if it is before.
                    const IConnector* const port = m_Graph.FindPort(vertex->GetOwnerId(), m_Run.Direction * (isBehindStop ? 1 : -1), piece.PointOnAxis);
                    if (!port)
                        return false;
                    offset = m_Graph.GetConnectorOrigin(*port) - m_Graph.GetMepInstanceOrigin(*Converter::ToMepInstance(port->GetOwnerElement()));
                    // The way from where the port is now to the axis of the piece.
                    if (!BringOntoAxis(*vertex, piece.PointOnAxis - vertex->GetPosition() - offset))
                        return false;
                }
                PutEnd(edge, isStart, vertex, offset);
                // A free end belongs to its curve, and after sorting this may be a different one.
                if (vertex->IsCurveEnd())
                    m_Graph.SetOwnerId(*vertex, edge.GetCurveId());
                return true;
            }

            // What comes past an eccentric transition stands on the axis behind it then, and its branches follow.
            bool BringOntoAxis(const MepNetworkVertex& vertex, const Vector3d& way)
            {
                // Takes out the part along the run, which needs no correction: for a run along x,
                // a way of (50, 20, 0) leaves (0, 20, 0).
                const Vector3d aside = way - m_Run.Direction * way.Dot(m_Run.Direction);
                // Within the tolerance nothing is moved. A transition is not brought aside, so a
                // greater distance makes the joining fail there.
                return aside.IsZero(TavoConstants::TavoLengthTolerance) ||
                       (!vertex.IsTransition() && BringAside(m_Graph, *m_Document.GetElement(vertex.GetOwnerId()), aside, m_Run.Edges));
            }

            // What has come to an end of the run, or from there, no longer suits its curves.
            bool SuitChangedEnds()
            {
                for (size_t i = 0; i < m_Stops.size(); ++i)
                {
                    MepNetworkVertex& vertex = *m_Stops[i].Vertices[0];
                    // Stops that kept their side still have curves where they had them, and free
                    // ends have no fitting to suit.
                    if (!vertex.IsMepInstance() || !IsSideChanged(i))
                        continue;
                    // For a stop now inside the run this gives the last one, which does no harm:
                    // both uses below ask for the side first.
                    const StraightRun::Stop& formerEnd = GetSide(i) < 0 ? m_Run.Stops.front() : m_Run.Stops.back();
                    const bool isPastFreeEnd = GetSide(i) != 0 && formerEnd.Vertices[0]->IsCurveEnd();
                    if ((isPastFreeEnd && AreBranchesAlong(vertex)) || !MakeAnew(m_Graph, vertex))
                        return m_Graph.GetPlan().RefuseAt(vertex) || (GetSide(i) != 0 && m_Graph.GetPlan().RefuseAt(*formerEnd.Vertices[0]));
                }
                return true;
            }

            // Of a cross. Past a free end both would come to one side of its own run, and only one of them be left.
            bool AreBranchesAlong(const MepNetworkVertex& vertex) const
            {
                const IMepFitting* const fitting = Converter::ToMepFitting(m_Document.GetElement(vertex.GetOwnerId()));
                return FittingPartTypeUtils::IsCrossFitting(fitting) &&
                       !Vector3dUtils::IsParallel(fitting->GetConnectorManager()->GetConnectorById(0)->GetCoordinate().GetZ(), m_Run.Direction,
                                                  TavoConstants::TavoAngleRadianTolerance);
            }

            // Hands the run to the plan: the former curves as one group, then the pieces that
            // remain.
            bool Rejoin()
            {
                std::vector<ElementId>& formerIds = m_Graph.GetPlan().FormerRuns.emplace_back();
                for (const MepNetworkEdge* const edge : m_Run.Edges)
                    formerIds.push_back(edge->GetCurveId());
                for (const Piece& piece : m_Pieces)
                {
                    // The stops are in order now, so the mark from before no longer holds.
                    piece.Edge->SetReversed(false);
                    // HasRoom is given the direction in which the curve itself ought to run, which
                    // is turned for a piece that goes against the run.
                    if (!HasRoom(*piece.Edge, m_Run.Direction * (piece.IsAgainst ? -1 : 1)))
                        return m_Graph.GetPlan().RefuseAt(*piece.Edge);
                    // Entered one at a time, so a later refusal leaves a partial list; Adjust
                    // clears it then.
                    m_Graph.GetPlan().RejoinedEdges.push_back(piece.Edge);
                }
                return true;
            }

            MepNetworkGraph& m_Graph;
            const IDocument& m_Document;
            // Held by reference, so the run must outlive this object.
            const StraightRun& m_Run;
            std::vector<Stop> m_Stops;
            std::vector<Piece> m_Pieces; // between them
        };

        // A curve alone on its line. Fittings at right angles turn with it; others are made anew.
        bool TurnRound(MepNetworkGraph& graph, MepNetworkEdge& edge)
        {
            edge.SetReversed(false);
            const IMepCurve& curve = *Converter::ToMepCurve(graph.GetDocument()->GetElement(edge.GetCurveId()));
            // Taken before the ends are changed, as new offsets may alter the direction that
            // HasRoom is to compare with.
            const Vector3d direction = edge.GetDirection();
            std::vector<MepNetworkVertex*> unsuited;
            for (const bool isStart : {true, false})
            {
                MepNetworkVertex* const vertex = isStart ? edge.GetStartVertex() : edge.GetEndVertex();
                if (!vertex->GetOwnerId().IsValid())
                    return false; // joined bare
                // A free end has no fitting that would have to turn.
                if (!vertex->IsMepInstance())
                    continue;
                const IConnector* const joint = curve.GetConnectorManager()->GetConnectorById(isStart ? 0 : 1)->GetConnectedConnector();
                const bool isTurned = joint && ImaginaryMoves::CanTurn(*joint);
                // Turned about its origin, the fitting has its joint on the opposite side: an
                // offset of (100, 0, 0) becomes (-100, 0, 0). For one that doesn't turn the curve
                // leads to the vertex itself until the new fitting is made.
                PutEnd(edge, isStart, vertex, isTurned ? -(isStart ? edge.GetStartOffset() : edge.GetEndOffset()) : Vector3d());
                if (!isTurned)
                    unsuited.push_back(vertex);
            }
            // Fittings are marked one after another, and the first that can't be made anew refuses
            // the whole curve.
            if (!std::ranges::all_of(unsuited, [&](MepNetworkVertex* vertex) { return MakeAnew(graph, *vertex); }))
                return graph.GetPlan().RefuseAt(edge);
            const auto isTapped = [](const IConnector* connector) { return connector && connector->GetConnectorType() == ConnectorType::Curve; };
            // Connectors of type Curve are taps on the curve. With neither taps nor new fittings
            // the curve need not be listed for rejoining.
            if (!unsuited.empty() || std::ranges::any_of(ConnectorUtils::GetAllConnectors(curve.GetElement()), isTapped))
            {
                graph.GetPlan().RejoinedEdges.push_back(&edge);
                graph.GetPlan().FormerRuns.push_back({edge.GetCurveId()});
            }
            return HasRoom(edge, direction) || graph.GetPlan().RefuseAt(edge);
        }

        // Such a fitting may stand beyond all that was passed: its other curves have a say in its sizes, and end at it. So do the branches of
        // taps that come to sit on a curve of another size.
        void TakeInCurvesAtChangedFittings(MepNetworkGraph& graph)
        {
            const IDocument& document = *graph.GetDocument();
            const MepNetworkPlan& plan = graph.GetPlan();
            for (const MepNetworkEdge* const edge : plan.RejoinedEdges)
                for (const MepNetworkVertex* const vertex : {edge->GetStartVertex(), edge->GetEndVertex()})
                {
                    // Curves at fittings that are made anew are not taken in here.
                    if (vertex->NeedsNewFitting())
                        continue;
                    const std::optional<MepNetworkFitting> fitting = GetNewFitting(graph, *vertex);
                    // The conditional yields a list by value, so the loop runs over a copy and
                    // isn't disturbed when the graph takes in curves.
                    if (!fitting || !fitting->CurveEnds.empty())
                        for (const ElementId& id : vertex->IsTransition() ? std::vector{vertex->GetOwnerId()} : vertex->GetRelatedMepInstanceIds())
                            graph.TakeInCurvesAt(*document.GetElement(id));
                }
            for (const IConnector* const connector : plan.GetTapped(document, {}))
            {
                const IMepCurve* const former = Converter::ToMepCurve(connector->GetOwnerElement());
                const MepNetworkEdge* const main = plan.FindNewMain(graph, *former, graph.GetConnectorOrigin(*connector));
                // A branch matters here only if its tap has found a new main curve, something is
                // joined to it, and that main has another section than the former one. With an
                // equal section the tap can stay as it is.
                if (main && ConnectorUtils::GetPartner(connector, Joined::InNetwork) && !(main->GetSectionData() == MepNetworkSectionData::Of(former)))
                    graph.TakeInCurvesAt(*connector->GetConnectedElement());
            }
        }
    } // namespace

    // Settles the runs whose parts have passed each other, then checks the joints, and finally the
    // room. The answer is false as soon as one part can't be settled, and the graph may have been
    // changed by then.
    bool MepNetworkGraph::Adjust()
    {
        const ruk::PerformanceTimerScope scope(NetworkGraphAdjustTimer, false);
        const std::vector<StraightRun> runs = GetCrossedRuns(*this);
        const auto putInOrder = [&](const StraightRun& run) {
            MepNetworkEdge& first = *run.Edges.front();
            // With several curves the stops can change places; a single one can merely be turned
            // round or refused.
            if (run.Edges.size() > 1)
                return StraightRunOrder(*this, run).PutInOrder();
            // A single curve that isn't reversed is here because of taps it would lose, and the
            // first of them is named in the refusal.
            return first.IsReversed() ? TurnRound(*this, first) : m_Plan.RefuseFor(*FindLostTaps(*this, first).front());
        };
        bool isDone = std::ranges::all_of(runs, putInOrder);
        // Rejoining has taken edges out of the lists and added them again, so the run may no
        // longer come first, as CanBeJoined expects.
        for (const auto& vertex : m_Vertices)
            if (vertex->IsFitting())
                PutEdgesInOrder(*m_pDocument, *vertex);
        // Vertices that keep their fitting aren't examined; the others are refused when their
        // curves don't fit together.
        const auto canBeJoined = [&](const auto& vertex) { return !vertex->NeedsNewFitting() || CanBeJoined(*vertex) || m_Plan.RefuseAt(*vertex); };
        isDone = isDone && std::ranges::all_of(m_Vertices, canBeJoined);
        // Done before the room is checked, so that the curves taken in are part of the graph by
        // then.
        if (isDone)
            TakeInCurvesAtChangedFittings(*this);
        isDone = isDone && MakeRoomBesideChangedFittings(*this) && HaveFittingsRoom(*this);
        if (!isDone)
        {
            // Pieces from runs that did succeed may be listed already, and must not be rejoined
            // when the whole has failed.
            m_Plan.RejoinedEdges.clear();
            m_Plan.FormerRuns.clear();
        }
        return isDone;
    }
} // namespace tavo
