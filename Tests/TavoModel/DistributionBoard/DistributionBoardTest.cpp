/*
 * Checks the circuits of a distribution board and the parent and child relations between boards.
 * Circuit and board data are tested first as bare objects made with Create, then as external data
 * on a drawn board, where copying, deleting and undoing must keep the stored element ids right.
 * The relation tests join boards with wires in a WireNetwork and then ask
 * IDistributionBoardRelationships what still holds. Model changes go through network.Change, and
 * one Undo takes back one such change, so the number of undo calls has to match the changes made
 * before.
 */
#include <array>
#include <functional>

#include <gtest/gtest.h>

#include "Support/WireNetwork.h"
#include "TavoModel/DistributionBoard/DistributionBoardRelationships.h"
#include "TavoModelInterface/DistributionBoardUtils.h"
#include "TavoModelInterface/IDistributionBoardData.h"
#include "ZundModel/Copying.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;
using namespace tavo;
using sample::WireNetwork;

namespace
{
    // Data is stored and looked up under this same key, so both uses must keep to the constant.
    constexpr const wchar_t* BoardKey = L"DistributionBoard";

    // Callers use the result unchecked, so the board must already have its data. They ask again
    // after each change or undo instead of keeping the pointer.
    IDistributionBoardData* GetData(IElement* board)
    {
        return ObjectCast<IDistributionBoardData>(board->GetExternalDataComponent()->GetExternalData(BoardKey));
    }

    // The first wires of the board's circuits, in their order; the invalid id for one without wires.
    std::vector<ElementId> GetKeys(IElement* board)
    {
        std::vector<ElementId> keys;
        for (const ICircuitData* const circuit : GetData(board)->GetCircuitDataList())
            keys.push_back(circuit->GetWireIds().empty() ? ElementId() : circuit->GetWireIds().front());
        return keys;
    }
} // namespace

TEST(CircuitDataTest, HasThreeSwitches)
{
    // The third value is the first device: the copying test below passes lampId there and reads it
    // back with GetFirstDeviceId.
    const OwnerPtr<ICircuitData> circuit = ICircuitData::Create({{ElementId(7)}, ElementId(8), ElementId(9), 12.5, static_cast<Phase>(2)});
    ASSERT_TRUE(circuit);
    EXPECT_EQ(circuit->GetLoad(), 12.5);
    EXPECT_EQ(circuit->GetOutlineSwitchSize(0), L"4A/3P");
    // Index 2 is the last valid one. It is set before cloning, so the clone is compared with a
    // circuit that was changed after its creation.
    EXPECT_TRUE(circuit->SetOutlineSwitchType(2, SwitchType::Size4A3P));
    const OwnerPtr<ICircuitData> clone = circuit->Clone();
    EXPECT_EQ(clone->GetOutlineSwitchType(2), SwitchType::Size4A3P);
    EXPECT_EQ(clone->GetWireIds(), circuit->GetWireIds());
    // One index just below and one just above the range 0 to 2: the getter answers Invalid and the
    // setter returns false.
    for (const int32_t index : {-1, 3})
    {
        EXPECT_EQ(circuit->GetOutlineSwitchType(index), SwitchType::Invalid);
        EXPECT_FALSE(circuit->SetOutlineSwitchSize(index, L"6A"));
    }
}

TEST(DistributionBoardDataTest, KeepsCircuitsInTheOrderOfTheirFirstWires)
{
    const OwnerPtr<IDistributionBoardData> board = IDistributionBoardData::Create();
    // The first vector is spelled out because the element type of the braced list can't be deduced
    // from nested braces alone.
    for (const std::vector<ElementId>& wires : {std::vector{ElementId(30)}, {}, {ElementId(10), ElementId(11)}, {ElementId(20)}})
        EXPECT_TRUE(board->AddCircuitData(ICircuitData::Create({wires, {}, {}, 0, {}})));
    EXPECT_FALSE(board->AddCircuitData(nullptr));
    std::vector<size_t> counts;
    for (const ICircuitData* const circuit : board->GetCircuitDataList())
        counts.push_back(circuit->GetWireIds().size());
    // By first wire the order is 10, 20, 30 and then the circuit without wires, which gives 2, 1,
    // 1 and 0 wires although 30 was added first.
    EXPECT_EQ(counts, (std::vector<size_t>{2, 1, 1, 0}));
    // This map is keyed by the first wire, so the circuit without wires is in the list but not
    // here. Wire 11 is a second wire and adds no key either.
    EXPECT_EQ(board->GetCircuitDatas().size(), 3u);
    EXPECT_TRUE(board->SetCircuitData(ElementId(20), ICircuitData::Create({{ElementId(20)}, {}, {}, 5, {}})));
    EXPECT_EQ(board->GetCircuitDatas()[ElementId(20)]->GetLoad(), 5);
    // No circuit begins with wire 11, so there is nothing to replace.
    EXPECT_FALSE(board->SetCircuitData(ElementId(11), ICircuitData::Create({})));
    EXPECT_TRUE(board->RemoveCircuitData(board->GetCircuitDataList()[0]));
    EXPECT_EQ(board->GetCircuitDataList().size(), 3u);
    EXPECT_EQ(board->GetIncomeSwitchType(2), SwitchType::Invalid);
}

TEST(DistributionBoardDataTest, CircuitsForgetWhatIsDeletedOrNotCopied)
{
    WireNetwork network;
    IElement* const board = network.AddBoard({0, 0, 1500});
    IElement* const lamp = network.AddLamp({4000, 0, 2800});
    const ElementId first = network.AddWire(board, {}, lamp)->GetElementId();
    // A null device leaves this end of the wire free, so the lamp hangs on the first wire alone.
    const ElementId second = network.AddWire(board, {{0, 4000, 1500}}, nullptr)->GetElementId();
    const ElementId lampId = lamp->GetElementId();
    network.Change([&] {
        board->GetExternalDataComponent()->SetExternalData(BoardKey, IDistributionBoardData::Create());
        GetData(board)->AddCircuitData(ICircuitData::Create({{first, second}, {}, lampId, 0, {}}));
        // Shares its wire with the circuit above. Once the first wire is gone, both circuits begin
        // with the second one.
        GetData(board)->AddCircuitData(ICircuitData::Create({{second}, {}, lampId, 0, {}}));
    });
    // Maps the id of each copied element to the id of its copy.
    std::map<ElementId, ElementId> copies;
    network.Change([&] { copies = ICopyOperator::Get()->CopyElements(network, {board->GetElementId(), second}); });
    IElement* const copy = network->GetElement(copies[board->GetElementId()]);
    // Without the first wire {first, second} shrinks to {second}, the key of the other circuit.
    // One circuit is left for that key, hence a single entry.
    EXPECT_EQ(GetKeys(copy), std::vector{copies[second]}) << "the other wire was not copied";
    EXPECT_FALSE(GetData(copy)->GetCircuitDataList()[0]->GetFirstDeviceId().IsValid());

    // Deleting has the same effect on the board itself as leaving out had on the copy: the two
    // circuits fall together into one.
    network.Change([&] { network->DeleteElements({first, lampId}); });
    EXPECT_EQ(GetKeys(board), std::vector{second});
    EXPECT_FALSE(GetData(board)->GetCircuitDataList()[0]->GetFirstDeviceId().IsValid());
    ASSERT_TRUE(UndoRedoUtils::Undo(network));
    // Undo has to bring back the circuit that was dropped as well as the ids removed from the
    // circuits.
    EXPECT_EQ(GetKeys(board), (std::vector{first, second}));
    EXPECT_EQ(GetData(board)->GetCircuitDataList()[1]->GetFirstDeviceId(), lampId);
}

TEST(DistributionBoardRelationshipsTest, AllowOneWayBetweenTwoBoards)
{
    WireNetwork network;
    std::vector<ElementId> ids;
    for (int i = 0; i < 4; ++i)
        ids.push_back(network.AddBoard({1000.0 * i, 0, 0})->GetElementId());
    IDistributionBoardRelationships* const relations = IDistributionBoardRelationships::Get(network);
    ASSERT_TRUE(relations);
    const auto text = [&](size_t board) { return std::to_wstring(ids[board].GetValue()); };
    std::wstring reason;
    network.Change([&] {
        EXPECT_TRUE(relations->Connect(ids[0], ids[1], &reason));
        EXPECT_TRUE(relations->Connect(ids[1], ids[2], nullptr));
        EXPECT_TRUE(relations->Connect(ids[3], ids[2], nullptr)) << "a board may have two parents";
        EXPECT_EQ(reason, L"");
        // Would close the ring 0, 1, 2, 0. The two refusals have different reasons, so the text
        // shows which rule applied.
        EXPECT_FALSE(relations->Connect(ids[2], ids[0], &reason));
        EXPECT_EQ(reason, L"有环状回路产生");
        // Board 2 is already reached from 0 by way of 1, and a second way is refused even without
        // a ring. The message names the child before the parent.
        EXPECT_FALSE(relations->Connect(ids[0], ids[2], &reason));
        EXPECT_EQ(reason, L"变电箱" + text(2) + L"到变电箱" + text(0) + L"之间已经存在连接");
        // Disconnect takes direct relations. Boards 0 and 2 are related through board 1, so there
        // is none to remove.
        EXPECT_FALSE(relations->Disconnect(ids[0], ids[2]));
    });
    EXPECT_EQ(relations->GetParents(ids[2]), (std::vector{ids[1], ids[3]}));
    // Boards without an entry are left out: 0 has no parents and 2 has no children. The text is
    // compared exactly, including the spelling of its headings.
    EXPECT_EQ(relations->GetDebugString(), L"ParensMap\n" + text(1) + L".Parents{" + text(0) + L"}\n" + text(2) + L".Parents{" + text(1) + L"," + text(3) +
                                               L"}\n$$$$$$$$\nChildrenMap\n" + text(0) + L".Children{" + text(1) + L"}\n" + text(1) + L".Children{" + text(2) +
                                               L"}\n" + text(3) + L".Children{" + text(2) + L"}\n");
    EXPECT_TRUE(relations->CheckConsistency(reason));
    // Takes both relations of board 1 with it, 0 to 1 and 1 to 2, while 3 to 2 stays.
    network.Change([&] { network->DeleteElement(ids[1]); });
    EXPECT_TRUE(relations->GetChildren(ids[0]).empty());
    EXPECT_EQ(relations->GetParents(ids[2]), std::vector{ids[3]});
}

TEST(DistributionBoardRelationshipsTest, EndWithTheWireAndAreCopiedWithIt)
{
    WireNetwork network;
    IElement* const parent = network.AddBoard({0, 0, 1500});
    IElement* const child = network.AddBoard({4000, 0, 1500});
    const auto relations = [&] { return IDistributionBoardRelationships::Get(network); };
    const auto areRelated = [&] { return relations()->GetChildren(parent->GetElementId()) == std::vector{child->GetElementId()}; };
    // Two ways lead from parent to child: one over this wire and the second, which meet at x =
    // 2000, and one over the direct wire.
    const Wire* const wire = network.AddWire(parent, {{2000, 0, 1500}}, nullptr);
    Wire* const second = network.AddWire(nullptr, {{2000, 0, 1500}}, child);
    const Wire* const direct = network.AddWire(parent, {}, child);
    network.Change([&] {
        second->ConnectTo(WireNetwork::GetConnector(const_cast<IElement*>(wire->GetElement()), 1), nullptr);
        relations()->Connect(parent->GetElementId(), child->GetElementId(), nullptr);
    });
    // The second wire is attached to the child, but the search goes on over the joined wire to the
    // parent, which stands higher in the relation.
    EXPECT_EQ(DistributionBoardUtils::GetMainDistributionBoardOfWire(second)->GetElement(), parent) << "though the child is nearer";

    std::map<ElementId, ElementId> copies;
    network.Change([&] {
        // The relation follows the copies because a wire joining the two boards is copied in the
        // same call.
        copies = ICopyOperator::Get()->CopyElements(network, {parent->GetElementId(), child->GetElementId(), direct->GetElementId()}, {}, {0, 9000, 0});
    });
    EXPECT_EQ(relations()->GetChildren(copies[parent->GetElementId()]), std::vector{copies[child->GetElementId()]});
    network.Change([&] { copies = ICopyOperator::Get()->CopyElements(network, {parent->GetElementId(), child->GetElementId()}, {}, {0, 9000, 0}); });
    EXPECT_TRUE(relations()->GetChildren(copies[parent->GetElementId()]).empty()) << "without the wire";

    const auto disconnect = [&] {
        IConnector* const end = WireNetwork::GetConnector(const_cast<IElement*>(direct->GetElement()));
        end->DisconnectFrom(end->GetConnectedConnector());
    };
    const auto cut = [&] { network->DeleteElement(wire->GetElementId()); }; // the other way leads over both wires
    // Either way may be broken first. After one step the other way still holds the relation, and
    // after both it ends.
    for (const std::array<std::function<void()>, 2>& steps : {std::array<std::function<void()>, 2>{cut, disconnect}, {disconnect, cut}})
    {
        network.Change(steps[0]);
        EXPECT_TRUE(areRelated()) << "still joined";
        network.Change(steps[1]);
        EXPECT_FALSE(areRelated());
        // Two undos for the two changes, so the next order starts again with both ways whole.
        ASSERT_TRUE(UndoRedoUtils::Undo(network) && UndoRedoUtils::Undo(network));
        EXPECT_TRUE(areRelated());
    }
    // Here both ways vanish within a single change, with no state between in which one still
    // holds.
    network.Change([&] { network->DeleteElements({wire->GetElementId(), direct->GetElementId()}); });
    EXPECT_FALSE(areRelated());
}

TEST(DistributionBoardRelationshipsTest, AreNotTakenForThoseOfALinkedBuilding)
{
    WireNetwork neighbour;
    WireNetwork network;
    std::vector<ElementId> ids;
    for (const double x : {0.0, 4000.0})
    {
        ids.push_back(network.AddBoard({x, 0, 1500})->GetElementId());
        // Equal ids in both documents are what the test rests on: a lookup by id alone would take
        // the neighbour's board for the one here.
        ASSERT_EQ(neighbour.AddBoard({x, 4000, 1500})->GetElementId(), ids.back());
    }
    const ProjectDocument linked(ProjectDocument::SaveAndOpen(neighbour, true));
    network.Change([&] {
        ILinkElementProxy::Create(ILinkDocumentElement::Create(network, ILinkDocumentType::Create(network, L"neighbour"), linked), ids[0]);
        IDistributionBoardRelationships::Get(network)->Connect(ids[0], ids[1], nullptr);
    });
    IElement* const board = network->GetElement(ids[1]);
    // Joins board 1 of this document to the neighbour's board, which bears the id of board 0, the
    // parent of board 1.
    const Wire* const wire = network.AddWire(board, {}, linked->GetElement(ids[0]));
    ASSERT_TRUE(wire->FindPartner(1));
    // Were the far end taken for this document's board 0, the parent would be returned instead.
    EXPECT_EQ(DistributionBoardUtils::GetMainDistributionBoardOfWire(wire)->GetElement(), board);
    network.Change([&] {
        IConnector* const end = WireNetwork::GetConnector(const_cast<IElement*>(wire->GetElement()));
        EXPECT_TRUE(end->DisconnectFrom(end->GetConnectedConnector()));
    });
    // The wire never joined the two boards of this document, so loosening it must leave their
    // relation alone.
    EXPECT_EQ(IDistributionBoardRelationships::Get(network)->GetChildren(ids[0]), std::vector{ids[1]});
}
