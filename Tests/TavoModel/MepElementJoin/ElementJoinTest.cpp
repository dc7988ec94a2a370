// Connections between an element of the main document and one of a linked document.
#include <filesystem>

#include <gtest/gtest.h>
#include <unistd.h>

#include "RukView/ILevel.h"
#include "Support/ProjectDocument.h"
#include "Support/SmallCurve.h"
#include "TavoModel/MepElementJoin/LinkElementToProxyMap.h"
#include "TavoModel/MepElementJoin/MepElementJoin.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;
using namespace tavo;
using sample::SmallCurve;

namespace
{
    // Names the linked house. Together with the id of an element in it, this is the key by which
    // the proxy is looked up further down.
    constexpr const wchar_t* DatasetId = L"house-a";

    // Puts a curve on the X axis, on a new level of its own. So a call adds two elements to the
    // document and not one.
    SmallCurve* AddCurve(IDocument* document, double start, double end)
    {
        const ruk::ILevel* const level = ruk::ILevel::Create(document, L"1F", 0);
        return SmallCurve::Create(document, level->GetElementId(), Vector3d(start, 0, 0), Vector3d(end, 0, 0));
    }

    // The own curve runs from X 0 to 1000 and the linked one from 1000 to 2000, so connector 1 of
    // the first meets connector 0 of the second.
    class ElementJoin : public testing::Test
    {
    protected:
        ElementJoin()
        {
            {
                // The inner block ends the life of this document before its file is opened again
                // as the linked one.
                ProjectDocument linked;
                m_LinkedCurveId = AddCurve(linked, 1000, 2000)->GetElementId();
                EXPECT_TRUE(ProjectDocument::GetManager().SaveDocument(linked, GetPath(L"linked")));
            }
            m_pLinked = std::make_unique<ProjectDocument>(ProjectDocument::GetManager().OpenDocument(GetPath(L"linked"), true));
            m_pMain = std::make_unique<ProjectDocument>();
            m_CurveId = AddCurve(*m_pMain, 0, 1000)->GetElementId();
            Change([&] {
                ILinkDocumentElement* const link = ILinkDocumentElement::Create(*m_pMain, ILinkDocumentType::Create(*m_pMain, DatasetId), *m_pLinked);
                m_LinkId = link->GetElementId();
                // The proxy is an element of the main document that stands for the linked curve.
                // Joins are counted by its id.
                m_ProxyId = ILinkElementProxy::Create(link, m_LinkedCurveId)->GetElementId();
            });
        }
        ~ElementJoin() override
        {
            // Only one test saves the main document. For a file that doesn't exist, remove returns
            // false and doesn't throw, so no check is needed.
            for (const wchar_t* const name : {L"linked", L"main"})
                std::filesystem::remove(GetPath(name));
        }

        static std::wstring GetPath(const std::wstring& name)
        {
            // The process id keeps test processes that run side by side from overwriting each
            // other's files.
            return FromUtf8((std::filesystem::temp_directory_path() / ("join" + std::to_string(getpid()))).string()) + name;
        }
        template <class Action>
        void Change(Action action)
        {
            // The transaction is on the main document alone, even where an action starts from the
            // linked connector. A join is thus stored in the main document, and undoing there
            // takes it back.
            const auto transaction = IUserTransaction::Create(*m_pMain, L"Change", false);
            action();
            EXPECT_TRUE(transaction->Commit());
        }
        // Looked up by id at each call, as deleting, undoing and reopening would leave a kept
        // pointer dangling.
        IConnector* GetEnd() const { return SmallCurve::Get(*m_pMain, m_CurveId)->GetConnectorManager()->GetConnectorById(1); }
        IConnector* GetLinkedEnd() const { return SmallCurve::Get(*m_pLinked, m_LinkedCurveId)->GetConnectorManager()->GetConnectorById(0); }
        size_t CountJoins() const { return MepElementJoinManager::Get(*m_pMain)->GetMepElementJoinIds(m_ProxyId).size(); }
        // Asks the manager and both connectors, so that a join known to one side only is noticed.
        // The curve has to be in the main document, since GetEnd dereferences it.
        void ExpectJoined(bool areJoined) const
        {
            EXPECT_EQ(CountJoins(), areJoined ? 1u : 0u);
            EXPECT_EQ(GetEnd()->IsConnected(), areJoined);
            EXPECT_EQ(GetLinkedEnd()->IsConnected(), areJoined);
            EXPECT_EQ(GetEnd()->IsConnectedTo(GetLinkedEnd()), areJoined);
            EXPECT_EQ(GetEnd()->GetConnectedConnectorViaElementJoin(), areJoined ? GetLinkedEnd() : nullptr);
            EXPECT_EQ(GetLinkedEnd()->GetConnectedConnectorViaElementJoin(), areJoined ? GetEnd() : nullptr);
            // The own curve is joined at its end and nowhere else, hence EndOnly.
            EXPECT_EQ(SmallCurve::Get(*m_pMain, m_CurveId)->GetCurveSimplifyEnum(), areJoined ? MepCurveSimplifyEnum::EndOnly : MepCurveSimplifyEnum::NoEnd);
        }

        // Members are destroyed in reverse order, so the main document goes before the linked one
        // that it refers to.
        std::unique_ptr<ProjectDocument> m_pLinked, m_pMain;
        ElementId m_LinkedCurveId, m_CurveId, m_LinkId, m_ProxyId;
    };
} // namespace

TEST_F(ElementJoin, HoldsThroughUndoAndSavingUntilItIsCut)
{
    ExpectJoined(false);
    Change([&] { EXPECT_TRUE(GetEnd()->ConnectTo(GetLinkedEnd())); });
    ExpectJoined(true);
    UndoRedoUtils::Undo(*m_pMain);
    ExpectJoined(false);
    UndoRedoUtils::Redo(*m_pMain);
    ExpectJoined(true);

    ASSERT_TRUE(ProjectDocument::GetManager().SaveDocument(*m_pMain, GetPath(L"main")));
    // Without this reset the file would be opened while the old project still exists, because an
    // assignment builds the new object before it releases the old one.
    m_pMain.reset();
    m_pMain = std::make_unique<ProjectDocument>(ProjectDocument::GetManager().OpenDocument(GetPath(L"main"), false));
    // The link gets its document by hand after the opening, and outside a change. The join must
    // then be found again from what was saved.
    ObjectCast<ILinkDocumentElement>((*m_pMain)->GetElement(m_LinkId))->SetLinkedDocument(*m_pLinked);
    ExpectJoined(true);

    // Cut from the linked side, though it was made from the own one: the direction must not
    // matter.
    Change([&] { EXPECT_TRUE(GetLinkedEnd()->DisconnectFrom(GetEnd())); });
    ExpectJoined(false);
}

TEST_F(ElementJoin, GoesWithEitherSide)
{
    Change([&] { EXPECT_TRUE(GetLinkedEnd()->ConnectTo(GetEnd())); });
    ExpectJoined(true);
    Change([&] { (*m_pMain)->DeleteElement(m_CurveId); });
    // ExpectJoined can't be used here, as the own curve that it looks up is gone. The linked curve
    // must be free again, although its own document wasn't edited.
    EXPECT_EQ(CountJoins(), 0u);
    EXPECT_FALSE(GetLinkedEnd()->IsConnected());
    UndoRedoUtils::Undo(*m_pMain);
    ExpectJoined(true);

    // Without the proxy the join has nothing to hold on to, although both curves are still there.
    Change([&] { (*m_pMain)->DeleteElement(m_ProxyId); });
    ExpectJoined(false);
}

TEST_F(ElementJoin, TheLinkedElementKeepsAProxyAsLongAsThereIsOne)
{
    const auto getProxy = [&] { return LinkElementToProxyMap::Get()->GetProxy((*m_pMain)->GetRuntimeId(), {DatasetId, m_LinkedCurveId}); };
    ElementId secondId;
    // A second proxy for the same linked curve, made through the same link. It must not displace
    // the first, but has to take over once the first is deleted, and step back when that is
    // undone.
    Change([&] { secondId = ILinkElementProxy::Create(ObjectCast<ILinkDocumentElement>((*m_pMain)->GetElement(m_LinkId)), m_LinkedCurveId)->GetElementId(); });
    EXPECT_EQ(getProxy(), m_ProxyId);
    Change([&] { (*m_pMain)->DeleteElement(m_ProxyId); });
    EXPECT_EQ(getProxy(), secondId);
    UndoRedoUtils::Undo(*m_pMain);
    EXPECT_EQ(getProxy(), m_ProxyId);
    // Takes both proxies along with the link, so the lookup finds none, and without a proxy a new
    // connection is refused.
    Change([&] { (*m_pMain)->DeleteElement(m_LinkId); });
    EXPECT_FALSE(getProxy().IsValid());
    EXPECT_FALSE(GetEnd()->ConnectTo(GetLinkedEnd()));
}

TEST_F(ElementJoin, NeedsTwoElementsAndAProxy)
{
    const ElementId otherId = AddCurve(*m_pMain, 5000, 6000)->GetElementId();
    // Counted after the other curve and its level were added, so that the last check sees just
    // what the refused calls might leave behind.
    const size_t count = (*m_pMain)->GetAllElements().size();
    // Each of these four calls spoils one thing: there is no document, no element, an id that
    // belongs to nothing, and an element that isn't a proxy.
    EXPECT_FALSE(MepElementJoin::Create({nullptr, m_CurveId, 1, m_ProxyId, 0}));
    EXPECT_FALSE(MepElementJoin::Create({*m_pMain, {}, 1, m_ProxyId, 0}));
    EXPECT_FALSE(MepElementJoin::Create({*m_pMain, m_CurveId, 1, ElementId(99999), 0}));
    EXPECT_FALSE(MepElementJoin::Create({*m_pMain, m_CurveId, 1, otherId, 0}));
    // The project has its manager already, the one that CountJoins asks, and must not get a
    // second.
    EXPECT_FALSE(MepElementJoinManager::Create({*m_pMain}));
    EXPECT_EQ((*m_pMain)->GetAllElements().size(), count);
}
