// An elbow, tee, cross, transition or union between conduits: the data on an instance of a fitting family.
#pragma once

#include "TavoModel/PipingFitting/MepFittingObject.h"
#include "TavoModelInterface/IConduitFitting.h"

namespace tavo
{
    class ConduitFitting final : public MepFittingObject<ConduitFitting, IConduitFitting>
    {
        friend MepFittingObject;
        ZUND_PERSISTED(tavo::ConduitFitting, zund::NdbObjectSchematic, "48F093D1 - 00FB - 4C96 - 92FC - 432F17E1DE3B", IConduitFitting)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY(ElementId, ModelViewId) // of a fitting that shows in one view only

    public:
        static constexpr std::initializer_list<FittingPartType> s_Shapes = {FittingPartType::Elbow, FittingPartType::Transition, FittingPartType::Tee,
                                                                            FittingPartType::Cross, FittingPartType::Union};
        static ConduitFitting* CreateViewConduitFitting(const ConduitFittingInput& input, const zund::ElementId& modelViewId)
        {
            return CreateInView(input, modelViewId);
        }

        MEPDisciplineId GetMepDiscipline() const override { return MEPDisciplineId::Electrical; }
    };
} // namespace tavo
