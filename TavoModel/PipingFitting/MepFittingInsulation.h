// The insulation around a fitting: of its shape, thicker all round.
#pragma once

#include "TavoModel/MepCurve/InsulationObject.h"
#include "TavoModelInterface/IMepFittingInsulation.h"

namespace tavo
{
    class IMepFitting;

    // The data on an insulation element. It is handed to its own base as a template argument, so
    // the shared insulation code can work on this class directly.
    class MepFittingInsulation final : public InsulationObject<MepFittingInsulation, IMepFittingInsulation>
    {
        // Gives the base template access to the members here that are not public.
        friend InsulationObject;
        // The property names below belong to the stored data. Renaming one needs a new schema
        // version with a rename change, as was done from PipeId to MepFittingId.
        ZUND_PERSISTED(tavo::MepFittingInsulation, zund::NdbObjectSchematic, "C7EAC244 - 8669 - 4285 - B4CF - C5838B7B0F67", IMepFittingInsulation)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, MepFittingId)
        ZUND_PROPERTY(ElementId, MepSystemId)
        ZUND_PROPERTY(double, Thickness, 0.0)
        ZUND_PROPERTY(ElementId, BuildingStoreyId)

    public:
        // Null when the input has no document, when its host is not a fitting or when the element
        // cannot be made. On success the fitting has been given the new id as well.
        static MepFittingInsulation* Create(const MepFittingInsulationInput& input);
        static void Copy(const IMepFitting& former, const zund::ElementId& fittingId); // onto the fitting that takes the place of the former one

        zund::ElementId GetMepFittingId() const override { return m_MepFittingId; }
        // The host is the fitting, so this and GetMepFittingId read the same field.
        zund::ElementId GetHostId() const override { return m_MepFittingId; }
        // Changes this side of the link only. The insulation id kept by the fitting is set
        // separately, as Create does.
        bool SetHostId(const zund::ElementId& id) { return zund::AssignField(this, m_MepFittingId, id); }
        zund::ElementId GetBuildingStoreyId() const { return m_BuildingStoreyId; }
        bool SetBuildingStoreyId(const zund::ElementId& id) { return zund::AssignField(this, m_BuildingStoreyId, id); }
        zund::ElementId GetMepSystemId() const { return m_MepSystemId; }
        bool RegenGRep() override;
    };

    // Holds a default regeneration component of its own in ElementRegenerationBehavior, created
    // together with this object and owned by it.
    class MepFittingInsulationRegenerationComponent final : public InsulationRegeneration<MepFittingInsulationRegenerationComponent>
    {
        friend InsulationRegeneration;
        ZUND_PERSISTED(tavo::MepFittingInsulationRegenerationComponent, zund::NdbObjectSchematic, "44D733B1 - 4B6A - 46D8 - A20C - 4DF7047CF5DE",
                       zund::IElementRegenerationComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementRegenerationComponent>, ElementRegenerationBehavior,
                      zund::IElementRegenerationComponent::CreateDefaultRegenerationComponent())
    };

    // Adds only the stored identity and the owner; how the parameters behave comes from the base.
    class MepFittingInsulationParametersCustomizer final : public InsulationParametersCustomizer
    {
        ZUND_PERSISTED(tavo::MepFittingInsulationParametersCustomizer, zund::NdbObjectSchematic, "D98A8823 - A24B - 450F - AC29 - B7BEA35C26BE",
                       zund::IElementParametersCustomizer)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)
    };

    // The name given to TAVO_COMPONENT_OWNER has to match the property above it: pOwnerElement
    // here, OwnerElement in the customizer.
    class MepFittingInsulationCopyStrategyComponent final : public InsulationCopyStrategy
    {
        ZUND_PERSISTED(tavo::MepFittingInsulationCopyStrategyComponent, zund::NdbObjectSchematic, "AC04C407 - CF38 - 43EB - 8EC0 - 454A94476651",
                       zund::IElementCopyStrategyComponent)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(pOwnerElement)
    };
} // namespace tavo
