// Wires between electrical devices. Their ends follow what they are connected to by themselves.
#pragma once

#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class IWire : public IMepCurve
    {
    public:
        ZUND_OBJECT(tavo::IWire, IMepCurve)
        virtual bool HasTargetModelView() const = 0; // whether it is drawn for one view
    };
} // namespace tavo
