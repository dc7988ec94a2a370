// A point at which an element is connected to others: an end of a curve, a point along it, a port of a fitting or device.
// Two connected connectors of one document each hold a record that names the other. A connection to an element of a
// linked document is a join in the main document instead.
#pragma once

#include "TavoModelInterface/IConnector.h"
#include "ZundDatabase/NdbClassSchema.h"

namespace tavo
{
    class IMepCurve;

    // One connection, seen from one side.
    class ConnectedData final : public zund::NdbObjectSchematic
    {
        ZUND_PERSISTED(tavo::ConnectedData, zund::NdbObjectSchematic, "7BC16FC9 - 1D67 - 495C - 8645 - 6FFE99119695")
        ZUND_PROPERTY(ElementId, ConnectedConnectorOwnerElementId)
        ZUND_PROPERTY(int32_t, ConnectedConnectorId, -1)

    public:
        ConnectedData() = default;
        ConnectedData(const ElementId& elementId, int32_t connectorId) : m_ConnectedConnectorOwnerElementId(elementId), m_ConnectedConnectorId(connectorId) {}

        const ElementId& GetConnectedConnectorOwnerElementId() const { return m_ConnectedConnectorOwnerElementId; }
        int32_t GetConnectedConnectorId() const { return m_ConnectedConnectorId; }
        bool IsValid() const { return m_ConnectedConnectorOwnerElementId.IsValid() && m_ConnectedConnectorId >= 0; }
        bool IsSame(const ElementId& elementId, int32_t connectorId) const
        {
            return m_ConnectedConnectorOwnerElementId == elementId && m_ConnectedConnectorId == connectorId;
        }
    };

    class Connector : public zund::NdbObjectSchematic, public IConnector
    {
        ZUND_PERSISTED(tavo::Connector, zund::NdbObjectSchematic, "93F8C393 - DE2B - 4628 - BBB4 - 508ED85C04BB", IConnector)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(int32_t, ConnectorId, -1)
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<ConnectedData>>, ConnectedDatas) // in the order of connecting
        ZUND_PROPERTY(std::wstring, Name)

    public:
        std::wstring GetName() const override { return m_Name; }
        void SetName(const std::wstring& name);
        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        int32_t GetConnectorId() const override { return m_ConnectorId; }
        bool SetConnectorId(int32_t id);

        // What each kind of connector answers itself.
        int32_t GetConnectionDataId() const override;
        bool SetConnectionDataId(int32_t id) override;
        MEPSystemClassification GetSystemClassification() const override;
        bool SetSystemClassification(MEPSystemClassification classification) override;
        ElementId GetMepSystemId() const override;
        bool SetMepSystemId(const ElementId& id) override;
        FlowDirectionType GetFlowDirectionType() const override;
        bool SetFlowDirectionType(FlowDirectionType type) override;
        ConnectorType GetConnectorType() const override;
        ConnectorDomain GetConnectorDomain() const override;
        bool CanBeDisabled() const override { return false; }
        bool IsEnabled() const override { return true; }
        bool Disable() override { return false; }
        bool Enable() override { return false; }
        zund::Coordinate3d GetCoordinate() const override { return {}; }
        zund::Coordinate3d Get2dCoordinate(const std::wstring&) const override { return {}; }
        zund::Coordinate3d GetConnector2dCoordinate(const std::wstring&) const override { return {}; }
        bool SetConnector2dCoordinate(const std::wstring&, const zund::Coordinate3d&) override { return true; }
        zund::Coordinate3d GetBaseCoordinate() const override { return {}; }
        bool SetBaseCoordinate(const zund::Coordinate3d&) override { return true; }
        zund::OwnerPtr<ISectionData> GetSectionData() const override { return nullptr; }
        bool SetSectionData(zund::OwnerPtr<ISectionData>) override { return true; }
        IConnectorInfo* GetConnectorInfo() const override { return nullptr; }
        bool SetConnectorInfo(zund::OwnerPtr<IConnectorInfo> info) override;
        bool MoveTo(const zund::Vector3d&) override { return false; }

        // Of the first connection. In an electrical circuit a connector can have several.
        ElementId GetConnectedElementId() const override;
        int32_t GetConnectedConnectorId() const override;
        zund::IElement* GetConnectedElement() override;
        const zund::IElement* GetConnectedElement() const override;
        IConnector* GetConnectedConnector() override;
        const IConnector* GetConnectedConnector() const override;

        std::vector<IConnector*> GetAllConnectedConnectors() override;
        std::vector<const IConnector*> GetAllConnectedConnectors() const override;
        IConnectorManager* GetOwnerConnectorManager() override;
        const IConnectorManager* GetOwnerConnectorManager() const override;
        bool IsConnected() const override;
        bool IsConnectedTo(const IConnector* other) const override;
        bool ConnectTo(IConnector* other) override;
        bool DisconnectFrom(IConnector* other) override { return DisconnectFrom(other, true); }
        bool DisconnectFrom(IConnector* other, bool isOnBothSides);

        bool IsInLinkDocument() const override;
        bool IsConnectedViaElementJoin() const override;
        zund::IElement* GetConnectedElementViaElementJoin() const override; // an element of a linked document is given by its proxy
        const IConnector* GetConnectedConnectorViaElementJoin() const override;

        static bool AreTwisted(const IConnector& first, const IConnector& second); // ends whose sections stand askew to each other
        static bool IsExact(const IConnector* connector);                          // free, or what it is connected to lies right there, and at an end faces it
        static bool IsExactWithin(const IConnector* connector, double lengthTolerance, double angleTolerance);
        static void UpdateMepCurveSimplifyStatus(IMepCurve& curve); // to the ends that are connected now
        static void OnDisconnected(zund::IElement& owner);          // what follows a connection that one of its connectors has lost

        virtual void UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds);
        virtual void ReportParents(zund::IElementParentReporter& reporter) const;
        virtual void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const;

    private:
        bool IsAllowConnectTo(const IConnector* other) const;
        bool HasConnectedDataOf(const IConnector& other) const;
        void AddConnectedData(const IConnector& other);
        void RemoveConnectedData(const IConnector& other);
    };
} // namespace tavo
