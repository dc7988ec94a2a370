// Sizes and places fittings from what they are connected to, and puts the ends of curves onto them.
#pragma once

#include <map>

#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IPipeFitting.h"
#include "TavoModelInterface/Records.h"

namespace tavo
{
    class InternalTavoElementUtils
    {
    public:
        static void UpdateFitting(IMepFitting* fitting, bool driveParameters); // true: its sizes and angles; false: its place
        static bool TransformCap(IMepFitting* cap);
        static bool UpdateTapFittingParameters(IMepFitting* tap, IConnector* mainPartner, IConnector* branchPartner);
        static bool TransformTapByTwoConnectors(IMepFitting* tap, IConnector* mainPartner, IConnector* branchPartner);
        static bool TransformTrapByTwoConnectors(IConnector* partner0, IConnector* partner1, IMepFitting* trap);
        static bool TransformTransitionByTwoConnectors(const IConnector* partner0, const IConnector* partner1, IMepFitting* transition);

        static bool ModifyFittingParameters(IMepFitting* fitting, const std::map<std::wstring, TavoParameterValue>& values); // by name
        static bool ModifyConnectorAngleBindingParameter(IConnector* connector, double angle);
        static bool SetFittingConnectorOffset(IConnector* connector, double widthOffset, double heightOffset);
        static bool IsUseSmallFitting(const IMepFitting*) { return false; } // sizes are written from the smallest to the greatest

        static bool DeleteTransitionFitting(IMepFitting* transition); // joins what it joined; false, nothing changed, where it is needed
        static bool AdjustMepCurveWhileConnectedConnectorChanged(IMepCurve* curve);
        // A connected straight curve that runs along the normal of the view's work plane.
        static bool IsFittingConnectedWithRiserCurve(const IPipeFitting* fitting, const zund::IModelView* view, const IMepCurve*& riser);
    };
} // namespace tavo
