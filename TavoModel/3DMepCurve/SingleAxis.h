// An arrow of the coordinate axes: a shaft and its head.
#pragma once

#include "TavoModel/3DMepCurve/GizmoObject.h"

namespace tavo
{
    // Keeps the measures of the arrow, from which RegenGRep builds shaft and head anew. The
    // direction is used as it comes, so it needs length 1 for the heights to be true lengths.
    class SingleAxis final : public GizmoAxis<SingleAxis, ISingleAxis, SingleAxisInput>
    {
        friend GizmoObject;
        // GizmoAxis calls SetInput from UpdateInput and writes the parent in Create, so it needs
        // access as well.
        friend GizmoAxis;
        ZUND_PERSISTED(tavo::SingleAxis, zund::NdbObjectSchematic, "05C3CB7E - 2B2E - 598B - 7FBE - B56015B9D60C", ISingleAxis)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, ParentId)
        ZUND_PROPERTY(zund::Vector3d, OriginPoint)
        ZUND_PROPERTY(zund::Vector3d, Direction)
        ZUND_PROPERTY(std::wstring, Name)
        ZUND_PROPERTY(zund::Color, AxisColor)
        ZUND_PROPERTY(double, CylinderRadius, 0.0)
        ZUND_PROPERTY(double, CylinderHeight, 0.0)
        ZUND_PROPERTY(double, CylinderReverseHeight, 0.0)
        ZUND_PROPERTY(double, ConeRadius, 0.0)
        ZUND_PROPERTY(double, ConeHeight, 0.0)
        ZUND_PROPERTY(double, ArcRadius, 0.0) // unused
        ZUND_PROPERTY(double, Scale, 0.0)     // kept only, as in all gizmos

    public:
        std::wstring GetName() const override { return m_Name; }
        // Not part of what SetInput copies: Create sets it, and ReportParents passes it on as a
        // strong parent.
        ElementId GetParentId() const override { return m_ParentId; }
        zund::Vector3d GetOriginPoint() const override { return m_OriginPoint; }
        zund::Vector3d GetDirection() const override { return m_Direction; }
        zund::Color GetAxisColor() const override { return m_AxisColor; }
        double GetCylinderRadius() const override { return m_CylinderRadius; }
        double GetCylinderHeight() const override { return m_CylinderHeight; }
        // The part of the cylinder's height that lies behind the origin point, not an addition to
        // it.
        double GetCylinderReverseHeight() const override { return m_CylinderReverseHeight; }
        double GetConeRadius() const override { return m_ConeRadius; }
        double GetConeHeight() const override { return m_ConeHeight; }
        double GetScale() const override { return m_Scale; }
        // Public because the owner of the arrow calls it after UpdateInput, which changes fields
        // without redrawing.
        void RegenGRep() override;

    private:
        // Writes the fields without notifying; UpdateInput puts the notifications around it when
        // the arrow exists already.
        void SetInput(const SingleAxisInput& input);
        zund::OwnerPtr<zund::IBody> CreateConeBody() const; // null for an axis without a head
    };
} // namespace tavo
