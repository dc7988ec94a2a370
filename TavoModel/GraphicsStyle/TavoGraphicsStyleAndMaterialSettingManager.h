// Gives new documents the product's categories, and each of them its style.
#pragma once

#include <set>

#include "ZundModel/DocumentEvents.h"

namespace tavo
{
    class TavoGraphicsStyleAndMaterialSettingManager final : public zund::IDocumentEventHandler
    {
    public:
        static TavoGraphicsStyleAndMaterialSettingManager* Get();
        void On(zund::IDocumentEventArgs* args) override;

        // Also for documents of earlier versions, and again for the same document.
        void InitializeGraphicsStyleAndGraphicsMaterialOfBuiltInCategories(zund::IDocument* document);
        void UpdateCategaryUidTreeForProject(zund::IDocument* document);
        static const std::set<zund::UniIdentity>& GetCategoryUidSet(); // all that stand below the product's own category
    };
} // namespace tavo
