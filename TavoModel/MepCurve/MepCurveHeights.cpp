/*
 * Reads and sets the heights of a curve relative to its associated plane, and its slope in
 * percent. Bottom and top come from the box of the graphics, the centre heights from the axis. A
 * setter turns the wanted height into a vertical distance, and MoveVertically tries that distance
 * against the connected neighbours before it changes the offset. Only after a successful move is
 * the height handed to the NeighbourUpdater, together with the setter that reached it. Bottom and
 * top need fresh graphics, so their setters settle the ends and regenerate the curve before they
 * measure.
 */
#include "TavoModel/MepCurve/MepCurveHeights.h"

#include <algorithm>
#include <cmath>

#include "TavoModel/ElementPosition/NeighbourUpdater.h"
#include "TavoModel/MepElement/ValueRefusal.h"
#include "TavoModelInterface/Neighbours/FollowingMoves.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IElement.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // The plane comes back writable although the curve is const; the callers here only read it
        // or test it for null.
        IPositionAssociatedPlane* FindAssociatedPlane(const IMepCurve& curve)
        {
            IElement* const pElement = const_cast<IElement*>(curve.GetOwnerElement());
            if (!pElement)
                return Warn(L"pElement不能为空");
            IElementPosition* const pPosBehavior = pElement->GetElementPosition();
            if (!pPosBehavior)
                return Warn(L"pPosBehavior不能为空");
            IPositionAssociatedPlane* const pPostionAssociatedPlane = pPosBehavior->GetPositionAssociatedPlane();
            if (!pPostionAssociatedPlane)
                return Warn(L"无效pPostionAssociatedPlane");
            return pPostionAssociatedPlane;
        }

        double GetLevelHeight(const IPositionAssociatedPlane& plane)
        {
            return plane.GetBasePlaneCoordinate3d().GetOrigin().GetZ();
        }

        std::optional<Box3d> FindGraphicsBox(const IMepCurve& curve)
        {
            const IGraphicsElementShape* const shape = curve.GetGraphicsElementShape();
            Box3d box;
            if (!shape || !shape->GetBox(box))
                return {};
            const IPositionAssociatedPlane* const plane = FindAssociatedPlane(curve);
            if (!plane)
                return {};
            // The box is in world coordinates. With the plane at 3000, a box bottom at 5900
            // becomes a height of 2900. X and Y stay as they are.
            box.Translate({0, 0, -GetLevelHeight(*plane)});
            return box;
        }

        NeighbourUpdater* FindUpdater(const IMepCurve& curve)
        {
            const IElement* const element = curve.GetOwnerElement();
            return element ? NeighbourUpdater::Get(element->GetDocument()) : nullptr;
        }

        using Ends = std::array<Vector3d, 2>;

        double GetStart(const Ends& ends)
        {
            return ends[0].GetZ();
        }

        double GetLowest(const Ends& ends)
        {
            return std::min(ends[0].GetZ(), ends[1].GetZ());
        }

        double GetHighest(const Ends& ends)
        {
            return std::max(ends[0].GetZ(), ends[1].GetZ());
        }

        // So that what counts comes to lie that much higher. Where the ends slide along sloping neighbours, the curve itself goes a little further or less far.
        bool MoveVertically(IMepCurve& curve, double distance, double (*getHeight)(const Ends&))
        {
            // Refuses before anything is touched. The plane test also covers a curve without a
            // position, for which GetCenterHeight gives 0 as if it were a height.
            if (!FindAssociatedPlane(curve) || !IsHeight(curve.GetBottomOffset() + distance))
                return false;
            // Must come before the division below, which would be 0 / 0 for a distance of 0.
            if (distance == 0)
                return true;
            // A curve that goes straight up needs no trial: without an updater the rise equals the
            // way.
            const NeighbourUpdater* const updater = FollowingMoves::GoesStraightUp(curve) ? nullptr : FindUpdater(curve);
            const double present = getHeight({curve.GetStartPoint(), curve.GetEndPoint()});
            const auto getRise = [&](double way) { return updater ? getHeight(updater->GetEndsAfterMove(curve, {0, 0, way})) - present : way; };
            const double rise = getRise(distance);
            // The trial rise may miss the distance by a fifth at most. This also keeps rise away
            // from 0, since it is then at least 0.8 of the distance.
            const bool isNear = std::abs(rise - distance) <= std::abs(distance) / 5;
            // Scales the way in proportion. For a distance of 100 that yields a rise of 90, the
            // way is 100 * 100 / 90, about 111.1. A rise of 70 misses by 30, more than 20, and is
            // refused.
            const double way = isNear ? distance * distance / rise : 0;
            // The corrected way is tried again, because the ends need not follow in proportion; it
            // must meet the distance within the tolerance.
            if (!isNear || !MathUtils::IsEqual(getRise(way), distance, TavoConstants::TavoLengthTolerance))
                return RefuseValue(L"该高度由相连的管线决定");
            return curve.SetBottomOffset(curve.GetBottomOffset() + way);
        }

        // As the curve will be with its present size. On a sloping one that moves the ends up or down.
        std::optional<Box3d> FindSettledBox(IMepCurve& curve)
        {
            // Settling has to come before Regenerate, or the box would show the ends where they
            // were.
            if (NeighbourUpdater* const updater = FindUpdater(curve); updater && MepCurveHeights::GetSlope(curve) != 0)
                updater->SettleEnds(curve);
            curve.Regenerate();
            return FindGraphicsBox(curve);
        }

        // The result is true even without an updater, so that it can close the setters' && chains,
        // which reach it only after the move succeeded.
        bool Hold(const IMepCurve& curve, double height, bool (*setHeight)(IMepCurve&, double))
        {
            if (NeighbourUpdater* const updater = FindUpdater(curve))
                updater->OnHeightSet(curve, height, setHeight);
            return true;
        }

        double GetHorizontalLength(const Vector3d& run)
        {
            return std::hypot(run.GetX(), run.GetY());
        }
    } // namespace

    double MepCurveHeights::GetBottomHeight(const IMepCurve& curve)
    {
        const std::optional<Box3d> box = FindGraphicsBox(curve);
        // Without graphics or a plane the result is 0, which a caller can't tell from a real
        // height of 0.
        return box ? box->GetMinPoint().GetZ() : 0;
    }

    double MepCurveHeights::GetTopHeight(const IMepCurve& curve)
    {
        const std::optional<Box3d> box = FindGraphicsBox(curve);
        return box ? box->GetMaxPoint().GetZ() : 0;
    }

    double MepCurveHeights::GetCenterHeight(const IMepCurve& curve)
    {
        const IElement* const pElement = curve.GetOwnerElement();
        if (!pElement)
            return Warn(L"pElement不能为空");
        return pElement->GetElementPosition() ? pElement->GetElementPosition()->GetBasePlaneOffset() : 0;
    }

    double MepCurveHeights::GetEndCenterHeight(const IMepCurve& curve)
    {
        const IPositionAssociatedPlane* const plane = FindAssociatedPlane(curve);
        return plane ? curve.GetEndPoint().GetZ() - GetLevelHeight(*plane) : 0;
    }

    bool MepCurveHeights::SetBottomHeight(IMepCurve& curve, double height)
    {
        const std::optional<Box3d> box = FindSettledBox(curve);
        // The lowest end carries the bottom of the graphics, so its rise is what has to match.
        // With the bottom at 2900 and a height of 3000, the distance is 100.
        return box && MoveVertically(curve, height - box->GetMinPoint().GetZ(), GetLowest) && Hold(curve, height, SetBottomHeight);
    }

    bool MepCurveHeights::SetTopHeight(IMepCurve& curve, double height)
    {
        const std::optional<Box3d> box = FindSettledBox(curve);
        return box && MoveVertically(curve, height - box->GetMaxPoint().GetZ(), GetHighest) && Hold(curve, height, SetTopHeight);
    }

    bool MepCurveHeights::SetCenterHeight(IMepCurve& curve, double height)
    {
        // Needs no fresh graphics, since the centre height is the offset of the position and not
        // taken from the box.
        return MoveVertically(curve, height - GetCenterHeight(curve), GetStart) && Hold(curve, height, SetCenterHeight);
    }

    double MepCurveHeights::GetSlope(const IMepCurve& curve)
    {
        const Vector3d run = curve.GetEndPoint() - curve.GetStartPoint();
        const double length = GetHorizontalLength(run);
        // A vertical curve would divide by 0, and a level one within the tolerance counts as
        // exactly 0, which FindSettledBox relies on when it compares with 0.
        if (MathUtils::IsZero(length, TavoConstants::TavoLengthTolerance) || MathUtils::IsZero(run.GetZ(), TavoConstants::TavoLengthTolerance))
            return 0;
        // A run of (3000, 4000, 50) has a horizontal length of 5000 and so a slope of 1 percent.
        return run.GetZ() / length * 100;
    }

    bool MepCurveHeights::SetSlope(IMepCurve& curve, double slope)
    {
        if (MathUtils::IsZero(GetHorizontalLength(curve.GetEndPoint() - curve.GetStartPoint()), Constants::DOUBLE_EPS))
            return RefuseValue(L"竖直管线不能设置坡度");
        // Goes through the const overload, because the writable one in MepCurveObject asks for
        // write access to the field, and this is just a null test.
        if (!std::as_const(curve).GetOwnerElement())
            return Warn(L"获取Element失败");
        NeighbourUpdater* const updater = FindUpdater(curve);
        // The updater takes a ratio, not percent: 2 becomes 0.02. A curve without an updater is
        // refused like one whose neighbours can't follow.
        return (updater && updater->SetSlope(curve, slope / 100)) || RefuseValue(L"相连的构件无法跟随");
    }
} // namespace tavo
