// How wires are copied, pasted, moved and shown. Unlike other curves they have no position: they lie where their points are.
#pragma once

#include "TavoModel/MepCurve/MepCurveComponents.h"
#include "TavoModel/MepElement/TableCustomizer.h"
#include "TavoModel/Wire/Wire.h"

namespace tavo
{
    class WireCopyPasteComponent final : public MepCurveCopyPasteComponent
    {
        ZUND_PERSISTED(tavo::WireCopyPasteComponent, tavo::MepCurveCopyPasteComponent, "53758F35 - 3F0A - 4A14 - 90CE - AF9833A3837B")

    public:
        using MepCurveCopyPasteComponent::MepCurveCopyPasteComponent;
        zund::OwnerPtr<zund::IPasteHelper> GetPasteHelper() const override; // finds the plans of the storey to which the copy goes
    };

    class WireCopyStrategyComponent final : public MepCurveCopyStrategyComponent
    {
        ZUND_PERSISTED(tavo::WireCopyStrategyComponent, tavo::MepCurveCopyStrategyComponent, "04BFF5C9 - E426 - 4DE0 - B9EF - 6BB37B8DFD07")

    public:
        using MepCurveCopyStrategyComponent::MepCurveCopyStrategyComponent;
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;
    };

    // Every edit marks that a parameter of the wire changes.
    class WireParameters : public zund::NdbObjectSchematic, public zund::IElementParametersCustomizer
    {
    public:
        using zund::IElementParametersCustomizer::GetOwnerElement;
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override;
        void ReportParameterDefinitions(std::vector<int>*) const override {}
        bool IsPresetParameter(const zund::UniIdentity&) const override { return false; }
        void FilterParameterValues(const zund::UniIdentity&, std::vector<zund::OwnerPtr<zund::IParameterValueStorage>>&) const override {}
    };

    class WireCustomizableParameterBehavior final : public TableCustomizer<Wire, WireParameters>
    {
        ZUND_PERSISTED(tavo::WireCustomizableParameterBehavior, zund::NdbObjectSchematic, "5FDD744A - 8A0D - 4486 - A085 - 6DEB072051C2",
                       zund::IElementParametersCustomizer)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)
    };

    class WireParameterGroupBehavior final : public MepCurveParameterGroups
    {
        ZUND_PERSISTED(tavo::WireParameterGroupBehavior, zund::NdbObjectSchematic, "7C4A7B1C - D839 - 4768 - 8523 - BB32BF4F4EF0",
                       zund::IElementParameterGroupOverride)

    private:
        bool IsGroupShown(const std::wstring& name) const override { return name != L"基本属性"; }
    };

    class WireRegenerationComponent final : public zund::NdbObjectSchematic, public zund::IElementRegenerationComponent
    {
        ZUND_PERSISTED(tavo::WireRegenerationComponent, zund::NdbObjectSchematic, "13C32164 - 81FE - 48C8 - AA0A - 4829C2E5C548",
                       zund::IElementRegenerationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        bool CanHaveRegenData() const override { return true; }
        bool CanHaveCalculators() const override { return true; }
        void GetCalculators(zund::ICalculatorCollection* calculators) const override;
    };

    // A wire moves in its plan, and only together with the lamps, boards and risers that it is connected to. It is mirrored
    // likewise. One that is connected to any of them can't be turned.
    class WireTransformationComponent final : public zund::NdbObjectSchematic, public zund::IElementTransformationComponent
    {
        ZUND_PERSISTED(tavo::WireTransformationComponent, zund::NdbObjectSchematic, "A3E0048B - D133 - 45B5 - BB78 - FCFA4E102EF5",
                       zund::IElementTransformationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        bool Translate(const zund::IElementMoveContext& context) override;
        bool Rotate(const zund::Vector3d& point, const zund::Vector3d& axis, double angle) override;
        bool QueryAfterRotate() const override { return false; }
        bool Transform(const zund::Matrix4d& matrix) override;
        bool CanBeMoved(std::wstring* = nullptr) const override { return true; } // it depends on what moves with the wire
        bool CanBeMoved(const zund::IElementMoveContext* context, std::wstring* reason) const;
        bool CanBeRotated(std::wstring* reason = nullptr) const override;
        bool LastHostQuery() const override { return false; }
    };

    // In the plans of its level, or from the one to the other of a riser.
    class WireViewSpecificShapeComponent final : public zund::NdbObjectSchematic, public zund::IElementViewSpecificShapeComponent
    {
        ZUND_PERSISTED(tavo::WireViewSpecificShapeComponent, zund::NdbObjectSchematic, "B3CF1B95 - 3DCB - 4FDA - 83C2 - F1EB67B7E35C",
                       zund::IElementViewSpecificShapeComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        bool IsVisibleInModelView(const zund::IModelView* view) const override;
        zund::OwnerPtr<zund::IGraphicsElementShape> CreateViewSpecificElementShape(const zund::IModelView* view) const override;
        bool QueryAfterCreateShape() const override { return false; }
        void LastHostOperation() override {}

    private:
        const zund::IModelView& GetShownView(const zund::IModelView* view) const; // a linked building's own, whose heights count
    };
} // namespace tavo
