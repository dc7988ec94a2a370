// The insulation around one duct: it lies where the duct lies.
#pragma once

#include "TavoModelInterface/IInsulationType.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class IDuctInsulation : public IInsulationLiningBase
    {
    public:
        ZUND_OBJECT(tavo::IDuctInsulation, IInsulationLiningBase)
        static const zund::UniIdentity& GetImplementationUid();
        static IDuctInsulation* Create(const DuctInsulationInput& input);
    };

    class IDuctInsulationType : public IInsulationType
    {
    public:
        ZUND_OBJECT(tavo::IDuctInsulationType, IInsulationType)
        static IDuctInsulationType* Create(const DuctInsulationTypeInput& input);
    };
} // namespace tavo
