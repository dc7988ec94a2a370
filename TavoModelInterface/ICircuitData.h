// One circuit of a distribution board.
#pragma once

#include "TavoModelInterface/Enumerations.h"
#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundDatabase/NdbObject.h"

namespace tavo
{
    class ICircuitData : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::ICircuitData, zund::IDbObject)
        static zund::OwnerPtr<ICircuitData> Create(const CircuitDataInput& input) { return TavoIModelFactory::GetOrNone().CreateCircuitData(input); }

        virtual zund::OwnerPtr<ICircuitData> Clone() const = 0;
        virtual const std::vector<zund::ElementId>& GetWireIds() const = 0;
        virtual bool SetWireIds(const std::vector<zund::ElementId>& ids) = 0;
        virtual zund::ElementId GetSubDistributionBoardId() const = 0;
        virtual bool SetSubDistributionBoardId(const zund::ElementId& id) = 0;
        virtual zund::ElementId GetFirstDeviceId() const = 0;
        virtual bool SetFirstDeviceId(const zund::ElementId& id) = 0;
        virtual double GetLoad() const = 0;
        virtual bool SetLoad(double value) = 0;
        virtual Phase GetPhase() const = 0;
        virtual bool SetPhase(Phase phase) = 0;
        virtual SwitchType GetOutlineSwitchType(int32_t index) const = 0;
        virtual bool SetOutlineSwitchType(int32_t index, SwitchType type) = 0;
        virtual std::wstring GetOutlineSwitchSize(int32_t index) const = 0;
        virtual bool SetOutlineSwitchSize(int32_t index, std::wstring size) = 0;
    };
} // namespace tavo
