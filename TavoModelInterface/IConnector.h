// Where elements connect: a connector with its section, the connectors of an element, and what belongs to them.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "TavoModelInterface/Enumerations.h"
#include "ZundDatabase/NdbObject.h"
#include "ZundMath/Coordinate3d.h"
#include "ZundModel/Regeneration.h"

namespace zund
{
    class ICopyContext;
    class ICopyStrategyReporter;
    class IElementParentReporter;
    class ILinkElementProxy;
    class IModelView;
} // namespace zund

namespace tavo
{
    class IConnectorManager;

    class ISectionData : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::ISectionData, zund::IDbObject)
        virtual zund::OwnerPtr<ISectionData> Clone() const = 0;
        virtual SectionType GetSectionType() const = 0;
        virtual double GetDiameter() const = 0;
        virtual double GetWidth() const = 0;
        virtual double GetHeight() const = 0;
        virtual double GetAngle() const = 0;
        virtual const zund::UniIdentity& GetDiameterOrRadiusBindingParameterUid() const = 0;
        virtual const zund::UniIdentity& GetWidthBindingParameterUid() const = 0;
        virtual const zund::UniIdentity& GetHeightBindingParameterUid() const = 0;
        virtual const zund::UniIdentity& GetAngleBindingParameterUid() const = 0;
        virtual bool IsUseRadiusUid() const = 0;
        virtual double GetArea() const = 0;
        virtual bool IsEqual(const ISectionData* other) const = 0;
    };

    class IConnectorInfo : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::IConnectorInfo, zund::IDbObject)
        virtual bool IsPrimary() const = 0;
        virtual bool IsSecondary() const = 0;
        virtual int32_t GetLinkedConnectorId() const = 0;
    };

    class IConnector : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::IConnector, zund::IDbObject)
        virtual std::wstring GetName() const = 0;
        virtual bool SetOwnerElement(zund::IElement* element) = 0;
        virtual zund::IElement* GetOwnerElement() = 0;
        virtual const zund::IElement* GetOwnerElement() const = 0;
        virtual int32_t GetConnectorId() const = 0;
        virtual int32_t GetConnectionDataId() const = 0;
        virtual bool SetConnectionDataId(int32_t id) = 0;
        virtual MEPSystemClassification GetSystemClassification() const = 0;
        virtual bool SetSystemClassification(MEPSystemClassification classification) = 0;
        virtual zund::ElementId GetMepSystemId() const = 0;
        virtual bool SetMepSystemId(const zund::ElementId& id) = 0;
        virtual FlowDirectionType GetFlowDirectionType() const = 0;
        virtual bool SetFlowDirectionType(FlowDirectionType type) = 0;
        virtual ConnectorType GetConnectorType() const = 0;
        virtual ConnectorDomain GetConnectorDomain() const = 0;
        virtual bool CanBeDisabled() const = 0;
        virtual bool IsEnabled() const = 0;
        virtual bool Disable() = 0;
        virtual bool Enable() = 0;
        virtual zund::ElementId GetConnectedElementId() const = 0;
        virtual int32_t GetConnectedConnectorId() const = 0;
        virtual zund::IElement* GetConnectedElement() = 0;
        virtual const zund::IElement* GetConnectedElement() const = 0;
        virtual zund::Coordinate3d GetCoordinate() const = 0; // in the world; Z points outwards
        virtual zund::Coordinate3d Get2dCoordinate(const std::wstring& viewKey) const = 0;
        virtual zund::Coordinate3d GetConnector2dCoordinate(const std::wstring& viewKey) const = 0;
        virtual bool SetConnector2dCoordinate(const std::wstring& viewKey, const zund::Coordinate3d& frame) = 0;
        virtual zund::Coordinate3d GetBaseCoordinate() const = 0;
        virtual bool SetBaseCoordinate(const zund::Coordinate3d& frame) = 0;
        virtual zund::OwnerPtr<ISectionData> GetSectionData() const = 0;
        virtual bool SetSectionData(zund::OwnerPtr<ISectionData> section) = 0;
        virtual IConnectorManager* GetOwnerConnectorManager() = 0;
        virtual const IConnectorManager* GetOwnerConnectorManager() const = 0;
        virtual bool IsConnected() const = 0;
        virtual bool IsConnectedTo(const IConnector* other) const = 0;
        virtual IConnector* GetConnectedConnector() = 0;
        virtual const IConnector* GetConnectedConnector() const = 0;
        virtual std::vector<IConnector*> GetAllConnectedConnectors() = 0;
        virtual std::vector<const IConnector*> GetAllConnectedConnectors() const = 0;
        virtual bool ConnectTo(IConnector* other) = 0;
        virtual bool DisconnectFrom(IConnector* other) = 0;
        virtual IConnectorInfo* GetConnectorInfo() const = 0;
        virtual bool SetConnectorInfo(zund::OwnerPtr<IConnectorInfo> info) = 0;
        virtual bool MoveTo(const zund::Vector3d& point) = 0;
        virtual bool IsInLinkDocument() const = 0;
        virtual bool IsConnectedViaElementJoin() const = 0;
        virtual zund::IElement* GetConnectedElementViaElementJoin() const = 0;
        virtual const IConnector* GetConnectedConnectorViaElementJoin() const = 0;
    };

    // The connectors of one element, in the order in which they were added.
    class IConnectorManager : public zund::IDbObject
    {
        ZUND_OBJECT(tavo::IConnectorManager, zund::IDbObject)
        virtual bool SetOwnerElement(zund::IElement* element) = 0;
        virtual zund::IElement* GetOwnerElement() = 0;
        virtual const zund::IElement* GetOwnerElement() const = 0;
        virtual std::vector<zund::OwnerPtr<IConnector>>& GetConnectorsFW() = 0; // for changing them
        virtual const std::vector<zund::OwnerPtr<IConnector>>& GetConnectors() const = 0;
        virtual IConnector* GetConnectorById(int32_t id) = 0;
        virtual const IConnector* GetConnectorById(int32_t id) const = 0;
        virtual IConnector* GetNearestEndConnector(const zund::Vector3d& point) = 0;
        virtual const IConnector* GetNearestEndConnector(const zund::Vector3d& point) const = 0;
        virtual IConnector* GetFarthestEndConnector(const zund::Vector3d& point) = 0;
        virtual const IConnector* GetFarthestEndConnector(const zund::Vector3d& point) const = 0;
        virtual IConnector* GetNearestConnector(const zund::Vector3d& point, const zund::ILinkElementProxy* proxy) = 0;
        virtual const IConnector* GetNearestConnector(const zund::Vector3d& point, const zund::ILinkElementProxy* proxy) const = 0;
        virtual IConnector* GetNearestConnectorInModelView(const zund::Vector3d& point, const zund::IModelView* view) = 0;
        virtual const IConnector* GetNearestConnectorInModelView(const zund::Vector3d& point, const zund::IModelView* view) const = 0;
        virtual IConnector* GetFarthestConnector(const zund::Vector3d& point) = 0;
        virtual const IConnector* GetFarthestConnector(const zund::Vector3d& point) const = 0;
        virtual void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) = 0;
        virtual void ReportParents(zund::IElementParentReporter& reporter) const = 0;
        virtual void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const = 0;
        virtual RegenDataId GetConnectedRdId() const = 0;
        virtual bool MarkConnectedRdId() = 0;
        virtual RegenDataId GetDisConnectedRdId() const = 0;
        virtual bool MarkDisConnectedRdId() = 0;
    };
} // namespace tavo
