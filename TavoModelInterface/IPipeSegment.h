// A pipe material or product standard: its roughness, and the sizes in which such pipe is made.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/MepSizes.h"

namespace tavo
{
    class IPipeSegment : public IMepGenericElement
    {
    public:
        using MepSizeSet = zund::NdbSet<zund::OwnerPtr<IMepSize>, MepSizeLessCompare>;

        ZUND_OBJECT(tavo::IPipeSegment, IMepGenericElement)
        static IPipeSegment* Create(const PipeSegmentInput& input) { return TavoIModelFactory::GetOrNone().CreatePipeSegment(input); }

        virtual std::wstring GetSegmentName() const = 0;
        virtual void SetSegmentName(const std::wstring& name) = 0; // the element keeps the name that it was created with
        virtual std::wstring GetDescription() const = 0;
        virtual void SetDescription(const std::wstring& description) = 0;
        virtual double GetRoughness() const = 0;
        virtual bool SetRoughness(double roughness) = 0;
        virtual bool AddMepSize(zund::OwnerPtr<IMepSize> size) = 0; // false when there is one of that nominal diameter
        virtual bool DeleteMepSize(double nominalDiameter) = 0;
        virtual const MepSizeSet& GetMepSizes() const = 0;
    };
} // namespace tavo
