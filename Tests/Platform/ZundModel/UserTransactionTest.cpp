/*
 * Checks what a document's transactions, undo and redo leave behind, and which events they send in
 * which order. Most tests make boxes outside of a transaction as the starting state, change them
 * through Change and then step back and forth while comparing fields, addresses and the element
 * list. An event log turns the events into one short string, so a single comparison covers kind,
 * count and order. Changes made outside of a transaction can't be undone, but the next transaction
 * reports them; some tests therefore run an empty one first to clear the ground.
 */
#include <gtest/gtest.h>

#include "Platform/ZundModel/SampleObjects.h"
#include "RukView/ILevel.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundModel/LinkedDocuments.h"
#include "ZundModel/TransactionSteps.h"

using namespace zund;
using namespace sample;

namespace
{
    // The lists are compared element by element, so the order of the ids counts too.
    struct ChangedIds
    {
        std::vector<ElementId> Created, Deleted, Changed;
        bool operator==(const ChangedIds&) const = default;
    };
    // Argument order matters, as the three lists have the same type: created, deleted, changed.
    ChangedIds Collect(const IElementsChangeObserver& observer)
    {
        ChangedIds ids;
        observer.CollectChangedElementIds(&ids.Created, &ids.Deleted, &ids.Changed);
        return ids;
    }

    // All events of a document, in order: "T" transaction, "U" undo and redo, "E" elements, each with its kind.
    class EventLog
    {
    public:
        // Registers the addresses of its own members, whose functions also hold this object, so a
        // log must stay where it was built.
        explicit EventLog(IDocument& document)
        {
            document.GetTransactionEvent()->Add(&m_Transactions);
            document.GetUndoRedoEvent()->Add(&m_Undos);
            // The expected strings below show their meaning: 1 for elements that appear, 2 before
            // a deletion, 3 after it and 5 for changed ones.
            for (const int kind : {1, 2, 3, 5})
                document.AddElementsChangeEventHandler(kind, &m_Elements);
        }
        void Add(const std::string& text) { m_Text += (m_Text.empty() ? "" : " ") + text; }
        // Empties the log, so each comparison covers only what came after the previous one.
        std::string Take() { return std::exchange(m_Text, {}); }

    private:
        std::string m_Text;
        TransactionHandler m_Transactions{[this](ITransactionEventArgs& args) { Add("T" + std::to_string(args.GetEventKind())); }};
        UndoRedoHandler m_Undos{[this](IUndoRedoEventArgs& args) { Add("U" + std::to_string(args.GetEventKind())); }};
        // Writes kind and number of elements, so "E3x2" is one event about two deleted elements.
        ElementsChangeHandler m_Elements{[this](IElementsChangeEventArgs& args) {
            Add("E" + std::to_string(ObjectCast<IElementsChangeEvent>(args.GetEvent())->GetChangeKind()) + "x" +
                std::to_string(args.GetChangedElements().size()));
        }};
    };
} // namespace

TEST(Undo, BringsBackTheWholeStateAndKeepsAddresses)
{
    IDocument document;
    IElement* const element = Box::Create(document);
    Box* const box = Box::Get(element);
    Change(document, [&] {
        box->SetWidth(2);
        // Undo has to return to 1, the value before the announcement, and redo to 3, the value at
        // the end of the transaction, not the 2 that was announced.
        box->SetWidthUnannounced(3); // fields are handed out for writing after the announcement
        element->GetBasicInformation()->SetName(L"Wide");
    });
    // The second round starts from a state that redo has produced, and it has to work like the
    // first, on the same objects.
    for (int i = 0; i < 2; ++i)
    {
        EXPECT_TRUE(UndoRedoUtils::Undo(&document));
        EXPECT_EQ(Box::Get(element), box);
        EXPECT_EQ(box->GetOwnerElement(), element);
        EXPECT_EQ(box->GetWidth(), 1);
        EXPECT_EQ(element->GetBasicInformation()->GetName(), L"");
        EXPECT_TRUE(UndoRedoUtils::Redo(&document));
        EXPECT_EQ(box->GetWidth(), 3);
        EXPECT_EQ(element->GetBasicInformation()->GetName(), L"Wide");
    }
    EXPECT_FALSE(UndoRedoUtils::Redo(&document));
}

TEST(Undo, TakesCreatedElementsOutAndPutsDeletedOnesBack)
{
    IDocument document;
    IElement* const old = Box::Create(document);
    IElement* fresh = nullptr;
    EventLog log(document);
    Change(document, [&] {
        fresh = Box::Create(document);
        Box::Get(old)->SetWidth(5);
        document.DeleteElement(old->GetElementId());
    });
    // The deletion is reported at once, before and after it happens. The new box is reported only
    // while committing, between T0 and T1. The width set on the old box brings no event of its
    // own, as the box is gone by then.
    EXPECT_EQ(log.Take(), "E2x1 E3x1 T0 E1x1 T1 T2");
    UndoRedoUtils::Undo(&document);
    // Backwards, the fresh box goes and the old one returns, framed by U0 and U1. A redo is framed
    // by U2 and U3.
    EXPECT_EQ(log.Take(), "U0 E3x1 E1x1 U1");
    EXPECT_EQ(document.GetAllElements(), std::vector{old});
    // Back at 1 and not at 5: the deleted box returns as it was before the transaction, not as it
    // was when it was deleted.
    EXPECT_EQ(Box::Get(old)->GetWidth(), 1);
    UndoRedoUtils::Redo(&document);
    EXPECT_EQ(log.Take(), "U2 E3x1 E1x1 U3");
    EXPECT_EQ(document.GetAllElements(), std::vector{fresh});
    UndoRedoUtils::Undo(&document);
    EXPECT_EQ(document.GetAllElements(), std::vector{old});

    // Redo would need the state that was undone, so a real change drops it.
    Change(document, [&] { Box::Get(old)->SetWidth(7); }); // another way than the undone one
    EXPECT_FALSE(UndoRedoUtils::Redo(&document));
}

TEST(Undo, AnnouncesOnlyLinkProxiesBeforeTheyGo)
{
    // Declared before the document that links to it, so it is destroyed after it.
    IDocument linked(IDocument::EnKind::LinkedProject);
    const ElementId linkedId = Box::Create(linked)->GetElementId();
    IDocument document;
    const ILinkDocumentElement* const link = ILinkDocumentElement::Create(&document, ILinkDocumentType::Create(&document, L"Site"), &linked);
    Change(document, [&] {
        ILinkElementProxy::Create(link, linkedId);
        Box::Create(document);
    });
    EventLog log(document);
    UndoRedoUtils::Undo(&document);
    // Two elements go, but only the proxy is announced beforehand, hence E2x1 next to E3x2. The
    // redo brings both back in one event.
    EXPECT_EQ(log.Take(), "U0 E2x1 E3x2 U1");
    UndoRedoUtils::Redo(&document);
    EXPECT_EQ(log.Take(), "U2 E1x2 U3");
}

TEST(Undo, CoversTheDocumentsOwnSettings)
{
    IDocument document;
    const UniIdentity category(GuidUtils::FromName("Crates"));
    IElement* const style = Box::Create(document);
    // This changes a table of the document and no element, so undo must cover state outside of the
    // element list as well. The style itself was made before the transaction and stays.
    Change(document, [&] { document.GetGraphicsStyleManager()->SetGraphicsStyleIdByCategoryUid(category, style->GetElementId()); });
    EXPECT_EQ(document.GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(category), style->GetElementId());
    UndoRedoUtils::Undo(&document);
    EXPECT_FALSE(document.GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(category).IsValid());
    EXPECT_EQ(document.GetAllElements(), std::vector{style});
}

TEST(Undo, LeavesChangesOutsideOfTransactionsAlone)
{
    IDocument document;
    IElement* const element = Box::Create(document);
    EventLog log(document);
    Box::Get(element)->SetWidth(2);
    const ElementId later = Box::Create(document)->GetElementId();
    EXPECT_TRUE(UndoRedoUtils::GetUndoEntityBriefs(&document).empty());
    EXPECT_EQ(log.Take(), "");
    Change(document, [&] { Box::Get(element)->SetWidth(3); });
    // Both boxes appear as new, the changed one as well, since no transaction had yet reported it.
    EXPECT_EQ(log.Take(), "T0 E1x2 T1 T2"); // they count as made in it
    UndoRedoUtils::Undo(&document);
    // Undo returns to the 2 set outside, not to the initial 1.
    EXPECT_EQ(Box::Get(element)->GetWidth(), 2);
    EXPECT_NE(document.GetElement(later), nullptr);

    UndoRedoUtils::Redo(&document);
    document.DeleteElement(element->GetElementId());
    // The entry is used up and reports success, but it must not bring back an element that was
    // deleted outside of a transaction.
    EXPECT_TRUE(UndoRedoUtils::Undo(&document)); // of an element that is gone
    EXPECT_EQ(document.GetElement(element->GetElementId()), nullptr);
}

TEST(Undo, KnowsNothingOfRefusedTransactionsThatChangedNothing)
{
    IDocument document;
    IElement* const element = Box::Create(document);
    Change(document, [&] { Box::Get(element)->SetWidth(2); });
    Change(document, [&] { Box::Get(element)->SetWidth(3); });
    UndoRedoUtils::Undo(&document);
    // The widths ran 1, 2, 3 and back to 2. This transaction ends where it began, up to rounding,
    // with a box that it made and deleted itself. It must add no entry and leave the way forward
    // to 3 open.
    Change(document, [&] {
        Box::Get(element)->SetWidth(0.1 + 0.2 + 1.7); // 2, but for the last digit
        document.DeleteElement(Box::Create(document)->GetElementId());
        UserTransactionUtils::PostTransactionError(&document, ITransactionError::CreateGeneralError(3, L"Refused"));
    });
    EXPECT_EQ(UndoRedoUtils::GetUndoEntityBriefs(&document).size(), 1u);
    EXPECT_TRUE(UndoRedoUtils::Redo(&document));
    EXPECT_EQ(Box::Get(element)->GetWidth(), 3);
}

TEST(Redo, OutlivesWhatChangesNothing)
{
    IDocument document;
    IElement* const element = Box::Create(document);
    for (const double width : {2, 3, 4})
        Change(document, [&] { Box::Get(element)->SetWidth(width); });
    // From 4 back to 2, which leaves two steps to redo.
    UndoRedoUtils::Undo(&document);
    UndoRedoUtils::Undo(&document);
    // Both transactions end at 2, where they started: the first goes by way of 5, the second sets
    // the same value. What counts is the state at the end, so the redo to 3 remains.
    for (const double width : {5, 2})
        Change(document, [&] {
            Box::Get(element)->SetWidth(width);
            Box::Get(element)->SetWidth(2);
        });
    EXPECT_TRUE(UndoRedoUtils::Redo(&document));
    EXPECT_EQ(Box::Get(element)->GetWidth(), 3);
    EXPECT_EQ(UndoRedoUtils::GetUndoEntityBriefs(&document).size(), 2u);

    // These are two transactions, 3 to 5 and 5 to 3. Each differs from its own start, so both are
    // recorded, 2 + 2 = 4 entries, and the redo is dropped.
    for (const double width : {5, 3}) // each changes something, both together nothing
        Change(document, [&] { Box::Get(element)->SetWidth(width); });
    EXPECT_FALSE(UndoRedoUtils::Redo(&document));
    EXPECT_EQ(UndoRedoUtils::GetUndoEntityBriefs(&document).size(), 4u);
}

TEST(Undo, DropsOldEntriesWithAllThatTheyKeep)
{
    IDocument document;
    // A weak reference doesn't keep the box alive, so it shows when the undo entry lets go of it.
    WeakReference<IElement> deleted = Box::Create(document);
    Change(document, [&] { document.DeleteElement(deleted.Get()->GetElementId()); });
    IElement* const element = Box::Create(document);
    for (int i = 1; i <= 50; ++i)
        Change(
            document, [&] { Box::Get(element)->SetWidth(i + 1); }, std::to_wstring(i));
    std::vector<UndoRedoEntityBrief> briefs = UndoRedoUtils::GetUndoEntityBriefs(&document);
    // One deletion and fifty widths. The newest comes first, so briefs[50] is the deletion.
    ASSERT_EQ(briefs.size(), 51u);
    EXPECT_EQ(briefs.front().Name, L"50");
    EXPECT_NE(deleted.Get(), nullptr);
    std::wstring message;
    EXPECT_TRUE(UndoRedoUtils::ClearUndos(&document, briefs[50].Id, &message));
    // The entry is already gone, so a second attempt with the same id fails.
    EXPECT_FALSE(UndoRedoUtils::ClearUndos(&document, briefs[50].Id, &message));
    EXPECT_EQ(UndoRedoUtils::GetUndoEntityBriefs(&document).size(), 50u);
    // Only the dropped entry still held the deleted box, which is destroyed along with it.
    EXPECT_EQ(deleted.Get(), nullptr);
    // Ends when nothing is left to undo: from 51 down to 1, the width before the first of the
    // fifty changes.
    while (UndoRedoUtils::Undo(&document))
        ;
    EXPECT_EQ(Box::Get(element)->GetWidth(), 1);
}

TEST(Undo, FindsTheElementOfNestedObjectsThatDoNotKnowIt)
{
    IDocument document;
    IElement* const element = Box::Create(document);
    Box* const box = Box::Get(element);
    Change(document, [&] { box->GetLidsForWrite().push_back(std::make_unique<Lid>()); });
    // Looks the lid up at each call, since undo and redo may replace the object. A stored pointer
    // could dangle.
    const auto height = [&] { return box->GetLids().front()->GetHeight(); };
    // The lid has no way to its element, so the change has to be traced to the box that holds it,
    // or the undo below would miss it.
    Change(document, [&] { box->GetLids().front()->SetHeight(2); });
    UndoRedoUtils::Undo(&document);
    EXPECT_EQ(height(), 1);
    UndoRedoUtils::Undo(&document);
    EXPECT_TRUE(box->GetLids().empty());
    UndoRedoUtils::Redo(&document); // may bring another object for the same lid
    Change(document, [&] { box->GetLids().front()->SetHeight(3); });
    EXPECT_EQ(height(), 3);
    UndoRedoUtils::Undo(&document);
    EXPECT_EQ(height(), 1);
}

TEST(Transaction, EndsInOneOrderWhateverItsProcessorsDo)
{
    IDocument document;
    IElement* const element = Box::Create(document);
    Change(document, [] {});
    EventLog log(document);
    // Declared ahead of the processor, which captures it by reference and deletes itself by this
    // id. It gets its value before the processor is handed over.
    int64_t id = 0;
    auto first = std::make_unique<Processor>([&](IDocument& changed) {
        log.Add("first");
        Box::Create(changed);
        EXPECT_TRUE(UserTransactionUtils::DeleteEndOfProcessor(&changed, id)); // itself
        // Added while the processors are running, it still gets its turn in this transaction,
        // after those already waiting.
        UserTransactionUtils::AddEndOfProcessorAfterRegenerateAll(&changed, std::make_unique<Processor>([&](IDocument&) { log.Add("third"); }), true);
        UserTransactionUtils::PostTransactionError(&changed, ITransactionError::CreateGeneralError(3, L"Too wide"));
        // An error posted during the transaction can be read only after it has ended.
        EXPECT_TRUE(UserTransactionUtils::GetTransactionErrors(&changed).empty());
        // A second transaction can't be opened inside a running one.
        EXPECT_EQ(IUserTransaction::Create(&changed, L"", false), nullptr);
    });
    id = first->GetId();
    UserTransactionUtils::AddEndOfProcessorAfterRegenerateAll(&document, std::move(first), true);
    UserTransactionUtils::AddEndOfProcessorAfterRegenerateAll(&document, std::make_unique<Processor>([&](IDocument& changed) {
        log.Add("second");
        changed.DeleteElement(element->GetElementId());
    }),
                                                              true);
    // Makes a box at the last moment, before the commit. It still has to be reported and undone
    // with the rest.
    TransactionHandler last([&](ITransactionEventArgs& args) {
        if (args.GetEventKind() == ITransactionEventArgs::BeforeCommit)
            Box::Create(document);
    });
    document.GetTransactionEvent()->Add(&last);

    Change(document, [&] { Box::Get(element)->SetWidth(2); });
    // E1x2 counts the box of the first processor and the one made before the commit. The posted
    // error doesn't stop the commit.
    EXPECT_EQ(log.Take(), "first second E2x1 E3x1 third T0 E1x2 T1 T2");
    EXPECT_EQ(UserTransactionUtils::GetTransactionErrors(&document).size(), 1u);
    // The first processor removed itself and added the third, which leaves the second and the
    // third.
    EXPECT_EQ(UserTransactionUtils::GetEndOfProcessors(&document).size(), 2u);
    EXPECT_EQ(UserTransactionUtils::GetDeletedProcessorIds(), std::vector{id});

    UndoRedoUtils::Undo(&document);
    EXPECT_EQ(document.GetAllElements(), std::vector{element});
    EXPECT_EQ(Box::Get(element)->GetWidth(), 1);
}

TEST(Transaction, MovesLevelsInStepsOfTheirOwn)
{
    IDocument document;
    IElement* const element = Box::Create(document);
    IElement* const deleted = Box::Create(document);
    ruk::ILevel* const level = ruk::ILevel::Create(&document, L"", 0);
    ruk::ILevel* const next = ruk::ILevel::Create(&document, L"", 3000);
    // Takes up what was created above, so the transaction below starts from a settled document.
    Change(document, [] {});
    std::vector<std::pair<double, double>> steps; // the box and the level at the end of each
    // Runs at the end of each step and not just once per transaction, which makes the steps
    // visible.
    UserTransactionUtils::AddEndOfProcessorAfterRegenerateAll(
        &document, std::make_unique<Processor>([&](IDocument&) { steps.emplace_back(Box::Get(element)->GetWidth(), level->GetElevation()); }), true);
    // The former element shows the state at the end of the previous step, not at the start of the
    // transaction.
    const auto getFormerWidth = [&] {
        return Box::Get(const_cast<IElement*>(UserTransactionUtils::GetFormerElement(&document, element->GetElementId())))->GetWidth();
    };
    IElement *passing = nullptr, *created = nullptr;
    const auto edit = [&] {
        level->SetElevation(100);
        passing = Box::Create(document);
        created = Box::Create(document);
        // Ends the step that moved the level to 100, so the box changes below belong to the next
        // one.
        TransactionSteps::BeforeEdit(&document);
        Box::Get(element)->SetWidth(2);
        Box::Get(deleted)->SetWidth(2);
        EXPECT_EQ(getFormerWidth(), 1);
        level->SetElevation(200);
        next->SetElevation(3200); // the same step
        // One box was made in an earlier step of this transaction, the other existed before it and
        // was changed in between. Undo must leave out the first and restore the second with its
        // original width.
        document.DeleteElements({passing->GetElementId(), deleted->GetElementId()});
        Box::Get(element)->SetWidth(3);
        EXPECT_EQ(getFormerWidth(), 2);
    };
    EXPECT_TRUE(Change(document, edit));
    // BeforeEdit closes the first step at 1 and 100. The move to 200 closes the second, with the
    // box at 2 and the level still at 100. The third holds both level moves, and the last ends
    // with the transaction at 3 and 200.
    EXPECT_EQ(steps, (std::vector<std::pair<double, double>>{{1, 100}, {2, 100}, {2, 200}, {3, 200}}));
    for (int i = 0; i < 2; ++i)
    {
        EXPECT_EQ(document.GetElement(created->GetElementId()), created);
        EXPECT_EQ(document.GetElement(deleted->GetElementId()), nullptr);
        EXPECT_EQ(Box::Get(element)->GetWidth(), 3);
        // One undo takes back all four steps, down to level 0 and width 1.
        EXPECT_TRUE(UndoRedoUtils::Undo(&document));
        EXPECT_EQ(document.GetElement(created->GetElementId()), nullptr);
        EXPECT_EQ(document.GetElement(deleted->GetElementId()), deleted);
        EXPECT_EQ(Box::Get(deleted)->GetWidth(), 1);
        EXPECT_EQ(Box::Get(element)->GetWidth(), 1);
        EXPECT_EQ(level->GetElevation(), 0);
        EXPECT_TRUE(UndoRedoUtils::Redo(&document));
    }
    // Returns to the starting state, so the same edit can run again in a transaction that is
    // dropped.
    UndoRedoUtils::Undo(&document);
    {
        // Leaving the block without a commit has to roll back the finished steps too, not just the
        // open one. The two boxes and two levels remain.
        const OwnerPtr<IUserTransaction> dropped = IUserTransaction::Create(&document, L"", false);
        edit();
    }
    EXPECT_EQ(Box::Get(element)->GetWidth(), 1);
    EXPECT_EQ(document.GetElement(deleted->GetElementId()), deleted);
    EXPECT_EQ(document.GetAllElements().size(), 4u);
}

TEST(Transaction, WithoutCommitLeavesNothingBehind)
{
    IDocument document;
    IElement* const element = Box::Create(document);
    IElement* const deleted = Box::Create(document);
    Change(document, [] {});
    // Made outside of a transaction, so the rollback below must stop at 2 and not go on to 1.
    Box::Get(element)->SetWidth(2); // before it
    EventLog log(document);
    const OwnerPtr<IElementsChangeObserver> observer = IElementsChangeObserver::Create();
    observer->StartObserve(&document);
    UndoRedoHandler beforeUndo([&](IUndoRedoEventArgs& args) {
        if (args.GetEventKind() == IUndoRedoEventArgs::BeforeUndo)
        {
            // The observer hears nothing while the transaction is open; it learns of the elements
            // only from the rollback.
            EXPECT_EQ(Collect(*observer), ChangedIds());
        }
    });
    document.GetUndoRedoEvent()->Add(&beforeUndo);
    ElementId created;
    {
        const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(&document, L"Dropped", false);
        Box::Get(element)->SetWidth(3);
        created = Box::Create(document)->GetElementId();
        document.DeleteElement(deleted->GetElementId());
        // Undo is refused while a transaction is open.
        EXPECT_FALSE(UndoRedoUtils::Undo(&document));
        // Throws away the events of the deletion, so that only the rollback is compared.
        log.Take();
    }
    // The rollback looks like an undo: the new box goes, the deleted one returns, the changed one
    // is reported, and T2 closes the transaction without T0 or T1.
    EXPECT_EQ(log.Take(), "U0 E3x1 E1x1 E5x1 U1 T2");
    // Seen from outside, the restored box counts as created and the dropped one as deleted.
    EXPECT_EQ(Collect(*observer), (ChangedIds{{deleted->GetElementId()}, {created}, {element->GetElementId()}}));
    EXPECT_EQ(document.GetAllElements(), (std::vector{element, deleted}));
    EXPECT_EQ(Box::Get(element)->GetWidth(), 2);
    EXPECT_TRUE(UndoRedoUtils::GetUndoEntityBriefs(&document).empty());
    Change(document, [] {});
    // The rollback keeps the outside change to 2 pending, and the next transaction reports it,
    // even though it does nothing itself.
    EXPECT_EQ(log.Take(), "T0 E5x1 T1 T2"); // what was changed before it
}

TEST(Transaction, ForgetsElementsThatItMadeAndDeleted)
{
    IDocument document;
    EventLog log(document);
    const OwnerPtr<IElementsChangeObserver> observer = IElementsChangeObserver::Create();
    observer->StartObserve(&document);
    WeakReference<IElement> passing;
    ElementId id;
    Change(document, [&] {
        passing = Box::Create(document);
        id = passing.Get()->GetElementId();
        document.DeleteElement(id);
        // The deletion takes the box out of the document, but the object is destroyed only when
        // the transaction ends.
        EXPECT_NE(passing.Get(), nullptr); // pointers last as long as the transaction
    });
    EXPECT_EQ(passing.Get(), nullptr);
    // There is no E1, because the box no longer exists when new elements are reported. The
    // observer still gets its deletion.
    EXPECT_EQ(log.Take(), "E2x1 E3x1 T0 T1 T2");
    EXPECT_EQ(Collect(*observer), (ChangedIds{{}, {id}, {}}));
    EXPECT_FALSE(UndoRedoUtils::Undo(&document));
}

TEST(Transaction, KeepsTransientElementsOutOfUndo)
{
    IDocument document;
    IElement* preview = nullptr;
    // Neither creating nor changing a transient element leaves an undo entry, so the undo below
    // finds nothing and the element stays.
    Change(document, [&] { preview = Box::Create(document, {}, {}, {}, TransientElement); });
    Change(document, [&] { Box::Get(preview)->SetWidth(2); });
    EXPECT_FALSE(UndoRedoUtils::Undo(&document));
    EXPECT_EQ(document.GetElement(preview->GetElementId()), preview);
}

TEST(Transaction, OutlivesItsDocumentWithoutHarm)
{
    auto document = std::make_unique<IDocument>();
    const OwnerPtr<IElementsChangeObserver> observer = IElementsChangeObserver::Create();
    observer->StartObserve(document.get());
    const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(document.get(), L"", false);
    Box::Create(*document);
    // The transaction is still open and the observer still attached. Both outlive the document, so
    // the commit has to fail cleanly and their destructors must not touch it.
    document.reset();
    EXPECT_FALSE(transaction->Commit());
    // Without a document there is no transaction, the case in which Change returns false.
    EXPECT_EQ(IUserTransaction::Create(nullptr, L"", false), nullptr);
}
