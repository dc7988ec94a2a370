// Makes the connectors of fittings and devices from what their families define.
#pragma once

#include "QoFamilyService/MepConnectorData.h"
#include "TavoModelInterface/IConnector.h"
#include "ZundModel/Family.h"

namespace tavo
{
    // Which definition an existing connector belongs to: the one in its place of the order, or the one whose id it keeps.
    enum class ConnectorMatch
    {
        ByOrder,
        ById
    };

    class InstanceConnectorUtils
    {
    public:
        using Definitions = std::vector<const zund::IMepConnectorData*>;
        using Definitions2d = std::vector<const zund::IMepConnectorData2d*>; // of the whole family
        // In the order of the new connectors. `byPlace` has null entries where the family holds no definition in space.
        using SortDefinitions = Definitions (*)(const zund::IInstance& instance, const Definitions& byPlace);

        // Makes the connectors that the family defines, and keeps them up to date. When one has no definition any more, all stay as they are.
        static bool UpdateConnectors(zund::IInstance* instance, SortDefinitions sort, ConnectorMatch match);
        static zund::OwnerPtr<IConnector> ConvertZundConnectorData(const zund::IMepConnectorData* definition, const Definitions2d& definitions2d);
        // Brings place, section and places in plan up to date; the rest, and what is connected, stays.
        static void SetConnectorFromZundConnectorData(IConnector* connector, const zund::IMepConnectorData* definition, const Definitions2d& definitions2d);
        static ConnectorDomain GetDomainFromZundConnectorData(const zund::IMepConnectorData* definition);
        static zund::OwnerPtr<ISectionData> GetSectionDataFromZundConnectorData(const zund::IMepConnectorData* definition);
    };
} // namespace tavo
