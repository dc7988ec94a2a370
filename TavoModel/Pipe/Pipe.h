// A pipe. Where it runs is in the position of its element; its inner and outer diameter are those of the segment that
// its type chooses for its nominal diameter.
#pragma once

#include "TavoModel/MepCurve/MepCurveObject.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModelInterface/IPipe.h"

namespace tavo
{
    class IPipeSegment;

    class Pipe final : public MepCurveObject<Pipe, IPipe>
    {
        friend MepCurveObject;
        ZUND_PERSISTED(tavo::Pipe, zund::NdbObjectSchematic, "61711193 - C182 - 45B0 - 901C - 44630585EC1F", IPipe)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY(ElementId, MepSystemId)
        ZUND_PROPERTY(ElementId, PipeInsulationId)
        ZUND_PROPERTY(double, Diameter, 100.0)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum())
        ZUND_PROPERTY(double, TrachealPipeDiameter, 0.0) // of a refrigerant pipe's two lines
        ZUND_PROPERTY(double, FluidPipeDiameter, 0.0)
        ZUND_PROPERTY(ElementId, BuildingStoreyId)
        ZUND_PROPERTY(std::wstring, SerialNumber)

    public:
        static Pipe* Create(const PipeInput& input); // null, and nothing left in the document, when it fails
        static void AddCalculatedParameters(zund::IElement* element); // those that hydraulic calculation fills in
        static const NativeParameterTable<Pipe>& GetParameters();

        ConnectorDomain GetConnectorDomain() const override { return ConnectorDomain::Piping; }
        MEPDisciplineId GetMepDiscipline() const override; // that of its system's type
        zund::ElementId GetPipeInsulationId() const override { return m_PipeInsulationId; }
        bool SetPipeInsulationId(const zund::ElementId& id) override { return zund::AssignField(this, m_PipeInsulationId, id); }
        zund::ElementId GetInsulationId() const override { return GetPipeInsulationId(); }
        bool SetInsulationId(const zund::ElementId& id) override { return SetPipeInsulationId(id); }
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
        zund::ElementId GetPipeSegmentId() const override { return FindPipeSegmentId(m_Diameter); }
        double GetSurfaceArea() const;
        std::wstring GetSizeString() const;

        void ReportGraphicsInputs(std::vector<RegenDataId>* ids) const override;
        zund::OwnerPtr<IGraphicsElementShapeHolderKey> CreateHolderKey() const override;
        bool AddRiserSymbol(zund::IGraphicsElementShape& shape, GRepNodeIdManager& ids, const zund::IModelView& view) const override;

    private:
        bool SetLineDiameter(double& field, double diameter);
        zund::ElementId FindPipeSegmentId(double diameter) const; // the type's for pipes of this size
        const IPipeSegment* FindPipeSegment(double diameter) const;
    };
} // namespace tavo
