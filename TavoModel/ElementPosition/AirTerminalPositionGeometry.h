// Where an air terminal sits that is connected to the side of a duct: on the duct's face. It is stored in a frame that
// belongs to the duct, so that the terminal goes wherever the duct goes.
#pragma once

#include "TavoModelInterface/IMepPositions.h"

namespace tavo
{
    class IConnector;

    class AirTerminalPositionGeometry final : public zund::NdbObjectSchematic, public IAirTerminalPositionGeometry
    {
        ZUND_PERSISTED(tavo::AirTerminalPositionGeometry, zund::NdbObjectSchematic, "C3608F70 - 1EF5 - 4F1A - BC74 - D065164E6C4B",
                       IAirTerminalPositionGeometry)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::Coordinate3d, BaseCoordinate)

    public:
        static zund::OwnerPtr<IAirTerminalPositionGeometry> Create(zund::IElement* owner, const zund::Coordinate3d& frame); // not put on the face yet
        AirTerminalPositionGeometry() = default;
        AirTerminalPositionGeometry(zund::IElement* owner, const zund::Coordinate3d& frame) : m_OwnerElement(owner), m_BaseCoordinate(frame) {}

        zund::OwnerPtr<zund::IPositionGeometry> Clone() const override { return std::make_unique<AirTerminalPositionGeometry>(*this); }
        bool SetOwnerElement(zund::IElement* element) override { return m_OwnerElement = element, true; }
        zund::IElement* GetOwnerElement() const override { return m_OwnerElement; }
        zund::IElement* GetOwnerElement() override { return m_OwnerElement; }
        std::vector<zund::Coordinate3d> GetWorldCoordinateSystems() const override;
        std::vector<zund::Coordinate3d> GetLocalCoordinateSystems() const override { return {m_BaseCoordinate}; }
        zund::Matrix4d ComputeLocalToWorldCoordinateSystemTransformMatrix() const override;
        int GetControlPointCount() const override { return 1; }
        zund::Vector3d GetPointByIndex(int index) const override;

        // Whatever is asked for, the terminal stays on the face into which it blows.
        bool SetPointByIndex(int index, const zund::Vector3d& worldPoint) override;
        bool Translate(const zund::Vector3d& move) override;
        bool Transform(const zund::Matrix4d& matrix) override;
        bool SetGeometry(const zund::IGeometry*) override { return false; }
        const zund::IGeometry* GetGeometry() const override { return nullptr; }
        bool IsSupportedAssociatedPlane(const zund::IPositionAssociatedPlane* plane) const override;

        const IConnector* GetConnector() const;
        zund::Coordinate3d GetCoordinateOnDuct() const; // X runs across the duct, Y up its side, Z along it
        void AdjustBaseCoordinateToDuct(zund::Coordinate3d& frame) const;
        const zund::Coordinate3d& GetBaseCoordinate() const { return m_BaseCoordinate; }
        bool SetBaseCoordinate(const zund::Coordinate3d& frame);
        void AdjustToDuct();   // after the duct's sizes have changed
        void MirrorWithDuct(); // whose frame, being right-handed, would take it to the other side
    };
} // namespace tavo
