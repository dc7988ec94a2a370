// What a group adds to the platform's: it shows the lowest level and the smallest offset of its members, changing either
// raises all alike, and pasted at another height they stand on the levels there.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/MepElement/ElementCopying.h"
#include "ZundModel/Copying.h"

namespace tavo
{
    // Made by GroupCopyPasteComponent for one group. The vertical step does the work, and returns
    // false if the group is not found or no level can be worked out.
    class GroupPasteHelper final : public zund::IPasteHelper
    {
    public:
        GroupPasteHelper(zund::IDocument* document, const zund::ElementId& groupId) : m_pDocument(document), m_GroupId(groupId) {}
        bool TranslateAlongZDirection(const zund::IPasteMoveContext& context) override;
        bool TranslateInXYPlane(const zund::IPasteMoveContext&) override { return true; } // the members are moved for themselves

    private:
        // Not owned; the document has to outlive the helper. The group is held by id and fetched
        // from it on use.
        zund::IDocument* m_pDocument;
        zund::ElementId m_GroupId;
    };

    // Replaces nothing but the helper and the copy check, which lets every group be copied without
    // giving a reason.
    class GroupCopyPasteComponent final : public ElementCopyPaste
    {
        ZUND_PERSISTED(tavo::GroupCopyPasteComponent, zund::NdbObjectSchematic, "BE4E19E2-6B79-433D-B711-F10CA947DE8E", zund::IElementCopyPasteComponent)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(pOwnerElement)

    public:
        zund::OwnerPtr<zund::IPasteHelper> GetPasteHelper() const override;
        bool CanBeCopied(std::wstring*) const override { return true; }
    };

    // Stores no level or offset for the group: reading derives them from the members and writing
    // changes the members, so the two sides cannot drift apart.
    class GroupParametersCustomizer final : public zund::NdbObjectSchematic, public zund::IElementParametersCustomizer
    {
        ZUND_PERSISTED(tavo::GroupParametersCustomizer, zund::NdbObjectSchematic, "18CCC467 - 47B0 - 4F92 - 83BF - 1537CEC65437",
                       zund::IElementParametersCustomizer)
        TAVO_UNSTORED_OWNER

    public:
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override;
        // error may be null. False also means that nothing had to change, so it does not always
        // come with a message.
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override;
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override;
        bool IsParameterModifiable(int) const override { return true; }
        bool IsPresetParameter(const zund::UniIdentity&) const override { return true; }
        // Leaves the list of values as it was given.
        void FilterParameterValues(const zund::UniIdentity&, std::vector<zund::OwnerPtr<zund::IParameterValueStorage>>&) const override {}
    };

    // The panel has these two parameters alone.
    class GroupParameterGroupBehavior final : public zund::NdbObjectSchematic, public zund::IElementParameterGroupOverride
    {
        ZUND_PERSISTED(tavo::GroupParameterGroupBehavior, zund::NdbObjectSchematic, "01D408FB - BC7A - 4B11 - A20D - 7B4AE02F0FF3",
                       zund::IElementParameterGroupOverride)
        TAVO_UNSTORED_OWNER

    public:
        // adjusted is emptied first, so it must not be the same list as groups. The parameters put
        // into it are clones.
        void AdjustParameterGroup(const std::vector<zund::ParameterGroup>& groups, std::vector<zund::ParameterGroup>& adjusted) const override;
        void LastHostOperation() override {}
    };
} // namespace tavo
