/*
 * Keeps an ordered list of rules for each group of parts and picks a part from it. A lookup walks
 * the list from the front and takes the first rule whose size range holds the given diameters and
 * whose part exists and, for junctions, is of the wanted kind. The order is therefore the
 * priority, and the index given to AddRule decides which rule wins. Changes to the lists are
 * preceded by FieldForWrite on the map. Parts are weak parents, so deleting one removes the rules
 * that name it.
 */
#include "TavoModel/Rules/RoutingPreferenceManager.h"

#include "TavoModel/Rules/RoutingPreferenceRule.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IDocument.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::RoutingPreferenceRuleList)
ZUND_REGISTER_CLASS(tavo::RoutingPreferenceManager)

namespace tavo
{
    namespace
    {
        bool IsCriterionSatisfyConditions(const IPrimarySizeCriterion* criterion, const RoutingConditions& conditions)
        {
            static const PrimarySizeCriterion all = PrimarySizeCriterion::All();
            if (!criterion)
                return Warn(L"pPrimarySizeCriterion为空");
            // Asked before IsValid, so a criterion for all sizes passes without a look at its
            // bounds or at the conditions.
            if (all.IsEqual(criterion))
                return true;
            if (!criterion->IsValid())
                return Warn(L"pPrimarySizeCriterion不合法");
            // Every diameter must lie in the range, bounds included. For a range of 50 to 100,
            // diameters 50 and 100 pass together, while 50 and 125 fail. Without conditions the
            // criterion is satisfied.
            for (int i = 0; i < conditions.GetNumberOfConditions(); ++i)
            {
                const double diameter = conditions.GetConditionAt(i).GetDiameter();
                if (MathUtils::IsLessThan(diameter, criterion->GetMinimumSize(), Constants::DOUBLE_EPS) ||
                    MathUtils::IsGreaterThan(diameter, criterion->GetMaximumSize(), Constants::DOUBLE_EPS))
                    return false;
            }
            return true;
        }

        bool IsJunction(const IElement* part, PreferredJunctionType junction)
        {
            const IInstanceType* const pInstanceType = ObjectCast<IInstanceType>(part);
            if (!pInstanceType)
                return Warn(L"pInstanceType为空");
            const IMepFittingType* const pPipeFittingType = TavoAndZundElementConverter::ToMepFittingType(part);
            if (!pPipeFittingType)
                return Warn(L"pPipeFittingType为空");
            const FittingPartType type = pPipeFittingType->GetFittingPartType();
            // A preference other than Tee or Tap matches no part.
            return junction == PreferredJunctionType::Tee   ? FittingPartTypeUtils::IsTeeFitting(type)
                   : junction == PreferredJunctionType::Tap ? type == FittingPartType::Tap
                                                            : false;
        }

        OwnerPtr<IRoutingPreferenceRule> CreateRule(const RoutingPreferenceRuleInput& input)
        {
            OwnerPtr<IRoutingPreferenceRule> opRule = RoutingPreferenceRule::Create(input.PartId, std::wstring());
            if (!opRule)
                return Warn(L"opRule为空");
            // The rule gets this one criterion, at index 0, which is where FindPart reads it.
            opRule->AddCriterion(std::make_unique<PrimarySizeCriterion>(input.MinimumSize, input.MaximumSize));
            return opRule;
        }
    } // namespace

    OwnerPtr<IRoutingPreferenceManager> RoutingPreferenceManager::Create(const RoutingPreferenceManagerInput& input)
    {
        auto manager = std::make_unique<RoutingPreferenceManager>();
        manager->m_OwnerElement = input.Owner;
        manager->m_PreferredJunctionType = input.PreferredJunctionType;
        // One rule that can't be made fails the whole creation, so no manager is returned with
        // only some of its rules.
        if (!manager->SetRules(input.Rules))
            return nullptr;
        return manager;
    }

    // Null has two meanings: no entry for the group, which is normal, or an entry without a list,
    // which warns. The method is const but hands out a list that can be changed, so callers that
    // change it must call FieldForWrite on the map first.
    RoutingPreferenceRuleList* RoutingPreferenceManager::FindRules(Group group) const
    {
        const auto it = m_RoutingPreferenceRuleUMap.find(group);
        if (it == m_RoutingPreferenceRuleUMap.end())
            return nullptr;
        if (!it->second)
            return Warn(L"it->second为空");
        return it->second.get();
    }

    // --- which part to take ---

    ElementId RoutingPreferenceManager::GetMepPartId(Group group, const RoutingConditions& conditions) const
    {
        if (group == Group::Invalid)
            return {};
        // With three or more ends a tee is wanted whatever the preference says; with two or fewer
        // the preference decides. FindPart looks at this only for the group Junctions.
        const bool isOfThreeEnds = conditions.GetNumberOfConditions() > 2; // a tap sits on a curve that goes on
        return FindPart(group, conditions, isOfThreeEnds ? tavo::PreferredJunctionType::Tee : m_PreferredJunctionType);
    }

    ElementId RoutingPreferenceManager::GetTapPartId(const RoutingConditions& conditions) const
    {
        // Asks for a tap even when the preferred junction is a tee.
        return FindPart(Group::Junctions, conditions, tavo::PreferredJunctionType::Tap);
    }

    ElementId RoutingPreferenceManager::FindPart(Group group, const RoutingConditions& conditions, tavo::PreferredJunctionType junction) const
    {
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        const IDocument* const pDoc = m_OwnerElement->GetDocument();
        if (!pDoc)
            return Warn(L"pDoc为空");
        const RoutingPreferenceRuleList* const list = FindRules(group);
        if (!list)
            return {};
        for (const auto& owned : list->GetRules())
        {
            const IRoutingPreferenceRule* const routingPreferenceRule = owned.get();
            if (!routingPreferenceRule)
            {
                Warn(L"routingPreferenceRule为空");
                continue;
            }
            // Only the first criterion counts. A rule without any is passed over, not taken as
            // fitting all sizes.
            if (routingPreferenceRule->GetNumberOfCriteria() == 0 || !IsCriterionSatisfyConditions(routingPreferenceRule->GetCriterion(0), conditions))
                continue;
            const ElementId partId = routingPreferenceRule->GetMEPPartId();
            const IElement* const part = pDoc->GetElement(partId);
            // A part that is gone or of the wrong kind doesn't end the search. If a tee is wanted
            // and the first fitting rule names a tap, the next rule gets its turn.
            if (group == Group::Junctions ? IsJunction(part, junction) : part != nullptr)
                return partId;
        }
        return {};
    }

    // --- the rules ---

    bool RoutingPreferenceManager::AddRule(Group group, OwnerPtr<IRoutingPreferenceRule> rule, int32_t index)
    {
        if (index < 0)
            return false;
        if (!rule)
            return Warn(L"opRule为空");
        // An existing list is left alone. A new entry starts out null and must be filled before
        // FindRules is asked, which would otherwise warn and return null.
        const auto [it, isNew] = FieldForWrite(this, m_RoutingPreferenceRuleUMap).try_emplace(group);
        if (isNew)
            it->second = std::make_unique<RoutingPreferenceRuleList>();
        RoutingPreferenceRuleList* const list = FindRules(group);
        if (!list)
            return false;
        auto& rules = list->GetRulesFW();
        // An index equal to the count appends: with 3 rules, 0 to 3 are accepted and 4 is refused.
        if (static_cast<size_t>(index) > rules.size())
            return false;
        rules.insert(rules.begin() + index, std::move(rule));
        return true;
    }

    bool RoutingPreferenceManager::AddRule(Group group, OwnerPtr<IRoutingPreferenceRule> rule)
    {
        // The count is the index just past the last rule, so the new one gets the lowest priority.
        return AddRule(group, std::move(rule), GetNumberOfRules(group));
    }

    int32_t RoutingPreferenceManager::GetNumberOfRules(Group group) const
    {
        const RoutingPreferenceRuleList* const list = FindRules(group);
        return list ? static_cast<int32_t>(list->GetRules().size()) : 0;
    }

    const IRoutingPreferenceRule* RoutingPreferenceManager::GetRule(Group group, int32_t index) const
    {
        // The range test also guards the pointer: a group without a list counts 0 rules, so no
        // index gets as far as FindRules.
        return index >= 0 && index < GetNumberOfRules(group) ? FindRules(group)->GetRules()[static_cast<size_t>(index)].get() : nullptr;
    }

    IRoutingPreferenceRule* RoutingPreferenceManager::GetRule(Group group, int32_t index)
    {
        // The caller may change the rule it gets, so the write is announced before the lookup. The
        // as_const below selects the const overload; without it this method would call itself.
        FieldForWrite(this, m_RoutingPreferenceRuleUMap);
        return const_cast<IRoutingPreferenceRule*>(std::as_const(*this).GetRule(group, index));
    }

    bool RoutingPreferenceManager::RemoveRule(Group group, int32_t index)
    {
        // Tested before FieldForWrite, so a refused index leaves the map untouched.
        if (index < 0 || index >= GetNumberOfRules(group))
            return false;
        FieldForWrite(this, m_RoutingPreferenceRuleUMap);
        auto& rules = FindRules(group)->GetRulesFW();
        rules.erase(rules.begin() + index);
        return true;
    }

    bool RoutingPreferenceManager::ClearRules()
    {
        FieldForWrite(this, m_RoutingPreferenceRuleUMap).clear();
        return true;
    }

    bool RoutingPreferenceManager::SetRules(const RuleInputs& rules)
    {
        // The new lists are built aside and moved in at the end, so a failure halfway leaves the
        // old rules as they were. On success they replace the rules of all groups, also of those
        // that the input doesn't name.
        RuleLists lists;
        for (const auto& [group, inputs] : rules)
        {
            // A group without rules gets no entry; lookups and counts treat that like an empty
            // list.
            if (inputs.empty())
                continue;
            auto& list = lists[group] = std::make_unique<RoutingPreferenceRuleList>();
            for (const RoutingPreferenceRuleInput& input : inputs)
            {
                OwnerPtr<IRoutingPreferenceRule> rule = CreateRule(input);
                if (!rule)
                    return false;
                list->GetRulesFW().push_back(std::move(rule));
            }
        }
        FieldForWrite(this, m_RoutingPreferenceRuleUMap) = std::move(lists);
        return true;
    }

    void RoutingPreferenceManager::ReportParents(IElementParentReporter& reporter) const
    {
        // A part named by several rules is reported once for each of them. Null lists and rules
        // are skipped with a warning, so the rest are still reported.
        for (const auto& [group, opRules] : m_RoutingPreferenceRuleUMap)
        {
            if (!opRules)
            {
                Warn(L"opRules为空");
                continue;
            }
            for (const auto& opRuleItem : opRules->GetRules())
                if (opRuleItem)
                    reporter.ReportWeak(opRuleItem->GetMEPPartId());
                else
                    Warn(L"opRuleItem为空");
        }
    }

    void RoutingPreferenceManager::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        // All rules of a deleted part go and the others keep their order, so the next fitting rule
        // moves up. A group that loses its last rule keeps an empty list, and null rules stay in
        // place.
        for (const auto& [group, opRules] : FieldForWrite(this, m_RoutingPreferenceRuleUMap))
            if (opRules)
                std::erase_if(opRules->GetRulesFW(), [&](const auto& rule) { return rule && deletedIds.contains(rule->GetMEPPartId()); });
            else
                Warn(L"opRules为空");
    }
} // namespace tavo
