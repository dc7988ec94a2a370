// The sizes that a document offers for cable trays of each shape.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/MepSizes.h"

namespace tavo
{
    class ICableTraySizeSettings : public IMepGenericElement
    {
    public:
        using MepSizeSet = zund::NdbSet<zund::OwnerPtr<IMepSize>, MepSizeLessCompare>;

        ZUND_OBJECT(tavo::ICableTraySizeSettings, IMepGenericElement)
        static ICableTraySizeSettings* GetCableTraySizeSettings(const zund::IDocument* document)
        {
            return TavoIModelFactory::GetOrNone().GetCableTraySizeSettings(document);
        }

        virtual bool AddCableTraySize(const CableTrayShape& shape, zund::OwnerPtr<IMepSize> size) = 0; // false when it is there already
        virtual bool DeleteCableTraySize(const CableTrayShape& shape, double size) = 0;
        virtual bool DeleteAllCableTraySizes(const CableTrayShape& shape) = 0;
        virtual bool IsContainsInCableTraySizes(const CableTrayShape& shape, double size) const = 0;
        virtual const MepSizeSet& GetCableTraySizeSet(const CableTrayShape& shape) const = 0;
        virtual int32_t GetCableTraySizeCount(const CableTrayShape& shape) const = 0;
    };
} // namespace tavo
