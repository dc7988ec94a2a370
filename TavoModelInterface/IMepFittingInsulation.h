// The insulation around one fitting: an element of its own, of the fitting's shape.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"

namespace tavo
{
    class IMepFittingInsulation : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::IMepFittingInsulation, IMepGenericElement)
        static const zund::UniIdentity& GetImplementationUid();
        static IMepFittingInsulation* Create(const MepFittingInsulationInput& input);
        virtual zund::ElementId GetMepFittingId() const = 0;
        virtual bool SetThickness(double thickness) = 0;
        virtual double GetThickness() const = 0;
        virtual void MarkThicknessRdId() = 0;
        virtual RegenDataId GetThicknessRdId() const = 0;
    };
} // namespace tavo
