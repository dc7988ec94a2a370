// The cross-sections of wires, in lists by standard.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/Rules/SizeStandards.h"
#include "TavoModelInterface/IWireSizeSettings.h"

namespace tavo
{
    // One cross-section as a persisted object, which the rest of the program handles through
    // IWireSize. The area is its only field of its own, so a copy made by Clone carries everything
    // that distinguishes one size from another.
    class WireSize final : public zund::NdbObjectSchematic, public IWireSize
    {
        ZUND_PERSISTED(tavo::WireSize, zund::NdbObjectSchematic, "73B38693 - 7809 - 48B0 - 80F5 - DEF6A9EBB779", IWireSize)
        ZUND_PROPERTY(double, CrossSectionalArea, 0.0)

    public:
        WireSize() = default;
        explicit WireSize(const WireSizeInput& input) : m_CrossSectionalArea(input.CrossSectionalArea) {}

        zund::OwnerPtr<IWireSize> Clone() const override { return std::make_unique<WireSize>(*this); }
        double GetCrossSectionalArea() const override { return m_CrossSectionalArea; }
        bool SetCrossSectionalArea(double value) override { return zund::AssignField(this, m_CrossSectionalArea, value); }
    };

    // The sizes of one standard, owned by a set that WireSizeLessCompare keeps in order; two sizes
    // that compare as equal can't both be in it. The aliases and GetSizes have general names
    // because the class is handed to SizeSettingsObject as a template argument.
    class WireSizeList final : public zund::NdbObjectSchematic
    {
        using SizeSet = zund::NdbSet<zund::OwnerPtr<IWireSize>, WireSizeLessCompare>;
        ZUND_PERSISTED(tavo::WireSizeList, zund::NdbObjectSchematic, "0654364B - DF5D - 4F2D - 85BC - 53F5C428E72A")
        ZUND_PROPERTY_AS(L"zund::NdbSet<zund::OwnerPtr<IWireSize>,WireSizeLessCompare>", SizeSet, WireSizeSet)

    public:
        using Size = IWireSize;
        using SizeInput = WireSizeInput;
        SizeSet& GetSizes() { return m_WireSizeSet; }
        const SizeSet& GetSizes() const { return m_WireSizeSet; }
    };

    // Maps the name of each standard to the list that it owns. The work on standards and sizes is
    // done by the base SizeSettingsObject; the overrides only give its general operations the wire
    // names of IWireSizeSettings.
    class WireSizeSettings final : public SizeSettingsObject<WireSizeSettings, IWireSizeSettings, WireSizeList>
    {
        ZUND_PERSISTED(tavo::WireSizeSettings, zund::NdbObjectSchematic, "615DBEB1 - 7919 - 497B - AADF - 70DB91E3378A", IWireSizeSettings)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbUnorderedMap<std::wstring,zund::OwnerPtr<WireSizeList>,std::hash<std::wstring>>", ListsByStandard, TypeWireSizesMap)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        // The result may be null, which CreateDefaults reports as a failure.
        static IWireSizeSettings* CreateWireSizeSettings(const WireSizeSettingsInput& input) { return Create(input.Document, input.Standards); }
        // Looks the settings up as the one object of this class in the document.
        static IWireSizeSettings* GetWireSizeSettings(const zund::IDocument* document) { return GetUniqueObject<WireSizeSettings>(document); }
        static void CreateDefaults(zund::IDocument* document); // in a new document
        // The stored lists themselves, by reference, whereas GetAllStandardTypeWireSizes builds a
        // map of its own and returns it by value.
        const ListsByStandard& GetStandards() const { return m_TypeWireSizesMap; }

        bool AddOneWireStandard(const Standards::value_type& standard) override { return AddStandard(standard); }
        // Ownership of the size passes into this call, so the caller can't go on using its
        // pointer.
        bool AddWireSize(const std::wstring& standard, zund::OwnerPtr<IWireSize>&& size) override { return AddSize(standard, std::move(size)); }
        // A size has no id or name here: its area is what identifies it within the standard.
        bool DeleteWireSize(const std::wstring& standard, double area) override { return DeleteSize(standard, area); }
        bool CreateWireStandardTypeFromExisingStandardType(const std::wstring& newStandard, const std::wstring& existingStandard) override
        {
            // The new name goes first and the source second. Both are strings, so the compiler
            // would not notice if they were swapped.
            return CopyStandard(newStandard, existingStandard);
        }
        bool DeleteWireStandardType(const std::wstring& standard) override { return DeleteStandard(standard); }
        std::unordered_map<std::wstring, Sizes> GetAllStandardTypeWireSizes() const override { return GetAllSizes(); }
        Sizes GetWireSizes(const std::wstring& standard) const override { return GetSizes(standard); }
        bool ExistWireStandardType(const std::wstring& standard) const override { return HasStandard(standard); }
        bool IsContains(const std::wstring& standard, double area) const override { return HasSize(standard, area); }
        int32_t GetWireSizeCount(const std::wstring& standard) const override { return CountSizes(standard); }
    };
} // namespace tavo
