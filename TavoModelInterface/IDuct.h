#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class IDuct : public IMepCurve
    {
    public:
        ZUND_OBJECT(tavo::IDuct, IMepCurve)
        static const zund::UniIdentity& GetImplementationUid();
        static IDuct* Create(const DuctInput& input);
        virtual zund::Vector3d GetCurveNormal() const = 0; // what the upper side of the section looks to
        virtual bool SetCurveNormal(const zund::Vector3d& normal) = 0;
        virtual double GetSlope() const = 0; // in percent, positive when the end lies higher than the start
        virtual bool SetSlope(double slope) = 0;
        virtual RegenDataId GetSlopeRdId() const = 0;
        virtual void MarkSlopeRdId() = 0;
        virtual zund::ElementId GetDuctInsulationId() const = 0;
        virtual bool SetDuctInsulationId(const zund::ElementId& id) = 0;
        virtual RegenDataId GetMepSystemChangeRdId() const = 0;
        virtual void MarkMepSystemChangeRdId() = 0;
    };
} // namespace tavo
