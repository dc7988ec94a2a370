// The sizes in which a document's conduits come, by the name of the standard that lists them.
#pragma once

#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/MepSizes.h"

namespace tavo
{
    class IConduitSizeSettings : public IMepGenericElement
    {
    public:
        using Standards = std::unordered_map<std::wstring, std::vector<ConduitSizeInput>>;
        using Sizes = std::vector<const IConduitSize*>; // ascending; valid until the standard changes

        ZUND_OBJECT(tavo::IConduitSizeSettings, IMepGenericElement)
        static IConduitSizeSettings* GetConduitSizeSettings(const zund::IDocument* document)
        {
            return TavoIModelFactory::GetOrNone().GetConduitSizeSettings(document);
        }

        virtual bool AddOneConduitStandard(const Standards::value_type& standard) = 0;
        virtual bool AddConduitSize(const std::wstring& standard, zund::OwnerPtr<IConduitSize>&& size) = 0; // takes it only when it is new
        virtual bool DeleteConduitSize(const std::wstring& standard, double nominalDiameter) = 0;
        virtual bool CreateConduitStandardTypeFromExisingStandardType(const std::wstring& newStandard, const std::wstring& existingStandard) = 0;
        virtual bool DeleteConduitStandardType(const std::wstring& standard) = 0;
        virtual std::unordered_map<std::wstring, Sizes> GetAllStandardTypeConduitSizes() const = 0;
        virtual Sizes GetConduitSizes(const std::wstring& standard) const = 0;
        virtual bool ExistConduitStandardType(const std::wstring& standard) const = 0;
        virtual bool IsContains(const std::wstring& standard, double nominalDiameter) const = 0;
        virtual int32_t GetConduitSizeCount(const std::wstring& standard) const = 0;
    };
} // namespace tavo
