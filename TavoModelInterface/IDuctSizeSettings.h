// The sizes that a document offers for ducts: diameters of round ones, and the sides of rectangular ones.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/MepSizes.h"

namespace tavo
{
    class IDuctSizeSettings : public IMepGenericElement
    {
    public:
        using MepSizeSet = zund::NdbSet<zund::OwnerPtr<IMepSize>, MepSizeLessCompare>;

        ZUND_OBJECT(tavo::IDuctSizeSettings, IMepGenericElement)
        static IDuctSizeSettings* GetDuctSizeSettings(const zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetDuctSizeSettings(document); }

        virtual bool AddRoundDuctSize(zund::OwnerPtr<IMepSize> size) = 0; // false when it is there already
        virtual bool AddRectangleDuctSize(zund::OwnerPtr<IMepSize> size) = 0;
        virtual bool DeleteRoundDuctSize(double size) = 0;
        virtual bool DeleteRectangleDuctSize(double size) = 0;
        virtual bool DeleteAllRoundDuctSizes() = 0;
        virtual bool DeleteAllRectangleDuctSizes() = 0;
        virtual bool IsContainsInRoundDuctSizes(double size) const = 0;
        virtual bool IsContainsInRectangleDuctSizes(double size) const = 0;
        virtual const MepSizeSet& GetRoundDuctSizeSet() const = 0;
        virtual const MepSizeSet& GetRectangleDuctSizeSet() const = 0;
        virtual int32_t GetRoundDuctSizeCount() const = 0;
        virtual int32_t GetRectangleDuctSizeCount() const = 0;
    };
} // namespace tavo
