// Systems follow the network: what is connected to a system belongs to it, and what no longer hangs together with the rest gets
// a system of its own. A part of the network ends at devices, but goes on through valves and other accessories.
#include <algorithm>
#include <deque>
#include <unordered_map>
#include <unordered_set>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/DeviceUtils.h"
#include "TavoModelInterface/IMechanicalSystem.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IWireAndConduitSystem.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;
    using Connectors = std::vector<IConnector*>;

    namespace
    {
        // Doesn't check the owner, so there must be one; both entry points below turn away
        // connectors without it first.
        const IElement& GetOwner(const IConnector& connector)
        {
            return *connector.GetOwnerElement();
        }

        // The connectors from which a part goes on when it has come to this one.
        Connectors GetConnectorsOfPart(IConnector& connector)
        {
            // A device is an end: its other connectors stay out of the part and may lie in other
            // systems. Valves and accessories go on like curves and fittings.
            const IElement& owner = GetOwner(connector);
            if (Converter::ToMepDevice(&owner) && !DeviceUtils::IsAccessoryOrValve(owner.GetBasicInformation()->GetCategoryUid()))
                return {&connector};
            Connectors connectors = ConnectorUtils::GetAllConnectors(const_cast<IElement*>(&owner));
            // Keeps a walk in its domain: from a pipe it can't go over to wires by way of a valve
            // that has both.
            std::erase_if(connectors, [&](const IConnector* each) { return !each || each->GetConnectorDomain() != connector.GetConnectorDomain(); });
            return connectors;
        }

        Connectors GetConnected(IConnector& connector)
        {
            Connectors connected = connector.GetAllConnectedConnectors();
            std::erase_if(connected, [&](const IConnector* each) {
                return ConnectorUtils::IsInTwoDocument(&connector, each) || each->GetConnectorDomain() != connector.GetConnectorDomain();
            });
            return connected;
        }

        bool BelongsTo(const IConnector& connector, const IMepSystem& system)
        {
            // Asks what the connector reports now, not the system's member list. For a device's
            // electrical connector that depends on the wires still connected, so the two can
            // differ after a split.
            return MepSystemUtils::GetMepSystemIds(connector).contains(system.GetElementId());
        }

        // Walks through a network from several connectors, always on the shortest way so far, until they have met or all but one are
        // through: a ring that was opened costs its short way round, and a cut end its own length.
        class PartWalk
        {
        public:
            using Filter = std::function<bool(const IConnector&)>;
            // The filter is asked only for connectors come to over a connection, not for those
            // given to Start, nor for the other connectors of an element once it is entered.
            explicit PartWalk(Filter isWalkedTo) : m_IsWalkedTo(std::move(isWalkedTo)) {}

            void Start(IConnector& connector)
            {
                // Two starts on one pipe hang together anyway and are one part.
                if (m_PartOf.contains(&connector))
                    return;
                m_Parts.emplace_back();
                m_MergedInto.push_back(m_Parts.size() - 1);
                Reach(m_Parts.size() - 1, connector);
                m_Open.emplace(m_Parts.back().Reached.size(), m_Parts.size() - 1);
            }

            void WalkToTheEnd()
            {
                // Step puts a part back only while it has connectors left to follow, so this ends
                // once the filter lets in nothing new.
                while (!m_Open.empty())
                    Step(m_Open.begin()->second);
            }

            // Until all but one are through, and it is known which of them have curves.
            void Compare()
            {
                // The part with the fewest connectors goes next. If a cut leaves 3 connectors on
                // one side and 5000 on the other, the short side is through after a few steps, and
                // the long one has been followed only about as far. A last part without a curve
                // goes on, as only a part with a curve may be left unfinished.
                while (m_Open.size() > 1 || (!m_Open.empty() && !m_Parts[m_Open.begin()->second].HasCurve))
                    Step(m_Open.begin()->second);
            }

            struct Part
            {
                Connectors Reached;
                // Reached, but with connections that are not followed yet; when this is empty,
                // Reached is complete.
                std::deque<IConnector*> Front;
                bool HasCurve = false;
            };
            // Those with curves first, and of them the largest: the one that isn't through, if there is one.
            std::vector<Part> TakeParts()
            {
                std::vector<size_t> order;
                for (size_t i = 0; i < m_Parts.size(); ++i)
                    if (m_MergedInto[i] == i)
                        order.push_back(i);
                // An unfinished part has an incomplete list and must come first, where it just
                // keeps its system. With 6 connectors reached in each of two parts with curves,
                // the one still open goes before the finished one.
                std::ranges::stable_sort(order, std::greater(),
                                         [&](size_t i) { return std::tuple(m_Parts[i].HasCurve, !m_Parts[i].Front.empty(), m_Parts[i].Reached.size()); });
                std::vector<Part> parts;
                for (const size_t i : order)
                    parts.push_back(std::move(m_Parts[i]));
                return parts;
            }

        private:
            size_t Find(size_t part) const
            {
                // m_PartOf names the part that first reached a connector, which may have been
                // merged since: with 2 merged into 1 and 1 into 0, Find(2) gives 0.
                while (m_MergedInto[part] != part)
                    part = m_MergedInto[part];
                return part;
            }

            void Reach(size_t part, IConnector& connector)
            {
                m_Parts[part].HasCurve = m_Parts[part].HasCurve || Converter::ToMepCurve(&GetOwner(connector));
                // Takes all connectors of the element at once; emplace refuses known ones, so that
                // each is in one part and gets into Front only once.
                for (IConnector* const each : GetConnectorsOfPart(connector))
                    if (m_PartOf.emplace(each, part).second)
                    {
                        m_Parts[part].Reached.push_back(each);
                        m_Parts[part].Front.push_back(each);
                    }
            }

            void Step(size_t part)
            {
                // Must come before Reached grows, as the entry is found by the old count.
                m_Open.erase({m_Parts[part].Reached.size(), part});
                IConnector* const connector = m_Parts[part].Front.front();
                m_Parts[part].Front.pop_front();
                for (IConnector* const connected : GetConnected(*connector))
                {
                    // A connector already reached is the part's own, for which Merge does nothing,
                    // or shows that two parts meet. The merged part may have the other's number,
                    // so the result is carried on.
                    const auto reached = m_PartOf.find(connected);
                    if (reached != m_PartOf.end())
                        part = Merge(part, Find(reached->second));
                    else if (m_IsWalkedTo(*connected))
                        Reach(part, *connected);
                }
                if (!m_Parts[part].Front.empty())
                    m_Open.emplace(m_Parts[part].Reached.size(), part);
            }

            size_t Merge(size_t part, size_t other)
            {
                if (part == other)
                    return part;
                // Step has already erased the entry of the part it works on, and enters the merged
                // one again at its end. Here the other's goes, under the count it still has.
                m_Open.erase({m_Parts[other].Reached.size(), other});
                if (m_Parts[part].Reached.size() < m_Parts[other].Reached.size())
                    std::swap(part, other);
                Part& larger = m_Parts[part];
                Part& smaller = m_Parts[other];
                larger.Reached.insert(larger.Reached.end(), smaller.Reached.begin(), smaller.Reached.end());
                larger.Front.insert(larger.Front.end(), smaller.Front.begin(), smaller.Front.end());
                larger.HasCurve = larger.HasCurve || smaller.HasCurve;
                smaller = {};
                m_MergedInto[other] = part;
                return part;
            }

            Filter m_IsWalkedTo;
            std::vector<Part> m_Parts;
            std::vector<size_t> m_MergedInto;
            // Not updated by a merge; read it through Find.
            std::unordered_map<const IConnector*, size_t> m_PartOf;
            // The parts with a Front, each under its present count of Reached: take the entry out
            // before that count changes, and put it in again afterwards.
            std::set<std::pair<size_t, size_t>> m_Open; // by length
        };

        // One connector stands for a whole curve or fitting, each of a device's for itself. Devices come after their wires.
        void AddToSystem(IMepSystem& system, Connectors connectors)
        {
            // A device's electrical connector has its systems from the wires at it, so these must
            // have theirs first.
            std::ranges::stable_partition(connectors, [](const IConnector* connector) { return MepSystemUtils::CarriesMepSystemId(*connector); });
            std::unordered_set<ElementId> added;
            // A pipe with two connectors in the list is added once, a device with three is added
            // three times.
            for (IConnector* const connector : connectors)
                if (added.insert(GetOwner(*connector).GetElementId()).second || Converter::ToMepDevice(&GetOwner(*connector)))
                    system.Add(connector);
        }

        IMepSystem* CreateLikewise(const IMepSystem& system)
        {
            MepSystemInput input;
            input.Document = system.GetDocument();
            input.SystemTypeId = system.GetTypeId();
            if (ObjectCast<IPipingSystem>(&system))
                return IPipingSystem::Create(input);
            if (ObjectCast<IMechanicalSystem>(&system))
                return IMechanicalSystem::Create(input);
            if (ObjectCast<IWireAndConduitSystem>(&system))
                return IWireAndConduitSystem::Create(input);
            // For other kinds there is nothing to create, and SplitSystem leaves the part in its
            // old system.
            return nullptr;
        }

        // Of two systems of one type the one with more members stays.
        void Merge(IMepSystem* system, IMepSystem* other)
        {
            if (!system || !other || system == other || system->GetTypeId() != other->GetTypeId())
                return;
            // With 3 and 8 members the system of 8 stays; with equal numbers the first one does.
            if (system->GetElementIds().size() < other->GetElementIds().size())
                std::swap(system, other);
            // Collected before the first is added, because adding can change what BelongsTo and
            // the member list say. Of a device in several systems, only the connectors in this one
            // go over.
            Connectors connectors;
            for (const ElementId& id : other->GetElementIds())
                std::ranges::copy_if(ConnectorUtils::GetAllConnectors(system->GetDocument()->GetElement(id)), std::back_inserter(connectors),
                                     [&](const IConnector* connector) { return connector && BelongsTo(*connector, *other); });
            AddToSystem(*system, connectors);
        }

        // What has no curve of the system any more goes over to that of another curve, if it hangs on one.
        void LeaveSystem(IMepSystem& system, const Connectors& connectors)
        {
            // The first other system found at one of the connectors takes them all, and the return
            // ends the search.
            for (IConnector* const connector : connectors)
                for (IConnector* const connected : GetConnected(*connector))
                    for (const ElementId& id : MepSystemUtils::GetMepSystemIds(*connected))
                        if (IMepSystem* const other = MepSystemUtils::GetMepSystem(system.GetDocument(), id); other && other != &system)
                            return AddToSystem(*other, connectors);
            // The check is needed because a walk also reaches connectors that its filter was never
            // asked about.
            for (IConnector* const connector : connectors)
                if (BelongsTo(*connector, system))
                    system.Delete(connector);
        }

        void SplitSystem(IMepSystem& system, const Connectors& splitConnectors)
        {
            // The walk stays inside the system. If the starts meet, as in an opened ring, one part
            // comes out, and with a curve in it nothing changes.
            PartWalk walk([&](const IConnector& connector) { return BelongsTo(connector, system); });
            for (IConnector* const connector : splitConnectors)
                walk.Start(*connector);
            walk.Compare();
            bool isKept = false;
            for (const PartWalk::Part& part : walk.TakeParts())
            {
                // With parts of 40 and 7 connectors that have curves, and a device alone, the 40
                // keep the system, the 7 get a new one and the device leaves. The exchange gives
                // false only for the first part with a curve.
                if (!part.HasCurve)
                    LeaveSystem(system, part.Reached);
                else if (!std::exchange(isKept, true))
                    continue;
                else if (IMepSystem* const created = CreateLikewise(system))
                    AddToSystem(*created, part.Reached);
            }
        }

        // Devices belong to the systems of the wires that they have.
        void LeaveSystemsOfFormerWires(const Connectors& ofDevices)
        {
            if (ofDevices.empty())
                return;
            // The document of the first connector stands for all of them.
            const IDocument& document = *GetOwner(*ofDevices.front()).GetDocument();
            // A device no longer reports the system of a wire that was taken off, so the systems
            // have to be searched for members that don't belong to them any more.
            for (IElement* const element : document.GetElementsByCategory(TavoCategoryUniIdentities::BICU_WIRE_AND_CONDUIT_SYSTEM))
                if (IMepSystem* const system = Converter::ToMepSystem(element))
                    for (IConnector* const connector : ofDevices)
                        if (system->GetElementIds().contains(GetOwner(*connector).GetElementId()) && !BelongsTo(*connector, *system))
                            system->Delete(connector);
        }
    } // namespace

    void MepSystemUtils::AdjustMepSystemWhenJoinTwoConnectors(IConnector* first, IConnector* second)
    {
        if (!first || !second || !std::as_const(*first).GetOwnerElement() || !std::as_const(*second).GetOwnerElement())
            return void(Warn(L"pConnector为空"));
        IDocument* const document = GetOwner(*first).GetDocument();
        // Each side is asked without the other: a device's connector would else report the system
        // of the wire it has just been joined to, and not look like a newcomer.
        const std::set<ElementId> ids = GetMepSystemIds(*first, second);
        const std::set<ElementId> otherIds = GetMepSystemIds(*second, first);
        if (ids.empty() != otherIds.empty())
        {
            // Goes only through what has no system, so it stops where the network already belongs
            // to one.
            PartWalk newcomers([](const IConnector& connector) { return GetMepSystemIds(connector).empty(); });
            newcomers.Start(ids.empty() ? *first : *second);
            newcomers.WalkToTheEnd();
            // If the other side has several systems, the one with the lowest id takes the
            // newcomers. One start gives one part, so front() is all of it.
            if (IMepSystem* const system = GetMepSystem(document, *(ids.empty() ? otherIds : ids).begin()))
                AddToSystem(*system, newcomers.TakeParts().front().Reached);
            return;
        }
        // Does nothing if neither side has a system. Merge passes over pairs of different types,
        // and systems that can't be found.
        for (const ElementId& id : ids)
            for (const ElementId& otherId : otherIds)
                Merge(GetMepSystem(document, id), GetMepSystem(document, otherId));
        // Where the types differ nothing was merged: a device on a wire of one system that gets a
        // wire of another must still become a member of the second.
        for (IConnector* const connector : {first, second})
            if (!CarriesMepSystemId(*connector)) // wires of several types may meet there
                for (const ElementId& id : GetMepSystemIds(*connector))
                    if (IMepSystem* const system = GetMepSystem(document, id); system && !system->GetElementIds().contains(GetOwner(*connector).GetElementId()))
                        system->Add(connector);
    }

    void MepSystemUtils::AdjustMepSystemWhenSplitConnectors(std::set<IConnector*>& connectors)
    {
        Connectors ordered;
        std::ranges::copy_if(connectors, std::back_inserter(ordered), [](const IConnector* connector) {
            return connector && connector->GetOwnerElement() && connector->GetOwnerElement()->GetDocument();
        });
        // The set is ordered by address, which changes from run to run. Sorting by ids makes the
        // order of the starts repeatable, and with it which of two equal parts keeps the system.
        std::ranges::sort(ordered, {}, [](const IConnector* connector) { return std::pair(GetOwner(*connector).GetElementId(), connector->GetConnectorId()); });
        // Filled before any system is changed. A device's connector can stand under several
        // systems, one for each that its remaining wires have.
        std::map<ElementId, Connectors> bySystem;
        for (IConnector* const connector : ordered)
            for (const ElementId& id : GetMepSystemIds(*connector))
                bySystem[id].push_back(connector);
        // From here on only the electrical connectors of devices are left, the ones that may still
        // be listed in systems of former wires.
        std::erase_if(ordered, [](const IConnector* connector) { return CarriesMepSystemId(*connector); });
        LeaveSystemsOfFormerWires(ordered);
        for (const auto& [systemId, split] : bySystem)
            if (IMepSystem* const system = GetMepSystem(GetOwner(*split.front()).GetDocument(), systemId))
                SplitSystem(*system, split);
    }
} // namespace tavo
