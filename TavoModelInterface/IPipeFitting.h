// Fittings of pipes, and their types.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    // Adds to the general fitting type a cross method and a K coefficient, which is there both as
    // a single number and as a table given as text.
    class IPipeFittingType : public IMepFittingType
    {
    public:
        ZUND_OBJECT(tavo::IPipeFittingType, IMepFittingType)
        static IPipeFittingType* Create(zund::IInstanceType* type);
        virtual int GetCrossMethod() const = 0;
        virtual bool SetCrossMethod(int method) = 0;
        // Not const, so it can't be called through a pointer to a constant type, unlike
        // GetKCoefficient.
        virtual std::wstring GetKCoefficientTable() = 0;
        virtual double GetKCoefficient() const = 0;
        virtual bool SetKCoefficient(double value) = 0;
    };

    class IPipeFitting : public IMepFitting
    {
    public:
        ZUND_OBJECT(tavo::IPipeFitting, IMepFitting)
        static const zund::UniIdentity& GetImplementationUid();
        static IPipeFitting* Create(const PipeFittingInput& input);
        // Takes the same input as Create, plus the view's id.
        static IPipeFitting* CreateViewPipeFitting(const PipeFittingInput& input, const zund::ElementId& modelViewId);
    };
} // namespace tavo
