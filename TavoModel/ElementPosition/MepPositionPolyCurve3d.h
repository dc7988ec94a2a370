// Where coil pipes run: a chain of lines and arcs. Each curve has grips of its own, also where two of them meet.
#pragma once

#include "TavoModelInterface/IMepPositions.h"

namespace tavo
{
    class MepPositionPolyCurve3d final : public zund::NdbObjectSchematic, public IMepPositionPolyCurve3d
    {
        ZUND_PERSISTED(tavo::MepPositionPolyCurve3d, zund::NdbObjectSchematic, "1E8FD9BB - 193B - 4B6C - 9B25 - D10E5B696260", IMepPositionPolyCurve3d)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<zund::ICurve3d>>, CurvesList)

    public:
        using CurveList = std::vector<zund::OwnerPtr<zund::ICurve3d>>;
        static zund::OwnerPtr<IMepPositionPolyCurve3d> Create(zund::IElement* owner, CurveList curves);
        MepPositionPolyCurve3d() = default;
        MepPositionPolyCurve3d(zund::IElement* owner, CurveList curves) : m_pOwnerElement(owner), m_CurvesList(std::move(curves)) {}

        virtual std::vector<zund::Coordinate3d> GetHightestLocalCoordinateSystems() const; // one; of several at that height the last
        virtual std::vector<zund::Coordinate3d> GetLowestLocalCoordinateSystems() const;

        zund::OwnerPtr<zund::IPositionGeometry> Clone() const override;
        bool SetOwnerElement(zund::IElement* element) override; // drops the empty places that stored chains may have
        zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        std::vector<zund::Coordinate3d> GetWorldCoordinateSystems() const override;
        std::vector<zund::Coordinate3d> GetLocalCoordinateSystems() const override;
        zund::Matrix4d ComputeLocalToWorldCoordinateSystemTransformMatrix() const override; // the frame of the first curve
        int GetControlPointCount() const override { return static_cast<int>(GetWorldCoordinateSystems().size()); }
        zund::Vector3d GetPointByIndex(int index) const override;
        bool SetPointByIndex(int index, const zund::Vector3d& worldPoint) override; // changes the one curve whose grip it is
        bool Translate(const zund::Vector3d& move) override;                        // not announced
        bool Transform(const zund::Matrix4d& matrix) override;
        bool SetGeometry(const zund::IGeometry* geometry) override;
        const zund::IGeometry* GetGeometry() const override;
        bool IsSupportedAssociatedPlane(const zund::IPositionAssociatedPlane* plane) const override;

        CurveList GetCurvesList() const override;
        CurveList GetWorldCoordinateCurvesList() const override;
        std::vector<int32_t> GetLineCurveIndex() const override;
        std::vector<int32_t> GetPointIndexByCurveIndex(int32_t curveIndex) const override;
        // The curves that follow when one is dragged: the arcs next to it, and the first line beyond them. Nearest first.
        std::vector<int32_t> GetPreIndexAffectedByCurveIndex(int32_t curveIndex) const override { return GetAffectedIndices(curveIndex, -1); }
        std::vector<int32_t> GetPostIndexAffectedByCurveIndex(int32_t curveIndex) const override { return GetAffectedIndices(curveIndex, 1); }
        bool TranslateSingleCurve(int32_t curveIndex, const zund::Vector3d& move) override; // the chain stays joined

        bool SetOffset(double height); // at which the lowest point then lies

    private:
        std::vector<int32_t> GetAffectedIndices(int32_t curveIndex, int32_t step) const;
        bool TransformCurves(const zund::Matrix4d& localMatrix); // all of them or none
    };
} // namespace tavo
