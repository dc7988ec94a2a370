// Which fittings and segments the curves of a type take. Owned by the type.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IRoutingPreferenceRule.h"

namespace tavo
{
    struct RoutingCondition
    {
        // Not explicit, so that plain diameters turn into conditions: a
        // std::vector<RoutingCondition> can be written as {0.1, 0.05}.
        RoutingCondition(double diameter) : m_Diameter(diameter) {}
        double GetDiameter() const { return m_Diameter; }

    private:
        double m_Diameter;
    };

    // One for each curve at the fitting, in order; without any, every valid criterion is met.
    struct RoutingConditions
    {
        // Copies the vector, so what the caller does to its own afterwards doesn't show here.
        RoutingConditions(const std::vector<RoutingCondition>& conditions = {}) : m_Conditions(conditions) {}
        int GetNumberOfConditions() const { return static_cast<int>(m_Conditions.size()); }
        // The index is checked by at(): with two conditions 0 and 1 are valid, while 2 throws
        // std::out_of_range. So does -1, because the cast makes it a huge unsigned number.
        RoutingCondition GetConditionAt(int index) const { return m_Conditions.at(static_cast<size_t>(index)); }

    private:
        std::vector<RoutingCondition> m_Conditions;
    };

    class IRoutingPreferenceManager : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::IRoutingPreferenceManager, zund::IDbObject)
        using RuleInputs = decltype(RoutingPreferenceManagerInput::Rules);

        virtual zund::IElement* GetOwnerElement() = 0;
        virtual const zund::IElement* GetOwnerElement() const = 0;
        virtual bool SetOwnerElement(zund::IElement* element) = 0;
        virtual PreferredJunctionType GetPreferredJunctionType() const = 0;
        virtual bool SetPreferredJunctionType(PreferredJunctionType type) = 0;
        // The rule is passed by value as an owner pointer, so the caller gives it up with the call
        // and must not count on having it back when the result is false.
        virtual bool AddRule(RoutingPreferenceRuleGroupType group, zund::OwnerPtr<IRoutingPreferenceRule> rule, int32_t index) = 0;
        virtual bool AddRule(RoutingPreferenceRuleGroupType group, zund::OwnerPtr<IRoutingPreferenceRule> rule) = 0;
        virtual zund::ElementId GetMepPartId(RoutingPreferenceRuleGroupType group, const RoutingConditions& conditions) const = 0;
        virtual zund::ElementId GetTapPartId(const RoutingConditions& conditions) const = 0;
        virtual int32_t GetNumberOfRules(RoutingPreferenceRuleGroupType group) const = 0;
        // The index counts within the group, so check it against GetNumberOfRules for the same
        // group. The pointer is borrowed: don't hold on to it across RemoveRule, ClearRules or
        // SetRules.
        virtual IRoutingPreferenceRule* GetRule(RoutingPreferenceRuleGroupType group, int32_t index) = 0;
        virtual const IRoutingPreferenceRule* GetRule(RoutingPreferenceRuleGroupType group, int32_t index) const = 0;
        virtual bool RemoveRule(RoutingPreferenceRuleGroupType group, int32_t index) = 0;
        virtual bool ClearRules() = 0;
        // RuleInputs is the declared type of RoutingPreferenceManagerInput::Rules, so the rules of
        // a creation input can be passed as they are, and a change of that field's type changes
        // this signature too.
        virtual bool SetRules(const RuleInputs& rules) = 0;
        virtual void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) = 0;
        virtual void ReportParents(zund::IElementParentReporter& reporter) const = 0;
    };
} // namespace tavo
