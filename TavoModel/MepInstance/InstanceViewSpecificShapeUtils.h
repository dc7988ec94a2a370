// Plan symbols of fittings and devices keep their size on the sheet, whatever the view's scale; curves joined to them follow.
#pragma once

#include <array>

#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "ZundGraphics/GraphicsNodes.h"

namespace tavo
{
    // An element as one view draws it.
    struct ElementInformation
    {
        const zund::IElement* Element = nullptr;
        const zund::IModelView* View = nullptr;

        const IMepDevice* GetMepDevice() const;
        const IMepFitting* GetMepFitting() const;
        const IConnectorManager* GetConnectorManager() const;
        bool IsMepInstance() const;
        bool IsUseViewScaleParameter() const; // whether the family says so
        double GetElementZoomScale() const;
    };

    // A connector of an element as one view draws it.
    struct ConnectorInformation
    {
        const IConnector* Connector = nullptr;
        const zund::IModelView* View = nullptr;

        ElementInformation GetElementInformation() const { return {Connector ? Connector->GetOwnerElement() : nullptr, View}; }
        ConnectorInformation GetConnectedConnectorInformation() const { return {Connector ? Connector->GetConnectedConnector() : nullptr, View}; }
    };

    class InstanceViewSpecificShapeUtils
    {
    public:
        static bool IsUnzoomableFitting(const ElementInformation& information);
        // How the instance of this connector is drawn; for a transition the point is moved onto its drawn connector first.
        static zund::Matrix4d GetConnectedInstanceTransformMatrixByViewScale(const std::wstring& viewKey, zund::Vector3d& point,
                                                                             const ConnectorInformation& information, const zund::Matrix4d& base);
        static zund::Matrix4d GetTransitionMatrixByViewScale(const ConnectorInformation& information);
        static zund::Matrix4d GetTransitionMatrixByViewScale(const IConnectorManager* connectors, const zund::IModelView* view);
        static zund::Matrix4d GetZoomMatrixByViewScale(const ElementInformation& information, const zund::Matrix4d& base);
        static zund::Matrix4d GetInstallOffsetDepthTranslateMatrix(const IMepDevice* device);
        static void TransformGGroupIncludeTextWithoutProtectionRadius(zund::IGraphicsElementShape* shape, const ElementInformation& information,
                                                                      const zund::Matrix4d& matrix);
        static bool GetConnectedConnector2dCoordinate(const IConnector* connector, zund::Coordinate3d& out, const std::wstring& viewKey);
        // Whether a transition is drawn the other way round. The points: its connectors 0 and 1, then what they are joined to, as drawn.
        static bool IsTransitionInverseIn2D(const std::wstring& viewKey, const IMepFitting* fitting, std::array<zund::Vector3d, 4>& points);
        static bool IsVisibleInModelViewByLevel(const ElementInformation& information);
    };
} // namespace tavo
