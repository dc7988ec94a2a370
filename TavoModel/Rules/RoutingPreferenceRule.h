// A routing rule: the part to take, a fitting type or a pipe segment, and the sizes for which it is taken.
#pragma once

#include "TavoModelInterface/IRoutingPreferenceRule.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundFoundation/Constants.h"

namespace tavo
{
    // A range of sizes, both ends included.
    class PrimarySizeCriterion final : public zund::NdbObjectSchematic, public IPrimarySizeCriterion
    {
        ZUND_PERSISTED(tavo::PrimarySizeCriterion, zund::NdbObjectSchematic, "28034C94 - 37C5 - 4FEB - 9648 - 12743E856954", IPrimarySizeCriterion)
        ZUND_PROPERTY(double, MaximumSize, 0.0)
        ZUND_PROPERTY(double, MinimumSize, 0.0)

    public:
        // Gives the range 0..0, which IsValid accepts, since its tests on the ends allow equality.
        PrimarySizeCriterion() = default;
        // Takes the minimum first, although the maximum is the field declared first. The ends are
        // stored as given, without the check of SetSize, which is how All and None come to hold
        // negative values.
        PrimarySizeCriterion(double minimumSize, double maximumSize) : m_MaximumSize(maximumSize), m_MinimumSize(minimumSize) {}
        // Runs from -MAX_MODEL_SIZE to MAX_MODEL_SIZE. IsValid recognises this range by its two
        // ends, so they are defined here alone.
        static PrimarySizeCriterion All() { return {-zund::Constants::MAX_MODEL_SIZE, zund::Constants::MAX_MODEL_SIZE}; }
        // The ends of All swapped: no size is at least MAX_MODEL_SIZE and at most -MAX_MODEL_SIZE
        // at once, so nothing falls into it.
        static PrimarySizeCriterion None() { return {zund::Constants::MAX_MODEL_SIZE, -zund::Constants::MAX_MODEL_SIZE}; }

        double GetMaximumSize() const override { return m_MaximumSize; }
        bool SetMaximumSize(double value) override { return SetSize(m_MaximumSize, value); }
        double GetMinimumSize() const override { return m_MinimumSize; }
        bool SetMinimumSize(double value) override { return SetSize(m_MinimumSize, value); }
        bool IsEqual(const IPrimarySizeCriterion* other) const override;
        bool IsValid() const override;

    private:
        // `size` must be a field of this object, as it goes to AssignField together with `this`.
        bool SetSize(double& size, double value);
    };

    // Joins a part to its ranges of sizes. The rule owns the ranges and keeps them in the order in
    // which they were added; Create gives a rule without any, and AddCriterion appends them one at
    // a time.
    class RoutingPreferenceRule final : public zund::NdbObjectSchematic, public IRoutingPreferenceRule
    {
        using Criteria = zund::NdbVector<zund::OwnerPtr<IPrimarySizeCriterion>>;
        ZUND_PERSISTED(tavo::RoutingPreferenceRule, zund::NdbObjectSchematic, "f9b3b69f - 7530 - 45ed - a5de - af9916bc30b2", IRoutingPreferenceRule)
        ZUND_PROPERTY(ElementId, MEPPartId)
        ZUND_PROPERTY(std::wstring, Description)
        ZUND_PROPERTY_AS(L"zund::NdbVector<zund::OwnerPtr<IPrimarySizeCriterion>>", Criteria, PrimarySizeCriterions)

    public:
        // Null, with a warning, for an invalid part id.
        static zund::OwnerPtr<IRoutingPreferenceRule> Create(const zund::ElementId& mepPartId, const std::wstring& description);

        const std::wstring& GetDescription() const override { return m_Description; }
        zund::ElementId GetMEPPartId() const override { return m_MEPPartId; }
        virtual bool SetMEPPartId(zund::ElementId id) { return zund::AssignField(this, m_MEPPartId, id); }
        // Signed, so that the index checks can compare it with an index that may be negative.
        int32_t GetNumberOfCriteria() const override { return static_cast<int32_t>(m_PrimarySizeCriterions.size()); }
        bool AddCriterion(zund::OwnerPtr<IPrimarySizeCriterion> criterion) override;
        IPrimarySizeCriterion* GetCriterion(int32_t index) override;
        // The range stays the property of the rule, so the pointer must not be used after
        // RemoveCriteron has taken that range out.
        const IPrimarySizeCriterion* GetCriterion(int32_t index) const override;
        bool RemoveCriteron(int32_t index) override;
    };
} // namespace tavo
