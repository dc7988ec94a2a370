// An elbow, tee, wye, cross, tap, transition, union or cap between ducts: the data on an instance of a fitting family.
#pragma once

#include "TavoModel/PipingFitting/MepFittingObject.h"
#include "TavoModelInterface/IDuctFitting.h"

namespace tavo
{
    class DuctFitting final : public MepFittingObject<DuctFitting, IDuctFitting>
    {
        friend MepFittingObject;
        ZUND_PERSISTED(tavo::DuctFitting, zund::NdbObjectSchematic, "F0D0F554 - 5728 - 4743 - B64C - 50C1D0E1741E", IDuctFitting)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY(ElementId, ModelViewId) // of a fitting that shows in one view only
        ZUND_PROPERTY(ElementId, MepFittingInsulationId)

    public:
        static constexpr std::initializer_list<FittingPartType> s_Shapes = {FittingPartType::Elbow, FittingPartType::Transition, FittingPartType::Tee,
                                                                            FittingPartType::Tap,   FittingPartType::Cross,      FittingPartType::Cap,
                                                                            FittingPartType::Union, FittingPartType::Wye};
        static DuctFitting* CreateViewDuctFitting(const DuctFittingInput& input, const zund::ElementId& modelViewId)
        {
            return CreateInView(input, modelViewId);
        }

        MEPDisciplineId GetMepDiscipline() const override { return MEPDisciplineId::Mechanical; }
        zund::ElementId GetMepFittingInsulationId() const override { return m_MepFittingInsulationId; }
        bool SetMepFittingInsulationId(const zund::ElementId& id) override { return zund::AssignField(this, m_MepFittingInsulationId, id); }
    };
} // namespace tavo
