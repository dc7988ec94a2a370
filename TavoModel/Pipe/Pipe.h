// A pipe. Where it runs is in the position of its element; its inner and outer diameter are those of the segment that
// its type chooses for its nominal diameter.
#pragma once

#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModel/MepCurve/MepCurveKind.h"
#include "TavoModelInterface/IPipe.h"

namespace tavo
{
    class IPipeSegment;

    class Pipe final : public zund::NdbObjectSchematic, public IPipe, public MepCurveKind
    {
        ZUND_PERSISTED(tavo::Pipe, zund::NdbObjectSchematic, "61711193 - C182 - 45B0 - 901C - 44630585EC1F", IPipe)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY_AS("zund::OwnerPtr<IConnectorManager>", 273, zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY_AS("ElementId", 273, zund::ElementId, MepSystemId)
        ZUND_PROPERTY_AS("ElementId", 273, zund::ElementId, PipeInsulationId)
        ZUND_PROPERTY(double, Diameter, 100.0)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum())
        ZUND_PROPERTY(double, TrachealPipeDiameter, 0.0) // of a refrigerant pipe's two lines
        ZUND_PROPERTY(double, FluidPipeDiameter, 0.0)
        ZUND_PROPERTY_AS("ElementId", 273, zund::ElementId, BuildingStoreyId)
        ZUND_PROPERTY(std::wstring, SerialNumber)

    public:
        static Pipe* Create(const PipeInput& input); // null, and nothing left in the document, when it fails

        bool SetOwnerElement(zund::IElement* element) override;
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        bool LastHostQuery() const override { return false; }

        zund::ElementId GetBuildingStoreyId() const override { return m_BuildingStoreyId; }
        bool SetBuildingStoreyId(const zund::ElementId& id) override { return zund::AssignField(this, m_BuildingStoreyId, id); }
        IConnectorManager* GetConnectorManager() override { return zund::FieldForWrite(this, m_ConnectorManager).get(); }
        const IConnectorManager* GetConnectorManager() const override { return m_ConnectorManager.get(); }
        bool SetConnectorManager(zund::OwnerPtr<IConnectorManager> manager) override;
        IConnector* AddCurveConnector(const zund::Vector3d& point) override;
        bool RemoveCurveConnector(int32_t connectorId) override;
        ConnectorDomain GetConnectorDomain() const override { return ConnectorDomain::Piping; }
        zund::ElementId GetMepSystemId() const override { return m_MepSystemId; }
        bool SetMepSystemId(const zund::ElementId& id) override;
        MEPDisciplineId GetMepDiscipline() const override; // that of its system's type
        zund::ElementId GetPipeInsulationId() const override { return m_PipeInsulationId; }
        bool SetPipeInsulationId(const zund::ElementId& id) override { return zund::AssignField(this, m_PipeInsulationId, id); }
        MepCurveSimplifyEnum GetCurveSimplifyEnum() const override { return m_CurveSimplifyEnum; }
        bool SetCurveSimplifyEnum(MepCurveSimplifyEnum value) override { return zund::AssignField(this, m_CurveSimplifyEnum, value); }
        const std::wstring& GetSerialNumber() const { return m_SerialNumber; }
        bool SetSerialNumber(const std::wstring& text) { return zund::AssignField(this, m_SerialNumber, text); }

        // Sizes, in mm. The diameter of a refrigerant pipe follows from those of its two lines, and is refused for itself.
        double GetDiameter() const override { return m_Diameter; }
        bool SetDiameter(double diameter) override;
        double GetTrachealPipeDiameter() const override { return m_TrachealPipeDiameter; }
        bool SetTrachealPipeDiameter(double diameter) override;
        double GetFluidPipeDiameter() const override { return m_FluidPipeDiameter; }
        bool SetFluidPipeDiameter(double diameter) override;
        bool SetDiameterOfRefrigerantPipe(); // the smallest size of the segment that holds both lines, or its largest
        bool SetSectionSize(const PipeInput& input);
        double GetInnerDiameter() const; // the nominal diameter, when the segment has no such size
        double GetOuterDiameter() const;
        zund::ElementId GetPipeSegmentId() const override;
        double GetLength() const;
        double GetSurfaceArea() const;
        std::wstring GetSizeString() const;

        // Heights above the plane that the pipe is associated with: of its graphics, and of its axis at the start and the end.
        // Setting those of the graphics redraws them first, since they may be older than an edit of the same transaction.
        double GetBottomHeight() const;
        bool SetBottomHeight(double height);
        double GetTopHeight() const;
        bool SetTopHeight(double height);
        double GetCenterHeight() const;
        bool SetCenterHeight(double height);
        double GetEndCenterHeight() const;
        double GetSlope() const override;
        bool SetSlope(double slope) override; // moves the end; a vertical pipe has no slope

        RegenDataId GetIndependentParameterUpdateRdId() const override;
        void MarkIndependentParameterUpdateRdId() override;
        RegenDataId GetSectionSizeRdId() const override;
        void MarkSectionSizeRdId() override;
        RegenDataId GetPositionRdId() const override;
        RegenDataId GetReferencePlaneRdId() const override;
        RegenDataId GetSlopeRdId() const override;
        void MarkSlopeRdId() override;
        RegenDataId GetMepSystemChangeRdId() const override;
        void MarkMepSystemChangeRdId() override;
        RegenDataId GetCurveConnectorPositionRdId() const override;

        bool RegenGRep() override;
        void ReportGraphicsInputs(std::vector<RegenDataId>* ids) const override;

    private:
        bool SetLineDiameter(double& field, double diameter);
        const IPipeSegment* FindPipeSegment() const;
        zund::IPositionAssociatedPlane* FindAssociatedPlane() const;
        std::optional<zund::Box3d> FindGraphicsBox() const;
        bool MoveVertically(double distance);
    };
} // namespace tavo
