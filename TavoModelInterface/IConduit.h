#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class IConduit : public IMepCurve
    {
    public:
        ZUND_OBJECT(tavo::IConduit, IMepCurve)
        static const zund::UniIdentity& GetImplementationUid();
        static IConduit* Create(const ConduitInput& input);
        virtual tavo::LayingMode GetLayingMode() const = 0;
        virtual bool SetLayingMode(tavo::LayingMode mode) = 0;
        virtual RegenDataId GetMepSystemChangeRdId() const = 0;
        virtual void MarkMepSystemChangeRdId() = 0;
    };
} // namespace tavo
