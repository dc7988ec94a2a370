/*
 * Finds the level, the elevation and the range of heights of a view, and tells whether something
 * between two heights shows in such a range.
 */
#include "TavoModelInterface/TavoModelViewUtils.h"

#include "RukView/ModelViewUtils.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundGeometry/Body.h"

using namespace zund;

namespace tavo
{
    double TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(const IModelView* view)
    {
        if (const ruk::ILevel* const level = GetLevelOfPlanOrCeilingModelView(view))
            return level->GetElevation();
        const OwnerPtr<IPlane> plane = view ? view->GetWorkPlane() : nullptr; // it stays where it is when its level is deleted
        return plane ? plane->GetCoordinate3d().GetOrigin().GetZ() : view ? view->GetOrigin().GetZ() : 0;
    }

    const ruk::ILevel* TavoModelViewUtils::GetLevelOfPlanOrCeilingModelView(const IModelView* view)
    {
        return view ? ruk::LevelUtils::GetLevelById(view->GetDocument(), ruk::DrelModelViewUtil::GetWorkLevelId(view)) : nullptr;
    }

    Intervald TavoModelViewUtils::GetViewRange(const IModelView& view)
    {
        // Begins endless, so that a bound which the view doesn't write stays so.
        double bottom = Constants::MATH_NEGINFINITY, top = Constants::MATH_INFINITY;
        view.GetViewRangeBottomOffset(bottom);
        view.GetViewRangeTopOffset(top);
        return {view.GetOrigin().GetZ() + bottom, view.GetOrigin().GetZ() + top};
    }

    bool TavoModelViewUtils::ReachesInto(const Intervald& range, double bottom, double top)
    {
        constexpr double eps = TavoConstants::TavoLengthTolerance;
        // In a range from 0 to 3000, something from -200 to 0 is out, but a flat thing at 0 is in:
        // it has no height by which its top could rise above the floor. Something that begins at
        // 3000 is out.
        const bool isFlatOnFloor = top - bottom <= eps && std::fabs(bottom - range.GetMin()) <= eps;
        return (top > range.GetMin() + eps || isFlatOnFloor) && bottom < range.GetMax() - eps;
    }
} // namespace tavo
