/*
 * Intersects curves with planes and with one another, projects points, curves and bodies, and
 * measures areas, volumes and extents. Arguments are sorted out by ObjectCast, and kinds that are
 * not handled give false or null, as null pointers do. Intersections are appended to the caller's
 * list. A body is projected in one of two ways: as its exact section when it is seen along its
 * extrusion, otherwise as a convex outline built from its extreme points.
 */
#include "ZundGeometry/Algorithms.h"

#include <algorithm>

#include "ZundGeometry/BodyShape.h"

namespace zund
{
    namespace
    {
        // The points of the whole circle that lie in the plane.
        std::vector<Vector3d> CutCircle(const IArc3d& arc, const IPlane& plane, double tolerance)
        {
            const Coordinate3d frame = arc.GetCoordinate3d();
            const Vector3d normal = plane.GetNormal();
            // The plane's normal as seen in the circle's own plane. Its length there, slope, nears
            // zero when the two planes are parallel; then there are no single points to return,
            // even if the circle lies in the plane.
            const double x = normal.Dot(frame.GetX()), y = normal.Dot(frame.GetY()), slope = std::sqrt(x * x + y * y);
            if (slope <= Constants::ANGLE_EPS)
                return {};
            // Signed distance from the centre to the cutting line, along towards. Dividing by
            // slope turns the distance square to the plane into one within the circle's plane: 1
            // at a slope of 0.5 becomes 2.
            const double radius = arc.GetRadius(), toCut = normal.Dot(plane.GetOrigin() - frame.GetOrigin()) / slope; // in the circle's plane
            if (std::fabs(toCut) > radius + tolerance)
                return {};
            const Vector3d towards = (frame.GetX() * x + frame.GetY() * y) * (1 / slope), along = frame.GetZ().Cross(towards);
            // A touching line gives one point, set on the circle on the side of the cut. This also
            // catches a toCut slightly beyond the radius, which would put a negative number under
            // the root below.
            if (radius - std::fabs(toCut) <= tolerance)
                return {frame.GetOrigin() + towards * std::copysign(radius, toCut)};
            // With radius 5 and toCut 3, the points lie 4 to either side of the foot.
            const double halfChord = std::sqrt(radius * radius - toCut * toCut);
            const Vector3d foot = frame.GetOrigin() + towards * toCut;
            return {foot + along * halfChord, foot - along * halfChord};
        }

        std::vector<Vector3d> CutLine(const ILine3d& line, const IPlane& plane, double tolerance)
        {
            const double rise = plane.GetNormal().Dot(line.GetDirection());
            // Compares how far the line moves off the plane over its whole length. A line that
            // stays within the tolerance has no single point, even when it lies in the plane, and
            // the division below needs a rise other than zero.
            if (std::fabs(rise) * line.GetLength() <= tolerance)
                return {};
            // Lies on the endless line, perhaps beyond its ends; Intersect sorts those out.
            return {line.GetStartPoint() + line.GetDirection() * (plane.GetNormal().Dot(plane.GetOrigin() - line.GetStartPoint()) / rise)};
        }

        // The convex outline, counter-clockwise: wherever the body reaches out between two of its points, there is another one.
        class OutlineMaker
        {
        public:
            OutlineMaker(const Coordinate3d& frame, const SweptSection& section, const Matrix4d& placement)
                : m_Frame(frame), m_Section(section), m_Placement(placement)
            {
            }

            std::vector<Vector2d> Make()
            {
                // Counter-clockwise order matters: AddBetween takes the right-hand side of each
                // way as the outside.
                const Vector2d directions[] = {Vector2d(1, 0), Vector2d(0, 1), Vector2d(-1, 0), Vector2d(0, -1)};
                for (int i = 0; i < 4; ++i)
                {
                    const Vector2d from = GetFurthest(directions[i]);
                    Add(from);
                    // Depth 6 allows up to 63 further points in each quarter, which bounds the
                    // work on round shapes.
                    AddBetween(from, GetFurthest(directions[(i + 1) % 4]), 6);
                }
                // Add compares only with the point before, so the end of the round can still
                // repeat its start.
                while (m_Points.size() > 1 && m_Points.back() == m_Points.front())
                    m_Points.pop_back();
                return WithoutFlatCorners();
            }

        private:
            void Add(const Vector2d& point)
            {
                if (m_Points.empty() || m_Points.back() != point)
                    m_Points.push_back(point);
            }
            Vector2d GetFurthest(const Vector2d& direction) const
            {
                // The direction goes from the frame to the world, the extreme point comes back
                // into the frame, and its depth is dropped.
                return m_Frame.GetLocalPoint(m_Section.GetExtremePoint(m_Frame.GetWorldVector(Vector3d(direction, 0)), m_Placement)).Vec2d();
            }
            void AddBetween(const Vector2d& from, const Vector2d& to, int depth)
            {
                const Vector2d way = to - from, outside = Vector2d(way.GetY(), -way.GetX()).Normalize();
                const Vector2d point = GetFurthest(outside);
                // When nothing reaches beyond the straight line between the two points, that line
                // is an edge of the outline.
                if (depth == 0 || outside.Dot(point - from) <= Constants::DOUBLE_EPS)
                    return;
                // First half, point, second half: this sequence keeps the points in order around
                // the outline.
                AddBetween(from, point, depth - 1);
                Add(point);
                AddBetween(point, to, depth - 1);
            }
            std::vector<Vector2d> WithoutFlatCorners() const
            {
                std::vector<Vector2d> corners;
                for (size_t i = 0; i < m_Points.size(); ++i)
                {
                    // Measured from the last corner kept, not the last point looked at, so bends
                    // too slight to count singly can add up to a corner.
                    const Vector2d before = corners.empty() ? m_Points.back() : corners.back();
                    const Vector2d in = m_Points[i] - before, out = m_Points[(i + 1) % m_Points.size()] - m_Points[i];
                    const Vector2d outside = Vector2d(out.GetY(), -out.GetX()).Normalize();
                    // Keeps the point when the corner before it lies inside the line of the edge
                    // that follows. From (0,0) over (1,0) to (1,1) that distance is 1 and the
                    // point stays; from (0,0) over (1,0) to (2,0) it is 0 and the point goes.
                    if (-outside.Dot(in) < -Constants::DOUBLE_EPS)
                        corners.push_back(m_Points[i]);
                }
                return corners;
            }

            // References, not copies: the maker must not outlive what it was given.
            const Coordinate3d& m_Frame;
            const SweptSection& m_Section;
            const Matrix4d& m_Placement;
            std::vector<Vector2d> m_Points;
        };

        // Null when a part of the section is seen tilted.
        OwnerPtr<IPolygon> ProjectSection(const Coordinate3d& frame, const SweptSection& section, const Matrix4d& placement)
        {
            auto polygon = IPolygon::Create();
            for (const PlanLoop& loop : section.Loops)
            {
                auto seen = IPolyCurve::Create();
                for (const PlanCurve& curve : loop)
                {
                    // Uses the first frame alone, so the result stands for the whole body only
                    // after the caller's check that it is extruded along the view.
                    const OwnerPtr<ICurve3d> placed = MakeCurve3d(curve, section.Frames.front());
                    OwnerPtr<ICurve2d> projected = placed && placed->Transform(placement) ? placed->ToCurve2d(frame) : nullptr;
                    // One curve that cannot be projected gives up the whole polygon, and Project
                    // goes on to the convex outline.
                    if (!projected)
                        return nullptr;
                    seen->AddCurve(std::move(projected));
                }
                polygon->AddLoop(seen.get());
            }
            return polygon;
        }
    } // namespace

    bool AlgorithmIntersect::Intersect(const ICurve3d* curve, const ISurface* surface, std::vector<OwnerPtr<ICurveSurfaceIntersection>>& results,
                                       double tolerance)
    {
        const auto* const plane = ObjectCast<IPlane>(surface);
        const auto* const line = ObjectCast<ILine3d>(curve);
        const auto* const arc = ObjectCast<IArc3d>(curve);
        if (!plane || (!line && !arc))
            return false;
        // The list may already hold earlier results; the return value speaks only of new ones.
        const size_t known = results.size();
        const Intervald ends = curve->GetInterval();
        for (const Vector3d& point : line ? CutLine(*line, *plane, tolerance) : CutCircle(*arc, *plane, tolerance))
        {
            const double parameter = curve->GetParameter(point, tolerance);
            // The cuts were made with the whole line or circle, so points outside the curve's own
            // interval are dropped here.
            if (parameter >= ends.GetMin() - tolerance && parameter <= ends.GetMax() + tolerance)
                results.push_back(std::make_unique<ICurveSurfaceIntersection>(parameter));
        }
        return results.size() > known;
    }

    bool AlgorithmIntersect::Intersect(const ICurve2d* first, const ICurve2d* second, std::vector<OwnerPtr<ICurveCurveIntersection2d>>& results,
                                       double tolerance)
    {
        std::vector<std::pair<double, double>> meetings;
        // A true answer from FindMeetings counts as no intersection, whatever it has put into the
        // list.
        if (!first || !second || FindMeetings(first->GetPlanCurve(), second->GetPlanCurve(), tolerance, meetings))
            return false;
        for (const auto& [onFirst, onSecond] : meetings)
            results.push_back(std::make_unique<ICurveCurveIntersection2d>(onSecond));
        return !meetings.empty();
    }

    bool AlgorithmProject::Project(const Vector3d& point, const IPlane* plane, Vector3d& projected)
    {
        if (!plane)
            return false;
        // Takes away the part along the normal, which must have length 1. With normal (0,0,1) and
        // origin at height 2, the point (1,1,5) loses 3 and becomes (1,1,2).
        projected = point - plane->GetNormal() * plane->GetNormal().Dot(point - plane->GetOrigin());
        return true;
    }
    bool AlgorithmProject::Project(const Vector3d& point, const ICurve3d* curve, double& parameter, Vector3d& projected)
    {
        if (!curve)
            return false;
        const Intervald ends = curve->GetInterval();
        // A point beyond an end of the curve is projected to that end.
        parameter = std::clamp(curve->GetParameter(point, Constants::DOUBLE_EPS), ends.GetMin(), ends.GetMax());
        projected = curve->GetPointByParameter(parameter);
        return true;
    }
    OwnerPtr<IPolygon> AlgorithmProject::Project(const Coordinate3d& frame, const IBody* body)
    {
        // Only bodies with a swept section can be projected; others give null.
        const std::shared_ptr<const SweptSection> swept = body ? body->GetShape().GetSweptSection() : nullptr;
        if (!swept || swept->Loops.empty())
            return nullptr;
        const Matrix4d& placement = body->GetPlacement();
        // Brings the view direction into the body's own coordinates, where its shape is described.
        // The dot products undo the placement's rotation as long as its axes are perpendicular and
        // of length 1.
        const Vector3d view(frame.GetZ().Dot(placement.GetX()), frame.GetZ().Dot(placement.GetY()), frame.GetZ().Dot(placement.GetZ()));
        if (body->GetShape().IsExtrudedAlong(view))
            if (OwnerPtr<IPolygon> section = ProjectSection(frame, *swept, placement))
                return section;
        // Being convex, this outline shows neither holes nor notches of the body.
        const std::vector<Vector2d> corners = OutlineMaker(frame, *swept, placement).Make();
        // Fewer than three corners enclose no area, as with a flat shape seen edge-on.
        if (corners.size() < 3)
            return nullptr;
        auto polygon = IPolygon::Create();
        polygon->AddLoop(IPolyCurve::Create(corners).get());
        return polygon;
    }
    OwnerPtr<ICurve3d> AlgorithmProject::ProjectReturnCurve3d(const ICurve3d* curve, const ISurface* surface)
    {
        const auto* const plane = ObjectCast<IPlane>(surface);
        // Into the plane's coordinates and back out of the same ones, which leaves the curve
        // flattened onto the plane. The next line reads plane only after this test has found it
        // non-null.
        const OwnerPtr<ICurve2d> projected = curve && plane ? curve->ToCurve2d(plane->GetCoordinate3d()) : nullptr;
        return projected ? projected->ToCurve3d(plane->GetCoordinate3d()) : nullptr;
    }

    double AlgorithmProperty::GetArea(const IPolygon* polygon)
    {
        return polygon ? MeasureRegion(polygon->GetPlanLoops()).Area : 0.0;
    }
    double AlgorithmProperty::GetVolume(const IBody* body)
    {
        return body ? body->GetVolume() : 0.0;
    }

    void IExtremum::GetExtremePoints(const IBody* body, const Vector3d& direction, Vector3d& lowest, Vector3d& highest) const
    {
        // Without a body, both results keep the values the caller gave them.
        if (!body)
            return;
        lowest = body->GetExtremePoint(-direction);
        highest = body->GetExtremePoint(direction);
    }

    GeometryFactoryManager* GeometryFactoryManager::Get()
    {
        // One instance for the whole process, as with the factory below; callers must not delete
        // either.
        static GeometryFactoryManager manager;
        return &manager;
    }
    IAlgorithmFactory* GeometryFactoryManager::GetAlgorithmFactory() const
    {
        static IAlgorithmFactory factory;
        return &factory;
    }
} // namespace zund
