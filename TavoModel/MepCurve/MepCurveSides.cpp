/*
 * Turns the growth of a section into a shift of half that size along X or Y of the frame at the
 * curve's start, and applies such a shift to both ends. The sign depends on the side that is held;
 * a centred section gives no shift. GetSquareNormal works apart from this and finds the direction
 * of the upper side.
 */
#include "TavoModel/MepCurve/MepCurveSides.h"

#include "TavoModel/ElementPosition/NeighbourUpdater.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/TavoConstants.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // At the start: seen from there to the end, X goes to the right and Y up.
        Coordinate3d GetSectionFrame(const IMepCurve& curve)
        {
            const IConnector* const start = ConnectorUtils::GetConnector(curve, 0);
            return start ? start->GetCoordinate() : Coordinate3d();
        }
    } // namespace

    Vector3d MepCurveSides::GetSquareNormal(const IMepCurve& curve, const Vector3d& normal, const Vector3d& ofRisers)
    {
        Vector3d direction = curve.GetEndPoint() - curve.GetStartPoint();
        // A curve without length has no direction to be square to, so the normal comes back as it
        // was given.
        if (direction.IsZero(Constants::DOUBLE_EPS))
            return normal;
        direction.Normalize();
        const auto liesAlong = [&](const Vector3d& axis) { return Vector3dUtils::IsParallel(axis, direction, TavoConstants::MaxJointAngle); };
        const Vector3d up = !liesAlong(normal) ? normal : liesAlong(Vector3d::UnitZ) ? ofRisers : Vector3d::UnitZ; // also of one that leans a little
        // Takes away the part along the curve: up (0, 0, 1) and direction (0.8, 0, 0.6) leave
        // (-0.48, 0, 0.64), which becomes (-0.6, 0, 0.8). The choice above keeps out an up that is
        // nearly parallel, of which almost nothing would be left.
        return (up - direction * up.Dot(direction)).Normalize();
    }

    Vector3d MepCurveSides::GetMoveForWidth(const IMepCurve& curve, double growth)
    {
        const HorizontalAlignment held = curve.GetHorizontalAlignment();
        // With the left side held and a growth of 100, that side would go 50 to the left; moving
        // the axis 50 along X puts it back.
        const double part = held == HorizontalAlignment::Left ? 0.5 : held == HorizontalAlignment::Right ? -0.5 : 0;
        return part == 0 ? Vector3d() : GetSectionFrame(curve).GetX() * (part * growth);
    }

    Vector3d MepCurveSides::GetMoveForHeight(const IMepCurve& curve, double growth)
    {
        const VerticalAlignment held = curve.GetVerticalAlignment();
        const double part = held == VerticalAlignment::Top ? -0.5 : held == VerticalAlignment::Bottom ? 0.5 : 0;
        return part == 0 ? Vector3d() : GetSectionFrame(curve).GetY() * (part * growth);
    }

    bool MepCurveSides::MoveAxis(IMepCurve& curve, const Vector3d& move)
    {
        if (move.IsZero(Constants::DOUBLE_EPS))
            return true;
        const IElement* const element = std::as_const(curve).GetOwnerElement();
        NeighbourUpdater* const updater = element ? NeighbourUpdater::Get(element->GetDocument()) : nullptr;
        // Both ends get the same move, so length and direction stay.
        return updater ? updater->MoveAside(curve, move) : curve.SetStartAndEndPoint(curve.GetStartPoint() + move, curve.GetEndPoint() + move);
    }
} // namespace tavo
