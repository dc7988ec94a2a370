// Puts a fitting between free connectors: chosen by the routing preferences of the first curve, sized and placed by the
// connectors, the curves trimmed to it and connected. Null, and nothing changed, where that can't be done: the caller gets the reason, or
// the user where the caller doesn't take it.
#pragma once

#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    class IMepCurveType;
    struct FittingJoint;
    struct RefusalReason;

    class TavoFittingUtils
    {
    public:
        static IMepFitting* NewElbowFitting(IConnector* first, IConnector* second, RefusalReason* refusal = nullptr);
        static IMepFitting* NewTeeFitting(IConnector* run1, IConnector* run2, IConnector* branch, RefusalReason* refusal = nullptr);
        static IMepFitting* NewCrossFitting(IConnector* run1, IConnector* run2, IConnector* branch1, IConnector* branch2, RefusalReason* refusal = nullptr);
        static IMepFitting* NewTransitionFitting(IConnector* ofCurve, IConnector* other, RefusalReason* refusal = nullptr);

        // What the curve type's routing preferences have for these joints: the run first, then the branches. Several where only a try shows which one
        // fits: not every transition does between a round and another section.
        static std::vector<zund::ElementId> ChooseTypes(const IMepCurveType& curveType, RoutingPreferenceRuleGroupType group,
                                                        const std::vector<FittingJoint>& joints);
        // Whether the sections have one shape, and stand as each other or a quarter turned; cable trays have to open to one side.
        static bool DoSectionsFit(const IConnector& end, const IConnector& own);
        static bool IsRunTurned(const FittingJoint& run1, const FittingJoint& branch); // a tee for cable trays needs the other end of the run first
    };
} // namespace tavo
