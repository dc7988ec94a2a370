// What a pipe adds to the components that all curves share.
#pragma once

#include "TavoModel/MepCurve/MepCurveComponents.h"

namespace tavo
{
    class PipeCopyStrategyComponent final : public MepCurveCopyStrategyComponent
    {
        ZUND_PERSISTED(tavo::PipeCopyStrategyComponent, tavo::MepCurveCopyStrategyComponent, "4E0AEE99 - 362B - 498A - BEC3 - 7BCBF32F023A")

    public:
        using MepCurveCopyStrategyComponent::MepCurveCopyStrategyComponent;
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override; // takes the insulation along
    };

    // Keeps the basic properties and the offsets out of the panel: a pipe shows heights.
    class PipeParameterGroupBehavior final : public zund::NdbObjectSchematic, public zund::IElementParameterGroupOverride
    {
        ZUND_PERSISTED(tavo::PipeParameterGroupBehavior, zund::NdbObjectSchematic, "76A14CA5 - 97AD - 4E21 - BB7C - 96048E412DA6",
                       zund::IElementParameterGroupOverride)
        TAVO_UNSTORED_OWNER

    public:
        void AdjustParameterGroup(const std::vector<zund::ParameterGroup>& groups, std::vector<zund::ParameterGroup>& adjusted) const override;
        void LastHostOperation() override {}
    };

    class PipeParametersCustomizer final : public MepCurveParametersCustomizer
    {
        ZUND_PERSISTED(tavo::PipeParametersCustomizer, tavo::MepCurveParametersCustomizer, "6ED623B8 - E881 - 4DEE - 9DA6 - BEED77BBBDB1")

    public:
        using MepCurveParametersCustomizer::MepCurveParametersCustomizer;
        void ReportParameterDefinitions(std::vector<int>* definitionIds) const override;
        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override;
        bool IsParameterModifiable(int definitionId) const override;
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override;
    };

    // What single views draw in place of the model graphics: the plan symbol of a riser, and lines that end where the
    // symbols begin that the pipe is joined to.
    class PipeViewSpecificShapeComponent final : public zund::NdbObjectSchematic, public zund::IElementViewSpecificShapeComponent
    {
        ZUND_PERSISTED(tavo::PipeViewSpecificShapeComponent, zund::NdbObjectSchematic, "6DAF3656 - 1671 - 415C - 84C5 - 95D1621D4C61",
                       zund::IElementViewSpecificShapeComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)

    public:
        bool IsVisibleInModelView(const zund::IModelView* view) const override;
        zund::OwnerPtr<zund::IGraphicsElementShape> CreateViewSpecificElementShape(const zund::IModelView* view) const override;
        bool QueryAfterCreateShape() const override { return true; }
        void LastHostOperation() override {}
    };
} // namespace tavo
