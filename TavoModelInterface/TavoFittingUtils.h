// Puts a fitting between free connectors: chosen by the routing preferences of the first curve, sized and placed by the
// connectors, the curves trimmed to it and connected. Null, and nothing changed, where that can't be done.
#pragma once

#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    class TavoFittingUtils
    {
    public:
        static IMepFitting* NewElbowFitting(IConnector* first, IConnector* second);
        static IMepFitting* NewTeeFitting(IConnector* run1, IConnector* run2, IConnector* branch);
        static IMepFitting* NewCrossFitting(IConnector* run1, IConnector* run2, IConnector* branch1, IConnector* branch2);
        static IMepFitting* NewTransitionFitting(IConnector* ofCurve, IConnector* other);
    };
} // namespace tavo
