// Shows a node of a curve's graphics at some of a view's detail levels.
#pragma once

#include "TavoModelInterface/TavoGraphicsNodeUtils.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // Keeps a set of VisibilityType bits, of which IsVisible tests the one for the view's level.
    // With the bits for Medium and Fine, a node is hidden in coarse views. A new filter starts
    // with All.
    class MepCurveVisibilityFilter final : public zund::NdbObjectSchematic, public IMepElementVisibilityFilter
    {
        ZUND_PERSISTED(tavo::MepCurveVisibilityFilter, zund::NdbObjectSchematic, "655EB436 - 91CD - 40F2 - A889 - 4F58A2160398", IMepElementVisibilityFilter)
        ZUND_PROPERTY(uint32_t, VisibilityFlag, static_cast<uint32_t>(zund::VisibilityType::All))

    public:
        bool IsVisible(const zund::IModelView* view) const override;
        bool FilterHostQuery() const override { return true; }
        zund::OwnerPtr<zund::IGraphicsNodeVisibilityFilter> Clone() const override;
        uint32_t GetVisibilityFlag() const override { return m_VisibilityFlag; }
        // The flag is stored as given, without a check of its bits; 0 hides the node at every
        // level.
        bool SetVisibilityFlag(uint32_t flag) override { return zund::AssignField(this, m_VisibilityFlag, flag); }
    };
} // namespace tavo
