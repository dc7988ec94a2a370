// Moving an element as the user does.
#pragma once

#include "ZundModel/IDocument.h"

namespace zund
{
    class MoveUtils
    {
    public:
        static bool MoveElement(IElement* element, const Vector3d& move, std::wstring* error); // false, with the reason, when it can't be moved
    };
} // namespace zund
