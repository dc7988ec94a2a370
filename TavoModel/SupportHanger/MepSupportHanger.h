// A hanger under one or more curves: the data on an instance of a hanger family. It keeps its distance from the start of the
// first curve, and passes to the next one without sliding along it, unless that one doesn't reach so far.
#pragma once

#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "ZundDatabase/NdbClassSchema.h"

namespace tavo
{
    class MepSupportHanger final : public zund::NdbObjectSchematic, public IMepSupportHanger
    {
        ZUND_PERSISTED(tavo::MepSupportHanger, zund::NdbObjectSchematic, "6B7D7DBE - 8E40 - 449B - ACF2 - CB5F9F8102D6", IMepSupportHanger)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY(double, DistanceToMepCurveStart, 0.0)
        ZUND_PROPERTY(zund::NdbSet<zund::ElementId>, MepCurveIds)

    public:
        static MepSupportHanger* Create(const MepSupportHangerInput& input); // null, and nothing left in the document, when it fails

        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override;
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;
        void UpdateAfterCopy(const zund::ICopyContext& context) override;

        IConnectorManager* GetConnectorManager() override;
        const IConnectorManager* GetConnectorManager() const override { return m_ConnectorManager.get(); }
        zund::ElementId GetMepSystemId() const override; // the smallest
        std::set<zund::ElementId> GetMepSystemIds() const override;
        bool SetMepSystemId(const zund::ElementId& id);
        const std::set<zund::ElementId>& GetMepCurveIds() const override { return m_MepCurveIds; }
        double GetDistanceToMepCurveStart() const override { return m_DistanceToMepCurveStart; }
        zund::Vector3d GetPointOnMepCurve() const override;
        void HangOn(const std::set<zund::ElementId>& curveIds, const zund::Vector3d& point) override;
    };
} // namespace tavo
