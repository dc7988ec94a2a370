/*
 * Checks and edits a routing rule and its ranges of sizes. A rule names one part and owns its
 * ranges, which are reached by an index from 0 that is checked against their count. Refused input
 * gives a warning and leaves the data as it was.
 */
#include "TavoModel/Rules/RoutingPreferenceRule.h"

#include "TavoModelInterface/TavoMathUtils.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::PrimarySizeCriterion)
ZUND_REGISTER_CLASS(tavo::RoutingPreferenceRule)

namespace tavo
{
    // Serves both setters, `size` being the field to change. The two ends are not compared here:
    // on the way from 10..20 to 30..40 the range can be 30..20 for a moment, which IsValid refuses
    // until the maximum is set too.
    bool PrimarySizeCriterion::SetSize(double& size, double value)
    {
        if (!MathUtils::IsGreaterThan(value, 0, Constants::DOUBLE_EPS))
            return Warn(L"尺寸必须大于0");
        return AssignField(this, size, value);
    }

    bool PrimarySizeCriterion::IsEqual(const IPrimarySizeCriterion* other) const
    {
        return other && MathUtils::IsEqual(m_MaximumSize, other->GetMaximumSize(), Constants::DOUBLE_EPS) &&
               MathUtils::IsEqual(m_MinimumSize, other->GetMinimumSize(), Constants::DOUBLE_EPS);
    }

    bool PrimarySizeCriterion::IsValid() const
    {
        // All() has a negative minimum and would fail the tests on the ends, hence the comparison
        // before them. None() has its maximum below its minimum and is refused.
        static const PrimarySizeCriterion all = All();
        return IsEqual(&all) || (TavoMathUtils::IsGreaterOrEqualThan(m_MinimumSize, 0, Constants::DOUBLE_EPS) &&
                                 TavoMathUtils::IsGreaterOrEqualThan(m_MaximumSize, m_MinimumSize, Constants::DOUBLE_EPS));
    }

    OwnerPtr<IRoutingPreferenceRule> RoutingPreferenceRule::Create(const ElementId& mepPartId, const std::wstring& description)
    {
        if (!mepPartId.IsValid())
            return Warn(L"mepPartId无效");
        auto rule = std::make_unique<RoutingPreferenceRule>();
        rule->m_MEPPartId = mepPartId;
        rule->m_Description = description;
        return rule;
    }

    bool RoutingPreferenceRule::AddCriterion(OwnerPtr<IPrimarySizeCriterion> criterion)
    {
        FieldForWrite(this, m_PrimarySizeCriterions).push_back(std::move(criterion));
        return true;
    }

    const IPrimarySizeCriterion* RoutingPreferenceRule::GetCriterion(int32_t index) const
    {
        if (index < 0 || index >= GetNumberOfCriteria())
            return Warn(L"索引越界");
        return m_PrimarySizeCriterions[static_cast<size_t>(index)].get();
    }

    IPrimarySizeCriterion* RoutingPreferenceRule::GetCriterion(int32_t index)
    {
        // Comes before the lookup because the caller may change the range through the pointer that
        // it gets.
        FieldForWrite(this, m_PrimarySizeCriterions);
        return const_cast<IPrimarySizeCriterion*>(std::as_const(*this).GetCriterion(index));
    }

    bool RoutingPreferenceRule::RemoveCriteron(int32_t index)
    {
        if (index < 0 || index >= GetNumberOfCriteria())
            return Warn(L"索引越界");
        Criteria& criteria = FieldForWrite(this, m_PrimarySizeCriterions);
        // Later ranges move down by one: when index 1 of three is removed, the former index 2
        // becomes 1.
        criteria.erase(criteria.begin() + index);
        return true;
    }
} // namespace tavo
