// What a distribution board knows of its circuits and switches. Hangs on the board's element.
#pragma once

#include "TavoModelInterface/ICircuitData.h"
#include "TavoModelInterface/IMepElement.h"

namespace tavo
{
    class IDistributionBoardData : public MepExternalData
    {
    public:
        ZUND_OBJECT(tavo::IDistributionBoardData, zund::IExternalData)
        static zund::OwnerPtr<IDistributionBoardData> Create() { return TavoIModelFactory::GetOrNone().CreateDistributionBoardData(); }

        virtual double GetReservedLoad() const = 0;
        virtual bool SetReservedLoad(double value) = 0;
        virtual ChannelType GetChannelType() const = 0;
        virtual bool SetChannelType(ChannelType type) = 0;
        virtual SwitchType GetIncomeSwitchType(int32_t index) const = 0;
        virtual bool SetIncomeSwitchType(int32_t index, SwitchType type) = 0;
        virtual std::wstring GetIncomeSwitchSize(int32_t index) const = 0;
        virtual bool SetIncomeSwitchSize(int32_t index, std::wstring size) = 0;
        virtual std::vector<ICircuitData*> GetCircuitDataList() = 0;
        virtual std::vector<const ICircuitData*> GetCircuitDataList() const = 0;
        virtual bool AddCircuitData(zund::OwnerPtr<ICircuitData> circuit) = 0;
        virtual bool RemoveCircuitData(ICircuitData* circuit) = 0;
        virtual std::map<zund::ElementId, ICircuitData*> GetCircuitDatas() = 0; // by first wire
        virtual std::map<zund::ElementId, const ICircuitData*> GetCircuitDatas() const = 0;
        virtual bool SetCircuitData(const zund::ElementId& firstWireId, zund::OwnerPtr<ICircuitData> circuit) = 0;
    };
} // namespace tavo
