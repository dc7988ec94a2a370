// What a duct adds to the components that all curves share.
#pragma once

#include "TavoModel/Duct/Duct.h"
#include "TavoModel/MepCurve/MepCurveComponents.h"
#include "TavoModel/MepCurve/MepCurveViewShape.h"
#include "TavoModel/MepElement/TableCustomizer.h"

namespace tavo
{
    // Gives a duct's element its behaviour for copying, transformation, parameters and views. The
    // work is done in the base classes; what the types here add is mainly a persisted class of
    // their own, each with its own id. Duct::Create makes one of each and hands it to the element
    // or to the element's parameters.
    class DuctCopyStrategyComponent final : public MepCurveCopyStrategyComponent
    {
        ZUND_PERSISTED(tavo::DuctCopyStrategyComponent, tavo::MepCurveCopyStrategyComponent, "CC13BEA6 - 4572 - 4C05 - B4DF - 4D404E4CEBEC")

    public:
        using MepCurveCopyStrategyComponent::MepCurveCopyStrategyComponent;
    };

    class DuctParameterGroupBehavior final : public MepCurveParameterGroups
    {
        // The persisted parent named here is NdbObjectSchematic and not the C++ base, whereas the
        // copy strategy names its C++ base.
        ZUND_PERSISTED(tavo::DuctParameterGroupBehavior, zund::NdbObjectSchematic, "AE947FE0 - 4760 - 4596 - AE55 - 73BE0C243F25",
                       zund::IElementParameterGroupOverride)
    };

    class DuctParametersCustomizer final : public TableCustomizer<Duct, MepCurveParametersCustomizer>
    {
        // The parent named is the customizer below the TableCustomizer template, not the template
        // itself.
        ZUND_PERSISTED(tavo::DuctParametersCustomizer, tavo::MepCurveParametersCustomizer, "E1FBC7E3 - 0789 - 49B2 - 9179 - 014890CEB5FA")

    public:
        using TableCustomizer::TableCustomizer;
    };

    class DuctTransformationComponent final : public MepCurveTransformationComponent
    {
        ZUND_PERSISTED(tavo::DuctTransformationComponent, zund::NdbObjectSchematic, "2D24B595 - 15A0 - 48DD - 913B - 8923D6C4BEBA",
                       zund::IElementTransformationComponent)
    };

    class DuctViewSpecificShapeComponent final : public MepCurveViewShape
    {
        // Create builds this component without passing the element, so its owner starts as null.
        ZUND_PERSISTED(tavo::DuctViewSpecificShapeComponent, zund::NdbObjectSchematic, "7156A360 - C831 - 4484 - 9D61 - 2F2132380FBF",
                       zund::IElementViewSpecificShapeComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)
    };
} // namespace tavo
