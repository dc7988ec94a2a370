// A connector of a curve: its start, its end, or a point along it. All that it tells is read from the curve, so it
// follows every change of the curve by itself.
#pragma once

#include "TavoModel/Connector/Connector.h"

namespace tavo
{
    class MepCurveConnector final : public Connector
    {
        ZUND_PERSISTED(tavo::MepCurveConnector, tavo::Connector, "04111216 - 15EE - 4816 - BBA1 - E4E7A5326DF3")
        ZUND_PROPERTY(zund::Vector3d, CurveConnectorOrigin) // of one along the curve
        ZUND_PROPERTY(ConnectorType, ConnectorType, ConnectorType::Invalid)

    public:
        static zund::OwnerPtr<MepCurveConnector> CreateEndConnector();
        static zund::OwnerPtr<MepCurveConnector> CreateCurveConnector(const zund::Vector3d& origin);

        MEPSystemClassification GetSystemClassification() const override; // of the system's type
        ElementId GetMepSystemId() const override;
        bool SetMepSystemId(const ElementId& id) override;
        ConnectorType GetConnectorType() const override { return m_ConnectorType; }
        bool SetConnectorType(ConnectorType type);
        ConnectorDomain GetConnectorDomain() const override;
        bool Enable() override { return true; }
        zund::Coordinate3d GetCoordinate() const override;
        zund::Coordinate3d Get2dCoordinate(const std::wstring&) const override { return GetCoordinate(); }
        zund::OwnerPtr<ISectionData> GetSectionData() const override;
        bool MoveTo(const zund::Vector3d& point) override; // draws the end of the curve there
        void SetCurveConnectorOrigin(const zund::Vector3d& origin);
    };
} // namespace tavo
