// Groups of pipes, fittings and whatever else belongs together: copied as one, and set on a level as one.
#pragma once

#include "ZundModel/IGroup.h"

namespace tavo
{
    class TavoGroup
    {
    public:
        // Without a type a new group of the elements, whose type is named and handed back; else a further group of that type. Null, and nothing left
        // in the document, when it fails.
        static zund::IGroup* Create(zund::IDocument* document, const zund::IModelView* view, const std::wstring& name, zund::ElementId& groupTypeId,
                                    const std::set<zund::ElementId>& memberIds, const std::wstring& typeName, bool hasPanel);
    };
} // namespace tavo
