// Elements that are connected, and stay so or part, whatever is done with them: both sides always agree.
#include <algorithm>

#include <gtest/gtest.h>

#include "RukView/ILevel.h"
#include "Support/Near.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallCurve.h"
#include "TavoModel/Connector/ConnectorEventManager.h"
#include "TavoModel/Connector/MepCurveConnector.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundEdit/MoveUtils.h"
#include "ZundModel/Copying.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;
using sample::SmallCurve;

namespace
{
    using End = std::pair<ElementId, int32_t>;
    using Joint = std::set<End>;

    // All connections of the document. One that only one side knows is reported as a failure.
    std::set<Joint> GetJoints(const IDocument& document)
    {
        // A joint is a set of its two ends, so it has no direction. Each connection is met twice,
        // once from either side, and still counts once: {first 1, second 0} equals {second 0,
        // first 1}.
        std::set<Joint> joints;
        // Ends are told apart by ids and not by pointers, which makes the joints of a saved and
        // reopened document comparable with those of the first.
        const auto getEnd = [](const IConnector& connector) { return End(connector.GetOwnerElement()->GetElementId(), connector.GetConnectorId()); };
        for (const IElement* const element : document.GetAllElements())
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
            {
                const std::vector<const IConnector*> others = connector->GetAllConnectedConnectors();
                // The three ways to ask about a connection must agree: the flag, the single
                // partner and the list, whose first entry is the single partner.
                EXPECT_EQ(connector->IsConnected(), !others.empty());
                EXPECT_EQ(connector->GetConnectedConnector(), others.empty() ? nullptr : others.front());
                for (const IConnector* const other : others)
                {
                    EXPECT_TRUE(connector->IsConnectedTo(other));
                    // This direction finds a connection that only one side knows. The check does
                    // not stop the walk, so the rest of the document is still gone through.
                    EXPECT_TRUE(other->IsConnectedTo(connector));
                    joints.insert({getEnd(*connector), getEnd(*other)});
                }
            }
        return joints;
    }

    // Registers itself for one document when it is built, so a test decides by the place of its
    // declaration which events it sees: connections made before that line leave no entry.
    class EventRecorder final : public IConnectorEventHandler
    {
    public:
        explicit EventRecorder(const IDocument* document) { IConnectorEventManager::Get()->GetConnectorEvent(document)->Add(this); }
        void On(IConnectorEventArgs* args) override
        {
            Types.push_back(args->GetEventType());
            // Only the pair of the latest event is kept, while the types pile up.
            Connectors = {args->GetFirstConnector(), args->GetSecondConnector()};
            EXPECT_TRUE(args->GetEvent());
        }
        std::vector<int32_t> Types;
        std::pair<const IConnector*, const IConnector*> Connectors;
    };

    class Connection : public testing::Test
    {
    protected:
        // Curves lie on the x axis, from start to end. Connector 0 is at the start and connector 1
        // at the end.
        SmallCurve* AddCurve(double start, double end, ConnectorDomain domain = ConnectorDomain::Piping)
        {
            return SmallCurve::Create(m_Document, m_pLevel->GetElementId(), Vector3d(start, 0, 0), Vector3d(end, 0, 0), domain);
        }
        // One call is one step for Undo. The commit has to come after the action, or the step
        // would not contain it.
        template <class Action>
        void Change(Action action)
        {
            const auto transaction = IUserTransaction::Create(m_Document, L"Change", false);
            action();
            transaction->Commit();
        }
        static IConnector* GetEnd(SmallCurve* curve, int32_t id) { return curve->GetConnectorManager()->GetConnectorById(id); }
        // The end of the first with the start of the second, which is how the curves are joined in
        // these tests.
        static Joint MakeJoint(const ElementId& first, const ElementId& second) { return {{first, 1}, {second, 0}}; }

        ProjectDocument m_Document;
        // Declared after the document, because members are initialised in the order of their
        // declaration and this one is created in the document.
        ruk::ILevel* const m_pLevel = ruk::ILevel::Create(m_Document, L"1F", 0);
    };
} // namespace

TEST_F(Connection, HoldsThroughMovingUndoSavingAndCopying)
{
    SmallCurve* const first = AddCurve(0, 1000);
    SmallCurve* const second = AddCurve(1000, 2000);
    const std::set<Joint> joined{MakeJoint(first->GetElementId(), second->GetElementId())};
    Change([&] { EXPECT_TRUE(GetEnd(first, 1)->ConnectTo(GetEnd(second, 0))); });
    EXPECT_EQ(GetJoints(*m_Document), joined);
    Change([&] { EXPECT_TRUE(MoveUtils::MoveElement(second->GetElement(), Vector3d(0, 500, 0), nullptr)); });
    EXPECT_EQ(GetJoints(*m_Document), joined);

    // Parted from the opposite side to the one that connected, so either side must be able to end
    // a connection for both.
    Change([&] { EXPECT_TRUE(GetEnd(second, 0)->DisconnectFrom(GetEnd(first, 1))); });
    EXPECT_TRUE(GetJoints(*m_Document).empty());
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(GetJoints(*m_Document), joined);
    UndoRedoUtils::Redo(m_Document);
    EXPECT_TRUE(GetJoints(*m_Document).empty());
    // Brings the connection back once more, since saving and copying below need it.
    UndoRedoUtils::Undo(m_Document);

    const ProjectDocument opened(ProjectDocument::SaveAndOpen(m_Document));
    EXPECT_EQ(GetJoints(*opened), joined);

    // Both curves are copied in one go, so the copies are joined with each other just as the
    // originals are. Copied ends that still led to the originals would add other joints.
    const auto copies = ICopyOperator::Get()->CopyElements(m_Document, {first->GetElementId(), second->GetElementId()});
    std::set<Joint> allJoined = joined;
    allJoined.insert(MakeJoint(copies.at(first->GetElementId()), copies.at(second->GetElementId())));
    EXPECT_EQ(GetJoints(*m_Document), allJoined);

    // Copied alone, the curve has no partner to go with it. Its end must become free, and it must
    // not attach itself to the second curve, whose start is taken.
    IElement* const single = ICopyOperator::Get()->CopyElement(first->GetElement());
    EXPECT_EQ(GetJoints(*m_Document), allJoined);
    const auto* const freeEnd = ObjectCast<Connector>(ConnectorUtils::GetAllConnectors(single).at(1));
    // The id kept in the end is checked as well, because it must not go on naming the partner of
    // the original.
    EXPECT_FALSE(freeEnd->GetConnectedElementId().IsValid());
    EXPECT_EQ(SmallCurve::Get(m_Document, single->GetElementId())->GetCurveSimplifyEnum(), MepCurveSimplifyEnum::NoEnd);
}

TEST_F(Connection, EndsWithTheElementAtEitherSide)
{
    SmallCurve* const first = AddCurve(0, 1000);
    SmallCurve* const second = AddCurve(1000, 2000);
    SmallCurve* const third = AddCurve(2000, 3000);
    GetEnd(first, 1)->ConnectTo(GetEnd(second, 0));
    // This joint is broken on purpose below by taking connector 1 out of the list directly, which
    // tells the third curve nothing.
    GetEnd(second, 1)->ConnectTo(GetEnd(third, 0));
    // The records of the third lead to a connector that is gone.
    std::erase_if(second->GetConnectorManager()->GetConnectorsFW(), [](const auto& connector) { return connector->GetConnectorId() == 1; });

    EventRecorder events(m_Document);
    Change([&] { m_Document->DeleteElement(second->GetElementId()); });
    // One pair of events, for the joint with the first curve. The one with the third has no second
    // connector left to announce, but its record must be cleared all the same.
    EXPECT_EQ(events.Types, (std::vector<int32_t>{2, 3}));
    EXPECT_TRUE(GetJoints(*m_Document).empty());
    for (const IConnector* const connector : {GetEnd(first, 1), GetEnd(third, 0)})
        EXPECT_FALSE(connector->GetConnectedElementId().IsValid());
    EXPECT_EQ(first->GetCurveSimplifyEnum(), MepCurveSimplifyEnum::NoEnd);
}

TEST_F(Connection, IsAnnouncedBeforeAndAfterAndMarkedOnBothSides)
{
    SmallCurve* const first = AddCurve(0, 1000);
    SmallCurve* const second = AddCurve(1000, 2000);
    IConnector* const end = GetEnd(first, 1);
    IConnector* const start = GetEnd(second, 0);
    EventRecorder events(m_Document);
    IRegenerator& regenerator = *m_Document->GetRegenerator();
    // Exactly one mark is asked for, so a connector manager marked twice fails as well as one not
    // marked.
    const auto isMarked = [&](const RegenDataId& id) { return std::ranges::count(regenerator.GetMarks(), id) == 1; };

    // Creating the curves may have left marks of its own; after this, those counted come from
    // connecting.
    regenerator.ClearMarkLists();
    EXPECT_TRUE(end->ConnectTo(start));
    EXPECT_EQ(events.Types, (std::vector<int32_t>{0, 1}));
    // The connector that was called comes first and its argument second; parting from the other
    // side below turns the pair round.
    EXPECT_EQ(events.Connectors, (std::pair<const IConnector*, const IConnector*>(end, start)));
    EXPECT_TRUE(isMarked(first->GetConnectorManager()->GetConnectedRdId()) && isMarked(second->GetConnectorManager()->GetConnectedRdId()));
    // The first curve is joined at connector 1, its end, and the second at connector 0, its start,
    // hence the two different values.
    EXPECT_EQ(first->GetCurveSimplifyEnum(), MepCurveSimplifyEnum::EndOnly);
    EXPECT_EQ(second->GetCurveSimplifyEnum(), MepCurveSimplifyEnum::StartOnly);

    EXPECT_TRUE(start->DisconnectFrom(end));
    EXPECT_EQ(events.Types, (std::vector<int32_t>{0, 1, 2, 3}));
    EXPECT_EQ(events.Connectors.first, start);
    // The marks were not cleared in between, but parting marks ids of its own, so each is still
    // found once.
    EXPECT_TRUE(isMarked(first->GetConnectorManager()->GetDisConnectedRdId()) && isMarked(second->GetConnectorManager()->GetDisConnectedRdId()));
    EXPECT_EQ(first->GetCurveSimplifyEnum(), MepCurveSimplifyEnum::NoEnd);
    EXPECT_EQ(second->GetCurveSimplifyEnum(), MepCurveSimplifyEnum::NoEnd);
}

TEST_F(Connection, IsRefusedWithoutATrace)
{
    SmallCurve* const first = AddCurve(0, 1000);
    SmallCurve* const second = AddCurve(1000, 2000);
    SmallCurve* const third = AddCurve(2000, 3000);
    GetEnd(first, 1)->ConnectTo(GetEnd(second, 0));
    const std::set<Joint> joined = GetJoints(*m_Document);
    // Belongs to no manager and so to no element; there would be nothing for the other side to
    // record.
    MepCurveConnector ownerless;
    ownerless.SetConnectorType(ConnectorType::End);

    // Built after the one real connection, so its list has to stay empty. A refusal must therefore
    // be decided before the first event goes out.
    EventRecorder events(m_Document);
    IConnector* const freeEnd = GetEnd(third, 0);
    EXPECT_FALSE(freeEnd->ConnectTo(nullptr));
    EXPECT_FALSE(freeEnd->ConnectTo(freeEnd));
    // A taken end refuses both as the argument and, in the next line, as the one that is called.
    EXPECT_FALSE(freeEnd->ConnectTo(GetEnd(first, 1))) << "taken";
    EXPECT_FALSE(GetEnd(first, 1)->ConnectTo(freeEnd)) << "taken";
    // The curve is new and its start is free, so only the different domain stands in the way.
    EXPECT_FALSE(freeEnd->ConnectTo(GetEnd(AddCurve(0, 1000, ConnectorDomain::Duct), 0)));
    EXPECT_FALSE(freeEnd->ConnectTo(&ownerless));
    // Both connectors exist but are not joined with each other, and the joint that the first curve
    // does have must survive.
    EXPECT_FALSE(freeEnd->DisconnectFrom(GetEnd(first, 1)));
    EXPECT_TRUE(events.Types.empty());
    EXPECT_EQ(GetJoints(*m_Document), joined);
}

TEST_F(Connection, IsNoneWithTheSameIdsInAnotherDocument)
{
    SmallCurve* const first = AddCurve(0, 1000);
    SmallCurve* const second = AddCurve(1000, 2000);
    GetEnd(first, 1)->ConnectTo(GetEnd(second, 0));
    // The twin has the same element ids and the same joint, so a comparison of ids alone would
    // take its curve for the partner.
    const ProjectDocument twin(ProjectDocument::SaveAndOpen(m_Document));
    EXPECT_FALSE(GetEnd(first, 1)->IsConnectedTo(GetEnd(SmallCurve::Get(twin, second->GetElementId()), 0)));
}

TEST_F(Connection, IsFollowedWithoutAnnouncingChanges)
{
    SmallCurve* const first = AddCurve(0, 1000);
    SmallCurve* const second = AddCurve(1000, 2000);
    GetEnd(first, 1)->ConnectTo(GetEnd(second, 0));
    IConnector* const end = GetEnd(first, 1);
    std::vector<NdbDataChange> changes;
    // The recorder is set for everything and points to a local list, so it must be taken off
    // before the list goes. The checks in between do not end the test when they fail, so that line
    // is still reached.
    NdbDataChangeUtils::SetRecorder(&changes);
    EXPECT_TRUE(end->GetConnectedConnector());
    EXPECT_TRUE(ConnectorUtils::GetConnectedConnectorSkipTransition(end));
    EXPECT_EQ(ConnectorUtils::GetAllConnectedElements(first->GetElement()), std::vector{second->GetElement()});
    NdbDataChangeUtils::SetRecorder(nullptr);
    // Asking for partners is reading. If it were recorded as a change, merely following
    // connections would look like an edit.
    EXPECT_TRUE(changes.empty());
}
