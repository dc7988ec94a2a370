/*
 * Decides from a view's detail level whether a node is drawn, by testing one bit of the flag.
 */
#include "TavoModel/Graphics/MepCurveVisibilityFilter.h"

#include "TavoModel/Graphics/DetailLevels.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/IModelView.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepCurveVisibilityFilter)

namespace tavo
{
    bool MepCurveVisibilityFilter::IsVisible(const IModelView* view) const
    {
        if (!view)
            return false;
        const int level = view->GetDetailLevel();
        // Any level other than medium or fine counts as coarse.
        const VisibilityType type = level == MediumDetail ? VisibilityType::Medium : level == FineDetail ? VisibilityType::Fine : VisibilityType::Coarse;
        return (m_VisibilityFlag & static_cast<uint32_t>(type)) != 0;
    }

    OwnerPtr<IGraphicsNodeVisibilityFilter> MepCurveVisibilityFilter::Clone() const
    {
        // The flag is the only state of its own; a new field must be copied here too.
        auto clone = std::make_unique<MepCurveVisibilityFilter>();
        clone->m_VisibilityFlag = m_VisibilityFlag;
        return clone;
    }
} // namespace tavo
