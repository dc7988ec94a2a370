#include "TavoModel/MepCurve/MepCurveTypeParameters.h"

using namespace zund;

namespace tavo
{
    bool ReadFittingType(const IMepCurveType& type, RoutingPreferenceRuleGroupType group, IParameter& parameter)
    {
        const IRoutingPreferenceManager* const pRoutingPreferenceManager = type.GetRoutingPreferenceManager();
        return pRoutingPreferenceManager ? parameter.SetValueAsElementId(pRoutingPreferenceManager->GetMepPartId(group, RoutingConditions()))
                                         : static_cast<bool>(Warn(L"pRoutingPreferenceManager为空"));
    }

    bool WriteFittingType(IMepCurveType& type, RoutingPreferenceRuleGroupType group, const IParameter& parameter)
    {
        IRoutingPreferenceManager* const pRoutingPreferenceManager = type.GetRoutingPreferenceManager();
        if (!pRoutingPreferenceManager)
            return Warn(L"pRoutingPreferenceManager为空");
        OwnerPtr<IRoutingPreferenceRule> opRule = IRoutingPreferenceRule::Create(parameter.GetValueAsElementId(), std::wstring());
        if (!opRule)
            return Warn(L"opRule为空");
        opRule->AddCriterion(IPrimarySizeCriterion::CreateAll());
        pRoutingPreferenceManager->RemoveRule(group, 0);
        return pRoutingPreferenceManager->AddRule(group, std::move(opRule));
    }
} // namespace tavo
