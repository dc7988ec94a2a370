// A duct, round or rectangular as its type says. Where it runs is in the position of its element; a rectangular one also knows
// what its upper side looks to, and which of its sides stay in place when it gets another size.
#pragma once

#include "TavoModel/MepCurve/RectangularCurveObject.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModelInterface/IDuct.h"

namespace tavo
{
    class Duct final : public RectangularCurveObject<Duct, IDuct>
    {
        friend MepCurveObject;
        friend RectangularCurveObject;
        ZUND_PERSISTED(tavo::Duct, zund::NdbObjectSchematic, "EAA6873A - 4932 - 4D69 - A406 - 5722B7FCEB8D", IDuct)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, MepSystemId)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY(double, Diameter, 0.0)
        ZUND_PROPERTY(double, Width, 0.0)
        ZUND_PROPERTY(double, Height, 0.0)
        ZUND_PROPERTY(ElementId, DuctInsulationId)
        ZUND_PROPERTY(zund::Vector3d, CurveNormal, zund::Vector3d::UnitZ)
        ZUND_PROPERTY(ElementId, BuildingStoreyId)
        ZUND_PROPERTY(tavo::HorizontalAlignment, HorizontalAlignment, tavo::HorizontalAlignment::Centre)
        ZUND_PROPERTY(tavo::VerticalAlignment, VerticalAlignment, tavo::VerticalAlignment::Middle)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum())
        ZUND_PROPERTY(std::wstring, SerialNumber)

    public:
        static Duct* Create(const DuctInput& input);                  // null, and nothing left in the document, when it fails
        static void AddCalculatedParameters(zund::IElement* element); // those that hydraulic calculation fills in
        static const NativeParameterTable<Duct>& GetParameters();

        ConnectorDomain GetConnectorDomain() const override { return ConnectorDomain::Duct; }
        MEPDisciplineId GetMepDiscipline() const override { return MEPDisciplineId::Mechanical; }
        zund::ElementId GetDuctInsulationId() const override { return m_DuctInsulationId; }
        bool SetDuctInsulationId(const zund::ElementId& id) override { return zund::AssignField(this, m_DuctInsulationId, id); }
        zund::ElementId GetInsulationId() const override { return GetDuctInsulationId(); }
        bool SetInsulationId(const zund::ElementId& id) override { return SetDuctInsulationId(id); }
        const std::wstring& GetSerialNumber() const { return m_SerialNumber; }
        bool SetSerialNumber(const std::wstring& text) { return zund::AssignField(this, m_SerialNumber, text); }

        // --- the section: sizes in mm. A round duct has a diameter alone, the others a width and a height ---
        SectionType GetSectionType() const; // that of its type
        void FollowType() override;         // with another section it is as wide as it was until it gets its own sizes
        double GetDiameter() const override { return m_Diameter; }
        bool SetDiameter(double diameter) override; // about the axis, and centred from then on
        bool SetWidth(double width) override;       // the side that the alignment names stays, and the axis moves
        bool SetHeight(double height) override;
        std::optional<zund::Vector3d> GetSectionUp() const override; // the normal, square to the duct
        std::wstring GetSizeString() const;
        double GetEquivalentDiameter() const; // of a round duct with the same loss of pressure
        double GetHydraulicDiameter() const;
        double GetSurfaceArea() const;

        int GetBodyDetailLevel() const override { return MediumDetail; }
        void ReportGraphicsInputs(std::vector<RegenDataId>* ids) const override { ids->push_back(GetSlopeRdId()); }
        zund::OwnerPtr<IGraphicsElementShapeHolderKey> CreateHolderKey() const override; // ducts of the third shape have no body
        bool AddGraphics(zund::IGraphicsElementShape& shape, GRepNodeIdManager& ids, const MepCurve2dConnectedPoints& points) const override;
        bool AddRiserSymbol(zund::IGraphicsElementShape& shape, GRepNodeIdManager& ids, const zund::IModelView& view) const override;

    private:
        bool SetSideOfAny(double& side, double size, zund::Vector3d (*getMove)(const IMepCurve&, double));
    };
} // namespace tavo
