// Hangers under pipes, ducts, cable trays and conduits, and their types.
#pragma once

#include <set>

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundMath/Vector.h"

namespace tavo
{
    class IMepSupportHanger : public IMepInstance
    {
    public:
        ZUND_OBJECT(tavo::IMepSupportHanger, IMepInstance)
        static IMepSupportHanger* Create(const MepSupportHangerInput& input) { return TavoIModelFactory::GetOrNone().CreateMepSupportHanger(input); }

        virtual std::set<zund::ElementId> GetMepSystemIds() const = 0;
        virtual const std::set<zund::ElementId>& GetMepCurveIds() const = 0; // the first of them carries the hanger
        virtual double GetDistanceToMepCurveStart() const = 0;               // of the first curve

        // For whoever replaces curves: the point of the axis under which it hangs, and hanging it there under other curves.
        virtual zund::Vector3d GetPointOnMepCurve() const = 0;
        virtual void HangOn(const std::set<zund::ElementId>& curveIds, const zund::Vector3d& point) = 0;
    };

    class IMepSupportHangerType : public IMepInstanceType
    {
    public:
        ZUND_OBJECT(tavo::IMepSupportHangerType, IMepInstanceType)
        static IMepSupportHangerType* Create(zund::IInstanceType* type) { return TavoIModelFactory::GetOrNone().CreateMepSupportHangerType(type); }
    };
} // namespace tavo
