// What the graphics of all curve kinds are built with.
#pragma once

#include <functional>

#include "TavoModel/MepCurve/MepCurveKind.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    // A curve's ends, and where its graphics begin and end: at the symbols of what it is joined to, where those lie elsewhere.
    struct MepCurve2dConnectedPoints
    {
        MepCurve2dConnectedPoints(const zund::Vector3d& start, const zund::Vector3d& end, const std::optional<zund::Vector3d>& sectionUp = {})
            : StartPoint(start), EndPoint(end), SectionUp(sectionUp), UsedStartPoint(start), UsedEndPoint(end)
        {
        }

        zund::Vector3d StartPoint;
        zund::Vector3d EndPoint;
        std::optional<zund::Vector3d> SectionUp; // of a curve whose section has an upper side
        zund::Vector3d UsedStartPoint;
        zund::Vector3d UsedEndPoint;
        const zund::ILinkElementProxy* StartLinkProxy = nullptr; // of what it is joined to, when that lies in a linked document
        const zund::ILinkElementProxy* EndLinkProxy = nullptr;
    };

    class MepCurveRegenGRepUtils
    {
    public:
        // Builds the curve's model graphics. Curves of equal keys share one shape, built along Z from the origin, with Y up and the
        // curve's own length.
        static bool RegenModelGRep(IMepCurve& curve, const MepCurveKind& kind);
        static zund::OwnerPtr<zund::IGraphicsElementShape> CreateShape(const MepCurveKind& kind, zund::IDocument* document,
                                                                       const MepCurve2dConnectedPoints& points); // null: it is not complete
        // Bodies of the curve's section, round or rectangular, from that detail level on, and its middle lines. A kind may draw its body at fine
        // detail itself.
        static bool AddSectionAlong(const IMepCurve& curve, int bodyDetailLevel, zund::IGraphicsElementShape& shape, GRepNodeIdManager& ids,
                                    const MepCurve2dConnectedPoints& points, const std::function<bool()>& addFineBody = {});
        // Z along the curve, and Y to the upper side of its section where it has one.
        static zund::Coordinate3d GetSectionFrame(const MepCurve2dConnectedPoints& points, const zund::Vector3d& origin);
        static zund::OwnerPtr<zund::IGraphicsBRepBody> CreateRectangularBRepBody(double width, double height, const zund::Coordinate3d& frame,
                                                                                 double length); // along Z, the origin in the middle of its start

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
    };
} // namespace tavo
