// An elbow, tee, cross, tap, transition, union, cap or trap between pipes: the data on an instance of a fitting family.
// Its connectors come from the family, its sizes and its place from the pipes that it joins.
#pragma once

#include "TavoModel/PipingFitting/MepFittingObject.h"
#include "TavoModelInterface/IPipeFitting.h"

namespace tavo
{
    class PipeFitting final : public MepFittingObject<PipeFitting, IPipeFitting>
    {
        friend MepFittingObject;
        ZUND_PERSISTED(tavo::PipeFitting, zund::NdbObjectSchematic, "30E97CD3 - 5E58 - 4B5B - A5B0 - 11DEB7BEA68F", IPipeFitting)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, MepFittingInsulationId)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY(ElementId, ModelViewId) // of a fitting that shows in one view only

    public:
        static constexpr std::initializer_list<FittingPartType> s_Shapes = {FittingPartType::Elbow, FittingPartType::Transition, FittingPartType::Tee,
                                                                            FittingPartType::Tap,   FittingPartType::Cross,      FittingPartType::Cap,
                                                                            FittingPartType::Trap,  FittingPartType::Union};
        static PipeFitting* CreateViewPipeFitting(const PipeFittingInput& input, const zund::ElementId& modelViewId)
        {
            return CreateInView(input, modelViewId);
        }

        MEPDisciplineId GetMepDiscipline() const override; // that of its system's type
        zund::ElementId GetMepFittingInsulationId() const override { return m_MepFittingInsulationId; }
        bool SetMepFittingInsulationId(const zund::ElementId& id) override { return zund::AssignField(this, m_MepFittingInsulationId, id); }
    };
} // namespace tavo
