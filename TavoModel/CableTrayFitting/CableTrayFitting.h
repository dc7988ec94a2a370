// An elbow, tee, cross, transition or union between cable trays: the data on an instance of a fitting family. It opens to where
// its trays open.
#pragma once

#include "TavoModel/PipingFitting/MepFittingObject.h"
#include "TavoModelInterface/ICableTrayFitting.h"

namespace tavo
{
    class CableTrayFitting final : public MepFittingObject<CableTrayFitting, ICableTrayFitting>
    {
        friend MepFittingObject;
        ZUND_PERSISTED(tavo::CableTrayFitting, zund::NdbObjectSchematic, "6031A49D - 07E8 - 478B - 8F1E - F3C5F763A8C5", ICableTrayFitting)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY(ElementId, ModelViewId) // of a fitting that shows in one view only
        ZUND_PROPERTY(tavo::CableTrayUsage, CableTrayUsage, tavo::CableTrayUsage())

    public:
        static constexpr AllCableTrayShapes s_Shapes{};
        static CableTrayFitting* CreateViewCableTrayFitting(const CableTrayFittingInput& input, const zund::ElementId& modelViewId)
        {
            return CreateInView(input, modelViewId);
        }

        MEPDisciplineId GetMepDiscipline() const override { return MEPDisciplineId::Electrical; }
        tavo::CableTrayUsage GetCableTrayUsage() const override { return m_CableTrayUsage; }
        bool SetCableTrayUsage(tavo::CableTrayUsage usage) override { return zund::AssignField(this, m_CableTrayUsage, usage); }
    };
} // namespace tavo
