/*
 * Places devices in a network of pipes, joins them and gathers pipes into systems. Edits go
 * through Change, and what they create leaves the transaction as an id, from which GetDevice and
 * GetSystem fetch the element again. AddValve builds on AddDevice, which needs the device types
 * loaded by the constructor.
 */
#include "Support/DeviceNetwork.h"

#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"

using namespace zund;
using namespace tavo;

namespace sample
{
    IMepDevice* DeviceNetwork::AddDevice(host::Device kind, const Vector3d& point)
    {
        ElementId id;
        Change([&] { id = host::PlaceDevice(*this, DeviceTypes.at(kind), LevelId, point); });
        return GetDevice(id);
    }

    // Places the valve midway between the two connectors: ends at x = 1000 and x = 1100 put it at
    // 1050. Placing and joining are two transactions, so the valve is already in the document,
    // unjoined, when the second begins. Its connector 0 faces the pipe before, its connector 1 the
    // one after.
    IMepDevice* DeviceNetwork::AddValve(Pipe* before, Pipe* after, int endOfAfter)
    {
        const Vector3d start = GetConnector(before, 1)->GetCoordinate().GetOrigin();
        const Vector3d end = GetConnector(after, endOfAfter)->GetCoordinate().GetOrigin();
        IMepDevice* const valve = AddDevice(host::Device::Valve, (start + end) * 0.5);
        Change([&] {
            GetConnector(before, 1)->ConnectTo(GetConnector(valve, 0));
            GetConnector(after, endOfAfter)->ConnectTo(GetConnector(valve, 1));
        });
        return valve;
    }

    void DeviceNetwork::Connect(IConnector* first, IConnector* second)
    {
        Change([&] { first->ConnectTo(second); });
    }

    ElementId DeviceNetwork::AddSystemType(const wchar_t* name)
    {
        ElementId id;
        Change([&] { id = IPipingSystemType::Create({*this, MEPSystemClassification::WaterSupply, name, {}, L""})->GetElementId(); });
        return id;
    }

    ElementId DeviceNetwork::AddSystem(const ElementId& typeId, const std::vector<Pipe*>& members)
    {
        ElementId id;
        Change([&] {
            MepSystemInput input;
            input.Document = *this;
            input.SystemTypeId = typeId;
            // The system is created empty; each pipe then joins through its connector 0 alone.
            IPipingSystem* const system = IPipingSystem::Create(input);
            for (Pipe* const pipe : members)
                system->Add(GetConnector(pipe, 0));
            id = system->GetElementId();
        });
        return id;
    }

    IMepDevice* DeviceNetwork::GetDevice(const ElementId& id) const
    {
        return TavoAndZundElementConverter::ToMepDevice((*this)->GetElement(id));
    }

    IMepSystem* DeviceNetwork::GetSystem(const ElementId& id)
    {
        return MepSystemUtils::GetMepSystem(*this, id);
    }
} // namespace sample
