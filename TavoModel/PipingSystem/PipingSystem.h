#pragma once

#include "TavoModel/MepSystem/MepSystemObject.h"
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
        ZUND_PROPERTY(zund::NdbSet<zund::ElementId>, ElementIds)

    public:
        void AddCalculators(zund::ICalculatorCollection* calculators) const override;
        static const MepSystemKind& GetKind();

        double GetFixtureUnits() const override { return m_FixtureUnits; }
        double GetFlow() const override { return m_Flow; }
        double GetStaticPressure() const override { return m_StaticPressure; }
        double GetVolume() const override { return 0; }       // not known
        RegenDataId GetMepSystemUpdateCalculatorRdId() const; // changes when the riser symbols of the type do
    };
} // namespace tavo
