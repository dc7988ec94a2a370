// One circuit that leaves a distribution board: its wires, what it supplies, and its three switches.
#pragma once

#include <algorithm>
#include <functional>

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/ICircuitData.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/ExternalObject.h"

namespace tavo
{
    // The entry of one of `Count` switches; a number that is none is warned of, and so is one that a damaged document has lost.
    template <size_t Count, class Switches>
    auto FindSwitch(Switches& switches, int32_t index) -> decltype(&switches[0])
    {
        if (index < 0 || static_cast<size_t>(index) >= std::min(Count, switches.size()))
            return zund::Warn(L"索引越界");
        return &switches[static_cast<size_t>(index)];
    }

    class CircuitData final : public zund::NdbObjectSchematic, public ICircuitData
    {
        ZUND_PERSISTED(tavo::CircuitData, zund::NdbObjectSchematic, "D0063CC0 - 78AB - 4704 - 8C6D - B899D64179F9", ICircuitData)
        ZUND_PROPERTY(zund::NdbVector<zund::ElementId>, WireIds) // the first one is the circuit's key
        ZUND_PROPERTY(ElementId, SubDistributionBoardId)
        ZUND_PROPERTY(ElementId, FirstDeviceId)
        ZUND_PROPERTY(double, Load, 0.0)
        ZUND_PROPERTY(Phase, Phase, Phase::Default)
        ZUND_PROPERTY(zund::NdbVector<SwitchType>, OutlineSwitchTypes, SwitchType::Size4A3P, SwitchType::NoSize, SwitchType::NoSize)
        ZUND_PROPERTY(zund::NdbVector<std::wstring>, OutlineSwitchSizes, L"4A/3P", L"", L"")

    public:
        static zund::OwnerPtr<ICircuitData> Create(const CircuitDataInput& input);

        zund::OwnerPtr<ICircuitData> Clone() const override { return std::make_unique<CircuitData>(*this); }
        const std::vector<zund::ElementId>& GetWireIds() const override { return m_WireIds; }
        bool SetWireIds(const std::vector<zund::ElementId>& ids) override { return zund::AssignField(this, m_WireIds, ids); }
        zund::ElementId GetSubDistributionBoardId() const override { return m_SubDistributionBoardId; }
        bool SetSubDistributionBoardId(const zund::ElementId& id) override { return zund::AssignField(this, m_SubDistributionBoardId, id); }
        zund::ElementId GetFirstDeviceId() const override { return m_FirstDeviceId; }
        bool SetFirstDeviceId(const zund::ElementId& id) override { return zund::AssignField(this, m_FirstDeviceId, id); }
        double GetLoad() const override { return m_Load; }
        bool SetLoad(double value) override { return zund::AssignField(this, m_Load, value); }
        tavo::Phase GetPhase() const override { return m_Phase; }
        bool SetPhase(tavo::Phase phase) override { return zund::AssignField(this, m_Phase, phase); }
        SwitchType GetOutlineSwitchType(int32_t index) const override;
        bool SetOutlineSwitchType(int32_t index, SwitchType type) override;
        std::wstring GetOutlineSwitchSize(int32_t index) const override;
        bool SetOutlineSwitchSize(int32_t index, std::wstring size) override;

        // For the board that owns it.
        void ReportParents(zund::IElementParentReporter& reporter) const;
        void Report(zund::ICopyStrategyReporter& reporter) const;               // a copy knows only what was copied with it
        void Forget(const std::function<bool(const zund::ElementId&)>& isGone); // whatever it names
    };
} // namespace tavo
