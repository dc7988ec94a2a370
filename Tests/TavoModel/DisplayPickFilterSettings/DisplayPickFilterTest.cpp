// Showing, hiding and locking groups of elements, and what views with the filter show then.
#include "IndependentTag/IIndependentTag.h"
#include "Support/PipeDocument.h"
#include "TavoModel/DisplayPickFilterSettings/DisplayPickFilterSettings.h"
#include "TavoModel/DocumentEventHandler/TavoModelViewElementVisibilityFilter.h"
#include "TavoModelInterface/IDisplayPickFilterSettings.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/IModelView.h"

#include <gtest/gtest.h>

using namespace zund;
using namespace tavo;
using Categories = TavoCategoryUniIdentities;

namespace
{
    constexpr auto CategoryTree = DisplayPickFilterTreeType::CategoryTree;
    constexpr auto SystemTypeTree = DisplayPickFilterTreeType::SystemTypeTree;

    // Each test starts with one category tree: Root holds a leaf without data, Pipes and two empty
    // groups, and Pipes holds PipeLeaf and FittingLeaf. Both views carry the filter, so a
    // difference between them comes from what the nodes store for each view.
    class DisplayPickFilterTest : public testing::Test
    {
    protected:
        DisplayPickFilterTest()
        {
            Document.Change([&] {
                Root = GetSettings()->CreateTree(L"类别", CategoryTree);
                Pipes = GetSettings()->CreateGroupTreeNode(L"给排水", nullptr);
                PipeLeaf = GetSettings()->CreateLeafTreeNode(L"管道", IDisplayPickFilterTreeNodeUniIdentityData::Create(Categories::BICU_PIPE_CURVE));
                FittingLeaf = GetSettings()->CreateLeafTreeNode(L"管件", IDisplayPickFilterTreeNodeUniIdentityData::Create(Categories::BICU_PIPE_FITTING));
                Root->AddChild(GetSettings()->CreateLeafTreeNode(L"", nullptr));
                Root->AddChild(Pipes);
                Pipes->AddChild(PipeLeaf);
                Pipes->AddChild(FittingLeaf);
                // These two groups stay empty on purpose: GroupsPassOnAndSumUp needs them to keep
                // Root at a mixed state after everything is hidden.
                for (const wchar_t* const name : {L"暖通", L"电气"})
                    Root->AddChild(GetSettings()->CreateGroupTreeNode(name, nullptr));
                ViewA = IModelView::Create(Document, IModelView::PlanViewType, L"A");
                ViewB = IModelView::Create(Document, IModelView::PlanViewType, L"B");
                for (IModelView* const view : {ViewA, ViewB})
                    view->AddElementVisibilityFilter(std::make_unique<TavoModelViewElementVisibilityFilter>());
            });
        }
        IDisplayPickFilterSettings* GetSettings() const { return IDisplayPickFilterSettings::Get(Document); }

        // A pipe in a system of its own type.
        ElementId AddPipe(const UniIdentity& recordId, int classification = 21)
        {
            Pipe* const pipe = Document.AddPipe({0, 0, 0}, {1000, 0, 0});
            Document.Change([&] {
                MepSystemTypeInput type;
                type.Document = Document;
                // The classification decides which group of the system type tree can reach the
                // pipe, see HiddenSystemTypesGo.
                type.SystemClassification = static_cast<MEPSystemClassification>(classification);
                IPipingSystemType* const systemType = IPipingSystemType::Create(type);
                // Every call makes a new system type, so two types can share one record id and
                // still differ in classification.
                systemType->SetProjectSettingRecordId(recordId);
                MepSystemInput system;
                system.Document = Document;
                system.SystemTypeId = systemType->GetElementId();
                // Joining one connector is enough to make the pipe count as part of the system.
                IPipingSystem::Create(system)->Add(pipe->GetConnectorManager()->GetConnectorById(0));
            });
            return pipe->GetElementId();
        }

        sample::PipeDocument Document;
        // Plain pointers that own nothing here. They are of no use once their node or view is
        // deleted, and they never refer to a reopened copy of the document.
        IDisplayPickFilterGroupTreeNode *Root = nullptr, *Pipes = nullptr;
        IDisplayPickFilterLeafTreeNode *PipeLeaf = nullptr, *FittingLeaf = nullptr;
        IModelView *ViewA = nullptr, *ViewB = nullptr;
    };
} // namespace

TEST_F(DisplayPickFilterTest, HiddenCategoriesGoInThatViewAloneWithTheirTags)
{
    const ElementId pipe = AddPipe(UniIdentity());
    // Hiding the pipe category does not reach this pipe, so it has to stay visible through every
    // step below.
    const ElementId free = Document.AddPipe({0, 500, 0}, {1000, 500, 0})->GetElementId(); // in no system
    ElementId tag;
    Document.Change([&] { tag = tag::IIndependentTag::Create(Document, pipe)->GetOwnerElement()->GetElementId(); });
    // The tag is expected to follow its pipe in ViewA, while the free pipe and ViewB act as
    // controls that never change.
    const auto expect = [&](bool isShown, const char* when) {
        EXPECT_EQ(ViewA->IsElementVisible(pipe, false), isShown) << when;
        EXPECT_EQ(ViewA->IsElementVisible(tag, false), isShown) << when;
        EXPECT_TRUE(ViewA->IsElementVisible(free, false)) << when;
        EXPECT_TRUE(ViewB->IsElementVisible(pipe, false)) << when;
    };
    expect(true, "at first");
    // Hiding inside Change makes it a single step that Undo and Redo can take back and repeat.
    Document.Change([&] { PipeLeaf->Hide(ViewA->GetElementId()); });
    expect(false, "hidden");
    UndoRedoUtils::Undo(Document);
    expect(true, "undone");
    UndoRedoUtils::Redo(Document);
    expect(false, "done again");
    // Switching the filter off shows the pipe although PipeLeaf is still set to hidden for this
    // view.
    for (const auto& filter : ViewA->GetElementVisibilityFilters())
        filter->SetIsFilterEnabled(false);
    expect(true, "filter off");
    for (const auto& filter : ViewA->GetElementVisibilityFilters())
        filter->SetIsFilterEnabled(true);
    // Called on the root, two levels above PipeLeaf, so this also checks that Display travels down
    // through Pipes.
    Document.Change([&] { Root->Display(ViewA->GetElementId()); });
    expect(true, "shown");
}

TEST_F(DisplayPickFilterTest, HiddenSystemTypesGo)
{
    const UniIdentity heating(GuidUtils::FromString(L"{ABCDEF01-2345-6789-ABCD-EF0123456789}"));
    // Differs from the heating id in the last digit only, so a match on part of the id would hide
    // the wrong pipe.
    const UniIdentity cooling(GuidUtils::FromString(L"{ABCDEF01-2345-6789-ABCD-EF0123456780}"));
    const ElementId pipe = AddPipe(heating);
    const ElementId other = AddPipe(cooling);
    // Has the same record id as the first pipe but classification 11 instead of 21. It must stay
    // visible, which shows that the id alone does not decide.
    const ElementId water = AddPipe(heating, 11); // of another discipline
    Document.Change([&] {
        IDisplayPickFilterGroupTreeNode* const tree = GetSettings()->CreateTree(L"系统", SystemTypeTree);
        for (int i = 0; i < 3; ++i)
            tree->AddChild(GetSettings()->CreateGroupTreeNode(L"", nullptr));
        // Position matters: a leaf below the first group hides the pipe with classification 21 and
        // leaves the one with 11 alone.
        auto* const branch = ObjectCast<IDisplayPickFilterGroupTreeNode>(tree->GetChild(0));
        // The id is the tail of the string, in lower case and without braces, yet it has to match
        // the record id given above in upper case with braces. The words and the number before it
        // must not disturb the match.
        IDisplayPickFilterLeafTreeNode* const leaf =
            GetSettings()->CreateLeafTreeNode(L"", IDisplayPickFilterTreeNodeStringData::Create(L"Hot water 2 abcdef01-2345-6789-abcd-ef0123456789"));
        branch->AddChild(leaf);
        leaf->Hide(ViewA->GetElementId());
    });
    EXPECT_FALSE(ViewA->IsElementVisible(pipe, false));
    EXPECT_TRUE(ViewB->IsElementVisible(pipe, false));
    EXPECT_TRUE(ViewA->IsElementVisible(other, false));
    EXPECT_TRUE(ViewA->IsElementVisible(water, false));
}

TEST_F(DisplayPickFilterTest, LookingChangesNothing)
{
    const ElementId pipe = AddPipe(UniIdentity());
    Document.Change([&] { PipeLeaf->Hide(ViewA->GetElementId()); });
    std::vector<NdbDataChange> changes;
    // Set only after Hide, so that the write made by hiding is not counted.
    NdbDataChangeUtils::SetRecorder(&changes);
    EXPECT_FALSE(ViewA->IsElementVisible(pipe, false));
    // The recorder points to a local vector and must be cleared before that goes out of scope. The
    // check above is an EXPECT for this reason too: an ASSERT that failed would return early and
    // leave the pointer set.
    NdbDataChangeUtils::SetRecorder(nullptr);
    EXPECT_TRUE(changes.empty());
}

TEST_F(DisplayPickFilterTest, GroupsPassOnAndSumUp)
{
    const ElementId view = ViewA->GetElementId();
    // Display state counts 0 for all shown, 1 for mixed and 2 for all hidden. Lock state runs the
    // other way: 2 is unlocked, 1 mixed and 0 locked.
    EXPECT_EQ(Pipes->GetDisplayState(view), 0);
    EXPECT_EQ(Pipes->GetLockState(), 2);
    PipeLeaf->Hide(view);
    FittingLeaf->Lock();
    EXPECT_EQ(Pipes->GetDisplayState(view), 1);
    EXPECT_EQ(Pipes->GetLockState(), 1);
    EXPECT_EQ(Root->GetDisplayState(view), 1);
    // FittingLeaf is locked by now, yet Pipes reaches state 2 below, so a lock does not stop Hide.
    EXPECT_TRUE(Root->Hide(view));
    EXPECT_TRUE(Root->Lock());
    EXPECT_EQ(Pipes->GetDisplayState(view), 2);
    EXPECT_EQ(Pipes->GetDisplayState(ViewB->GetElementId()), 0);
    EXPECT_EQ(Pipes->GetLockState(), 0);
    EXPECT_EQ(Root->GetDisplayState(view), 1) << "groups without nodes count as shown";
    EXPECT_TRUE(Root->Display(view) && Root->Unlock());
    EXPECT_EQ(Root->GetDisplayState(view), 0);
    EXPECT_EQ(FittingLeaf->GetLockState(), 2);
    EXPECT_EQ(FittingLeaf->GetTreeType(), 0);
    // Both calls must return false: a view id that does not exist is refused by leaves and groups
    // alike, and its state reads as shown.
    EXPECT_FALSE(PipeLeaf->Hide(ElementId(123456)) || Root->Hide(ElementId(123456))) << "no view";
    EXPECT_EQ(Root->GetDisplayState(ElementId(123456)), 0);
}

TEST_F(DisplayPickFilterTest, ANodeHasOnePlace)
{
    IDisplayPickFilterGroupTreeNode* const inner = GetSettings()->CreateGroupTreeNode(L"", nullptr);
    ASSERT_TRUE(Pipes->InsertChild(inner, 1));
    const auto children = Pipes->GetChildren();
    // Kept as a snapshot, to prove further down that the refused calls left the group as it was.
    EXPECT_EQ(children, (std::vector<IDisplayPickFilterTreeNode*>{PipeLeaf, inner, FittingLeaf}));
    EXPECT_FALSE(Pipes->InsertChild(PipeLeaf, 0)) << "twice";
    EXPECT_FALSE(inner->AddChild(PipeLeaf)) << "in two groups";
    EXPECT_FALSE(inner->AddChild(inner));
    // Pipes is the parent of inner, so accepting it would close a loop.
    EXPECT_FALSE(inner->AddChild(Pipes)) << "what stands above it";
    EXPECT_FALSE(inner->AddChild(GetSettings()->CreateTree(L"", SystemTypeTree))) << "a tree";
    // Pipes has three children at this point, so index 4 lies beyond the end.
    EXPECT_FALSE(Pipes->InsertChild(GetSettings()->CreateLeafTreeNode(L"", nullptr), 4));
    EXPECT_EQ(Pipes->GetChildren(), children);
    EXPECT_TRUE(inner->GetChildren().empty());

    // Taken out, it can take in what it stood in.
    EXPECT_TRUE(Root->RemoveChild(Pipes->GetId()) && Pipes->RemoveChild(inner->GetId()));
    // Removal leaves the old parent in place, so GetParent alone does not prove that a node is
    // still in that group.
    EXPECT_EQ(inner->GetParent(), Pipes);
    EXPECT_TRUE(inner->AddChild(Pipes));
    // Pipes now hangs below inner, which is in no tree, and the leaf reports -1 instead of a tree
    // type.
    EXPECT_EQ(PipeLeaf->GetTreeType(), -1);
    EXPECT_EQ(inner->GetDescendants().size(), 3u);
}

TEST_F(DisplayPickFilterTest, DeletedViewsAndTreesLeaveNothingBehind)
{
    Document.Change([&] { Root->Hide(ViewA->GetElementId()); });
    // Hiding in ViewA leaves one entry here, whatever the name suggests; deleting the view has to
    // remove it again.
    EXPECT_EQ(PipeLeaf->GetVisibleInModelView().size(), 1u);
    Document.Change([&] { Document->DeleteElement(ViewA->GetElementId()); });
    EXPECT_TRUE(PipeLeaf->GetVisibleInModelView().empty());

    // Ids are handed out in rising order, so this spare leaf marks the end of the range. The
    // fixture made seven nodes; counting from 0, last is 7 and the next node gets 8.
    const int32_t last = GetSettings()->CreateLeafTreeNode(L"", nullptr)->GetId();
    Document.Change([&] { GetSettings()->DeleteTree(CategoryTree); });
    EXPECT_FALSE(GetSettings()->GetTree(CategoryTree));
    for (int32_t id = 0; id < last; ++id)
        EXPECT_FALSE(GetSettings()->GetTreeNode(id)) << id;
    // Numbers of deleted nodes are not used again, so the new tree continues after last.
    Document.Change([&] { EXPECT_EQ(GetSettings()->CreateTree(L"", CategoryTree)->GetId(), last + 1); });
    UndoRedoUtils::Undo(Document);
    // Without the counter being undone along with the tree, this would give last + 2.
    Document.Change([&] { EXPECT_EQ(GetSettings()->CreateTree(L"", CategoryTree)->GetId(), last + 1) << "undo gives the number back"; });
}

TEST_F(DisplayPickFilterTest, IsThereAfterOpeningAndOncePerDocument)
{
    const ElementId pipe = AddPipe(UniIdentity());
    const ElementId view = ViewA->GetElementId();
    Document.Change([&] { PipeLeaf->Hide(view); });
    const ProjectDocument opened(ProjectDocument::SaveAndOpen(Document));
    // The view is looked up by id in the opened document. The pipe is hidden only if the filter,
    // the tree and the state for this view were all saved.
    EXPECT_FALSE(ObjectCast<IModelView>(opened->GetElement(view))->IsElementVisible(pipe, false));
    const IDisplayPickFilterSettings* const settings = IDisplayPickFilterSettings::Get(opened);
    // Four nodes directly below the root and two leaves in Pipes make six; the root itself is not
    // counted.
    EXPECT_EQ(settings->GetTree(CategoryTree)->GetDescendants().size(), 6u);
    EXPECT_EQ(settings->GetTreeNode(PipeLeaf->GetId())->GetParent()->GetName(), L"给排水");
    // The opened document already has its settings, so a second Create gives null.
    EXPECT_FALSE(DisplayPickFilterSettings::Create(opened));
}
