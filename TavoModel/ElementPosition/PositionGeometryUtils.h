// What the position geometries share. They store their points and frames in the coordinates of the element's plane, and are
// asked, dragged and moved in those of the world.
#pragma once

#include <optional>
#include <vector>

#include "ZundGeometry/Curves.h"
#include "ZundModel/IElement.h"

namespace tavo::PositionGeometryUtils
{
    zund::IElementPosition* GetElementPosition(const zund::IElement* owner); // warns without an owner

    // The grips of a curve: start and end, of an arc the middle too. Their common X axis is the curve's horizontal direction.
    // Empty for curves that are neither line nor arc.
    std::vector<zund::Coordinate3d> GetGripFrames(const zund::ICurve3d& curve);
    std::vector<zund::Coordinate3d> ToWorld(std::vector<zund::Coordinate3d> frames, const zund::IElement* owner); // warns without a position
    zund::Vector3d GetOrigin(const std::vector<zund::Coordinate3d>& frames, int index);                           // warns of an index without a frame

    // The frame of a line or an arc whose grips these are in the world: X from start to end, Z upwards.
    zund::Matrix4d GetMatrixAlongCurve(const std::vector<zund::Coordinate3d>& grips, const wchar_t* arcRefusal);

    // A move is announced before it happens, other transforms aren't. False when it leads nowhere, or there is no document to announce it in.
    bool AnnounceIfMove(zund::IElement& owner, const zund::Matrix4d& matrix);
    // Likewise; answers the transform in the coordinates of the owner's plane, if it can be made.
    std::optional<zund::Matrix4d> AnnounceTransform(zund::IElement* owner, const zund::Matrix4d& matrix);
    zund::Matrix4d ToLocal(const zund::Matrix4d& matrix, const zund::Coordinate3d& frame); // the same transform, in the frame's coordinates
    // The frame stays right-handed when it is mirrored, and its Z axis goes along.
    zund::Coordinate3d TransformFrame(const zund::Coordinate3d& frame, const zund::Matrix4d& matrix);
} // namespace tavo::PositionGeometryUtils
