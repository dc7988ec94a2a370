// The sizes of conduits, in lists by standard.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/Rules/SizeStandards.h"
#include "TavoModelInterface/IConduitSizeSettings.h"

namespace tavo
{
    // One row of a size list: a nominal diameter with the inner and outer diameters and the bend
    // radius that go with it.
    class ConduitSize final : public zund::NdbObjectSchematic, public IConduitSize
    {
        ZUND_PERSISTED(tavo::ConduitSize, zund::NdbObjectSchematic, "fb3b1635 - e539 - 49db - b622 - 371c3be2f67e", IConduitSize)
        ZUND_PROPERTY(double, NominalDiameter, 0.0)
        ZUND_PROPERTY(double, InnerDiameter, 0.0)
        ZUND_PROPERTY(double, OuterDiameter, 0.0)
        ZUND_PROPERTY(double, BendRadius, 0.0)

    public:
        // All four values start at 0.
        ConduitSize() = default;
        // Takes the values as they are, with no check of sign or order.
        explicit ConduitSize(const ConduitSizeInput& input)
            : m_NominalDiameter(input.NominalDiameter), m_InnerDiameter(input.InnerDiameter), m_OuterDiameter(input.OuterDiameter),
              m_BendRadius(input.BendRadius)
        {
        }

        // The copy is a separate object that belongs to the caller, so changing it leaves the list
        // untouched.
        zund::OwnerPtr<IConduitSize> Clone() const override { return std::make_unique<ConduitSize>(*this); }
        double GetNominalDiameter() const override { return m_NominalDiameter; }
        // A list is ordered by ConduitSizeLessCompare, so a value that this comparison reads must
        // not change while the size sits in a list; take the size out and add a new one.
        bool SetNominalDiameter(double value) override { return zund::AssignField(this, m_NominalDiameter, value); }
        double GetInnerDiameter() const override { return m_InnerDiameter; }
        bool SetInnerDiameter(double value) override { return zund::AssignField(this, m_InnerDiameter, value); }
        double GetOuterDiameter() const override { return m_OuterDiameter; }
        bool SetOuterDiameter(double value) override { return zund::AssignField(this, m_OuterDiameter, value); }
        double GetBendRadius() const override { return m_BendRadius; }
        bool SetBendRadius(double value) override { return zund::AssignField(this, m_BendRadius, value); }
    };

    // The sizes of one standard, kept in an ordered set that owns them. The aliases and GetSizes
    // let the shared settings template work with conduit sizes without knowing the class.
    class ConduitSizeList final : public zund::NdbObjectSchematic
    {
        using SizeSet = zund::NdbSet<zund::OwnerPtr<IConduitSize>, ConduitSizeLessCompare>;
        // The set is stored under its spelled-out type name, so the SizeSet alias can be renamed
        // without touching that string.
        ZUND_PERSISTED(tavo::ConduitSizeList, zund::NdbObjectSchematic, "6e3db732 - 6c48 - 49c8 - a6ab - fb90f2f1329c")
        ZUND_PROPERTY_AS(L"zund::NdbSet<zund::OwnerPtr<IConduitSize>,ConduitSizeLessCompare>", SizeSet, ConduitSizeSet)

    public:
        using Size = IConduitSize;
        using SizeInput = ConduitSizeInput;
        // Gives write access to the set itself; the const overload below is for reading.
        SizeSet& GetSizes() { return m_ConduitSizeSet; }
        const SizeSet& GetSizes() const { return m_ConduitSizeSet; }
    };

    // Maps the name of a standard to its list of sizes. The work is done in SizeSettingsObject;
    // the methods here give it the names that the interface asks for.
    class ConduitSizeSettings final : public SizeSettingsObject<ConduitSizeSettings, IConduitSizeSettings, ConduitSizeList>
    {
        // The map owns the lists and the lists own their sizes, so removing a standard takes its
        // sizes with it.
        ZUND_PERSISTED(tavo::ConduitSizeSettings, zund::NdbObjectSchematic, "f1b26763 - 0100 - 416c - 8aa0 - f78928b6e06c", IConduitSizeSettings)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbUnorderedMap<std::wstring,zund::OwnerPtr<ConduitSizeList>,std::hash<std::wstring>>", ListsByStandard, TypeConduitSizesMap)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        // Null means failure, as CreateDefaults expects.
        static IConduitSizeSettings* CreateConduitSizeSettings(const ConduitSizeSettingsInput& input) { return Create(input.Document, input.Standards); }
        // There is one such object in a document. The result can be null, and Conduit::FindSize
        // checks for that.
        static IConduitSizeSettings* GetConduitSizeSettings(const zund::IDocument* document) { return GetUniqueObject<ConduitSizeSettings>(document); }
        static void CreateDefaults(zund::IDocument* document); // in a new document
        // A view of the stored map itself, not a copy.
        const ListsByStandard& GetStandards() const { return m_TypeConduitSizesMap; }

        bool AddOneConduitStandard(const Standards::value_type& standard) override { return AddStandard(standard); }
        // The settings take over the size. The move is needed because a named parameter is an
        // lvalue, even when declared with &&.
        bool AddConduitSize(const std::wstring& standard, zund::OwnerPtr<IConduitSize>&& size) override { return AddSize(standard, std::move(size)); }
        // Within a standard, the nominal diameter picks out the size.
        bool DeleteConduitSize(const std::wstring& standard, double nominalDiameter) override { return DeleteSize(standard, nominalDiameter); }
        // The new name comes first and the existing one second; both are strings, so swapped
        // arguments would still compile.
        bool CreateConduitStandardTypeFromExisingStandardType(const std::wstring& newStandard, const std::wstring& existingStandard) override
        {
            return CopyStandard(newStandard, existingStandard);
        }
        bool DeleteConduitStandardType(const std::wstring& standard) override { return DeleteStandard(standard); }
        std::unordered_map<std::wstring, Sizes> GetAllStandardTypeConduitSizes() const override { return GetAllSizes(); }
        // The container is a copy, but its pointers lead to sizes that the settings still own;
        // don't keep them past a change to the list.
        Sizes GetConduitSizes(const std::wstring& standard) const override { return GetSizes(standard); }
        bool ExistConduitStandardType(const std::wstring& standard) const override { return HasStandard(standard); }
        // Asks about one size within one standard, whereas ExistConduitStandardType asks about the
        // standard alone.
        bool IsContains(const std::wstring& standard, double nominalDiameter) const override { return HasSize(standard, nominalDiameter); }
        int32_t GetConduitSizeCount(const std::wstring& standard) const override { return CountSizes(standard); }
    };
} // namespace tavo
