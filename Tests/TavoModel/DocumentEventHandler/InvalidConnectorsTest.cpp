// At the end of a transaction no connection is left that lies apart: it is cut, or one curve comes to the other.
#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallCurve.h"
#include "TavoModelInterface/IMepCurveReverseProcessorManager.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;
using sample::SmallCurve;

namespace
{
    // Keeps the ids of each of the two calls, so that a test can see both were made and with which
    // curves.
    class ReverseProcessor final : public IMepCurveReverseProcessor
    {
    public:
        void ProcessReversedMepCurves(const std::vector<ElementId>& ids) override { Reversed = ids; }
        void PostProcessReversedMepCurves(const std::vector<ElementId>& ids) override { StillReversed = ids; }
        std::vector<ElementId> Reversed, StillReversed;
    };

    class InvalidConnectors : public testing::Test
    {
    protected:
        SmallCurve* AddCurve(const Vector3d& start, const Vector3d& end, ConnectorDomain domain = ConnectorDomain::Piping)
        {
            return SmallCurve::Create(m_Document, m_pLevel->GetElementId(), start, end, domain);
        }
        // Whether a connection between the end of a curve along X and the start of this one outlives the transaction.
        bool IsKept(const Vector3d& start, const Vector3d& end, ConnectorDomain domain = ConnectorDomain::Piping)
        {
            const auto transaction = IUserTransaction::Create(m_Document, L"Connect", false);
            m_pFirst = AddCurve({0, 0, 0}, {1000, 0, 0}, domain);
            m_pSecond = AddCurve(start, end, domain);
            // Connector 1 is the end of the first curve and connector 0 the start of the second.
            IConnector* const connector = m_pFirst->GetConnectorManager()->GetConnectorById(1);
            EXPECT_TRUE(connector->ConnectTo(m_pSecond->GetConnectorManager()->GetConnectorById(0)));
            // Cleared just before the commit, so that what is counted afterwards comes from the
            // commit alone.
            NotificationUtils::ClearNotifications();
            EXPECT_TRUE(transaction->Commit());
            const std::vector<Notification>& notices = NotificationUtils::GetNotifications();
            // The bool counts as 0 or 1: one notice for a connection that was cut, none for one
            // that was kept.
            EXPECT_EQ(notices.size(), !connector->IsConnected());
            // The empty case comes first, as there is no notices[0] then. A notice names two
            // items.
            EXPECT_TRUE(notices.empty() || notices[0].Items.size() == 2);
            // A kept connection must also have been closed, with one curve brought to the other.
            // Electrical ones are exempt and may stay apart.
            EXPECT_TRUE(!connector->IsConnected() || domain == ConnectorDomain::Electrical || IsNear(m_pFirst->GetEndPoint(), m_pSecond->GetStartPoint()));
            return connector->IsConnected();
        }

        ProjectDocument m_Document;
        // Made from the document, so it must be declared after it.
        ruk::ILevel* const m_pLevel = ruk::ILevel::Create(m_Document, L"1F", 0);
        SmallCurve* m_pFirst = nullptr;
        SmallCurve* m_pSecond = nullptr;
    };
} // namespace

TEST_F(InvalidConnectors, AreCutWhereTheyLieApartOrPointElsewhere)
{
    // A distance of 10 is still bridged, whereas 10.5 two lines below is cut.
    EXPECT_TRUE(IsKept({1010, 0, 0}, {2000, 0, 0}));
    EXPECT_TRUE(IsKept({1000, 0, 2}, {2000, 0, 2}, ConnectorDomain::CableTray));
    EXPECT_FALSE(IsKept({1010.5, 0, 0}, {2000, 0, 0}));
    // 400 apart and still connected, far beyond what the other domains are allowed.
    EXPECT_TRUE(IsKept({1400, 0, 0}, {2000, 0, 0}, ConnectorDomain::Electrical));
    // The slope is 80 in 1000 here and 100 in 1000 in the next line, so the limit lies between the
    // two angles.
    EXPECT_TRUE(IsKept({1000, 0, 0}, {2000, 80, 0}));   // 4.6 degrees
    EXPECT_FALSE(IsKept({1000, 0, 0}, {2000, 100, 0})); // 5.7
    // The ends touch, but the second curve runs back along the first.
    EXPECT_FALSE(IsKept({1000, 0, 0}, {0, 0, 0}));
}

TEST_F(InvalidConnectors, StayWhileCurvesAreReversed)
{
    ReverseProcessor processor;
    // The manager is handed the address of a local object, so it is taken out again before the
    // test ends.
    IMepCurveReverseProcessorManager::Get()->SetMepCurveReverseProcessor(m_Document, &processor);
    // The same curves as in the last case of the test above, which are cut when no processor is
    // set.
    EXPECT_TRUE(IsKept({1000, 0, 0}, {0, 0, 0}));
    // Read before IsKept is called again, since each call puts new curves into the two members.
    const std::vector<ElementId> both{m_pFirst->GetElementId(), m_pSecond->GetElementId()};
    EXPECT_EQ(processor.Reversed, both);
    EXPECT_EQ(processor.StillReversed, both);
    IMepCurveReverseProcessorManager::Get()->DeleteMepCurveReverseProcessor(m_Document);
    EXPECT_FALSE(IsKept({1000, 0, 0}, {0, 0, 0}));
}

TEST_F(InvalidConnectors, AlongACurveGoWhenNothingIsConnected)
{
    SmallCurve* const curve = AddCurve({0, 0, 0}, {1000, 0, 0});
    const auto transaction = IUserTransaction::Create(m_Document, L"Add", false);
    // A third connector at the middle of the curve. Nothing is joined to it by the commit, so only
    // the two at the ends are left.
    curve->AddCurveConnector({500, 0, 0});
    transaction->Commit();
    EXPECT_EQ(curve->GetConnectorManager()->GetConnectors().size(), 2u);
}
