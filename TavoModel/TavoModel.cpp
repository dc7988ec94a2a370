// The module's two exported functions. The host calls one after loading the module and the other before unloading it;
// in between, every document event of the process reaches the handlers listed here.
#include <vector>

#include "TavoModel/CopyEvent/PostCopyEventManager.h"
#include "TavoModel/DisplayPickFilterSettings/DisplayPickFilterSettings.h"
#include "TavoModel/DistributionBoard/AdjustDistributionBoardRelationshipsPostCopyEventHandler.h"
#include "TavoModel/DocumentEventHandler/AccessoryDeletionOnCreatedDocument.h"
#include "TavoModel/DocumentEventHandler/AdjustDetailLevelOnCreatedDocument.h"
#include "TavoModel/DocumentEventHandler/ConnectorEventByDocumentEventHandler.h"
#include "TavoModel/DocumentEventHandler/CreateUniqueElementOnCreatedDocument.h"
#include "TavoModel/DocumentEventHandler/EndOfProcessorByDocumentEventHandler.h"
#include "TavoModel/DocumentEventHandler/HiddenLineRetreatElementsChangeEventHandler.h"
#include "TavoModel/DocumentEventHandler/TavoModelViewEventHandler.h"
#include "TavoModel/DocumentEventHandler/TavoOpenOrCreateDocumentEventHandler.h"
#include "TavoModel/Duct/DuctInsulationType.h"
#include "TavoModel/ElementPosition/ElementTranslateEvent.h"
#include "TavoModel/GraphicsStyle/TavoGraphicsStyleAndMaterialSettingManager.h"
#include "TavoModel/MepCalculatorController/MepCalculatorController.h"
#include "TavoModel/MepElementJoin/LinkElementToProxyMap.h"
#include "TavoModel/NetworkUpdater/MepNetworkUpdaterManager.h"
#include "TavoModel/NetworkUpdater/TavoFittingGrepFactory.h"
#include "TavoModel/Pipe/PipeInsulationType.h"
#include "TavoModel/TavoElementChangeObserver/TavoElementChangeObserver.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // In the order in which they are called.
        std::vector<IDocumentEventHandler*>& GetHandlers()
        {
            // Filled once, at the first call, in the order written; later calls hand back the same
            // vector. It holds plain pointers and nothing here deletes what they point to. A new
            // handler's place in the list matters: the first entry is added first and, on
            // unloading, removed last.
            static std::vector<IDocumentEventHandler*> handlers{
                TavoGraphicsStyleAndMaterialSettingManager::Get(),
                AdjustDetailLevelOnCreatedDocument::Get(),
                CreateUniqueElementOnCreatedDocument::Get(),
                PipeInsulationTypeOnCreatedDocument::Get(),
                DuctInsulationTypeOnCreatedDocument::Get(),
                ElementTranslateEventManager::Get(),
                MepNetworkUpdaterManager::Get(),
                PostCopyEventManager::Get(),
                AdjustDistributionBoardRelationshipsPostCopyEventHandler::Get(),
                DisplayPickFilterSettingsOnCreateDocument::Get(),
                ConnectorEventByDocumentEventHandler::Get(),
                EndOfProcessorByDocumentEventHandler::Get(),
                AccessoryDeletionOnCreatedDocument::Get(),
                MepCalculatorControllerOnCreatedDocument::Get(),
                TavoFittingGrepFactory::Get(),
                TavoModelViewEventHandler::Get(),
                LinkElementToProxyMap::Get(),
                HiddenLineRetreatElementsChangeEventHandler::Get(),
                TavoElementChangeObserver::Get(),
                TavoOpenOrCreateDocumentEventHandler::Get(),
            };
            return handlers;
        }
        // Being at namespace scope, this is initialised as part of loading the module, and that
        // one call runs every Get() in the list. Nothing reads the reference afterwards, hence the
        // attribute.
        [[maybe_unused]] const auto& s_Handlers = GetHandlers(); // all handler objects exist before the host's first call

        // Looked up afresh on each call instead of being kept, so both exported functions test the
        // result before they use it. The two steps warn with different texts, which tells them
        // apart when one fails.
        IDocumentEvent* GetDocumentEvent()
        {
            IDocumentManager* const pDocumentManager = IDocumentManager::Get();
            if (!pDocumentManager)
                return Warn(L"pDocumentManager==nullptr");
            IDocumentEvent* const pDocEvent = pDocumentManager->GetDocumentEvent();
            if (!pDocEvent)
                return Warn(L"pDocEvent==nullptr");
            return pDocEvent;
        }
    } // namespace
} // namespace tavo

extern "C" void InitializeAddin()
{
    // With no event to register with, the loop is skipped and the module stays loaded without its
    // handlers. The function returns nothing, so the host isn't told.
    if (IDocumentEvent* const event = tavo::GetDocumentEvent())
        for (IDocumentEventHandler* const handler : tavo::GetHandlers())
            event->Add(handler);
}

extern "C" void UnInitializeAddin()
{
    IDocumentEvent* const event = tavo::GetDocumentEvent();
    // Without the event no handler can be removed, and the list is then left filled as well.
    if (!event)
        return;
    auto& handlers = tavo::GetHandlers();
    // Backwards, so that the last handler added is the first to go:
    // TavoOpenOrCreateDocumentEventHandler leaves first,
    // TavoGraphicsStyleAndMaterialSettingManager last. At each step the handlers still registered
    // are those added earlier.
    for (auto handler = handlers.rbegin(); handler != handlers.rend(); ++handler)
        event->Delete(*handler);
    // Only the pointers go; the handler objects aren't deleted here. The static list isn't filled
    // a second time, so another InitializeAddin in the same load of the module would add nothing.
    handlers.clear();
}
