// The levels to which plans belong.
#pragma once

#include "RukView/ILevel.h"
#include "ZundModel/IModelView.h"

namespace tavo
{
    class TavoModelViewUtils
    {
    public:
        static double GetElevationOfPlanOrCeilingModelView(const zund::IModelView* view);         // of its level; without one, of its origin
        static const ruk::ILevel* GetLevelOfPlanOrCeilingModelView(const zund::IModelView* view); // null without one
    };
} // namespace tavo
