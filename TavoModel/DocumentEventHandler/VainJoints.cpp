/*
 * Cuts joints while the updater ends the transaction anew. EndWithout first writes the joints down
 * as ids of elements and connectors, then hands EndAnew a callback that finds the connectors again
 * by those ids, disconnects them and shows the user which elements were joined.
 */
#include "TavoModel/DocumentEventHandler/VainJoints.h"

#include "TavoModel/NetworkUpdater/MepNetworkUpdater.h"
#include "TavoModelInterface/ConnectorUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using End = std::pair<ElementId, int32_t>; // an element, and the id of its connector

        // From both sides: where a transition has come between, it is gone when that is taken back.
        std::set<End> GetEnds(const std::vector<const IConnector*>& connectors)
        {
            // Each connector given must be connected, as its partner is read at once. The set
            // holds a joint that is reported from both sides only once, and an end in another
            // document is left out.
            std::set<End> ends;
            for (const IConnector* const connector : connectors)
                for (const IConnector* const end : {connector, connector->GetConnectedConnector()})
                    if (end->GetOwnerElement()->GetDocument() == connector->GetOwnerElement()->GetDocument())
                        ends.emplace(end->GetOwnerElement()->GetElementId(), end->GetConnectorId());
            return ends;
        }

        // Answers what was joined.
        std::set<ElementId> Disconnect(IDocument& document, const std::set<End>& ends)
        {
            std::set<ElementId> ids;
            for (const auto& [id, connectorId] : ends)
            {
                IConnectorManager* const connectors = ConnectorUtils::GetConnectorManager(document.GetElement(id));
                IConnector* const connector = connectors ? connectors->GetConnectorById(connectorId) : nullptr;
                IConnector* const partner = connector && connector->IsConnected() ? connector->GetConnectedConnector() : nullptr;
                if (!partner)
                    continue;
                // The partner's id is read before the cut, which ends the connection it comes
                // from.
                ids.insert({id, connector->GetConnectedElementId()});
                connector->DisconnectFrom(partner);
            }
            return ids;
        }
    } // namespace

    bool VainJoints::EndWithout(const std::vector<const IConnector*>& connectors, IDocument& document, MepNetworkUpdater& updater)
    {
        // Reading the flag also sets it back to true, so a callback that cut nothing blocks just
        // the next call and not those after it. Without that block, joints that can't be found
        // again could make the transaction end anew over and over.
        const bool canEndAnew = std::exchange(m_CanEndAnew, true);
        return canEndAnew && !connectors.empty() && updater.EndAnew([this, &document, ends = GetEnds(connectors)] {
            const RefusalReason cut{Reason, Disconnect(document, ends)};
            m_CanEndAnew = !cut.ElementIds.empty();
            if (m_CanEndAnew)
                cut.Show(document);
        });
    }
} // namespace tavo
