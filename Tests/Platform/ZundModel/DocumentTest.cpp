/*
 * Tests the document as the keeper of its elements: how they are found, how a deletion spreads and
 * is announced, and how relations follow changes, undo and redo. The boxes from the sample objects
 * stand for elements with a parent that takes them along when it is deleted, and a weak parent
 * whose deletion they are only told of. Handlers and callbacks check the state of the document
 * while a deletion is running, and not just afterwards. The last test does the same for the events
 * of a document manager of its own.
 */
#include <algorithm>

#include <gtest/gtest.h>

#include "Platform/ZundModel/SampleObjects.h"
#include "ZundModel/Categories.h"

using namespace zund;
using namespace sample;

namespace
{
    constexpr UniIdentity Crates(GuidUtils::FromName("Crates"));
    constexpr UniIdentity Barrels(GuidUtils::FromName("Barrels"));

    // Keeps the order of the elements, so results that come in no fixed order have to be sorted
    // before they are compared.
    std::vector<ElementId> GetIds(const std::vector<IElement*>& elements)
    {
        std::vector<ElementId> ids;
        for (const IElement* const element : elements)
            ids.push_back(element->GetElementId());
        return ids;
    }

} // namespace

namespace sample
{
    // Makes its element refuse deletion, also when the parent of the element is deleted.
    class UndeletableComponent final : public NdbObjectSchematic, public IElementDeletionComponent
    {
        ZUND_PERSISTED(sample::UndeletableComponent, zund::NdbObjectSchematic, "4F0F4B0E-4E43-4B6B-9E26-0E0C4A6B1A03", zund::IElementDeletionComponent)
    public:
        bool SetOwnerElement(IElement* element) override { return m_pElement = element, true; }
        const IElement* GetOwnerElement() const override { return m_pElement; }
        IElement* GetOwnerElement() override { return m_pElement; }
        bool CanBeDeleted() const override { return false; }
        bool LastHostQuery() const override { return true; }

    private:
        // Not owned; the element owns this component.
        IElement* m_pElement = nullptr;
    };
} // namespace sample
ZUND_REGISTER_CLASS(sample::UndeletableComponent)

TEST(Document, FindsElementsByIdCategoryTypeAndUniqueIdentity)
{
    IDocument document;
    IElement* const crate = Box::Create(document, {}, {}, Crates);
    IElement* const preview = Box::Create(document, {}, {}, Crates, TransientElement);
    IGenericType* const type = IGenericType::Create(&document, L"Small");
    crate->GetBasicInformation()->SetTypeId(type->GetElementId());

    EXPECT_EQ(document.GetElement(crate->GetElementId()), crate);
    EXPECT_EQ(document.GetElement(ElementId()), nullptr);
    EXPECT_EQ(document.GetElementsByCategory(Crates), (std::vector{crate, preview}));
    // Transient elements come last: preview was made before type but stands behind it.
    EXPECT_EQ(document.GetAllElements(), (std::vector<IElement*>{crate, type, preview}));
    EXPECT_EQ(document.GetElementsOfType(type->GetElementId()), std::vector{crate});
    EXPECT_TRUE(DocUtil::IsTransientElementId(preview->GetElementId()));

    // The lookup by category has to follow the change at once, without a transaction.
    crate->GetBasicInformation()->SetCategoryUid(Barrels);
    EXPECT_EQ(document.GetElementsByCategory(Barrels), std::vector{crate});
    EXPECT_EQ(document.GetElementsByCategory(Crates), std::vector{preview});

    EXPECT_TRUE(ElementUtils::MakeElementUnique(crate, Crates));
    // An identity belongs to one element at a time. Deleting crate frees it, and type can then
    // take it.
    EXPECT_FALSE(ElementUtils::MakeElementUnique(type, Crates));
    EXPECT_EQ(document.GetUniqueElement(Crates), crate);
    document.DeleteElement(crate->GetElementId());
    EXPECT_EQ(document.GetUniqueElement(Crates), nullptr);
    EXPECT_TRUE(ElementUtils::MakeElementUnique(type, Crates));
}

TEST(Document, ADeletionTellsWatchersThenDependentsThenRemoves)
{
    IDocument document;
    // Deleting base takes child and, through it, grandchild. The neighbour is only weakly tied to
    // grandchild and stays, and stubborn is a child of base but can't be deleted.
    IElement* const base = Box::Create(document);
    IElement* const child = Box::Create(document, base->GetElementId());
    IElement* const grandchild = Box::Create(document, child->GetElementId(), base->GetElementId());
    IElement* const neighbour = Box::Create(document, {}, grandchild->GetElementId());
    IElement* const stubborn = Box::Create(document, base->GetElementId());
    stubborn->SetElementDeletionComponent(std::make_unique<UndeletableComponent>());
    // Already in ascending order, as ids grow with each element made; the checks below compare
    // sorted ids with it.
    const std::vector<ElementId> goneIds = GetIds({base, child, grandchild});

    std::vector<std::string> steps;
    ElementsChangeHandler aboutToGo([&](IElementsChangeEventArgs& args) {
        steps.push_back("about to go");
        std::vector<ElementId> ids = GetIds(args.GetChangedElements());
        std::sort(ids.begin(), ids.end());
        EXPECT_EQ(ids, goneIds);
        EXPECT_EQ(document.GetElement(base->GetElementId()), base);
        // Asks again for what is being deleted. This must neither start a second round nor send
        // the events twice, as the list of steps shows.
        document.DeleteElements(ids); // on their way already
    });
    // The elements can no longer be found by id, but the objects still exist while the handlers
    // run.
    ElementsChangeHandler gone([&](IElementsChangeEventArgs& args) {
        steps.push_back("gone");
        for (const IElement* const element : args.GetChangedElements())
            EXPECT_EQ(document.GetElement(element->GetElementId()), nullptr);
    });
    document.AddElementsChangeEventHandler(IElementsChangeEvent::BeforeDeletion, &aboutToGo);
    document.AddElementsChangeEventHandler(IElementsChangeEvent::Deleted, &gone);
    const OwnerPtr<IElementsChangeObserver> observer = IElementsChangeObserver::Create();
    observer->StartObserve(&document);
    // Called between the two events: the elements are still in the document, while the observer
    // already counts them as deleted.
    Box::Get(neighbour)->OnWeakParentDeletion = [&](const std::set<ElementId>& ids) {
        steps.push_back("neighbour");
        EXPECT_EQ(std::vector(ids.begin(), ids.end()), goneIds);
        EXPECT_NE(document.GetElement(grandchild->GetElementId()), nullptr);
        std::vector<ElementId> deletedIds;
        observer->CollectChangedElementIds(nullptr, &deletedIds, nullptr);
        EXPECT_EQ(deletedIds, goneIds);
    };

    // The repeated id and the unknown 999 are passed over and don't make the deletion fail.
    EXPECT_TRUE(document.DeleteElements({base->GetElementId(), base->GetElementId(), ElementId(999)}));
    EXPECT_EQ(steps, (std::vector<std::string>{"about to go", "neighbour", "gone"}));
    EXPECT_EQ(document.GetAllElements(), (std::vector{neighbour, stubborn}));
    EXPECT_FALSE(document.DeleteElement(stubborn->GetElementId()));
    // Deleting nothing counts as a success.
    EXPECT_TRUE(document.DeleteElements({}));
}

TEST(Document, RelationsFollowChangesAndHoldOnlyElementsThatExist)
{
    IDocument document;
    const ElementId first = Box::Create(document)->GetElementId();
    const ElementId second = Box::Create(document)->GetElementId();
    const IElementRelationships& relationships = *IElementRelationships::GetElementRelationshipsFW(&document);
    IElement* child = nullptr;
    // Made inside a change, so that the creation can be undone below.
    Change(document, [&] { child = Box::Create(document, {}, first); });
    const std::set childIds{child->GetElementId()};
    EXPECT_EQ(relationships.GetRelatedElementIds(first), childIds);

    Change(document, [&] { Box::Get(child)->SetWeakParentId(second); });
    EXPECT_TRUE(relationships.GetRelatedElementIds(first).empty());
    EXPECT_EQ(relationships.GetRelatedElementIds(second), childIds);
    // The first undo brings the old weak parent back, and the second removes the child itself. The
    // redo then restores the child together with its relation, which is compared by id.
    UndoRedoUtils::Undo(&document);
    EXPECT_EQ(relationships.GetRelatedElementIds(first), childIds);
    UndoRedoUtils::Undo(&document);
    EXPECT_TRUE(relationships.GetRelatedElementIds(first).empty());
    UndoRedoUtils::Redo(&document);
    EXPECT_EQ(relationships.GetRelatedElementIds(first), childIds);
    EXPECT_EQ(IElementRelationships::GetElementRelationshipsFW(nullptr), nullptr);
}

TEST(Document, AComponentMayBeReplacedWhileItWorks)
{
    IDocument document;
    IElement* const element = Box::Create(document);
    // Sets the component and at once takes a weak reference to it, which becomes null when the
    // component is destroyed.
    const WeakReference<IElementDeletionComponent> first([&] {
        element->SetElementDeletionComponent(std::make_unique<UndeletableComponent>());
        return element->GetElementDeletionComponent();
    }());
    Change(document, [&] {
        element->SetElementDeletionComponent(nullptr);
        // The replaced component lives on within the change, so that one of its own methods could
        // replace it and still return.
        EXPECT_NE(first.Get(), nullptr);
    });
    EXPECT_EQ(element->GetElementDeletionComponent(), nullptr);
}

TEST(DocumentManager, TellsOfNewAndClosingDocuments)
{
    // A manager of its own, so that documents of other tests don't appear in the lists.
    IDocumentManager manager;
    std::vector<int> kinds;
    DocumentHandler handler([&](IDocumentEventArgs& args) {
        kinds.push_back(args.GetEventKind());
        EXPECT_EQ(manager.GetDocuments().front(), args.GetDocument());
        EXPECT_NE(args.GetDocument()->GetTransactionEvent(), nullptr);
        // Adds an element at each event, which shows that the document can be used from the first
        // event to the last.
        Box::Create(*args.GetDocument());
    });
    EXPECT_TRUE(manager.GetDocumentEvent()->Add(&handler));
    // The same handler isn't taken twice; otherwise each kind would be recorded double.
    EXPECT_FALSE(manager.GetDocumentEvent()->Add(&handler));
    IDocument* const family = manager.NewDocument(true);
    IDocument* const project = manager.NewDocument(false);
    EXPECT_TRUE(family->IsFamilyDocument() && !family->IsProjectDocument());
    EXPECT_TRUE(!project->IsFamilyDocument() && project->IsProjectDocument() && !project->IsLinkedDocument());
    EXPECT_NE(family->GetRuntimeId(), project->GetRuntimeId());
    EXPECT_EQ(manager.GetDocuments(), (std::vector{project, family}));
    manager.CloseDocument(project);
    // Kind 0 for each of the two new documents, then 4 and 5 for the one being closed. It is still
    // first in the list at both, as the handler checks.
    EXPECT_EQ(kinds, (std::vector{0, 0, 4, 5}));
    EXPECT_EQ(manager.GetDocuments(), std::vector{family});
}
