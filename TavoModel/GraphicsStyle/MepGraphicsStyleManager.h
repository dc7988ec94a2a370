// A document's rules for where the elements of each category take their graphics style from.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepGraphicsStyleManager.h"
#include "ZundDatabase/NdbDataChange.h"

namespace tavo
{
    // Holds the rules as a map from category identity to rule and serves them through
    // IMepGraphicsStyleManager. Changes have to go through FieldForWrite with this object, as the
    // existing setters do; a direct write to m_DisplayRulesMap would bypass it.
    class MepGraphicsStyleManager final : public zund::NdbObjectSchematic, public IMepGraphicsStyleManager
    {
        using Rules = zund::NdbMap<zund::UniIdentity, GraphicsStyleDisplayRule>;
        ZUND_PERSISTED(tavo::MepGraphicsStyleManager, zund::NdbObjectSchematic, "DA39B59A - DFAD - 43F3 - BBAF - 58BD1DFEDE28", IMepGraphicsStyleManager)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS(L"zund::NdbMap<zund::UniIdentity,GraphicsStyleDisplayRule>", Rules, DisplayRulesMap)
        TAVO_DATA_OWNER(OwnerElement)

    public:
        static IMepGraphicsStyleManager* Create(const MepGraphicsStyleManagerInput& input);
        static IMepGraphicsStyleManager* Get(const zund::IDocument* document);

        // The rules are keyed by category identities and not by element ids, so a deleted element
        // leaves no key to remove.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>&) override {}
        void ReportParents(zund::IElementParentReporter&) const override {}
        bool LastHostQuery() const override { return false; }

        bool SetDisplayRules(const std::map<zund::UniIdentity, GraphicsStyleDisplayRule>& rules) override;
        bool SetDisplayRule(const zund::UniIdentity& category, const GraphicsStyleDisplayRule& rule) override;
        // Gives the live map and no copy, so later edits show through the reference. A caller may
        // hand it straight back to SetDisplayRules.
        const std::map<zund::UniIdentity, GraphicsStyleDisplayRule>& GetDisplayRulesMap() const override { return m_DisplayRulesMap; }
        bool GetDisplayRule(const zund::UniIdentity& category, GraphicsStyleDisplayRule& rule) const override;
        bool DeleteDisplayRule(const zund::UniIdentity& category) override;
        // Tells a category without a rule from one whose rule happens to hold default values.
        bool HasDisplayRule(const zund::UniIdentity& category) const override { return m_DisplayRulesMap.contains(category); }
        void ClearDisplayRules() override { zund::FieldForWrite(this, m_DisplayRulesMap).clear(); }
    };
} // namespace tavo
