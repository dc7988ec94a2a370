/*
 * Declares a pipe's insulation and the components attached to its element. PipeInsulation holds
 * the id of its host pipe, and the shared base templates reach the pipe through the Host alias and
 * the host id. The regeneration, parameter and copy components mostly bind shared insulation
 * behaviour to a persisted class of their own.
 */
#pragma once

#include "TavoModel/MepCurve/MepCurveInsulationObject.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/IPipeInsulation.h"

namespace tavo
{
    class PipeInsulation final : public MepCurveInsulationObject<PipeInsulation, IPipeInsulation>
    {
        // Both base templates are friends because they work on the private members of the class
        // derived from them.
        template <class, class>
        friend class InsulationObject;
        template <class, class>
        friend class MepCurveInsulationObject;
        ZUND_PERSISTED(tavo::PipeInsulation, zund::NdbObjectSchematic, "127292B0 - AFFB - 4EC0 - 834F - 4704CE8A3786", IPipeInsulation)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, PipeId)
        ZUND_PROPERTY(ElementId, MepSystemId)
        ZUND_PROPERTY(double, Thickness, 0.0)
        ZUND_PROPERTY(ElementId, BuildingStoreyId)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum()) // stored, but without a meaning

    public:
        using Host = IPipe;
        static PipeInsulation* Create(const PipeInsulationInput& input);

        zund::ElementId GetHostId() const override { return m_PipeId; }
        // Stores the host on this side only; PipeInsulation::Create sets the matching id on the
        // pipe.
        bool SetHostId(const zund::ElementId& id) { return zund::AssignField(this, m_PipeId, id); }
        std::wstring GetInsulationSize() const override;
        bool RegenGRep() override;
    };

    // Holds a platform default regeneration component as a property of its own beside the shared
    // insulation behaviour, which it gets by passing itself to the base template.
    class PipeInsulationRegenerationComponent final : public InsulationRegeneration<PipeInsulationRegenerationComponent>
    {
        friend InsulationRegeneration;
        ZUND_PERSISTED(tavo::PipeInsulationRegenerationComponent, zund::NdbObjectSchematic, "D0F2BF2A - 7253 - 4F07 - 8432 - 713E2BAD3A7C",
                       zund::IElementRegenerationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementRegenerationComponent>, ElementRegenerationBehavior,
                      zund::IElementRegenerationComponent::CreateDefaultRegenerationComponent())
    };

    class PipeInsulationParametersCustomizer final : public InsulationParametersCustomizer
    {
        ZUND_PERSISTED(tavo::PipeInsulationParametersCustomizer, zund::NdbObjectSchematic, "0CA6CF9A - 5A40 - 4BD1 - B21A - 5E8F73C181BF",
                       zund::IElementParametersCustomizer)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)
    };

    // The owner property is called pOwnerElement here, unlike in the other classes, and
    // TAVO_COMPONENT_OWNER must be given that same name.
    class PipeInsulationCopyStrategyComponent final : public InsulationCopyStrategy
    {
        ZUND_PERSISTED(tavo::PipeInsulationCopyStrategyComponent, zund::NdbObjectSchematic, "4BC58D26 - 3243 - 413E-97BC - 48DDD4AA4DDC",
                       zund::IElementCopyStrategyComponent)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(pOwnerElement)
    };
} // namespace tavo
