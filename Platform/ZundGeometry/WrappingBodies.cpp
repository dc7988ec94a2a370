// Insulation is drawn as solids round other solids: the same section, wider on all sides, on the same way.
#include <algorithm>

#include "ZundGeometry/BodyShape.h"

namespace zund
{
    namespace
    {
        using Path = std::vector<OwnerPtr<ICurve3d>>;

        // A section that can't keep its form, since its curves no longer meet, becomes a rectangle.
        PlanLoop Widen(const PlanLoop& outline, double distance)
        {
            if (PlanLoop wide = OffsetLoop(outline, std::vector<double>(outline.size(), distance)); !wide.empty())
                return wide;
            // How far the outline extends in a direction, plus the distance. An outline from x = 2
            // to x = 5 with distance 1 reaches -2 + 1 = -1 to the left, so left is 1, and right is
            // 5 + 1 = 6.
            const auto reach = [&](const Vector2d& direction) { return direction.Dot(GetExtremePoint(outline, direction)) + distance; };
            const double left = -reach({-1, 0}), right = reach({1, 0}), low = -reach({0, -1}), high = reach({0, 1});
            const Vector2d corners[] = {{left, low}, {right, low}, {right, high}, {left, high}};
            PlanLoop rectangle;
            for (size_t i = 0; i < 4; ++i)
                rectangle.push_back(PlanCurve::MakeLine(corners[i], corners[(i + 1) % 4]));
            return rectangle;
        }

        // Makes the wrapping of one body in the coordinates of its shape and puts each result
        // through the body's placement at the end. It keeps references to the placement and the
        // opening, so both must outlive it. Make moves the result out, so an object is good for
        // one call.
        class Wrapping
        {
        public:
            // The distance comes in world units: with a placement that doubles lengths, 10 becomes
            // 5 here and 10 again once the placement is applied. Only the X axis is measured, so
            // the scale has to be the same in all directions.
            Wrapping(const IBody& body, double distance, const std::optional<Vector3d>& onlyOpening)
                : m_Solid(*body.GetShape().GetSweptSection()), m_Path(body.GetShape().GetPath()), m_Placement(body.GetPlacement()),
                  m_Distance(distance / m_Placement.GetX().GetLength()), m_OnlyOpening(onlyOpening)
            {
            }

            std::vector<OwnerPtr<IBody>> Make()
            {
                // The negated comparison also turns away a distance that is not a number.
                if (m_Solid.Motions.empty() || !(m_Distance > 0) || !std::isfinite(m_Distance))
                    return {};
                const SectionMotion& first = m_Solid.Motions.front();
                if (first.IsTurn && first.Angle >= Constants::MATH_2PI - Constants::ANGLE_EPS)
                    WrapTurnedBody(first);
                else
                {
                    // HasRoomInBends measures the widened section, so this has to be set first.
                    // Only the outline is widened; holes of the section are not carried over.
                    m_Section = Widen(m_Solid.Loops.front(), m_Distance);
                    if (HasRoomInBends())
                        WrapSweptBody();
                    else
                        for (size_t i = 0; i < m_Solid.Motions.size(); ++i)
                            WrapInStraightPieces(m_Solid.Frames[i], m_Solid.Motions[i]);
                }
                return std::move(m_Bodies);
            }

        private:
            void Add(const Coordinate3d& frame, Path path)
            {
                auto body = std::make_unique<IBody>(std::make_shared<const BodyShape>(frame, std::vector<PlanLoop>{m_Section}, std::move(path)));
                body->Transform(m_Placement);
                m_Bodies.push_back(std::move(body));
            }
            void AddStraight(const Coordinate3d& frame, const Vector3d& way)
            {
                Path path;
                path.push_back(ILine3d::Create(frame.GetOrigin(), frame.GetOrigin() + way));
                if (path.front())
                    Add(frame, std::move(path));
            }
            Path CopyPath() const
            {
                Path path;
                for (const OwnerPtr<ICurve3d>& curve : m_Path)
                    path.push_back(OwnerCast<ICurve3d>(curve->Clone()));
                return path;
            }
            Vector3d GetCentre(const Coordinate3d& section) const
            {
                // The first moment over the area is the centre of gravity of the outline.
                const LoopMeasure measure = MeasureLoop(m_Solid.Loops.front());
                return section.GetWorldPoint(Vector3d(measure.Moment * (1 / measure.Area), 0));
            }
            bool IsClosed(const Vector3d& centreOfEnd) const
            {
                // Without an opening given, no end counts as closed. With one, an end is closed
                // when its centre, in world coordinates, is not that point.
                return m_OnlyOpening && !Vector3dUtils::IsEqual(Vector3dUtils::TransformPoint(centreOfEnd, m_Placement), *m_OnlyOpening, Constants::DOUBLE_EPS);
            }

            // What lies on the axis stays there, and so do the open ends.
            void WrapTurnedBody(const SectionMotion& turn)
            {
                const Coordinate3d& frame = m_Solid.Frames.front();
                const Vector2d point = frame.GetLocalPoint(turn.Point).Vec2d(), axis = frame.GetLocalVector(turn.Axis).Vec2d();
                const auto getFoot = [&](const Vector2d& corner) { return point + axis * axis.Dot(corner - point); };
                std::vector<double> distances;
                for (const PlanCurve& curve : m_Solid.Loops.front())
                {
                    // A straight line at right angles to the axis sweeps a flat end, and its foot
                    // on the axis is the centre by which the end is told open or closed. A line on
                    // the axis sweeps nothing. A cylinder of radius 3 with distance 1 and open
                    // ends gets radius 4 and keeps its height.
                    const bool isEnd = !curve.IsArc() && std::fabs(axis.Dot(curve.GetTangent(0))) <= Constants::ANGLE_EPS;
                    const bool isAxis = !curve.IsArc() && curve.Start == getFoot(curve.Start) && curve.End == getFoot(curve.End);
                    const bool isKept = isEnd ? !IsClosed(frame.GetWorldPoint(Vector3d(getFoot(curve.Start), 0))) : isAxis;
                    distances.push_back(isKept ? 0 : m_Distance);
                }
                m_Section = OffsetLoop(m_Solid.Loops.front(), distances);
                if (!m_Section.empty())
                    Add(frame, CopyPath());
            }

            bool HasRoomInBends() const
            {
                for (size_t i = 0; i < m_Solid.Motions.size(); ++i)
                {
                    const SectionMotion& motion = m_Solid.Motions[i];
                    const Coordinate3d& frame = m_Solid.Frames[i];
                    // Looks from the centre of the section towards the axis of the turn: a widened
                    // section that reaches past the axis would sweep through itself. With the axis
                    // 5 away and a square section of half width 3, distance 1 reaches 4 and fits,
                    // while distance 3 reaches 6 and does not.
                    const Vector3d inwards = frame.GetLocalVector(-GetRadius(motion, GetCentre(frame)));
                    if (motion.IsTurn && inwards.Vec2d().Dot(GetExtremePoint(m_Section, inwards.Vec2d()) - frame.GetLocalPoint(motion.Point).Vec2d()) > 0)
                        return false;
                }
                return true;
            }
            static Vector3d GetRadius(const SectionMotion& turn, const Vector3d& point)
            {
                // Taking away the part along the axis leaves the arm that stands at right angles
                // to it.
                const Vector3d arm = point - turn.Point;
                return arm - turn.Axis * turn.Axis.Dot(arm);
            }

            void WrapSweptBody()
            {
                Coordinate3d frame = m_Solid.Frames.front();
                Path path = CopyPath();
                if (const SectionMotion& last = m_Solid.Motions.back(); !last.IsTurn && IsClosed(GetCentre(m_Solid.Frames.back())))
                {
                    const Vector3d end = path.back()->GetEndPoint();
                    path.push_back(ILine3d::Create(end, end + Vector3d(last.Move).Normalize() * m_Distance));
                }
                if (const SectionMotion& first = m_Solid.Motions.front(); !first.IsTurn && IsClosed(GetCentre(frame)))
                {
                    const Vector3d before = frame.GetOrigin() - Vector3d(first.Move).Normalize() * m_Distance;
                    path.insert(path.begin(), ILine3d::Create(before, frame.GetOrigin()));
                    // The section has to begin where the lengthened path begins, so its frame
                    // moves back as well.
                    frame.Set(before, frame.GetX(), frame.GetY());
                }
                Add(frame, std::move(path));
            }

            // A turn becomes two pieces that meet in the corner between its ends; one of more than a right angle, several such pairs.
            void WrapInStraightPieces(const Coordinate3d& frame, const SectionMotion& motion)
            {
                if (!motion.IsTurn)
                    return AddStraight(frame, motion.Move);
                // Rounded up to quarter turns, with a small allowance so that an exact right angle
                // stays one. Half a turn gives 2 turns of 90 degrees, so 4 pieces; taken as one
                // turn, its end tangents would be parallel and have no corner.
                const int count = std::max(1, static_cast<int>(std::ceil(motion.Angle / (Constants::MATH_PI / 2) - Constants::ANGLE_EPS)));
                const double angle = motion.Angle / count;
                for (int i = 0; i < count; ++i)
                {
                    Coordinate3d start = frame, end = frame;
                    start.Transform(motion.GetMatrix(static_cast<double>(i) / count));
                    end.Transform(motion.GetMatrix(static_cast<double>(i + 1) / count));
                    // The tangents at both ends meet at radius times tan(angle / 2) from each,
                    // which is 5 for a radius of 5 and 90 degrees. The second piece runs from the
                    // end section back to that corner.
                    const Vector3d toCorner = motion.Axis.Cross(GetRadius(motion, GetCentre(start))) * std::tan(angle / 2);
                    AddStraight(start, toCorner);
                    AddStraight(end, -Vector3dUtils::TransformVector(toCorner, Matrix4d::MakeRotate(motion.Point, motion.Axis, angle)));
                }
            }

            // Members are initialised in this order, and m_Distance needs m_Placement to be bound
            // before it.
            const SweptSection m_Solid;
            const Path& m_Path;
            const Matrix4d& m_Placement;
            double m_Distance; // in the coordinates of the shape
            const std::optional<Vector3d>& m_OnlyOpening;
            PlanLoop m_Section;
            std::vector<OwnerPtr<IBody>> m_Bodies;
        };
    } // namespace

    std::vector<OwnerPtr<IBody>> QoBodyBuilder::CreateWrappingBodies(const IBody& body, double distance, const std::optional<Vector3d>& onlyOpening)
    {
        return Wrapping(body, distance, onlyOpening).Make();
    }
} // namespace zund
