// Moving elements that have no say in it: walls, columns, rooms.
#pragma once

#include "ZundMath/Vector.h"

namespace zund
{
    class IElement;

    bool MovePositionAndGraphics(IElement& element, const Vector3d& move); // false when it has neither
} // namespace zund
