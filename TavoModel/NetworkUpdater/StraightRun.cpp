/*
 * Finds the straight runs in which curves were turned round or have lost taps, and marks the stops
 * along them that are out of order. From such a curve the walk goes both ways, through fittings
 * and devices, to the next curve on the same axis. Each stop is then reduced to an interval along
 * the run's direction, and the middles of these are compared with the order in which the stops
 * were met. The walk uses the former directions, so a curve that now points backwards still
 * belongs to its run.
 */
#include "TavoModel/NetworkUpdater/StraightRun.h"

#include <algorithm>
#include <ranges>
#include <unordered_set>

#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;
    using Stop = StraightRun::Stop;

    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;

        // An edge that now points along -X and is reversed gives +X.
        Vector3d GetFormerDirection(const MepNetworkEdge& edge)
        {
            return edge.IsReversed() ? -edge.GetDirection() : edge.GetDirection();
        }

        // How far what stands at the vertex reaches along the direction. Of what is joined to it, only connectors along the direction count.
        Intervald GetExtent(const MepNetworkGraph& graph, const MepNetworkVertex& vertex, const Vector3d& direction)
        {
            Intervald extent;
            if (vertex.IsCurveEnd())
                extent.Merge(vertex.GetPosition().Dot(direction));
            const auto merge = [&](const ElementId& id, bool onlyAlong) {
                const IElement* const element = graph.GetDocument()->GetElement(id);
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                    if (connector && (!onlyAlong || Vector3dUtils::IsParallel(connector->GetCoordinate().GetZ(), direction, Eps)))
                        extent.Merge(graph.GetConnectorOrigin(*connector).Dot(direction));
            };
            // The owner of a free end is its curve, whose connectors would stretch the extent over
            // the curve's whole length. Of a fitting or device every connector counts, those to
            // the side too.
            if (vertex.IsMepInstance())
                merge(vertex.GetOwnerId(), false);
            for (const ElementId& id : vertex.GetRelatedMepInstanceIds())
                merge(id, true);
            return extent;
        }

        // The curve that leaves the vertex that way: of several the one nearest to the axis.
        MepNetworkEdge* FindEdgeStraightOn(const MepNetworkVertex& vertex, const Vector3d& straightOn, const Vector3d& pointOnAxis)
        {
            MepNetworkEdge* next = nullptr;
            double nearest = Constants::MATH_INFINITY;
            for (MepNetworkEdge* const edge : vertex.GetEdges())
            {
                const bool isStart = edge->GetStartVertex() == &vertex;
                // Points away from the vertex, whichever end of the edge lies there. For the edge
                // that the walk came by it is opposite to straightOn, so the angle test below
                // keeps the walk from turning back.
                const Vector3d wayOut = GetFormerDirection(*edge) * (isStart ? 1 : -1);
                const double distance = ((isStart ? edge->GetStartPoint() : edge->GetEndPoint()) - pointOnAxis).Cross(straightOn).GetLength();
                // At equal distances the edge that comes first in the vertex's list is kept.
                if (Vector3dUtils::GetAngle(wayOut, straightOn) > TavoConstants::TavoAngleRadianTolerance || distance >= nearest)
                    continue;
                next = edge;
                nearest = distance;
            }
            return next;
        }

        // The curve that the run goes on with behind the vertex, and all that it passes on the way there. Where fittings or devices are joined
        // without a curve, that is at another vertex.
        MepNetworkEdge* PassThrough(const MepNetworkGraph& graph, const MepNetworkEdge& edge, MepNetworkVertex*& vertex, std::vector<ElementId>& passedIds)
        {
            // The vertex is changed only when a next edge is found; otherwise the caller keeps the
            // one it passed in. The ids are filled in either case, from the near side outwards.
            const bool isStart = edge.GetStartVertex() == vertex;
            const Vector3d straightOn = GetFormerDirection(edge) * (isStart ? -1 : 1);
            const Vector3d pointOnAxis = isStart ? edge.GetStartPoint() : edge.GetEndPoint();
            passedIds = {vertex->GetOwnerId()};
            while (true)
            {
                // The first vertex is taken as given, since a bare joint has no owner to find it
                // by. An element met later may have no vertex; the walk then goes on through its
                // port.
                MepNetworkVertex* const passed = passedIds.size() == 1 ? vertex : graph.GetVertex(passedIds.back());
                if (MepNetworkEdge* const next = passed ? FindEdgeStraightOn(*passed, straightOn, pointOnAxis) : nullptr)
                {
                    vertex = passed;
                    return next;
                }
                const IConnector* const port = vertex->IsMepInstance() ? graph.FindPort(passedIds.back(), straightOn, pointOnAxis) : nullptr;
                const IConnector* const partner = ConnectorUtils::GetPartner(port, Joined::InNetwork);
                const IElement* const element = partner ? partner->GetOwnerElement() : nullptr;
                // The walk ends where nothing is joined, where the partner isn't a fitting or
                // device, or where an element comes up again, which would otherwise make the loop
                // endless.
                if (!element || !Converter::ToMepInstance(element) || std::ranges::find(passedIds, element->GetElementId()) != passedIds.end())
                    return nullptr;
                passedIds.push_back(element->GetElementId());
            }
        }

        // The result has one stop more than edges: Stops[i] and Stops[i + 1] lie at the two ends
        // of Edges[i], in the run's direction. GetCrossedRuns relies on this for its indices.
        StraightRun GetStraightRun(const MepNetworkGraph& graph, MepNetworkEdge& base)
        {
            StraightRun run{{&base}, {}, GetFormerDirection(base)};
            std::unordered_set<const MepNetworkEdge*> passed{&base};
            for (const bool isForward : {false, true})
            {
                MepNetworkEdge* edge = &base;
                MepNetworkVertex* vertex = isForward ? base.GetEndVertex() : base.GetStartVertex();
                while (edge)
                {
                    Stop& stop = run.Stops.emplace_back(Stop{{vertex, vertex}, {}, GetExtent(graph, *vertex, run.Direction), false});
                    edge = PassThrough(graph, *edge, vertex, stop.OwnerIds);
                    // PassThrough may have moved on to another vertex. Going back, that one comes
                    // earlier in the run, so it takes place 0; going forward it takes place 1.
                    stop.Vertices[isForward ? 1 : 0] = vertex;
                    if (!edge || !passed.insert(edge).second) // damaged documents can lead back
                        break;
                    run.Edges.push_back(edge);
                    vertex = edge->GetOtherVertex(vertex);
                }
                if (!isForward)
                {
                    // Going back from B over A1 to A2 gives B, A1, A2. Turned round, this is A2,
                    // A1, B, and the forward walk can append behind B.
                    std::ranges::reverse(run.Edges);
                    std::ranges::reverse(run.Stops);
                }
            }
            return run;
        }
    } // namespace

    // Gives the joined connectors on the curve's side that no longer lie between the ends of its
    // edge.
    std::vector<const IConnector*> FindLostTaps(const MepNetworkGraph& graph, const MepNetworkEdge& edge)
    {
        const IElement* const curve = graph.GetDocument()->GetElement(edge.GetCurveId());
        std::vector<const IConnector*> lost;
        std::ranges::copy_if(ConnectorUtils::GetAllConnectors(curve), std::back_inserter(lost), [&](const IConnector* connector) {
            return connector && connector->GetConnectorType() == ConnectorType::Curve && ConnectorUtils::GetPartner(connector, Joined::InNetwork) &&
                   !MepNetworkGraph::IsPointBetween(edge.GetStartPoint(), edge.GetEndPoint(), graph.GetConnectorOrigin(*connector));
        });
        return lost;
    }

    std::vector<StraightRun> GetCrossedRuns(const MepNetworkGraph& graph)
    {
        std::vector<StraightRun> runs;
        std::unordered_set<const MepNetworkEdge*> examined;
        for (const auto& reversed : graph.GetEdges())
        {
            // A curve that an earlier run holds is skipped, so a run with several reversed curves
            // is reported once.
            if ((!reversed->IsReversed() && FindLostTaps(graph, *reversed).empty()) || examined.contains(reversed.get()))
                continue;
            StraightRun& run = runs.emplace_back(GetStraightRun(graph, *reversed));
            examined.insert(run.Edges.begin(), run.Edges.end());
            double furthest = Constants::MATH_NEGINFINITY;
            for (Stop& stop : run.Stops)
            {
                // With middles at 0, 500, 300 and 800, this pass marks the stop at 300, as 500
                // came before it. The pass from the other end marks the one at 500, so both
                // partners of a swap are found.
                stop.IsCrossed = stop.Extent.Middle() < furthest;
                furthest = std::max(furthest, stop.Extent.Middle());
            }
            double nearest = Constants::MATH_INFINITY;
            for (Stop& stop : std::views::reverse(run.Stops))
            {
                stop.IsCrossed |= stop.Extent.Middle() > nearest;
                nearest = std::min(nearest, stop.Extent.Middle());
            }
            for (size_t i = 0; i < run.Edges.size(); ++i)
            {
                // The middles can still be in order when the curve between them has turned round,
                // so its two stops are marked regardless.
                if (run.Edges[i]->IsReversed())
                    run.Stops[i].IsCrossed = run.Stops[i + 1].IsCrossed = true;
                for (const IConnector* const lost : FindLostTaps(graph, *run.Edges[i]))
                    for (size_t j = 0; j < run.Stops.size(); ++j)
                    {
                        // Stops up to i belong before a tap of edge i, later ones behind it. With
                        // i = 1 and the tap at 400, Stops[1] at 450 has a way of 50 and is marked;
                        // Stops[2] at 900 has 500 and is not.
                        const double way = run.Stops[j].Extent.Middle() - graph.GetConnectorOrigin(*lost).Dot(run.Direction);
                        run.Stops[j].IsCrossed |= j <= i ? way > 0 : way < 0;
                    }
            }
        }
        return runs;
    }
} // namespace tavo
