/*
 * Holds what is known of one circuit: the ids of its wires, first device and sub-board, its load
 * and phase, and the types and sizes of its outline switches. The ids point to elements that the
 * circuit does not own. Three methods therefore deal with them together: one reports them as weak
 * parents, one reports them for copying, and Forget clears those that are gone. A new id field has
 * to be added to all three.
 */
#include "TavoModel/DistributionBoard/CircuitData.h"

#include <algorithm>

#include "ZundModel/Copying.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::CircuitData)

namespace tavo
{
    namespace
    {
        // Shared by the switch types and the switch sizes, so that both are searched with the same
        // limit.
        constexpr size_t SwitchCount = 3;
    }

    // Takes over the input's five values; the switch types and sizes keep their defaults and are
    // set later by index.
    OwnerPtr<ICircuitData> CircuitData::Create(const CircuitDataInput& input)
    {
        auto circuit = std::make_unique<CircuitData>();
        circuit->m_WireIds = input.WireIds;
        circuit->m_SubDistributionBoardId = input.SubDistributionBoardId;
        circuit->m_FirstDeviceId = input.FirstDeviceId;
        circuit->m_Load = input.Load;
        circuit->m_Phase = input.Phase;
        return circuit;
    }

    SwitchType CircuitData::GetOutlineSwitchType(int32_t index) const
    {
        const SwitchType* const type = FindSwitch<SwitchCount>(m_OutlineSwitchTypes, index);
        // An index without an entry reads as Invalid, while the setter answers it with false and
        // changes nothing.
        return type ? *type : SwitchType::Invalid;
    }

    bool CircuitData::SetOutlineSwitchType(int32_t index, SwitchType type)
    {
        SwitchType* const entry = FindSwitch<SwitchCount>(m_OutlineSwitchTypes, index);
        return entry && AssignField(this, *entry, type);
    }

    // Returns a copy, since the empty string for a missing entry has no field that a reference
    // could point to.
    std::wstring CircuitData::GetOutlineSwitchSize(int32_t index) const
    {
        const std::wstring* const size = FindSwitch<SwitchCount>(m_OutlineSwitchSizes, index);
        return size ? *size : std::wstring();
    }

    bool CircuitData::SetOutlineSwitchSize(int32_t index, std::wstring size)
    {
        std::wstring* const entry = FindSwitch<SwitchCount>(m_OutlineSwitchSizes, index);
        return entry && AssignField(this, *entry, std::move(size));
    }

    void CircuitData::ReportParents(IElementParentReporter& reporter) const
    {
        std::vector<ElementId> ids{m_FirstDeviceId, m_SubDistributionBoardId};
        ids.insert(ids.end(), m_WireIds.begin(), m_WireIds.end());
        // The first device and the sub-board may be unset, so invalid ids are left out of the
        // report.
        for (const ElementId& id : ids)
            if (id.IsValid())
                reporter.ReportWeak(id);
    }

    void CircuitData::Report(ICopyStrategyReporter& reporter) const
    {
        reporter.ReportToReset(m_SubDistributionBoardId);
        reporter.ReportToReset(m_FirstDeviceId);
        for (const ElementId& id : m_WireIds)
            reporter.ReportToReset(id);
    }

    // The single ids are tested for validity first, so the predicate is not asked about unset
    // ones; wire ids go to it as they are.
    void CircuitData::Forget(const std::function<bool(const ElementId&)>& isGone)
    {
        if (m_FirstDeviceId.IsValid() && isGone(m_FirstDeviceId))
            SetFirstDeviceId(ElementId());
        if (m_SubDistributionBoardId.IsValid() && isGone(m_SubDistributionBoardId))
            SetSubDistributionBoardId(ElementId());
        // The list is opened for writing only if a wire is really gone. From {4, 5, 6} with 5
        // gone, {4, 6} remains in the same order.
        if (std::ranges::any_of(m_WireIds, isGone))
            std::erase_if(FieldForWrite(this, m_WireIds), isGone);
    }
} // namespace tavo
