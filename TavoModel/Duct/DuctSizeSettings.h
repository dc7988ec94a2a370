// The sizes offered for ducts, on an element of which each document has one.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/Rules/MepSizeSettingsObject.h"
#include "TavoModelInterface/IDuctSizeSettings.h"

namespace tavo
{
    // Keeps round and rectangular sizes in two separate sets, so 200 may stand in both and
    // deleting it from one leaves the other alone.
    class DuctSizeSettings final : public MepSizeSettingsObject<IDuctSizeSettings>
    {
        // Both sets own their sizes and are ordered by MepSizeLessCompare, so two sizes that
        // compare equal cannot both be in one set.
        ZUND_PERSISTED(tavo::DuctSizeSettings, zund::NdbObjectSchematic, "48BD29BD - C21C - 46D2 - 9E68 - DB80257759CC", IDuctSizeSettings)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbSet<zund::OwnerPtr<IMepSize>,MepSizeLessCompare>", MepSizeSet, RoundDuctSizeSet)
        ZUND_PROPERTY_AS(L"zund::NdbSet<zund::OwnerPtr<IMepSize>,MepSizeLessCompare>", MepSizeSet, RectangleDuctSizeSet)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        // Returns null if the element cannot be created; otherwise it comes back already filled
        // from the input.
        static IDuctSizeSettings* CreateDuctSizeSettings(const DuctSizeSettingsInput& input);
        static void CreateDefaults(zund::IDocument* document); // of a new document
        static IDuctSizeSettings* GetDuctSizeSettings(const zund::IDocument* document);

        // Takes over ownership of the size, whatever the result.
        bool AddRoundDuctSize(zund::OwnerPtr<IMepSize> size) override { return Add(m_RoundDuctSizeSet, std::move(size)); }
        bool AddRectangleDuctSize(zund::OwnerPtr<IMepSize> size) override { return Add(m_RectangleDuctSizeSet, std::move(size)); }
        // Finds the entry by its number, so the caller needs no size object.
        bool DeleteRoundDuctSize(double size) override { return Delete(m_RoundDuctSizeSet, size); }
        bool DeleteRectangleDuctSize(double size) override { return Delete(m_RectangleDuctSizeSet, size); }
        // The comma yields true after clearing, even when the set was already empty. FieldForWrite
        // is the way to change a persisted field in place.
        bool DeleteAllRoundDuctSizes() override { return zund::FieldForWrite(this, m_RoundDuctSizeSet).clear(), true; }
        bool DeleteAllRectangleDuctSizes() override { return zund::FieldForWrite(this, m_RectangleDuctSizeSet).clear(), true; }
        bool IsContainsInRoundDuctSizes(double size) const override { return Contains(m_RoundDuctSizeSet, size); }
        bool IsContainsInRectangleDuctSizes(double size) const override { return Contains(m_RectangleDuctSizeSet, size); }
        // A reference to the set itself, not a copy, so do not add or delete sizes while iterating
        // over it.
        const MepSizeSet& GetRoundDuctSizeSet() const override { return m_RoundDuctSizeSet; }
        const MepSizeSet& GetRectangleDuctSizeSet() const override { return m_RectangleDuctSizeSet; }
        // The set's unsigned count is narrowed to the interface's int32_t.
        int32_t GetRoundDuctSizeCount() const override { return static_cast<int32_t>(m_RoundDuctSizeSet.size()); }
        int32_t GetRectangleDuctSizeCount() const override { return static_cast<int32_t>(m_RectangleDuctSizeSet.size()); }
    };
} // namespace tavo
