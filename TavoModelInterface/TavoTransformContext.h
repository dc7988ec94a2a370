// The elements that the operation under way moves, turns or mirrors: what follows one of them must not follow twice.
#pragma once

#include <set>

#include "ZundFoundation/Identity.h"

namespace tavo
{
    class TavoTransformContext
    {
    public:
        static TavoTransformContext& Get();
        bool IsTransformElementId(const zund::ElementId& id) const { return m_Ids.contains(id); }
        // Whoever transforms elements names all of them before the first one moves, and none at the end.
        void SetTransformElementIds(std::set<zund::ElementId> ids) { m_Ids = std::move(ids); }

    private:
        std::set<zund::ElementId> m_Ids;
    };
} // namespace tavo
