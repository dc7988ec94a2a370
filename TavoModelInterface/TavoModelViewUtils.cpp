#include "TavoModelInterface/TavoModelViewUtils.h"

#include "RukView/ModelViewUtils.h"

using namespace zund;

namespace tavo
{
    double TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(const IModelView* view)
    {
        if (const ruk::ILevel* const level = GetLevelOfPlanOrCeilingModelView(view))
            return level->GetElevation();
        return view ? view->GetOrigin().GetZ() : 0;
    }

    const ruk::ILevel* TavoModelViewUtils::GetLevelOfPlanOrCeilingModelView(const IModelView* view)
    {
        return view ? ruk::LevelUtils::GetLevelById(view->GetDocument(), ruk::DrelModelViewUtil::GetWorkLevelId(view)) : nullptr;
    }
} // namespace tavo
