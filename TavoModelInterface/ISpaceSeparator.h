// Lines that divide rooms where no wall does, each for one separation scheme.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"

namespace tavo
{
    class ISpaceSeparator : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::ISpaceSeparator, IMepGenericElement)
        static const zund::UniIdentity& GetImplementationUid();
        static ISpaceSeparator* Create(SpaceSeparatorInput* input); // takes the curve out of the input

        virtual zund::ElementId GetOwnerElementId() const = 0;
        virtual void SetSpaceSeparatorScheme(std::wstring name) = 0;
        virtual std::wstring GetSpaceSeparatorScheme() const = 0;
        virtual const zund::ICurve3d* GetSpaceSeparatorCurve() const = 0; // in the coordinates of its level
    };
} // namespace tavo
