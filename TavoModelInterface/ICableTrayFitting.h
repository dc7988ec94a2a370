// Fittings of cable trays, and their types.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    class ICableTrayFittingType : public IMepFittingType
    {
    public:
        ZUND_OBJECT(tavo::ICableTrayFittingType, IMepFittingType)
        static ICableTrayFittingType* Create(zund::IInstanceType* type);
    };

    class ICableTrayFitting : public IMepFitting
    {
    public:
        ZUND_OBJECT(tavo::ICableTrayFitting, IMepFitting)
        static const zund::UniIdentity& GetImplementationUid();
        static ICableTrayFitting* Create(const CableTrayFittingInput& input);
        static ICableTrayFitting* CreateViewCableTrayFitting(const CableTrayFittingInput& input, const zund::ElementId& modelViewId); // shows in that view only
        virtual tavo::CableTrayUsage GetCableTrayUsage() const = 0;
        virtual bool SetCableTrayUsage(tavo::CableTrayUsage usage) = 0;
    };
} // namespace tavo
