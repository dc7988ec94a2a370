/*
 * Declares the pipe as a curve that adds insulation, referred to by element id, and a slope. Slope
 * and system changes each have their own regeneration id, with a call to mark it.
 */
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class IPipe : public IMepCurve
    {
    public:
        ZUND_OBJECT(tavo::IPipe, IMepCurve)
        static const zund::UniIdentity& GetImplementationUid();
        static IPipe* Create(const PipeInput& input);
        virtual zund::ElementId GetPipeInsulationId() const = 0;
        virtual bool SetPipeInsulationId(const zund::ElementId& id) = 0;
        // A rise of 1 over a run of 50 is a slope of 2; falling, it is -2.
        virtual double GetSlope() const = 0; // in percent, positive when the end lies higher than the start
        virtual bool SetSlope(double slope) = 0;
        virtual RegenDataId GetSlopeRdId() const = 0;
        virtual void MarkSlopeRdId() = 0;
        virtual RegenDataId GetMepSystemChangeRdId() const = 0;
        virtual void MarkMepSystemChangeRdId() = 0;
    };
} // namespace tavo
