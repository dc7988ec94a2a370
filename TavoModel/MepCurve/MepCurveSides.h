// Which side of a rectangular section stays in place when it gets another width or height, as the curve's alignments say: its axis
// moves, and what it is joined to follows.
#pragma once

#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class MepCurveSides
    {
    public:
        // What the upper side looks to: the normal made square to the curve, or for one that lies along it Z, and for risers the last argument.
        static zund::Vector3d GetSquareNormal(const IMepCurve& curve, const zund::Vector3d& normal, const zund::Vector3d& ofRisers);
        // How far the axis goes when the section grows by so much.
        static zund::Vector3d GetMoveForWidth(const IMepCurve& curve, double growth);
        static zund::Vector3d GetMoveForHeight(const IMepCurve& curve, double growth);
        // False, and nothing changed, where the neighbours can't follow.
        static bool MoveAxis(IMepCurve& curve, const zund::Vector3d& move);
    };
} // namespace tavo
