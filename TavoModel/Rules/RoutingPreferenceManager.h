// Tells which part the curves of a type take at given sizes: the pipe segment, the elbow, the tee... Each group of parts has
// its rules, and the first one that covers the sizes decides.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IRoutingPreferenceManager.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // The rules of one group, the first to be tried first.
    class RoutingPreferenceRuleList final : public zund::NdbObjectSchematic
    {
        using Rules = zund::NdbVector<zund::OwnerPtr<IRoutingPreferenceRule>>;
        ZUND_PERSISTED(tavo::RoutingPreferenceRuleList, zund::NdbObjectSchematic, "87dbea75 - 8f81 - 4881 - 9caf - 41313801ceb2")
        ZUND_PROPERTY_AS(L"zund::NdbVector<zund::OwnerPtr<IRoutingPreferenceRule>>", Rules, RoutingPreferenceRuleArray)

    public:
        const Rules& GetRules() const { return m_RoutingPreferenceRuleArray; }
        Rules& GetRulesFW() { return zund::FieldForWrite(this, m_RoutingPreferenceRuleArray); }
    };

    class RoutingPreferenceManager final : public zund::NdbObjectSchematic, public IRoutingPreferenceManager
    {
        using Group = RoutingPreferenceRuleGroupType;
        using RuleLists = zund::NdbUnorderedMap<Group, zund::OwnerPtr<RoutingPreferenceRuleList>, RoutingPreferenceRuleGroupTypeHash>;
        ZUND_PERSISTED(tavo::RoutingPreferenceManager, zund::NdbObjectSchematic, "822c3700 - 6a80 - 4f3c - b17c - 3e28c273b853", IRoutingPreferenceManager)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(PreferredJunctionType, PreferredJunctionType, PreferredJunctionType::Tee)
        ZUND_PROPERTY_AS(L"zund::NdbUnorderedMap<RoutingPreferenceRuleGroupType,zund::OwnerPtr<RoutingPreferenceRuleList>,RoutingPreferenceRuleGroupTypeHash>",
                         RuleLists, RoutingPreferenceRuleUMap)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static zund::OwnerPtr<IRoutingPreferenceManager> Create(const RoutingPreferenceManagerInput& input);

        tavo::PreferredJunctionType GetPreferredJunctionType() const override { return m_PreferredJunctionType; }
        bool SetPreferredJunctionType(tavo::PreferredJunctionType type) override { return zund::AssignField(this, m_PreferredJunctionType, type); }
        bool AddRule(Group group, zund::OwnerPtr<IRoutingPreferenceRule> rule, int32_t index) override;
        bool AddRule(Group group, zund::OwnerPtr<IRoutingPreferenceRule> rule) override;
        zund::ElementId GetMepPartId(Group group, const RoutingConditions& conditions) const override;
        zund::ElementId GetTapPartId(const RoutingConditions& conditions) const override;
        int32_t GetNumberOfRules(Group group) const override;
        IRoutingPreferenceRule* GetRule(Group group, int32_t index) override;
        const IRoutingPreferenceRule* GetRule(Group group, int32_t index) const override;
        bool RemoveRule(Group group, int32_t index) override;
        bool ClearRules() override;
        bool SetRules(const RuleInputs& rules) override; // false, the old rules as they were, when one names no part
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;

    private:
        RoutingPreferenceRuleList* FindRules(Group group) const; // null for a group without any
        zund::ElementId FindPart(Group group, const RoutingConditions& conditions, tavo::PreferredJunctionType junction) const;
    };
} // namespace tavo
