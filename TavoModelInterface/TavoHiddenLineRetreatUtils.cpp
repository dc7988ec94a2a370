/*
 * Collects the elements connected to a set of connectors, going from each connector to its
 * partners and on to the elements that own them.
 */
#include "TavoModelInterface/TavoHiddenLineRetreatUtils.h"

#include "ZundModel/IElement.h"

using namespace zund;

namespace tavo
{
    void TavoHiddenLineRetreatUtils::GetElementConnectionInfo(const IConnectorManager* connectors, std::set<IElement*>& joined, std::set<ElementId>& ids, int)
    {
        if (!connectors)
            return;
        for (const auto& owned : connectors->GetConnectors())
            if (const IConnector* const connector = owned.get())
                for (const IConnector* const partner : connector->GetAllConnectedConnectors())
                {
                    const IElement* const element = partner ? partner->GetOwnerElement() : nullptr;
                    if (!element || element->GetDocument() != connector->GetOwnerElement()->GetDocument())
                        continue; // the ids of another document mean nothing here
                    // Both sets are added to and not cleared, so several calls can be gathered; an
                    // element connected at two connectors appears once.
                    joined.insert(const_cast<IElement*>(element));
                    ids.insert(element->GetElementId());
                }
    }
} // namespace tavo
