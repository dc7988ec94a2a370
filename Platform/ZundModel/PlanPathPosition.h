// The place of an element that runs along a path drawn in the plan, at one height above its level.
#pragma once

#include "ZundGeometry/Polygon.h"
#include "ZundModel/IElementPosition.h"

namespace zund
{
    // Its points are the path's start and end.
    class PlanPathGeometry final : public NdbObjectSchematic, public IPositionGeometry
    {
        // The owner is a plain pointer that this object does not own, while the path belongs to
        // it. The path may be null: there are then no control points, and Transform refuses.
        ZUND_PERSISTED(zund::PlanPathGeometry, zund::NdbObjectSchematic, "C1D6A0B2-7F35-4E0C-9A64-1B8E52D7F390", zund::IPositionGeometry)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IPolyCurve>, Path)

    public:
        explicit PlanPathGeometry(IElement* owner = nullptr, OwnerPtr<IPolyCurve> path = nullptr) : m_pOwnerElement(owner), m_Path(std::move(path)) {}

        // The copy gets its own path but still points to the same owner, until SetOwnerElement
        // gives it another.
        OwnerPtr<IPositionGeometry> Clone() const override;
        bool SetOwnerElement(IElement* element) override { return m_pOwnerElement = element, true; }
        IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        IElement* GetOwnerElement() override { return m_pOwnerElement; }
        std::vector<Coordinate3d> GetWorldCoordinateSystems() const override;
        std::vector<Coordinate3d> GetLocalCoordinateSystems() const override;
        Matrix4d ComputeLocalToWorldCoordinateSystemTransformMatrix() const override;
        // Counted from the local frames, so it is 2 for a path with curves and 0 without a path, a
        // curve or a position of the owner.
        int GetControlPointCount() const override { return static_cast<int>(GetLocalCoordinateSystems().size()); }
        Vector3d GetPointByIndex(int index) const override;
        bool SetPointByIndex(int, const Vector3d&) override { return false; }
        // Goes through Transform, so a move with a vertical part also changes the offset of the
        // associated plane and not just the path.
        bool Translate(const Vector3d& move) override { return move.IsValid() && Transform(Matrix4d::MakeTranslate(move)); }
        bool Transform(const Matrix4d& matrix) override; // refuses one that would tilt the path
        // Stores a clone, so the caller keeps its own geometry. Null is refused and the present
        // path stays.
        bool SetGeometry(const IGeometry* geometry) override;
        // The pointer is good only until Transform or SetGeometry puts another path in place.
        const IGeometry* GetGeometry() const override { return m_Path.get(); }
        bool IsSupportedAssociatedPlane(const IPositionAssociatedPlane* plane) const override { return plane != nullptr; }
    };

    // A level, and the height above it at which the plan of the element lies.
    class RaisedPlane final : public NdbObjectSchematic, public IPositionAssociatedPlane
    {
        // The level is held by id and looked up in the owner's document when its frame is needed.
        // The offset is measured from the level along its Z axis.
        ZUND_PERSISTED(zund::RaisedPlane, zund::NdbObjectSchematic, "8E2B9C47-03DA-4F61-B5C8-6D70E1A4932F", zund::IPositionAssociatedPlane)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::ElementId, PlaneId)
        ZUND_PROPERTY(double, Offset, 0.0)

    public:
        RaisedPlane() = default;
        RaisedPlane(IElement* owner, const ElementId& planeId, double offset) : m_pOwnerElement(owner), m_PlaneId(planeId), m_Offset(offset) {}

        // Takes over owner, level and offset as they are, so the copy has to be given its new
        // owner by SetOwnerElement.
        OwnerPtr<IPositionAssociatedPlane> Clone() const override { return std::make_unique<RaisedPlane>(*this); }
        bool SetOwnerElement(IElement* element) override { return m_pOwnerElement = element, true; }
        const IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        IElement* GetOwnerElement() override { return m_pOwnerElement; }
        // Leaves the offset out; GetBasePlaneHeight is the one that adds it.
        Coordinate3d GetBasePlaneCoordinate3d() const override; // the level's
        ElementId GetBasePlaneId() const override { return m_PlaneId; }
        bool SetBasePlaneId(const ElementId& id) override { return SetAssociatedPlaneId(id); }
        double GetBasePlaneOffset() const override { return m_Offset; }
        bool SetBasePlaneOffset(double offset) override;
        // With a horizontal level at 3000 and an offset of 500 this is 3500.
        double GetBasePlaneHeight() const override; // at which the plan lies
        void ReportParameterDefinitions(std::vector<int>* ids) const override;
        OwnerPtr<IParameter> GetNativeParameter(int definitionId) const override;
        bool SetNativeParameter(const IParameter* parameter, std::wstring* errorText) override;
        bool HasNativeParameter(int definitionId) const override;
        bool IsParameterModifiable(int) const override { return true; }
        bool GetRegenDataId(int definitionId, RegenDataId& id) const override;
        ElementId GetAssociatedPlaneId() const override { return m_PlaneId; }
        bool SetAssociatedPlaneId(const ElementId& id) override;
    };
} // namespace zund
