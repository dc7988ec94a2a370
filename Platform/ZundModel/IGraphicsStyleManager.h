// The graphics style of each category of a document.
#pragma once

#include "ZundModel/ElementPart.h"

namespace zund
{
    class IGraphicsStyleManager : public ElementPart
    {
        using StyleIds = NdbMap<UniIdentity, ElementId>;
        ZUND_PERSISTED(zund::IGraphicsStyleManager, zund::NdbObjectSchematic, "DE171A5B-2F3B-478B-B3A6-C19AF7A9EF53")
        ZUND_PROPERTY(StyleIds, StyleIds)

    public:
        ElementId GetGraphicsStyleIdByCategoryUid(const UniIdentity& category) const;                // invalid when the category has none
        void SetGraphicsStyleIdByCategoryUid(const UniIdentity& category, const ElementId& styleId); // the style element gets the category too
        IDocument* GetDocument() const;
    };
} // namespace zund
