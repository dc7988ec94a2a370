// A rule that chooses a fitting or a pipe segment for the sizes that it covers.
#pragma once

#include "TavoModelInterface/TavoIModelFactory.h"
#include "ZundDatabase/NdbObject.h"

namespace tavo
{
    // A range of sizes that a rule is tied to. The three creators hand the criterion to the
    // caller, who owns it until AddCriterion takes it over.
    class IPrimarySizeCriterion : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::IPrimarySizeCriterion, zund::IDbObject)
        static zund::OwnerPtr<IPrimarySizeCriterion> CreateAll() { return TavoIModelFactory::GetOrNone().CreateAllPrimarySizeCriterion(); }
        static zund::OwnerPtr<IPrimarySizeCriterion> CreateNone() { return TavoIModelFactory::GetOrNone().CreateNonePrimarySizeCriterion(); }
        static zund::OwnerPtr<IPrimarySizeCriterion> Create(double minimum, double maximum)
        {
            return TavoIModelFactory::GetOrNone().CreatePrimarySizeCriterion(minimum, maximum);
        }

        virtual double GetMaximumSize() const = 0;
        // The bounds are set one at a time. Moving a range from 10–20 to 30–40 would pass through
        // 30–20 if the minimum went first, but through 10–40 with the maximum first.
        virtual bool SetMaximumSize(double value) = 0;
        virtual double GetMinimumSize() const = 0;
        virtual bool SetMinimumSize(double value) = 0;
        virtual bool IsEqual(const IPrimarySizeCriterion* other) const = 0;
        virtual bool IsValid() const = 0;
    };

    // The part and the description are given at creation and have no setters here, so another part
    // means another rule; the criteria can still be added and removed afterwards.
    class IRoutingPreferenceRule : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::IRoutingPreferenceRule, zund::IDbObject)
        static zund::OwnerPtr<IRoutingPreferenceRule> Create(const zund::ElementId& partId, const std::wstring& description)
        {
            return TavoIModelFactory::GetOrNone().CreateRoutingPreferenceRule(partId, description);
        }

        virtual const std::wstring& GetDescription() const = 0;
        virtual zund::ElementId GetMEPPartId() const = 0;
        virtual int32_t GetNumberOfCriteria() const = 0;
        virtual bool AddCriterion(zund::OwnerPtr<IPrimarySizeCriterion> criterion) = 0;
        virtual IPrimarySizeCriterion* GetCriterion(int32_t index) = 0;
        virtual const IPrimarySizeCriterion* GetCriterion(int32_t index) const = 0;
        // To remove several, go from the highest index down, so that a removal can't shift those
        // still to come.
        virtual bool RemoveCriteron(int32_t index) = 0;
    };
} // namespace tavo
