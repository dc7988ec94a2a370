// What a pipe adds to the components that all curves share.
#pragma once

#include "TavoModel/MepCurve/MepCurveComponents.h"
#include "TavoModel/MepCurve/MepCurveViewShape.h"
#include "TavoModel/MepElement/TableCustomizer.h"
#include "TavoModel/Pipe/Pipe.h"

namespace tavo
{
    // Adds nothing but its own persisted identity; the inherited constructors let Pipe::Create
    // pass the element in.
    class PipeCopyStrategyComponent final : public MepCurveCopyStrategyComponent
    {
        ZUND_PERSISTED(tavo::PipeCopyStrategyComponent, tavo::MepCurveCopyStrategyComponent, "4E0AEE99 - 362B - 498A - BEC3 - 7BCBF32F023A")

    public:
        using MepCurveCopyStrategyComponent::MepCurveCopyStrategyComponent;
    };

    class PipeParameterGroupBehavior final : public MepCurveParameterGroups
    {
        ZUND_PERSISTED(tavo::PipeParameterGroupBehavior, zund::NdbObjectSchematic, "76A14CA5 - 97AD - 4E21 - BB7C - 96048E412DA6",
                       zund::IElementParameterGroupOverride)

    private:
        // Hides the group 基本属性 (basic properties) and shows every other one.
        bool IsGroupShown(const std::wstring& name) const override { return name != L"基本属性"; }
    };

    class PipeParametersCustomizer final : public TableCustomizer<Pipe, MepCurveParametersCustomizer>
    {
        // The persisted base named here is the second argument of the TableCustomizer template,
        // not the template itself.
        ZUND_PERSISTED(tavo::PipeParametersCustomizer, tavo::MepCurveParametersCustomizer, "6ED623B8 - E881 - 4DEE - 9DA6 - BEED77BBBDB1")

    public:
        using TableCustomizer::TableCustomizer;
    };

    // Unlike the copy strategy and the customizer, this one is made without an element:
    // OwnerElement starts as null, and Pipe::Create hands the component over through the element's
    // setter.
    class PipeViewSpecificShapeComponent final : public MepCurveViewShape
    {
        ZUND_PERSISTED(tavo::PipeViewSpecificShapeComponent, zund::NdbObjectSchematic, "6DAF3656 - 1671 - 415C - 84C5 - 95D1621D4C61",
                       zund::IElementViewSpecificShapeComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)
    };
} // namespace tavo
