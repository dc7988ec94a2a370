// A pipe of floor heating. Its path is in the position of its element: a plan path on the level, a chain of lines and arcs in
// space, or one line between two points.
#pragma once

#include "TavoModel/MepCurve/MepCurveObject.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModelInterface/ICoilPipe.h"

namespace tavo
{
    class CoilPipe final : public MepCurveObject<CoilPipe, ICoilPipe>
    {
        friend MepCurveObject;
        ZUND_PERSISTED(tavo::CoilPipe, zund::NdbObjectSchematic, "306685CB - 1C59 - 471D - 86D2 - 8E8941E38B12", ICoilPipe)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY(ElementId, MepSystemId)
        ZUND_PROPERTY(ElementId, CoilPipeInsulationId)
        ZUND_PROPERTY(double, Diameter, 100.0)
        ZUND_PROPERTY(ElementId, BuildingStoreyId)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum())
        ZUND_PROPERTY(Bool, IsSingleBody, true) // false once its path had corners that no single tube takes

    public:
        static CoilPipe* Create(const CoilPipeInput& input); // null, and nothing left in the document, when it fails
        static const NativeParameterTable<CoilPipe>& GetParameters();

        ConnectorDomain GetConnectorDomain() const override { return ConnectorDomain::Piping; }
        MEPDisciplineId GetMepDiscipline() const override { return static_cast<MEPDisciplineId>(1); }
        RegenDataId GetCurveConnectorPositionRdId() const override { return {}; }
        zund::ElementId GetInsulationId() const override { return m_CoilPipeInsulationId; }
        bool SetInsulationId(const zund::ElementId& id) override { return SetCoilPipeInsulationId(id); }
        zund::ElementId GetCoilPipeInsulationId() const override { return m_CoilPipeInsulationId; }
        bool SetCoilPipeInsulationId(const zund::ElementId& id) override { return zund::AssignField(this, m_CoilPipeInsulationId, id); }
        zund::ElementId GetCoilPipeSegmentId() const override;
        double GetDiameter() const override { return m_Diameter; }
        bool SetDiameter(double diameter) override;
        std::wstring GetSizeString() const;

        const zund::IPolyCurve* GetCoilPipePath() const override;
        std::vector<zund::OwnerPtr<zund::ICurve3d>> GetCoilPipePath3d() const override;
        bool SetCoilPipePath(zund::OwnerPtr<zund::IPolyCurve>) override { return zund::Warn(L"还没支持SetCoilPipePath"); }
        double GetLength() const override;
        double GetTotalLength() const override;
        zund::Vector3d GetStartPoint() const override;
        zund::Vector3d GetEndPoint() const override;
        // The rest of the path stays where it is.
        bool SetStartPoint(const zund::Vector3d& start) override;
        bool SetEndPoint(const zund::Vector3d& end) override;
        bool SetStartAndEndPoint(const zund::Vector3d& start, const zund::Vector3d& end) override;
        // What the coil pipe is joined to follows.
        bool SetAssociatedPlaneId(const zund::ElementId& id) override;
        bool SetBottomOffset(double offset) override;

        bool RegenGRep() override;
    };
} // namespace tavo
