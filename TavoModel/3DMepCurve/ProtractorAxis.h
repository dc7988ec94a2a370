// The protractor shown while curves are drawn in 3D: three half circles, rays and ticks.
#pragma once

#include "TavoModel/3DMepCurve/GizmoObject.h"

namespace tavo
{
    // Holds the measures the protractor was created from. The drawing is made from them in Create,
    // so a field written later doesn't show by itself. It derives from GizmoObject directly, not
    // from GizmoAxis, and so reports no parent that would take it along when deleted.
    class ProtractorAxis final : public GizmoObject<ProtractorAxis, IProtractorAxis>
    {
        // CreateElement in the base calls SetInput, which is private here.
        friend GizmoObject;
        ZUND_PERSISTED(tavo::ProtractorAxis, zund::NdbObjectSchematic, "F776F15F - 65FE - 47A6 - A0A5 - 22909021D554", IProtractorAxis)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::Vector3d, LocalOriginPoint)
        ZUND_PROPERTY(zund::Vector3d, StartDirection)
        ZUND_PROPERTY(zund::Vector3d, EndDirection)
        ZUND_PROPERTY(double, SmallRadius, 0.0)
        ZUND_PROPERTY(double, NormalRadius, 0.0)
        ZUND_PROPERTY(double, LargeRadius, 0.0)
        ZUND_PROPERTY(double, AngleSpacing, 0.0) // kept only
        ZUND_PROPERTY(double, LongLength, 0.0)
        ZUND_PROPERTY(double, ShortLength, 0.0)
        ZUND_PROPERTY(double, Scale, 0.0)

    public:
        // Null when the document is missing or the element can't be made; CreateElement has warned
        // by then.
        static IProtractorAxis* Create(const ProtractorAxisInput& input);

        zund::Vector3d GetLocalOriginPoint() const override { return m_LocalOriginPoint; }
        zund::Vector3d GetStartDirection() const override { return m_StartDirection; }
        zund::Vector3d GetEndDirection() const override { return m_EndDirection; }
        double GetSmallRadius() const override { return m_SmallRadius; }
        double GetNormalRadius() const override { return m_NormalRadius; }
        double GetLargeRadius() const override { return m_LargeRadius; }
        double GetAngleSpacing() const override { return m_AngleSpacing; }
        // Measured inwards from the large circle, as is the short length.
        double GetLongLength() const override { return m_LongLength; }
        double GetShortLength() const override { return m_ShortLength; }
        double GetScale() const override { return m_Scale; }

    private:
        // Runs inside CreateElement, before the first drawing, and so needs no change notification
        // of its own.
        void SetInput(const ProtractorAxisInput& input);
        void RegenGRep();
        void CreateAxisNoSnap(zund::IGraphicsElementShape& shape) const;
        void CreateCalibration(zund::IGraphicsElementShape& shape) const;
        // The angle is in degrees and counts from the start direction; both radii are distances
        // from the local origin.
        void CreateOneLine(int degrees, double innerRadius, double outerRadius, zund::IGraphicsElementShape& shape) const;
    };
} // namespace tavo
