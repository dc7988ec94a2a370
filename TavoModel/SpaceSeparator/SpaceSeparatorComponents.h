// How a separator is drawn, dragged, moved, copied and listed.
#pragma once

#include "TavoModel/MepElement/ElementCopying.h"
#include "TavoModel/MepElement/ElementTransformation.h"
#include "TavoModel/MepElement/MepElementPositionPoints.h"

namespace tavo
{
    // Lets the element take part in regeneration by supplying a single calculator, which redraws
    // the model shape.
    class SpaceSeparatorRegenerationComponent final : public zund::NdbObjectSchematic, public zund::IElementRegenerationComponent
    {
        ZUND_PERSISTED(tavo::SpaceSeparatorRegenerationComponent, zund::NdbObjectSchematic, "6A72BEE2 - 3857 - 42A2 - 91A1 - E83BE2AAF2C4",
                       zund::IElementRegenerationComponent)
        TAVO_UNSTORED_OWNER

    public:
        bool CanHaveRegenData() const override { return true; }
        bool CanHaveCalculators() const override { return true; }
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
    };

    // Only the plans of its level show it.
    class SpaceSeparatorViewSpecificShapeComponent final : public zund::NdbObjectSchematic, public zund::IElementViewSpecificShapeComponent
    {
        ZUND_PERSISTED(tavo::SpaceSeparatorViewSpecificShapeComponent, zund::NdbObjectSchematic, "65D0A058 - 7D5A - 4AB9 - 97C4 - 5E4C598BD782",
                       zund::IElementViewSpecificShapeComponent)
        TAVO_UNSTORED_OWNER

    public:
        bool IsVisibleInModelView(const zund::IModelView* view) const override;
        // Gives the caller a new shape at each call, or null for a view that is no plan and
        // wherever the curve or the plane cannot be had.
        zund::OwnerPtr<zund::IGraphicsElementShape> CreateViewSpecificElementShape(const zund::IModelView* view) const override;
        bool QueryAfterCreateShape() const override { return true; }
        void LastHostOperation() override {}
    };

    // The points by which a separator is dragged; all but the data kind comes from the base. Its
    // owner is a declared property, where the other components that SpaceSeparator::Create
    // installs use TAVO_UNSTORED_OWNER.
    class SpaceSeparatorPositionPoints final : public PositionPoints
    {
        ZUND_PERSISTED(tavo::SpaceSeparatorPositionPoints, zund::NdbObjectSchematic, "5DA961E5 - 8A07 - 4DCE - 88BA - C082BFF214B4",
                       zund::IElementPositionPoints)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(pOwnerElement)

    private:
        int GetDataKind() const override;
    };

    // Moves stay level.
    class SpaceSeparatorTransformationComponent final : public ElementTransformation
    {
        ZUND_PERSISTED(tavo::SpaceSeparatorTransformationComponent, zund::NdbObjectSchematic, "7BD561E9 - DC1D - 4E24 - 81B6 - 6B54B5282FE8",
                       zund::IElementTransformationComponent)
        TAVO_UNSTORED_OWNER

    public:
        // Takes the horizontal part of the move and ends in Transform, so both ways of moving
        // share one set of checks and one mark.
        bool Translate(const zund::IElementMoveContext& context) override;
        // True also for an identity matrix, which changes and marks nothing; false when there is
        // no owner or position, or when the position refuses the matrix.
        bool Transform(const zund::Matrix4d& matrix) override;
    };

    // Adds nothing of its own but the persisted type; how a separator is copied and pasted is left
    // to ElementCopyPaste.
    class SpaceSeparatorCopyPasteComponent final : public ElementCopyPaste
    {
        ZUND_PERSISTED(tavo::SpaceSeparatorCopyPasteComponent, zund::NdbObjectSchematic, "2ADE330D - CD7B - 49A2 - 8CD3 - BD9F2B799B18",
                       zund::IElementCopyPasteComponent)
        TAVO_UNSTORED_OWNER
    };

    // Reports what has to be kept when a separator is copied: what ReportKeptElements names and,
    // where the element has a style override, the id of that style.
    class SpaceSeparatorCopyStrategyComponent final : public zund::NdbObjectSchematic, public zund::IElementCopyStrategyComponent
    {
        ZUND_PERSISTED(tavo::SpaceSeparatorCopyStrategyComponent, zund::NdbObjectSchematic, "9B85C270 - 17C3 - 4CF0 - 80B7 - 3F2F00B0AAFC",
                       zund::IElementCopyStrategyComponent)
        TAVO_UNSTORED_OWNER

    public:
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;
    };

    // Its length; the position gives its level and offsets.
    class SpaceSeparatorParametersCustomizer final : public zund::NdbObjectSchematic, public zund::IElementParametersCustomizer
    {
        ZUND_PERSISTED(tavo::SpaceSeparatorParametersCustomizer, zund::NdbObjectSchematic, "E3086C28 - C2DD - 4DC2 - 8DFA - 0C45CF14C356",
                       zund::IElementParametersCustomizer)
        TAVO_UNSTORED_OWNER

    public:
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override;
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override; // writes nothing: the position does
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override;
        // False for length in all cases, which matches SetNativeParameter refusing it; any other
        // definition follows the modifiable status of the element.
        bool IsParameterModifiable(int definitionId) const override;
        bool IsPresetParameter(const zund::UniIdentity&) const override { return false; }
        // Left empty, so the offered values stay as they are.
        void FilterParameterValues(const zund::UniIdentity&, std::vector<zund::OwnerPtr<zund::IParameterValueStorage>>&) const override {}
    };

    // Reduces the parameter groups of a separator to a single one for its length.
    class SpaceSeparatorParameterGroupBehavior final : public zund::NdbObjectSchematic, public zund::IElementParameterGroupOverride
    {
        ZUND_PERSISTED(tavo::SpaceSeparatorParameterGroupBehavior, zund::NdbObjectSchematic, "37BDED0D - 9B76 - 433F - 9A0D - 95B2A627504A",
                       zund::IElementParameterGroupOverride)
        TAVO_UNSTORED_OWNER

    public:
        // Discards what adjusted held and puts a clone into it, so groups stays unchanged and the
        // result owns its parameter.
        void AdjustParameterGroup(const std::vector<zund::ParameterGroup>& groups, std::vector<zund::ParameterGroup>& adjusted) const override;
        void LastHostOperation() override {}
    };

    // --- new separators have neither of these; stored documents bring them ---

    class SpaceSeparatorOffsetComponent final : public zund::NdbObjectSchematic, public zund::IElementOffsetComponent
    {
        ZUND_PERSISTED(tavo::SpaceSeparatorOffsetComponent, zund::NdbObjectSchematic, "E81AFD4D - 43F1 - 4D35 - A8E4 - 01D5A530EAA1",
                       zund::IElementOffsetComponent)
        TAVO_UNSTORED_OWNER

    public:
        // The fixed answers and the two empty lists of this class do not depend on the state of
        // the element; only the base curve does.
        bool QueryFirst() const override { return true; }
        bool QuerySecond() const override { return false; }
        std::vector<zund::OwnerPtr<zund::ICurve3d>> GetListThird() const override;
        zund::OwnerPtr<zund::ICurve3d> GetOffsetBaseCurve() const override; // the line between its first two points
        // Moves the first two points to the ends of the given curve, of which nothing else is
        // used. If either point is refused, the former geometry is set again and the result is
        // false.
        bool SetOffsetBaseCurve(int unused, const zund::ICurve3d* curve) override;
        std::vector<zund::OwnerPtr<zund::ICurve3d>> GetListSixth() const override;
        bool QuerySeventh() const override { return false; }
    };

    // Snaps as any other element does.
    class SpaceSeparatorSnapComponent final : public zund::NdbObjectSchematic, public zund::IElementSnapComponent
    {
        ZUND_PERSISTED(tavo::SpaceSeparatorSnapComponent, zund::NdbObjectSchematic, "27BB3BB1 - B8B7 - 4F9A - B4BD - 12321D4875E8", zund::IElementSnapComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementSnapComponent>, BaseSnapComponent, CreateSimpleElementSnapComponent())

    public:
        // The owner has to reach the base component too, since that one supplies the snapping.
        // False means that no element was given, that there is no base component, or that the base
        // refused.
        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        // Asks the base component for the geometry; the separator adds none of its own.
        std::vector<zund::OwnerPtr<zund::IGeometry>> GetRemoteSnappableGeometry() const override;
        void LastHostOperation() override {}
    };
} // namespace tavo
