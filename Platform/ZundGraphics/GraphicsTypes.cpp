/*
 * Decides by a view's detail level whether a graphics node shows, using a bit mask of the levels
 * allowed. The filter class is known only here, so callers get it through the factory and see just
 * the interface.
 */
#include "ZundGraphics/GraphicsTypes.h"

#include "ZundModel/IModelView.h"

namespace zund
{
    // Shows a node at some detail levels of the view.
    class DetailLevelFilter final : public NdbObjectSchematic, public IGraphicsNodeVisibilityFilter
    {
        ZUND_PERSISTED(zund::DetailLevelFilter, zund::NdbObjectSchematic, "4FB7E18C-A3D0-4956-92C8-D16E0F7B5A60", zund::IGraphicsNodeVisibilityFilter)
        ZUND_PROPERTY(uint32_t, VisibilityTypes, static_cast<uint32_t>(VisibilityType::All))

    public:
        // The other constructor would suppress this one. A filter made this way lets all detail
        // levels through.
        DetailLevelFilter() = default;
        explicit DetailLevelFilter(uint32_t types) : m_VisibilityTypes(types) {}

        bool IsVisible(const IModelView* view) const override
        {
            // Without a view there is no detail level to test, so the node counts as hidden, even
            // with a mask of all bits.
            if (!view)
                return false;
            const int level = view->GetDetailLevel();
            // Any level other than 1 or 2 counts as coarse. With the mask 0x60000, medium and
            // fine, level 2 gives 0x40000 and shows, while level 0 gives 0x10000 and hides.
            const VisibilityType type = level == 1 ? VisibilityType::Medium : level == 2 ? VisibilityType::Fine : VisibilityType::Coarse;
            return (m_VisibilityTypes & static_cast<uint32_t>(type)) != 0;
        }
        bool FilterHostQuery() const override { return true; }
        OwnerPtr<IGraphicsNodeVisibilityFilter> Clone() const override { return std::make_unique<DetailLevelFilter>(m_VisibilityTypes); }
    };

    OwnerPtr<IGraphicsNodeVisibilityFilter> IGraphicsNodeVisibilityFilter::Create(uint32_t visibilityTypes)
    {
        return std::make_unique<DetailLevelFilter>(visibilityTypes);
    }

    OwnerPtr<IVisibilityTypeFlags> IVisibilityTypeFlags::Create(uint32_t mask)
    {
        auto flags = std::make_unique<IVisibilityTypeFlags>();
        flags->m_Value = mask;
        return flags;
    }
} // namespace zund

ZUND_REGISTER_CLASS(zund::DetailLevelFilter)
