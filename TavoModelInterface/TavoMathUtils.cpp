/*
 * Finds where lines meet or pass each other and carries frames from one placement to another.
 * Questions about two lines go through GetNearestPoint, which accepts axes of any length and finds
 * nothing for parallel ones. The frame functions read an element's present place through GetPlace,
 * undo it and apply the new one. Nothing is stored between calls. On failure output arguments keep
 * their old values, except the angle in GetAngle.
 */
#include "TavoModelInterface/TavoMathUtils.h"

#include "TavoModelInterface/IConnector.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundModel/IElement.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        bool Answer(const std::optional<Vector3d>& found, Vector3d& point)
        {
            if (found)
                point = *found;
            return found.has_value();
        }

        // Only the first frame of the position counts; without element, position or frames there
        // is no place.
        std::optional<Coordinate3d> GetPlace(const IElement* element)
        {
            const IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
            const std::vector<Coordinate3d> frames = position ? position->GetWorldCoordinateSystems() : std::vector<Coordinate3d>();
            return frames.empty() ? std::nullopt : std::optional(frames.front());
        }
    } // namespace

    bool TavoMathUtils::GetAngle(const Vector3d& a, const Vector3d& b, double eps, double& angle)
    {
        angle = Vector3dUtils::GetAngle(a, b);
        return !a.IsZero(eps) && !b.IsZero(eps);
    }

    std::optional<Vector3d> TavoMathUtils::GetNearestPoint(const Vector3d& first, const Vector3d& firstAxis, const Vector3d& second, const Vector3d& secondAxis)
    {
        const Vector3d normal = firstAxis.Cross(secondAxis);
        const double square = normal.Dot(normal);
        // The squared cross product is the squared lengths times the squared sine of the angle, so
        // this bound is independent of the axes' lengths. A zero axis gives 0 <= 0 and leaves here
        // too, before the division.
        if (square <= Constants::ANGLE_EPS * Constants::ANGLE_EPS * firstAxis.Dot(firstAxis) * secondAxis.Dot(secondAxis))
            return std::nullopt;
        // First line through the origin along X, second through (3, 4, 5) along Y: the normal is
        // Z, the cross product (-5, 0, 3), the share 3 / 1, the point (3, 0, 0).
        return first + firstAxis * ((second - first).Cross(secondAxis).Dot(normal) / square);
    }

    std::optional<Vector3d> TavoMathUtils::GetPassingPoint(const Vector3d& first, const Vector3d& firstAxis, const Vector3d& second, const Vector3d& secondAxis)
    {
        // The largest component of a unit vector is at least 0.577, so one direction always
        // exceeds 0.4. Z is tried first and wins even if another share is larger.
        constexpr double LeastShare = 0.4; // with which at least one of these directions leads across
        const Vector3d normal = firstAxis.Cross(secondAxis);
        if (normal.GetLength() > Constants::ANGLE_EPS * firstAxis.GetLength() * secondAxis.GetLength())
            for (const Vector3d& across : {Vector3d::UnitZ, Vector3d::UnitY, Vector3d::UnitX})
                if (const double share = normal.Dot(across); std::abs(share) > LeastShare * normal.GetLength())
                    return first + firstAxis * ((second - first).Dot(secondAxis.Cross(across)) / share);
        return std::nullopt;
    }

    bool TavoMathUtils::GetCommonPerpendicularSegmentPoint(const ILine3d* first, const ILine3d* second, Vector3d& point)
    {
        return first && second &&
               Answer(GetNearestPoint(first->GetStartPoint(), first->GetDirection(), second->GetStartPoint(), second->GetDirection()), point);
    }

    bool TavoMathUtils::ProjectPointToLineBySpecifcDirection(const Vector3d& point, const ILine3d* line, const Vector3d& direction, Vector3d& projected)
    {
        return line && Answer(GetNearestPoint(line->GetStartPoint(), line->GetDirection(), point, direction), projected);
    }

    bool TavoMathUtils::IntersectCurve3ds(const ICurve3d* first, const ICurve3d* second, int type, std::vector<Vector3d>& points)
    {
        constexpr int asEndlessLines = 3;
        if (!first || !second || type != asEndlessLines)
            return Warn(L"暂不支持的求交类型");
        const std::optional<Vector3d> point = GetNearestPoint(first->GetStartPoint(), first->GetDirection(), second->GetStartPoint(), second->GetDirection());
        // Appends; points already in the list stay.
        if (point)
            points.push_back(*point);
        return point.has_value();
    }

    bool TavoMathUtils::HasIntersectPoint(const IConnector* first, const IConnector* second)
    {
        if (!first || !second)
            return false;
        const Coordinate3d a = first->GetCoordinate();
        const Coordinate3d b = second->GetCoordinate();
        const std::optional<Vector3d> onFirst = GetNearestPoint(a.GetOrigin(), a.GetZ(), b.GetOrigin(), b.GetZ());
        // Nearest points taken from both sides span the gap between the axes. Parallel axes have
        // none, so even coinciding ones answer false.
        const std::optional<Vector3d> onSecond = GetNearestPoint(b.GetOrigin(), b.GetZ(), a.GetOrigin(), a.GetZ());
        return onFirst && onSecond && Vector3dUtils::Distance(*onFirst, *onSecond) <= TavoConstants::MaxUnseenOffset;
    }

    Vector3d TavoMathUtils::GetProjectVector(const Vector3d& vector, const Vector3d& axis)
    {
        const double square = axis.Dot(axis);
        return square > 0 ? axis * (vector.Dot(axis) / square) : Vector3d();
    }

    bool TavoMathUtils::IsAlong(const std::array<Vector3d, 2>& ends, const Vector3d& place)
    {
        const Vector3d axis = (ends[1] - ends[0]).Normalize();
        // The signs differ only between the ends: for ends at 0 and 10, place 4 gives -4 * 6 < 0,
        // place 12 gives -12 * -2 > 0. Exactly at an end the product is 0 and the answer false.
        return (ends[0] - place).Dot(axis) * (ends[1] - place).Dot(axis) < 0;
    }

    bool TavoMathUtils::GetMepInstanceConnectorCoordinate(const IConnector* connector, const Coordinate3d& placement, Coordinate3d& frame)
    {
        const std::optional<Coordinate3d> place = connector ? GetPlace(connector->GetOwnerElement()) : std::nullopt;
        if (!place)
            return false;
        frame = connector->GetCoordinate();
        // The local matrix first takes the frame out of the instance's present place, then the
        // world matrix puts it into the new one. The order matters.
        frame.Transform(place->GetLocalMatrix() * placement.GetWorldMatrix());
        return true;
    }

    bool TavoMathUtils::AdjustElementToCoordinate(IElement* element, const Coordinate3d& world, bool)
    {
        const std::optional<Coordinate3d> place = GetPlace(element);
        return place && element->GetElementPosition()->Transform(place->GetLocalMatrix() * world.GetWorldMatrix());
    }
} // namespace tavo
