// A conduit for wires. Where it runs is in the position of its element; its inner and outer diameter are those that the standard
// of its type lists for its nominal diameter.
#pragma once

#include "TavoModel/MepCurve/MepCurveObject.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModelInterface/IConduit.h"
#include "TavoModelInterface/MepSizes.h"

namespace tavo
{
    class Conduit final : public MepCurveObject<Conduit, IConduit>
    {
        friend MepCurveObject;
        ZUND_PERSISTED(tavo::Conduit, zund::NdbObjectSchematic, "ee726773 - e164 - 4104 - a9f6 - 56483caa434d", IConduit)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, MepSystemId)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY(double, Diameter, 0.0)
        ZUND_PROPERTY(LayingMode, LayingMode, LayingMode())
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum())
        ZUND_PROPERTY(ElementId, BuildingStoreyId)

    public:
        static Conduit* Create(const ConduitInput& input); // null, and nothing left in the document, when it fails
        static const NativeParameterTable<Conduit>& GetParameters();

        ConnectorDomain GetConnectorDomain() const override { return ConnectorDomain::Conduit; }
        MEPDisciplineId GetMepDiscipline() const override { return MEPDisciplineId::Electrical; }
        double GetDiameter() const override { return m_Diameter; }
        bool SetDiameter(double diameter) override;
        double GetInnerDiameter() const; // the nominal diameter, when the standard has no such size
        double GetOuterDiameter() const;
        tavo::LayingMode GetLayingMode() const override { return m_LayingMode; }
        bool SetLayingMode(tavo::LayingMode mode) override { return zund::AssignField(this, m_LayingMode, mode); }

        zund::OwnerPtr<IGraphicsElementShapeHolderKey> CreateHolderKey() const override;
        bool AddRiserSymbol(zund::IGraphicsElementShape& shape, GRepNodeIdManager& ids, const zund::IModelView& view) const override;

    private:
        double FindSize(double (IConduitSize::*getDiameter)() const) const;
    };
} // namespace tavo
