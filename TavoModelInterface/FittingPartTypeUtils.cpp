/*
 * Answers which shape a fitting has by comparing its part type with a fixed list for each shape. A
 * macro writes two methods for each list, one for the type and one for a fitting, and the second
 * hands the type of its fitting to the first. Plain fittings and those of channel and ladder trays
 * stand side by side in a list, so callers needn't tell them apart.
 */
#include "TavoModelInterface/FittingPartTypeUtils.h"

#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    namespace
    {
        // Compares with each listed type in turn and stops at the first match. The list is a
        // template argument, so it is fixed when compiling.
        template <FittingPartType... Types>
        bool IsOneOf(FittingPartType type)
        {
            return ((type == Types) || ...);
        }
    } // namespace

    using enum FittingPartType;

// The first argument only makes the method names, the others are the enumerators that count; that
// is why a name such as Elbow comes twice below. The bare enumerators rely on the using enum
// above.
#define TAVO_FITTING_SHAPE(Shape, ...)                                                                                                                         \
    bool FittingPartTypeUtils::Is##Shape##Fitting(FittingPartType type)                                                                                        \
    {                                                                                                                                                          \
        return IsOneOf<__VA_ARGS__>(type);                                                                                                                     \
    }                                                                                                                                                          \
    bool FittingPartTypeUtils::Is##Shape##Fitting(const IMepFitting* fitting)                                                                                  \
    {                                                                                                                                                          \
        return fitting && Is##Shape##Fitting(fitting->GetFittingPartType());                                                                                   \
    }
    // A part type left out of these lists answers false to every shape, as Trap does. Wye counts
    // as a tee, while a tap has its own shape and is no tee. TransitionOrCap repeats the
    // transitions, so a new transition type must be added to both lists.
    TAVO_FITTING_SHAPE(Elbow, Elbow, ChannelHorizontalElbow, ChannelVerticalInsideElbow, ChannelVerticalOutsideElbow, LadderHorizontalElbow,
                       LadderVerticalInsideElbow, LadderVerticalOutsideElbow)
    TAVO_FITTING_SHAPE(Tee, Tee, Wye, ChannelTee, ChannelVerticalDownTee, ChannelVerticalUpTee, LadderTee, LadderVerticalDownTee, LadderVerticalUpTee)
    TAVO_FITTING_SHAPE(Tap, Tap)
    TAVO_FITTING_SHAPE(Cross, Cross, ChannelCross, LadderCross)
    TAVO_FITTING_SHAPE(Transition, Transition, ChannelTransition, LadderTransition)
    TAVO_FITTING_SHAPE(Union, Union, ChannelUnion, LadderUnion)
    TAVO_FITTING_SHAPE(Cap, Cap)
    TAVO_FITTING_SHAPE(TransitionOrCap, Transition, ChannelTransition, LadderTransition, Cap)
#undef TAVO_FITTING_SHAPE

    bool FittingPartTypeUtils::IsTeeOrCrossFitting(FittingPartType type)
    {
        return IsTeeFitting(type) || IsCrossFitting(type);
    }

    bool FittingPartTypeUtils::IsTeeOrCrossFitting(const IMepFitting* fitting)
    {
        // Needs no null check of its own, as both calls answer false for null.
        return IsTeeFitting(fitting) || IsCrossFitting(fitting);
    }
} // namespace tavo
