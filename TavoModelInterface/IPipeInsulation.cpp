/*
 * Holds the implementation id of pipe insulation and forwards the creation of insulation and of
 * its types to the model factory.
 */
#include "TavoModelInterface/IPipeInsulation.h"

#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    const zund::UniIdentity& IPipeInsulation::GetImplementationUid()
    {
        static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::IPipeInsulation")};
        return uid;
    }

    IPipeInsulation* IPipeInsulation::Create(const PipeInsulationInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreatePipeInsulation(input);
    }

    // The type is made from an input of its own, not from an existing instance type as with
    // fittings.
    IPipeInsulationType* IPipeInsulationType::Create(const PipeInsulationTypeInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreatePipeInsulationType(input);
    }
} // namespace tavo
