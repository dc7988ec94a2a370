// A valve, pump, radiator, air terminal, lamp, board or whatever else is connected and is neither curve nor fitting: the data on
// an instance of a device family. Its connectors come from the family; each may belong to a system of its own.
#pragma once

#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModelInterface/IMepDevice.h"

namespace tavo
{
    class MepDevice final : public zund::NdbObjectSchematic, public IMepDevice
    {
        ZUND_PERSISTED(tavo::MepDevice, zund::NdbObjectSchematic, "EE7C0AF2 - 39B1 - 4D8F - 80B1 - 460A02EAF651", IMepDevice)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY(ElementId, ModelViewId) // of a device that shows in one view only

    public:
        static MepDevice* Create(const MepInstanceInput& input); // null, and nothing left in the document, when it fails
        static MepDevice* CreateViewDevice(const MepInstanceInput& input, const zund::ElementId& modelViewId);

        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;
        void UpdateAfterCopy(const zund::ICopyContext& context) override; // the copy joins its systems

        IConnectorManager* GetConnectorManager() override { return zund::FieldForWrite(this, m_ConnectorManager).get(); }
        const IConnectorManager* GetConnectorManager() const override { return m_ConnectorManager.get(); }
        zund::ElementId GetMepSystemId() const override; // the first of its systems
        std::set<zund::ElementId> GetMepSystemIds() const override;
        bool SetMepSystemId(const zund::ElementId& id); // refused for devices proper, whose connectors may belong to several
        int32_t GetDevicePartType() const override;
        bool SetModelViewId(const zund::ElementId& id) override { return zund::AssignField(this, m_ModelViewId, id); }
        zund::ElementId GetModelViewId() const override { return m_ModelViewId; }
        RegenDataId GetReferencePlaneRdId() const override;
        RegenDataId GetIndependentParameterUpdateRdId() const override;
        void MarkIndependentParameterUpdateRdId() override;
        bool IsAirTerminal() const;
    };
} // namespace tavo
