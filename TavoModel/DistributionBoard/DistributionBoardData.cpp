/*
 * Holds the logic behind a board's supply switches and its circuits. AddCircuitData places a
 * circuit by the id of its first wire, and that id then serves as the key for lookup, replacement
 * and clean-up. Writes to the board's own fields go through AssignField or FieldForWrite. Clean-up
 * after a deletion and after a copy ends in the same Forget, with a different test for what is
 * gone, while reporting is passed on to the concrete CircuitData objects.
 */
#include "TavoModel/DistributionBoard/DistributionBoardData.h"

#include <algorithm>

using namespace zund;

ZUND_REGISTER_CLASS(tavo::DistributionBoardData)

namespace tavo
{
    namespace
    {
        // FindSwitch takes the smaller of this and the stored list's length, so index 1 is refused
        // when a document holds just one entry.
        constexpr size_t SwitchCount = 2;

        ElementId GetFirstWireId(const ICircuitData* circuit) // invalid for a circuit without wires
        {
            return circuit && !circuit->GetWireIds().empty() ? circuit->GetWireIds().front() : ElementId();
        }

        // Asked before a key is compared, because GetFirstWireId gives the same default id for a
        // null circuit and for one without wires.
        bool HasWires(const ICircuitData* circuit)
        {
            return circuit && !circuit->GetWireIds().empty();
        }

        // A template so that the const and the mutable GetCircuitDatas can share it. Circuits
        // without wires have no key and are left out; of two circuits with the same first wire the
        // later one in the list wins, so the map can be smaller than the list.
        template <class Circuit>
        std::map<ElementId, Circuit*> OrderByFirstWire(const std::vector<Circuit*>& circuits)
        {
            std::map<ElementId, Circuit*> byFirstWire;
            for (Circuit* const circuit : circuits)
                if (HasWires(circuit))
                    byFirstWire[GetFirstWireId(circuit)] = circuit;
            return byFirstWire;
        }
    } // namespace

    SwitchType DistributionBoardData::GetIncomeSwitchType(int32_t index) const
    {
        const SwitchType* const type = FindSwitch<SwitchCount>(m_IncomeSwitchTypes, index);
        return type ? *type : SwitchType::Invalid;
    }

    // The entry points into the stored list, so AssignField changes that one element in place. The
    // size under the same index is a separate list and stays as it is.
    bool DistributionBoardData::SetIncomeSwitchType(int32_t index, SwitchType type)
    {
        SwitchType* const entry = FindSwitch<SwitchCount>(m_IncomeSwitchTypes, index);
        return entry && AssignField(this, *entry, type);
    }

    std::wstring DistributionBoardData::GetIncomeSwitchSize(int32_t index) const
    {
        const std::wstring* const size = FindSwitch<SwitchCount>(m_IncomeSwitchSizes, index);
        return size ? *size : std::wstring();
    }

    bool DistributionBoardData::SetIncomeSwitchSize(int32_t index, std::wstring size)
    {
        std::wstring* const entry = FindSwitch<SwitchCount>(m_IncomeSwitchSizes, index);
        return entry && AssignField(this, *entry, std::move(size));
    }

    // --- circuits ---

    std::vector<ICircuitData*> DistributionBoardData::GetCircuitDataList()
    {
        std::vector<ICircuitData*> circuits;
        for (const OwnerPtr<ICircuitData>& circuit : m_CircuitDatas)
            circuits.push_back(circuit.get());
        return circuits;
    }

    std::vector<const ICircuitData*> DistributionBoardData::GetCircuitDataList() const
    {
        // The mutable overload merely collects pointers, so casting const away writes nothing
        // here. The return statement then turns each pointer into a const one.
        const std::vector<ICircuitData*> circuits = const_cast<DistributionBoardData*>(this)->GetCircuitDataList();
        return {circuits.begin(), circuits.end()};
    }

    bool DistributionBoardData::AddCircuitData(OwnerPtr<ICircuitData> circuit)
    {
        if (!circuit)
            return Warn(L"opCircuitData为空");
        const ElementId firstWireId = GetFirstWireId(circuit.get());
        const bool hasWires = HasWires(circuit.get());
        auto& circuits = FieldForWrite(this, m_CircuitDatas);
        // Finds the circuit that the new one must precede: one with a greater first wire, or one
        // without wires. With first wires 10 and 30 and then a circuit without wires, a new 20
        // goes before 30, a new 40 before the one without wires, and a new one without wires to
        // the end. An equal key doesn't stop the search, so a duplicate lands behind its twin.
        const auto next = std::ranges::find_if(circuits, [&](const OwnerPtr<ICircuitData>& other) {
            return hasWires && other && (!HasWires(other.get()) || firstWireId < GetFirstWireId(other.get()));
        });
        circuits.insert(next, std::move(circuit));
        return true;
    }

    bool DistributionBoardData::RemoveCircuitData(ICircuitData* circuit)
    {
        if (!circuit)
            return Warn(L"pCircuitData为空");
        const auto isMeant = [&](const OwnerPtr<ICircuitData>& other) { return other.get() == circuit; };
        // Compares addresses, not keys, so circuits without wires can be removed too.
        // FieldForWrite is reached only after a match is found; an unknown circuit leaves the
        // field alone and gives false.
        return std::ranges::any_of(m_CircuitDatas, isMeant) && std::erase_if(FieldForWrite(this, m_CircuitDatas), isMeant) == 1;
    }

    std::map<ElementId, ICircuitData*> DistributionBoardData::GetCircuitDatas()
    {
        return OrderByFirstWire(GetCircuitDataList());
    }

    std::map<ElementId, const ICircuitData*> DistributionBoardData::GetCircuitDatas() const
    {
        return OrderByFirstWire(GetCircuitDataList());
    }

    bool DistributionBoardData::SetCircuitData(const ElementId& firstWireId, OwnerPtr<ICircuitData> circuit)
    {
        if (!circuit)
            return Warn(L"opCircuitData为空");
        // The HasWires test keeps an invalid firstWireId from matching a circuit that has no
        // wires. Where two circuits share the key, the first in the list is replaced.
        const auto found = std::ranges::find_if(
            m_CircuitDatas, [&](const OwnerPtr<ICircuitData>& other) { return HasWires(other.get()) && GetFirstWireId(other.get()) == firstWireId; });
        if (found == m_CircuitDatas.end())
            return false;
        return AssignField(this, *found, std::move(circuit));
    }

    // --- what the circuits name ---

    void DistributionBoardData::ReportParents(IElementParentReporter& reporter) const
    {
        // CircuitData declares ReportParents itself and not as an override, hence the cast; an
        // entry that isn't a CircuitData is skipped.
        for (const OwnerPtr<ICircuitData>& circuit : m_CircuitDatas)
            if (const auto* const data = ObjectCast<CircuitData>(circuit.get()))
                data->ReportParents(reporter);
    }

    void DistributionBoardData::Report(const ICopyContext&, ICopyStrategyReporter& reporter) const
    {
        for (const OwnerPtr<ICircuitData>& circuit : m_CircuitDatas)
            if (const auto* const data = ObjectCast<CircuitData>(circuit.get()))
                data->Report(reporter);
    }

    void DistributionBoardData::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        Forget([&](const ElementId& id) { return deletedIds.contains(id); });
    }

    void DistributionBoardData::UpdateAfterCopy(const ICopyContext&)
    {
        // There is no set of deleted ids to look in here: an id counts as gone when it is itself
        // invalid after the copy.
        Forget([](const ElementId& id) { return !id.IsValid(); });
    }

    // A circuit goes with its first wire, and forgets whatever else is gone.
    void DistributionBoardData::Forget(const std::function<bool(const ElementId&)>& isGone)
    {
        // A circuit without wires has no first wire to lose and stays. Without the HasWires test,
        // the check from UpdateAfterCopy would take its default id for a lost one and erase it.
        const auto hasLostFirstWire = [&](const OwnerPtr<ICircuitData>& circuit) { return HasWires(circuit.get()) && isGone(GetFirstWireId(circuit.get())); };
        if (std::ranges::any_of(m_CircuitDatas, hasLostFirstWire))
            std::erase_if(FieldForWrite(this, m_CircuitDatas), hasLostFirstWire);
        // Comes after the erasure, so that the first wire is judged before a circuit forgets
        // anything. For a circuit with wires 5 and 6, losing 5 removes the circuit, while losing 6
        // leaves it here to forget that wire.
        for (const OwnerPtr<ICircuitData>& circuit : m_CircuitDatas)
            if (auto* const data = ObjectCast<CircuitData>(circuit.get()))
                data->Forget(isGone);
    }
} // namespace tavo
