/*
 * Sets up a project with one type of conduits and draws conduits of that type. The constructor
 * stores the type's id, MakeConduit puts it into an input, and AddConduit passes that input on to
 * AddCurve.
 */
#include "Support/ConduitDocument.h"

#include "TavoModelInterface/IConduitType.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using namespace tavo;

namespace sample
{
    ConduitDocument::ConduitDocument()
    {
        Change([&] {
            // The fittings come first, as the rules are made from them, and the rules go into the
            // input before Create gets it.
            ConduitFittingTypes = host::LoadConduitFittingFamilies(*this);
            ConduitTypeInput input{*this, L"Steel conduit", {}, L"SC"};
            host::AddFittingRules(ConduitFittingTypes, input.RoutingPreference);
            ConduitTypeId = IConduitType::Create(input)->GetElementId();
        });
    }

    ConduitInput ConduitDocument::MakeConduit(const Vector3d& start, const Vector3d& end, double diameter) const
    {
        ConduitInput input = MakeCurveInput<ConduitInput>(ConduitTypeId, TavoCategoryUniIdentities::BICU_CONDUIT_CURVE, start, end);
        input.Diameter = diameter;
        return input;
    }

    Conduit* ConduitDocument::AddConduit(const Vector3d& start, const Vector3d& end, double diameter)
    {
        return AddCurve<Conduit>(MakeConduit(start, end, diameter));
    }
} // namespace sample
