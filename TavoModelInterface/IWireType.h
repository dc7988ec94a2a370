#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class IWireType : public IMepCurveType
    {
    public:
        ZUND_OBJECT(tavo::IWireType, IMepCurveType)
        static IWireType* Create(const WireTypeInput& input) { return TavoIModelFactory::GetOrNone().CreateWireType(input); }

        virtual const std::vector<std::wstring>& GetWireSpecs() const = 0;
        virtual bool SetWireSpecs(const std::vector<std::wstring>& specs) = 0;
        virtual void SortWireSpecs() = 0; // by the numbers with which they begin; those without one come last, in their old order
        virtual double GetNeutralMultiplier() const = 0;
        virtual bool SetNeutralMultiplier(double value) = 0;
        virtual const std::wstring& GetStandardName() const = 0; // of the document's wire sizes
        virtual bool SetStandardName(const std::wstring& name) = 0;
        virtual tavo::LightningProtectionGroundingType GetLightningProtectionGroundingType() const = 0;
        virtual bool SetLightningProtectionGroundingType(tavo::LightningProtectionGroundingType type) = 0;
    };
} // namespace tavo
