// The sizes offered for ducts, on an element of which each document has one.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IDuctSizeSettings.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    class DuctSizeSettings final : public zund::NdbObjectSchematic, public IDuctSizeSettings
    {
        ZUND_PERSISTED(tavo::DuctSizeSettings, zund::NdbObjectSchematic, "48BD29BD - C21C - 46D2 - 9E68 - DB80257759CC", IDuctSizeSettings)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS("zund::NdbSet<zund::OwnerPtr<IMepSize>,MepSizeLessCompare>", 273, MepSizeSet, RoundDuctSizeSet)
        ZUND_PROPERTY_AS("zund::NdbSet<zund::OwnerPtr<IMepSize>,MepSizeLessCompare>", 273, MepSizeSet, RectangleDuctSizeSet)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static IDuctSizeSettings* CreateDuctSizeSettings(const DuctSizeSettingsInput& input);
        static void CreateDefaults(zund::IDocument* document); // of a new document
        static IDuctSizeSettings* GetDuctSizeSettings(const zund::IDocument* document);

        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter&) const override {}
        bool LastHostQuery() const override { return false; }

        bool AddRoundDuctSize(zund::OwnerPtr<IMepSize> size) override { return Add(m_RoundDuctSizeSet, std::move(size)); }
        bool AddRectangleDuctSize(zund::OwnerPtr<IMepSize> size) override { return Add(m_RectangleDuctSizeSet, std::move(size)); }
        bool DeleteRoundDuctSize(double size) override { return Delete(m_RoundDuctSizeSet, size); }
        bool DeleteRectangleDuctSize(double size) override { return Delete(m_RectangleDuctSizeSet, size); }
        bool DeleteAllRoundDuctSizes() override { return zund::FieldForWrite(this, m_RoundDuctSizeSet).clear(), true; }
        bool DeleteAllRectangleDuctSizes() override { return zund::FieldForWrite(this, m_RectangleDuctSizeSet).clear(), true; }
        bool IsContainsInRoundDuctSizes(double size) const override { return Contains(m_RoundDuctSizeSet, size); }
        bool IsContainsInRectangleDuctSizes(double size) const override { return Contains(m_RectangleDuctSizeSet, size); }
        const MepSizeSet& GetRoundDuctSizeSet() const override { return m_RoundDuctSizeSet; }
        const MepSizeSet& GetRectangleDuctSizeSet() const override { return m_RectangleDuctSizeSet; }
        int32_t GetRoundDuctSizeCount() const override { return static_cast<int32_t>(m_RoundDuctSizeSet.size()); }
        int32_t GetRectangleDuctSizeCount() const override { return static_cast<int32_t>(m_RectangleDuctSizeSet.size()); }

    private:
        bool Add(MepSizeSet& sizes, zund::OwnerPtr<IMepSize> size)
        {
            return size ? zund::FieldForWrite(this, sizes).insert(std::move(size)).second : zund::Warn(L"opMepSize为空");
        }
        bool Delete(MepSizeSet& sizes, double size) { return zund::FieldForWrite(this, sizes).erase(IMepSize::Create({size, 0, 0})) == 1; }
        static bool Contains(const MepSizeSet& sizes, double size) { return sizes.contains(IMepSize::Create({size, 0, 0})); }
    };
} // namespace tavo
