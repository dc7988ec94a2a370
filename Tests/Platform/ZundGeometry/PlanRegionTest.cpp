/*
 * Checks that FindRegion picks, out of loose lines and arcs, the area around a point, given as an
 * outer loop followed by the loops of its holes. Plans are flat lists of PlanCurve built with
 * AddBox, AddLine and MakeRoom. Find runs the search, checks the loops with IsValidRegion and
 * boils them down to an area and a hole count, which the tests compare with figures worked out
 * from the dimensions of the plan. Within a test the plan often grows step by step, so later
 * expectations rest on curves added before.
 */
#include "ZundGeometry/PlanRegion.h"

#include <gtest/gtest.h>

using namespace zund;

namespace
{
    using Curves = std::vector<PlanCurve>;
    constexpr double Pi = Constants::MATH_PI;
    constexpr double Tolerance = 1e-3;

    // Appends exactly four lines, counter-clockwise for positive sizes. Tests that cut the list by
    // count rely on that number.
    void AddBox(Curves& curves, double x, double y, double width, double height)
    {
        const Vector2d corners[] = {{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}};
        for (int i = 0; i < 4; ++i)
            curves.push_back(PlanCurve::MakeLine(corners[i], corners[(i + 1) % 4]));
    }
    Curves MakeRoom() // four walls that overlap at their corners, 4,600 by 3,600 within
    {
        Curves curves;
        AddBox(curves, 0, 0, 5000, 200);
        AddBox(curves, 0, 3800, 5000, 200);
        AddBox(curves, 0, 0, 200, 4000);
        AddBox(curves, 4800, 0, 200, 4000);
        return curves;
    }
    void AddLine(Curves& curves, const Vector2d& start, const Vector2d& end)
    {
        curves.push_back(PlanCurve::MakeLine(start, end));
    }

    // An area of 0 stands for no region found. HoleCount leaves out the first loop, which is the
    // outline.
    struct Found
    {
        double Area;
        size_t HoleCount;
    };
    // Goes through the validity check on the way, so a malformed region fails a test even when its
    // area happens to fit.
    Found Find(const Curves& curves, const Vector2d& point = {1000, 1000})
    {
        const std::vector<PlanLoop> region = FindRegion(curves, point, Tolerance);
        EXPECT_TRUE(region.empty() || IsValidRegion(region));
        return {region.empty() ? 0 : MeasureRegion(region).Area, region.empty() ? 0 : region.size() - 1};
    }
} // namespace

TEST(PlanRegion, WallsThatOverlapOrBarelyMeetEncloseARoom)
{
    EXPECT_NEAR(Find(MakeRoom()).Area, 4600.0 * 3600, 0.1);
    EXPECT_EQ(Find(MakeRoom(), {-100, 1000}).Area, 0); // outside

    Curves butted; // ends on faces, one of them short by less than the tolerance
    AddBox(butted, 0, 0, 5000, 200);
    // The west wall starts at 200.0005, which leaves a gap of 0.0005 to the south wall, half the
    // tolerance of 0.001. The east wall meets both faces exactly.
    AddBox(butted, 0, 3800, 5000, 200);
    AddBox(butted, 0, 200.0005, 200, 3600);
    AddBox(butted, 4800, 200, 200, 3600);
    EXPECT_NEAR(Find(butted).Area, 4600.0 * 3600, 10);

    Curves open = MakeRoom();
    // MakeRoom gives 4 walls of 4 lines, so keeping 12 drops the east wall and the room is open on
    // that side.
    open.resize(12);
    EXPECT_EQ(Find(open).Area, 0);
    EXPECT_EQ(FindRegion({}, {}, Tolerance).size(), 0u);
}

TEST(PlanRegion, WhatStandsWithinIsCutOutAndWhatDividesHalvesTheRoom)
{
    Curves curves = MakeRoom();
    AddBox(curves, 2000, 1500, 400, 400);
    // Lies inside the square column, so it is no hole of the room: the count below stays at 2 and
    // the area loses just 400 * 400 for both boxes.
    AddBox(curves, 2100, 1600, 100, 100);                               // hollow
    curves.push_back(PlanCurve::MakeArc({3500, 2500}, 200, 1, 2 * Pi)); // round
    const Found withColumns = Find(curves);
    EXPECT_NEAR(withColumns.Area, 4600.0 * 3600 - 400 * 400 - Pi * 200 * 200, 0.1);
    EXPECT_EQ(withColumns.HoleCount, 2u);

    // A line from wall to column leads nowhere, like one that ends in the room; two lines that cross the room through the column divide it.
    AddLine(curves, {200, 1700}, {2000, 1700});
    AddLine(curves, {1000, 200}, {1000, 900});
    EXPECT_NEAR(Find(curves, {1500, 1000}).Area, withColumns.Area, 0.1);
    AddLine(curves, {2400, 1700}, {4900, 1700}); // into the wall
    const Found lower = Find(curves, {1500, 1000});
    // The line at y = 1700 cuts off a strip 1500 high, from 200 to 1700. The column reaches into
    // it from 1500 to 1700, which takes 400 * 200 away. It now belongs to the outline, and the
    // round column at y = 2500 lies beyond the line, hence no holes.
    EXPECT_NEAR(lower.Area, 4600.0 * 1500 - 400 * 200, 0.1);
    EXPECT_EQ(lower.HoleCount, 0u);
}

TEST(PlanRegion, ArcsBoundRoomsAndRunSmoothlyIntoWalls)
{
    Curves slot; // two lines with half circles at their ends, and the same lines drawn again a little longer
    for (const double overlap : {0.0, 50.0})
    {
        // The second pass lays longer lines over the first ones. They run 50 past the points where
        // the arcs begin, so they also leave the arcs at a tangent and end in the open.
        AddLine(slot, {-overlap, 0}, {4000 + overlap, 0});
        AddLine(slot, {4000 + overlap, 2000}, {-overlap, 2000});
    }
    // Both arcs start at the top of their circle. The sign of the sweep sends this one round by
    // the left and the next one round by the right.
    slot.push_back(PlanCurve::MakeArc({0, 1000}, 1000, Pi / 2, Pi));
    slot.push_back(PlanCurve::MakeArc({4000, 1000}, 1000, Pi / 2, -Pi));
    EXPECT_NEAR(Find(slot).Area, 4000.0 * 2000 + Pi * 1e6, 1);
    slot.push_back(PlanCurve::MakeArc({2000, 1000}, 1500, 0, 2 * Pi)); // its middle part
    const double angle = std::asin(1000 / 1500.0);
    // The band of a circle of radius 1500 between two chords 1000 above and below its centre. With
    // sin(angle) = 1000 / 1500 it measures about 5.52 million.
    EXPECT_NEAR(Find(slot, {2000, 1000}).Area, 1500.0 * 1500 * (2 * angle + std::sin(2 * angle)), 1);
}

TEST(PlanRegion, ARoundRoomIsFoundFromItsCentre)
{
    // Both directions of sweep must give the same room.
    for (const double sweep : {Pi, -Pi})
    {
        const Curves halves{PlanCurve::MakeArc({500, 500}, 2000, 0.5, sweep), PlanCurve::MakeArc({500, 500}, 2000, 0.5 + Pi, sweep)};
        EXPECT_NEAR(Find(halves, {500, 500}).Area, Pi * 4e6, 1);
        // Here the two halves join exactly above and below the point searched from, at (500, 2500)
        // and (500, -1500), so the joints share its x coordinate.
        const Curves upright{PlanCurve::MakeArc({500, 500}, 2000, Pi / 2, sweep), PlanCurve::MakeArc({500, 500}, 2000, -Pi / 2, sweep)};
        EXPECT_NEAR(Find(upright, {500, 500}).Area, Pi * 4e6, 1);
    }
}

TEST(PlanRegion, ColumnsMayTouchWallsAndEachOtherInOneLine)
{
    // Turns the box about the given corner. With the negative angles used below it lies to the
    // right of that corner, so it touches the west wall there and nowhere else.
    const auto addTurnedBox = [](Curves& curves, const Vector2d& corner, double size, double angle) {
        const Vector2d along(size * std::cos(angle), size * std::sin(angle)), across(-along.GetY(), along.GetX());
        const Vector2d corners[] = {corner, corner + along, corner + along + across, corner + across};
        for (int i = 0; i < 4; ++i)
            AddLine(curves, corners[i], corners[(i + 1) % 4]);
    };
    // 0 and 90 degrees are left out, since a side of the box would then lie flat against the wall
    // instead of a corner touching it.
    for (int i = 1; i < 90; ++i)
    {
        const double angle = -i * Pi / 180;
        const Vector2d corner(200, 1500), along(300 * std::cos(angle), 300 * std::sin(angle)), across(-along.GetY(), along.GetX());
        Curves curves = MakeRoom();
        addTurnedBox(curves, corner, 300, angle); // at the west wall
        // Starts at the far corner of the larger box, so the two share a single point.
        addTurnedBox(curves, corner + along + across, 100, angle);
        curves.push_back(PlanCurve::MakeArc({3000, 3600}, 200, angle, 2 * Pi)); // at the north wall
        curves.push_back(PlanCurve::MakeArc({4600, 1000}, 200, angle, 2 * Pi)); // at the east wall
        const Found room = Find(curves, {2500, 2500});
        EXPECT_NEAR(room.Area, 4600.0 * 3600 - 300 * 300 - 100 * 100 - 2 * Pi * 200 * 200, 100) << i;
        // Contact in a point does not join the columns to the wall or to one another: two boxes
        // and two circles remain four holes.
        EXPECT_EQ(room.HoleCount, 4u);
        EXPECT_NEAR(Find(curves, {3000, 3600}).Area, Pi * 200 * 200, 1); // within a column
        EXPECT_EQ(Find(curves, {-100, 1000}).Area, 0);
    }
}

TEST(PlanRegion, WhatIsAttachedToWallsMayTouchWhatStandsFreeInOneLine)
{
    Curves curves = MakeRoom();
    // The two lines and the wall form a triangle 1000 wide and 500 deep. Being attached to the
    // wall, it changes the outline and is not counted as a hole.
    for (const Vector2d& corner : {Vector2d(200, 1000), Vector2d(200, 2000)}) // half a column at the west wall
        AddLine(curves, corner, {700, 1500});
    AddBox(curves, 700, 1200, 300, 900);
    // The circle touches the box at angle Pi. Starting 1e-4 further on puts its seam 0.02 from
    // that point, more than the tolerance but very close.
    curves.push_back(PlanCurve::MakeArc({1200, 1500}, 200, Pi + 1e-4, 2 * Pi)); // begun beside the box that it touches
    for (const auto& [start, end] : {std::pair(Vector2d(4800, 3800), Vector2d(4500, 3000)), {{4500, 3000}, {4486, 3005}}, {{4486, 3005}, {4800, 3800}}})
        AddLine(curves, start, end); // a splinter in a corner of the room
    const Found room = Find(curves, {2500, 1000});
    // 6350 is the area of the splinter. The holes are the box, the circle and the splinter, which
    // meets the room with its tip alone.
    EXPECT_NEAR(room.Area, 4600.0 * 3600 - 1000 * 500 / 2 - 300 * 900 - Pi * 200 * 200 - 6350, 100);
    EXPECT_EQ(room.HoleCount, 3u);
}

TEST(PlanRegion, TurnedBuildingsFarFromTheOriginAreSearchedAsWell)
{
    const double angle = 0.7;
    const auto turn = [&](const Vector2d& point) {
        return Vector2d(3e6 + point.GetX() * std::cos(angle) - point.GetY() * std::sin(angle), point.GetX() * std::sin(angle) + point.GetY() * std::cos(angle));
    };
    Curves curves;
    // Turning the end points is enough because MakeRoom consists of straight lines.
    for (const PlanCurve& wall : MakeRoom())
        AddLine(curves, turn(wall.Start), turn(wall.End));
    EXPECT_NEAR(Find(curves, turn({1000, 1000})).Area, 4600.0 * 3600, 10);
}
