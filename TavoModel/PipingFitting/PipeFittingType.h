// The data on the type of a pipe fitting.
#pragma once

#include "TavoModel/PipingFitting/MepFittingTypeObject.h"
#include "TavoModelInterface/IPipeFitting.h"

namespace tavo
{
    // The part type is a stored field, while the cross method and the K coefficient live in the
    // parameters of the owner element, so they cannot be read or set without one.
    class PipeFittingType final : public MepFittingTypeObject<PipeFittingType, IPipeFittingType>
    {
        friend MepFittingTypeObject;
        ZUND_PERSISTED(tavo::PipeFittingType, zund::NdbObjectSchematic, "4CF64530 - CAE1 - 4A2F - 8578 - CED9F90F016F", IPipeFittingType)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(FittingPartType, Type, FittingPartType::NotSet)

    public:
        // Parameters of the type's family.
        int GetCrossMethod() const override;
        // False when the element has no such parameter or does not take the value.
        bool SetCrossMethod(int method) override;
        std::wstring GetKCoefficientTable() override { return {}; }
        // 0 when the parameter is missing.
        double GetKCoefficient() const override;
        bool SetKCoefficient(double value) override;
    };
} // namespace tavo
