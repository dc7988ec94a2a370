// Solids, the surfaces of their faces, and the builder that makes them. A solid is a plan section that was moved along
// a path of lines and arcs: that, and where it was put since, is all that it keeps. Faces, edges, boxes and volumes
// are computed from it.
#pragma once

#include <optional>

#include "ZundDatabase/NdbRare.h"
#include "ZundGeometry/Polygon.h"

namespace zund
{
    class BodyShape;
    class IBody;

    // Copies of a solid share its shape, which never changes.
    template <>
    struct NdbField<std::shared_ptr<const BodyShape>> : NdbValueField<std::shared_ptr<const BodyShape>>
    {
        static NdbValue Save(const std::shared_ptr<const BodyShape>& field);
        static bool Load(std::shared_ptr<const BodyShape>& field, const NdbValue& value);
    };

    class ISurface : public IGeometry
    {
        ZUND_OBJECT(zund::ISurface, IGeometry)
        virtual Vector3d GetNormal(double u, double v) const = 0;    // unit vector, out of the solid
        virtual Vector3d GetDirection(double u, double v) const = 0; // unit vector in the surface
        virtual Vector3d GetPoint(double u, double v) const = 0;
    };

    class IPlane : public ISurface
    {
        ZUND_PERSISTED(zund::IPlane, zund::ISurface, "79D5F171-F137-41E6-9A38-AE9D83A46216")

        ZUND_PROPERTY(zund::Coordinate3d, Frame)

    public:
        // Unbounded: the ranges have no effect. Empty when the axes span no plane.
        static OwnerPtr<IPlane> Create(const Vector3d& origin, const Vector3d& x, const Vector3d& y, const Intervald& u, const Intervald& v);

        using ISurface::GetNormal;
        Vector3d GetNormal() const { return m_Frame.GetZ(); }
        const Vector3d& GetOrigin() const { return m_Frame.GetOrigin(); }
        void SetOrigin(const Vector3d& origin) { m_Frame.Set(origin, m_Frame.GetX(), m_Frame.GetY()); }
        Coordinate3d GetCoordinate3d() const { return m_Frame; }

        Vector3d GetNormal(double, double) const override { return GetNormal(); }
        Vector3d GetDirection(double, double) const override { return m_Frame.GetX(); }
        Vector3d GetPoint(double u, double v) const override { return m_Frame.GetWorldPoint(Vector3d(u, v, 0)); }
    };

    class IEdge
    {
    public:
        IEdge(const IBody* body, int32_t index, bool isReversed) : m_pBody(body), m_Index(index), m_IsReversed(isReversed) {}
        OwnerPtr<ICurve3d> GetCurve() const;
        bool IsHideable() const; // a face beside it is curved

    private:
        const IBody* m_pBody;
        int32_t m_Index;
        bool m_IsReversed;
    };

    class IFace
    {
    public:
        IFace(const IBody* body, int32_t index) : m_pBody(body), m_Index(index) {}
        std::vector<const IEdge*> GetEdges() const; // head to tail: their start points are the corners
        OwnerPtr<ISurface> GetSurface() const;
        void GetParameterRanges(Intervald& u, Intervald& v) const;

    private:
        const IBody* m_pBody;
        int32_t m_Index;
    };

    // Faces: the end at the start, the end at the end, then one side for each edge of the outline, then those of the holes.
    // Edges: those of the first end, of the second end, then the sides'.
    class IBody : public IGeometry
    {
        ZUND_PERSISTED(zund::IBody, zund::IGeometry, "A3FE164A-F879-449C-8350-D44EA93BFAD8")

        ZUND_PROPERTY(std::shared_ptr<const zund::BodyShape>, Shape)
        ZUND_PROPERTY(zund::NdbRare<zund::Matrix4d>, Placement)

    public:
        IBody();
        explicit IBody(std::shared_ptr<const BodyShape> shape);
        ~IBody() override;

        bool Transform(const Matrix4d& matrix); // turn, mirror, move, scale; false and unchanged for a matrix that bends circles
        int32_t GetFaceCount() const;
        const IFace* GetFace(int32_t index) const; // null outside the range
        int32_t GetEdgeCount() const;
        const IEdge* GetEdge(int32_t index, bool isReversed = false) const; // null outside the range
        Box3d GetBox(const Matrix4d& placement = Matrix4d()) const;

        const BodyShape& GetShape() const;
        const Matrix4d& GetPlacement() const { return m_Placement.Get(); }
        Vector3d GetExtremePoint(const Vector3d& direction, const Matrix4d& placement = Matrix4d()) const; // the point furthest that way
        double GetVolume() const;
        bool HasInside(const Vector3d& point) const;
        void ForgetParts() const; // faces and edges take far more memory than the solid

    private:
        struct Parts;
        const Parts& GetParts() const;
        mutable OwnerPtr<Parts> m_pParts;
    };

    // All answer null when the solid would have no volume.
    class QoBodyBuilder
    {
    public:
        static OwnerPtr<IBody> CreateSolidCuboid(const Coordinate3d& frame, const Vector3d& size); // one corner in the origin
        static OwnerPtr<IBody> CreateSolidCylinder(const Vector3d& start, const Vector3d& end, double radius);
        // The profile lies in the frame's XY plane. Start and end are measured along the direction, whatever its length.
        static OwnerPtr<IBody> CreateExtrudeBody(const Coordinate3d& frame, const IPolygon* profile, const Vector3d& direction, double start, double end);
        // Right-hand rule about the direction of the axis; the profile may lie against it.
        static OwnerPtr<IBody> CreateRevolveBody(const Coordinate3d& frame, const IPolygon* profile, const ILine2d* axis, double startAngle, double endAngle);
        // The section stands square to the path, its (0, 0) on it. The last two arguments have no effect.
        static OwnerPtr<IBody> CreateSweepBody(const IPolygon* section, const std::vector<const ICurve3d*>& path, const Vector3d& reference, int32_t sweepType);
        static OwnerPtr<IBody> CreateSheetBody(const Coordinate3d& frame, const IPolygon* profile); // flat, of one face
        // What wraps the body, thicker all round by the distance. Its ends stay where they are; one that is closed, that is the end away from the
        // only opening, is wrapped, too. A bend that is too narrow is wrapped in straight pieces that meet in its corner.
        static std::vector<OwnerPtr<IBody>> CreateWrappingBodies(const IBody& body, double distance, const std::optional<Vector3d>& onlyOpening = {});
    };
} // namespace zund
