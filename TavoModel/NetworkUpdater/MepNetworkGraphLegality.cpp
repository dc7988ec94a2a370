// Which moves the network allows.
#include <algorithm>
#include <array>
#include <ranges>

#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModelInterface/ConnectorUtils.h"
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

    // Of all that comes past a partner, or lies at a reversed curve.
    template <class Test>
    bool MepNetworkGraph::IsAnyCrossed(Test isMeant) const
    {
        return std::ranges::any_of(GetCrossedRuns(), [&](const StraightRun& run) {
            return std::ranges::any_of(run.Stops, [&](const Stop& stop) { return stop.IsCrossed && isMeant(run, stop); });
        });
    }

    // A valve may be crossed only from inside a straight run, not at its ends.
    bool MepNetworkGraph::IsCrossIllegalDevice() const
    {
        return IsAnyCrossed([&](const StraightRun& run, const Stop& stop) {
            const auto isBeyond = [&](const Stop& other) { return other.Extent.Middle() > stop.Extent.Middle(); };
            const auto isBefore = [&](const Stop& other) { return other.Extent.Middle() < stop.Extent.Middle(); };
            const bool isAtEnd = &stop == &run.Stops.front() || &stop == &run.Stops.back() || std::ranges::none_of(run.Stops, isBeyond) ||
                                 std::ranges::none_of(run.Stops, isBefore);
            return std::ranges::any_of(stop.OwnerIds, [&](const ElementId& id) {
                const IMepDevice* const device = Converter::ToMepDevice(m_pDocument->GetElement(id));
                return device && (isAtEnd || !IsCrossableDevice(*device));
            });
        });
    }

    bool MepNetworkGraph::IsCrossIllegalFitting() const
    {
        return IsAnyCrossed([&](const StraightRun&, const Stop& stop) {
            return std::ranges::any_of(stop.OwnerIds, [&](const ElementId& id) {
                const IMepFitting* const fitting = Converter::ToMepFitting(m_pDocument->GetElement(id));
                return fitting && !IsCrossableFitting(fitting);
            });
        });
    }

    bool MepNetworkGraph::IsCrossIncompleteConnectedFitting() const
    {
        return IsAnyCrossed([&](const StraightRun&, const Stop& stop) {
            return std::ranges::any_of(stop.OwnerIds, [&](const ElementId& id) {
                const IElement* const element = m_pDocument->GetElement(id);
                return Converter::ToMepFitting(element) && ConnectorUtils::HasUnconnectedConnector(element);
            });
        });
    }

    // Whether something that comes past a partner would lie in another fitting or valve of its straight run.
    bool MepNetworkGraph::HasCoincidentFitting() const
    {
        return std::ranges::any_of(GetCrossedRuns(), [&](StraightRun run) {
            std::erase_if(run.Stops, [&](const Stop& stop) {
                return std::ranges::none_of(stop.OwnerIds, [&](const ElementId& id) {
                    const IElement* const element = m_pDocument->GetElement(id);
                    const IMepDevice* const device = Converter::ToMepDevice(element);
                    return device ? IsCrossableDevice(*device) : Converter::ToMepFitting(element) != nullptr;
                });
            });
            std::ranges::stable_sort(run.Stops, {}, [](const Stop& stop) { return stop.Extent.Middle(); });
            return std::ranges::adjacent_find(run.Stops, [](const Stop& stop, const Stop& next) {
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

    // The curve that leaves the vertex that way: of several the one nearest to the axis.
    MepNetworkEdge* MepNetworkGraph::FindEdgeStraightOn(const MepNetworkVertex& vertex, const Vector3d& straightOn, const Vector3d& pointOnAxis) const
    {
        MepNetworkEdge* next = nullptr;
        double nearest = Constants::MATH_INFINITY;
        for (MepNetworkEdge* const edge : vertex.GetEdges())
        {
            const bool isStart = edge->GetStartVertex() == &vertex;
            const Vector3d wayOut = GetFormerDirection(*edge) * (isStart ? 1 : -1);
            const double distance = ((isStart ? edge->GetStartPoint() : edge->GetEndPoint()) - pointOnAxis).Cross(straightOn).GetLength();
            if (Vector3dUtils::GetAngle(wayOut, straightOn) > TavoConstants::TavoAngleRadianTolerance || distance >= nearest)
                continue;
            next = edge;
            nearest = distance;
        }
        return next;
    }

    // The curve that the run goes on with behind the vertex, and all that it passes on the way there. Where fittings or devices are joined
    // without a curve, that is at another vertex.
    MepNetworkEdge* MepNetworkGraph::PassThrough(const MepNetworkEdge& edge, MepNetworkVertex*& vertex, std::vector<ElementId>& passedIds) const
    {
        const bool isStart = edge.GetStartVertex() == vertex;
        const Vector3d straightOn = GetFormerDirection(edge) * (isStart ? -1 : 1);
        const Vector3d pointOnAxis = isStart ? edge.GetStartPoint() : edge.GetEndPoint();
        passedIds = {vertex->GetOwnerId()};
        while (true)
        {
            MepNetworkVertex* const passed = passedIds.size() == 1 ? vertex : GetVertex(passedIds.back());
            if (MepNetworkEdge* const next = passed ? FindEdgeStraightOn(*passed, straightOn, pointOnAxis) : nullptr)
            {
                vertex = passed;
                return next;
            }
            const IConnector* const port = vertex->IsMepInstance() ? FindPort(passedIds.back(), straightOn, pointOnAxis) : nullptr;
            const IConnector* const partner = ConnectorUtils::GetPartner(port, Joined::InNetwork);
            const IElement* const element = partner ? partner->GetOwnerElement() : nullptr;
            if (!element || !Converter::ToMepInstance(element) || std::ranges::find(passedIds, element->GetElementId()) != passedIds.end())
                return nullptr;
            passedIds.push_back(element->GetElementId());
        }
    }

    MepNetworkGraph::StraightRun MepNetworkGraph::GetStraightRun(MepNetworkEdge& base) const
    {
        StraightRun run{{&base}, {}, GetFormerDirection(base)};
        for (const bool isForward : {false, true})
        {
            MepNetworkEdge* edge = &base;
            MepNetworkVertex* vertex = isForward ? base.GetEndVertex() : base.GetStartVertex();
            while (edge)
            {
                Stop& stop = run.Stops.emplace_back(Stop{{vertex, vertex}, {}, GetVertexProjectIntervald(*vertex, run.Direction), false});
                edge = PassThrough(*edge, vertex, stop.OwnerIds);
                stop.Vertices[isForward ? 1 : 0] = vertex;
                if (!edge)
                    break;
                run.Edges.push_back(edge);
                vertex = edge->GetOtherVertex(vertex);
            }
            if (!isForward)
            {
                std::ranges::reverse(run.Edges);
                std::ranges::reverse(run.Stops);
            }
        }
        return run;
    }

    // Reversed, or drawn back from something that is joined along it.
    bool MepNetworkGraph::IsOutOfOrder(const MepNetworkEdge& edge) const
    {
        if (edge.IsReversed())
            return true;
        const IElement* const curve = m_pDocument->GetElement(edge.GetCurveId());
        return std::ranges::any_of(ConnectorUtils::GetAllConnectors(curve), [&](const IConnector* connector) {
            return connector && connector->GetConnectorType() == ConnectorType::Curve && ConnectorUtils::GetPartner(connector, Joined::InNetwork) &&
                   !IsPointBetween(edge.GetStartPoint(), edge.GetEndPoint(), GetConnectorOrigin(*connector));
        });
    }

    std::vector<MepNetworkGraph::StraightRun> MepNetworkGraph::GetCrossedRuns() const
    {
        std::vector<StraightRun> runs;
        std::unordered_set<const MepNetworkEdge*> examined;
        for (const auto& reversed : m_Edges)
        {
            if (!IsOutOfOrder(*reversed) || examined.contains(reversed.get()))
                continue;
            StraightRun& run = runs.emplace_back(GetStraightRun(*reversed));
            examined.insert(run.Edges.begin(), run.Edges.end());
            double furthest = Constants::MATH_NEGINFINITY;
            for (Stop& stop : run.Stops)
            {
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
                if (run.Edges[i]->IsReversed())
                    run.Stops[i].IsCrossed = run.Stops[i + 1].IsCrossed = true;
        }
        return runs;
    }
} // namespace tavo
