#include "TavoModel/DistributionBoard/DistributionConnectorEventHandler.h"

#include <algorithm>

#include "TavoModel/Connector/InstanceConnector.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IDistributionBoardRelationships.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // What the end of a wire leads to, along all wires that are joined end to end; null for a loose end, for a ring of wires and for
        // a way over the wire that is left out.
        const IElement* FindInstanceBehind(const IConnector* end, const IWire* leftOut = nullptr)
        {
            std::set<const IConnector*> passed;
            while (end && passed.insert(end).second)
            {
                if (leftOut && end->GetOwnerElement() == leftOut->GetElement())
                    return nullptr;
                const IConnector* const partner = end->GetConnectedConnector();
                if (!partner || ObjectCast<InstanceConnector>(partner))
                    return partner ? partner->GetOwnerElement() : nullptr;
                const IConnectorManager* const manager = partner->GetOwnerConnectorManager();
                end = manager ? manager->GetFarthestEndConnector(partner->GetCoordinate().GetOrigin()) : nullptr;
            }
            return nullptr;
        }

        // Whether the board feeds the other one, or is fed by it, over wires that don't end with this one.
        bool HasOtherWay(const IElement& board, const IElement& other, const IWire& wire)
        {
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&board))
                if (connector && connector->GetConnectorDomain() == ConnectorDomain::Electrical)
                    for (const IConnector* const partner : connector->GetAllConnectedConnectors())
                    {
                        const IConnectorManager* const manager = partner->GetOwnerConnectorManager();
                        const IConnector* const far = manager ? manager->GetFarthestEndConnector(partner->GetCoordinate().GetOrigin()) : nullptr;
                        if (far && FindInstanceBehind(far, &wire) == &other)
                            return true;
                    }
            return false;
        }

        const IWire* FindWire(const IConnector& first, const IConnector& second)
        {
            const IWire* const wire = TavoAndZundElementConverter::ToWire(first.GetOwnerElement());
            return wire ? wire : TavoAndZundElementConverter::ToWire(second.GetOwnerElement());
        }
    } // namespace

    DistributionConnectorEventHandler* DistributionConnectorEventHandler::Get()
    {
        static DistributionConnectorEventHandler handler;
        return &handler;
    }

    // Before the connection goes: then the wire still leads to both boards.
    void DistributionConnectorEventHandler::On(IConnectorEventArgs* args)
    {
        if (!args || args->GetEventType() != IConnectorEventArgs::BeforeDisconnect || !args->GetFirstConnector() || !args->GetSecondConnector())
            return;
        const IWire* const wire = FindWire(*args->GetFirstConnector(), *args->GetSecondConnector());
        const IConnectorManager* const connectors = wire ? wire->GetConnectorManager() : nullptr;
        if (!connectors || connectors->GetConnectors().size() != 2) // a riser with connectors between its ends is left alone
            return;
        const IElement* const first = FindInstanceBehind(connectors->GetConnectorById(0));
        const IElement* const second = first ? FindInstanceBehind(connectors->GetConnectorById(1)) : nullptr;
        const auto isOwnBoard = [&](const IElement* element) { // those of linked documents have ids of their own
            return TavoElectricalCategoryUtil::IsElectricalDistributionBoard(element) && element->GetDocument() == wire->GetDocument();
        };
        if (!isOwnBoard(first) || !isOwnBoard(second) || HasOtherWay(*first, *second, *wire))
            return;
        IDistributionBoardRelationships* const pDistributionBoardRelationship = IDistributionBoardRelationships::Get(wire->GetDocument());
        if (!pDistributionBoardRelationship)
            return void(Warn(L"pDistributionBoardRelationship为空"));
        const ElementId firstId = first->GetElementId();
        const ElementId secondId = second->GetElementId();
        if (std::ranges::count(pDistributionBoardRelationship->GetChildren(firstId), secondId) != 0 ||
            std::ranges::count(pDistributionBoardRelationship->GetChildren(secondId), firstId) != 0)
            pDistributionBoardRelationship->Disconnect(firstId, secondId);
    }
} // namespace tavo
