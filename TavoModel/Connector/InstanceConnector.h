// A connector of a fitting or device. Its family says where it is and what connects there; where it lies in the world
// follows from the place of the instance.
#pragma once

#include "TavoModel/Connector/Connector.h"

namespace tavo
{
    // Stores its system, domain, classification and section itself, where a connector on a curve
    // asks the curve for them. The frames are in family coordinates and need the owner to become
    // places in the world.
    class InstanceConnector final : public Connector
    {
        using CoordinatesByView = zund::NdbMap<std::wstring, zund::Coordinate3d>;
        ZUND_PERSISTED(tavo::InstanceConnector, tavo::Connector, "504662BD - 4BEC - 4E25 - 99AA - 7EDEC5319C14")
        ZUND_PROPERTY(zund::Coordinate3d, BaseCoordinate) // in the family's coordinates
        ZUND_PROPERTY(ElementId, MepSystemId)
        ZUND_PROPERTY(zund::OwnerPtr<ISectionData>, SectionData)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorInfo>, ConnectorInfo)
        ZUND_PROPERTY(int32_t, ConnectionDataId, -1)
        ZUND_PROPERTY(MEPSystemClassification, SystemClassification, MEPSystemClassification::None)
        ZUND_PROPERTY(ConnectorDomain, ConnectorDomain, ConnectorDomain::Invalid)
        ZUND_PROPERTY(FlowDirectionType, FlowDirectionType, FlowDirectionType::Default)
        ZUND_PROPERTY(Bool, Enable, true)
        ZUND_PROPERTY(zund::Coordinate3d, Connector2dCoordinate) // where the family gives none for the view
        ZUND_PROPERTY_AS(L"zund::NdbMap<std::wstring,zund::Coordinate3d>", CoordinatesByView, Connector2dCoordinates)

    public:
        InstanceConnector() = default;
        // Takes over the section. The owner and the number are still missing; they come from
        // ConnectorManager::AddConnector.
        InstanceConnector(const zund::Coordinate3d& baseCoordinate, zund::OwnerPtr<ISectionData> section, ConnectorDomain domain);

        int32_t GetConnectionDataId() const override { return m_ConnectionDataId; }
        bool SetConnectionDataId(int32_t id) override;
        MEPSystemClassification GetSystemClassification() const override { return m_SystemClassification; }
        bool SetSystemClassification(MEPSystemClassification classification) override;
        ElementId GetMepSystemId() const override { return m_MepSystemId; }
        // Sets the system of this connector alone, so connectors of one device can belong to
        // different systems.
        bool SetMepSystemId(const ElementId& id) override;
        FlowDirectionType GetFlowDirectionType() const override { return m_FlowDirectionType; }
        bool SetFlowDirectionType(FlowDirectionType type) override;
        // An instance can have many End connectors, numbered beyond 1; the rule that ties End to 0
        // and 1 holds for curves.
        ConnectorType GetConnectorType() const override { return ConnectorType::End; }
        ConnectorDomain GetConnectorDomain() const override { return m_ConnectorDomain; }
        bool SetConnectorDomain(ConnectorDomain domain);
        bool CanBeDisabled() const override { return true; }
        bool IsEnabled() const override { return m_Enable; }
        // Switches the flag and nothing else: existing connections are left as they are.
        bool Disable() override;
        bool Enable() override;
        // The base frame in world coordinates, computed anew on each call from the instance's
        // present position.
        zund::Coordinate3d GetCoordinate() const override;
        // Also in world coordinates, but from the frame meant for the view.
        // GetConnector2dCoordinate returns that same frame before it is placed.
        zund::Coordinate3d Get2dCoordinate(const std::wstring& viewKey) const override;
        zund::Coordinate3d GetConnector2dCoordinate(const std::wstring& viewKey) const override;
        bool SetConnector2dCoordinate(const std::wstring& viewKey, const zund::Coordinate3d& frame) override; // adds no view to those that the family has
        // In family coordinates; use GetCoordinate for comparing with points in the model.
        zund::Coordinate3d GetBaseCoordinate() const override { return m_BaseCoordinate; }
        bool SetBaseCoordinate(const zund::Coordinate3d& frame) override;
        // Gives the caller a copy of its own, or null if there is no section. A change to it takes
        // effect when it is passed to SetSectionData.
        zund::OwnerPtr<ISectionData> GetSectionData() const override { return m_SectionData ? m_SectionData->Clone() : nullptr; }
        bool SetSectionData(zund::OwnerPtr<ISectionData> section) override;
        // Remains the property of the connector and may be null. The pointer must not be kept past
        // a call of SetConnectorInfo, which replaces the object.
        IConnectorInfo* GetConnectorInfo() const override { return m_ConnectorInfo.get(); }
        bool SetConnectorInfo(zund::OwnerPtr<IConnectorInfo> info) override;
        bool MoveTo(const zund::Vector3d& point) override;

        // Clears the system id if that system is among the deleted elements.
        void UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;

        virtual const CoordinatesByView& GetConnector2dCoordinates() const { return m_Connector2dCoordinates; }
        // Gives the map for changing. The number of entries matters: a single one, unless it is
        // the plan, serves every view.
        virtual CoordinatesByView& GetConnector2dCoordinatesFW();
        virtual void SetConnector2dCoordinates(const CoordinatesByView& coordinates);

    private:
        // Expects a frame in family coordinates; one that is already in the world would be
        // transformed twice.
        zund::Coordinate3d PlaceInWorld(const zund::Coordinate3d& frame) const;
    };
} // namespace tavo
