/*
 * Carries a section along its path and derives the solid from that, in the shape's own
 * coordinates. SweepSection makes one motion for each curve, and a frame before the first and
 * after each; volume and extreme points need no more. SolidMaker numbers the edges and joins them
 * to faces, which GetSolid does on first need and then keeps. GetSweptSection hands out the kept
 * solid if there is one, else a passing sweep without faces. Normals, edges and volumes rest on a
 * section whose outline comes first in its loops and does not cross the axis of a turn.
 */
#include "ZundGeometry/BodyShape.h"

#include <algorithm>

ZUND_REGISTER_CLASS(zund::BodyShape)

namespace zund
{
    namespace
    {
        constexpr double Tolerance = Constants::DOUBLE_EPS;
        // Must be positive: negative numbers are edges walked backwards, so -1 would mean edge 0
        // reversed.
        constexpr int32_t NoEdge = std::numeric_limits<int32_t>::max();

        Matrix4d MakeTurn(const SectionMotion& turn, double angle)
        {
            return Matrix4d::MakeRotate(turn.Point, turn.Axis, angle);
        }
        // From the axis of a turn, square to it, to the point.
        Vector3d GetRadiusVector(const SectionMotion& turn, const Vector3d& point)
        {
            const Vector3d arm = point - turn.Point;
            // Takes off the part along the axis, which must have unit length: about Z through the
            // origin, (3, 4, 7) leaves (3, 4, 0).
            return arm - turn.Axis * turn.Axis.Dot(arm);
        }

        // The area that the section passes through, as seen square to it, times the way: negative when it moves against its Z axis.
        double GetSweptVolume(const LoopMeasure& section, const Coordinate3d& frame, const SectionMotion& motion)
        {
            if (!motion.IsTurn)
                return section.Area * motion.Move.Dot(frame.GetZ());
            const Vector3d point = frame.GetLocalPoint(motion.Point), axis = frame.GetLocalVector(motion.Axis);
            // The moment is area times centre; this shifts it from the section's origin to a point
            // on the axis.
            const Vector2d arm = section.Moment - point.Vec2d() * section.Area;
            // Area times the way of its centre. Area 2 with its centre 5 to the right of an axis
            // along Y gives an arm of (10, 0) and so -10 times the angle: the right-hand turn
            // takes that side against Z.
            return (axis.GetX() * arm.GetY() - axis.GetY() * arm.GetX()) * motion.Angle;
        }

        // A curve of the section, moved: what its side face is like.
        enum class SideKind
        {
            None, // it turns about itself
            Planar,
            Curved
        };
        SideKind GetSideKind(const PlanCurve& curve, const Coordinate3d& frame, const SectionMotion& motion)
        {
            if (curve.IsArc())
                return SideKind::Curved;
            if (!motion.IsTurn)
                return SideKind::Planar;
            const Vector3d start = frame.GetWorldPoint(Vector3d(curve.Start, 0)), end = frame.GetWorldPoint(Vector3d(curve.End, 0));
            // A line on the axis sweeps no surface, so it gets no face.
            if (GetRadiusVector(motion, start).IsZero(Tolerance) && GetRadiusVector(motion, end).IsZero(Tolerance))
                return SideKind::None;
            // About the Z axis, a line from (1, 0, 0) to (3, 0, 0) sweeps a flat ring, while one
            // from (1, 0, 0) to (1, 0, 4) sweeps a cylinder.
            return std::fabs(motion.Axis.Dot(end - start)) <= Tolerance ? SideKind::Planar : SideKind::Curved;
        }

        OwnerPtr<ICurve3d> MakeTrack(const Vector3d& start, const SectionMotion& motion)
        {
            if (!motion.IsTurn)
                return ILine3d::Create(start, start + motion.Move);
            // The foot of the radius on the axis is the centre of the arc, and with the axis as
            // its normal the arc starts at angle 0 in the given point.
            const Vector3d radius = GetRadiusVector(motion, start);
            return IArc3d::Create(start - radius, radius, motion.Axis.Cross(radius), radius.GetLength(), 0, motion.Angle, true);
        }

        // Numbers the edges and joins them to faces. A solid's sections stand at the start and after each motion; where the path
        // closes, the last one is the first.
        class SolidMaker
        {
        public:
            // Only references are kept, so the solid must outlive the maker, stay where it is and
            // have its frames and motions already.
            explicit SolidMaker(SweptSolid& solid)
                : m_Loops(solid.Loops), m_Motions(solid.Motions), m_Frames(solid.Frames), m_Edges(solid.Edges), m_Faces(solid.Faces)
            {
                const Coordinate3d &first = m_Frames.front(), &last = m_Frames.back();
                // The axes are compared, too: a path that comes back to its start with the section
                // twisted is not closed and gets two ends.
                m_IsClosed = !m_Motions.empty() && Vector3dUtils::IsEqual(first.GetOrigin(), last.GetOrigin(), Tolerance) &&
                             Vector3dUtils::IsEqual(first.GetX(), last.GetX(), Tolerance) && Vector3dUtils::IsEqual(first.GetY(), last.GetY(), Tolerance);
            }

            void Make()
            {
                // The order below fixes the edge numbers that callers see: both ends, then tracks,
                // then the sections between. With two motions that is section 0, section 2, the
                // tracks, section 1. Faces come last because they look these numbers up.
                m_SectionEdges.resize(m_Frames.size());
                MakeSectionEdges(0);
                if (!m_IsClosed && !m_Motions.empty())
                    MakeSectionEdges(m_Frames.size() - 1);
                for (size_t motion = 0; motion < m_Motions.size(); ++motion)
                    MakeTracks(motion);
                for (size_t section = 1; section + 1 < m_Frames.size(); ++section)
                    MakeSectionEdges(section);
                // The last sides thereby share their edges with the first ones instead of getting
                // doubles in the same place.
                if (m_IsClosed)
                    m_SectionEdges.back() = m_SectionEdges.front();

                // The ends come before the sides, so on an open solid they are faces 0 and 1.
                if (!m_IsClosed)
                    MakeEnds();
                for (size_t motion = 0; motion < m_Motions.size(); ++motion)
                    for (size_t loop = 0; loop < m_Loops.size(); ++loop)
                        for (size_t curve = 0; curve < m_Loops[loop].size(); ++curve)
                            MakeSide(motion, loop, curve);
            }

        private:
            using EdgesOfLoops = std::vector<std::vector<int32_t>>;

            SideKind GetKind(size_t motion, size_t loop, size_t curve) const { return GetSideKind(m_Loops[loop][curve], m_Frames[motion], m_Motions[motion]); }
            int32_t AddEdge(OwnerPtr<ICurve3d> curve, bool isHideable)
            {
                // A missing curve, as a corner on the axis may give, becomes a mark that MakeSide
                // leaves out.
                if (!curve)
                    return NoEdge;
                m_Edges.push_back({std::move(curve), isHideable});
                return static_cast<int32_t>(m_Edges.size() - 1);
            }

            void MakeSectionEdges(size_t section)
            {
                const bool isSeam = m_IsClosed && m_Motions.size() == 1; // a full turn: the edge joins a face to itself
                const auto isBesideCurvedFace = [&](size_t loop, size_t curve) {
                    const size_t count = m_Motions.size();
                    // A flat body has no motions. Both flags are then false, and the remainder by
                    // zero below is not reached.
                    const bool hasBefore = section > 0 || m_IsClosed, hasAfter = section < count;
                    // On a closed path the motion before section 0 is the last one: with three
                    // motions, (0 + 3 - 1) % 3 = 2.
                    return (hasBefore && GetKind((section + count - 1) % count, loop, curve) == SideKind::Curved) ||
                           (hasAfter && GetKind(section, loop, curve) == SideKind::Curved);
                };
                for (size_t loop = 0; loop < m_Loops.size(); ++loop)
                {
                    std::vector<int32_t>& edges = m_SectionEdges[section].emplace_back();
                    for (size_t curve = 0; curve < m_Loops[loop].size(); ++curve)
                    {
                        const bool isHideable = isBesideCurvedFace(loop, curve);
                        // After a full turn a flat ring needs no seam, while a curved face keeps
                        // one that can be hidden. The mark still takes a place, so that positions
                        // go on matching the curves of the loop.
                        edges.push_back(isSeam && !isHideable ? NoEdge : AddEdge(MakeCurve3d(m_Loops[loop][curve], m_Frames[section]), isHideable));
                    }
                }
            }
            // The ways of the corners.
            void MakeTracks(size_t motion)
            {
                EdgesOfLoops& tracks = m_Tracks.emplace_back();
                for (size_t loop = 0; loop < m_Loops.size(); ++loop)
                {
                    const size_t count = m_Loops[loop].size();
                    tracks.emplace_back();
                    for (size_t curve = 0; curve < count; ++curve)
                    {
                        // A track lies between the side of its own curve and that of the curve
                        // before, which for the first curve is the last of the loop.
                        const bool isHideable =
                            GetKind(motion, loop, curve) == SideKind::Curved || GetKind(motion, loop, (curve + count - 1) % count) == SideKind::Curved;
                        const Vector3d corner = m_Frames[motion].GetWorldPoint(Vector3d(m_Loops[loop][curve].Start, 0));
                        tracks.back().push_back(AddEdge(MakeTrack(corner, m_Motions[motion]), isHideable));
                    }
                }
            }

            void MakeEnds()
            {
                // The section moves towards its Z axis or against it; a flat body shows its front.
                const bool isAlongZ = m_Motions.empty() || GetSweptVolume(MeasureRegion(m_Loops), m_Frames.front(), m_Motions.front()) > 0;
                // The first end looks back against the motion, the last one forwards along it. The
                // sign from the first motion decides for both.
                MakeEnd(0, m_Motions.empty() || !isAlongZ);
                if (!m_Motions.empty())
                    MakeEnd(m_Frames.size() - 1, isAlongZ);
            }
            void MakeEnd(size_t section, bool isFacingZ)
            {
                const Coordinate3d& frame = m_Frames[section];
                SolidFace& face = m_Faces.emplace_back();
                // Turning Y over turns the frame's Z over, and Z is the outward normal of the
                // face.
                face.Plane = Coordinate3d(frame.GetOrigin(), frame.GetX(), frame.GetY() * (isFacingZ ? 1.0 : -1.0));
                for (const std::vector<int32_t>& edges : m_SectionEdges[section])
                    face.Edges.insert(face.Edges.end(), edges.begin(), edges.end());
            }

            void MakeSide(size_t motion, size_t loop, size_t curve)
            {
                const SideKind kind = GetKind(motion, loop, curve);
                // Such a curve leaves a gap in the count, so the number of a face cannot be worked
                // out from motion and curve alone.
                if (kind == SideKind::None)
                    return;
                SolidFace& face = m_Faces.emplace_back();
                face.IsPlanar = kind == SideKind::Planar;
                face.SectionFrame = m_Frames[motion];
                face.SectionCurve = m_Loops[loop][curve];
                face.Motion = m_Motions[motion];
                // A counterclockwise outline has the material on its left, hence the outside on
                // its right. For a hole with the same sense the outside is on the left, within the
                // hole.
                face.IsOutsideRight = (MeasureLoop(m_Loops[loop]).Area > 0) == (loop == 0);
                if (face.IsPlanar)
                {
                    // GetNormal and GetPoint read the fields set above, so the plane has to come
                    // after them.
                    const Vector3d normal = face.GetNormal(0, 0), along = face.SectionFrame.GetWorldVector(Vector3d(face.SectionCurve.GetTangent(0), 0));
                    // With Y as normal cross X, the frame's Z is the outward normal again.
                    face.Plane = Coordinate3d(face.GetPoint(0, 0), along, normal.Cross(along));
                }
                const size_t next = (curve + 1) % m_Loops[loop].size();
                // Once round the face: along the curve, up the track at its end, back along the
                // moved curve, down the track at its start. A circle is its own next curve, so its
                // one track is walked both ways as the seam.
                for (const auto& [edge, isForwards] :
                     {std::pair(m_SectionEdges[motion][loop][curve], true), std::pair(m_Tracks[motion][loop][next], true),
                      std::pair(m_SectionEdges[motion + 1][loop][curve], false), std::pair(m_Tracks[motion][loop][curve], false)})
                    if (edge != NoEdge)
                        face.Edges.push_back(isForwards ? edge : ~edge);
            }

            const std::vector<PlanLoop>& m_Loops;
            const std::vector<SectionMotion>& m_Motions;
            const std::vector<Coordinate3d>& m_Frames;
            std::vector<SolidEdge>& m_Edges;
            std::vector<SolidFace>& m_Faces;
            bool m_IsClosed = false;
            // By section, loop and curve: the edge's number, or NoEdge.
            std::vector<EdgesOfLoops> m_SectionEdges;
            // By motion, loop and curve: the track that begins at the start of that curve.
            std::vector<EdgesOfLoops> m_Tracks;
        };
    } // namespace

    SectionMotion SectionMotion::Along(const ICurve3d& curve)
    {
        SectionMotion motion;
        // For an arc this is just the chord; GetMatrix then uses point, axis and angle instead.
        motion.Move = curve.GetEndPoint() - curve.GetStartPoint();
        if (const auto* const arc = ObjectCast<IArc3d>(&curve))
        {
            motion.IsTurn = true;
            motion.Point = arc->GetCoordinate3d().GetOrigin();
            motion.Axis = arc->GetCoordinate3d().GetZ();
            // Length 6 on radius 2 is an angle of 3.
            motion.Angle = arc->GetLength() / arc->GetRadius();
        }
        return motion;
    }
    Matrix4d SectionMotion::GetMatrix(double share) const
    {
        // Share 0 leaves the section at its start and 1 takes it to the end; half of a quarter
        // turn is an eighth.
        return IsTurn ? MakeTurn(*this, Angle * share) : Matrix4d::MakeTranslate(Move * share);
    }

    Vector3d SolidFace::GetNormal(double u, double v) const
    {
        const Vector2d tangent = SectionCurve.GetTangent(u);
        const Vector2d right(tangent.GetY(), -tangent.GetX());
        const Vector3d outside = SectionFrame.GetWorldVector(Vector3d(IsOutsideRight ? right : -right, 0));
        // In a turn, points move square to a section that holds the axis, so its Z serves for all
        // of them, even on the axis, where nothing moves.
        const Vector3d way = Motion.IsTurn ? SectionFrame.GetZ() : Motion.Move;
        const Vector3d normal = SectionFrame.GetWorldVector(Vector3d(tangent, 0)).Cross(way).Normalize();
        // The cross product may point either way, so the outer side within the section decides its
        // sign. On a slanted extrusion the two directions differ, but the sign still holds.
        return Vector3dUtils::TransformVector(normal.Dot(outside) < 0 ? -normal : normal, Motion.GetMatrix(v));
    }
    Vector3d SolidFace::GetPoint(double u, double v) const
    {
        return Vector3dUtils::TransformPoint(SectionFrame.GetWorldPoint(Vector3d(SectionCurve.GetPoint(u), 0)), Motion.GetMatrix(v));
    }

    Vector3d SweptSection::GetExtremePoint(const Vector3d& direction, const Matrix4d& placement) const
    {
        // Brings the direction into the shape's coordinates by its products with the placement's
        // axes. Its length may change, which does not matter for comparing points.
        const Vector3d inShape(direction.Dot(placement.GetX()), direction.Dot(placement.GetY()), direction.Dot(placement.GetZ()));
        Vector3d furthest;
        double reach = Constants::MATH_NEGINFINITY;
        const auto considerSection = [&](const Coordinate3d& frame) {
            const Vector2d inSection = frame.GetLocalVector(inShape).Vec2d();
            // Only the outline can reach furthest; holes lie within it.
            const Vector3d point = frame.GetWorldPoint(Vector3d(zund::GetExtremePoint(Loops.front(), inSection), 0));
            if (point.Dot(inShape) > reach)
            {
                furthest = point;
                reach = point.Dot(inShape);
            }
        };
        // Has to come before the first call above the loops' front, which an empty section does
        // not have.
        if (Loops.empty())
            return placement.GetTranslation();
        // Along a straight motion the furthest point is at one of its two ends, so the frames
        // cover it.
        for (const Coordinate3d& frame : Frames)
            considerSection(frame);
        for (size_t i = 0; i < Motions.size(); ++i)
        {
            // A turned section lies in a plane with the axis: it reaches furthest where that plane holds the direction.
            const SectionMotion& turn = Motions[i];
            if (!turn.IsTurn)
                continue;
            const Vector3d inSection = turn.Axis.Cross(Frames[i].GetZ());
            const double angle = Vector3dUtils::GetAngle(inSection, inShape, turn.Axis);
            for (const double turned : {angle, angle + Constants::MATH_PI, angle - Constants::MATH_PI})
                if (turned > 0 && turned < turn.Angle)
                {
                    // Strictly between the ends of the turn, since the sections at the ends have
                    // been considered already. The frame is copied because the kept one must not
                    // turn.
                    Coordinate3d frame = Frames[i];
                    frame.Transform(MakeTurn(turn, turned));
                    considerSection(frame);
                }
        }
        return Vector3dUtils::TransformPoint(furthest, placement);
    }

    NdbValue NdbField<SolidSection>::Save(const SolidSection& field)
    {
        // An empty section is stored as null, which Load turns back into no loops.
        auto polygon = field.Loops.empty() ? nullptr : IPolygon::Create();
        for (const PlanLoop& loop : field.Loops)
        {
            // The loop goes back into a chain of lines and arcs, so that the stored form is an
            // ordinary polygon; the sign of an arc's sweep becomes its sense.
            const OwnerPtr<IPolyCurve> chain = IPolyCurve::Create();
            for (const PlanCurve& curve : loop)
                if (curve.IsArc())
                    chain->AddCurve(IArc2d::Create(curve.Center, curve.Radius, curve.StartAngle, curve.StartAngle + curve.Sweep, curve.Sweep > 0));
                else
                    chain->AddCurve(ILine2d::Create(curve.Start, curve.End));
            polygon->AddLoop(chain.get());
        }
        return NdbField<OwnerPtr<IPolygon>>::Save(polygon);
    }

    bool NdbField<SolidSection>::Load(SolidSection& field, const NdbValue& value)
    {
        OwnerPtr<IPolygon> polygon;
        // On failure the field keeps its former loops.
        if (!NdbField<OwnerPtr<IPolygon>>::Load(polygon, value))
            return false;
        field.Loops = polygon ? polygon->GetPlanLoops() : std::vector<PlanLoop>();
        return true;
    }

    // Nothing is checked here: the section must be valid and the path without null curves, which
    // the builder makes sure of. An empty path makes a flat body.
    BodyShape::BodyShape(const Coordinate3d& frame, std::vector<PlanLoop> section, std::vector<OwnerPtr<ICurve3d>> path)
        : m_Frame(frame), m_Section{std::move(section)}, m_Path(std::move(path))
    {
    }

    const SweptSolid& BodyShape::GetSolid() const
    {
        if (m_pSolid)
            return *m_pSolid;
        // Made at its final address, because the maker holds references into it, and kept only
        // once complete.
        const auto solid = std::make_shared<SweptSolid>(SweptSolid{SweepSection(), {}, {}});
        SolidMaker(*solid).Make();
        m_pSolid = solid;
        return *m_pSolid;
    }

    std::shared_ptr<const SweptSection> BodyShape::GetSweptSection() const
    {
        // The caller shares ownership, so what it holds survives when the solid is forgotten.
        if (m_pSolid)
            return m_pSolid;
        // Not kept, so asking for a box or a volume does not leave faces and edges in memory.
        return std::make_shared<const SweptSection>(SweepSection());
    }

    SweptSection BodyShape::SweepSection() const
    {
        SweptSection swept;
        swept.Loops = m_Section.Loops;
        // Frame i stands before motion i and frame i + 1 after it, so three curves give four
        // frames.
        swept.Frames.push_back(m_Frame);
        for (const OwnerPtr<ICurve3d>& curve : m_Path)
        {
            swept.Motions.push_back(SectionMotion::Along(*curve));
            Coordinate3d next = swept.Frames.back();
            next.Transform(swept.Motions.back().GetMatrix());
            swept.Frames.push_back(next);
        }
        return swept;
    }

    bool BodyShape::HasInside(const Vector3d& point) const
    {
        const SweptSolid& solid = GetSolid();
        const auto isInSection = [&](const Coordinate3d& frame, const Vector3d& moved) {
            const Vector2d inSection = frame.GetLocalPoint(moved).Vec2d();
            // The point must be inside the first loop, the outline, and outside each later one,
            // the holes.
            for (size_t i = 0; i < solid.Loops.size(); ++i)
                if (IsInsideLoop(solid.Loops[i], inSection) != (i == 0))
                    return false;
            return true;
        };
        for (size_t i = 0; i < solid.Motions.size(); ++i)
        {
            const SectionMotion& motion = solid.Motions[i];
            const Coordinate3d& frame = solid.Frames[i];
            if (!motion.IsTurn)
            {
                // How much of the motion brings the section to the point's height: at height 4 of
                // a motion that rises by 10, the share is 0.4. Moved back by that, the point lies
                // in the section's plane.
                const double share = frame.GetLocalPoint(point).GetZ() / frame.GetLocalVector(motion.Move).GetZ();
                if (share >= 0 && share <= 1 && isInSection(frame, point - motion.Move * share))
                    return true;
                continue;
            }
            const LoopMeasure measure = MeasureLoop(solid.Loops.front());
            // The centre of the outline lies off the axis, so it can mark where the section stands
            // at angle 0.
            const Vector3d centre = frame.GetWorldPoint(Vector3d(measure.Moment * (1 / measure.Area), 0));
            const double angle = Vector3dUtils::GetAngle(GetRadiusVector(motion, centre), GetRadiusVector(motion, point), motion.Axis);
            // A turn runs from 0 upwards, so an angle of -90 degrees counts as 270.
            const double turned = angle < 0 ? angle + Constants::MATH_2PI : angle;
            if (turned <= motion.Angle && isInSection(frame, Vector3dUtils::TransformPoint(point, MakeTurn(motion, -turned))))
                return true;
        }
        return false;
    }

    double BodyShape::GetVolume() const
    {
        const std::shared_ptr<const SweptSection> swept = GetSweptSection();
        const LoopMeasure section = MeasureRegion(swept->Loops);
        double volume = 0;
        // Each motion counts as positive, also where the section moves against its Z axis. The
        // scale of the placement is added by IBody::GetVolume.
        for (size_t i = 0; i < swept->Motions.size(); ++i)
            volume += std::fabs(GetSweptVolume(section, swept->Frames[i], swept->Motions[i]));
        return volume;
    }

    bool BodyShape::IsExtrudedAlong(const Vector3d& direction) const
    {
        const std::shared_ptr<const SweptSection> section = GetSweptSection();
        // With no motions this is true, so a flat body counts as extruded along any direction.
        return std::all_of(section->Motions.begin(), section->Motions.end(), [&](const SectionMotion& motion) {
            return !motion.IsTurn && Vector3dUtils::IsParallel(motion.Move, direction, Constants::ANGLE_EPS);
        });
    }
} // namespace zund
