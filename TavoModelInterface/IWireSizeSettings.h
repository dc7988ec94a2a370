// The cross-sections in which a document's wires come, by the name of the standard that lists them.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/MepSizes.h"

namespace tavo
{
    class IWireSizeSettings : public IMepGenericElement
    {
    public:
        using Standards = std::unordered_map<std::wstring, std::vector<WireSizeInput>>;
        using Sizes = std::vector<const IWireSize*>; // ascending; valid until the standard changes

        ZUND_OBJECT(tavo::IWireSizeSettings, IMepGenericElement)
        static IWireSizeSettings* GetWireSizeSettings(const zund::IDocument* document) { return TavoIModelFactory::GetOrNone().GetWireSizeSettings(document); }

        virtual bool AddOneWireStandard(const Standards::value_type& standard) = 0;
        virtual bool AddWireSize(const std::wstring& standard, zund::OwnerPtr<IWireSize>&& size) = 0; // takes it only when it is new
        virtual bool DeleteWireSize(const std::wstring& standard, double area) = 0;
        virtual bool CreateWireStandardTypeFromExisingStandardType(const std::wstring& newStandard, const std::wstring& existingStandard) = 0;
        virtual bool DeleteWireStandardType(const std::wstring& standard) = 0;
        virtual std::unordered_map<std::wstring, Sizes> GetAllStandardTypeWireSizes() const = 0;
        virtual Sizes GetWireSizes(const std::wstring& standard) const = 0;
        virtual bool ExistWireStandardType(const std::wstring& standard) const = 0;
        virtual bool IsContains(const std::wstring& standard, double area) const = 0;
        virtual int32_t GetWireSizeCount(const std::wstring& standard) const = 0;
    };
} // namespace tavo
