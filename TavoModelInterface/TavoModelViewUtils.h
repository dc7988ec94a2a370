// The levels to which plans belong, and the heights that they show.
#pragma once

#include "RukView/ILevel.h"
#include "ZundMath/Box3d.h"
#include "ZundModel/IModelView.h"

namespace tavo
{
    class TavoModelViewUtils
    {
    public:
        static double GetElevationOfPlanOrCeilingModelView(const zund::IModelView* view);         // of its level; without one, of its origin
        static const ruk::ILevel* GetLevelOfPlanOrCeilingModelView(const zund::IModelView* view); // null without one
        static zund::Intervald GetViewRange(const zund::IModelView& view);                        // in the world; endless where nothing bounds it
        // What ends at the view's floor belongs to the storey below, and what begins at its top to that above.
        static bool ReachesInto(const zund::Intervald& range, double bottom, double top);
    };
} // namespace tavo
