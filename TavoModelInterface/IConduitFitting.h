// Fittings of conduits, and their types.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    class IConduitFittingType : public IMepFittingType
    {
    public:
        ZUND_OBJECT(tavo::IConduitFittingType, IMepFittingType)
        static IConduitFittingType* Create(zund::IInstanceType* type);
    };

    class IConduitFitting : public IMepFitting
    {
    public:
        ZUND_OBJECT(tavo::IConduitFitting, IMepFitting)
        static const zund::UniIdentity& GetImplementationUid();
        static IConduitFitting* Create(const ConduitFittingInput& input);
        static IConduitFitting* CreateViewConduitFitting(const ConduitFittingInput& input, const zund::ElementId& modelViewId); // shows in that view only
    };
} // namespace tavo
