// What comes to stand on another storey belongs to it. An element names its storey in many places (level, upper level, building
// storey, plan, work plane), and all of them change together. It keeps its height above the level, and so rises by itself.
#pragma once

#include <unordered_map>

#include "ZundModel/IDocument.h"

namespace ruk
{
    class StoreyChange
    {
    public:
        // For what rises by the distance: from each level to the storey that is nearest to its new height. Where that has several
        // plans, the given one goes before the others.
        StoreyChange(zund::IDocument* document, double distance, const zund::ElementId& modelViewId = {});
        StoreyChange(zund::IDocument* document, const zund::ElementId& levelId, const zund::ElementId& newLevelId);

        bool IsEmpty() const { return m_NewIds.empty(); } // everything stays where it belongs
        void Apply(zund::IElement& element) const;
        double Raise(zund::IElement& element) const; // likewise, unless its plane stays; answers how far it rose by that

    private:
        void AddPlans(const zund::IDocument* document, const zund::ElementId& modelViewId);

        std::unordered_map<zund::ElementId, zund::ElementId> m_NewIds;
    };
} // namespace ruk
