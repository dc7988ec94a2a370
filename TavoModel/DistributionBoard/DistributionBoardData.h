// What a distribution board's element knows of its supply and its circuits. The circuits stand in the order of their first
// wires, those without wires last.
#pragma once

#include "TavoModel/DistributionBoard/CircuitData.h"
#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IDistributionBoardData.h"

namespace tavo
{
    // The board owns its circuits through OwnerPtr and hands out plain pointers, which callers
    // must not delete or keep past the circuit's removal. Switch types and sizes are two parallel
    // lists under one index, and no setter here changes both.
    class DistributionBoardData final : public zund::NdbObjectSchematic, public IDistributionBoardData
    {
        ZUND_PERSISTED(tavo::DistributionBoardData, zund::NdbObjectSchematic, "9991E74A - C8A7 - 4F48 - 90D5 - 58D64FB25C06", IDistributionBoardData)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(double, ReservedLoad, 0.0)
        ZUND_PROPERTY(ChannelType, ChannelType, ChannelType::Default)
        ZUND_PROPERTY(zund::NdbVector<SwitchType>, IncomeSwitchTypes, SwitchType::NoSize, SwitchType::Size4A3P)
        ZUND_PROPERTY(zund::NdbVector<std::wstring>, IncomeSwitchSizes, L"", L"4A/3P")
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<ICircuitData>>, CircuitDatas)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        double GetReservedLoad() const override { return m_ReservedLoad; }
        bool SetReservedLoad(double value) override { return zund::AssignField(this, m_ReservedLoad, value); }
        tavo::ChannelType GetChannelType() const override { return m_ChannelType; }
        bool SetChannelType(tavo::ChannelType type) override { return zund::AssignField(this, m_ChannelType, type); }
        // Gives SwitchType::Invalid when the index has no entry.
        SwitchType GetIncomeSwitchType(int32_t index) const override;
        bool SetIncomeSwitchType(int32_t index, SwitchType type) override;
        std::wstring GetIncomeSwitchSize(int32_t index) const override;
        bool SetIncomeSwitchSize(int32_t index, std::wstring size) override;

        // In stored order and with the circuits that have no wires, which GetCircuitDatas leaves
        // out.
        std::vector<ICircuitData*> GetCircuitDataList() override;
        std::vector<const ICircuitData*> GetCircuitDataList() const override;
        // Takes ownership. A null circuit is warned of and refused.
        bool AddCircuitData(zund::OwnerPtr<ICircuitData> circuit) override;
        bool RemoveCircuitData(ICircuitData* circuit) override;
        std::map<zund::ElementId, ICircuitData*> GetCircuitDatas() override;
        std::map<zund::ElementId, const ICircuitData*> GetCircuitDatas() const override;
        // Replaces a circuit but doesn't add one: false if no circuit starts with firstWireId.
        bool SetCircuitData(const zund::ElementId& firstWireId, zund::OwnerPtr<ICircuitData> circuit) override;

        void ReportParents(zund::IElementParentReporter& reporter) const override;
        // Ids that aren't in deletedIds are kept, whether they are valid or not.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;
        void UpdateAfterCopy(const zund::ICopyContext& context) override;

    private:
        // Asks isGone about the first wire of each circuit that has wires, then hands the same
        // test to the circuits that remain.
        void Forget(const std::function<bool(const zund::ElementId&)>& isGone);
    };
} // namespace tavo
