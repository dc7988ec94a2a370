// Fittings of ducts, and their types.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    class IDuctFittingType : public IMepFittingType
    {
    public:
        ZUND_OBJECT(tavo::IDuctFittingType, IMepFittingType)
        static IDuctFittingType* Create(zund::IInstanceType* type);
    };

    class IDuctFitting : public IMepFitting
    {
    public:
        ZUND_OBJECT(tavo::IDuctFitting, IMepFitting)
        static const zund::UniIdentity& GetImplementationUid();
        static IDuctFitting* Create(const DuctFittingInput& input);
        static IDuctFitting* CreateViewDuctFitting(const DuctFittingInput& input, const zund::ElementId& modelViewId); // shows in that view only
    };
} // namespace tavo
