// Places drawn in the plan: a point or a path, at one height above a level. A room also reaches up to a second level.
#pragma once

#include "ZundGeometry/Polygon.h"
#include "ZundModel/IElementPosition.h"

namespace zund
{
    bool IsPlane(const IElement* owner, const ElementId& id); // one that the owner can stand on

    // What a place does with its frames, whatever its drawing: those of its points, on the level and raised by the offset.
    class PlanGeometry : public NdbObjectSchematic, public IPositionGeometry
    {
    public:
        std::vector<Coordinate3d> GetWorldCoordinateSystems() const override;
        Matrix4d ComputeLocalToWorldCoordinateSystemTransformMatrix() const override;
        int GetControlPointCount() const override { return static_cast<int>(GetLocalCoordinateSystems().size()); }
        Vector3d GetPointByIndex(int index) const override;
        bool Translate(const Vector3d& move) override { return move.IsValid() && Transform(Matrix4d::MakeTranslate(move)); }
        bool Transform(const Matrix4d& matrix) override; // refuses one that would tilt the plan
        bool IsSupportedAssociatedPlane(const IPositionAssociatedPlane* plane) const override { return plane != nullptr; }

    private:
        virtual bool TransformDrawing(const Coordinate3d& level, const Matrix4d& matrix) = 0; // false, all as it was, when it can't be
    };

    // Its points are the path's start and end.
    class PlanPathGeometry final : public PlanGeometry
    {
        ZUND_PERSISTED(zund::PlanPathGeometry, zund::NdbObjectSchematic, "C1D6A0B2-7F35-4E0C-9A64-1B8E52D7F390", zund::IPositionGeometry)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IPolyCurve>, Path)

    public:
        explicit PlanPathGeometry(IElement* owner = nullptr, OwnerPtr<IPolyCurve> path = nullptr) : m_pOwnerElement(owner), m_Path(std::move(path)) {}

        OwnerPtr<IPositionGeometry> Clone() const override;
        bool SetOwnerElement(IElement* element) override { return m_pOwnerElement = element, true; }
        IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        IElement* GetOwnerElement() override { return m_pOwnerElement; }
        std::vector<Coordinate3d> GetLocalCoordinateSystems() const override;
        bool SetPointByIndex(int index, const Vector3d& worldPoint) override; // drags the path's first or last curve; its height stays
        bool SetGeometry(const IGeometry* geometry) override;
        const IGeometry* GetGeometry() const override { return m_Path.get(); }

    private:
        bool TransformDrawing(const Coordinate3d& level, const Matrix4d& matrix) override;
    };

    class PlanPointGeometry final : public PlanGeometry
    {
        ZUND_PERSISTED(zund::PlanPointGeometry, zund::NdbObjectSchematic, "5D0E7B34-91C6-4A2F-8E53-C7B9604F1D28", zund::IPositionGeometry)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(zund::Coordinate3d, Frame) // on the level

    public:
        explicit PlanPointGeometry(IElement* owner = nullptr, const Coordinate3d& frame = {}) : m_pOwnerElement(owner), m_Frame(frame) {}

        OwnerPtr<IPositionGeometry> Clone() const override { return std::make_unique<PlanPointGeometry>(m_pOwnerElement, m_Frame); }
        bool SetOwnerElement(IElement* element) override { return m_pOwnerElement = element, true; }
        IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        IElement* GetOwnerElement() override { return m_pOwnerElement; }
        std::vector<Coordinate3d> GetLocalCoordinateSystems() const override;
        bool SetPointByIndex(int index, const Vector3d& worldPoint) override { return index == 0 && Translate(worldPoint - GetPointByIndex(0)); }
        bool SetGeometry(const IGeometry*) override { return false; }
        const IGeometry* GetGeometry() const override { return nullptr; }

    private:
        bool TransformDrawing(const Coordinate3d& level, const Matrix4d& matrix) override;
    };

    // A level, and the height above it at which the plan of the element lies.
    class RaisedPlane : public NdbObjectSchematic, public IPositionAssociatedPlane
    {
        ZUND_PERSISTED(zund::RaisedPlane, zund::NdbObjectSchematic, "8E2B9C47-03DA-4F61-B5C8-6D70E1A4932F", zund::IPositionAssociatedPlane)
        ZUND_PROPERTY(zund::IElement*, pOwnerElement, nullptr)
        ZUND_PROPERTY(ElementId, PlaneId)
        ZUND_PROPERTY(double, Offset, 0.0)

    public:
        RaisedPlane() = default;
        RaisedPlane(IElement* owner, const ElementId& planeId, double offset) : m_pOwnerElement(owner), m_PlaneId(planeId), m_Offset(offset) {}

        OwnerPtr<IPositionAssociatedPlane> Clone() const override { return std::make_unique<RaisedPlane>(*this); }
        bool SetOwnerElement(IElement* element) override { return m_pOwnerElement = element, true; }
        const IElement* GetOwnerElement() const override { return m_pOwnerElement; }
        IElement* GetOwnerElement() override { return m_pOwnerElement; }
        Coordinate3d GetBasePlaneCoordinate3d() const override; // the level's
        ElementId GetBasePlaneId() const override { return m_PlaneId; }
        bool SetBasePlaneId(const ElementId& id) override { return SetAssociatedPlaneId(id); }
        double GetBasePlaneOffset() const override { return m_Offset; }
        bool SetBasePlaneOffset(double offset) override;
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

    // The level on which a room stands, and the one that it reaches. Without an upper level it has a height of its own.
    class IPositionTwoAssociatedPlanes final : public RaisedPlane
    {
        ZUND_PERSISTED(zund::IPositionTwoAssociatedPlanes, zund::RaisedPlane, "F2A6C18D-4B70-4E95-A3D1-08C5E79B6243")
        ZUND_PROPERTY(ElementId, TopPlaneId)
        ZUND_PROPERTY(double, TopOffset, 0.0)
        ZUND_PROPERTY(double, Height, 0.0) // counts without an upper level

    public:
        IPositionTwoAssociatedPlanes() = default;
        IPositionTwoAssociatedPlanes(IElement* owner, const ElementId& bottomPlaneId, const ElementId& topPlaneId)
            : RaisedPlane(owner, bottomPlaneId, 0.0), m_TopPlaneId(topPlaneId)
        {
        }

        ElementId GetTopAssociatedPlaneId() const { return m_TopPlaneId; }
        void SetTopAssociatedPlaneId(const ElementId& id); // the element keeps its height when it loses its upper level
        double GetOffset() const { return GetBasePlaneOffset(); }
        void SetOffset(double offset) { SetBasePlaneOffset(offset); }
        double GetTopOffset() const { return m_TopOffset; }
        void SetTopOffset(double offset);
        double GetHeight() const;
        void SetHeight(double height); // leaves the upper offset to the caller
        double GetBottomPlaneElevation() const;
        double GetTopPlaneElevation() const; // without an upper level that of the element's top

        OwnerPtr<IPositionAssociatedPlane> Clone() const override { return std::make_unique<IPositionTwoAssociatedPlanes>(*this); }
        bool SetOwnerElement(IElement* element) override;
        void ReportParameterDefinitions(std::vector<int>* ids) const override;
        OwnerPtr<IParameter> GetNativeParameter(int definitionId) const override;
        bool SetNativeParameter(const IParameter* parameter, std::wstring* errorText) override;
        bool HasNativeParameter(int definitionId) const override;
        bool GetRegenDataId(int definitionId, RegenDataId& id) const override;
    };
} // namespace zund
