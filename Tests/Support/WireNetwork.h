// A building of three storeys, 3 m high, with a plan for each, in which boards and lamps can be placed and wired. Their symbols
// are circles of 150 mm about their only connector.
#pragma once

#include "RukView/ILevel.h"
#include "Support/ProjectDocument.h"
#include "TavoModel/Wire/Wire.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/UserTransaction.h"

namespace sample
{
    class WireNetwork : public ProjectDocument
    {
    public:
        WireNetwork();

        // On the storey in which the point lies.
        zund::IElement* AddLamp(const zund::Vector3d& point);
        zund::IElement* AddBoard(const zund::Vector3d& point);
        // In the plan of the first of them; a missing one leaves the end free.
        tavo::Wire* AddWire(zund::IElement* from, const std::vector<zund::Vector3d>& points, zund::IElement* to);
        tavo::Wire* AddRiser(int fromStorey, int toStorey, const zund::Vector3d& point);
        tavo::WireInput MakeInput() const;

        template <class Action>
        bool Change(Action action)
        {
            const auto transaction = zund::IUserTransaction::Create(*this, L"Change", false);
            action();
            return transaction->Commit();
        }
        bool Move(const std::vector<zund::IElement*>& elements, const zund::Vector3d& move); // all together or none, in a step of its own

        static tavo::IConnector* GetConnector(zund::IElement* element, int32_t id = 0);
        static zund::Vector3d GetPlace(const zund::IElement* element); // of its connector

        std::vector<ruk::ILevel*> Levels;
        std::vector<zund::IModelView*> Plans;
        zund::ElementId WireTypeId;

    private:
        zund::IElement* AddDevice(const zund::UniIdentity& category, const zund::Vector3d& point);

        zund::ElementId m_DeviceTypeId;
    };
} // namespace sample
