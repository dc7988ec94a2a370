/*
 * Turns the joints of a fitting into coordinate frames and those into the motion that brings the
 * fitting to its place. The same frame is built twice, from the fitting's own connectors and from
 * the joints it is to meet, and the motion leads from one to the other. Where either frame can't
 * be built, a single joint is matched with the smallest turn. Directions are taken to be of unit
 * length throughout.
 */
#include "TavoModelInterface/Neighbours/FittingGeometry.h"

#include <algorithm>

#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMathUtils.h"

using namespace zund;

namespace tavo
{
    // Of a straight fitting: where only one end is round, the other one counts.
    const Vector3d& FittingGeometry::GetSharedUp(const FittingJoint& first, const FittingJoint& second)
    {
        return first.IsRound && !second.IsRound ? second.Up : first.Up;
    }

    std::optional<Vector3d> FittingGeometry::GetNearestPoint(const FittingJoint& first, const FittingJoint& second)
    {
        return TavoMathUtils::GetNearestPoint(first.Point, first.Away, second.Point, second.Away);
    }

    std::optional<Vector3d> FittingGeometry::GetMeetingPoint(const FittingJoint& first, const FittingJoint& second)
    {
        // The nearest points on both axes coincide only where the axes really meet. Where one
        // passes above the other at a distance d, they lie d apart, and beyond the tolerance there
        // is no meeting point.
        const std::optional<Vector3d> onFirst = GetNearestPoint(first, second);
        const std::optional<Vector3d> onSecond = GetNearestPoint(second, first);
        return onFirst && Vector3dUtils::IsEqual(*onFirst, *onSecond, TavoConstants::TavoLengthTolerance) ? onFirst : std::nullopt;
    }

    Vector3d FittingGeometry::GetSquarePart(const Vector3d& direction, const Vector3d& axis)
    {
        // With direction (3, 4, 0) and axis (1, 0, 0) this leaves (0, 4, 0). The axis must have
        // unit length, or too much or too little is taken away.
        return direction - axis * direction.Dot(axis);
    }

    std::optional<FittingJoint> FittingGeometry::GetRun(const FittingJoints& joints)
    {
        const auto has = [&](size_t index) { return index < joints.size() && joints[index].has_value(); };
        if (!has(0) && !has(1))
            return std::nullopt;
        // Joint 0 places the run only when joint 1 is missing, or when joint 1 is loose and joint
        // 0 isn't.
        FittingJoint run = has(1) && (!joints[1]->IsLoose || !has(0) || joints[0]->IsLoose) ? *joints[1] : *joints[0];
        run.Away = has(1) ? joints[1]->Away : -joints[0]->Away;
        return run;
    }

    std::optional<Coordinate3d> FittingGeometry::GetFamilyFrame(FittingPartType partType, const FittingJoints& joints)
    {
        const auto has = [&](size_t index) { return index < joints.size() && joints[index].has_value(); };
        const auto make = [](const Vector3d& origin, const Vector3d& x, const Vector3d& y) -> std::optional<Coordinate3d> {
            // With x and y in one line no plane is given, and the frame could be turned about x at
            // will.
            if (GetSquarePart(y, x).IsZero(Constants::ANGLE_EPS))
                return std::nullopt;
            return Coordinate3d(origin, x, GetSquarePart(y, x));
        };
        if (FittingPartTypeUtils::IsCapFitting(partType))
            return has(0) ? make(joints[0]->Point, -joints[0]->Away, joints[0]->Up) : std::nullopt;
        if (FittingPartTypeUtils::IsTeeOrCrossFitting(partType))
        {
            // One end of the run is enough, and one branch.
            const std::optional<FittingJoint> run = GetRun(joints);
            // Branch 2 goes first when there are both. It lies at -Y and branch 3 at +Y, hence the
            // different signs below.
            const size_t branch = has(2) ? 2 : 3;
            if (!run || !has(branch))
                return std::nullopt;
            const Vector3d y = branch == 2 ? -joints[2]->Away : joints[3]->Away;
            // The origin lies on the run's axis even if the branch passes it by.
            const std::optional<Vector3d> origin = GetNearestPoint(*run, *joints[branch]);
            return origin ? make(*origin, run->Away, y) : std::nullopt;
        }
        if (!has(0) || !has(1))
            return std::nullopt;
        // Without a common corner, as with ends in one line, the elbow is treated like a straight
        // fitting below.
        if (FittingPartTypeUtils::IsElbowFitting(partType))
            if (const std::optional<Vector3d> origin = GetMeetingPoint(*joints[0], *joints[1]))
                return make(*origin, -joints[0]->Away, joints[1]->Away);
        const Vector3d x = -joints[0]->Away;
        if (!Vector3dUtils::IsParallel(x, joints[1]->Away, TavoConstants::MaxJointAngle)) // it points along the first
            return std::nullopt;
        // Halfway between the ends, measured along the first axis only: from (0, 0, 0) along X to
        // an end at (10, 2, 0) the origin is (5, 0, 0). An offset between the ends doesn't tilt
        // the frame.
        return make(joints[0]->Point + x * ((joints[1]->Point - joints[0]->Point).Dot(x) / 2), x, GetSharedUp(*joints[0], *joints[1]));
    }

    Matrix4d FittingGeometry::GetShortestMotion(const FittingJoint& from, const FittingJoint& to)
    {
        Vector3d axis = from.Away.Cross(to.Away).Normalize(LeastTurn);
        const double angle = Vector3dUtils::GetAngle(from.Away, to.Away);
        // Directions that are equal or opposite have no cross product to turn about. For opposite
        // ones the half turn then goes about the section's height, which is square to them.
        if (axis.IsZero(Constants::DOUBLE_EPS))
            axis = from.Up;
        // The left factor acts first: the turn about the joint's own point leaves that point in
        // place, so the shift afterwards is exact.
        return Matrix4d::MakeRotate(from.Point, axis, angle) * Matrix4d::MakeTranslate(to.Point - from.Point);
    }

    std::optional<Matrix4d> FittingGeometry::GetMotion(FittingPartType partType, const FittingJoints& own, const FittingJoints& joints)
    {
        std::optional<size_t> first;
        std::optional<size_t> fixed;
        for (size_t i = 0; i < joints.size() && i < own.size(); ++i)
        {
            if (!own[i] || !joints[i])
                continue;
            // The first joint that isn't loose, or simply the first one when all are loose. It
            // matters only where the frames fail and nothing is fixed.
            if (!first || (joints[*first]->IsLoose && !joints[i]->IsLoose))
                first = i;
            if (!fixed && joints[i]->IsFixed)
                fixed = i;
        }
        if (!first)
            return std::nullopt;

        const std::optional<Coordinate3d> from = GetFamilyFrame(partType, own);
        const std::optional<Coordinate3d> to = GetFamilyFrame(partType, joints);
        if (!from || !to)
        {
            const FittingJoint& end = *own[fixed.value_or(*first)];
            FittingJoint target = *joints[fixed.value_or(*first)];
            // Beside a transition that is still to come aside, an elbow's corner stays where it is along the axis that holds, whatever size it gets.
            const auto isLoose = [](const auto& joint) { return joint && joint->IsLoose; };
            // Only the part aside is followed: for a way of (5, 2, 0) and an axis along X the
            // elbow goes by (0, 2, 0).
            if (!fixed && FittingPartTypeUtils::IsElbowFitting(partType) && std::ranges::any_of(joints, isLoose))
                target.Point = end.Point + GetSquarePart(target.Point - end.Point, target.Away);
            return GetShortestMotion(end, target);
        }
        // Into the fitting's own frame, and from there out to that of the joints.
        Matrix4d motion = from->GetLocalMatrix() * to->GetWorldMatrix();
        // The frames match origins, not ends. A straight fitting 10 long between joints 12 apart
        // ends 1 short on both sides; the shift closes the gap at the fixed joint and leaves 2 at
        // the other.
        if (fixed)
            motion *= Matrix4d::MakeTranslate(joints[*fixed]->Point - Vector3dUtils::TransformPoint(own[*fixed]->Point, motion));
        return motion;
    }
} // namespace tavo
