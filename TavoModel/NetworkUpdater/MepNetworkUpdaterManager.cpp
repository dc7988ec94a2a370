#include "TavoModel/NetworkUpdater/MepNetworkUpdaterManager.h"

#include <unordered_map>

#include "TavoModel/MepElement/ServedDocument.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        std::unordered_map<const IDocument*, OwnerPtr<MepNetworkUpdater>>& GetUpdaters()
        {
            static std::unordered_map<const IDocument*, OwnerPtr<MepNetworkUpdater>> updaters;
            return updaters;
        }
    } // namespace

    MepNetworkUpdaterManager* MepNetworkUpdaterManager::Get()
    {
        static MepNetworkUpdaterManager manager;
        return &manager;
    }

    MepNetworkUpdater* MepNetworkUpdaterManager::GetNetworkUpdater(const IDocument* document)
    {
        const auto updater = GetUpdaters().find(document);
        if (updater == GetUpdaters().end())
            return Warn(L"没有为文档创建过管网更新器?");
        return updater->second.get();
    }

    void MepNetworkUpdaterManager::On(IDocumentEventArgs* args)
    {
        IDocument* const pDocument = GetServedDocument(args);
        if (!pDocument)
            return;
        if (args->GetEventKind() == 4)
            GetUpdaters().erase(pDocument);
        else if ((args->GetEventKind() == 0 || args->GetEventKind() == 1) && !GetUpdaters().contains(pDocument))
            GetUpdaters().emplace(pDocument, std::make_unique<MepNetworkUpdater>(pDocument));
    }
} // namespace tavo
