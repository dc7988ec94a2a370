// Which moves the network allows.
#include <algorithm>
#include <array>

#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModel/NetworkUpdater/StraightRun.h"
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
    using Stop = StraightRun::Stop;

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

        bool IsCrossableFitting(const IMepFitting& fitting)
        {
            using enum FittingPartType;
            constexpr FittingPartType firstSpecialPart{101}, secondSpecialPart{102}; // nothing sizes or places them
            constexpr FittingPartType unzoomedPart{300};                             // drawn in its own size always
            constexpr std::array uncrossable{NotSet, Cap, Trap, Union, firstSpecialPart, secondSpecialPart, unzoomedPart};
            return std::ranges::find(uncrossable, fitting.GetFittingPartType()) == uncrossable.end();
        }

        // Of all that comes past a neighbour, or lies at a reversed curve.
        template <class Test>
        bool IsAnyCrossed(const MepNetworkGraph& graph, Test isMeant)
        {
            return std::ranges::any_of(GetCrossedRuns(graph), [&](const StraightRun& run) {
                return std::ranges::any_of(run.Stops, [&](const Stop& stop) { return stop.IsCrossed && isMeant(run, stop); });
            });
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

    // A valve may be crossed only from inside a straight run, not at its ends.
    bool MepNetworkGraph::IsCrossIllegalDevice() const
    {
        return IsAnyCrossed(*this, [&](const StraightRun& run, const Stop& stop) {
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
        return IsAnyCrossed(*this, [&](const StraightRun&, const Stop& stop) {
            return std::ranges::any_of(stop.OwnerIds, [&](const ElementId& id) {
                const IMepFitting* const fitting = Converter::ToMepFitting(m_pDocument->GetElement(id));
                return fitting && !IsCrossableFitting(*fitting);
            });
        });
    }

    bool MepNetworkGraph::IsCrossIncompleteConnectedFitting() const
    {
        return IsAnyCrossed(*this, [&](const StraightRun&, const Stop& stop) {
            return std::ranges::any_of(stop.OwnerIds, [&](const ElementId& id) {
                const IElement* const element = m_pDocument->GetElement(id);
                return Converter::ToMepFitting(element) && ConnectorUtils::HasUnconnectedConnector(element);
            });
        });
    }

    // Whether something that comes past a neighbour would lie in another fitting or valve of its straight run.
    bool MepNetworkGraph::HasCoincidentFitting() const
    {
        return std::ranges::any_of(GetCrossedRuns(*this), [&](StraightRun run) {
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
} // namespace tavo
