/*
 * Draws a half-circle protractor in the plane of two directions, with angles counted from the
 * start direction. Create fills the fields through SetInput and then calls RegenGRep, which builds
 * one shape out of arcs, rays, a base line and ticks and hands it to the element. Unlike the
 * arrows and rings, it takes the style of its category instead of one of its own.
 */
#include "TavoModel/3DMepCurve/ProtractorAxis.h"

#include "ZundModel/IGraphicsStyleManager.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::ProtractorAxis)

namespace tavo
{
    IProtractorAxis* ProtractorAxis::Create(const ProtractorAxisInput& input)
    {
        ProtractorAxis* const protractor = CreateElement(input);
        if (protractor)
            protractor->RegenGRep();
        return protractor;
    }

    void ProtractorAxis::SetInput(const ProtractorAxisInput& input)
    {
        m_LocalOriginPoint = input.LocalOriginPoint;
        m_StartDirection = input.StartDirection;
        m_EndDirection = input.EndDirection;
        m_SmallRadius = input.SmallRadius;
        m_NormalRadius = input.NormalRadius;
        m_LargeRadius = input.LargeRadius;
        m_AngleSpacing = input.AngleSpacing;
        m_LongLength = input.LongLength;
        m_ShortLength = input.ShortLength;
        m_Scale = input.Scale;
    }

    void ProtractorAxis::RegenGRep()
    {
        const IGraphicsStyleManager* const pStyleMgr = GetDocument()->GetGraphicsStyleManager();
        if (!pStyleMgr)
            return void(Warn(L"pStyleMgr为空"));
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Symbol);
        shape->SetElementId(GetOwnerElementId());
        shape->SetIsEdgeSnappable(true);
        shape->SetGraphicsStyleId(pStyleMgr->GetGraphicsStyleIdByCategoryUid(TavoCategoryUniIdentities::BICU_3D_COORDINATE));
        CreateAxisNoSnap(*shape);
        CreateCalibration(*shape);
        // Comes last, because the move gives the shape away and nothing can be added through it
        // afterwards.
        m_pOwnerElement->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
    }

    void ProtractorAxis::CreateAxisNoSnap(IGraphicsElementShape& shape) const
    {
        for (const double radius : {m_SmallRadius, m_NormalRadius, m_LargeRadius})
            shape.AddChild(
                IGraphicsCurve3d::Create(IArc3d::Create(m_LocalOriginPoint, m_StartDirection, m_EndDirection, radius, 0, Constants::MATH_PI, true).get()));
        // Twelve rays, from 15 to 180 degrees; at 0 degrees runs the base line from
        // CreateCalibration.
        for (int degrees = 15; degrees <= 180; degrees += 15)
            CreateOneLine(degrees, m_SmallRadius, m_NormalRadius, shape);
    }

    void ProtractorAxis::CreateCalibration(IGraphicsElementShape& shape) const
    {
        for (const double side : {1, -1})
            shape.AddChild(IGraphicsLine::Create(m_LocalOriginPoint, m_LocalOriginPoint + m_StartDirection * (side * m_LargeRadius)));
        // Ticks reach inwards from the large circle, the long ones at multiples of 10. With a
        // large radius of 100 and lengths of 10 and 5, the tick at 30 degrees runs from 90 to 100
        // and the one at 35 from 95 to 100.
        for (int degrees = 5; degrees <= 180; degrees += 5)
            CreateOneLine(degrees, m_LargeRadius - (degrees % 10 == 0 ? m_LongLength : m_ShortLength), m_LargeRadius, shape);
    }

    void ProtractorAxis::CreateOneLine(int degrees, double innerRadius, double outerRadius, IGraphicsElementShape& shape) const
    {
        // The normal depends on both directions, so they must not be parallel. StartDirection
        // isn't normalized here: it needs length 1 for the radii to be true distances.
        const Vector3d normal = Coordinate3d(m_LocalOriginPoint, m_StartDirection, m_EndDirection).GetZ();
        const Vector3d direction = Vector3dUtils::RotateVectorAroundAxis(m_StartDirection, normal, Constants::MATH_PI / 180 * degrees);
        shape.AddChild(IGraphicsLine::Create(m_LocalOriginPoint + direction * innerRadius, m_LocalOriginPoint + direction * outerRadius));
    }
} // namespace tavo
