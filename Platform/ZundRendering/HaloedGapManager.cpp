#include "ZundRendering/HaloedGapManager.h"

#include <unordered_map>

namespace zund
{
    namespace
    {
        using Infos = std::unordered_map<ElementId, IHaloedGapManager::Info>;

        std::unordered_map<RuntimeId, Infos>& GetInfos()
        {
            static auto* const infos = new std::unordered_map<RuntimeId, Infos>;
            return *infos;
        }
    } // namespace

    void IHaloedGapManager::AddInfo(RuntimeId document, const ElementId& id, const Info& info)
    {
        GetInfos()[document].emplace(id, info);
    }

    void IHaloedGapManager::UpdateInfo(RuntimeId document, const ElementId& id, const Info& info)
    {
        GetInfos()[document][id] = info;
    }

    bool IHaloedGapManager::FindInfo(RuntimeId document, const ElementId& id, Info& info)
    {
        const Infos& infos = GetInfos()[document];
        const auto found = infos.find(id);
        return found != infos.end() && (info = found->second, true);
    }

    void IHaloedGapManager::RemoveInfo(RuntimeId document, const ElementId& id)
    {
        GetInfos()[document].erase(id);
    }

    void IHaloedGapManager::OnDocumentClosed(RuntimeId document)
    {
        GetInfos().erase(document);
    }
} // namespace zund
