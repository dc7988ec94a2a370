/*
 * Shows one fitting type for each group of routing rules, and lets the user replace it. Reading
 * asks the preferences which part they give under default conditions. Writing looks up the chosen
 * fitting, checks that it suits the curve type and the group, and then puts a new rule in the
 * place of the one that was shown. Both must ask with the same conditions, or a write would
 * replace another rule than the one on display.
 */
#include "TavoModel/MepCurve/MepCurveTypeParameters.h"

#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/ICableTrayFitting.h"
#include "TavoModelInterface/ICableTrayType.h"
#include "TavoModelInterface/IConduitFitting.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using enum FittingPartType;

        // Whether the fittings join curves of the type, in the way that the group is for.
        bool FitsRow(const IMepFittingType& fitting, const IMepCurveType& type, RoutingPreferenceRuleGroupType group)
        {
            using enum RoutingPreferenceRuleGroupType;
            // Cable tray types take cable tray fittings only; every other type is held to conduit
            // fittings.
            if (ObjectCast<ICableTrayType>(&type) ? !ObjectCast<ICableTrayFittingType>(&fitting) : !ObjectCast<IConduitFittingType>(&fitting))
                return false;
            const FittingPartType part = fitting.GetFittingPartType();
            const bool turnsInwards = part == ChannelVerticalInsideElbow || part == LadderVerticalInsideElbow;
            const bool turnsOutwards = part == ChannelVerticalOutsideElbow || part == LadderVerticalOutsideElbow;
            switch (group)
            {
            case Elbows:
                // Inside and outside bends have groups of their own, so they are kept out here
                // even where they count as elbows.
                return FittingPartTypeUtils::IsElbowFitting(part) && !turnsInwards && !turnsOutwards;
            case VerticalInsideBends:
                return turnsInwards;
            case VerticalOutsideBends:
                return turnsOutwards;
            case Junctions: // the row shows the kind that the type prefers
                return type.GetPreferredJunctionType() == PreferredJunctionType::Tap ? part == Tap : FittingPartTypeUtils::IsTeeFitting(part);
            case Crosses:
                return FittingPartTypeUtils::IsCrossFitting(part);
            case Transitions:
                return FittingPartTypeUtils::IsTransitionFitting(part);
            // A group without a case above accepts no fitting.
            default:
                return false;
            }
        }

        // The place after all rules when none is shown.
        int32_t FindShownRule(const IRoutingPreferenceManager& preferences, RoutingPreferenceRuleGroupType group)
        {
            // Compares part ids, so of several rules with the same part the first is found. With
            // three rules, a match on the second gives 1 and no match gives 3.
            const ElementId shown = preferences.GetMepPartId(group, RoutingConditions());
            for (int32_t i = 0; i < preferences.GetNumberOfRules(group); ++i)
                if (const IRoutingPreferenceRule* const rule = preferences.GetRule(group, i); rule && rule->GetMEPPartId() == shown)
                    return i;
            return preferences.GetNumberOfRules(group);
        }

        // Null when the type has no element, the id leads to none, or that element holds no
        // fitting type.
        const IMepFittingType* FindFittingType(const IMepCurveType& type, const ElementId& id)
        {
            const IElement* const element = type.GetElement() ? type.GetElement()->GetDocument()->GetElement(id) : nullptr;
            return element ? ObjectCast<IMepFittingType>(element->GetExternalDataComponent()->GetExternalData(TavoExternalDataKey::MepInstanceType)) : nullptr;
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
        const IMepFittingType* const fitting = FindFittingType(type, id);
        // Everything that can refuse the value comes before the first change to the rules, so a
        // wrong fitting leaves them as they were.
        if (!fitting || !FitsRow(*fitting, type, group))
            return RefuseValue(L"管接头类型不正确");
        OwnerPtr<IRoutingPreferenceRule> opRule = IRoutingPreferenceRule::Create(id, std::wstring());
        if (!opRule)
            return Warn(L"opRule为空");
        // The new rule doesn't take over size limits from the one that it replaces.
        opRule->AddCriterion(IPrimarySizeCriterion::CreateAll());
        // The place is looked up before the removal, since it depends on the rule that is shown
        // now. Rules A, B, C with B shown become A, D, C after writing D, and the others keep
        // their order.
        const int32_t index = FindShownRule(*pRoutingPreferenceManager, group);
        pRoutingPreferenceManager->RemoveRule(group, index);
        return pRoutingPreferenceManager->AddRule(group, std::move(opRule), index);
    }
} // namespace tavo
