// What wires lead to belongs to one system, however the circuit is changed.
#include <gtest/gtest.h>

#include "Support/WireNetwork.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IWireAndConduitSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/Copying.h"

using namespace zund;
using namespace tavo;

namespace
{
    class CircuitTest : public testing::Test
    {
    protected:
        // Lamps in a row, each wired to the next one, with a system of their own.
        struct Circuit
        {
            ElementId SystemId;
            std::vector<ElementId> Lamps;
            // Wires[i] joins Lamps[i] and Lamps[i + 1], so there is one wire fewer than there are
            // lamps.
            std::vector<ElementId> Wires;
        };
        Circuit AddCircuit(size_t lampCount, double y, const ElementId& typeId)
        {
            Circuit circuit;
            IElement* last = nullptr;
            for (size_t i = 0; i < lampCount; ++i)
            {
                IElement* const lamp = m_Network.AddLamp({1000.0 * static_cast<double>(i), y, 2800});
                circuit.Lamps.push_back(lamp->GetElementId());
                if (last)
                    circuit.Wires.push_back(m_Network.AddWire(last, {}, lamp)->GetElementId());
                last = lamp;
            }
            m_Network.Change([&] {
                IWireAndConduitSystem* const system = IWireAndConduitSystem::Create({m_Network, OrdinaryElement, typeId});
                // Only the wires are added by hand; the system has to take in the lamps they lead
                // to. Four lamps with three wires thus give seven members.
                for (const ElementId& id : circuit.Wires)
                    system->Add(sample::WireNetwork::GetConnector(m_Network->GetElement(id)));
                circuit.SystemId = system->GetElementId();
            });
            return circuit;
        }
        ElementId AddType(const wchar_t* name)
        {
            ElementId id;
            m_Network.Change(
                [&] { id = IWireAndConduitSystemType::Create({m_Network, MEPSystemClassification::Lighting, name, {}, L"ZM"})->GetElementId(); });
            return id;
        }
        std::set<ElementId> GetMembers(const ElementId& systemId)
        {
            const IMepSystem* const system = TavoAndZundElementConverter::ToMepSystem(m_Network->GetElement(systemId));
            // A system that no longer exists gives an empty set, so a check of its size fails
            // without a crash.
            return system ? system->GetElementIds() : std::set<ElementId>();
        }
        std::set<ElementId> GetSystems(const ElementId& lampId)
        {
            return TavoAndZundElementConverter::ToMepDevice(m_Network->GetElement(lampId))->GetMepSystemIds();
        }

        sample::WireNetwork m_Network;
        // The initialiser calls AddType, which works on m_Network, so m_Network has to be declared
        // before this member.
        ElementId m_TypeId = AddType(L"Lighting");
    };
} // namespace

// When two systems of one type are joined, the larger one remains: its 7 members, the 3 of the
// smaller and the new wire make 11, and the smaller system is deleted. Undo has to bring that one
// back with its 3 members.
TEST_F(CircuitTest, CircuitsThatAWireJoinsBecomeOne)
{
    const Circuit larger = AddCircuit(4, 0, m_TypeId);
    const Circuit smaller = AddCircuit(2, 5000, m_TypeId);
    EXPECT_EQ(GetMembers(larger.SystemId).size(), 7u);
    m_Network.AddWire(m_Network->GetElement(smaller.Lamps[0]), {}, m_Network->GetElement(larger.Lamps[0]));
    EXPECT_EQ(GetMembers(larger.SystemId).size(), 11u);
    EXPECT_FALSE(m_Network->GetElement(smaller.SystemId));
    ASSERT_TRUE(UndoRedoUtils::Undo(m_Network));
    EXPECT_EQ(GetMembers(smaller.SystemId).size(), 3u);

    const Circuit sockets = AddCircuit(2, 9000, AddType(L"Sockets"));
    // Systems of different types must not merge. The wire leads from the sockets to a lamp of the
    // larger circuit, which then belongs to both.
    m_Network.AddWire(m_Network->GetElement(sockets.Lamps[0]), {}, m_Network->GetElement(larger.Lamps[0]));
    EXPECT_EQ(GetSystems(larger.Lamps[0]), (std::set{larger.SystemId, sockets.SystemId})) << "wires of two types meet there";
    EXPECT_TRUE(GetMembers(sockets.SystemId).contains(larger.Lamps[0]));
}

TEST_F(CircuitTest, ACircuitSplitsWhereAWireIsDeleted)
{
    // Six lamps have five wires. Without Wires[1], which joins Lamps[1] and Lamps[2], four lamps
    // with three wires keep the system. The two lamps in front get another one together with
    // Wires[0]; its id is found through Lamps[0].
    const Circuit circuit = AddCircuit(6, 0, m_TypeId);
    m_Network.Change([&] { m_Network->DeleteElement(circuit.Wires[1]); });
    const std::set<ElementId> members = GetMembers(circuit.SystemId);
    EXPECT_EQ(members.size(), 7u) << "four lamps and their wires";
    ASSERT_EQ(GetSystems(circuit.Lamps[0]).size(), 1u);
    const ElementId other = *GetSystems(circuit.Lamps[0]).begin();
    EXPECT_EQ(GetMembers(other), (std::set{circuit.Lamps[0], circuit.Lamps[1], circuit.Wires[0]}));

    m_Network.Change([&] { m_Network->DeleteElement(circuit.Wires[0]); });
    EXPECT_FALSE(m_Network->GetElement(other)) << "lamps without a wire belong to none";
}

TEST_F(CircuitTest, CopiedLampsBelongToTheSystemOfTheirWire)
{
    const Circuit circuit = AddCircuit(2, 0, m_TypeId);
    std::map<ElementId, ElementId> copies;
    m_Network.Change([&] {
        // No wire joins the copies to the original circuit, yet they have to enter its system
        // instead of getting their own. The map leads from original to copy, and its size is
        // checked first because the loop would pass on an empty map.
        copies = ICopyOperator::Get()->CopyElements(m_Network, {circuit.Lamps[0], circuit.Lamps[1], circuit.Wires[0]}, {}, {0, 3000, 0});
    });
    ASSERT_EQ(copies.size(), 3u);
    for (const auto& [id, copy] : copies)
        EXPECT_TRUE(GetMembers(circuit.SystemId).contains(copy)) << id.GetValue();
}
