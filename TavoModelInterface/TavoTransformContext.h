// Which elements the operation under way moves, turns or mirrors. Whoever transforms several names them all before the
// first one moves, and none at the end: what hangs on a transformed element then leaves its own move to that one.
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
        void SetTransformElementIds(std::set<zund::ElementId> ids) { m_Ids = std::move(ids); }

    private:
        std::set<zund::ElementId> m_Ids;
    };
} // namespace tavo
