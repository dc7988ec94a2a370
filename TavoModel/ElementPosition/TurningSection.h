// The section of a curve, which turns with it.
#pragma once

#include "ZundMath/Matrix.h"

namespace tavo
{
    class TurningSection
    {
    public:
        virtual ~TurningSection() = default;
        virtual void TurnSection(const zund::Matrix4d&) {} // where it has an upper side
    };
} // namespace tavo
