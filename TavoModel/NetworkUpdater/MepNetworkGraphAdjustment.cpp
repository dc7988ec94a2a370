// Which moves are allowed, and how what comes past its neighbours is put in order: the vertices of a straight run as they lie, and
// between them the curves that the run had.
#include <algorithm>
#include <optional>

#include "TavoModel/MepElement/DebugModes.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepCurveReverseProcessorManager.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        constexpr double AngleTolerance = TavoConstants::TavoAngleRadianTolerance;

        // A stop changes places as a whole, so Way and FormerSide stay with it. After sorting,
        // FormerSide compared with GetSide tells whether it became an end of the run or ceased to
        // be one.
        struct OrderedStop
        {
            std::array<MepNetworkVertex*, 2> Vertices; // at the curve before it, and at that behind it
            double Place;                              // along the run
            double Way;                                // that it has gone along it
            int FormerSide;                            // -1 at the beginning of the run, 1 at its end
        };
        // The piece with index i lies between the stops i and i + 1, so there is one piece less
        // than there are stops. Whoever takes out a stop has to take out a piece with it.
        struct Piece
        {
            MepNetworkEdge* Edge;
            bool IsAgainst; // it runs against the run
            Vector3d PointOnAxis;
        };

        // The vertices change places one by one. Of the three curves around them the outer two stay; that in the middle becomes as the one
        // into which the vertex has come. A transition has its different sizes on both sides, whichever of the two was moved. What was put exactly on
        // a free end has passed it.
        void Sort(std::vector<OrderedStop>& stops, std::vector<Piece>& pieces)
        {
            // The piece keeps its own edge and direction and takes over what the model's edge
            // carries. The point on the axis comes along, since PutInOrder measures from it how
            // far a port lies beside the curve.
            const auto takeOver = [](Piece& piece, const Piece& model) {
                piece.Edge->TakeOver(*model.Edge);
                piece.PointOnAxis = model.PointOnAxis;
            };
            // Only neighbours are exchanged, because each exchange also settles what becomes of
            // the curve between the two. With places 0, 500 and 300, the last stop passes the one
            // at 500 and halts behind the one at 0.
            for (size_t i = 1; i < stops.size(); ++i)
                for (size_t j = i; j > 0 && stops[j].Place < stops[j - 1].Place + TavoConstants::TavoLengthTolerance; --j)
                {
                    const OrderedStop& first = stops[j - 1];
                    const OrderedStop& second = stops[j];
                    const bool isTransition = first.Vertices[0]->IsTransition();
                    // When one of the two is a transition, it decides; otherwise the one that went
                    // further has come to the other. A run of 200, transition, 100, tee, 100
                    // becomes 200, tee, 200, transition, 100: the middle curve takes the size
                    // before it, and the transition still joins 200 to 100.
                    const bool isBefore = isTransition != second.Vertices[0]->IsTransition() ? isTransition : std::abs(second.Way) >= std::abs(first.Way);
                    // At either end of the run there is no outer curve to take from, and the
                    // middle one stays as it is.
                    if (isBefore && j > 1)
                        takeOver(pieces[j - 1], pieces[j - 2]);
                    else if (!isBefore && j < pieces.size())
                        takeOver(pieces[j - 1], pieces[j]);
                    std::swap(stops[j - 1], stops[j]);
                }
        }

        int GetSide(const std::vector<OrderedStop>& stops, size_t index)
        {
            return index == 0 ? -1 : index + 1 == stops.size() ? 1 : 0;
        }

        // The stop that the run has no place for, and the curve that goes with it: transitions that came out of it, and free ends that came into it.
        struct Loss
        {
            size_t Stop;
            size_t Piece;
        };
        // Just the first one is reported. Taking it out shifts the indices and may turn another
        // stop into an end, so PutInOrder removes it and asks again.
        std::optional<Loss> FindLoss(const std::vector<OrderedStop>& stops)
        {
            for (size_t i = 0; i < stops.size(); ++i)
            {
                const int side = GetSide(stops, i);
                // The transition now stands at the end with nothing beyond it. The curve that led
                // to it goes along, and the next stop becomes the end.
                if (stops[i].Vertices[0]->IsTransition() && side != 0 && stops[i].FormerSide == 0)
                    return Loss{i, side < 0 ? 0 : i - 1};
                // The outermost curve of the run is kept. If something went past the free end at
                // the beginning, the order is X, end, Y: stop 1 and piece 1 go, and piece 0 then
                // joins X to Y. At the other end it is the piece before the free end that goes.
                if (stops[i].Vertices[0]->IsCurveEnd() && side == 0)
                    return Loss{i, stops[i].FormerSide < 0 ? i : i - 1};
            }
            return std::nullopt;
        }

        bool IsOpposite(const Vector3d& first, const Vector3d& second)
        {
            return Vector3dUtils::GetAngle(first, -second) <= AngleTolerance;
        }

        // Whether the curves there, the run first, lie as those of an elbow, a tee, or a cross with a branch on either side.
        bool CanBeJoined(const MepNetworkVertex& vertex)
        {
            const std::vector<MepNetworkEdge*>& edges = vertex.GetEdges();
            // Two curves have to form an angle, as a straight pair is no elbow. With three or
            // more, the first two must be in line, which is why AdjustEdgeOrderInVertex has to
            // come first.
            if (edges.size() < 2 || IsOpposite(edges[0]->GetWayOut(vertex), edges[1]->GetWayOut(vertex)) != (edges.size() > 2))
                return false;
            const Vector3d run = edges[0]->GetWayOut(vertex);
            // For a run along (1, 0, 0) with branches (0, 1, 0) and (0, -1, 0), the cross products
            // are (0, 0, 1) and (0, 0, -1), and their product is -1. With both branches on the
            // same side it would be positive.
            return edges.size() != 4 || run.Cross(edges[2]->GetWayOut(vertex)).Dot(run.Cross(edges[3]->GetWayOut(vertex))) < 0;
        }

        bool IsAlong(const std::array<Vector3d, 2>& ends, const Vector3d& place)
        {
            const Vector3d axis = (ends[1] - ends[0]).Normalize();
            // Both distances are measured along the axis, so lying beside it doesn't matter.
            // Between 0 and 1000, a place at 400 gives -400 * 600, which is negative; one at 1000
            // gives 0 and doesn't count as along.
            return (ends[0] - place).Dot(axis) * (ends[1] - place).Dot(axis) < 0;
        }

        // The vertex and the offset are set together because the one is measured from the other.
        // The vertex's own list of edges isn't touched; that is left to the caller.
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
    } // namespace

    bool MepNetworkGraph::IsMoveLegal(const std::vector<const IElement*>& moved, std::wstring* reason)
    {
        const auto isWired = [](const IElement* element) {
            return std::ranges::any_of(ConnectorUtils::GetAllConnectors(element),
                                       [](const IConnector* connector) { return connector && Converter::ToWire(connector->GetConnectedElement()); });
        };
        const bool isRepaired = DealWithCrossFitting.IsOn;
        // Another module may put them in order, too; it gets what is left.
        const bool isOtherAsked = IMepCurveReverseProcessorManager::Get()->GetMepCurveReverseProcessor(m_pDocument) != nullptr;
        // CanMovedCurvesFollow is told whether somebody will put crossed curves in order, be it
        // Adjust or the other module.
        bool isLegal = !DoMovesTear() && CanMovedCurvesFollow(isRepaired || isOtherAsked);
        // With repair off, a move of something wired isn't put to this question. It returns at
        // once because the call was given the reason, and the general text below would replace
        // what it has put there.
        if (isLegal && (isRepaired || std::ranges::none_of(moved, isWired)) && !IsNetworkMoveLegal(reason))
            return false;
        // Adjust changes the graph, so it runs last and only when nothing spoke against the move
        // before. It runs even when another module is there, but then its failure doesn't refuse
        // the move.
        isLegal = isLegal && (!isRepaired || Adjust() || isOtherAsked);
        if (!isLegal && reason)
            *reason = L"位置不足，无法连接";
        return isLegal;
    }

    bool MepNetworkGraph::Adjust()
    {
        const ruk::PerformanceTimerScope scope(NetworkGraphAdjustTimer, false);
        // The runs are collected before the first of them is changed. A run of one curve has
        // nothing to sort and can only be turned round.
        const std::vector<StraightRun> runs = GetCrossedRuns();
        const auto putInOrder = [&](const StraightRun& run) { return run.Edges.size() > 1 ? PutInOrder(run) : TurnRound(*run.Edges.front()); };
        bool isDone = std::ranges::all_of(runs, putInOrder);
        // Since PutInOrder and MakeAnew change which curves are at a vertex, the order of its
        // edges is renewed here, even after a failure. The next step reads the first two edges as
        // the run.
        for (const auto& vertex : m_Vertices)
            if (vertex->IsFitting())
                AdjustEdgeOrderInVertex(*vertex);
        isDone = isDone && std::ranges::all_of(m_Vertices, [](const auto& vertex) { return !vertex->NeedsNewFitting() || CanBeJoined(*vertex); });
        // These curves have to be in the graph before room is made, because they help to decide
        // the sizes of the fittings.
        if (isDone)
            TakeInCurvesAtChangedFittings();
        isDone = isDone && MakeRoomBesideChangedFittings() && HaveFittingsRoom();
        // After a failure no curve is left marked as joined anew. Vertices and edges that were
        // changed on the way stay changed.
        if (!isDone)
            m_RejoinedEdges.clear();
        return isDone;
    }

    // Along the run, from where the stop is in the document to where it comes to lie.
    double MepNetworkGraph::GetWayAlong(const Stop& stop, const StraightRun& run) const
    {
        double way = 0;
        // The longest way wins and keeps its sign: of 50 and -80 along the run, -80 remains.
        const auto examine = [&](const Vector3d& move) {
            if (std::abs(move.Dot(run.Direction)) > std::abs(way))
                way = move.Dot(run.Direction);
        };
        for (const MepNetworkEdge* const edge : run.Edges)
            for (const MepNetworkVertex* const vertex : stop.Vertices)
            {
                const IMepCurve* const curve = edge->HasVertex(vertex) ? Converter::ToMepCurve(m_pDocument->GetElement(edge->GetCurveId())) : nullptr;
                if (!curve)
                    continue;
                // The graph shows the state after the move, the document the present one; the
                // difference is what this end still has to go.
                const Vector3d startMove = edge->GetStartPoint() - curve->GetStartPoint();
                const Vector3d endMove = edge->GetEndPoint() - curve->GetEndPoint();
                examine(edge->GetStartVertex() == vertex ? startMove : endMove);
                if (!startMove.IsZero(Constants::DOUBLE_EPS) || !endMove.IsZero(Constants::DOUBLE_EPS))
                    continue;
                // A curve that has been moved is there already: what it is joined to tells how far it went.
                const MepNetworkVertex& joined = vertex->IsCurveEnd() ? *edge->GetOtherVertex(vertex) : *vertex;
                const IElement* const element = joined.IsMepInstance() ? m_pDocument->GetElement(joined.GetOwnerId()) : nullptr;
                if (element)
                    examine(joined.GetPosition() - element->GetElementPosition()->GetPointByIndex(0));
            }
        return way;
    }

    // The connector that faces there: of several the one nearest to the axis.
    const IConnector* MepNetworkGraph::FindPort(const ElementId& instanceId, const Vector3d& wayOut, const Vector3d& pointOnAxis) const
    {
        // Stays null when no connector faces that way. PutInOrder gives up then, as the curve
        // would have nothing to be joined to.
        const IConnector* port = nullptr;
        double nearest = Constants::MATH_INFINITY;
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(std::as_const(*m_pDocument).GetElement(instanceId)))
        {
            if (!connector || Vector3dUtils::GetAngle(connector->GetCoordinate().GetZ(), wayOut) > TavoConstants::MaxJointAngle)
                continue;
            const double distance = (GetConnectorOrigin(*connector) - pointOnAxis).Cross(wayOut).GetLength();
            if (distance < nearest)
            {
                port = connector;
                nearest = distance;
            }
        }
        return port;
    }

    // Of a cross. Past a free end both would come to one side of its own run, and only one of them be left.
    bool MepNetworkGraph::AreBranchesAlong(const MepNetworkVertex& vertex, const StraightRun& run) const
    {
        const IMepFitting* const fitting = Converter::ToMepFitting(std::as_const(*m_pDocument).GetElement(vertex.GetOwnerId()));
        // When connector 0 doesn't point along the run, in either sense, the run passes through
        // the cross by the other pair of connectors.
        return FittingPartTypeUtils::IsCrossFitting(fitting) &&
               !Vector3dUtils::IsParallel(fitting->GetConnectorManager()->GetConnectorById(0)->GetCoordinate().GetZ(), run.Direction, AngleTolerance);
    }

    std::set<const IElement*> MepNetworkGraph::GetCurves(const std::vector<MepNetworkEdge*>& edges) const
    {
        std::set<const IElement*> curves;
        for (const MepNetworkEdge* const edge : edges)
            curves.insert(std::as_const(*m_pDocument).GetElement(edge->GetCurveId()));
        return curves;
    }

    // Works in steps that build on one another: sort copies of the stops and pieces, drop what has
    // no place, join the remaining edges to their new neighbours, mark the fittings that must be
    // made anew, and check the lengths. It may return false halfway with the graph already
    // changed, so Adjust has to be given up then.
    bool MepNetworkGraph::PutInOrder(const StraightRun& run)
    {
        std::vector<OrderedStop> stops;
        std::vector<Piece> pieces;
        for (size_t i = 0; i < run.Stops.size(); ++i)
        {
            const Stop& stop = run.Stops[i];
            // Such a vertex comes from a curve that was taken in with a bare joint at its end. No
            // element stands there that could take another place in the run.
            if (stop.IsCrossed && !stop.Vertices[0]->GetOwnerId().IsValid())
                return false; // two curves joined bare
            stops.push_back({stop.Vertices, stop.Extent.Middle(), GetWayAlong(stop, run), i == 0 ? -1 : i + 1 == run.Stops.size() ? 1 : 0});
            // An edge runs with the run when it starts at the stop before it. Sorting moves the
            // stops but not the pieces, so this remains true of the edge.
            if (i < run.Edges.size())
                pieces.push_back({run.Edges[i], run.Edges[i]->GetStartVertex() != stop.Vertices[1], run.Edges[i]->GetStartPoint()});
        }
        Sort(stops, pieces);
        while (const std::optional<Loss> loss = FindLoss(stops))
        {
            // The vertices and the edge are copied out first, because the two erasures below
            // invalidate what they are read from.
            const std::array<MepNetworkVertex*, 2> vertices = stops[loss->Stop].Vertices;
            MepNetworkEdge* const edge = pieces[loss->Piece].Edge;
            stops.erase(stops.begin() + static_cast<ptrdiff_t>(loss->Stop));
            pieces.erase(pieces.begin() + static_cast<ptrdiff_t>(loss->Piece));
            m_DeletedIds.push_back(edge->GetCurveId());
            RemoveEdge(edge);
            // Both entries may be the same vertex; the second RemoveVertex then returns false, and
            // the id is noted once. A free end isn't noted here, as it has a curve as its owner
            // and no element of its own.
            for (const MepNetworkVertex* const vertex : vertices)
                if (RemoveVertex(vertex) && vertex->IsTransition())
                    m_DeletedIds.push_back(vertex->GetOwnerId());
        }
        if (stops.size() < 2)
            return Warn(L"至少有两个顶点");

        // All are detached before the first is joined again, or a vertex would keep curves from
        // its former place. The edges themselves still name their former vertices, which the
        // comparison below needs.
        for (const Piece& piece : pieces)
            for (MepNetworkVertex* const vertex : {piece.Edge->GetStartVertex(), piece.Edge->GetEndVertex()})
                vertex->RemoveEdge(piece.Edge);
        for (size_t i = 0; i < pieces.size(); ++i)
            for (const size_t j : {i, i + 1})
            {
                MepNetworkEdge& edge = *pieces[i].Edge;
                MepNetworkVertex* const vertex = stops[j].Vertices[i == j ? 1 : 0];
                // For an edge that goes with the run, the start is at the stop before it; for one
                // against the run, at the stop behind it. In the second case i == j gives true !=
                // true, so the end vertex is set.
                const bool isStart = (i == j) != pieces[i].IsAgainst;
                const bool isChanged = GetSide(stops, j) != stops[j].FormerSide;
                vertex->AddEdge(&edge);
                if (!isChanged && vertex == (isStart ? edge.GetStartVertex() : edge.GetEndVertex()))
                    continue; // still joined there
                // A free end, or a fitting that is to be made anew, keeps this default offset: it
                // has no present connector from which to measure.
                Vector3d offset;
                if (vertex->IsMepInstance() && !isChanged)
                {
                    // The curve behind a stop leaves it in the direction of the run, the curve
                    // before it in the opposite one.
                    const IConnector* const port = FindPort(vertex->GetOwnerId(), run.Direction * (i == j ? 1 : -1), pieces[i].PointOnAxis);
                    if (!port)
                        return false;
                    offset = GetConnectorOrigin(*port) - GetMepInstanceOrigin(*Converter::ToMepInstance(port->GetOwnerElement()));
                    const Vector3d way = pieces[i].PointOnAxis - vertex->GetPosition() - offset;
                    // What lies along the run is taken off, and how far the instance stands beside
                    // the axis remains. For a run along (1, 0, 0), a way of (250, 40, 0) leaves
                    // (0, 40, 0).
                    const Vector3d aside = way - run.Direction * way.Dot(run.Direction);
                    // What comes past an eccentric transition stands on the axis behind it then, and its branches follow.
                    if (!aside.IsZero(TavoConstants::TavoLengthTolerance) &&
                        (vertex->IsTransition() || !BringAside(*m_pDocument->GetElement(vertex->GetOwnerId()), aside, GetCurves(run.Edges))))
                        return false;
                }
                PutEnd(edge, isStart, vertex, offset);
                // A free end belongs to the curve that ends there, and after sorting that may be
                // another one. Without this, GetVertex would look for it under the former curve.
                if (vertex->IsCurveEnd())
                    SetOwnerId(*vertex, edge.GetCurveId());
            }
        for (size_t i = 0; i < stops.size(); ++i)
        {
            MepNetworkVertex& vertex = *stops[i].Vertices[0];
            const int side = GetSide(stops, i);
            // A fitting that stays in the middle, or at the same end, has curves on the same sides
            // as before and can remain. One that became an end, or ceased to be one, needs another
            // shape.
            if (!vertex.IsMepInstance() || side == stops[i].FormerSide)
                continue;
            const Stop& formerEnd = side < 0 ? run.Stops.front() : run.Stops.back();
            if ((side != 0 && formerEnd.Vertices[0]->IsCurveEnd() && AreBranchesAlong(vertex, run)) || !MakeAnew(vertex))
                return false;
        }
        // The reversal is cleared because the new order removes it. HasRoom then checks that the
        // edge really points the right way, for which the run's direction is turned round where
        // the piece goes against it.
        for (const Piece& piece : pieces)
        {
            piece.Edge->SetReversed(false);
            if (!HasRoom(*piece.Edge, run.Direction * (piece.IsAgainst ? -1 : 1)))
                return false;
            m_RejoinedEdges.push_back(piece.Edge);
        }
        return true;
    }

    // A curve alone on its line. Fittings at right angles turn with it; others are made anew.
    bool MepNetworkGraph::TurnRound(MepNetworkEdge& edge)
    {
        edge.SetReversed(false);
        const IMepCurve& curve = *Converter::ToMepCurve(m_pDocument->GetElement(edge.GetCurveId()));
        // Read before the offsets change. HasRoom compares the outcome with it and so finds out
        // when the new offsets would make the curve point backwards.
        const Vector3d direction = edge.GetDirection();
        std::vector<MepNetworkVertex*> unsuited;
        for (const bool isStart : {true, false})
        {
            MepNetworkVertex* const vertex = isStart ? edge.GetStartVertex() : edge.GetEndVertex();
            if (!vertex->GetOwnerId().IsValid())
                return false; // joined bare
            if (!vertex->IsMepInstance())
                continue;
            const IConnector* const joint = curve.GetConnectorManager()->GetConnectorById(isStart ? 0 : 1)->GetConnectedConnector();
            const bool isTurned = joint && CanTurn(*joint);
            // A fitting that turns with the curve has its connector on the opposite side
            // afterwards, so an offset of (50, 0, 0) becomes (-50, 0, 0). One that can't turn gets
            // no offset, as its successor isn't there yet.
            PutEnd(edge, isStart, vertex, isTurned ? -(isStart ? edge.GetStartOffset() : edge.GetEndOffset()) : Vector3d());
            if (!isTurned)
                unsuited.push_back(vertex);
        }
        if (!std::ranges::all_of(unsuited, [&](MepNetworkVertex* vertex) { return MakeAnew(*vertex); }))
            return false;
        // A connector of this type lies along the curve. If something is joined there, or a
        // fitting is made anew, the curve counts as joined anew and the later checks cover it.
        const auto isTapped = [](const IConnector* connector) { return connector && connector->GetConnectorType() == ConnectorType::Curve; };
        if (!unsuited.empty() || std::ranges::any_of(ConnectorUtils::GetAllConnectors(curve.GetElement()), isTapped))
            m_RejoinedEdges.push_back(&edge);
        return HasRoom(edge, direction);
    }

    bool MepNetworkGraph::HasRoom(const MepNetworkEdge& edge, const Vector3d& direction)
    {
        // The angle comes first: two ends that have passed each other may be far enough apart and
        // still leave no room for a curve.
        return Vector3dUtils::GetAngle(edge.GetDirection(), direction) <= AngleTolerance && HasAllowedLength(edge.GetLength());
    }

    // Such a fitting may stand beyond all that was passed: its other curves have a say in its sizes, and end at it. So do the branches of
    // taps that come to sit on a curve of another size.
    void MepNetworkGraph::TakeInCurvesAtChangedFittings()
    {
        // Adding curves to the graph doesn't change this list, so it can be read while
        // TakeInCurvesAt is at work.
        for (const MepNetworkEdge* const edge : m_RejoinedEdges)
            for (const MepNetworkVertex* const vertex : {edge->GetStartVertex(), edge->GetEndVertex()})
                if (MepNetworkFitting fitting; !vertex->NeedsNewFitting() && (!GetNewFitting(*vertex, fitting) || !fitting.CurveEnds.empty()))
                    for (const ElementId& id : vertex->IsTransition() ? std::vector{vertex->GetOwnerId()} : vertex->GetRelatedMepInstanceIds())
                        TakeInCurvesAt(*m_pDocument->GetElement(id));
        for (const IConnector* const connector : GetTapped({}))
        {
            const IMepCurve* const former = Converter::ToMepCurve(connector->GetOwnerElement());
            const MepNetworkEdge* const main = FindNewMain(*former, GetConnectorOrigin(*connector));
            // A branch is needed only where the tap comes to sit on a curve with another section.
            // On an equal one the tap keeps its sizes.
            if (main && ConnectorUtils::GetPartner(connector, Joined::InNetwork) && !(main->GetSectionData() == MepNetworkSectionData::Of(former)))
                TakeInCurvesAt(*connector->GetConnectedElement());
        }
    }

    // Where a device or another fitting sits on one that takes another size, it goes to where that ends then. It may take another size, too.
    bool MepNetworkGraph::MakeRoomBesideChangedFittings()
    {
        std::vector<const MepNetworkVertex*> changed;
        // The list serves as a queue that grows while it is worked off. Since each vertex enters
        // it once, fittings that are joined in a ring are not examined for ever.
        const auto add = [&](const MepNetworkVertex* vertex) {
            if (vertex && std::ranges::find(changed, vertex) == changed.end())
                changed.push_back(vertex);
        };
        for (const MepNetworkEdge* const rejoined : m_RejoinedEdges)
        {
            add(rejoined->GetStartVertex());
            add(rejoined->GetEndVertex());
        }
        std::set<const IElement*> pushed;
        for (size_t index = 0; index < changed.size(); ++index)
        {
            const MepNetworkVertex& vertex = *changed[index];
            MepNetworkFitting fitting;
            // What is made anew has its neighbours chosen by MakeAnew, which accepts transitions
            // alone beside it. Here it is about present fittings that take other sizes.
            if (vertex.NeedsNewFitting() || !GetNewFitting(vertex, fitting) || fitting.Connectors.empty())
                continue;
            const IElement& present = *std::as_const(*m_pDocument).GetElement(vertex.GetOwnerId());
            // How far the fitting goes, from its place in the document to that in the graph. A
            // neighbour joined directly to it is taken to have gone as far.
            const Vector3d move = vertex.GetPosition() - present.GetElementPosition()->GetPointByIndex(0);
            const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(&present);
            for (size_t i = 0; i < fitting.Connectors.size(); ++i)
            {
                const IConnector* const connector = connectors[i];
                const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InNetwork);
                const IElement* const element = partner ? partner->GetOwnerElement() : nullptr;
                if (!element || !ConnectorUtils::IsJoinedDirectly(*connector))
                    continue; // the others follow by themselves
                const MepNetworkVertex* const other = GetVertex(element->GetElementId());
                MepNetworkFitting otherFitting;
                const bool isOtherChanged = other && GetNewFitting(*other, otherFitting) && !otherFitting.Connectors.empty();
                // Where the neighbour's connector would be if nobody pushed it. With the connector
                // at 100, a move of 50 and the resized fitting ending at 170, the neighbour is at
                // 150 and has to go another 20. If it changes its size, too, its own new connector
                // is the measure.
                const Vector3d place = isOtherChanged ? otherFitting.Connectors[static_cast<size_t>(partner->GetConnectorId())]->Point
                                                      : connector->GetCoordinate().GetOrigin() + move;
                const Vector3d aside = fitting.Connectors[i]->Point - place;
                if (isOtherChanged)
                    add(other);
                // Looking at the last id is enough, because the connectors of one vertex are
                // worked off in succession and the vertex doesn't come up again.
                if (m_ResizedIds.empty() || m_ResizedIds.back() != vertex.GetOwnerId())
                    m_ResizedIds.push_back(vertex.GetOwnerId());
                if (aside.IsZero(TavoConstants::TavoLengthTolerance))
                    continue;
                // The neighbour's curves must be in the graph before it is pushed, so that they
                // can be taken into account.
                TakeIn(*element);
                std::set<const IElement*> held = GetCurves(m_RejoinedEdges);
                held.insert(&present);
                // An element that would have to go aside twice makes this fail, since the second
                // push would spoil the fit that the first one made. BringAside isn't called then.
                if (!pushed.insert(element).second || !BringAside(*element, aside, std::move(held)))
                    return false;
            }
        }
        return true;
    }

    // Whether the fittings that are still to be made, or take other sizes, exist and leave room for the curves at them.
    bool MepNetworkGraph::HaveFittingsRoom() const
    {
        if (m_RejoinedEdges.empty())
            return true;
        std::set<const MepNetworkVertex*> changed;
        for (const MepNetworkEdge* const edge : m_RejoinedEdges)
            changed.insert({edge->GetStartVertex(), edge->GetEndVertex()});
        // Taps are examined wherever they are in the graph, since the curve beneath them may have
        // changed without being an edge at their vertex.
        for (const auto& vertex : m_Vertices)
            if (vertex->IsFitting() && FittingPartTypeUtils::IsTapFitting(Converter::ToMepFitting(m_pDocument->GetElement(vertex->GetOwnerId()))))
                changed.insert(vertex.get());
        CurveEnds curveEnds;
        for (const MepNetworkVertex* const vertex : changed)
        {
            // An answer without a value means that the fitting is worked out here. An empty list
            // of lines refuses the move, and with any lines the vertex needs no further check.
            if (const auto lines = AskConnectFactory(*vertex))
            {
                if (lines->empty())
                    return false;
                continue;
            }
            MepNetworkFitting fitting;
            if (!GetNewFitting(*vertex, fitting))
                return false;
            // The first fitting at an edge enters both present ends and then replaces its own; the
            // second replaces the other. For a curve from 0 to 1000 with fittings that end at 80
            // and at 930, the entry becomes 80 and 930.
            for (const auto& [edge, end] : fitting.CurveEnds)
                curveEnds.try_emplace(edge, std::array{edge->GetStartPoint(), edge->GetEndPoint()}).first->second[edge->GetEndVertex() == vertex] = end;
        }
        const auto hasRoom = [](const auto& curve) {
            const auto& [edge, ends] = curve;
            // The length has a sign, because it is measured along the edge. New ends at 600 and
            // 450 give -150, where the plain distance would hide that the fittings overlap.
            return HasAllowedLength((ends[1] - ends[0]).Dot(edge->GetDirection()));
        };
        return std::ranges::all_of(curveEnds, hasRoom) && HaveTapsAPlace(curveEnds);
    }

    // The connectors along those curves, and along all that are joined anew or go.
    std::vector<const IConnector*> MepNetworkGraph::GetTapped(std::set<ElementId> curveIds) const
    {
        // Curves that go are asked as well, as what sits on them needs another curve. The ids of
        // fittings among them are passed over below, and the set keeps a curve from being asked
        // twice.
        curveIds.insert(m_DeletedIds.begin(), m_DeletedIds.end());
        for (const MepNetworkEdge* const edge : m_RejoinedEdges)
            curveIds.insert(edge->GetCurveId());
        std::vector<const IConnector*> tapped;
        for (const ElementId& id : curveIds)
            if (const IElement* const element = std::as_const(*m_pDocument).GetElement(id); Converter::ToMepCurve(element))
                std::ranges::copy_if(ConnectorUtils::GetAllConnectors(element), std::back_inserter(tapped), [](const IConnector* connector) {
                    return connector && connector->GetConnectorType() == ConnectorType::Curve && connector->IsConnected();
                });
        return tapped;
    }

    // The curve on which a tap of the former one sits then.
    const MepNetworkEdge* MepNetworkGraph::FindNewMain(const IMepCurve& former, const Vector3d& place) const
    {
        // A curve that is in the graph and not joined anew keeps its taps. Otherwise its taps go
        // by place alone, since the stretch beneath them may belong to another curve after
        // sorting.
        const MepNetworkEdge* const present = GetEdge(former.GetElementId());
        if (present && std::ranges::find(m_RejoinedEdges, present) == m_RejoinedEdges.end())
            return present;
        const MepNetworkEdge* main = nullptr;
        double nearest = Constants::MATH_INFINITY;
        for (const MepNetworkEdge* const edge : m_RejoinedEdges)
        {
            const double distance = (place - edge->GetStartPoint()).Cross(edge->GetDirection()).GetLength();
            // A curve counts only where the place lies between its ends; of several, the one whose
            // axis is nearest is taken. Null when there is none, which HaveTapsAPlace takes as a
            // failure.
            if (distance >= nearest || !IsAlong({edge->GetStartPoint(), edge->GetEndPoint()}, place))
                continue;
            main = edge;
            nearest = distance;
        }
        return main;
    }

    // Whether there is a curve, after the move, wherever something is joined along one.
    bool MepNetworkGraph::HaveTapsAPlace(const CurveEnds& curveEnds) const
    {
        std::set<ElementId> changedIds;
        // These curves keep their vertices, perhaps, but a fitting with other sizes takes away a
        // part of their length, and with it the place of a tap.
        for (const auto& [edge, ends] : curveEnds)
            changedIds.insert(edge->GetCurveId());
        return std::ranges::all_of(GetTapped(std::move(changedIds)), [&](const IConnector* connector) {
            const Vector3d place = GetConnectorOrigin(*connector);
            const MepNetworkEdge* const main = FindNewMain(*Converter::ToMepCurve(connector->GetOwnerElement()), place);
            // The shortened ends count where there are any. If a curve from 0 to 1000 is left from
            // 80 to 930, a tap at 50 has lost its place, though the edge still covers it.
            const auto changed = curveEnds.find(main);
            return main && (changed == curveEnds.end() || IsAlong(changed->second, place));
        });
    }

    // False when more than curves has to be joined.
    bool MepNetworkGraph::MakeAnew(MepNetworkVertex& vertex)
    {
        const IMepFitting* const former = Converter::ToMepFitting(m_pDocument->GetElement(vertex.GetOwnerId()));
        if (!FittingPartTypeUtils::IsElbowFitting(former) && !FittingPartTypeUtils::IsTeeFitting(former) && !FittingPartTypeUtils::IsCrossFitting(former))
            return false;
        // Everything related to the vertex is going to be deleted. Transitions may go, as the new
        // fitting brings its own; a device or another fitting joined there would be lost, so it
        // refuses.
        for (const ElementId& id : vertex.GetRelatedMepInstanceIds())
            if (id != vertex.GetOwnerId() && !FittingPartTypeUtils::IsTransitionFitting(Converter::ToMepFitting(m_pDocument->GetElement(id))))
                return false;
        vertex.SetNeedsNewFitting(true);
        m_DeletedIds.insert(m_DeletedIds.end(), vertex.GetRelatedMepInstanceIds().begin(), vertex.GetRelatedMepInstanceIds().end());
        return true;
    }

    // As the fitting's connectors; of one that is still to be made the run comes first, of a cross the one with the
    // largest curve.
    void MepNetworkGraph::AdjustEdgeOrderInVertex(MepNetworkVertex& vertex)
    {
        std::vector<MepNetworkEdge*> edges = vertex.GetEdges();
        std::vector<MepNetworkEdge*> ordered;
        // The edge is taken out of the copied list, so that a second connector facing the same way
        // can't claim it again.
        const auto take = [&](auto isMeant) {
            const auto found = std::ranges::find_if(edges, isMeant);
            if (found == edges.end())
                return;
            ordered.push_back(*found);
            edges.erase(found);
        };
        // The connector's axis points out of the fitting, and IsOpposite turns its second argument
        // round. Handing it the negated axis therefore asks whether the curve leaves in the
        // connector's direction.
        if (!vertex.NeedsNewFitting())
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(std::as_const(*m_pDocument).GetElement(vertex.GetOwnerId())))
                take([&](const MepNetworkEdge* edge) { return connector && IsOpposite(edge->GetWayOut(vertex), -connector->GetCoordinate().GetZ()); });
        else if (edges.size() > 2)
            for (size_t i = 0; i < edges.size() && ordered.empty(); ++i)
                for (size_t j = i + 1; j < edges.size() && ordered.empty(); ++j)
                    if (IsOpposite(edges[i]->GetWayOut(vertex), edges[j]->GetWayOut(vertex)))
                        ordered = {edges[i], edges[j]};
        // What found no match is added in its former order, so that no curve gets lost at the
        // vertex.
        for (MepNetworkEdge* const edge : vertex.GetEdges())
            if (std::ranges::find(ordered, edge) == ordered.end())
                ordered.push_back(edge);
        if (vertex.NeedsNewFitting() && ordered.size() == 3 && TavoFittingUtils::IsRunTurned(GetJoint(*ordered[0], vertex), GetJoint(*ordered[2], vertex)))
            std::swap(ordered[0], ordered[1]);
        const auto getArea = [&](const MepNetworkEdge* edge) {
            const FittingJoint joint = GetJoint(*edge, vertex);
            return joint.Section ? joint.Section->GetArea() : 0;
        };
        // If the largest curve is among the branches, the two pairs change roles. Ways out at 0,
        // 180, 90 and 270 degrees become 90, 270, 180 and 0, so the third is still a quarter turn
        // ahead of the first. With equal areas the first maximum is found, and the run stays.
        if (vertex.NeedsNewFitting() && ordered.size() == 4 && std::ranges::max_element(ordered, {}, getArea) - ordered.begin() >= 2)
            ordered = {ordered[2], ordered[3], ordered[1], ordered[0]};
        vertex.SetEdges(std::move(ordered));
    }
} // namespace tavo
