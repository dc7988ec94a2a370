// Which moves the network allows.
#include <algorithm>
#include <array>
#include <deque>
#include <ranges>

#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FollowingMoves.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;

        // A valve that sits in a straight pipe or duct: its two ends face away from each other, and both are connected.
        bool IsCrossableDevice(const IMepDevice& device)
        {
            using Categories = TavoCategoryUniIdentities;
            constexpr std::array valves{Categories::BICU_PLUMBING_PIPE_VALVE, Categories::BICU_HVAC_PIPE_VALVE, Categories::BICU_HVAC_DUCT_VALVE};
            if (std::ranges::find(valves, device.GetCategoryUid()) == valves.end())
                return false;
            std::vector<const IConnector*> ends;
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(device.GetOwnerElement()))
                if (connector && (connector->GetConnectorDomain() == ConnectorDomain::Duct || connector->GetConnectorDomain() == ConnectorDomain::Piping))
                    ends.push_back(connector);
            return ends.size() == 2 && ends[0]->IsConnected() && ends[1]->IsConnected() &&
                   Vector3dUtils::IsParallel(ends[0]->GetBaseCoordinate().GetZ(), ends[1]->GetBaseCoordinate().GetZ(), Eps);
        }

        // Caps, traps, unions, and what families give no other part type than these.
        bool IsCrossableFitting(const IMepFitting* fitting)
        {
            constexpr std::array uncrossable{-1, 5, 6, 100, 101, 102, 300};
            return std::ranges::find(uncrossable, static_cast<int>(fitting->GetFittingPartType())) == uncrossable.end();
        }

        Vector3d GetFormerDirection(const MepNetworkEdge& edge)
        {
            return edge.IsReversed() ? -edge.GetDirection() : edge.GetDirection();
        }
    } // namespace

    bool MepNetworkGraph::IsNetworkMoveLegal(std::wstring* reason) const
    {
        const wchar_t* const found = !HasReversedMepCurve()                ? nullptr
                                     : IsCrossIllegalDevice()              ? L"跨设备"
                                     : IsCrossIllegalFitting()             ? L"跨P、S弯"
                                     : HasCoincidentFitting()              ? L"存在重合的管件"
                                     : IsCrossIncompleteConnectedFitting() ? L"跨不完全连接的管件"
                                                                           : nullptr;
        if (found && reason)
            *reason = found;
        return !found;
    }

    bool MepNetworkGraph::HasReversedMepCurve() const
    {
        return std::ranges::any_of(m_Edges, &MepNetworkEdge::IsReversed);
    }

    // Of all that comes past a neighbour, or lies at a reversed curve.
    template <class Test>
    bool MepNetworkGraph::IsAnyCrossed(Test isMeant) const
    {
        return std::ranges::any_of(GetCrossedRuns(), [&](const CrossedRun& run) {
            return std::ranges::any_of(run.Stops, [&](const CrossedRun::Stop& stop) { return stop.IsCrossed && isMeant(run, stop); });
        });
    }

    // A valve may be crossed only from inside a straight run, not at its ends.
    bool MepNetworkGraph::IsCrossIllegalDevice() const
    {
        return IsAnyCrossed([&](const CrossedRun& run, const CrossedRun::Stop& stop) {
            const auto isBeyond = [&](const CrossedRun::Stop& other) { return other.Extent.Middle() > stop.Extent.Middle(); };
            const auto isBefore = [&](const CrossedRun::Stop& other) { return other.Extent.Middle() < stop.Extent.Middle(); };
            return stop.Vertex->IsDevice() && (!IsCrossableValveVertex(*stop.Vertex) || &stop == &run.Stops.front() || &stop == &run.Stops.back() ||
                                               std::ranges::none_of(run.Stops, isBeyond) || std::ranges::none_of(run.Stops, isBefore));
        });
    }

    bool MepNetworkGraph::IsCrossIllegalFitting() const
    {
        return IsAnyCrossed([&](const CrossedRun&, const CrossedRun::Stop& stop) {
            const IMepFitting* const fitting = Converter::ToMepFitting(m_pDocument->GetElement(stop.Vertex->GetOwnerId()));
            return fitting && !IsCrossableFitting(fitting);
        });
    }

    bool MepNetworkGraph::IsCrossIncompleteConnectedFitting() const
    {
        return IsAnyCrossed([&](const CrossedRun&, const CrossedRun::Stop& stop) {
            return stop.Vertex->IsFitting() && ConnectorUtils::HasUnconnectedConnector(m_pDocument->GetElement(stop.Vertex->GetOwnerId()));
        });
    }

    bool MepNetworkGraph::IsCrossableValveVertex(const MepNetworkVertex& vertex) const
    {
        const IMepDevice* const device = vertex.IsDevice() ? Converter::ToMepDevice(m_pDocument->GetElement(vertex.GetOwnerId())) : nullptr;
        return device && IsCrossableDevice(*device);
    }

    // Whether something that comes past a neighbour would lie in another fitting or valve of its straight run.
    bool MepNetworkGraph::HasCoincidentFitting() const
    {
        return std::ranges::any_of(GetCrossedRuns(), [&](CrossedRun run) {
            std::erase_if(run.Stops, [&](const CrossedRun::Stop& stop) { return !stop.Vertex->IsFitting() && !IsCrossableValveVertex(*stop.Vertex); });
            std::ranges::stable_sort(run.Stops, {}, [](const CrossedRun::Stop& stop) { return stop.Extent.Middle(); });
            return std::ranges::adjacent_find(run.Stops, [](const CrossedRun::Stop& stop, const CrossedRun::Stop& next) {
                       return (stop.IsCrossed || next.IsCrossed) && stop.Extent.IsIntersect(next.Extent, Eps);
                   }) != run.Stops.end();
        });
    }

    // How far what stands at the vertex reaches along the direction. Of what is joined to it, only connectors along the direction count.
    Intervald MepNetworkGraph::GetVertexProjectIntervald(const MepNetworkVertex& vertex, const Vector3d& direction) const
    {
        Intervald extent;
        if (vertex.IsCurveEnd())
            extent.Merge(vertex.GetPosition().Dot(direction));
        const auto merge = [&](const ElementId& id, bool onlyAlong) {
            const IElement* const element = m_pDocument->GetElement(id);
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                if (connector && (!onlyAlong || Vector3dUtils::IsParallel(connector->GetCoordinate().GetZ(), direction, Eps)))
                    extent.Merge(GetConnectorOrigin(*connector).Dot(direction));
        };
        if (vertex.IsMepInstance())
            merge(vertex.GetOwnerId(), false);
        for (const ElementId& id : vertex.GetRelatedMepInstanceIds())
            merge(id, true);
        return extent;
    }

    // --- straight runs ---

    // The curve that leaves the vertex straight on: of several the one nearest to the edge's axis.
    MepNetworkEdge* MepNetworkGraph::FindNextCollinearEdge(const MepNetworkEdge& edge, const MepNetworkVertex& vertex) const
    {
        const auto getWayOut = [&](const MepNetworkEdge& each) { return GetFormerDirection(each) * (each.GetStartVertex() == &vertex ? 1 : -1); };
        const auto getEnd = [&](const MepNetworkEdge& each) { return each.GetStartVertex() == &vertex ? each.GetStartPoint() : each.GetEndPoint(); };
        const Vector3d straightOn = -getWayOut(edge);
        MepNetworkEdge* next = nullptr;
        double nearest = Constants::MATH_INFINITY;
        for (MepNetworkEdge* const each : vertex.GetEdges())
        {
            const double distance = (getEnd(*each) - getEnd(edge)).Cross(straightOn).GetLength();
            if (each == &edge || getWayOut(*each).Dot(straightOn) <= 0 ||
                Vector3dUtils::GetAngle(getWayOut(*each), straightOn) > TavoConstants::TavoAngleRadianTolerance || distance >= nearest)
                continue;
            next = each;
            nearest = distance;
        }
        return next;
    }

    std::vector<MepNetworkEdge*> MepNetworkGraph::GetCollinearEdges(MepNetworkEdge* base) const
    {
        if (!base)
            return Warn(L"baseEdge为空");
        std::deque<MepNetworkEdge*> run{base};
        const MepNetworkVertex* vertex = base->GetStartVertex();
        while (MepNetworkEdge* const next = FindNextCollinearEdge(*run.front(), *vertex))
        {
            run.push_front(next);
            vertex = next->GetOtherVertex(vertex);
        }
        vertex = base->GetEndVertex();
        while (MepNetworkEdge* const next = FindNextCollinearEdge(*run.back(), *vertex))
        {
            run.push_back(next);
            vertex = next->GetOtherVertex(vertex);
        }
        return {run.begin(), run.end()};
    }

    std::vector<MepNetworkVertex*> MepNetworkGraph::GetCollinearVertexs(MepNetworkEdge* base) const
    {
        const std::vector<MepNetworkEdge*> run = GetCollinearEdges(base);
        if (run.empty())
            return {};
        // The run begins at the end of its first curve that the second one doesn't share.
        const bool isAgainst = run.size() > 1 && run[1]->HasVertex(run[0]->GetStartVertex());
        std::vector<MepNetworkVertex*> vertices{isAgainst ? run[0]->GetEndVertex() : run[0]->GetStartVertex()};
        for (const MepNetworkEdge* const edge : run)
            vertices.push_back(edge->GetOtherVertex(vertices.back()));
        return vertices;
    }

    // Reversed, or drawn back from something that is joined along it.
    bool MepNetworkGraph::IsOutOfOrder(const MepNetworkEdge& edge) const
    {
        if (edge.IsReversed())
            return true;
        const IElement* const curve = m_pDocument->GetElement(edge.GetCurveId());
        return std::ranges::any_of(ConnectorUtils::GetAllConnectors(curve), [&](const IConnector* connector) {
            const IConnector* const tap = connector && connector->GetConnectorType() == ConnectorType::Curve ? FollowingMoves::GetPartner(connector) : nullptr;
            return tap && !IsPointBetween(edge.GetStartPoint(), edge.GetEndPoint(), GetConnectorOrigin(*tap));
        });
    }

    std::vector<MepNetworkGraph::CrossedRun> MepNetworkGraph::GetCrossedRuns() const
    {
        std::vector<CrossedRun> runs;
        std::unordered_set<const MepNetworkEdge*> examined;
        for (const auto& reversed : m_Edges)
        {
            if (!IsOutOfOrder(*reversed) || examined.contains(reversed.get()))
                continue;
            CrossedRun& run = runs.emplace_back();
            run.Edges = GetCollinearEdges(reversed.get());
            examined.insert(run.Edges.begin(), run.Edges.end());
            const std::vector<MepNetworkVertex*> vertices = GetCollinearVertexs(reversed.get());
            run.Direction = GetFormerDirection(*run.Edges.front()) * (run.Edges.front()->GetStartVertex() == vertices.front() ? 1 : -1);
            for (MepNetworkVertex* const vertex : vertices)
                run.Stops.push_back({vertex, GetVertexProjectIntervald(*vertex, run.Direction), false});

            double furthest = Constants::MATH_NEGINFINITY;
            for (CrossedRun::Stop& stop : run.Stops)
            {
                stop.IsCrossed = stop.Extent.Middle() < furthest;
                furthest = std::max(furthest, stop.Extent.Middle());
            }
            double nearest = Constants::MATH_INFINITY;
            for (CrossedRun::Stop& stop : std::views::reverse(run.Stops))
            {
                stop.IsCrossed |= stop.Extent.Middle() > nearest;
                nearest = std::min(nearest, stop.Extent.Middle());
            }
            for (size_t i = 0; i < run.Edges.size(); ++i)
                if (run.Edges[i]->IsReversed())
                    run.Stops[i].IsCrossed = run.Stops[i + 1].IsCrossed = true;
        }
        return runs;
    }
} // namespace tavo
