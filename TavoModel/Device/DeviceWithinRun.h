// A valve and whatever else sits within a run lies on the axis of the larger curve that it breaks into. Most take its size, too.
#pragma once

#include "TavoModelInterface/Neighbours/FittingSizes.h"

namespace tavo
{
    class IMepDevice;

    class DeviceWithinRun
    {
    public:
        static constexpr int32_t PartType = 6;

        struct Curve
        {
            zund::ElementId Id;
            const IConnector* OfDevice; // which faces the curve
            FittingJoint End;           // where the curve meets the device, or the transition before it
        };
        static std::vector<Curve> GetCurves(const IMepDevice& device); // that it breaks into at present
        // One of a linked document comes first, then the last of equal ones by their ids; none unless the device joins several of one shape.
        static std::optional<Curve> FindLarger(std::vector<Curve> curves);
        static zund::Vector3d GetMoveOntoAxis(const zund::Vector3d& connector, const FittingJoint& end);

        static bool TakesSizeOfRun(const IMepDevice& device);
        static FittingSizes::Section GetSize(const IMepDevice& device, const Curve& larger); // of its first connector
    };
} // namespace tavo
