/*
 * Checks how the connectors of a curve are numbered, removed and found. Each test starts with one
 * curve of length 1000 whose ends have the ids 0 and 1, and further connectors are added through
 * the curve, while searches go to its manager. Ids must stay unique for the life of a curve and of
 * its copies, because connections refer to them.
 */
#include "TavoModel/Connector/ConnectorManager.h"

#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallCurve.h"
#include "TavoModel/Connector/MepCurveConnector.h"
#include "ZundModel/Copying.h"

using namespace zund;
using namespace tavo;
using sample::SmallCurve;

namespace
{
    // Each member is built from those above it, so their order must stay: document, level, curve,
    // connectors.
    struct ConnectorManagerTest : testing::Test
    {
        SmallCurve* AddCurve(const Vector3d& start, const Vector3d& end) { return SmallCurve::Create(Document, Level->GetElementId(), start, end); }
        ProjectDocument Document;
        ruk::ILevel* const Level = ruk::ILevel::Create(Document, L"1F", 0);
        SmallCurve* const Curve = AddCurve(Vector3d(), Vector3d(1000, 0, 0));
        IConnectorManager& Connectors = *Curve->GetConnectorManager();
    };
} // namespace

TEST_F(ConnectorManagerTest, NeverGivesAnIdTwice)
{
    EXPECT_EQ(Curve->AddCurveConnector(Vector3d(200, 0, 0))->GetConnectorId(), 2);
    EXPECT_TRUE(Curve->RemoveCurveConnector(2));
    // Copied after connector 2 has gone. The copy has to take over the count and not just the
    // connectors, or it would give 2 again.
    const auto* const copy = SmallCurve::Get(Document, ICopyOperator::Get()->CopyElement(Curve->GetElement())->GetElementId());
    for (SmallCurve* const curve : {Curve, const_cast<SmallCurve*>(copy)})
        EXPECT_EQ(curve->AddCurveConnector(Vector3d(300, 0, 0))->GetConnectorId(), 3);

    ConnectorManager ownerless;
    EXPECT_FALSE(ownerless.AddConnector(MepCurveConnector::CreateEndConnector()));
    EXPECT_FALSE(ownerless.AddConnector(nullptr));
}

TEST_F(ConnectorManagerTest, RemovesOnlyConnectorsAlongTheCurveAndFreesWhatWasConnected)
{
    EXPECT_FALSE(Curve->RemoveCurveConnector(0));
    EXPECT_FALSE(Curve->RemoveCurveConnector(7));
    SmallCurve* const branch = AddCurve(Vector3d(200, 0, 0), Vector3d(200, 900, 0));
    IConnector* const start = branch->GetConnectorManager()->GetConnectorById(0);
    // Connector 2 sits where the branch starts.
    ASSERT_TRUE(Curve->AddCurveConnector(Vector3d(200, 0, 0))->ConnectTo(start));
    EXPECT_TRUE(Curve->RemoveCurveConnector(2));
    // The branch is another element, and its record must be cleared along with the removed
    // connector.
    EXPECT_FALSE(start->IsConnected());
    EXPECT_EQ(Connectors.GetConnectors().size(), 2u);
}

TEST_F(ConnectorManagerTest, FindsConnectorsByDistance)
{
    Curve->AddCurveConnector(Vector3d(500, 0, 0));
    const auto getId = [](const IConnector* connector) { return connector ? connector->GetConnectorId() : -1; };
    const Vector3d middle(500, 0, 0);
    EXPECT_EQ(getId(Connectors.GetNearestConnector(middle, nullptr)), 2);
    EXPECT_EQ(getId(Connectors.GetNearestConnectorInModelView(middle, nullptr)), 2);
    // Both ends are 500 away, and the search keeps the first it meets; the farthest one below does
    // too.
    EXPECT_EQ(getId(Connectors.GetNearestEndConnector(middle)), 0) << "the first of equally near ones";
    EXPECT_EQ(getId(Connectors.GetFarthestEndConnector(middle)), 0);
    // 400 to connector 1 against 600 to connector 0.
    EXPECT_EQ(getId(Connectors.GetNearestEndConnector(Vector3d(600, 0, 0))), 1);
    EXPECT_EQ(getId(Connectors.GetFarthestConnector(Vector3d())), 1);
}
