/*
 * Checks that deleting a valve from a run of pipes closes the gap it leaves by the end of the
 * transaction. Pipes that are alike become one, while pipes of different type or size stay two and
 * meet, with a transition between different sizes. The tests lay pipes along X with a gap of 100,
 * put a valve into it, delete the valve inside a transaction and then look at the pipes, fittings
 * and hangers that remain. Undo, rollback and two deletions in one transaction are covered as
 * well.
 */
#include "TavoModel/DocumentEventHandler/AccessoryDeletionEndOfTransactionProcessor.h"

#include <gtest/gtest.h>

#include "Host/HangerFamilies.h"
#include "Support/DeviceNetwork.h"
#include "Support/Near.h"
#include "TavoModelInterface/IMepSupportHanger.h"
#include "TavoModelInterface/IPipeType.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using namespace tavo;
using sample::GetConnector;

namespace
{
    class AccessoryDeletionTest : public testing::Test
    {
    protected:
        // Asks the document afresh on each call, because closing a gap removes pipes and undo
        // brings them back, so a list kept from earlier would go stale.
        std::vector<Pipe*> GetPipes() const
        {
            std::vector<Pipe*> pipes;
            for (const IElement* const element : m_Network->GetElementsByCategory(TavoCategoryUniIdentities::BICU_PIPE_CURVE))
                if (Pipe* const pipe = m_Network.GetPipe(element->GetElementId())) // the types are of that category, too
                    pipes.push_back(pipe);
            return pipes;
        }
        // Gives -1 unless there is exactly one pipe, so a comparison with the expected length
        // fails both when pipes stayed apart and when none is left.
        double GetLengthOfOnlyPipe() const
        {
            const std::vector<Pipe*> pipes = GetPipes();
            return pipes.size() == 1 ? pipes.front()->GetLength() : -1;
        }

        sample::DeviceNetwork m_Network;
    };
} // namespace

TEST_F(AccessoryDeletionTest, TheRunIsClosedAgain)
{
    // The valve fills the gap from 1000 to 1100. Once it is gone, the one pipe runs from 0 to
    // 3000, gap included.
    const ElementId valveId = m_Network.AddValve(m_Network.AddPipe({0, 0, 0}, {1000, 0, 0}), m_Network.AddPipe({1100, 0, 0}, {3000, 0, 0}))->GetElementId();
    m_Network.Change([&] { m_Network->DeleteElement(valveId); });
    EXPECT_NEAR(GetLengthOfOnlyPipe(), 3000, 1e-6);
    // The closing belongs to the same transaction as the deletion, so a single undo restores the
    // valve and both pipes.
    UndoRedoUtils::Undo(m_Network);
    EXPECT_EQ(GetPipes().size(), 2u);
    ASSERT_TRUE(m_Network.GetDevice(valveId));
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");

    // Behind a transition
    m_Network.Change([&] { GetPipes().back()->SetDiameter(32); });
    // One of the two pipes now has a diameter of 32, so they can no longer become one.
    m_Network.Change([&] { m_Network->DeleteElement(valveId); });
    EXPECT_EQ(GetPipes().size(), 2u);
    EXPECT_EQ(m_Network.GetFittings().size(), 1u) << "a transition between the two pipes";
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
}

TEST_F(AccessoryDeletionTest, TwoValvesDeletedAtOnceLeaveOnePipe)
{
    Pipe* const first = m_Network.AddPipe({0, 0, 0}, {1000, 0, 0});
    // Its start is at 4000 and its end at 1100, so the first valve joins its end and the second
    // its start. Merging must not rely on pipes running the same way.
    Pipe* const middle = m_Network.AddPipe({4000, 0, 0}, {1100, 0, 0}); // drawn the other way
    Pipe* const last = m_Network.AddPipe({9000, 0, 0}, {4100, 0, 0});
    const ElementId firstId = m_Network.AddValve(first, middle, 1)->GetElementId();
    // Placed by hand at 4050, midway between the pipe ends at 4000 and 4100, and then joined to
    // each of them.
    IMepDevice* const second = m_Network.AddDevice(host::Device::Valve, {4050, 0, 0});
    m_Network.Connect(GetConnector(middle, 0), GetConnector(second, 0));
    m_Network.Connect(GetConnector(last, 1), GetConnector(second, 1));
    const ElementId secondId = second->GetElementId();
    // Both ids go in one call, so the middle pipe is a neighbour of both gaps at once: it has to
    // join one side and still be found for the other. The result spans 0 to 9000.
    m_Network.Change([&] { m_Network->DeleteElements({firstId, secondId}); });
    EXPECT_NEAR(GetLengthOfOnlyPipe(), 9000, 1e-6);
}

// Whether the pipes become one, or only their ends meet.
TEST_F(AccessoryDeletionTest, HangersStayWhereTheyAre)
{
    ElementId hangerTypeId, otherTypeId;
    m_Network.Change([&] {
        hangerTypeId = host::LoadHangerFamilies(m_Network).Hanger;
        otherTypeId = IPipeType::Create({m_Network, L"Other", {}})->GetElementId();
    });
    // Builds a run of its own at the given y, so that the cases do not touch one another.
    const auto check = [&](const char* name, double y, double diameter, bool isAlike) {
        SCOPED_TRACE(name);
        Pipe* const before = m_Network.AddPipe({0, y, 0}, {1000, y, 0});
        Pipe* const after = m_Network.AddPipe({1100, y, 0}, {3000, y, 0}, diameter);
        const ElementId valveId = m_Network.AddValve(before, after)->GetElementId();
        const IMepSupportHanger* hanger = nullptr;
        m_Network.Change([&] {
            // The type is changed only once the valve is in place, within the transaction that
            // also adds the hanger.
            if (!isAlike)
                after->SetTypeId(otherTypeId);
            MepSupportHangerInput input;
            input.Document = m_Network;
            input.InstanceTypeId = hangerTypeId;
            input.AssociatedPlaneId = m_Network.LevelId;
            input.CategoryUid = TavoCategoryUniIdentities::BICU_UNIVERSAL_SUPPORT_HANGER;
            input.Position = {2000, y, 0};
            // The hanger is on the pipe behind the valve, 900 from that pipe's start at 1100. If
            // the pipe is lengthened or merged, a distance kept from the start would put the
            // hanger elsewhere, so its point is compared in model coordinates.
            input.MepCurveIds = {after->GetElementId()};
            hanger = IMepSupportHanger::Create(input);
        });
        m_Network.Change([&] { m_Network->DeleteElement(valveId); });
        EXPECT_TRUE(IsNear(hanger->GetPointOnMepCurve(), {2000, y, 0})) << hanger->GetPointOnMepCurve().GetX();
        EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
    };
    check("one pipe", 0, 100, true);
    check("another type", 5000, 100, false);
    check("another size", 10000, 32, true);
}

TEST_F(AccessoryDeletionTest, ADeletionThatIsRolledBackClosesNothingLater)
{
    const ElementId valveId = m_Network.AddValve(m_Network.AddPipe({0, 0, 0}, {1000, 0, 0}), m_Network.AddPipe({1100, 0, 0}, {3000, 0, 0}))->GetElementId();
    {
        // The deletion is noted and then taken back, without a commit to work it off.
        const auto transaction = IUserTransaction::Create(m_Network, L"Change", false);
        m_Network->DeleteElement(valveId);
        transaction->RollBack();
    }
    // This next transaction would act on a note left over from the rollback. Three pipes, the two
    // old ones and the new one, show that none was.
    m_Network.AddPipe({0, 5000, 0}, {1000, 5000, 0});
    EXPECT_EQ(GetPipes().size(), 3u);
    EXPECT_EQ(sample::DescribeBadJoints(*m_Network), "");
}
