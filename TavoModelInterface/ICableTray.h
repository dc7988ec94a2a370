#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class ICableTray : public IMepCurve
    {
    public:
        ZUND_OBJECT(tavo::ICableTray, IMepCurve)
        static const zund::UniIdentity& GetImplementationUid();
        static ICableTray* Create(const CableTrayInput& input);
        CableTrayShape GetCableTrayShape() const; // that of its type

        virtual double GetRungSpace() const = 0; // from one rung of a ladder to the next
        virtual bool SetRungSpace(double space) = 0;
        virtual zund::Vector3d GetCurveNormal() const = 0; // what the open side looks to
        virtual bool SetCurveNormal(const zund::Vector3d& normal) = 0;
        virtual bool GetHasFireProofCoating() const = 0;
        virtual bool SetHasFireProofCoating(bool hasCoating) = 0;
        virtual tavo::CableTrayUsage GetCableTrayUsage() const = 0;
        virtual bool SetCableTrayUsage(tavo::CableTrayUsage usage) = 0;
        virtual RegenDataId GetMepSystemChangeRdId() const = 0;
        virtual void MarkMepSystemChangeRdId() = 0;
    };
} // namespace tavo
