// A project with pipes, fittings, devices and systems.
#pragma once

#include "Host/DeviceFamilies.h"
#include "Support/PipeNetwork.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IPipingSystem.h"

namespace sample
{
    class DeviceNetwork : public PipeNetwork
    {
    public:
        DeviceNetwork()
        {
            Change([&] { DeviceTypes = host::LoadDeviceFamilies(*this); });
        }
        tavo::IMepDevice* AddDevice(host::Device kind, const zund::Vector3d& point); // in a transaction of its own
        // A valve between the end of one pipe and the start of the next, which lie 100 apart.
        tavo::IMepDevice* AddValve(tavo::Pipe* before, tavo::Pipe* after, int endOfAfter = 0);
        void Connect(tavo::IConnector* first, tavo::IConnector* second);

        zund::ElementId AddSystemType(const wchar_t* name);
        zund::ElementId AddSystem(const zund::ElementId& typeId, const std::vector<tavo::Pipe*>& members);
        tavo::IMepDevice* GetDevice(const zund::ElementId& id) const;
        tavo::IMepSystem* GetSystem(const zund::ElementId& id); // null for one that is gone

        host::DeviceTypes DeviceTypes;
    };
} // namespace sample
