// Names a shape of a family instance as a view shows it. Nothing is shared under it any more: it is stored in documents.
#pragma once

#include "TavoModel/Graphics/DetailLevels.h"
#include "TavoModel/GRepHolderManager/IGraphicsElementShapeHolderManager.h"
#include "ZundModel/InstanceGRepHolderLookupKey.h"

namespace zund
{
    class IModelView;
}

namespace tavo
{
    // Equality rests on the origin key, both scales and the detail level. The class name is left
    // out of it and serves the holder table's value instead.
    class InstanceModelViewGRepHolderKey final : public zund::NdbObjectSchematic, public IGraphicsElementShapeHolderKey
    {
        ZUND_PERSISTED(tavo::InstanceModelViewGRepHolderKey, zund::NdbObjectSchematic, "0F441FED - A271 - 4608 - A061 - 48DD5A9A8CF5",
                       IGraphicsElementShapeHolderKey)
        ZUND_PROPERTY(zund::InstanceGRepHolderLookupKey, OriginKey)
        ZUND_PROPERTY(double, ModelViewScale, 100.0) // 100 for 1:100
        ZUND_PROPERTY(double, ZoomScale, 1.0)
        ZUND_PROPERTY(int32_t, DetailLevel, FineDetail)
        ZUND_PROPERTY(std::wstring, ClassName, L"TavoInstance")

    public:
        // Leaves the properties at the defaults given above, the class name among them, which the
        // other constructor clears.
        InstanceModelViewGRepHolderKey() = default;
        InstanceModelViewGRepHolderKey(const zund::InstanceGRepHolderLookupKey& originKey, const zund::IModelView* view, double zoomScale);
        bool IsEqual(const IGraphicsElementShapeHolderKey* other) const override;
        uint64_t GetHashValue() const override;
        // Hashes the class name alone, so keys with one class name get the same table value
        // whatever their view or zoom.
        uint64_t GetHolderTableKeyValue() const override { return HashHolderKeyText(m_ClassName); }
        bool IsDrawnBySingleViews() const override { return true; }
        // The copy belongs to the caller and can outlive this key.
        zund::OwnerPtr<IGraphicsElementShapeHolderKey> Clone() const override { return std::make_unique<InstanceModelViewGRepHolderKey>(*this); }
    };
} // namespace tavo
