// What the graphics of all curve kinds are built with.
#pragma once

#include <functional>

#include "TavoModel/GRepHolderManager/IGraphicsElementShapeHolderManager.h"
#include "TavoModel/GRepNode/GRepNodeIdManager.h"

namespace tavo
{
    // A curve's ends, and where its graphics begin and end: at the symbols of what it is joined to, where those lie elsewhere.
    struct MepCurve2dConnectedPoints
    {
        MepCurve2dConnectedPoints(const zund::Vector3d& start, const zund::Vector3d& end)
            : StartPoint(start), EndPoint(end), UsedStartPoint(start), UsedEndPoint(end)
        {
        }

        zund::Vector3d StartPoint;
        zund::Vector3d EndPoint;
        zund::Vector3d UsedStartPoint;
        zund::Vector3d UsedEndPoint;
        const zund::ILinkElementProxy* StartLinkProxy = nullptr; // of what it is joined to, when that lies in a linked document
        const zund::ILinkElementProxy* EndLinkProxy = nullptr;
    };

    class MepCurveRegenGRepUtils
    {
    public:
        // Fills the shape with the curve's body and lines between the given points. False: it is not complete, and nobody gets to see it.
        using Builder = std::function<bool(zund::IGraphicsElementShape& shape, GRepNodeIdManager& ids, const MepCurve2dConnectedPoints& points)>;

        // Builds the curve's model graphics. Curves of equal keys share one shape, built along Z from the origin with the curve's own length.
        static bool RegenModelGRep(IMepCurve& curve, zund::OwnerPtr<IGraphicsElementShapeHolderKey> key, const zund::UniIdentity& category,
                                   const Builder& build);
        static bool AddRoundCurve(const IMepCurve& curve, double diameter, zund::IGraphicsElementShape& shape, GRepNodeIdManager& ids,
                                  const MepCurve2dConnectedPoints& points); // a builder for pipes, conduits and round ducts

        static void AddGraphicsNodeOfMiddleLine(GRepNodeIdManager* ids, zund::IGraphicsElementShape* shape, const zund::Vector3d& start,
                                                const zund::Vector3d& end, zund::VisibilityType levels, int32_t displayState, bool isCenterLine);
        static void AddGraphicsNodeOfVisibilityType(zund::IGraphicsElementShape* shape, zund::OwnerPtr<zund::IGraphicsNode> node, zund::VisibilityType levels);

        static bool GetUsedConnected2dCoordinate(const std::wstring& viewKey, const IConnector* connector, zund::Coordinate3d* out,
                                                 const zund::ILinkElementProxy* proxy);
        static bool GetMepCurve2dConnectedConnectorPoints(const std::wstring& viewKey, const IConnectorManager* connectors, MepCurve2dConnectedPoints& points,
                                                          bool doStart,
                                                          bool doEnd); // true: an end was moved
        static void CopyModelGRepBoxToViewSpecificGRepBox(zund::IGraphicsElementShape* viewShape, const zund::IElement* element,
                                                          const MepCurve2dConnectedPoints& points);

        static void CreateRiserPipeAndConduitViewSpecificGRep(GRepNodeIdManager* ids, zund::IGraphicsElementShape* shape, const IMepCurve* curve,
                                                              const zund::IModelView* view);
    };
} // namespace tavo
