/*
 * Checks chains of curves and the polygons made from them: when a chain counts as valid, closed or
 * a proper loop, how a polygon takes loops in, and what area and inner point it yields.
 * MakeRectangle and MakeCircle supply closed loops, which AddLoop takes by plain pointer while the
 * test keeps ownership. The first loop added acts as the outline and later ones as holes. Area
 * comes from AlgorithmProperty, and inner points are checked against the loops of GetPlanLoops.
 */
#include "ZundGeometry/Algorithms.h"

#include "Support/Near.h"

using namespace zund;

namespace
{
    constexpr double Pi = Constants::MATH_PI;

    // Four points give three lines. Close adds the fourth side.
    OwnerPtr<IPolyCurve> MakeRectangle(double x, double y, double width, double height)
    {
        auto chain = IPolyCurve::Create({Vector2d(x, y), Vector2d(x + width, y), Vector2d(x + width, y + height), Vector2d(x, y + height)});
        chain->Close();
        return chain;
    }
    // A single arc over a full turn is already a closed loop, so Close is not called.
    OwnerPtr<IPolyCurve> MakeCircle(double x, double y, double radius, bool isCounterClockwise)
    {
        auto chain = IPolyCurve::Create();
        chain->AddCurve(IArc2d::Create(Vector2d(x, y), radius, 0, 2 * Pi, isCounterClockwise));
        return chain;
    }
} // namespace

TEST(PolyCurve, ChainsPointsWithLines)
{
    // The repeated origin and the point 1e-8 beyond (10, 0) add no lines of their own, so five
    // points leave two lines.
    const auto chain = IPolyCurve::Create({Vector2d(), Vector2d(), Vector2d(10, 0), Vector2d(10, 1e-8), Vector2d(10, 10)});
    EXPECT_EQ(chain->GetCurveCount(), 2);
    EXPECT_TRUE(chain->IsValid());
    EXPECT_FALSE(chain->IsClosed());
    EXPECT_FALSE(chain->IsValidLoop());
    chain->Close();
    // Closing a closed chain adds nothing: the count goes from 2 to 3 and stays there.
    chain->Close();
    EXPECT_EQ(chain->GetCurveCount(), 3);
    EXPECT_TRUE(chain->IsValidLoop());
    EXPECT_FALSE(chain->GetCurve(3));
    EXPECT_FALSE(chain->GetCurve(-1));
    // Starts away from the end of the chain, and a gap makes the chain invalid.
    chain->AddCurve(ILine2d::Create(Vector2d(50, 0), Vector2d(60, 0)));
    EXPECT_FALSE(chain->IsValid());
    // Points that coincide give no chain at all, whereas Create without points gives an empty one
    // that is not valid.
    EXPECT_FALSE(IPolyCurve::Create({Vector2d(5, 5), Vector2d(5, 5)}));
    EXPECT_FALSE(IPolyCurve::Create()->IsValid());
}

TEST(PolyCurve, ALoopEnclosesAnAreaAndDoesNotCrossItself)
{
    const auto isValid = [](const std::vector<Vector2d>& points) {
        const auto chain = IPolyCurve::Create(points);
        chain->Close();
        return chain->IsValidLoop();
    };
    // Concave and clockwise, while the next one runs counter-clockwise. Neither the direction nor
    // an inward corner spoils a loop.
    EXPECT_TRUE(isValid({{0, 0}, {0, 10}, {5, 3}, {10, 10}, {10, 0}}));
    EXPECT_TRUE(isValid({{0, 0}, {5, 0}, {10, 0}, {10, 10}, {0, 10}}));              // a corner without an angle
    EXPECT_FALSE(isValid({{0, 0}, {10, 10}, {10, 0}, {0, 10}}));                     // a bow tie
    EXPECT_FALSE(isValid({{0, 0}, {10, 0}, {5, 0}}));                                // a line there and back
    EXPECT_FALSE(isValid({{0, 0}, {10, 0}, {10, 10}, {10, 20}, {10, 10}, {0, 10}})); // a spike
    EXPECT_FALSE(isValid({{0, 0}, {10, 0}, {5, 5}, {10, 10}, {0, 10}, {5, 5}}));     // touches itself

    // A rounded rectangle: lines that run smoothly into arcs.
    auto slot = IPolyCurve::Create();
    slot->AddCurve(ILine2d::Create(Vector2d(1e5, 0), Vector2d(1e5 + 100, 0)));
    slot->AddCurve(IArc2d::Create(Vector2d(1e5 + 100, 30), 30, -Pi / 2, Pi / 2, true));
    slot->AddCurve(ILine2d::Create(Vector2d(1e5 + 100, 60), Vector2d(1e5, 60)));
    // Given by centre, start and end. Counter-clockwise from the top to the bottom leads round the
    // left side.
    slot->AddCurve(IArc2d::Create(Vector2d(1e5, 30), Vector2d(1e5, 60), Vector2d(1e5, 0), true));
    EXPECT_TRUE(slot->IsValidLoop());
    auto polygon = IPolygon::Create();
    polygon->AddLoop(slot.get());
    // The rectangle between the arcs is 100 by 60, and the two half circles of radius 30 make up a
    // full one. At x = 1e5 rounding weighs more, hence the wider tolerance.
    EXPECT_NEAR(AlgorithmProperty::GetArea(polygon.get()), 6000 + 900 * Pi, 1e-5);
}

TEST(Polygon, AreaTakesHolesOffWhicheverWayTheyRun)
{
    // The outline runs counter-clockwise in both passes, so one pass has a hole running the same
    // way and the other a hole running against it. A plain sum of signed areas would add the
    // first.
    for (const bool isCounterClockwise : {true, false})
    {
        const auto polygon = IPolygon::Create();
        polygon->AddLoop(MakeRectangle(0, 0, 4000, 3000).get());
        EXPECT_NEAR(AlgorithmProperty::GetArea(polygon.get()), 12000000, 1e-6);
        polygon->AddLoop(MakeCircle(1000, 1000, 500, isCounterClockwise).get());
        EXPECT_NEAR(AlgorithmProperty::GetArea(polygon.get()), 12000000 - 250000 * Pi, 1e-6);
    }
}

TEST(Polygon, AddsCopiesAndClosesThem)
{
    const auto polygon = IPolygon::Create();
    const auto open = IPolyCurve::Create({Vector2d(0, 0), Vector2d(10, 0), Vector2d(10, 10)});
    polygon->AddLoop(open.get());
    // The chain handed in stays open with its two lines. The polygon's own copy got the closing
    // third, which makes a triangle of 10 * 10 / 2 = 50.
    EXPECT_EQ(open->GetCurveCount(), 2);
    EXPECT_EQ(polygon->GetLoop(0)->GetCurveCount(), 3);
    EXPECT_FALSE(polygon->GetLoop(1));
    const auto copy = OwnerCast<IPolygon>(polygon->Clone());
    EXPECT_NEAR(AlgorithmProperty::GetArea(copy.get()), 50, 1e-9);
}

TEST(Polygon, InnerPointLiesInTheOutlineAndOutsideTheHoles)
{
    // The point must be inside loop 0 and outside the others, so the expected answer is true for i
    // == 0 alone.
    const auto isInside = [](const IPolygon& polygon) {
        const std::vector<PlanLoop> loops = polygon.GetPlanLoops();
        const Vector2d point = polygon.GetInnerPoint();
        for (size_t i = 0; i < loops.size(); ++i)
            if (IsInsideLoop(loops[i], point) != (i == 0))
                return false;
        return true;
    };
    const auto corridor = IPolygon::Create(); // its centre lies outside
    corridor->AddLoop(IPolyCurve::Create({{0, 0}, {100, 0}, {100, 5}, {5, 5}, {5, 100}, {0, 100}}).get());
    EXPECT_TRUE(isInside(*corridor));

    // The centre lies in the hole, and the ring around it is just 10 wide. Both circles run
    // clockwise.
    const auto ring = IPolygon::Create();
    ring->AddLoop(MakeCircle(0, 0, 100, false).get());
    ring->AddLoop(MakeCircle(0, 0, 90, false).get());
    EXPECT_TRUE(isInside(*ring));

    const auto rectangle = IPolygon::Create();
    rectangle->AddLoop(MakeRectangle(10, 20, 100, 50).get());
    EXPECT_TRUE(IsNear(rectangle->GetInnerPoint(), Vector2d(60, 45)));
}
