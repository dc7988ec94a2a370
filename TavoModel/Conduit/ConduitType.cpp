/*
 * Creates conduit types and lists their parameters, one for each kind of fitting that the routing
 * preferences choose: bends, tees, crosses and transitions.
 */
#include "TavoModel/Conduit/ConduitType.h"

#include "TavoModel/MepCurve/MepCurveTypeParameters.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

ZUND_REGISTER_CLASS(tavo::ConduitType)

namespace tavo
{
    namespace
    {
        using enum RoutingPreferenceRuleGroupType;
        // Each row ties a rule group of the routing preferences to the parameter that shows its
        // fitting type; tees come from the Junctions group.
        constexpr NativeParameter<ConduitType> s_Rows[] = {
            FittingTypeParameter<ConduitType, Elbows>(GetParamDef_BendTypeParameter),
            FittingTypeParameter<ConduitType, Junctions>(GetParamDef_TeeTypeParameter),
            FittingTypeParameter<ConduitType, Crosses>(GetParamDef_CrossTypeParameter),
            FittingTypeParameter<ConduitType, Transitions>(GetParamDef_TransitionTypeParameter),
        };
    } // namespace

    IConduitType* ConduitType::Create(const ConduitTypeInput& input)
    {
        ConduitType* const type = CreateType(input.Document, input.Name, TavoCategoryUniIdentities::BICU_CONDUIT_CURVE, input.RoutingPreference);
        // CreateType can return null, which is passed on to the caller. The standard name set here
        // is the one that Conduit::FindSize uses to find the size list.
        if (type)
            type->SetStandardName(input.StandardName);
        return type;
    }

    const NativeParameterTable<ConduitType>& ConduitType::GetParameters()
    {
        // Made at compile time and shared by all conduit types.
        static constexpr NativeParameterTable<ConduitType> s_Table(s_Rows);
        return s_Table;
    }
} // namespace tavo
