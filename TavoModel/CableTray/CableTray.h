// A cable tray: a channel, or a ladder of two rails and rungs, as its type says. Where it runs is in the position of its element;
// the tray knows what its open side looks to, and which of its sides stay in place when it gets another size.
#pragma once

#include "TavoModel/MepCurve/RectangularCurveObject.h"
#include "TavoModel/MepElement/NativeParameterTable.h"
#include "TavoModelInterface/ICableTray.h"

namespace tavo
{
    class CableTray final : public RectangularCurveObject<CableTray, ICableTray>
    {
        friend MepCurveObject;
        friend RectangularCurveObject;
        static constexpr double WidthOfNew = 200;
        static constexpr double HeightOfNew = 50;
        static constexpr double RungSpaceOfNew = 200;
        static constexpr double RungSizeOfNew = 25;
        ZUND_PERSISTED(tavo::CableTray, zund::NdbObjectSchematic, "D47FF8FE - 0B7D - 4DC0 - BA9F - F2D889D4BBDC", ICableTray)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, MepSystemId)
        ZUND_PROPERTY(zund::OwnerPtr<IConnectorManager>, ConnectorManager, new tavo::ConnectorManager)
        ZUND_PROPERTY(double, Width, WidthOfNew)
        ZUND_PROPERTY(double, Height, HeightOfNew)
        ZUND_PROPERTY(zund::Vector3d, CurveNormal, zund::Vector3d::UnitZ)
        ZUND_PROPERTY(double, RungSpace, RungSpaceOfNew)
        ZUND_PROPERTY(double, RungWidth, RungSizeOfNew) // along the tray
        ZUND_PROPERTY(double, RungHeight, RungSizeOfNew)
        ZUND_PROPERTY(double, Thickness, 2.5) // of a channel's walls, or of a ladder's rails
        ZUND_PROPERTY(Bool, HasFireProofCoating, false)
        ZUND_PROPERTY(tavo::HorizontalAlignment, HorizontalAlignment, tavo::HorizontalAlignment::Centre)
        ZUND_PROPERTY(tavo::VerticalAlignment, VerticalAlignment, tavo::VerticalAlignment::Middle)
        ZUND_PROPERTY(MepCurveSimplifyEnum, CurveSimplifyEnum, MepCurveSimplifyEnum())
        ZUND_PROPERTY(ElementId, BuildingStoreyId)
        ZUND_PROPERTY(tavo::CableTrayUsage, CableTrayUsage, tavo::CableTrayUsage::Default)

    public:
        static CableTray* Create(const CableTrayInput& input); // null, and nothing left in the document, when it fails
        static const NativeParameterTable<CableTray>& GetParameters();

        ConnectorDomain GetConnectorDomain() const override { return ConnectorDomain::CableTray; }
        MEPDisciplineId GetMepDiscipline() const override { return MEPDisciplineId::Electrical; }
        bool GetHasFireProofCoating() const override { return m_HasFireProofCoating; }
        bool SetHasFireProofCoating(bool hasCoating) override { return zund::AssignField(this, m_HasFireProofCoating, hasCoating); }
        tavo::CableTrayUsage GetCableTrayUsage() const override { return m_CableTrayUsage; }
        bool SetCableTrayUsage(tavo::CableTrayUsage usage) override { return zund::AssignField(this, m_CableTrayUsage, usage); }

        // --- the section: sizes in mm ---
        void FollowType() override;           // what has no place between the walls of the new one is as large as a new tray
        bool SetWidth(double width) override; // the side that the alignment names stays, and the axis moves
        bool SetHeight(double height) override;
        double GetThickness() const; // a tray whose type has another shape now has the thickness of that
        void SetThickness(const double& thickness);
        double GetRungSpace() const override { return m_RungSpace; }
        bool SetRungSpace(double space) override;
        std::optional<zund::Vector3d> GetSectionUp() const override; // the normal, square to the tray

        int GetBodyDetailLevel() const override { return MediumDetail; }
        bool EndsAtSymbols(int detailLevel) const override { return detailLevel == CoarseDetail; }
        bool IsShapeShared() const override;
        zund::OwnerPtr<IGraphicsElementShapeHolderKey> CreateHolderKey() const override;
        bool RegenGRep() override;
        bool AddGraphics(zund::IGraphicsElementShape& shape, GRepNodeIdManager& ids, const MepCurve2dConnectedPoints& points) const override;
        bool AddRiserSymbol(zund::IGraphicsElementShape& shape, GRepNodeIdManager& ids, const zund::IModelView& view) const override;

    private:
        static constexpr double Clearance = 3; // what remains between the walls, and above the bottom
        double GetLeastWidth() const { return 2 * GetThickness() + Clearance; }
        double GetLeastHeight() const { return GetThickness() + Clearance; }
        bool AddBodies(zund::IGraphicsElementShape& shape, GRepNodeIdManager& ids, const MepCurve2dConnectedPoints& points) const;
        zund::OwnerPtr<zund::IGraphicsBRepBody> CreateChannel(const zund::Coordinate3d& frame, double length) const;
        std::vector<zund::OwnerPtr<zund::IGraphicsBRepBody>> CreateLadder(const zund::Coordinate3d& frame, double length) const;
    };
} // namespace tavo
