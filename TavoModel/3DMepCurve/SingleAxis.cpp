/*
 * Models an arrow as a cylinder with an optional cone on its end and shows both in one colour.
 * RegenGRep builds the shaft first and asks CreateConeBody for the head just when there is a
 * shaft. Both place themselves by the same origin, direction and heights, so the head's base meets
 * the shaft's end. The solids then go to GizmoGraphics together.
 */
#include "TavoModel/3DMepCurve/SingleAxis.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::SingleAxis)

namespace tavo
{
    void SingleAxis::SetInput(const SingleAxisInput& input)
    {
        m_OriginPoint = input.OriginPoint;
        m_Direction = input.Direction;
        m_Name = input.Name;
        m_AxisColor = input.AxisColor;
        m_CylinderRadius = input.CylinderRadius;
        m_CylinderHeight = input.CylinderHeight;
        m_CylinderReverseHeight = input.CylinderReverseHeight;
        m_ConeRadius = input.ConeRadius;
        m_ConeHeight = input.ConeHeight;
        m_Scale = input.Scale;
    }

    OwnerPtr<IBody> SingleAxis::CreateConeBody() const
    {
        if (m_ConeHeight == 0 || m_ConeRadius == 0)
            return nullptr;
        // The reverse height shifts the shaft back without lengthening it: with heights of 1000
        // and 200 it runs from -200 to 800 along the direction, and the head starts at 800. This
        // formula must match the shaft's end in RegenGRep.
        const Vector3d base = m_OriginPoint + m_Direction * (m_CylinderHeight - m_CylinderReverseHeight);
        const OwnerPtr<IPolyCurve> opPolyCurve = IPolyCurve::Create({Vector2d(0, 0), Vector2d(m_ConeRadius, 0), Vector2d(0, m_ConeHeight), Vector2d(0, 0)});
        const OwnerPtr<ILine2d> opAxis2d = ILine2d::Create(Vector2d(0, 0), Vector2d(0, m_ConeHeight));
        if (!opPolyCurve || !opAxis2d)
            return Warn(L"opPolyCurve为空");
        const OwnerPtr<IPolygon> opPolygon = IPolygon::Create();
        opPolygon->AddLoop(opPolyCurve.get());
        // The profile's Y axis is the arrow's direction. Which perpendicular serves as X doesn't
        // matter, because the triangle is turned through a full circle.
        const Coordinate3d profileFrame(base, Coordinate3d(base, m_Direction).GetX(), m_Direction);
        OwnerPtr<IBody> cone = QoBodyBuilder::CreateRevolveBody(profileFrame, opPolygon.get(), opAxis2d.get(), 0, Constants::MATH_2PI);
        return cone ? std::move(cone) : Warn(L"opGeometrySphereBody为空");
    }

    void SingleAxis::RegenGRep()
    {
        std::vector<OwnerPtr<IGraphicsBRepBody>> solids;
        OwnerPtr<IBody> shaft =
            QoBodyBuilder::CreateSolidCylinder(m_OriginPoint - m_Direction * m_CylinderReverseHeight,
                                               m_OriginPoint + m_Direction * (m_CylinderHeight - m_CylinderReverseHeight), m_CylinderRadius);
        // Without a shaft the list stays empty, and DrawSolids then replaces the former picture
        // with an empty one. A missing head is no obstacle: the shaft is shown alone.
        if (shaft)
        {
            solids.push_back(IGraphicsBRepBody::Create(std::move(shaft)));
            if (OwnerPtr<IBody> cone = CreateConeBody())
                solids.push_back(IGraphicsBRepBody::Create(std::move(cone)));
        }
        else
            Warn(L"pCylinderBody不能为空");
        for (const OwnerPtr<IGraphicsBRepBody>& solid : solids)
            for (int i = 0; i < solid->GetEdgeCount(); ++i)
                if (solid->GetEdge(i)->IsHideable())
                    GizmoGraphics::SetEdgeState(*solid->GetEdge(i), GraphicsDisplayState::Hidden);
        GizmoGraphics::DrawSolids(m_pOwnerElement, std::move(solids), m_AxisColor);
    }
} // namespace tavo
