// Hides in a view what the user has hidden there in the trees of categories and system types: pipes, wires, conduits and
// fittings, with their tags.
#pragma once

#include "ZundModel/IModelView.h"

namespace tavo
{
    class TavoModelViewElementVisibilityFilter final : public zund::NdbObjectSchematic, public zund::IElementVisibilityFilter
    {
        ZUND_PERSISTED(tavo::TavoModelViewElementVisibilityFilter, zund::NdbObjectSchematic, "D478287A - 2FDD - 4EFD - AE8B - AFCEF9C68364",
                       zund::IElementVisibilityFilter)
        ZUND_PROPERTY(Bool, IsFilterEnabled, true)

    public:
        const std::wstring& GetStaticFilterName() const override;
        std::wstring GetFilterName() const override { return GetStaticFilterName(); }
        bool IsElementVisible(zund::IModelView* view, zund::IElement* element) const override;
        bool AfterIsElementVisible() const override { return true; }
        void SetIsFilterEnabled(bool isEnabled) override;
        bool GetIsFilterEnabled() const override { return m_IsFilterEnabled; }
    };
} // namespace tavo
