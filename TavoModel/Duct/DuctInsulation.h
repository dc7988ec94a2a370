/*
 * Declares the stored data of a duct's insulation and the three components that serve its element.
 * Most of the behaviour sits in base templates shared with other insulations, and these classes
 * supply the persisted fields and the duct's own types. The insulation refers to its duct by id,
 * not by pointer, so the duct is looked up when it is needed.
 */
#pragma once

#include "TavoModel/MepCurve/MepCurveInsulationObject.h"
#include "TavoModelInterface/IDuct.h"
#include "TavoModelInterface/IDuctInsulation.h"

namespace tavo
{
    // Passes itself to its base, so that shared code can work on the concrete fields and on Host.
    class DuctInsulation final : public MepCurveInsulationObject<DuctInsulation, IDuctInsulation>
    {
        // The base templates are friends so that they can reach the non-public members declared by
        // the macros.
        template <class, class>
        friend class InsulationObject;
        template <class, class>
        friend class MepCurveInsulationObject;
        ZUND_PERSISTED(tavo::DuctInsulation, zund::NdbObjectSchematic, "5BF08B47 - 6573 - 493C - 89DF - 893C8CFD4E0F", IDuctInsulation)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, DuctId)
        ZUND_PROPERTY(ElementId, MepSystemId)
        ZUND_PROPERTY(double, Thickness, 0.0)
        ZUND_PROPERTY(ElementId, BuildingStoreyId)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum()) // stored, but without a meaning

    public:
        using Host = IDuct;
        // Also records the new insulation's id on the duct.
        static DuctInsulation* Create(const DuctInsulationInput& input);

        // GetHostId and SetHostId give the shared code one name for what is stored here as DuctId.
        zund::ElementId GetHostId() const override { return m_DuctId; }
        bool SetHostId(const zund::ElementId& id) { return zund::AssignField(this, m_DuctId, id); }
        std::wstring GetInsulationSize() const override;
        // Must run again after the duct's size, ends or thickness change, since the body is built
        // from their values at that moment.
        bool RegenGRep() override;
    };

    // Starts out holding the platform's default regeneration component as its behaviour.
    class DuctInsulationRegenerationComponent final : public InsulationRegeneration<DuctInsulationRegenerationComponent>
    {
        friend InsulationRegeneration;
        ZUND_PERSISTED(tavo::DuctInsulationRegenerationComponent, zund::NdbObjectSchematic, "9E5273B0 - 6351 - 4F37 - BD43 - 111946B08F3D",
                       zund::IElementRegenerationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementRegenerationComponent>, ElementRegenerationBehavior,
                      zund::IElementRegenerationComponent::CreateDefaultRegenerationComponent())
    };

    class DuctInsulationParametersCustomizer final : public InsulationParametersCustomizer
    {
        ZUND_PERSISTED(tavo::DuctInsulationParametersCustomizer, zund::NdbObjectSchematic, "DE81662C - 2AC0 - 4ED5 - A8F1 - 5A731B7BE132",
                       zund::IElementParametersCustomizer)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)
    };

    // The owner field is named pOwnerElement here, unlike in the two components above, and the
    // owner macro has to name the same field.
    class DuctInsulationCopyStrategyComponent final : public InsulationCopyStrategy
    {
        ZUND_PERSISTED(tavo::DuctInsulationCopyStrategyComponent, zund::NdbObjectSchematic, "4336273F - 98FA - 478D - A051 - 1C4B8F27D361",
                       zund::IElementCopyStrategyComponent)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(pOwnerElement)
    };
} // namespace tavo
