// The insulation around one pipe: it lies where the pipe lies.
#pragma once

#include "TavoModelInterface/IInsulationType.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class IPipeInsulation : public IInsulationLiningBase
    {
    public:
        ZUND_OBJECT(tavo::IPipeInsulation, IInsulationLiningBase)
        static const zund::UniIdentity& GetImplementationUid();
        static IPipeInsulation* Create(const PipeInsulationInput& input);
    };

    class IPipeInsulationType : public IInsulationType
    {
    public:
        ZUND_OBJECT(tavo::IPipeInsulationType, IInsulationType)
        static IPipeInsulationType* Create(const PipeInsulationTypeInput& input);
    };
} // namespace tavo
