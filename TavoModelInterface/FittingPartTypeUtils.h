// Which shape a fitting has, whatever runs through it.
#pragma once

#include "TavoModelInterface/Enumerations.h"

namespace tavo
{
    class IMepFitting;

    // Of a null fitting every answer is false.
    class FittingPartTypeUtils
    {
    public:
        static bool IsElbowFitting(FittingPartType type);
        static bool IsElbowFitting(const IMepFitting* fitting);
        static bool IsTeeFitting(FittingPartType type);
        static bool IsTeeFitting(const IMepFitting* fitting);
        static bool IsTapFitting(FittingPartType type);
        static bool IsTapFitting(const IMepFitting* fitting);
        static bool IsCrossFitting(FittingPartType type);
        static bool IsCrossFitting(const IMepFitting* fitting);
        static bool IsTeeOrCrossFitting(FittingPartType type); // those with a run and branches
        static bool IsTeeOrCrossFitting(const IMepFitting* fitting);
        static bool IsTransitionFitting(FittingPartType type); // unions are none
        static bool IsTransitionFitting(const IMepFitting* fitting);
        static bool IsUnionFitting(FittingPartType type);
        static bool IsUnionFitting(const IMepFitting* fitting);
        static bool IsCapFitting(FittingPartType type);
        static bool IsCapFitting(const IMepFitting* fitting);
        static bool IsTransitionOrCapFitting(FittingPartType type);
        static bool IsTransitionOrCapFitting(const IMepFitting* fitting);
    };
} // namespace tavo
