// Where fittings, devices, openings and hangers stand: a point, and how they are turned.
#pragma once

#include "TavoModelInterface/IMepPositions.h"

namespace tavo
{
    // Holds one frame and a pointer to the element it belongs to, and answers as a geometry with a
    // single control point. The frame is local to the owner's position, and world answers are
    // worked out on each call, so they follow when the base frame changes. Create refuses a null
    // owner, but the default constructor leaves it null, and world questions and edits need
    // SetOwnerElement first.
    class MepPositionPoint3d final : public zund::NdbObjectSchematic, public IMepPositionPoint3d
    {
        ZUND_PERSISTED(tavo::MepPositionPoint3d, zund::NdbObjectSchematic, "F69C02AE - D00E - 46BE - 8B28 - B29FA309C6BF", IMepPositionPoint3d)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::Coordinate3d, BaseCoordinate3d)

    public:
        static zund::OwnerPtr<IMepPositionPoint3d> Create(zund::IElement* owner, const zund::Coordinate3d& frame);
        MepPositionPoint3d() = default;
        MepPositionPoint3d(zund::IElement* owner, const zund::Coordinate3d& frame) : m_pOwnerElement(owner), m_BaseCoordinate3d(frame) {}

        // The copy points at the same owner until SetOwnerElement gives it another.
        zund::OwnerPtr<zund::IPositionGeometry> Clone() const override { return std::make_unique<MepPositionPoint3d>(*this); }
        // The frame keeps its local numbers, so the point then stands relative to the new owner's
        // base frame.
        bool SetOwnerElement(zund::IElement* element) override { return m_pOwnerElement = element, true; }
        zund::IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        zund::IElement* GetOwnerElement() override { return m_pOwnerElement; }
        std::vector<zund::Coordinate3d> GetWorldCoordinateSystems() const override;
        std::vector<zund::Coordinate3d> GetLocalCoordinateSystems() const override { return {m_BaseCoordinate3d}; }
        zund::Matrix4d ComputeLocalToWorldCoordinateSystemTransformMatrix() const override { return GetWorldCoordinateSystemsFast().GetWorldMatrix(); }
        int GetControlPointCount() const override { return 1; }
        zund::Vector3d GetPointByIndex(int index) const override;
        bool SetPointByIndex(int index, const zund::Vector3d& worldPoint) override; // the axes stay
        bool Translate(const zund::Vector3d& move) override;
        bool Transform(const zund::Matrix4d& matrix) override;
        // A point has no curve to exchange, so this refuses and GetGeometry answers null. Callers
        // must be ready for both.
        bool SetGeometry(const zund::IGeometry*) override { return false; }
        const zund::IGeometry* GetGeometry() const override { return nullptr; }
        bool IsSupportedAssociatedPlane(const zund::IPositionAssociatedPlane* plane) const override;

        const zund::Coordinate3d& GetBaseCoordinate3d() const override { return m_BaseCoordinate3d; }
        bool SetBaseCoordinate3d(const zund::Coordinate3d& frame) override;

        zund::Coordinate3d GetWorldCoordinateSystemsFast() const;
    };
} // namespace tavo
