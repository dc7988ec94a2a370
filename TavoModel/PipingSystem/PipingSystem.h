/*
 * Declares a piping system and the panel for its parameters. The system stores fixture units, flow
 * and static pressure as fields, along with a set of element ids. The base templates take
 * PipingSystem as their argument, and the static functions declared here supply what is particular
 * to piping: the kind, the parameter table and the panel.
 */
#pragma once

#include "TavoModel/MepSystem/MepSystemObject.h"
#include "TavoModel/MepSystem/MepSystemPanel.h"
#include "TavoModelInterface/IPipingSystem.h"

namespace tavo
{
    class PipingSystem final : public MepSystemObject<PipingSystem, IPipingSystem>
    {
        friend MepSystemObject;
        ZUND_PERSISTED(tavo::PipingSystem, zund::NdbObjectSchematic, "C984F99A - 8598 - 4CB2 - A273 - 1AAE9DB32492", IPipingSystem)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(double, FixtureUnits, 0.0)
        ZUND_PROPERTY(double, Flow, 0.0)
        ZUND_PROPERTY(double, StaticPressure, 0.0)
        ZUND_PROPERTY_AS(L"zund::NdbSet<zund::ElementId>", zund::NdbShared<zund::NdbSet<zund::ElementId>>, ElementIds)

    public:
        static void AttachPanel(zund::IElement& element);
        // The rows of this table name the getters and setters below, so a change to one of their
        // signatures has to fit the table as well.
        static const NativeParameterTable<PipingSystem>& GetParameters();
        void AddCalculators(zund::ICalculatorCollection* calculators) const override;
        static const MepSystemKind& GetKind();

        double GetFixtureUnits() const override { return m_FixtureUnits; }
        bool SetFixtureUnits(double value) { return zund::AssignField(this, m_FixtureUnits, value); }
        double GetFlow() const override { return m_Flow; }
        bool SetFlow(double value) { return zund::AssignField(this, m_Flow, value); }
        double GetStaticPressure() const override { return m_StaticPressure; }
        bool SetStaticPressure(double value) { return zund::AssignField(this, m_StaticPressure, value); }
        double GetVolume() const override { return 0; }       // not known
        RegenDataId GetMepSystemUpdateCalculatorRdId() const; // changes when the riser symbols of the type do
    };

    // Its behaviour comes from MepSystemPanel. It is still a persisted class with an identity of
    // its own, and PipingSystem::AttachPanel creates the instances.
    class PipingSystemCustomizableParameterBehavior final : public MepSystemPanel<PipingSystem>
    {
        ZUND_PERSISTED(tavo::PipingSystemCustomizableParameterBehavior, zund::NdbObjectSchematic, "8FF39618 - 3A64 - 4423 - 993C - C78BD162BF28",
                       zund::IElementParametersCustomizer)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)
    };
} // namespace tavo
