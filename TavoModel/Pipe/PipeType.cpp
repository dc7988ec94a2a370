/*
 * Leaves the creation of a pipe type to the shared CreateType, adding the pipe curve category.
 */
#include "TavoModel/Pipe/PipeType.h"

#include "TavoModelInterface/TavoCategoryUniIdentities.h"

ZUND_REGISTER_CLASS(tavo::PipeType)

namespace tavo
{
    IPipeType* PipeType::Create(const PipeTypeInput& input)
    {
        return CreateType(input.Document, input.Name, TavoCategoryUniIdentities::BICU_PIPE_CURVE, input.RoutingPreferenceInput);
    }
} // namespace tavo
