/*
 * Puts connected parts into a common system: after two connectors are joined, the pair goes to
 * MepSystemUtils, unless the two lie in different documents or differ in domain.
 */
#include "TavoModel/MepSystem/UpdateSystemConnectorEventHandler.h"

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/MepSystemUtils.h"

using namespace zund;

namespace tavo
{
    UpdateSystemConnectorEventHandler* UpdateSystemConnectorEventHandler::Get()
    {
        // Made at the first call and shared by all callers after that.
        static UpdateSystemConnectorEventHandler handler;
        return &handler;
    }

    void UpdateSystemConnectorEventHandler::On(IConnectorEventArgs* args)
    {
        if (!args || !args->GetFirstConnector() || !args->GetSecondConnector())
            return;
        if (args->GetEventType() != IConnectorEventArgs::AfterConnect && args->GetEventType() != IConnectorEventArgs::BeforeDisconnect)
            return;
        IConnector* const first = args->GetFirstConnector();
        IConnector* const second = args->GetSecondConnector();
        if (ConnectorUtils::IsInTwoDocument(first, second))
            return;
        // Both event types get this far, so a mismatch is reported before a disconnect too, though
        // only a join changes systems.
        if (first->GetConnectorDomain() != second->GetConnectorDomain())
            return void(Warn(L"专业不相符！"));
        if (args->GetEventType() == IConnectorEventArgs::AfterConnect)
            MepSystemUtils::AdjustMepSystemWhenJoinTwoConnectors(first, second);
    }
} // namespace tavo
