/*
 * Checks where the connectors of a curve sit, which way they face and what section they report.
 * Each test creates its curves through the fixture's AddCurve on a level at height 3000, then
 * reads connectors by id: 0 at the start, 1 at the end. Connectors are expected to follow the
 * curve whether it is changed through MoveTo or by giving its element a whole new path. The path
 * is given once in space and once as a plan with an offset, and both have to lead to the same
 * ends.
 */
#include "TavoModel/Connector/MepCurveConnector.h"

#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallCurve.h"
#include "TavoModelInterface/MepElementPositionUtils.h"

using namespace zund;
using namespace tavo;
using sample::SmallCurve;

namespace
{
    struct MepCurveConnectorTest : testing::Test
    {
        SmallCurve* AddCurve(const Vector3d& end, SectionType section = SectionType::Round)
        {
            return SmallCurve::Create(Document, Level->GetElementId(), Vector3d(), end, ConnectorDomain::Piping, section);
        }
        // Dereferences the manager's result without a check, so the id has to exist on the curve.
        static IConnector& GetConnector(SmallCurve* curve, int32_t id) { return *curve->GetConnectorManager()->GetConnectorById(id); }

        ProjectDocument Document;
        // Initialized from Document, so it must stay declared after it.
        ruk::ILevel* const Level = ruk::ILevel::Create(Document, L"2F", 3000);
    };
} // namespace

TEST_F(MepCurveConnectorTest, FacesOutOfTheCurveAndFollowsIt)
{
    SmallCurve* const curve = AddCurve(Vector3d(1000, 0, 0));
    const Coordinate3d start = GetConnector(curve, 0).GetCoordinate();
    EXPECT_TRUE(IsNear(start.GetOrigin(), Vector3d()));
    EXPECT_TRUE(IsNear(start.GetZ(), Vector3d(-1, 0, 0)));
    EXPECT_TRUE(GetConnector(curve, 1).MoveTo(Vector3d(2000, 0, 0)));
    // The frame is right-handed with Z pointing out of the curve: X (0, 1, 0) cross Y (0, 0, 1)
    // gives (1, 0, 0).
    const Coordinate3d end = GetConnector(curve, 1).GetCoordinate();
    EXPECT_TRUE(IsNear(end.GetOrigin(), Vector3d(2000, 0, 0)));
    EXPECT_TRUE(IsNear(end.GetX(), Vector3d(0, 1, 0)));
    EXPECT_TRUE(IsNear(end.GetY(), Vector3d(0, 0, 1)));
    // Would leave a curve of length 0.5, as the start is still at the origin.
    EXPECT_FALSE(GetConnector(curve, 1).MoveTo(Vector3d(0.5, 0, 0))) << "too short";

    // A connector along the curve has no outside to face, so its Z is the direction from start to
    // end.
    IConnector* const along = curve->AddCurveConnector(Vector3d(300, 0, 0));
    EXPECT_TRUE(along->MoveTo(Vector3d(400, 0, 0)));
    EXPECT_TRUE(IsNear(along->GetCoordinate().GetOrigin(), Vector3d(400, 0, 0)));
    EXPECT_TRUE(IsNear(along->GetCoordinate().GetZ(), Vector3d(1, 0, 0)));

    // On a vertical curve Z itself is up, so Y can't be as well and becomes UnitY.
    const Coordinate3d top = GetConnector(AddCurve(Vector3d(0, 0, 1000)), 1).GetCoordinate();
    EXPECT_TRUE(IsNear(top.GetZ(), Vector3d::UnitZ));
    EXPECT_TRUE(IsNear(top.GetY(), Vector3d::UnitY));
}

TEST_F(MepCurveConnectorTest, FacesOutOfAPathThatBeginsWithAnArc)
{
    const auto expectEnds = [](SmallCurve* curve, double height) {
        const Coordinate3d start = GetConnector(curve, 0).GetCoordinate();
        EXPECT_TRUE(IsNear(start.GetOrigin(), Vector3d(0, 0, height)));
        EXPECT_TRUE(IsNear(start.GetZ(), Vector3d(-1, 0, 0)));
        const Coordinate3d end = GetConnector(curve, 1).GetCoordinate();
        EXPECT_TRUE(IsNear(end.GetOrigin(), Vector3d(100, 900, height)));
        EXPECT_TRUE(IsNear(end.GetZ(), Vector3d(0, 1, 0)));
    };
    // The arc has its centre at (0, 100) and radius 100, so its middle lies at about (70.7, 29.3).
    // It leaves the origin along +X, hence the start faces -X.
    const double side = 100 * std::sqrt(0.5);
    std::vector<OwnerPtr<ICurve3d>> chain; // to the right, then turned away from it
    chain.push_back(IArc3d::Create(Vector3d(), Vector3d(100, 100, 0), Vector3d(side, 100 - side, 0)));
    chain.push_back(ILine3d::Create(Vector3d(100, 100, 0), Vector3d(100, 900, 0)));
    // Has to be filled before the chain is moved into the first call below.
    auto plan = IPolyCurve::Create();
    for (const auto& curve : chain)
        plan->AddCurve(curve->ToCurve2d(Coordinate3d()));

    SmallCurve* const curve = AddCurve(Vector3d(1000, 0, 0));
    ASSERT_TRUE(MepElementPositionUtils::CreatePolyCurve3dOnSingleAssociatedPlanePosition(curve->GetElement(), Level->GetElementId(), 0, std::move(chain)));
    expectEnds(curve, 3000);
    // The height is the level's plus the offset: 3000 + 50 = 3050.
    ASSERT_TRUE(MepElementPositionUtils::CreatePolyCurve2dOnSingleAssociatedPlanePosition(curve->GetElement(), Level->GetElementId(), 50, std::move(plan)));
    expectEnds(curve, 3050);
}

TEST_F(MepCurveConnectorTest, HasTheSectionOfTheCurve)
{
    const auto getArea = [&](SectionType type) {
        const OwnerPtr<ISectionData> section = GetConnector(AddCurve(Vector3d(1000, 0, 0), type), 0).GetSectionData();
        EXPECT_EQ(section->GetSectionType(), type);
        return section->GetArea();
    };
    // 2500π is a circle of radius 50. The oval has π/4 of the rectangle's area, 80000 · π/4 =
    // 20000π, as an ellipse has within the same width and height.
    EXPECT_DOUBLE_EQ(getArea(SectionType::Round), 2500 * Constants::MATH_PI);
    EXPECT_DOUBLE_EQ(getArea(SectionType::Rectangular), 80000);
    EXPECT_DOUBLE_EQ(getArea(SectionType::Oval), 20000 * Constants::MATH_PI);
}
