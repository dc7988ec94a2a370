// What ducts and cable trays have beyond other curves: a section with an upper side, and sides of which one stays in place when the
// section gets another size. A kind adds CurveNormal, HorizontalAlignment, VerticalAlignment, Width and Height to its fields.
#pragma once

#include "TavoModel/MepCurve/MepCurveObject.h"
#include "TavoModel/MepCurve/MepCurveSides.h"

namespace tavo
{
    template <class Self, class Interface>
    class RectangularCurveObject : public MepCurveObject<Self, Interface>
    {
    public:
        double GetWidth() const override { return GetSelf().m_Width; }
        double GetHeight() const override { return GetSelf().m_Height; }
        tavo::HorizontalAlignment GetHorizontalAlignment() const override { return GetSelf().m_HorizontalAlignment; }
        bool SetHorizontalAlignment(tavo::HorizontalAlignment value) override { return zund::AssignField(this, GetSelf().m_HorizontalAlignment, value); }
        tavo::VerticalAlignment GetVerticalAlignment() const override { return GetSelf().m_VerticalAlignment; }
        bool SetVerticalAlignment(tavo::VerticalAlignment value) override { return zund::AssignField(this, GetSelf().m_VerticalAlignment, value); }
        zund::Vector3d GetCurveNormal() const override { return GetSelf().m_CurveNormal; }
        bool SetCurveNormal(const zund::Vector3d& normal) override
        {
            if (!normal.IsValid() || normal.IsZero(zund::Constants::DOUBLE_EPS))
                return zund::Warn(L"非法宽度方向");
            zund::Vector3d unit = normal;
            zund::AssignField(this, GetSelf().m_CurveNormal, unit.Normalize());
            this->MarkSectionSizeRdId();
            return true;
        }
        void TurnSection(const zund::Matrix4d& matrix) override { SetCurveNormal(zund::Vector3dUtils::TransformVector(GetSelf().m_CurveNormal, matrix)); }

        bool RegenGRep() override // keeps the normal square to the curve
        {
            const zund::Vector3d up = *this->GetSectionUp();
            if (!zund::Vector3dUtils::IsEqual(up, GetSelf().m_CurveNormal, zund::Constants::DOUBLE_EPS))
                zund::AssignField(this, GetSelf().m_CurveNormal, up);
            return MepCurveObject<Self, Interface>::RegenGRep();
        }

    protected:
        // The side that the alignment names stays, and the axis moves; false, and nothing changed, where the neighbours can't follow.
        bool SetSide(double& side, double oldSize, double size, zund::Vector3d (*getMove)(const IMepCurve&, double))
        {
            zund::TransactionSteps::BeforeEdit(this->GetDocument());
            if (!MepCurveSides::MoveAxis(*this, getMove(*this, size - oldSize)))
                return zund::Warn(L"管线长度不合法");
            return this->AssignSize(side, size);
        }

    private:
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
    };
} // namespace tavo
