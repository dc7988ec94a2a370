// How high a curve lies above its plane, and how steeply it runs.
#pragma once

#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class MepCurveHeights
    {
    public:
        static double GetBottomHeight(const IMepCurve& curve);
        static bool SetBottomHeight(IMepCurve& curve, double height);
        static double GetTopHeight(const IMepCurve& curve);
        static bool SetTopHeight(IMepCurve& curve, double height);
        static double GetCenterHeight(const IMepCurve& curve);
        static bool SetCenterHeight(IMepCurve& curve, double height);
        static double GetEndCenterHeight(const IMepCurve& curve);
        static double GetSlope(const IMepCurve& curve); // in percent, positive when the end lies higher than the start
        static bool SetSlope(IMepCurve& curve, double slope);
    };
} // namespace tavo
