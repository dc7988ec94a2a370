// Networks for tests: small curves, and fittings and devices that are nothing but connectors around a point.
#pragma once

#include "RukView/ILevel.h"
#include "Support/SmallCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"

namespace sample
{
    // External data for the type element of a fitting. It holds the part type that AddFitting
    // sets, NotSet until then.
    class SmallFittingType : public zund::NdbObjectSchematic, public tavo::IMepFittingType
    {
        ZUND_PERSISTED(sample::SmallFittingType, zund::NdbObjectSchematic, "C1B6E0B3-58B5-4A43-A5B5-0E0D3F1E7A52", tavo::IMepFittingType)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(tavo::FittingPartType, PartType, tavo::FittingPartType::NotSet)

    public:
        // The comma operator stores the element and then yields true; with no connector manager to
        // pass it on to, nothing can fail.
        bool SetOwnerElement(zund::IElement* element) override { return m_pOwnerElement = element, true; }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        void SetPartType(tavo::FittingPartType type) override { m_PartType = type; }
        tavo::FittingPartType GetPartType() const override { return m_PartType; }
    };

    // External data of a fitting instance: the connector manager is its one real content, and the
    // remaining overrides answer the interface with empty values.
    class SmallFitting : public zund::NdbObjectSchematic, public tavo::IMepFitting
    {
        // The two properties supply m_pOwnerElement and m_ConnectorManager. The owner is a plain
        // pointer; the manager is owned and lives until it is replaced or this object goes.
        ZUND_PERSISTED(sample::SmallFitting, zund::NdbObjectSchematic, "3F0B8C4E-4E0A-4C5B-9C0A-6E0B7D2A9F13", tavo::IMepFitting)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<tavo::IConnectorManager>, ConnectorManager)

    public:
        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        // Null until SetConnectorManager has been called; ownership stays here.
        tavo::IConnectorManager* GetConnectorManager() override { return m_ConnectorManager.get(); }
        const tavo::IConnectorManager* GetConnectorManager() const override { return m_ConnectorManager.get(); }
        // Does not tell the manager its owner. Attach has done so beforehand; other callers must
        // do the same or call SetOwnerElement afterwards.
        void SetConnectorManager(zund::OwnerPtr<tavo::IConnectorManager> manager) { m_ConnectorManager = std::move(manager); }
        tavo::MEPDisciplineId GetMepDiscipline() const override { return {}; }
        zund::ElementId GetModelViewId() const override { return {}; }
        RegenDataId GetShouldUpdateDriveParameterLaterRdId() const override { return {}; }
        zund::ElementId GetMepFittingInsulationId() const override { return {}; }
        // False because nothing is stored, in keeping with the empty id returned above.
        bool SetMepFittingInsulationId(const zund::ElementId&) override { return false; }
    };

    // Like SmallFitting, but a device also has to report parents and react to their deletion, and
    // it leaves both to its connector manager.
    class SmallDevice : public zund::NdbObjectSchematic, public tavo::IMepDevice
    {
        ZUND_PERSISTED(sample::SmallDevice, zund::NdbObjectSchematic, "8D5A1E77-0C7D-4B57-8F2E-51B7C3D4E6A8", tavo::IMepDevice)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<tavo::IConnectorManager>, ConnectorManager)

    public:
        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        tavo::IConnectorManager* GetConnectorManager() override { return m_ConnectorManager.get(); }
        const tavo::IConnectorManager* GetConnectorManager() const override { return m_ConnectorManager.get(); }
        void SetConnectorManager(zund::OwnerPtr<tavo::IConnectorManager> manager) { m_ConnectorManager = std::move(manager); }
        // This and the two reports below use the manager unchecked, so it must be set before they
        // are called; SetOwnerElement alone copes without one.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override { m_ConnectorManager->UpdateForWeakParentDeletion(deletedIds); }
        void ReportParents(zund::IElementParentReporter& reporter) const override { m_ConnectorManager->ReportParents(reporter); }
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override { m_ConnectorManager->Report(context, reporter); }
        zund::ElementId GetMepSystemId() const override { return {}; }
        int32_t GetDevicePartType() const override { return -1; }
        std::set<zund::ElementId> GetMepSystemIds() const override { return {}; }
        RegenDataId GetReferencePlaneRdId() const override { return {}; }
        bool SetModelViewId(const zund::ElementId&) override { return false; }
        zund::ElementId GetModelViewId() const override { return {}; }
        void MarkIndependentParameterUpdateRdId() override {}
        RegenDataId GetIndependentParameterUpdateRdId() const override { return {}; }
    };

    // Builds up a network on a level of height 0. Connectors of fittings and devices lie 50 mm from the point, and face away from it.
    class SmallNetwork
    {
    public:
        // Creates its level at once, so a second network on the same document asks for another
        // one. The document must outlive the network, which keeps plain pointers.
        explicit SmallNetwork(zund::IDocument* document) : m_pDocument(document), m_pLevel(ruk::ILevel::Create(document, L"1F", 0)) {}

        zund::IElement* AddCurve(const zund::Vector3d& start, const zund::Vector3d& end);
        // Takes one unit vector for each connector wanted: (1, 0, 0) at point (1000, 0, 0) puts a
        // connector at (1050, 0, 0).
        zund::IElement* AddFitting(tavo::FittingPartType type, const zund::Vector3d& point, const std::vector<zund::Vector3d>& directions);
        zund::IElement* AddDevice(const zund::UniIdentity& category, const zund::Vector3d& point, const std::vector<zund::Vector3d>& directions);
        void Join(); // all connectors that meet

    private:
        // The part common to fittings and devices; Attach has yet to give the instance its
        // connectors.
        zund::IInstance* AddInstance(const zund::Vector3d& point);

        zund::IDocument* m_pDocument;
        ruk::ILevel* m_pLevel;
        // In the order of adding, which decides whose connector Join comes to first. Nothing is
        // taken out, so the elements must still exist when Join runs.
        std::vector<zund::IElement*> m_Elements;
    };

    std::vector<zund::Vector3d> GetJointGaps(const zund::IElement* element); // those that are not zero
} // namespace sample
