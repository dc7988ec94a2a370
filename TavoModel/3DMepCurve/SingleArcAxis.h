// A quarter ring between two of the coordinate axes.
#pragma once

#include "TavoModel/3DMepCurve/GizmoObject.h"

namespace tavo
{
    // Keeps the measures of the ring and builds its solid anew at each RegenGRep, without storing
    // it in a field. GizmoAxis supplies creation, updating and the tie to the parent.
    class SingleArcAxis final : public GizmoAxis<SingleArcAxis, ISingleArcAxis, SingleArcAxisInput>
    {
        friend GizmoObject;
        // Create and UpdateInput in GizmoAxis work on the private side of this class, as
        // CreateElement in GizmoObject does; hence both are friends.
        friend GizmoAxis;
        ZUND_PERSISTED(tavo::SingleArcAxis, zund::NdbObjectSchematic, "EE20CBE8 - D75A - 3FB5 - 345A - CE4227EFCECA", ISingleArcAxis)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, ParentId)
        ZUND_PROPERTY(zund::Vector3d, OriginPoint)
        ZUND_PROPERTY(zund::Vector3d, FirstDirection)
        ZUND_PROPERTY(zund::Vector3d, SecondDirection)
        ZUND_PROPERTY(std::wstring, Name)
        ZUND_PROPERTY(zund::Color, AxisColor)
        ZUND_PROPERTY(double, ArcRadius, 0.0)
        ZUND_PROPERTY(double, ArcSmallRadius, 0.0)
        ZUND_PROPERTY(double, Scale, 0.0)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IPolyCurve>, ArcAxisProfile) // only older documents have it, and the next
        ZUND_PROPERTY(zund::OwnerPtr<zund::IBody>, ArcAxisBody)

    public:
        std::wstring GetName() const override { return m_Name; }
        // Written once by GizmoAxis::Create and not by SetInput, so an update keeps the parent.
        ElementId GetParentId() const override { return m_ParentId; }
        zund::Vector3d GetOriginPoint() const override { return m_OriginPoint; }
        zund::Vector3d GetFirstDirection() const override { return m_FirstDirection; }
        zund::Vector3d GetSecondDirection() const override { return m_SecondDirection; }
        zund::Color GetAxisColor() const override { return m_AxisColor; }
        double GetArcRadius() const override { return m_ArcRadius; }
        double GetArcSmallRadius() const override { return m_ArcSmallRadius; }
        double GetScale() const override { return m_Scale; }
        // Must follow UpdateInput, which leaves the picture as it was.
        void RegenGRep() override;

    private:
        void SetInput(const SingleArcAxisInput& input);
        // Null when either radius is 0 or the revolving fails; the caller then draws nothing new.
        zund::OwnerPtr<zund::IBody> CreateArcAxisBody() const;
    };
} // namespace tavo
