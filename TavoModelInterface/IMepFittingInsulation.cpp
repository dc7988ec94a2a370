/*
 * Gives the insulation interface its identity, derived from a fixed name at compile time and so
 * the same in each run, and passes creation to the model factory.
 */
#include "TavoModelInterface/IMepFittingInsulation.h"

#include "TavoModelInterface/TavoIModelFactory.h"

using namespace zund;

namespace tavo
{
    const UniIdentity& IMepFittingInsulation::GetImplementationUid()
    {
        static constexpr UniIdentity uid{GuidUtils::FromName("tavo::IMepFittingInsulation")};
        return uid;
    }

    IMepFittingInsulation* IMepFittingInsulation::Create(const MepFittingInsulationInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateMepFittingInsulation(input);
    }
} // namespace tavo
