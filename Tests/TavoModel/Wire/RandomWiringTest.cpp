// Whatever is done to boards, lamps and wires on three storeys, and however often it is undone: wires end where the lamps are, in
// all plans, too, what they join is one system, and boards know only what there is.
#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <sstream>

#include "Support/WireNetwork.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IDistributionBoardData.h"
#include "TavoModelInterface/IDistributionBoardRelationships.h"
#include "TavoModelInterface/IWireAndConduitSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUtils.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/Copying.h"
#include "ZundModel/Family.h"

using namespace zund;
using namespace tavo;
using sample::WireNetwork;

namespace
{
    // Boards keep their data under this key. It is written in AddBoard and read in Draw and
    // DescribeFaults, so all three must use the same one.
    constexpr const wchar_t* BoardKey = L"DistributionBoard";

    // Owns a network and a random generator. The constructor builds the start, Edit does one
    // random thing to it, DescribeFaults checks the rules and Describe puts the state into text
    // for comparing. All choices come from the one generator, so an added or removed Pick changes
    // everything that follows for a given seed.
    class RandomWiring
    {
    public:
        explicit RandomWiring(unsigned seed) : m_Random(seed)
        {
            m_Network.Change([&] {
                for (const wchar_t* const name : {L"Lighting", L"Sockets"})
                    m_SystemTypeIds.push_back(
                        IWireAndConduitSystemType::Create({m_Network, MEPSystemClassification::Lighting, name, {}, name})->GetElementId());
            });
            // One board on each storey, at heights of 1500, 4500 and 7500.
            for (int i = 0; i < 3; ++i)
                AddBoard({i * 5000.0, 0, 1500.0 + 3000 * i});
            // The heights go round the three storeys: 2800, 5800, 8800 and 2800 again. With the
            // boards that makes 11 devices.
            for (int i = 0; i < 8; ++i)
                m_Network.AddLamp({i * 2100.0, 4000, 2800.0 + 3000 * (i % 3)});
            for (Wire* const riser : {m_Network.AddRiser(0, 2, {-2000, 0, 0}), m_Network.AddRiser(1, 0, {-3000, 0, 0})})
                m_Network.Change([&] { AddSystem(*riser); });
            // Draw picks among devices and risers, so both have to be there before the first wire.
            for (int i = 0; i < 12; ++i)
                Draw();
            // Counts the steps that built the start. Edit doesn't undo below this number, or the
            // boards and risers that other edits rely on could vanish.
            m_FirstEdit = UndoRedoUtils::GetUndoEntityBriefs(m_Network).size();
        }

        // What was done.
        std::string Edit()
        {
            // Pick(13) gives 0 to 12, so x runs from -780 to 780 in steps of 130 and y from -1020
            // to 1020 in steps of 170. Both can be 0, which makes a move that goes nowhere.
            const Vector3d move(130.0 * static_cast<double>(Pick(13)) - 780, 170.0 * static_cast<double>(Pick(13)) - 1020, 0);
            // Numbers 0 to 15. Drawing and doing several things at once have two each, and 9 is
            // the one left for the default, redo.
            switch (Pick(16))
            {
            case 10:
                return Turn();
            case 11: {
                IElement* const riser = PickRiser();
                std::vector<IElement*> elements = ConnectorUtils::GetAllConnectedElements(riser);
                // Keeps the devices and drops wires that hang on the riser, so those have to
                // follow by themselves.
                std::erase_if(elements, [](const IElement* element) { return !ObjectCast<IInstance>(element); });
                elements.push_back(riser);
                // One time in three something stays behind: the first device, or the riser itself
                // if it has no devices. The list isn't empty here, because the riser was just
                // added.
                if (Pick(3) == 0)
                    elements.erase(elements.begin());
                m_Network.Move(elements, move);
                return "a riser moved with its boards";
            }
            case 12: {
                IElement* const riser = PickRiser();
                m_Network.Change([&] {
                    // One end gets the connector of a random device and null is passed for the
                    // other.
                    auto* const wire = dynamic_cast<Wire*>(TavoAndZundElementConverter::ToWire(riser));
                    IConnector* const connector = WireNetwork::GetConnector(PickDevice());
                    Pick(2) == 0 ? wire->ConnectTo(connector, nullptr) : wire->ConnectTo(nullptr, connector);
                });
                return "a riser joined";
            }
            case 14:
            case 15:
                // Three edits share one transaction, so the rules are checked, and the undo is
                // made, for all of them together.
                m_Network.Change([&] {
                    for (int i = 0; i < 3; ++i)
                        EditWithin(move);
                });
                return "several things at once";
            case 13: {
                // Risers aren't in this list, and it can be empty: Pick would then divide by 0.
                const std::vector<IElement*> wires = GetWires();
                if (wires.empty())
                    return "no wire to drag";
                IWire* const wire = TavoAndZundElementConverter::ToWire(wires[Pick(wires.size())]);
                m_Network.Change([&] { Pick(2) == 0 ? wire->SetStartPoint(wire->GetStartPoint() + move) : wire->SetEndPoint(wire->GetEndPoint() + move); });
                return "a wire's end dragged";
            }
            case 0:
                m_Network.Move({PickDevice()}, move);
                return "a device moved";
            case 1: {
                IElement* const first = PickDevice();
                IElement* const second = PickDevice();
                // Both picks can hit the same device, which must not be listed twice.
                m_Network.Move(first == second ? std::vector{first} : std::vector{first, second}, move);
                return "two devices moved";
            }
            case 2: {
                std::vector<IElement*> elements = GetWires();
                if (elements.empty())
                    return "no wire to move";
                elements = {elements[Pick(elements.size())]};
                // Whatever the wire is joined to moves along, so its two ends are shifted alike.
                std::ranges::copy(ConnectorUtils::GetAllConnectedElements(elements[0]), std::back_inserter(elements));
                m_Network.Move(elements, move);
                return "a wire moved with its devices";
            }
            case 3:
                return Copy(move);
            case 4: {
                std::vector<IElement*> wires = GetWires();
                // With more than 6 devices a device goes, with fewer a wire if there is one. Below
                // 5 devices nothing is deleted, so at least 4 remain and PickDevice has something
                // to choose from.
                const IElement* const element = wires.empty() || GetDevices().size() > 6 ? PickDevice() : wires[Pick(wires.size())];
                if (GetDevices().size() < 5)
                    return "enough deleted";
                m_Network.Change([&] { m_Network->DeleteElement(element->GetElementId()); });
                return "something deleted";
            }
            case 5:
            case 6:
                return Draw();
            case 7: {
                // Goes back and forth between 0 and 50, so the level can't wander off over many
                // steps.
                const double height = m_Network.Levels[0]->GetElevation() == 0 ? 50 : 0;
                m_Network.Change([&] { m_Network.Levels[0]->SetElevation(height); });
                return "the level moved";
            }
            case 8:
                // The count is checked first, and the undo runs only if a step made by Edit is
                // left.
                return UndoRedoUtils::GetUndoEntityBriefs(m_Network).size() > m_FirstEdit && UndoRedoUtils::Undo(m_Network) ? "undo" : "enough undone";
            default:
                return UndoRedoUtils::Redo(m_Network) ? "redo" : "nothing to redo";
            }
        }

        // What is wrong with the building; empty when nothing is.
        std::string DescribeFaults()
        {
            // Collects all faults instead of stopping at the first, so a failed test shows how
            // they belong together.
            std::ostringstream faults;
            DescribeFaultsOfEnds(faults);
            DescribeFaultsOfSystems(faults);
            const auto check = [&](const ElementId& id, const char* what) {
                // An invalid id is no fault: Draw stores one as the first device of a wire with a
                // free end. A valid id must lead to an element.
                if (id.IsValid() && !m_Network->GetElement(id))
                    faults << what << " " << id.GetValue() << " doesn't exist\n";
            };
            const IDistributionBoardRelationships& relations = *IDistributionBoardRelationships::Get(m_Network);
            for (const IElement* const device : GetDevices())
            {
                for (const ElementId& id : relations.GetChildren(device->GetElementId()))
                    check(id, "the fed board");
                const auto* const data = ObjectCast<IDistributionBoardData>(device->GetExternalDataComponent()->GetExternalData(BoardKey));
                // Lamps carry no board data, and an empty list stands in for theirs.
                for (const ICircuitData* const circuit : data ? data->GetCircuitDataList() : std::vector<const ICircuitData*>())
                {
                    check(circuit->GetFirstDeviceId(), "the first device");
                    for (const ElementId& id : circuit->GetWireIds())
                        check(id, "the circuit's wire");
                }
            }
            std::wstring message;
            return faults.str() + (relations.CheckConsistency(message) ? "" : ToUtf8(message));
        }

        std::string Describe()
        {
            // Streams write six significant digits, so 11111.04 reads 11111 and tiny differences
            // after an undo don't count. The order of the elements does count, since the texts are
            // compared as a whole.
            std::ostringstream text;
            for (const IElement* const element : GetDevices())
            {
                const Vector3d place = WireNetwork::GetPlace(element);
                text << element->GetElementId().GetValue() << " at " << place.GetX() << " " << place.GetY() << " " << place.GetZ() << "\n";
            }
            // Risers are left out here and show up just as ids that other wires lead to.
            for (const IElement* const element : GetWires())
            {
                text << element->GetElementId().GetValue();
                for (const Vector3d& vertex : TavoAndZundElementConverter::ToWire(element)->GetVertices())
                    text << " " << vertex.GetX() << " " << vertex.GetY() << " " << vertex.GetZ();
                for (const IElement* const connected : ConnectorUtils::GetAllConnectedElements(element))
                    text << " to " << connected->GetElementId().GetValue();
                text << "\n";
            }
            return text.str() + ToUtf8(IDistributionBoardRelationships::Get(m_Network)->GetDebugString());
        }

        IDocument* GetDocument() { return m_Network; }

    private:
        void DescribeFaultsOfEnds(std::ostream& faults) const
        {
            // Takes in risers too, unlike GetWires. In the model an end must meet its connector to
            // within 1e-6; in a plan it may stop at the edge of the symbol.
            for (const IElement* const element : GetElements(IsWire))
            {
                const IWire& wire = *TavoAndZundElementConverter::ToWire(element);
                const auto report = [&](int32_t end, const wchar_t* plan) {
                    faults << "wire " << element->GetElementId().GetValue() << " lies beside what its end " << end << " is connected to " << ToUtf8(plan) << "\n";
                };
                // The numbers serve as connector ids and as ends: 0 is the start and 1 the end.
                for (const int32_t end : {0, 1})
                {
                    const IConnector* const partner = wire.GetConnectorManager()->GetConnectorById(end)->GetConnectedConnector();
                    if (!partner)
                        continue;
                    const Vector3d place = partner->GetCoordinate().GetOrigin();
                    if (!Vector3dUtils::IsEqual(place, end == 0 ? wire.GetStartPoint() : wire.GetEndPoint(), 1e-6))
                        report(end, L"");
                    for (const IModelView* const plan : m_Network.Plans)
                        if (plan->IsElementVisible(element->GetElementId(), false) && !wire.IsVerticalWire())
                        {
                            const std::vector<Vector3d> shown = wire.GetViewVertices(plan, nullptr, nullptr);
                            // Measured without the height, because only the place in the plan
                            // matters.
                            const double gap = ((end == 0 ? shown.front() : shown.back()) - place).Vec2d().GetLength();
                            // Written as a negation so that a gap that is not a number is reported
                            // as well: a plain comparison with >= would be false for it.
                            if (!(gap < 150 + 1e-6)) // the radius of the symbols
                                report(end, L"in a plan");
                        }
                }
            }
        }

        void DescribeFaultsOfSystems(std::ostream& faults) const
        {
            // Works out from the wires who should belong to each system: the wires themselves and
            // the devices joined to them. The lists that the systems keep are compared with this
            // at the end.
            std::map<ElementId, std::set<ElementId>> members;
            for (const IElement* const element : GetElements(IsWire))
            {
                const ElementId systemId = TavoAndZundElementConverter::ToWire(element)->GetMepSystemId();
                if (!systemId.IsValid())
                    continue;
                members[systemId].insert(element->GetElementId());
                for (const IElement* const connected : ConnectorUtils::GetAllConnectedElements(element))
                    if (ObjectCast<IInstance>(connected))
                        members[systemId].insert(connected->GetElementId());
                    else if (!AreOfTwoTypes(systemId, TavoAndZundElementConverter::ToWire(connected)->GetMepSystemId()))
                        faults << "wires " << element->GetElementId().GetValue() << " and " << connected->GetElementId().GetValue() << " are two systems\n";
            }
            // A device may belong to several systems as long as no two of them have the same type.
            // A pair that breaks this is reported twice, once in each order.
            for (const IElement* const device : GetDevices())
                for (const auto& [id, ofSystem] : members)
                    for (const auto& [otherId, ofOther] : members)
                        if (ofSystem.contains(device->GetElementId()) && ofOther.contains(device->GetElementId()) && !AreOfTwoTypes(id, otherId))
                            faults << "two systems meet at " << device->GetElementId().GetValue() << "\n";
            for (const IElement* const element : GetElements([](const IElement* each) { return TavoAndZundElementConverter::ToMepSystem(each) != nullptr; }))
                if (TavoAndZundElementConverter::ToMepSystem(element)->GetElementIds() != members[element->GetElementId()])
                    faults << "system " << element->GetElementId().GetValue() << " has other members than its wires lead to\n";
        }
        bool AreOfTwoTypes(const ElementId& id, const ElementId& otherId) const // true for one and the same, too
        {
            // If the ids differ and one of the systems can't be found, the answer is false and the
            // callers report a fault.
            const IElement* const system = m_Network->GetElement(id);
            const IElement* const other = m_Network->GetElement(otherId);
            return id == otherId || (system && other && system->GetBasicInformation()->GetTypeId() != other->GetBasicInformation()->GetTypeId());
        }

        // The count must not be 0, as this is a remainder. Callers whose list can run empty check
        // that first.
        size_t Pick(size_t count) { return m_Random() % count; } // the same everywhere, which the standard distributions are not

        // Takes a plain function pointer, so a lambda passed here can't capture anything. The list
        // is made anew from the document at each call, because edits add and delete elements.
        std::vector<IElement*> GetElements(bool (*isWanted)(const IElement*)) const
        {
            std::vector<IElement*> elements = m_Network->GetAllElements();
            std::erase_if(elements, [&](const IElement* element) { return !isWanted(element); });
            return elements;
        }
        std::vector<IElement*> GetDevices() const
        {
            return GetElements([](const IElement* element) { return ObjectCast<IInstance>(element) != nullptr; });
        }
        static bool IsWire(const IElement* element) { return TavoAndZundElementConverter::ToWire(element) != nullptr; }
        IElement* PickRiser()
        {
            const std::vector<IElement*> risers =
                GetElements([](const IElement* element) { return IsWire(element) && TavoAndZundElementConverter::ToWire(element)->IsVerticalWire(); });
            return risers[Pick(risers.size())];
        }
        std::vector<IElement*> GetWires() const // risers left out
        {
            return GetElements([](const IElement* element) {
                const IWire* const wire = TavoAndZundElementConverter::ToWire(element);
                return wire && !wire->IsVerticalWire();
            });
        }
        IElement* PickDevice()
        {
            const std::vector<IElement*> devices = GetDevices();
            return devices[Pick(devices.size())];
        }

        void AddBoard(const Vector3d& point)
        {
            IElement* const board = m_Network.AddBoard(point);
            // Having data under this key is what sets boards apart from lamps when Draw looks for
            // a place for its circuit.
            m_Network.Change([&] { board->GetExternalDataComponent()->SetExternalData(BoardKey, IDistributionBoardData::Create()); });
        }

        // With a circuit at the board where it starts. Boards that it connects feed each other, where that is possible.
        std::string Draw()
        {
            IElement* const from = PickDevice();
            IElement* const to = PickDevice();
            // Two equal picks mean a wire with one free end.
            const bool isFree = from == to;
            WireInput input = m_Network.MakeInput();
            input.StartConnector = WireNetwork::GetConnector(from);
            if (Pick(4) == 0)
                input.StartConnector = WireNetwork::GetConnector(PickRiser(), 0);
            input.WireUse = Pick(3) == 0 ? tavo::WireUse::Grounding : tavo::WireUse::None;
            // A free wire has no second connector and needs a point to run to. Half of the others
            // get the same point as a bend on their way.
            if (isFree || Pick(2) == 0)
                input.VertexPoints = {{-500, -3000, 1000}};
            input.EndConnector = isFree ? nullptr : WireNetwork::GetConnector(to);
            m_Network.Change([&] {
                IWire* const wire = IWire::Create(input);
                const ElementId id = wire->GetElementId();
                // A wire that was joined to an existing system has one by now. Only a wire without
                // one starts a new system.
                if (!wire->GetMepSystemId().IsValid())
                    AddSystem(*wire);
                // Null for lamps, so wires that come from them enter no circuit.
                if (auto* const data = ObjectCast<IDistributionBoardData>(from->GetExternalDataComponent()->GetExternalData(BoardKey)))
                    data->AddCircuitData(ICircuitData::Create({{id}, {}, isFree ? ElementId() : to->GetElementId(), 0, {}}));
                if (TavoElectricalCategoryUtil::IsElectricalDistributionBoard(from) && TavoElectricalCategoryUtil::IsElectricalDistributionBoard(to))
                    IDistributionBoardRelationships::Get(m_Network)->Connect(from->GetElementId(), to->GetElementId(), nullptr);
            });
            return "a wire drawn";
        }

        // Pick(4) / 3 is 0 for 0, 1 and 2, and 1 for 3: three systems in four are of the first
        // type. Wires that meet are thus often of one type and now and then of two, and both cases
        // are tested.
        void AddSystem(IWire& wire)
        {
            IWireAndConduitSystem::Create({m_Network, OrdinaryElement, m_SystemTypeIds[Pick(4) / 3]})->Add(WireNetwork::GetConnector(wire.GetElement()));
        }

        // Opens no transaction, so it has to be called inside one. With wires at hand a device
        // moves one time in three. Otherwise a wire is deleted in 1 of 5 cases, has an end dragged
        // in 2, and in the other 2 is cut loose at one end or, if that end is free, joined to the
        // device.
        void EditWithin(const Vector3d& move)
        {
            const std::vector<IElement*> wires = GetWires();
            IElement* const device = PickDevice();
            if (wires.empty() || Pick(3) == 0)
            {
                const auto context = IElementMoveContext::CreateElementMoveContext(m_Network, {device->GetElementId()}, move);
                device->GetTransformationComponent()->Translate(*context);
                return;
            }
            IWire* const wire = TavoAndZundElementConverter::ToWire(wires[Pick(wires.size())]);
            const int32_t end = static_cast<int32_t>(Pick(2));
            // Fetched before the choice below; after the wire is deleted neither connector is
            // used.
            IConnector* const connector = wire->GetConnectorManager()->GetConnectorById(end);
            IConnector* const partner = connector->GetConnectedConnector();
            if (Pick(5) == 0)
                m_Network->DeleteElement(wire->GetElementId());
            else if (Pick(2) == 0)
                end == 0 ? wire->SetStartPoint(wire->GetStartPoint() + move) : wire->SetEndPoint(wire->GetEndPoint() + move);
            else if (partner)
                connector->DisconnectFrom(partner);
            else
                connector->ConnectTo(WireNetwork::GetConnector(device));
        }

        std::string Turn()
        {
            IElement* const element = PickDevice();
            m_Network.Change([&] {
                // The axis stands 100 beside the device, so it changes place as well as direction.
                // The angle runs from 0 to 4 in steps of 0.5, with no turn among the choices.
                element->GetTransformationComponent()->Rotate(WireNetwork::GetPlace(element) + Vector3d(100, 0, 0), Vector3d::UnitZ, 0.5 * static_cast<double>(Pick(9)));
            });
            return "a device turned";
        }

        std::string Copy(const Vector3d& move)
        {
            std::vector<ElementId> ids;
            // Takes about one element in three, devices first and at most 6. A wire can be copied
            // without its devices and a device without its wires, so copies with loose ends must
            // hold up, too.
            for (const std::vector<IElement*>& elements : {GetDevices(), GetWires()})
                for (const IElement* const element : elements)
                    if (Pick(3) == 0 && ids.size() < 6)
                        ids.push_back(element->GetElementId());
            // Stops growth at 30 devices. Since move changes y by at most 1020, the copies land at
            // least 10091 away from their originals.
            if (GetDevices().size() < 30)
                m_Network.Change([&] { ICopyOperator::Get()->CopyElements(m_Network, ids, {}, move + Vector3d(0, 11111, 0)); });
            return "copies made";
        }

        std::mt19937 m_Random;
        WireNetwork m_Network;
        std::vector<ElementId> m_SystemTypeIds;
        size_t m_FirstEdit = 0; // what comes before it isn't undone
    };

    class RandomWiringTest : public testing::TestWithParam<unsigned>
    {
    };
} // namespace

TEST_P(RandomWiringTest, StaysWhole)
{
    RandomWiring wiring(GetParam());
    IDocument* const document = wiring.GetDocument();
    std::string history;
    // The start has to be faultless, or the faults found later would say nothing about the edits.
    ASSERT_EQ(wiring.DescribeFaults(), "");
    for (int step = 0; step < 40; ++step)
    {
        // Taken before the edit, because the undo below has to lead back to this very text.
        const std::string before = wiring.Describe();
        const size_t undoCount = UndoRedoUtils::GetUndoEntityBriefs(document).size();
        history += wiring.Edit() + "\n";
        ASSERT_EQ(wiring.DescribeFaults(), "") << history;
        // Only a step that left one more entry to undo can be tried backwards. An undo, or an edit
        // that found nothing to do, is skipped.
        if (UndoRedoUtils::GetUndoEntityBriefs(document).size() != undoCount + 1)
            continue;
        const std::string after = wiring.Describe();
        UndoRedoUtils::Undo(document);
        ASSERT_EQ(wiring.DescribeFaults(), "") << history << "undone";
        ASSERT_EQ(wiring.Describe(), before) << history;
        // Puts the edit back, so the next step builds on it and the state is the same as if
        // nothing had been undone.
        UndoRedoUtils::Redo(document);
        ASSERT_EQ(wiring.Describe(), after) << history;
    }
}
// Each seed is a test of its own with 40 steps. The numbers are fixed, so a failure comes back
// with the same history.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomWiringTest, testing::Values(1u, 2u, 3u, 4u));
