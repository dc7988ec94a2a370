/*
 * Builds solids and sheets with QoBodyBuilder and compares volume, bounding box, face order and
 * normals with values worked out by hand. Two helpers make the profiles, and ExpectSound is run on
 * many of the bodies to check their faces and edges. Later tests transform, copy, save and project
 * such bodies. Input that gives no proper body is expected to yield null.
 */
#include "ZundGeometry/Algorithms.h"

#include "Support/Near.h"

using namespace zund;

namespace
{
    constexpr double Pi = Constants::MATH_PI;
    constexpr double Eps = 1e-6;
    constexpr Vector3d X = Vector3d::UnitX, Y = Vector3d::UnitY, Z = Vector3d::UnitZ;

    // The first loop is the outline, the later ones are holes.
    OwnerPtr<IPolygon> MakePolygon(const std::vector<std::vector<Vector2d>>& loops)
    {
        auto polygon = IPolygon::Create();
        for (const std::vector<Vector2d>& loop : loops)
            polygon->AddLoop(IPolyCurve::Create(loop).get());
        return polygon;
    }
    // With the default hole radius of 0 the second pass adds no loop, which leaves a full disc.
    // Both circles begin at angle 0 and run counter-clockwise, so a wall's parameter origin lies
    // on the +x side of the profile.
    OwnerPtr<IPolygon> MakeDisc(double x, double y, double radius, double holeRadius = 0)
    {
        auto polygon = IPolygon::Create();
        for (const double r : {radius, holeRadius})
        {
            auto circle = IPolyCurve::Create();
            circle->AddCurve(IArc2d::Create(Vector2d(x, y), r, 0, 2 * Pi, true));
            if (r > 0)
                polygon->AddLoop(circle.get());
        }
        return polygon;
    }

    // What holds for every solid: each face has a surface, and edges that close round it.
    void ExpectSound(const IBody& body)
    {
        for (int i = 0; i < body.GetFaceCount(); ++i)
        {
            const IFace* const face = body.GetFace(i);
            // A failed ASSERT leaves only this helper; the calling test goes on.
            ASSERT_TRUE(face->GetSurface());
            Intervald u, v;
            face->GetParameterRanges(u, v);
            EXPECT_NEAR(face->GetSurface()->GetNormal(u.Middle(), v.Middle()).GetLength(), 1, Eps);
            // Round a closed loop the steps from start to end of each edge cancel out, so the sum
            // is zero for one loop or several. A circle adds nothing, since its ends coincide.
            Vector3d open;
            for (const IEdge* const edge : face->GetEdges())
                open = open + edge->GetCurve()->GetEndPoint() - edge->GetCurve()->GetStartPoint();
            EXPECT_TRUE(IsNear(open, Vector3d(), 1e-5)) << "face " << i;
        }
    }
} // namespace

TEST(Body, ACuboidHasItsFacesInOrder)
{
    // The frame's x runs along world Y and its y along world -X. The size 100, 200, 300 therefore
    // spans Y from 20 to 120, X from 10 down to -190 and Z from 30 to 330.
    const Coordinate3d frame(Vector3d(10, 20, 30), Y, -X);
    const auto box = QoBodyBuilder::CreateSolidCuboid(frame, Vector3d(100, 200, 300));
    EXPECT_EQ(box->GetFaceCount(), 6);
    EXPECT_EQ(box->GetEdgeCount(), 12);
    EXPECT_NEAR(AlgorithmProperty::GetVolume(box.get()), 6e6, Eps);
    EXPECT_TRUE(IsNear(box->GetBox(), Box3d(Vector3d(-190, 20, 30), Vector3d(10, 120, 330))));
    // The two ends come first, bottom before top, then the sides in the order of the outline,
    // which starts along the frame's x. The first side thus faces the frame's -y, which is world
    // X.
    const Vector3d normals[] = {-Z, Z, X, Y, -X, -Y};
    for (int i = 0; i < 6; ++i)
        EXPECT_TRUE(IsNear(box->GetFace(i)->GetSurface()->GetNormal(0, 0), normals[i])) << i;
    for (int i = 0; i < 12; ++i)
        EXPECT_FALSE(box->GetEdge(i)->IsHideable());
    ExpectSound(*box);
    const std::vector<const IEdge*> top = box->GetFace(1)->GetEdges();
    ASSERT_EQ(top.size(), 4u);
    // The top outline starts above the frame's origin, so its third edge begins at the opposite
    // corner.
    EXPECT_TRUE(IsNear(top[2]->GetCurve()->GetStartPoint(), frame.GetWorldPoint(Vector3d(100, 200, 300))));
    // An index outside the range gives null, also a negative one.
    EXPECT_FALSE(box->GetFace(6));
    EXPECT_FALSE(box->GetEdge(-1));
}

TEST(Body, ACylinderIsExactInAnyDirection)
{
    // The axis is (300, 400, 0), of length 500 and direction (0.6, 0.8, 0).
    const Vector3d start(1000, 0, 0), end(1300, 400, 0);
    const auto cylinder = QoBodyBuilder::CreateSolidCylinder(start, end, 50);
    EXPECT_EQ(cylinder->GetFaceCount(), 3);
    EXPECT_EQ(cylinder->GetEdgeCount(), 3);
    for (int i = 0; i < 3; ++i)
        EXPECT_TRUE(cylinder->GetEdge(i)->IsHideable());
    EXPECT_NEAR(AlgorithmProperty::GetVolume(cylinder.get()), 2500 * Pi * 500, 1e-5);
    // A disc of radius 50 across the axis reaches 50 * 0.8 = 40 in X, 50 * 0.6 = 30 in Y and the
    // full 50 in Z.
    EXPECT_TRUE(IsNear(cylinder->GetBox(), Box3d(Vector3d(960, -30, -50), Vector3d(1340, 430, 50))));
    EXPECT_TRUE(IsNear(cylinder->GetFace(0)->GetSurface()->GetNormal(0, 0), Vector3d(-0.6, -0.8, 0)));
    const Vector3d side = cylinder->GetFace(2)->GetSurface()->GetNormal(0, 0);
    // The side's parameters (0, 0) must mark the point where its first edge begins, or normals and
    // edges would not match.
    EXPECT_TRUE(IsNear(start + side * 50, cylinder->GetFace(2)->GetEdges()[0]->GetCurve()->GetStartPoint()));
    ExpectSound(*cylinder);
    // Neither a zero length nor a zero radius makes a solid.
    EXPECT_FALSE(QoBodyBuilder::CreateSolidCylinder(start, start, 50));
    EXPECT_FALSE(QoBodyBuilder::CreateSolidCylinder(start, end, 0));
}

TEST(Body, AnExtrusionMeasuresAlongItsDirection)
{
    // A square of 100 with a slot 90 wide and 95 deep, open at the top: an area of 1450. Its eight
    // sides and two ends give the ten faces.
    const auto channel = MakePolygon({{{-50, -50}, {50, -50}, {50, 50}, {45, 50}, {45, -45}, {-45, -45}, {-45, 50}, {-50, 50}}});
    // Only the direction of Z * 777 counts; the distances -100 and 900 are measured along its unit
    // vector.
    const auto body = QoBodyBuilder::CreateExtrudeBody(Coordinate3d(), channel.get(), Z * 777, -100, 900);
    EXPECT_NEAR(AlgorithmProperty::GetVolume(body.get()), (100 * 100 - 90 * 95) * 1000.0, Eps);
    EXPECT_TRUE(IsNear(body->GetBox(), Box3d(Vector3d(-50, -50, -100), Vector3d(50, 50, 900))));
    EXPECT_EQ(body->GetFaceCount(), 10);
    ExpectSound(*body);

    const auto down = QoBodyBuilder::CreateExtrudeBody(Coordinate3d(), channel.get(), -Z, 0, 10);
    EXPECT_NEAR(down->GetBox().GetMinPoint().GetZ(), -10, Eps);
    // Extruded against the profile's normal, the start face lies on top and must face +Z for the
    // normals to point outwards.
    EXPECT_TRUE(IsNear(down->GetFace(0)->GetSurface()->GetNormal(0, 0), Z));
    const auto leaning = QoBodyBuilder::CreateExtrudeBody(Coordinate3d(), channel.get(), X + Z, 0, 100);
    // A distance of 100 along X + Z rises only 100 / sqrt(2), and the volume is the area times
    // that height.
    EXPECT_NEAR(AlgorithmProperty::GetVolume(leaning.get()), (100 * 100 - 90 * 95) * 100 / std::sqrt(2), Eps);

    // Refused are an empty range, a direction lying in the profile's plane, and a profile without
    // loops.
    EXPECT_FALSE(QoBodyBuilder::CreateExtrudeBody(Coordinate3d(), channel.get(), Z, 5, 5));
    EXPECT_FALSE(QoBodyBuilder::CreateExtrudeBody(Coordinate3d(), channel.get(), X, 0, 5));
    EXPECT_FALSE(QoBodyBuilder::CreateExtrudeBody(Coordinate3d(), IPolygon::Create().get(), Z, 0, 5));
}

TEST(Body, HolesLieWithinTheOutline)
{
    const std::vector<Vector2d> outline = {{-50, -50}, {50, -50}, {50, 50}, {-50, 50}};
    // The hole is a square of side 100 - 2t about the centre: 90 for t = 5, the outline itself for
    // t = 0, and 120 for t = -10. Where no body results, ExpectSound is skipped and the volume is
    // taken as 0.
    const auto volumeWithHole = [&](double t) {
        const auto profile = MakePolygon({outline, {{t - 50, t - 50}, {t - 50, 50 - t}, {50 - t, 50 - t}, {50 - t, t - 50}}});
        const auto body = QoBodyBuilder::CreateExtrudeBody(Coordinate3d(), profile.get(), Z, 0, 10);
        if (body)
            ExpectSound(*body);
        return AlgorithmProperty::GetVolume(body.get());
    };
    EXPECT_NEAR(volumeWithHole(5), (10000 - 8100) * 10, Eps);
    EXPECT_EQ(volumeWithHole(0), 0);   // touches
    EXPECT_EQ(volumeWithHole(-10), 0); // outside

    // Here the hole runs the same way round as the outline, while the square hole above runs
    // against it. The wall must face into the hole in either case.
    const auto tube = QoBodyBuilder::CreateExtrudeBody(Coordinate3d(), MakeDisc(0, 0, 50, 40).get(), Z, 0, 10);
    EXPECT_NEAR(AlgorithmProperty::GetVolume(tube.get()), 900 * Pi * 10, Eps);
    EXPECT_TRUE(IsNear(tube->GetFace(3)->GetSurface()->GetNormal(0, 0), -X)); // into the hole
}

TEST(Body, ARevolutionTurnsRightHandedAboutItsAxis)
{
    const Coordinate3d upright(Vector3d(0, 0, 100), X, Z);
    // The triangle has one side on the axis, which sweeps no face. That leaves the base and the
    // slope, with a volume of Pi * 100^2 * 300 / 3.
    const auto axis = ILine2d::Create(Vector2d(0, 0), Vector2d(0, 300));
    const auto cone = QoBodyBuilder::CreateRevolveBody(upright, MakePolygon({{{0, 0}, {100, 0}, {0, 300}}}).get(), axis.get(), 0, 2 * Pi);
    EXPECT_NEAR(AlgorithmProperty::GetVolume(cone.get()), Pi * 1e6, 1e-5);
    EXPECT_TRUE(IsNear(cone->GetBox(), Box3d(Vector3d(-100, -100, 100), Vector3d(100, 100, 400))));
    EXPECT_EQ(cone->GetFaceCount(), 2);
    ExpectSound(*cone);

    // A quarter of a ring about the world's Z axis, from X to Y.
    const auto ringAxis = ILine2d::Create(Vector2d(-100, -10), Vector2d(-100, 10));
    const auto ring = QoBodyBuilder::CreateRevolveBody(Coordinate3d(X * 100, X, Z), MakeDisc(0, 0, 10).get(), ringAxis.get(), 0, Pi / 2);
    // Area times the path of the centre: 100 * Pi times a quarter of a circle of radius 100, which
    // is 50 * Pi long.
    EXPECT_NEAR(AlgorithmProperty::GetVolume(ring.get()), 100 * Pi * 50 * Pi, 1e-5);
    EXPECT_TRUE(IsNear(ring->GetBox(), Box3d(Vector3d(0, 0, -10), Vector3d(110, 110, 10))));
    EXPECT_EQ(ring->GetFaceCount(), 3);
    // The start face looks back against the turn, -Y at the X axis; the end face looks onward, -X
    // at the Y axis.
    EXPECT_TRUE(IsNear(ring->GetFace(0)->GetSurface()->GetNormal(0, 0), -Y));
    EXPECT_TRUE(IsNear(ring->GetFace(1)->GetSurface()->GetNormal(0, 0), -X));
    ExpectSound(*ring);
    EXPECT_FALSE(QoBodyBuilder::CreateRevolveBody(Coordinate3d(), MakeDisc(0, 0, 10).get(), axis.get(), 0, 1)); // across the axis
    // A frame that is not a number must be refused too.
    const Coordinate3d nowhere(Vector3d(std::nan(""), 0, 0), X, Z);
    EXPECT_FALSE(QoBodyBuilder::CreateRevolveBody(nowhere, MakeDisc(0, 0, 10).get(), ringAxis.get(), 0, Pi / 2));
}

TEST(Body, ASweepFollowsLinesAndArcsThatRunSmoothlyIntoEachOther)
{
    const auto section = MakeDisc(0, 0, 10);
    const auto sweep = [&](const std::vector<const ICurve3d*>& path) { return QoBodyBuilder::CreateSweepBody(section.get(), path, Vector3d(), 0); };
    // A U-shaped path: 200 forward, a half circle of radius 50, 200 back. The volume is the
    // section's 100 * Pi times the length 400 + 50 * Pi.
    const auto line = ILine3d::Create(Vector3d(-200, -50, 0), Vector3d(0, -50, 0));
    const auto bend = IArc3d::Create(Vector3d(0, -50, 0), Vector3d(0, 50, 0), X * 50);
    const auto back = ILine3d::Create(Vector3d(0, 50, 0), Vector3d(-200, 50, 0));
    const auto tube = sweep({line.get(), bend.get(), back.get()});
    ASSERT_TRUE(tube);
    EXPECT_NEAR(AlgorithmProperty::GetVolume(tube.get()), 100 * Pi * (400 + 50 * Pi), 1e-5);
    EXPECT_TRUE(IsNear(tube->GetBox(), Box3d(Vector3d(-200, -60, -10), Vector3d(60, 60, 10))));
    ExpectSound(*tube);

    Vector3d lowest, highest;
    // The farthest point lies on the outside of the bend, 50 + 10 from its centre, and not at an
    // end of an edge.
    GeometryFactoryManager::Get()->GetAlgorithmFactory()->CreateExtremum()->GetExtremePoints(tube.get(), X + Y, lowest, highest);
    EXPECT_TRUE(IsNear(highest, Vector3d(60, 60, 0) * std::sqrt(0.5)));

    EXPECT_FALSE(sweep({line.get(), back.get()}));                                             // apart
    EXPECT_FALSE(sweep({line.get(), ILine3d::Create(Vector3d(0, -50, 0), Vector3d()).get()})); // a corner
    // The radius 9 is smaller than the section's 10, so the tube would run through itself.
    EXPECT_FALSE(sweep({IArc3d::Create(Vector3d(), X, Y, 9, 0, 1, true).get()}));              // too tight
    EXPECT_FALSE(sweep({}));

    // A second half circle, through (-250, 0, 0), leads back to the start of the line, so each of
    // the four curves gives one face and there are no caps.
    const auto otherBend = IArc3d::Create(Vector3d(-200, 50, 0), Vector3d(-200, -50, 0), X * -250);
    const auto closed = sweep({line.get(), bend.get(), back.get(), otherBend.get()});
    EXPECT_EQ(closed->GetFaceCount(), 4); // no ends
    ExpectSound(*closed);
}

TEST(Body, TransformsWithItsFacesAndCopies)
{
    const auto box = QoBodyBuilder::CreateSolidCuboid(Coordinate3d(), Vector3d(10, 20, 30));
    const auto copy = OwnerCast<IBody>(box->Clone());
    // Taken before the transform and used after it: the body must keep its face objects and change
    // them in place.
    const IFace* const end = copy->GetFace(1);
    // Scaling by 2 multiplies the volume by 8, from 6000 to 48000, and the mirror sends the top
    // from z = 30 to z = -60. The normals must be turned with it, or the body would be inside out.
    EXPECT_TRUE(copy->Transform(Matrix4d::MakeMirror(Vector3d(), Z) * Matrix4d::MakeScale(Vector3d(), 2)));
    EXPECT_TRUE(IsNear(copy->GetBox(), Box3d(Vector3d(0, 0, -60), Vector3d(20, 40, 0))));
    // The matrix applies to the box asked for, not to the body.
    EXPECT_TRUE(IsNear(copy->GetBox(Matrix4d::MakeTranslate(Z * 60)), Box3d(Vector3d(), Vector3d(20, 40, 60))));
    EXPECT_NEAR(AlgorithmProperty::GetVolume(copy.get()), 48000, Eps);
    EXPECT_TRUE(IsNear(end->GetSurface()->GetNormal(0, 0), -Z)); // still outside
    // Stretching along one axis alone is refused.
    EXPECT_FALSE(copy->Transform(Matrix4d(X, Y, Z * 2, Vector3d())));
    EXPECT_TRUE(IsNear(box->GetBox(), Box3d(Vector3d(), Vector3d(10, 20, 30))));

    const auto loaded = OwnerCast<IBody>(NdbObjectUtils::Load(NdbObjectUtils::Save(*copy)));
    ASSERT_TRUE(loaded);
    // Tolerance 0: saving and loading must not change a single coordinate.
    EXPECT_TRUE(IsNear(loaded->GetBox(), copy->GetBox(), 0));
    EXPECT_EQ(loaded->GetEdgeCount(), 12);
}

TEST(Body, OutlinesAsSeenFromAFrame)
{
    const auto area = [](const Coordinate3d& frame, const IBody& body) { return AlgorithmProperty::GetArea(AlgorithmProject::Project(frame, &body).get()); };
    const auto riser = QoBodyBuilder::CreateExtrudeBody(Coordinate3d(Vector3d(500, 0, 0), Y, -X), MakeDisc(0, 0, 50, 40).get(), Z, 0, 1000);
    // The frame's axes Y and X make its normal -Z. The centre at world (500, 0) is thus (0, 500)
    // in the plane, and the circles must remain single arcs.
    const auto ring = AlgorithmProject::Project(Coordinate3d(Vector3d(), Y, X), riser.get()); // from below
    ASSERT_EQ(ring->GetLoopCount(), 2);
    EXPECT_EQ(ring->GetLoop(0)->GetCurveCount(), 1);
    EXPECT_NEAR(AlgorithmProperty::GetArea(ring.get()), 900 * Pi, Eps);
    EXPECT_TRUE(IsNear(OwnerCast<IArc2d>(ring->GetLoop(0)->GetCurve(0))->GetCenter(), Vector2d(0, 500)));

    // Square to the extrusion it is a rectangle.
    const auto section = AlgorithmProject::Project(Coordinate3d(Vector3d(0, 0, 100), X, Z), riser.get());
    EXPECT_EQ(section->GetLoop(0)->GetCurveCount(), 4);
    EXPECT_NEAR(AlgorithmProperty::GetArea(section.get()), 100 * 1000, 1e-5);
    // Seen from the side the bore is hidden. The frame lies at height 100, so the riser spans -100
    // to 900 there, with its middle at 400.
    EXPECT_TRUE(IsNear(section->GetInnerPoint(), Vector2d(500, 400)));

    const auto box = QoBodyBuilder::CreateSolidCuboid(Coordinate3d(), Vector3d(10, 10, 10));
    // Along the diagonal three faces of 100 are visible, each shortened by 1 / sqrt(3): 300 /
    // sqrt(3) = 100 * sqrt(3).
    EXPECT_NEAR(area(Coordinate3d(Vector3d(), Vector3d(1, 1, 1)), *box), 100 * std::sqrt(3), 1e-5); // a hexagon
}

TEST(Body, ASheetIsOneFlatFace)
{
    const auto sheet = QoBodyBuilder::CreateSheetBody(Coordinate3d(Vector3d(), X, Z), MakeDisc(0, 0, 10).get());
    EXPECT_EQ(sheet->GetFaceCount(), 1);
    EXPECT_EQ(sheet->GetEdgeCount(), 1);
    EXPECT_TRUE(IsNear(sheet->GetBox(), Box3d(Vector3d(-10, 0, -10), Vector3d(10, 0, 10))));
    EXPECT_EQ(AlgorithmProperty::GetVolume(sheet.get()), 0);
    EXPECT_FALSE(AlgorithmProject::Project(Coordinate3d(), sheet.get())); // on edge
}
