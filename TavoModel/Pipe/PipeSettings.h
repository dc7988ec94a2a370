// The slopes offered for pipes, on an element of which each document has one.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/IPipeSettings.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // The slopes live in a set, so AddSlope and DeleteSlope can tell whether its content changed,
    // while SetSlopes replaces the whole of it.
    class PipeSettings final : public zund::NdbObjectSchematic, public IPipeSettings
    {
        ZUND_PERSISTED(tavo::PipeSettings, zund::NdbObjectSchematic, "a0e2935f - 371c - 47b5 - 9517 - 466bf75a583b", IPipeSettings)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbSet<double,MepDoubleCompare>", SlopesSet, SlopesSet)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static IPipeSettings* CreatePipeSettings(const PipeSettingsInput& input);
        static void CreateDefaults(zund::IDocument* document); // of a new document
        static IPipeSettings* GetPipeSettings(const zund::IDocument* document);

        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter&) const override {}
        bool LastHostQuery() const override { return false; }

        // A reference to the set itself: SetSlopes empties and refills it, so iterators must not
        // be held across that call.
        const IPipeSettings::SlopesSet& GetSlopes() const override { return m_SlopesSet; }
        void SetSlopes(const std::vector<double>& slopes) override;
        // With 0.3 already present, adding 0.3 again leaves the set as it is and gives false.
        bool AddSlope(double slope) override { return zund::FieldForWrite(this, m_SlopesSet).insert(slope).second; }
        // False when no such slope is stored.
        bool DeleteSlope(double slope) override { return zund::FieldForWrite(this, m_SlopesSet).erase(slope) == 1; }
    };
} // namespace tavo
