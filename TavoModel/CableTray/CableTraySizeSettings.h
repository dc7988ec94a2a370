// The sizes offered for cable trays, on an element of which each document has one.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/Rules/MepSizeSettingsObject.h"
#include "TavoModelInterface/ICableTraySizeSettings.h"

namespace tavo
{
    // Holds one set of sizes for each shape, ordered by MepSizeLessCompare. The sets own their
    // sizes, so a size that is deleted must not be used afterwards.
    class CableTraySizeSettings final : public MepSizeSettingsObject<ICableTraySizeSettings>
    {
        ZUND_PERSISTED(tavo::CableTraySizeSettings, zund::NdbObjectSchematic, "3cdb170b - 1b15 - 43f3 - 97dd - 29d61e692541", ICableTraySizeSettings)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbSet<zund::OwnerPtr<IMepSize>,MepSizeLessCompare>", MepSizeSet, ChannelCableTraySizeSet)
        ZUND_PROPERTY_AS(L"zund::NdbSet<zund::OwnerPtr<IMepSize>,MepSizeLessCompare>", MepSizeSet, LadderCableTraySizeSet)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        // Null when the settings object cannot be made.
        static ICableTraySizeSettings* CreateCableTraySizeSettings(const CableTraySizeSettingsInput& input);
        static void CreateDefaults(zund::IDocument* document); // of a new document
        static ICableTraySizeSettings* GetCableTraySizeSettings(const zund::IDocument* document);

        // Takes over the size. Like the two deleting methods, it returns false for a shape that
        // has no set.
        bool AddCableTraySize(const CableTrayShape& shape, zund::OwnerPtr<IMepSize> size) override;
        bool DeleteCableTraySize(const CableTrayShape& shape, double size) override;
        bool DeleteAllCableTraySizes(const CableTrayShape& shape) override;
        bool IsContainsInCableTraySizes(const CableTrayShape& shape, double size) const override;
        // Refers to the live set, so later additions and deletions show through it.
        const MepSizeSet& GetCableTraySizeSet(const CableTrayShape& shape) const override;
        // Gives 0 for an unknown shape, as GetCableTraySizeSet then returns an empty set.
        int32_t GetCableTraySizeCount(const CableTrayShape& shape) const override { return static_cast<int32_t>(GetCableTraySizeSet(shape).size()); }

    private:
        const MepSizeSet* FindSizes(CableTrayShape shape, const wchar_t* refusal) const; // null for a shape that no tray has
        // The cast is sound because this overload can only be called on settings that are not
        // const, so the set found is not const either.
        MepSizeSet* FindSizes(CableTrayShape shape) { return const_cast<MepSizeSet*>(FindSizes(shape, L"pCableTraySizeSet为空")); }
    };
} // namespace tavo
