/*
 * Gives each served document that is new or opened its own copy event with the air terminal
 * handler on it, and passes announced copies on to the handlers.
 */
#include "TavoModel/CopyEvent/PostCopyEventManager.h"

#include "TavoModel/Device/AdjustAirterminalPositionConnectorEventHandler.h"
#include "TavoModel/MepElement/ServedDocument.h"

using namespace zund;

namespace tavo
{
    void PostCopyEvent::Emit(IPostCopyEventArgs* args)
    {
        if (!args)
            return void(Warn(L"pPostCopyEventArgs为空"));
        // Dispatch needs the concrete class, so arguments of another implementation of the
        // interface end here with a warning.
        PostCopyEventArgs* const pArgs = ObjectCast<PostCopyEventArgs>(args);
        if (!pArgs)
            return void(Warn(L"pArgs为空"));
        Dispatch(pArgs);
    }

    PostCopyEventManager* PostCopyEventManager::Get()
    {
        static PostCopyEventManager manager;
        return &manager;
    }

    void PostCopyEventManager::On(IDocumentEventArgs* args)
    {
        IDocument* const pDoc = GetServedDocument(args);
        if (!pDoc || !IsNewOrOpened(*args))
            return;
        RegisterPostCopyEvent(pDoc, std::make_unique<PostCopyEvent>(L"PostCopyEventOfDocument" + std::to_wstring(pDoc->GetRuntimeId()), this));
        // The event is looked up by document, so it has to be registered first.
        GetPostCopyEvent(pDoc)->Add(AdjustAirterminalPositionPostCopyEventHandler::Get());
    }
} // namespace tavo
