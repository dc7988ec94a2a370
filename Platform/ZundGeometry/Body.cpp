/*
 * Builds solids as a checked plan section with a path, and answers for their faces, edges, boxes
 * and volume. The builder's functions end in MakeBody, which wraps section and path in a shape
 * that copies can share, so moving a body changes only its placement. Queries ask the shape in its
 * own coordinates and bring the answer through the placement; HasInside takes the point back
 * through it instead. Faces and edges are handles, a body pointer and an index, made together on
 * first need. They last until ForgetParts or a change of shape, and not beyond their body.
 */
#include "ZundGeometry/Body.h"

#include <algorithm>

#include "ZundGeometry/BodyShape.h"

ZUND_REGISTER_CLASS(zund::IPlane)
ZUND_REGISTER_CLASS(zund::IBody)

namespace zund
{
    namespace
    {
        // The curved side of a solid, where the solid was put.
        class SweptSurface final : public ISurface
        {
            // Face and placement are held by value, so the surface stays usable after its body has
            // moved or forgotten its parts. u is a length along the section curve before the
            // placement scales it, v the share of the motion from 0 to 1.
            ZUND_OBJECT(zund::SweptSurface, ISurface)

            SweptSurface(const SolidFace& face, const Matrix4d& placement) : m_Face(face), m_Placement(placement) {}
            OwnerPtr<IGeometry> Clone() const override { return std::make_unique<SweptSurface>(*this); }
            // Normalised again because the placement may scale. Treating the normal like any other
            // vector is right only while the placement keeps square angles, which IBody::Transform
            // sees to.
            Vector3d GetNormal(double u, double v) const override { return Vector3dUtils::TransformVector(m_Face.GetNormal(u, v), m_Placement).Normalize(); }
            Vector3d GetDirection(double u, double v) const override
            {
                const Vector3d along = m_Face.SectionFrame.GetWorldVector(Vector3d(m_Face.SectionCurve.GetTangent(u), 0));
                // The left matrix acts first: the section moves within the shape, then the shape
                // is put in its place.
                return Vector3dUtils::TransformVector(along, m_Face.Motion.GetMatrix(v) * m_Placement).Normalize();
            }
            Vector3d GetPoint(double u, double v) const override { return Vector3dUtils::TransformPoint(m_Face.GetPoint(u, v), m_Placement); }

        private:
            SolidFace m_Face;
            Matrix4d m_Placement;
        };

        OwnerPtr<ICurve3d> Reversed(const ICurve3d& curve)
        {
            const auto* const arc = ObjectCast<IArc3d>(&curve);
            if (!arc)
                return ILine3d::Create(curve.GetEndPoint(), curve.GetStartPoint());
            const Coordinate3d frame = arc->GetCoordinate3d();
            // The interval is in arc length, hence the divisions: radius 2 and ends 0 and 3 give
            // an arc from angle 1.5 back to 0.
            const Intervald ends = arc->GetInterval();
            return IArc3d::Create(frame.GetOrigin(), frame.GetX(), frame.GetY(), arc->GetRadius(), ends.GetMax() / arc->GetRadius(),
                                  ends.GetMin() / arc->GetRadius(), false);
        }

        OwnerPtr<IBody> MakeBody(const Coordinate3d& frame, std::vector<PlanLoop> section, std::vector<OwnerPtr<ICurve3d>> path)
        {
            return std::make_unique<IBody>(std::make_shared<const BodyShape>(frame, std::move(section), std::move(path)));
        }
        template <class Curve>
        std::vector<OwnerPtr<ICurve3d>> MakePath(OwnerPtr<Curve> curve)
        {
            // A braced list would have to copy its elements, which an owning pointer forbids.
            std::vector<OwnerPtr<ICurve3d>> path;
            path.push_back(std::move(curve));
            return path;
        }
        OwnerPtr<IPolygon> MakeProfile(const IPolyCurve& outline)
        {
            auto profile = IPolygon::Create();
            profile->AddLoop(&outline);
            return profile;
        }

        // Whether the outline lies wholly on one side of the line, which it may touch.
        bool IsBeside(const PlanLoop& outline, const Vector2d& point, const Vector2d& direction)
        {
            // Unit length makes the tolerance a distance. With the line along X and an outline
            // from y = 0 to 5, the first test sees 5 and fails, the second sees 0 and holds; from
            // y = -1 to 5 both fail.
            const Vector2d side = Vector2d(-direction.GetY(), direction.GetX()).Normalize();
            return side.Dot(GetExtremePoint(outline, side) - point) <= Constants::DOUBLE_EPS ||
                   side.Dot(GetExtremePoint(outline, -side) - point) >= -Constants::DOUBLE_EPS;
        }
    } // namespace

    NdbValue NdbField<std::shared_ptr<const BodyShape>>::Save(const std::shared_ptr<const BodyShape>& field)
    {
        return field ? NdbObjectUtils::Save(*field) : NdbValue();
    }
    bool NdbField<std::shared_ptr<const BodyShape>>::Load(std::shared_ptr<const BodyShape>& field, const NdbValue& value)
    {
        // A null value loads as a body without shape. A null result from any other value is a
        // failure, and the field then keeps what it had.
        std::shared_ptr<const BodyShape> loaded = value.IsNull() ? nullptr : OwnerCast<BodyShape>(NdbObjectUtils::Load(value));
        if (!loaded && !value.IsNull())
            return false;
        field = std::move(loaded);
        return true;
    }

    OwnerPtr<IPlane> IPlane::Create(const Vector3d& origin, const Vector3d& x, const Vector3d& y, const Intervald&, const Intervald&)
    {
        if (Vector3dUtils::IsParallel(x, y, Constants::ANGLE_EPS))
            return nullptr;
        auto plane = std::make_unique<IPlane>();
        plane->m_Frame.Set(origin, x, y);
        return plane;
    }

    // --- edges and faces ---

    OwnerPtr<ICurve3d> IEdge::GetCurve() const
    {
        // The stored curve belongs to the shape, which other bodies may share, so only a clone may
        // take the placement.
        OwnerPtr<ICurve3d> curve = OwnerCast<ICurve3d>(m_pBody->GetShape().GetSolid().Edges[m_Index].Curve->Clone());
        curve->Transform(m_pBody->GetPlacement());
        // Without the move the conditional would try to copy the owning pointer, since its other
        // branch is a temporary.
        return m_IsReversed ? Reversed(*curve) : std::move(curve);
    }
    bool IEdge::IsHideable() const
    {
        return m_pBody->GetShape().GetSolid().Edges[m_Index].IsHideable;
    }

    std::vector<const IEdge*> IFace::GetEdges() const
    {
        // A negative number is an edge walked backwards, held as its bitwise complement so that
        // edge 0 has a backward form, too: 0 becomes -1 and 3 becomes -4.
        std::vector<const IEdge*> edges;
        for (const int32_t index : m_pBody->GetShape().GetSolid().Faces[m_Index].Edges)
            edges.push_back(m_pBody->GetEdge(index < 0 ? ~index : index, index < 0));
        return edges;
    }
    OwnerPtr<ISurface> IFace::GetSurface() const
    {
        const SolidFace& face = m_pBody->GetShape().GetSolid().Faces[m_Index];
        const Matrix4d& placement = m_pBody->GetPlacement();
        if (!face.IsPlanar)
            return std::make_unique<SweptSurface>(face, placement);
        // A mirrored solid keeps its normals outside, but its frames would change hands.
        const Vector3d x = Vector3dUtils::TransformVector(face.Plane.GetX(), placement), z = Vector3dUtils::TransformVector(face.Plane.GetZ(), placement);
        // Y is rebuilt so that X cross Y gives the moved Z. Mirrored in the XY plane, X (1, 0, 0)
        // stays and Z becomes (0, 0, -1): Z cross X is (0, -1, 0), whereas the moved Y, still (0,
        // 1, 0), would turn the normal inwards.
        return IPlane::Create(Vector3dUtils::TransformPoint(face.Plane.GetOrigin(), placement), x, z.Cross(x), Intervald(), Intervald());
    }
    void IFace::GetParameterRanges(Intervald& u, Intervald& v) const
    {
        const SolidFace& face = m_pBody->GetShape().GetSolid().Faces[m_Index];
        // These ranges serve curved faces, whose u is not scaled by the placement; planar faces
        // overwrite them below.
        u = Intervald(0, face.SectionCurve.GetLength());
        v = Intervald(0, 1);
        const OwnerPtr<ISurface> surface = GetSurface();
        const auto* const plane = ObjectCast<IPlane>(surface.get());
        if (!plane)
            return;
        // A plane's parameters are coordinates in its placed frame, so the edges are measured
        // there and the scale is included.
        Box3d box;
        for (const IEdge* const edge : GetEdges())
            box.MergeBox(edge->GetCurve()->GetBox(plane->GetCoordinate3d().GetLocalMatrix()));
        u = Intervald(box.GetMinPoint().GetX(), box.GetMaxPoint().GetX());
        v = Intervald(box.GetMinPoint().GetY(), box.GetMaxPoint().GetY());
    }

    // --- bodies ---

    struct IBody::Parts
    {
        // Holding the shape keeps its address from being used for another one, so equal pointers
        // do mean the same shape.
        std::shared_ptr<const BodyShape> Shape; // that they were made for
        std::vector<IFace> Faces;
        std::vector<IEdge> Edges; // each once forwards, once backwards
    };

    // Defined here because the owning pointer to Parts needs the complete type, which the header
    // does not have.
    IBody::IBody() = default;
    IBody::IBody(std::shared_ptr<const BodyShape> shape) : m_Shape(std::move(shape)) {}
    IBody::~IBody() = default;

    const BodyShape& IBody::GetShape() const
    {
        static const BodyShape* const nothing = new BodyShape;
        return m_Shape ? *m_Shape : *nothing;
    }
    const IBody::Parts& IBody::GetParts() const
    {
        if (m_pParts && m_pParts->Shape == m_Shape)
            return *m_pParts;
        // Pointers to the former faces and edges end here. New ones are handed out only after both
        // vectors are full, so their growth moves nothing that a caller holds.
        m_pParts = std::make_unique<Parts>();
        m_pParts->Shape = m_Shape;
        const SweptSolid& solid = GetShape().GetSolid();
        for (int32_t i = 0; i < static_cast<int32_t>(solid.Faces.size()); ++i)
            m_pParts->Faces.emplace_back(this, i);
        for (int32_t i = 0; i < static_cast<int32_t>(solid.Edges.size()); ++i)
            for (const bool isReversed : {false, true})
                m_pParts->Edges.emplace_back(this, i, isReversed);
        return *m_pParts;
    }

    void IBody::ForgetParts() const
    {
        // The shape may be shared, so other bodies with it lose their computed solid as well and
        // have it made again when next needed.
        m_pParts = nullptr;
        GetShape().ForgetSolid();
    }

    bool IBody::Transform(const Matrix4d& matrix)
    {
        const Vector3d &x = matrix.GetX(), &y = matrix.GetY(), &z = matrix.GetZ();
        // All three pairs of axes are tested, since arcs may lie in any plane. HasInside also
        // relies on axes that are square to each other.
        if (!matrix.GetTranslation().IsValid() || !AreCircleRadii(x, y) || !AreCircleRadii(y, z) || !AreCircleRadii(z, x))
            return false;
        // Multiplied on the right, the new matrix acts after the placement so far.
        m_Placement.GetForWrite() *= matrix;
        return true;
    }
    int32_t IBody::GetFaceCount() const
    {
        return static_cast<int32_t>(GetParts().Faces.size());
    }
    const IFace* IBody::GetFace(int32_t index) const
    {
        return index >= 0 && index < GetFaceCount() ? &GetParts().Faces[index] : nullptr;
    }
    int32_t IBody::GetEdgeCount() const
    {
        return static_cast<int32_t>(GetParts().Edges.size() / 2);
    }
    const IEdge* IBody::GetEdge(int32_t index, bool isReversed) const
    {
        // Forward and backward handles alternate: edge 3 is at 6, its reverse at 7.
        return index >= 0 && index < GetEdgeCount() ? &GetParts().Edges[2 * index + isReversed] : nullptr;
    }

    Vector3d IBody::GetExtremePoint(const Vector3d& direction, const Matrix4d& placement) const
    {
        return GetShape().GetSweptSection()->GetExtremePoint(direction, GetPlacement() * placement);
    }
    Box3d IBody::GetBox(const Matrix4d& placement) const
    {
        // Held for all six calls below, so the section is swept once; no faces or edges are made
        // for it.
        const std::shared_ptr<const SweptSection> section = GetShape().GetSweptSection();
        if (section->Loops.empty())
            return {};
        const Matrix4d whole = GetPlacement() * placement;
        // How far the body reaches along an axis. The lower bounds are negated reaches the other
        // way: from x = 2 to 5, the reach along -X is -2, which gives 2.
        const auto reach = [&](const Vector3d& axis) { return axis.Dot(section->GetExtremePoint(axis, whole)); };
        return {Vector3d(-reach(-Vector3d::UnitX), -reach(-Vector3d::UnitY), -reach(-Vector3d::UnitZ)),
                Vector3d(reach(Vector3d::UnitX), reach(Vector3d::UnitY), reach(Vector3d::UnitZ))};
    }
    double IBody::GetVolume() const
    {
        // The determinant of the placement: a scale of 2 makes it 8, and a mirror makes it
        // negative, hence the absolute value.
        return GetShape().GetVolume() * std::fabs(GetPlacement().GetX().Cross(GetPlacement().GetY()).Dot(GetPlacement().GetZ()));
    }

    bool IBody::HasInside(const Vector3d& point) const
    {
        const Vector3d arm = point - GetPlacement().GetTranslation();
        // Undoes the placement without inverting it: for the axis (2, 0, 0) and the arm (6, 0, 0),
        // 12 / 4 gives 3.
        const auto along = [&](const Vector3d& axis) { return axis.Dot(arm) / axis.Dot(axis); };
        return GetShape().HasInside({along(GetPlacement().GetX()), along(GetPlacement().GetY()), along(GetPlacement().GetZ())});
    }

    // --- the builder ---

    OwnerPtr<IBody> QoBodyBuilder::CreateSolidCuboid(const Coordinate3d& frame, const Vector3d& size)
    {
        // The height is left to CreateExtrudeBody, which refuses one that is not above the
        // tolerance.
        if (!size.IsValid() || !(size.GetX() > 0 && size.GetY() > 0))
            return nullptr;
        const auto rectangle = IPolyCurve::Create({Vector2d(), Vector2d(size.GetX(), 0), size.Vec2d(), Vector2d(0, size.GetY())});
        return CreateExtrudeBody(frame, MakeProfile(*rectangle).get(), frame.GetZ(), 0, size.GetZ());
    }
    OwnerPtr<IBody> QoBodyBuilder::CreateSolidCylinder(const Vector3d& start, const Vector3d& end, double radius)
    {
        auto axis = ILine3d::Create(start, end);
        auto circle = IPolyCurve::Create();
        circle->AddCurve(IArc2d::Create(Vector2d(), radius, 0, Constants::MATH_2PI, true));
        if (!axis || circle->GetCurveCount() == 0)
            return nullptr;
        return MakeBody(Coordinate3d(start, end - start), {circle->GetPlanCurves()}, MakePath(std::move(axis)));
    }

    OwnerPtr<IBody> QoBodyBuilder::CreateExtrudeBody(const Coordinate3d& frame, const IPolygon* profile, const Vector3d& direction, double start, double end)
    {
        const Vector3d unit = Vector3d(direction).Normalize();
        // The height square to the section: direction (0, 3, 4) from 0 to 10 gives 0.8 * 10 = 8.
        // The negated comparison below also refuses NaN, an end before the start and a direction
        // within the section's plane.
        const double height = std::fabs(unit.Dot(frame.GetZ())) * (end - start);
        if (!profile || !(height > Constants::DOUBLE_EPS))
            return nullptr;
        std::vector<PlanLoop> loops = profile->GetPlanLoops();
        if (!IsValidRegion(loops))
            return nullptr;
        // The section keeps the frame's axes even when the direction is slanted; only its origin
        // moves along.
        const Coordinate3d section(frame.GetOrigin() + unit * start, frame.GetX(), frame.GetY());
        auto way = ILine3d::Create(section.GetOrigin(), frame.GetOrigin() + unit * end);
        return way ? MakeBody(section, std::move(loops), MakePath(std::move(way))) : nullptr;
    }

    OwnerPtr<IBody> QoBodyBuilder::CreateRevolveBody(const Coordinate3d& frame, const IPolygon* profile, const ILine2d* axis, double startAngle,
                                                     double endAngle)
    {
        if (!profile || !axis || !(endAngle - startAngle > Constants::ANGLE_EPS) || !std::isfinite(endAngle - startAngle))
            return nullptr;
        std::vector<PlanLoop> loops = profile->GetPlanLoops();
        // Only the outline is tested, as holes lie within it. Across the axis, the turning section
        // would pass through itself.
        if (!IsValidRegion(loops) || !IsBeside(loops.front(), axis->GetStartPoint(), axis->GetDirection()))
            return nullptr;
        const Vector3d point = frame.GetWorldPoint(Vector3d(axis->GetStartPoint(), 0));
        const Vector3d direction = frame.GetWorldVector(Vector3d(axis->GetDirection(), 0));
        Coordinate3d section = frame;
        section.Transform(Matrix4d::MakeRotate(point, direction, startAngle));
        const Vector3d x = direction.Cross(section.GetZ());
        // More than a full turn would cover the same space twice, so an angle of 7 is cut to about
        // 6.28.
        const double angle = std::min(endAngle - startAngle, Constants::MATH_2PI);
        // Only centre, axis and angle of this arc are used by the motion, so a radius of 1 serves
        // any section.
        auto way = IArc3d::Create(point, x, direction.Cross(x), 1.0, 0, angle, true);
        return way ? MakeBody(section, std::move(loops), MakePath(std::move(way))) : nullptr;
    }

    OwnerPtr<IBody> QoBodyBuilder::CreateSweepBody(const IPolygon* section, const std::vector<const ICurve3d*>& path, const Vector3d&, int32_t)
    {
        if (!section || path.empty() || !path.front())
            return nullptr;
        std::vector<PlanLoop> loops = section->GetPlanLoops();
        if (!IsValidRegion(loops))
            return nullptr;
        const Coordinate3d start(path.front()->GetStartPoint(), path.front()->GetDirection());
        Coordinate3d frame = start;
        std::vector<OwnerPtr<ICurve3d>> curves;
        for (const ICurve3d* const curve : path)
        {
            // Each curve must begin where the section has arrived and run along its Z axis; a gap
            // or a kink is refused.
            if (!curve || !Vector3dUtils::IsEqual(curve->GetStartPoint(), frame.GetOrigin(), Constants::DOUBLE_EPS) ||
                Vector3dUtils::GetAngle(curve->GetDirection(), frame.GetZ()) > Constants::ANGLE_EPS)
                return nullptr;
            SectionMotion motion = SectionMotion::Along(*curve);
            // The section stands square to the path, so the axis of a turn lies in its plane and
            // two coordinates suffice.
            const Vector3d axisPoint = frame.GetLocalPoint(motion.Point), axis = frame.GetLocalVector(motion.Axis);
            if (motion.IsTurn && !IsBeside(loops.front(), axisPoint.Vec2d(), axis.Vec2d()))
                return nullptr;
            // Carries the section to the end of this curve, where the next one is checked against
            // it.
            frame.Transform(motion.GetMatrix());
            curves.push_back(OwnerCast<ICurve3d>(curve->Clone()));
        }
        return MakeBody(start, std::move(loops), std::move(curves));
    }

    OwnerPtr<IBody> QoBodyBuilder::CreateSheetBody(const Coordinate3d& frame, const IPolygon* profile)
    {
        if (!profile || !IsValidRegion(profile->GetPlanLoops()))
            return nullptr;
        // Without a path there is one section and no motion, which gives a single face and a
        // volume of 0.
        return MakeBody(frame, profile->GetPlanLoops(), {});
    }
} // namespace zund
