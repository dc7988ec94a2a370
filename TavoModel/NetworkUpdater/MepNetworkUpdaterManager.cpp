/*
 * Makes an updater for a document when it is created or opened, and hands it out again by
 * document. One store holds the updaters for the whole program, so the static lookup needs no
 * manager object.
 */
#include "TavoModel/NetworkUpdater/MepNetworkUpdaterManager.h"

#include "TavoModel/MepElement/PerDocument.h"
#include "TavoModel/MepElement/ServedDocument.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        PerDocument<MepNetworkUpdater> s_Updaters;
    }

    MepNetworkUpdaterManager* MepNetworkUpdaterManager::Get()
    {
        static MepNetworkUpdaterManager manager;
        return &manager;
    }

    MepNetworkUpdater* MepNetworkUpdaterManager::GetNetworkUpdater(const IDocument* document)
    {
        MepNetworkUpdater* const updater = s_Updaters.Find(document);
        if (!updater)
            return Warn(L"没有为文档创建过管网更新器?");
        return updater;
    }

    void MepNetworkUpdaterManager::On(IDocumentEventArgs* args)
    {
        IDocument* const pDocument = GetServedDocument(args);
        // Other document events, and documents that GetServedDocument gives null for, change
        // nothing here.
        if (pDocument && IsNewOrOpened(*args))
            s_Updaters.Add(pDocument, std::make_unique<MepNetworkUpdater>(pDocument));
    }
} // namespace tavo
