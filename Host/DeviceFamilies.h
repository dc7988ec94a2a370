// Devices that a designer places: what sits in pipes and ducts, what they lead to, and what wires join.
#pragma once

#include <map>

#include "ZundModel/Family.h"

namespace host
{
    enum class Device
    {
        Valve,
        Pump,
        Radiator,
        LongRadiator,
        AirTerminal,
        Damper,
        Washbasin,
        Toilet,
        Lamp,
        Switch,
        Board
    };

    void RegisterDeviceFamilies(); // before a document that has them is opened

    using DeviceTypes = std::map<Device, zund::ElementId>;
    DeviceTypes LoadDeviceFamilies(zund::IDocument* document); // one type for each

    zund::OwnerPtr<zund::IParameterValueStorage> CreateElectricalConnector(const zund::IInstance&); // one, in the middle of lamps and boards

    // Of a new instance of such a type, within the current transaction. Its connectors exist once it is regenerated.
    zund::ElementId PlaceDevice(zund::IDocument* document, const zund::ElementId& typeId, const zund::ElementId& levelId, const zund::Vector3d& point);
} // namespace host
