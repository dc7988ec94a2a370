/*
 * Sets up connection handling for each served document when it is new or opened. The manager is
 * given a connector event for that document, and the handlers for distribution, systems, element
 * joins and air terminals are added to it. The handlers are shared instances, while the event
 * belongs to one document. Other kinds of document event are ignored here.
 */
#include "TavoModel/DocumentEventHandler/ConnectorEventByDocumentEventHandler.h"

#include <vector>

#include "TavoModel/Connector/ConnectorEventManager.h"
#include "TavoModel/Device/AdjustAirterminalPositionConnectorEventHandler.h"
#include "TavoModel/DistributionBoard/DistributionConnectorEventHandler.h"
#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModel/MepElementJoin/UpdateMepElementJoinEventHandler.h"
#include "TavoModel/MepSystem/UpdateSystemConnectorEventHandler.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // In the order in which they are called.
        std::vector<IConnectorEventHandler*> GetHandlers()
        {
            return {
                DistributionConnectorEventHandler::Get(),
                UpdateSystemConnectorEventHandler::Get(),
                UpdateMepElementJoinEventHandler::Get(),
                AdjustAirterminalPositionConnectorEventHandler::Get(),
            };
        }

        void SetUp(IDocument& document, ConnectorEventManager& manager)
        {
            // The runtime id keeps the names of the events apart: a document with id 7 gets
            // ConnectorEventOfDocument7. Ownership passes to the manager, so the event has to be
            // registered first and then fetched back to add the handlers.
            manager.RegisterConnectorEvent(&document,
                                           std::make_unique<ConnectorEvent>(L"ConnectorEventOfDocument" + std::to_wstring(document.GetRuntimeId()), &manager));
            IConnectorEvent* const pConnectorEvent = manager.GetConnectorEvent(&document);
            for (IConnectorEventHandler* const handler : GetHandlers())
                pConnectorEvent->Add(handler);
        }
    } // namespace

    ConnectorEventByDocumentEventHandler* ConnectorEventByDocumentEventHandler::Get()
    {
        static ConnectorEventByDocumentEventHandler handler;
        return &handler;
    }

    void ConnectorEventByDocumentEventHandler::On(IDocumentEventArgs* args)
    {
        IDocument* const pDoc = GetServedDocument(args);
        if (!pDoc || !IsNewOrOpened(*args))
            return;
        ConnectorEventManager* const pConnectorEventManager = ConnectorEventManager::Get();
        if (!pConnectorEventManager)
            return void(Warn(L"pConnectorEventManager为空"));
        SetUp(*pDoc, *pConnectorEventManager);
    }
} // namespace tavo
