// Connects curve ends by rules of its own, where one is installed; without one the product makes plain fittings.
#pragma once

#include <utility>
#include <vector>

#include "ZundGeometry/Curves.h"

namespace tavo
{
    class IConnector;
    class IMepCurve;

    class ITavoFittingConnectFactory
    {
    public:
        using CurveEnd = std::pair<IMepCurve*, zund::ILine3d*>; // the curve whose type applies, and its centre line from the corner on
        using Lines = std::vector<zund::OwnerPtr<zund::ILine3d>>;

        static ITavoFittingConnectFactory* Get();
        static void Set(ITavoFittingConnectFactory* factory); // borrowed; null takes it out

        virtual ~ITavoFittingConnectFactory() = default;
        // The centre lines to use: none when they can't be connected, one more than there are curves for a short extra curve.
        virtual void ConnectTwo(Lines& lines, const CurveEnd& first, const CurveEnd& second) = 0;
        virtual void ConnectThree(Lines& lines, const CurveEnd& first, const CurveEnd& second, const CurveEnd& branch) = 0;
        virtual void ConnectElbow(IConnector* first, IConnector* second) = 0;
        virtual void ConnectTee(IConnector* run1, IConnector* run2, IConnector* branch) = 0;
        virtual void ConnectCross(IConnector* run1, IConnector* run2, IConnector* branch1, IConnector* branch2) = 0;
    };
} // namespace tavo
