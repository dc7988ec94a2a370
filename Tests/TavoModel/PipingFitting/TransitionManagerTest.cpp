/*
 * Checks when two connectors need a transition between them and when one between two joints is
 * needless. The same two connectors are set face to face on the X axis and get new sections for
 * each case. isNeeded varies size, shape, turn, offset and bend, while isNeedless keeps the ends
 * 100 apart and varies the sections only. It must come after isNeeded, which alone sets the frame
 * of the first connector.
 */
#include "TavoModel/PipingFitting/TransitionManager.h"

#include <gtest/gtest.h>

#include "Support/ProjectDocument.h"
#include "Support/SmallNetwork.h"
#include "TavoModel/Connector/SectionData.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/Neighbours/FittingJoint.h"

using namespace zund;
using namespace tavo;

TEST(TransitionManager, BridgesEndsOfDifferentSizesOrPlacesOnOneAxis)
{
    ProjectDocument document;
    sample::SmallNetwork network(document);
    const auto addConnector = [&] { return ConnectorUtils::GetAllConnectors(network.AddFitting(FittingPartType::Elbow, {}, {Vector3d::UnitX})).front(); };
    IConnector& first = *addConnector();
    IConnector& second = *addConnector();
    const auto round = [](double diameter) { return std::make_unique<SectionData>(diameter, 0, false, UniIdentity(), UniIdentity()); };
    const auto wide = [](double width, double height) {
        return std::make_unique<SectionData>(width, height, 0, UniIdentity(), UniIdentity(), UniIdentity(), SectionType::Rectangular);
    };
    const auto isNeeded = [&](OwnerPtr<ISectionData> a, OwnerPtr<ISectionData> b, double turn = 0, const Vector3d& offset = Vector3d(), double bend = 0) {
        first.SetBaseCoordinate(Coordinate3d(Vector3d(), Vector3d::UnitY, Vector3d::UnitZ));
        first.SetSectionData(std::move(a));
        Coordinate3d facing(offset, Vector3d::UnitZ, Vector3d::UnitY); // Z to the west
        // turn spins the second end about the common axis, bend tilts it out of that axis.
        facing.Transform(Matrix4d::MakeRotate(offset, Vector3d::UnitX, turn) * Matrix4d::MakeRotate(offset, Vector3d::UnitZ, bend));
        second.SetBaseCoordinate(facing);
        second.SetSectionData(std::move(b));
        return TransitionManager::NeedAddTransition(&first, &second);
    };
    constexpr double Quarter = Constants::MATH_PI / 2;
    EXPECT_FALSE(isNeeded(round(100), round(100)));
    EXPECT_TRUE(isNeeded(round(100), round(80)));
    EXPECT_TRUE(isNeeded(round(100), wide(100, 100)));
    EXPECT_TRUE(isNeeded(round(100), round(100), 0, {0, 5, 0})) << "side by side";
    EXPECT_FALSE(isNeeded(round(100), round(100), 0, {5, 0, 0})) << "a gap along the axis";
    EXPECT_FALSE(isNeeded(round(100), round(80), 0, {}, 0.1)) << "no transition bends";

    // The second frame lies a quarter turn from the first.
    EXPECT_FALSE(isNeeded(wide(400, 200), wide(200, 400)));
    // The first one's width lies along Y and the second's along Z, so 400 meets 200 although the
    // numbers are equal. The quarter turn below brings the widths together.
    EXPECT_TRUE(isNeeded(wide(400, 200), wide(400, 200)));
    EXPECT_FALSE(isNeeded(wide(400, 200), wide(400, 200), Quarter));
    EXPECT_TRUE(isNeeded(wide(400, 200), wide(400, 250), Quarter));
    // An eighth of a turn is left between the frames, which no transition takes up, so the answer
    // is no in spite of the different sizes.
    EXPECT_FALSE(isNeeded(wide(400, 200), wide(300, 250), Quarter / 2)) << "none twists";

    const auto isNeedless = [&](OwnerPtr<ISectionData> a, OwnerPtr<ISectionData> b) {
        first.SetSectionData(std::move(a));
        second.SetSectionData(std::move(b));
        second.SetBaseCoordinate(Coordinate3d({100, 0, 0}, Vector3d::UnitZ, Vector3d::UnitY));
        return TransitionManager::IsNeedless(FittingJoint::Of(first), FittingJoint::Of(second));
    };
    EXPECT_TRUE(isNeedless(wide(400, 200), wide(200, 400)));
    EXPECT_FALSE(isNeedless(wide(400, 200), wide(400, 200)));
}
