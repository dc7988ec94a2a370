// Where pipes, ducts, cable trays and conduits lie: one line or arc.
#pragma once

#include "TavoModelInterface/IMepPositions.h"

namespace tavo
{
    class MepPositionCurve3d final : public zund::NdbObjectSchematic, public IMepPositionCurve3d
    {
        ZUND_PERSISTED(tavo::MepPositionCurve3d, zund::NdbObjectSchematic, "81B57190 - B571 - 4D01 - 997A - EE3E52062E44", IMepPositionCurve3d)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<zund::ICurve3d>, BaseCurve)

    public:
        static zund::OwnerPtr<IMepPositionCurve3d> Create(zund::IElement* owner, zund::OwnerPtr<zund::ICurve3d> curve);
        MepPositionCurve3d() = default;
        MepPositionCurve3d(zund::IElement* owner, zund::OwnerPtr<zund::ICurve3d> curve) : m_pOwnerElement(owner), m_BaseCurve(std::move(curve)) {}

        bool IsComplete() const override { return m_BaseCurve != nullptr; }
        zund::OwnerPtr<zund::IPositionGeometry> Clone() const override;
        bool SetOwnerElement(zund::IElement* element) override { return m_pOwnerElement = element, true; }
        zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        std::vector<zund::Coordinate3d> GetWorldCoordinateSystems() const override;
        std::vector<zund::Coordinate3d> GetLocalCoordinateSystems() const override;
        zund::Matrix4d ComputeLocalToWorldCoordinateSystemTransformMatrix() const override;

        // Start, end, and of an arc the middle. Dragging an end of a line turns it about the other end and trims or extends it;
        // an arc stays on its circle, and slides along it when its middle is dragged.
        int GetControlPointCount() const override;
        zund::Vector3d GetPointByIndex(int index) const override;
        bool SetPointByIndex(int index, const zund::Vector3d& worldPoint) override;

        bool Translate(const zund::Vector3d& move) override;
        bool Transform(const zund::Matrix4d& matrix) override;
        bool SetGeometry(const zund::IGeometry* geometry) override; // takes a copy
        const zund::IGeometry* GetGeometry() const override { return m_BaseCurve.get(); }
        bool IsSupportedAssociatedPlane(const zund::IPositionAssociatedPlane* plane) const override;

        zund::ICurve3d* GetBaseCurveFW() override;
        const zund::ICurve3d* GetBaseCurve() const override { return m_BaseCurve.get(); }
        bool SetBaseCurve(zund::OwnerPtr<zund::ICurve3d> curve) override;

        bool SetOffset(double offset); // the height at which the start then lies

    private:
        // Every way to write the curve leads here. What is connected along it stays where it was on it, and must find place there.
        bool Replace(zund::OwnerPtr<zund::ICurve3d> curve);
        bool ReplaceByTransformed(const zund::Matrix4d& localMatrix);
        zund::Vector3d GetRun() const;                     // from the start to the end
        void TurnSection(const zund::Vector3d& formerRun); // by the shortest way
    };
} // namespace tavo
