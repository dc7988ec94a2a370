// Where the joints of a fitting meet, and how it has to be moved there. Nothing is read from elements, and nothing changed.
#pragma once

#include "TavoModelInterface/Neighbours/FittingJoint.h"

namespace tavo
{
    class FittingGeometry
    {
    public:
        static constexpr double LeastTurn = 1e-10; // radians; what is left after a greater one would add up with every regeneration

        // Brings a fitting whose own connectors are given to its joints; nothing where it has none.
        static std::optional<zund::Matrix4d> GetMotion(FittingPartType partType, const FittingJoints& own, const FittingJoints& joints);
        static zund::Matrix4d GetShortestMotion(const FittingJoint& from, const FittingJoint& to); // with the smallest turn

        // The frame in which families are drawn: elbows with connector 0 at -X and 1 towards +Y, tees with the run along X and
        // the branch at -Y, crosses likewise, straight fittings from -X to +X, taps and caps from the origin along X.
        static std::optional<zund::Coordinate3d> GetFamilyFrame(FittingPartType partType, const FittingJoints& joints);
        // The axis of a tee's or cross's run, from connector 0 to 1. The end of a curve places it rather than one that can go aside; which way
        // it leads, connector 1 always says: with a transition that comes or goes it mustn't turn.
        static std::optional<FittingJoint> GetRun(const FittingJoints& joints);

        static std::optional<zund::Vector3d> GetNearestPoint(const FittingJoint& first, const FittingJoint& second); // on the axis of the first
        static std::optional<zund::Vector3d> GetMeetingPoint(const FittingJoint& first, const FittingJoint& second); // of both axes
        static const zund::Vector3d& GetSharedUp(const FittingJoint& first, const FittingJoint& second);             // of a straight fitting
        static zund::Vector3d GetSquarePart(const zund::Vector3d& direction, const zund::Vector3d& axis);            // of the direction to the axis
    };
} // namespace tavo
