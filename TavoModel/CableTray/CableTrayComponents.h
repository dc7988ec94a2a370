// What a cable tray adds to the components that all curves share.
#pragma once

#include "TavoModel/CableTray/CableTray.h"
#include "TavoModel/MepCurve/MepCurveComponents.h"
#include "TavoModel/MepCurve/MepCurveViewShape.h"
#include "TavoModel/MepElement/TableCustomizer.h"

namespace tavo
{
    // Adds no behaviour to the shared strategy, only a persisted class of its own. The inherited
    // constructors let CableTray::Create hand over the element.
    class CableTrayCopyStrategyComponent final : public MepCurveCopyStrategyComponent
    {
        ZUND_PERSISTED(tavo::CableTrayCopyStrategyComponent, tavo::MepCurveCopyStrategyComponent, "EC2C631C - 3C4B - 41AC - A7FC - 566D2BBB34A6")

    public:
        using MepCurveCopyStrategyComponent::MepCurveCopyStrategyComponent;
    };

    // The grouping comes wholly from MepCurveParameterGroups.
    class CableTrayParameterGroupBehavior final : public MepCurveParameterGroups
    {
        ZUND_PERSISTED(tavo::CableTrayParameterGroupBehavior, zund::NdbObjectSchematic, "F7C1ABEF - D06E - 4483 - 805A - DAA82AE1F637",
                       zund::IElementParameterGroupOverride)
    };

    // Joins the customizer shared by all curves with CableTray, whose rows
    // CableTray::GetParameters supplies.
    class CableTrayParametersCustomizer final : public TableCustomizer<CableTray, MepCurveParametersCustomizer>
    {
        ZUND_PERSISTED(tavo::CableTrayParametersCustomizer, tavo::MepCurveParametersCustomizer, "8B81F3DE - DE5F - 486A - 928C - C4CE8193A024")

    public:
        using TableCustomizer::TableCustomizer;
    };

    // Moving and turning a tray is left to the base; this class gives the component its own
    // identity in stored documents.
    class CableTrayTransformationComponent final : public MepCurveTransformationComponent
    {
        ZUND_PERSISTED(tavo::CableTrayTransformationComponent, zund::NdbObjectSchematic, "6DBF4E0A - 7B27 - 434D - A9D3 - F7F560184389",
                       zund::IElementTransformationComponent)
    };

    // Declares its owner field itself, and TAVO_COMPONENT_OWNER has to name that same field.
    class CableTrayViewSpecificShapeComponent final : public MepCurveViewShape
    {
        ZUND_PERSISTED(tavo::CableTrayViewSpecificShapeComponent, zund::NdbObjectSchematic, "58BA123B - 8B30 - 4BC8 - B5DB - 95DF750D04D8",
                       zund::IElementViewSpecificShapeComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)
    };
} // namespace tavo
