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
    using Runs = std::vector<StraightRun>;

    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;

        // A valve that sits in a straight pipe or duct: its two ends face away from each other, and both are connected.
        bool IsCrossableDevice(const IMepDevice& device)
        {
            using Categories = TavoCategoryUniIdentities;
            // The category decides first, so a device of another category is refused before its
            // connectors are read.
            constexpr std::array valves{Categories::BICU_PLUMBING_PIPE_VALVE, Categories::BICU_HVAC_PIPE_VALVE, Categories::BICU_HVAC_DUCT_VALVE};
            if (std::ranges::find(valves, device.GetCategoryUid()) == valves.end())
                return false;
            // Only duct and piping connectors count as ends, so a connector of another domain
            // neither adds to the count of two nor has to be connected.
            std::vector<const IConnector*> ends;
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(device.GetOwnerElement()))
                if (connector && (connector->GetConnectorDomain() == ConnectorDomain::Duct || connector->GetConnectorDomain() == ConnectorDomain::Piping))
                    ends.push_back(connector);
            // The size test must stay first, because it guards the indexing of both ends: a device
            // with one or three such connectors stops here.
            return ends.size() == 2 && ends[0]->IsConnected() && ends[1]->IsConnected() &&
                   Vector3dUtils::IsParallel(ends[0]->GetBaseCoordinate().GetZ(), ends[1]->GetBaseCoordinate().GetZ(), Eps);
        }

        // Works by exclusion: a part type missing from the list may be crossed, so a newly added
        // type is allowed until it is listed here. A fitting whose type is NotSet is refused.
        bool IsCrossableFitting(const IMepFitting& fitting)
        {
            using enum FittingPartType;
            constexpr std::array uncrossable{NotSet, Cap, Trap, Union, FirstSpecial, SecondSpecial, Unzoomed};
            return std::ranges::find(uncrossable, fitting.GetFittingPartType()) == uncrossable.end();
        }

        // Of all that comes past a neighbour, or lies at a reversed curve.
        template <class Test>
        std::set<ElementId> FindCrossed(const IDocument& document, const Runs& runs, Test isMeant)
        {
            // A set, since the same element can turn up in several stops or runs and should be
            // reported once.
            std::set<ElementId> found;
            for (const StraightRun& run : runs)
                for (const Stop& stop : run.Stops)
                    if (stop.IsCrossed)
                        std::ranges::copy_if(stop.OwnerIds, std::inserter(found, found.end()),
                                             [&](const ElementId& id) { return isMeant(run, stop, document.GetElement(id)); });
            return found;
        }

        // A valve may be crossed only from inside a straight run, not at its ends.
        std::set<ElementId> FindIllegalDevices(const IDocument& document, const Runs& runs)
        {
            // The stop must arrive by reference from run.Stops, since the lambda compares its
            // address with those of the first and last stops.
            return FindCrossed(document, runs, [](const StraightRun& run, const Stop& stop, const IElement* element) {
                const IMepDevice* const device = Converter::ToMepDevice(element);
                const auto isBeyond = [&](const Stop& other) { return other.Extent.Middle() > stop.Extent.Middle(); };
                const auto isBefore = [&](const Stop& other) { return other.Extent.Middle() < stop.Extent.Middle(); };
                // Being inside is tested twice, by place in the list and by position. With middles
                // at 0, 10 and 10, the second stop is not last in the list, yet nothing lies
                // strictly beyond it, so a valve there is still illegal.
                return device && (&stop == &run.Stops.front() || &stop == &run.Stops.back() || std::ranges::none_of(run.Stops, isBeyond) ||
                                  std::ranges::none_of(run.Stops, isBefore) || !IsCrossableDevice(*device));
            });
        }

        std::set<ElementId> FindIllegalFittings(const IDocument& document, const Runs& runs)
        {
            // Elements that are not fittings pass here, as devices are judged by
            // FindIllegalDevices.
            return FindCrossed(document, runs, [](const StraightRun&, const Stop&, const IElement* element) {
                const IMepFitting* const fitting = Converter::ToMepFitting(element);
                return fitting && !IsCrossableFitting(*fitting);
            });
        }

        std::set<ElementId> FindIncompleteFittings(const IDocument& document, const Runs& runs)
        {
            return FindCrossed(document, runs, [](const StraightRun&, const Stop&, const IElement* element) {
                return Converter::ToMepFitting(element) && ConnectorUtils::HasUnconnectedConnector(element);
            });
        }

        // What comes past a neighbour and would lie in another fitting or valve of its straight run, with that.
        std::set<ElementId> FindCoincident(const IDocument& document, const Runs& runs)
        {
            // Each run is taken by value because its stops are erased and sorted below, while the
            // other checks share the original.
            for (StraightRun run : runs)
            {
                // A stop stays if at least one owner is a crossable valve or a fitting. An element
                // that converts to a device is judged as a valve only. Stops without owners are
                // dropped too, so a pair found later always has ids to report.
                std::erase_if(run.Stops, [&](const Stop& stop) {
                    return std::ranges::none_of(stop.OwnerIds, [&](const ElementId& id) {
                        const IElement* const element = document.GetElement(id);
                        const IMepDevice* const device = Converter::ToMepDevice(element);
                        return device ? IsCrossableDevice(*device) : Converter::ToMepFitting(element) != nullptr;
                    });
                });
                // Sorting by middle puts neighbours along the run next to each other, which the
                // pairwise search below relies on.
                std::ranges::stable_sort(run.Stops, {}, [](const Stop& stop) { return stop.Extent.Middle(); });
                // Two stops that overlap but are both uncrossed are ignored, so an overlap counts
                // only when a crossed stop takes part.
                const auto found = std::ranges::adjacent_find(run.Stops, [](const Stop& stop, const Stop& next) {
                    return (stop.IsCrossed || next.IsCrossed) && stop.Extent.IsIntersect(next.Extent, Eps);
                });
                if (found == run.Stops.end())
                    continue;
                // The search yields the first stop of the pair, so found[1] is its partner and
                // exists whenever found is not the end.
                std::set<ElementId> ids(found->OwnerIds.begin(), found->OwnerIds.end());
                ids.insert(found[1].OwnerIds.begin(), found[1].OwnerIds.end());
                // The first overlapping pair ends the search, so later pairs and runs are not
                // reported.
                return ids;
            }
            return {};
        }
    } // namespace

    std::optional<RefusalReason> MepNetworkGraph::FindIllegalCrossing() const
    {
        // Without a reversed curve nothing is crossed, so the runs are not built and the document
        // is not touched.
        if (!HasReversedMepCurve())
            return std::nullopt;
        // Order matters: the first check that finds anything supplies the only reason given. If no
        // device is at fault, a crossed Cap with an unconnected connector is refused by
        // FindIllegalFittings, before FindIncompleteFittings is asked.
        constexpr std::pair<const wchar_t*, std::set<ElementId> (*)(const IDocument&, const Runs&)> checks[] = {
            {L"跨设备", FindIllegalDevices},
            {L"跨P、S弯", FindIllegalFittings},
            {L"存在重合的管件", FindCoincident},
            {L"跨不完全连接的管件", FindIncompleteFittings},
        };
        // Built once and shared by all checks, which take it as const.
        const Runs runs = GetCrossedRuns(*this);
        // An empty set means the check has no objection. From here on m_pDocument is dereferenced,
        // so it must be set once a curve is reversed.
        for (const auto& [reason, find] : checks)
            if (std::set<ElementId> ids = find(*m_pDocument, runs); !ids.empty())
                return RefusalReason{reason, std::move(ids)};
        return std::nullopt;
    }

    bool MepNetworkGraph::HasReversedMepCurve() const
    {
        // A graph without edges gives false, so FindIllegalCrossing allows it.
        return std::ranges::any_of(m_Edges, &MepNetworkEdge::IsReversed);
    }
} // namespace tavo
