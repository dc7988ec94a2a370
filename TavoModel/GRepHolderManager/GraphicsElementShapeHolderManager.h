// A document's cache of shared shapes: finds the table for each kind of shape.
#pragma once

#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolder.h"

namespace tavo
{
    class GraphicsElementShapeHolderManager final : public zund::NdbObjectSchematic, public IGraphicsElementShapeHolderManager
    {
        using TableIds = zund::NdbMap<uint64_t, zund::ElementId>;
        ZUND_PERSISTED(tavo::GraphicsElementShapeHolderManager, zund::NdbObjectSchematic, "89CEF666 - 8F4E - 4A2B - B748 - C27EC8093906",
                       IGraphicsElementShapeHolderManager)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbMap<UInt64,zund::ElementId>", TableIds, HolderTableKeyToHolderTableElementIds)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        static GraphicsElementShapeHolderManager* Create(zund::IDocument* document);
        static void CreateInDocumentExceptExist(zund::IDocument* document); // one that is there is cleaned up from now on, too
        static GraphicsElementShapeHolderManager* Get(const zund::IDocument* document);

        zund::ElementId CreateGraphicsElementShapeHolder(zund::OwnerPtr<HolderKey> key, zund::OwnerPtr<zund::IGraphicsElementShape> shape) override;
        bool HasGraphicsElementShapeHolder(const HolderKey* key) const override;
        zund::ElementId GetGraphicsElementShapeHolderId(const HolderKey* key) const override;
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return false; }

    private:
        GraphicsElementShapeHolderTable* FindTable(uint64_t tableKeyValue) const; // null when there is none yet, or none any more
    };
} // namespace tavo
