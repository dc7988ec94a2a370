// Geometry questions of pipes and their joints.
#pragma once

#include <array>
#include <cmath>
#include <optional>

#include "ZundGeometry/Curves.h"
#include "ZundMath/MathUtils.h"

namespace zund
{
    class IElement;
}

namespace tavo
{
    class IConnector;

    class TavoMathUtils
    {
    public:
        static bool IsLessOrEqualThan(double a, double b, double eps) { return !zund::MathUtils::IsGreaterThan(a, b, eps); }
        static bool IsGreaterOrEqualThan(double a, double b, double eps) { return !zund::MathUtils::IsLessThan(a, b, eps); }
        static bool IsSize(double value) { return std::isfinite(value) && zund::MathUtils::IsGreaterThan(value, 0, zund::Constants::DOUBLE_EPS); }
        static bool GetAngle(const zund::Vector3d& a, const zund::Vector3d& b, double eps, double& angle); // 0 to pi; false for a zero vector
        // On the first line without ends, the point nearest to the second; nothing for parallel ones.
        static std::optional<zund::Vector3d> GetNearestPoint(const zund::Vector3d& first, const zund::Vector3d& firstAxis, const zund::Vector3d& second,
                                                             const zund::Vector3d& secondAxis);
        // Likewise, where the second passes it: straight above or below, or aside of upright ones. When that is brought there and back, the point is
        // the same again, unlike the nearest one.
        static std::optional<zund::Vector3d> GetPassingPoint(const zund::Vector3d& first, const zund::Vector3d& firstAxis, const zund::Vector3d& second,
                                                             const zund::Vector3d& secondAxis);
        // Of the lines without ends: where they meet; for skew lines the point on the first; false for parallel ones.
        static bool GetCommonPerpendicularSegmentPoint(const zund::ILine3d* first, const zund::ILine3d* second, zund::Vector3d& point);
        // The point of the line without ends that is nearest to the line through the point along the direction; false for parallel ones.
        static bool ProjectPointToLineBySpecifcDirection(const zund::Vector3d& point, const zund::ILine3d* line, const zund::Vector3d& direction,
                                                         zund::Vector3d& projected);
        // Where the curves meet; type 3 takes them as lines without ends. False for parallel ones.
        static bool IntersectCurve3ds(const zund::ICurve3d* first, const zund::ICurve3d* second, int type, std::vector<zund::Vector3d>& points);
        static bool HasIntersectPoint(const IConnector* first, const IConnector* second);                 // of the connectors' axes, as far as one sees
        static zund::Vector3d GetProjectVector(const zund::Vector3d& vector, const zund::Vector3d& axis); // the part of the vector along the axis
        static bool IsAlong(const std::array<zund::Vector3d, 2>& ends, const zund::Vector3d& place); // beside the line, not beyond its ends
        // The connector's frame if its instance stood at the placement, in the space in which that is given.
        static bool GetMepInstanceConnectorCoordinate(const IConnector* connector, const zund::Coordinate3d& placement, zund::Coordinate3d& frame);
        // Moves and turns the element from where it stands to the frame, as far as its position lets it.
        static bool AdjustElementToCoordinate(zund::IElement* element, const zund::Coordinate3d& world, bool);
    };
} // namespace tavo
