// Makes the connectors of fittings and devices from what their families define.
#pragma once

#include "QoFamilyService/MepConnectorData.h"
#include "TavoModelInterface/IConnector.h"

namespace tavo
{
    class InstanceConnectorUtils
    {
    public:
        using Definitions2d = std::vector<const zund::IMepConnectorData2d*>; // of the whole family
        static zund::OwnerPtr<IConnector> ConvertZundConnectorData(const zund::IMepConnectorData* definition, const Definitions2d& definitions2d);
        // Brings place, section and places in plan up to date; the rest, and what is connected, stays.
        static void SetConnectorFromZundConnectorData(IConnector* connector, const zund::IMepConnectorData* definition, const Definitions2d& definitions2d);
        static ConnectorDomain GetDomainFromZundConnectorData(const zund::IMepConnectorData* definition);
        static zund::OwnerPtr<ISectionData> GetSectionDataFromZundConnectorData(const zund::IMepConnectorData* definition);
    };
} // namespace tavo
