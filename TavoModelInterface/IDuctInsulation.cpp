#include "TavoModelInterface/IDuctInsulation.h"

#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    const zund::UniIdentity& IDuctInsulation::GetImplementationUid()
    {
        static constexpr zund::UniIdentity uid{zund::GuidUtils::FromName("tavo::IDuctInsulation")};
        return uid;
    }

    IDuctInsulation* IDuctInsulation::Create(const DuctInsulationInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateDuctInsulation(input);
    }

    IDuctInsulationType* IDuctInsulationType::Create(const DuctInsulationTypeInput& input)
    {
        return TavoIModelFactory::GetOrNone().CreateDuctInsulationType(input);
    }
} // namespace tavo
