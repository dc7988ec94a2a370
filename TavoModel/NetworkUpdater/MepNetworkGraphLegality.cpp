// Which moves the network allows.
#include <algorithm>
#include <array>

#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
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

    // A valve may be crossed only from inside a straight run, not at its ends.
    bool MepNetworkGraph::IsCrossIllegalDevice() const
    {
        return std::ranges::any_of(m_ReversedCurveDevices, [&](const IMepDevice* device) -> bool {
            if (!IsCrossableDevice(*device))
                return true;
            const MepNetworkVertex* const vertex = GetVertex(device->GetElementId());
            if (!vertex || vertex->GetEdges().size() != 2)
                return Warn(L"阀门顶点不是应该有两条边吗?");
            const std::vector<MepNetworkVertex*> run = GetCollinearVertexs(vertex->GetEdges().front());
            if (run.size() < 3)
                return Warn(L"collinearVertexs size is less than 3?");
            return vertex == run.front() || vertex == run.back();
        });
    }

    bool MepNetworkGraph::IsCrossIllegalFitting() const
    {
        return !std::ranges::all_of(m_ReversedCurveFittings, IsCrossableFitting);
    }

    bool MepNetworkGraph::IsCrossIncompleteConnectedFitting() const
    {
        return std::ranges::any_of(m_ReversedCurveFittings,
                                   [](const IMepFitting* fitting) { return ConnectorUtils::HasUnconnectedConnector(fitting->GetOwnerElement()); });
    }

    bool MepNetworkGraph::IsCrossableValveVertex(const MepNetworkVertex& vertex) const
    {
        const IMepDevice* const device = vertex.IsDevice() ? Converter::ToMepDevice(m_pDocument->GetElement(vertex.GetOwnerId())) : nullptr;
        return device && IsCrossableDevice(*device);
    }

    // Whether a fitting at a reversed curve would lie in another fitting or valve of its straight run.
    bool MepNetworkGraph::HasCoincidentFitting() const
    {
        std::set<const MepNetworkEdge*> examined;
        for (const auto& reversedEdge : m_Edges)
        {
            if (!reversedEdge->IsReversed() || examined.contains(reversedEdge.get()))
                continue;
            std::set<const MepNetworkVertex*> obstacles;
            std::set<const MepNetworkVertex*> reversedFittings;
            for (const MepNetworkEdge* const edge : GetCollinearEdges(reversedEdge.get()))
            {
                examined.insert(edge);
                for (const MepNetworkVertex* const vertex : {edge->GetStartVertex(), edge->GetEndVertex()})
                {
                    if (vertex->IsFitting() || IsCrossableValveVertex(*vertex))
                        obstacles.insert(vertex);
                    if (vertex->IsFitting() && edge->IsReversed())
                        reversedFittings.insert(vertex);
                }
            }
            const Vector3d direction = reversedEdge->GetDirection();
            for (const MepNetworkVertex* const fitting : reversedFittings)
            {
                const Intervald extent = GetVertexProjectIntervald(*fitting, direction);
                for (const MepNetworkVertex* const obstacle : obstacles)
                    if (obstacle != fitting && extent.IsIntersect(GetVertexProjectIntervald(*obstacle, direction), Eps))
                        return true;
            }
        }
        return false;
    }

    // How far what stands at the vertex reaches along the direction. Of what is joined to it, only connectors along the direction count.
    Intervald MepNetworkGraph::GetVertexProjectIntervald(const MepNetworkVertex& vertex, const Vector3d& direction) const
    {
        Intervald extent;
        const auto merge = [&](const ElementId& id, bool onlyAlong) {
            const IElement* const element = m_pDocument->GetElement(id);
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                if (connector && (!onlyAlong || Vector3dUtils::IsParallel(connector->GetCoordinate().GetZ(), direction, Eps)))
                    extent.Merge(GetConnectorOrigin(*connector).Dot(direction));
        };
        merge(vertex.GetOwnerId(), false);
        for (const ElementId& id : vertex.GetRelatedMepInstanceIds())
            merge(id, true);
        return extent;
    }

    // --- straight runs ---

    std::set<MepNetworkEdge*> MepNetworkGraph::GetCollinearEdges(MepNetworkEdge* base) const
    {
        if (!base)
            return Warn(L"baseEdge为空");
        std::set<MepNetworkEdge*> run{base};
        std::vector<MepNetworkEdge*> waiting{base};
        while (!waiting.empty())
        {
            const MepNetworkEdge& edge = *waiting.back();
            waiting.pop_back();
            for (const MepNetworkVertex* const vertex : {edge.GetStartVertex(), edge.GetEndVertex()})
                for (MepNetworkEdge* const neighbour : vertex->GetEdges())
                    if (Vector3dUtils::IsParallel(neighbour->GetDirection(), edge.GetDirection(), Eps) && run.insert(neighbour).second)
                        waiting.push_back(neighbour);
        }
        return run;
    }

    std::vector<MepNetworkVertex*> MepNetworkGraph::GetCollinearVertexs(MepNetworkEdge* base) const
    {
        if (!base)
            return Warn(L"baseEdge为空");
        const Vector3d direction = base->GetDirection();
        const auto isAlong = [](double component) { return std::abs(component) > Eps; };
        const Vector3d axis = isAlong(direction.GetX()) ? Vector3d::UnitX : isAlong(direction.GetY()) ? Vector3d::UnitY : Vector3d::UnitZ;
        std::map<double, MepNetworkVertex*> byPlace;
        for (const MepNetworkEdge* const edge : GetCollinearEdges(base))
            for (MepNetworkVertex* const vertex : {edge->GetStartVertex(), edge->GetEndVertex()})
                byPlace.try_emplace(vertex->GetPosition().Dot(axis), vertex);
        std::vector<MepNetworkVertex*> vertices;
        for (const auto& [place, vertex] : byPlace)
            vertices.push_back(vertex);
        return vertices;
    }
} // namespace tavo
