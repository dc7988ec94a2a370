/*
 * Declares the duct system element and the component that shows its parameters. The system stores
 * its member ids, flow and static pressure, and derives the element count from the ids. Both
 * classes are instantiations of shared templates: the system passes itself to MepSystemObject, and
 * the panel names the system whose table it serves. The static methods are the hooks through which
 * a system is described, created and given its panel.
 */
#pragma once

#include "TavoModel/MepSystem/MepSystemObject.h"
#include "TavoModel/MepSystem/MepSystemPanel.h"
#include "TavoModelInterface/IMechanicalSystem.h"

namespace tavo
{
    class MechanicalSystem final : public MepSystemObject<MechanicalSystem, IMechanicalSystem>
    {
        // The base is a template over this class; as a friend it may also use the members that
        // aren't public.
        friend MepSystemObject;
        ZUND_PERSISTED(tavo::MechanicalSystem, zund::NdbObjectSchematic, "C71416AC - 9A88 - 47A0 - 8B13 - 0C46491FF705", IMechanicalSystem)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(double, Flow, 0.0)
        ZUND_PROPERTY(double, StaticPressure, 0.0)
        ZUND_PROPERTY_AS(L"zund::NdbSet<zund::ElementId>", zund::NdbShared<zund::NdbSet<zund::ElementId>>, ElementIds)

    public:
        static const MepSystemKind& GetKind();
        static IMechanicalSystem* Create(const MepSystemInput& input); // null for a type of other systems
        static void AttachPanel(zund::IElement& element);
        static const NativeParameterTable<MechanicalSystem>& GetParameters();

        int32_t GetElementCount() const override { return static_cast<int32_t>(GetElementIds().size()); }
        double GetFlow() const override { return m_Flow; }
        // Assigns through AssignField with the object itself, not straight to the field, and
        // passes on its result.
        bool SetFlow(double value) { return zund::AssignField(this, m_Flow, value); }
        double GetStaticPressure() const override { return m_StaticPressure; }
        bool SetStaticPressure(double value) { return zund::AssignField(this, m_StaticPressure, value); }
    };

    class MechanicalSystemCustomizableParameterBehavior final : public MepSystemPanel<MechanicalSystem>
    {
        ZUND_PERSISTED(tavo::MechanicalSystemCustomizableParameterBehavior, zund::NdbObjectSchematic, "B3ADC877 - BF9C - 4A7C - 81EF - 1A12A1F92565",
                       zund::IElementParametersCustomizer)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)
    };
} // namespace tavo
