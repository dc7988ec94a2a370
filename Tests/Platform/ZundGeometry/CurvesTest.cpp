/*
 * Checks lines and arcs in space and in the plan: how they are made, trimmed, transformed, copied,
 * intersected and projected. Curve parameters are lengths measured from the original start, so
 * trimming moves the ends but leaves the zero point where it was. Results a line or arc cannot
 * represent, such as an ellipse, are refused, and a refused change leaves the curve as it was.
 */
#include "ZundGeometry/Algorithms.h"

#include "Support/Near.h"

using namespace zund;

namespace
{
    constexpr double Pi = Constants::MATH_PI;
    constexpr double Eps = 1e-6;
    constexpr Vector3d X = Vector3d::UnitX, Y = Vector3d::UnitY, Z = Vector3d::UnitZ;

    // A quarter of radius 100 about the origin, from X to Y.
    OwnerPtr<IArc3d> MakeQuarter()
    {
        return IArc3d::Create(Vector3d(), X, Y, 100, 0, Pi / 2, true);
    }
} // namespace

TEST(Line3d, KeepsItsFirstStartWhenTrimmedAndTransformed)
{
    const auto line = ILine3d::Create(Vector3d(1000, 0, 0), Vector3d(1000, 500, 0));
    EXPECT_EQ(line->GetLength(), 500);
    // The start moves to y = -100, yet parameter 0 stays at (1000, 0, 0).
    EXPECT_TRUE(line->SetInterval(Intervald(-100, 300)));
    EXPECT_TRUE(IsNear(line->GetStartPoint(), Vector3d(1000, -100, 0)));
    EXPECT_TRUE(line->Transform(Matrix4d::MakeRotate(Vector3d(), Z, Pi / 2)));
    // The quarter turn takes (1000, 0, 0) to (0, 1000, 0) and the direction from Y to -X, so the
    // end at parameter 300 comes to x = -300.
    EXPECT_TRUE(IsNear(line->GetPointByParameter(0), Vector3d(0, 1000, 0)));
    EXPECT_TRUE(IsNear(line->GetEndPoint(), Vector3d(-300, 1000, 0)));
    // The interval has to grow with the curve, from -100..300 to -200..600.
    EXPECT_TRUE(line->Transform(Matrix4d::MakeScale(Vector3d(), 2)));
    EXPECT_NEAR(line->GetLength(), 800, Eps);
    // The point is off the line and counts by its foot. The line runs along -X from x = 0, so x =
    // 500 gives -500, which may lie outside the interval.
    EXPECT_NEAR(line->GetParameter(Vector3d(500, 7, 7), Eps), -500, Eps);

    // An empty interval and a scale of 0 are both refused, and the length must still be 800
    // afterwards.
    EXPECT_FALSE(line->SetInterval(Intervald(5, 5)));
    EXPECT_FALSE(line->Transform(Matrix4d::MakeScale(Vector3d(), 0)));
    EXPECT_NEAR(line->GetLength(), 800, Eps);
    // Points 1e-7 apart are too close to make a line.
    EXPECT_FALSE(ILine3d::Create(X, X + Vector3d(1e-7, 0, 0)));
}

TEST(Arc3d, PassesThroughItsThreePoints)
{
    // Angles on both sides of a half turn, up to nearly a full circle, where a wrong choice of
    // side would give the remaining arc instead.
    for (const double angle : {0.1, 2.0, 4.0, 6.0})
    {
        const Matrix4d placement = Matrix4d::MakeRotate(Vector3d(100, 0, 0), Vector3d(1, 2, 3), 1) * Matrix4d::MakeTranslate(Vector3d(1e5, 2e5, 3e5));
        const auto at = [&](double a) { return Vector3dUtils::TransformPoint(Vector3d(50 * std::cos(a), 50 * std::sin(a), 0), placement); };
        // The order is start, end, then a point between them. At 0.3 of the angle it is
        // deliberately not the middle.
        const auto arc = IArc3d::Create(at(0), at(angle), at(angle * 0.3));
        EXPECT_NEAR(arc->GetLength(), 50 * angle, Eps);
        EXPECT_TRUE(IsNear(arc->GetStartPoint(), at(0)));
        EXPECT_TRUE(IsNear(arc->GetEndPoint(), at(angle)));
        const auto again = IArc3d::Create(arc->GetStartPoint(), arc->GetEndPoint(), arc->GetMiddlePoint());
        EXPECT_NEAR(again->GetLength(), arc->GetLength(), Eps);
    }
    // Three points on one straight line define no circle.
    EXPECT_FALSE(IArc3d::Create(Vector3d(), X * 10, X * 5));
}

TEST(Arc3d, AnglesRunFromStartToEnd)
{
    struct Case
    {
        double Start, End;
        bool IsCounterClockwise;
        double Length;
        Vector3d Middle;
    };
    // The radius is 1, so lengths equal angles. From Pi / 4 counter-clockwise to -Pi / 4 the end
    // is taken one turn later, which gives 1.5 * Pi with the middle at Pi. Equal angles mean the
    // full circle.
    for (const Case& c : {Case{0, Pi / 2, true, Pi / 2, Vector3d(std::sqrt(0.5), std::sqrt(0.5), 0)}, Case{Pi / 4, -Pi / 4, true, 1.5 * Pi, -X},
                          Case{0, Pi / 2, false, 1.5 * Pi, Vector3d(-std::sqrt(0.5), -std::sqrt(0.5), 0)}, Case{0, 2 * Pi, true, 2 * Pi, -X},
                          Case{1, 1, true, 2 * Pi, Vector3d(-std::cos(1), -std::sin(1), 0)}})
    {
        const auto arc = IArc3d::Create(Vector3d(), X, Y, 1, c.Start, c.End, c.IsCounterClockwise);
        EXPECT_NEAR(arc->GetLength(), c.Length, Eps);
        EXPECT_TRUE(IsNear(arc->GetMiddlePoint(), c.Middle));
        const auto flat = IArc2d::Create(Vector2d(), 1, c.Start, c.End, c.IsCounterClockwise);
        EXPECT_NEAR(flat->GetLength(), c.Length, Eps);
        EXPECT_TRUE(IsNear(flat->GetPointByParameter(c.Length / 2), c.Middle.Vec2d()));
    }
    // Axes that are parallel span no plane, and a radius of 0 makes no arc.
    EXPECT_FALSE(IArc3d::Create(Vector3d(), X, X, 1, 0, 1, true));
    EXPECT_FALSE(IArc3d::Create(Vector3d(), X, Y, 0, 0, 1, true));
}

TEST(Arc3d, ItsEndsAreDraggedRoundTheCircle)
{
    // The length of the arc, and so the parameter step for 90 degrees at radius 100.
    const double quarter = 50 * Pi;
    const auto arc = MakeQuarter();
    // The start backwards: the arc grows.
    const double back = arc->GetParameter(Vector3d(70, -70, 0), Eps);
    // The point lies 45 degrees before the start. It must be read as a small step back, not as 315
    // degrees forward, or dragging the start would jump.
    EXPECT_NEAR(back, -quarter / 2, Eps);
    EXPECT_TRUE(arc->SetInterval(Intervald(back, arc->GetInterval().GetMax())));
    EXPECT_TRUE(IsNear(arc->GetEndPoint(), Y * 100));
    EXPECT_NEAR(arc->GetLength(), 1.5 * quarter, Eps);
    // The end to before the start: once more round.
    EXPECT_TRUE(arc->SetInterval(Intervald(0, -quarter)));
    // From 0 to -quarter is one quarter backwards; adding a full turn of four quarters gives
    // three.
    EXPECT_NEAR(arc->GetLength(), 3 * quarter, Eps);
    EXPECT_TRUE(IsNear(arc->GetEndPoint(), -Y * 100));
    // As with equal angles, an interval of no length closes the circle.
    EXPECT_TRUE(arc->SetInterval(Intervald(0, 0)));
    EXPECT_NEAR(arc->GetLength(), 4 * quarter, Eps);
}

TEST(Arc3d, TransformsToACircleOrNotAtAll)
{
    const auto arc = MakeQuarter();
    // The mirror reverses the sense of turning. Start, end and starting direction must follow it,
    // while the length doubles from 50 * Pi to 100 * Pi.
    EXPECT_TRUE(arc->Transform(Matrix4d::MakeMirror(Vector3d(), X) * Matrix4d::MakeScale(Vector3d(), 2)));
    EXPECT_TRUE(IsNear(arc->GetStartPoint(), X * -200));
    EXPECT_TRUE(IsNear(arc->GetEndPoint(), Y * 200));
    EXPECT_NEAR(arc->GetLength(), 100 * Pi, Eps);
    EXPECT_TRUE(IsNear(arc->GetDirection(), Y));
    // Stretching Y alone would make an ellipse, so the arc keeps its radius of 200.
    EXPECT_FALSE(arc->Transform(Matrix4d(X, Y * 2, Z, Vector3d())));
    EXPECT_NEAR(arc->GetRadius(), 200, Eps);
}

TEST(Curves, BoxesAreExactAsPlaced)
{
    const auto arc = IArc3d::Create(Vector3d(), X, Y, 100, -Pi / 4, Pi / 4, true);
    // The largest x, 100, is reached inside the arc; its ends are only at 50 * sqrt(2).
    EXPECT_TRUE(IsNear(arc->GetBox(), Box3d(Vector3d(50 * std::sqrt(2), -50 * std::sqrt(2), 0), Vector3d(100, 50 * std::sqrt(2), 0))));
    const auto circle = IArc3d::Create(Vector3d(), X, Y, 100, 0, 0, true);
    // The left factor acts first: tilt by 30 degrees, then lift by 10. The circle reaches 100 *
    // cos(30) = 50 * sqrt(3) in X and 100 * sin(30) = 50 in Z, hence -40 to 60.
    const Matrix4d tilt = Matrix4d::MakeRotate(Vector3d(), Y, Pi / 6) * Matrix4d::MakeTranslate(Z * 10);
    EXPECT_TRUE(IsNear(circle->GetBox(tilt), Box3d(Vector3d(-50 * std::sqrt(3), -100, -40), Vector3d(50 * std::sqrt(3), 100, 60))));
}

TEST(Curves, FullCopiesKeepKindAndInterval)
{
    const auto arc = MakeQuarter();
    // An interval unlike the one it was created with, so the copy has to carry it over.
    arc->SetInterval(Intervald(-10, 20));
    const auto copy = OwnerCast<ICurve3d>(arc->Clone());
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->GetCurveType(), 5);
    EXPECT_EQ(copy->GetInterval().GetMin(), -10);
    EXPECT_TRUE(IsNear(copy->GetEndPoint(), arc->GetEndPoint(), 0));
    // The copy is still an arc, so a cast to a line gives nothing.
    EXPECT_FALSE(OwnerCast<ILine3d>(arc->Clone()));
}

TEST(Curves, MeetAPlaneWithinTheirEnds)
{
    // The plane's own ranges reach only from -1 to 1, yet the line at (9, 9) must meet it: the
    // plane counts as unbounded.
    const auto level = [](double z) { return IPlane::Create(Z * z, X, Y, Intervald(-1, 1), Intervald(-1, 1)); };
    const auto line = ILine3d::Create(Vector3d(9, 9, 0), Vector3d(9, 9, 100));
    const auto circle = IArc3d::Create(Vector3d(), X, Z, 100, 0, Pi, true);
    std::vector<OwnerPtr<ICurveSurfaceIntersection>> found;
    // The plane lies 5e-7 beyond the end of the line, within the tolerance of 1e-6, so this counts
    // as a hit at the end.
    EXPECT_TRUE(AlgorithmIntersect::Intersect(line.get(), level(100 + 5e-7).get(), found, 1e-6));
    EXPECT_NEAR(found[0]->GetCurveParameter(), 100, 1e-6);
    EXPECT_FALSE(AlgorithmIntersect::Intersect(line.get(), level(101).get(), found, 1e-6));
    // Results are appended, so the list is emptied here. Of the calls that follow, the first adds
    // two crossings, the failed ones add none and the touching one adds the third.
    found.clear();
    EXPECT_TRUE(AlgorithmIntersect::Intersect(circle.get(), level(50).get(), found, 1e-6));
    ASSERT_EQ(found.size(), 2u);
    for (const auto& crossing : found)
        EXPECT_NEAR(circle->GetPointByParameter(crossing->GetCurveParameter()).GetZ(), 50, Eps);
    EXPECT_FALSE(AlgorithmIntersect::Intersect(circle.get(), level(-50).get(), found, 1e-6));
    EXPECT_FALSE(AlgorithmIntersect::Intersect(MakeQuarter().get(), level(0).get(), found, 1e-6)); // lies in it
    EXPECT_TRUE(AlgorithmIntersect::Intersect(circle.get(), level(100).get(), found, 1e-6));       // touches it
    EXPECT_EQ(found.size(), 3u);
}

TEST(Curves, MeetEachOtherInThePlan)
{
    // Intersects the pair in both orders and expects the same number each time. Each crossing is
    // taken from its parameter on the second curve and must also lie on the first.
    const auto count = [](const OwnerPtr<ICurve2d>& a, const OwnerPtr<ICurve2d>& b) {
        size_t counts[2];
        for (const bool isSwapped : {false, true})
        {
            const ICurve2d &first = isSwapped ? *b : *a, &second = isSwapped ? *a : *b;
            std::vector<OwnerPtr<ICurveCurveIntersection2d>> found;
            const bool isFound = AlgorithmIntersect::Intersect(&first, &second, found, 1e-6);
            EXPECT_EQ(isFound, !found.empty());
            for (const auto& crossing : found)
            {
                const Vector2d point = second.GetPointByParameter(crossing->GetParameterOnSecond());
                const PlanCurve other = first.GetPlanCurve();
                EXPECT_TRUE(IsNear(other.GetPoint(other.GetParameter(point)), point, 1e-5));
            }
            counts[isSwapped] = found.size();
        }
        EXPECT_EQ(counts[0], counts[1]);
        return counts[0];
    };
    const auto line = [](double x1, double y1, double x2, double y2) -> OwnerPtr<ICurve2d> { return ILine2d::Create(Vector2d(x1, y1), Vector2d(x2, y2)); };
    const auto arc = [](double x, double radius, double start, double end) -> OwnerPtr<ICurve2d> {
        return IArc2d::Create(Vector2d(x, 0), radius, start, end, true);
    };
    EXPECT_EQ(count(line(0, 0, 10, 10), line(0, 10, 10, 0)), 1u);
    EXPECT_EQ(count(line(0, 0, 10, 0), line(11, -5, 11, 5)), 0u);
    EXPECT_EQ(count(line(0, 0, 10, 0), line(5, 0, 15, 0)), 0u); // overlap
    // The line at y = 5 cuts the circle at x = 10 - 8.66 and 10 + 8.66. Ending at x = 10, as in
    // the next case, it meets only the first.
    EXPECT_EQ(count(line(0, 5, 20, 5), arc(10, 10, 0, 2 * Pi)), 2u);
    EXPECT_EQ(count(line(0, 5, 10, 5), arc(10, 10, 0, 2 * Pi)), 1u);
    EXPECT_EQ(count(line(0, 10, 20, 10), arc(10, 10, 0, Pi)), 1u); // touches
    EXPECT_EQ(count(line(0, 5, 20, 5), arc(10, 10, Pi, 2 * Pi)), 0u);
    // The full circles meet at (5, 8.66) and (5, -8.66); the upper halves below share only the
    // first.
    EXPECT_EQ(count(arc(0, 10, 0, 2 * Pi), arc(10, 10, 0, 2 * Pi)), 2u);
    EXPECT_EQ(count(arc(0, 10, 0, Pi), arc(10, 10, 0, Pi)), 1u);
    // The two touch at (10, 0), where one begins and the other ends.
    EXPECT_EQ(count(arc(0, 10, 0, Pi), arc(20, 10, 0, Pi)), 1u);
    // Arcs of the same circle overlap and, like overlapping lines, count as no crossing.
    EXPECT_EQ(count(arc(0, 10, 0, Pi), arc(0, 10, 1, 5)), 0u);
}

TEST(Projection, OfPointsAndCurves)
{
    const auto arc = MakeQuarter();
    double parameter = -1;
    Vector3d projected;
    EXPECT_FALSE(AlgorithmProject::Project(X, static_cast<const ICurve3d*>(nullptr), parameter, projected));
    // A failed projection leaves the caller's value untouched.
    EXPECT_EQ(parameter, -1);
    EXPECT_TRUE(AlgorithmProject::Project(Vector3d(30, 30, 50), arc.get(), parameter, projected));
    // The height is ignored: (30, 30) lies at 45 degrees, so the parameter is 100 * Pi / 4.
    EXPECT_NEAR(parameter, 25 * Pi, Eps);
    EXPECT_TRUE(AlgorithmProject::Project(Vector3d(-100, -1, 0), arc.get(), parameter, projected)); // beyond the ends
    // Seen from the centre the point lies about 91 degrees past the end and 179 before the start,
    // so the nearer end is taken.
    EXPECT_TRUE(IsNear(projected, Y * 100));

    const auto plane = IPlane::Create(Z * 10, X, Y, Intervald(), Intervald());
    EXPECT_TRUE(AlgorithmProject::Project(Vector3d(1, 2, 3), plane.get(), projected));
    EXPECT_TRUE(IsNear(projected, Vector3d(1, 2, 10)));
    const auto sloped = ILine3d::Create(Vector3d(), Vector3d(30, 40, 50));
    EXPECT_TRUE(IsNear(AlgorithmProject::ProjectReturnCurve3d(sloped.get(), plane.get())->GetEndPoint(), Vector3d(30, 40, 10)));
    const auto projectedArc = AlgorithmProject::ProjectReturnCurve3d(arc.get(), plane.get());
    EXPECT_TRUE(IsNear(projectedArc->GetMiddlePoint(), arc->GetMiddlePoint() + Z * 10));
    // A line square to the plane would shrink to a point.
    EXPECT_FALSE(AlgorithmProject::ProjectReturnCurve3d(ILine3d::Create(X, X + Z).get(), plane.get()));
    // Once tilted, the arc would project to an ellipse, which is refused.
    arc->Transform(Matrix4d::MakeRotate(Vector3d(), X, 0.1));
    EXPECT_FALSE(AlgorithmProject::ProjectReturnCurve3d(arc.get(), plane.get()));
}
