// An elbow, tee, cross, tap, transition, union, cap or trap between pipes: the data on an instance of a fitting family.
// Its connectors come from the family, its sizes and its place from the pipes that it joins.
#pragma once

#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModelInterface/IPipeFitting.h"

namespace tavo
{
    class PipeFitting final : public zund::NdbObjectSchematic, public IPipeFitting
    {
        ZUND_PERSISTED(tavo::PipeFitting, zund::NdbObjectSchematic, "30E97CD3 - 5E58 - 4B5B - A5B0 - 11DEB7BEA68F", IPipeFitting)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS("ElementId", 273, zund::ElementId, MepFittingInsulationId)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY_AS("ElementId", 273, zund::ElementId, ModelViewId) // of a fitting that shows in one view only

    public:
        static PipeFitting* Create(const PipeFittingInput& input); // null, and nothing left in the document, when it fails
        static PipeFitting* CreateViewPipeFitting(const PipeFittingInput& input, const zund::ElementId& modelViewId);

        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;

        IConnectorManager* GetConnectorManager() override { return zund::FieldForWrite(this, m_ConnectorManager).get(); }
        const IConnectorManager* GetConnectorManager() const override { return m_ConnectorManager.get(); }
        MEPDisciplineId GetMepDiscipline() const override;
        zund::ElementId GetModelViewId() const override { return m_ModelViewId; }
        bool SetModelViewId(const zund::ElementId& id) { return zund::AssignField(this, m_ModelViewId, id); }
        RegenDataId GetShouldUpdateDriveParameterLaterRdId() const override;
        zund::ElementId GetMepFittingInsulationId() const override { return m_MepFittingInsulationId; }
        bool SetMepFittingInsulationId(const zund::ElementId& id) override { return zund::AssignField(this, m_MepFittingInsulationId, id); }
    };
} // namespace tavo
