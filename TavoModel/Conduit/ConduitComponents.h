// What a conduit adds to the components that all curves share.
#pragma once

#include "TavoModel/Conduit/Conduit.h"
#include "TavoModel/MepCurve/MepCurveComponents.h"
#include "TavoModel/MepCurve/MepCurveViewShape.h"
#include "TavoModel/MepElement/TableCustomizer.h"

namespace tavo
{
    // Behaves as its base does. A class of its own gives it a stored identity apart from the copy
    // strategies of other curves.
    class ConduitCopyStrategyComponent final : public MepCurveCopyStrategyComponent
    {
        // Stored as derived from the shared copy strategy, whose schema it extends.
        ZUND_PERSISTED(tavo::ConduitCopyStrategyComponent, tavo::MepCurveCopyStrategyComponent, "EA765BD0 - E3FB - 442E - B0FE - B45E2EC0B6BA")

    public:
        using MepCurveCopyStrategyComponent::MepCurveCopyStrategyComponent;
    };

    // Takes its grouping of parameters unchanged from the shared curve class.
    class ConduitParameterGroupBehavior final : public MepCurveParameterGroups
    {
        // The stored base is NdbObjectSchematic, not the C++ base MepCurveParameterGroups.
        ZUND_PERSISTED(tavo::ConduitParameterGroupBehavior, zund::NdbObjectSchematic, "AD3AC2FD - CEE2 - 495D - 8235 - 88C1AD035499",
                       zund::IElementParameterGroupOverride)
    };

    // Joins the parameter table of Conduit to the customizer that curves share.
    class ConduitParametersCustomizer final : public TableCustomizer<Conduit, MepCurveParametersCustomizer>
    {
        // The stored base skips the TableCustomizer template and names the class beneath it.
        ZUND_PERSISTED(tavo::ConduitParametersCustomizer, tavo::MepCurveParametersCustomizer, "B4FAACA8 - E1E2 - 47D3 - B562 - 98E24957016A")

    public:
        using TableCustomizer::TableCustomizer;
    };

    // Keeps its own pointer to the element, which the macro below hands to the shared code as the
    // owner.
    class ConduitViewSpecificShapeComponent final : public MepCurveViewShape
    {
        ZUND_PERSISTED(tavo::ConduitViewSpecificShapeComponent, zund::NdbObjectSchematic, "421C8632 - BCEB - 4C2A - B193 - 4AAAC601C278",
                       zund::IElementViewSpecificShapeComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)
    };
} // namespace tavo
