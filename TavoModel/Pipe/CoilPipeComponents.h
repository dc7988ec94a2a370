// What a coil pipe adds to the components that all curves share.
#pragma once

#include "TavoModel/MepCurve/MepCurveComponents.h"
#include "TavoModel/MepElement/TableCustomizer.h"
#include "TavoModel/Pipe/CoilPipe.h"

namespace tavo
{
    // Behaves as its base does and adds only a persisted identity of its own. Create attaches it
    // to each new coil pipe.
    class CoilPipeCopyStrategyComponent final : public MepCurveCopyStrategyComponent
    {
        ZUND_PERSISTED(tavo::CoilPipeCopyStrategyComponent, tavo::MepCurveCopyStrategyComponent, "C885F48C - E9C8 - 4297 - BCFF - 4792C35AF6D7")

    public:
        using MepCurveCopyStrategyComponent::MepCurveCopyStrategyComponent;
    };

    // Decides by name which parameter groups of a coil pipe are shown.
    class CoilPipeParameterGroupBehavior final : public MepCurveParameterGroups
    {
        ZUND_PERSISTED(tavo::CoilPipeParameterGroupBehavior, zund::NdbObjectSchematic, "2B644407 - 5E09 - 4CA0 - 8FD2 - BF62C1DC4C17",
                       zund::IElementParameterGroupOverride)

    private:
        // Hides this one group and shows all others. The name is compared literally, so it must
        // match the group's name exactly.
        bool IsGroupShown(const std::wstring& name) const override { return name != L"基本属性"; }
    };

    // Joins the parameter table of CoilPipe to the customizer that curves share, which is its base
    // through the template.
    class CoilPipeParametersCustomizer final : public TableCustomizer<CoilPipe, MepCurveParametersCustomizer>
    {
        ZUND_PERSISTED(tavo::CoilPipeParametersCustomizer, tavo::MepCurveParametersCustomizer, "A4CC4F91 - 80FB - 469B - BC13 - 99ACA658AE4B")

    public:
        using TableCustomizer::TableCustomizer;
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override;
    };
} // namespace tavo
