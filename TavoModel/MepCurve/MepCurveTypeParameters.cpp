#include "TavoModel/MepCurve/MepCurveTypeParameters.h"

#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        bool IsFittingType(const IElement* type)
        {
            return type && ObjectCast<IMepFittingType>(type->GetExternalDataComponent()->GetExternalData(TavoExternalDataKey::MepInstanceType));
        }
    } // namespace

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
        const ElementId id = parameter.GetValueAsElementId();
        if (!type.GetElement() || !IsFittingType(type.GetElement()->GetDocument()->GetElement(id)))
            return Warn(L"The element " + std::to_wstring(id.GetValue()) + L" is no type of fittings");
        OwnerPtr<IRoutingPreferenceRule> opRule = IRoutingPreferenceRule::Create(id, std::wstring());
        if (!opRule)
            return Warn(L"opRule为空");
        opRule->AddCriterion(IPrimarySizeCriterion::CreateAll());
        pRoutingPreferenceManager->RemoveRule(group, 0);
        return pRoutingPreferenceManager->AddRule(group, std::move(opRule));
    }
} // namespace tavo
