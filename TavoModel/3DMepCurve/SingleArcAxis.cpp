/*
 * Models a quarter ring as a solid and shows it in one colour. RegenGRep has CreateArcAxisBody
 * revolve a small circle about an axis through the origin point, wraps the result for display,
 * sets its edges and passes it to GizmoGraphics. When no body comes back, it warns and the former
 * picture stays.
 */
#include "TavoModel/3DMepCurve/SingleArcAxis.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::SingleArcAxis)

namespace tavo
{
    void SingleArcAxis::SetInput(const SingleArcAxisInput& input)
    {
        m_OriginPoint = input.OriginPoint;
        m_FirstDirection = input.FirstDirection;
        m_SecondDirection = input.SecondDirection;
        m_Name = input.Name;
        m_AxisColor = input.AxisColor;
        m_ArcRadius = input.ArcRadius;
        m_ArcSmallRadius = input.ArcSmallRadius;
        m_Scale = input.Scale;
    }

    // A circle beside the origin, turned by a right angle about the normal of the two directions.
    OwnerPtr<IBody> SingleArcAxis::CreateArcAxisBody() const
    {
        if (m_ArcRadius == 0 || m_ArcSmallRadius == 0)
            return nullptr;
        // The profile's frame sits on the ring's centre line. With origin (0, 0, 0), directions X
        // and Y and a radius of 100, start is (100, 0, 0) and the sweep ends around (0, 100, 0).
        const Vector3d start = m_OriginPoint + m_FirstDirection * m_ArcRadius;
        const Vector3d normal = Coordinate3d(start, m_FirstDirection, m_SecondDirection).GetZ();
        const OwnerPtr<IPolyCurve> opPolyCurve = IPolyCurve::Create();
        // Two half circles, joined end to end, make the closed loop of the profile.
        opPolyCurve->AddCurve(IArc2d::Create(Vector2d(0, 0), m_ArcSmallRadius, 0, Constants::MATH_PI, true));
        opPolyCurve->AddCurve(IArc2d::Create(Vector2d(0, 0), m_ArcSmallRadius, Constants::MATH_PI, Constants::MATH_2PI, true));
        const OwnerPtr<IPolygon> opPolygon = IPolygon::Create();
        opPolygon->AddLoop(opPolyCurve.get());
        // At x = -ArcRadius in the profile's frame the axis passes through the origin point, along
        // the normal. The circle stays clear of it while ArcSmallRadius is less than ArcRadius.
        const OwnerPtr<ILine2d> opAxis2d = ILine2d::Create(Vector2d(-m_ArcRadius, -m_ArcSmallRadius), Vector2d(-m_ArcRadius, m_ArcSmallRadius));
        OwnerPtr<IBody> ring =
            QoBodyBuilder::CreateRevolveBody(Coordinate3d(start, m_FirstDirection, normal), opPolygon.get(), opAxis2d.get(), 0, Constants::MATH_PI_2);
        return ring ? std::move(ring) : Warn(L"opGeometrySphereBody为空");
    }

    void SingleArcAxis::RegenGRep()
    {
        OwnerPtr<IBody> opBody = CreateArcAxisBody();
        if (!opBody)
            return void(Warn(L"opBody为空"));
        std::vector<OwnerPtr<IGraphicsBRepBody>> solids;
        solids.push_back(IGraphicsBRepBody::Create(std::move(opBody)));
        solids.front()->SetArcDiscreteAccuracy(Constants::MATH_2PI / 65536);
        // Applies to every edge, whereas an arrow treats just its hideable ones.
        for (int i = 0; i < solids.front()->GetEdgeCount(); ++i)
            GizmoGraphics::SetEdgeState(*solids.front()->GetEdge(i), GraphicsDisplayState::Auxiliary);
        GizmoGraphics::DrawSolids(m_pOwnerElement, std::move(solids), m_AxisColor);
    }
} // namespace tavo
