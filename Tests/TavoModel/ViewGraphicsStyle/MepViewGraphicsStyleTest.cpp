// How views show categories and system types, and how strongly they fade what lies under them.
#include <gtest/gtest.h>

#include "Support/ProjectDocument.h"
#include "TavoModel/ViewUnderlay/MepViewUnderlayManager.h"
#include "TavoModelInterface/IMepViewGraphicsStyle.h"
#include "TavoModelInterface/IPipingSystem.h"
#include "TavoModelInterface/MepViewGraphicsStyleUtils.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;

namespace
{
    // A reference is bound without copying, so it doesn't matter which of the two globals is
    // initialised first.
    const UniIdentity& Pipes = TavoCategoryUniIdentities::BICU_PIPE_CURVE;

    class MepViewGraphicsStyleTest : public testing::Test
    {
    protected:
        MepViewGraphicsStyleTest()
        {
            Change([&] {
                MepSystemTypeInput type;
                type.Document = Document;
                type.SystemClassification = MEPSystemClassification::WaterSupply;
                SystemTypeId = IPipingSystemType::Create(type)->GetOwnerElement()->GetElementId();
                ViewId = IModelView::Create(Document, IModelView::PlanViewType)->GetElementId();
                // A second view without a style, so a search for views that have one must tell the
                // two apart.
                IModelView::Create(Document, IModelView::PlanViewType);
                // The style starts with one category, pipes with a fade of 20, and with no system
                // type.
                IMepViewGraphicsStyle::Create(
                    {Document, ViewId, {{Pipes, {GraphicsStyleDisplayRule::BySystemType, false, 20, GraphicsStyleDetailLevel{1}, ElementId()}}}, {}});
            });
        }
        // A step counts only if it commits, so a failed commit fails the test that asked for it.
        template <class Action>
        void Change(Action action)
        {
            const auto transaction = IUserTransaction::Create(Document, L"Change", false);
            action();
            EXPECT_TRUE(transaction->Commit());
        }
        // Looks the style up by the view's id. The document is a parameter because ids stay the
        // same in a saved and reopened one, so this serves both.
        IMepViewGraphicsStyle* GetStyle(const IDocument* document) const
        {
            return ObjectCast<IMepViewGraphicsStyle>(
                document->GetElement(ViewId)->GetExternalDataComponent()->GetExternalData(TavoExternalDataKey::MepViewGraphicsStyle));
        }

        ProjectDocument Document;
        ElementId SystemTypeId, ViewId;
    };
} // namespace

TEST_F(MepViewGraphicsStyleTest, KeepsWhatIsSetThroughUndoAndOpening)
{
    EXPECT_FALSE(IMepViewGraphicsStyle::Create({Document, ViewId, {}, {}})) << "a second one";
    EXPECT_FALSE(IMepViewGraphicsStyle::Create({Document, SystemTypeId, {}, {}})) << "no view";
    // Compares the whole entry for pipes, so a change of the fade value must leave its other parts
    // alone. The ASSERT leaves just this lambda, and the test goes on.
    const auto expect = [&](const IDocument* document, unsigned char fade, size_t systemTypes) {
        const IMepViewGraphicsStyle* const style = GetStyle(document);
        ASSERT_TRUE(style);
        CategoryStyleTuple value;
        EXPECT_TRUE(style->GetMepViewGraphicsStyleByCategoryUid(Pipes, value));
        EXPECT_EQ(value, CategoryStyleTuple(GraphicsStyleDisplayRule::BySystemType, false, fade, GraphicsStyleDetailLevel{1}, ElementId()));
        EXPECT_EQ(style->GetSystemTypeToMepViewGraphicsStyle().size(), systemTypes);
    };
    expect(Document, 20, 0);
    // Three changes in one transaction, so a single undo takes all of them back. The visibility
    // has to be set before the mark: it makes the entry that the mark needs.
    Change([&] {
        EXPECT_TRUE(GetStyle(Document)->SetFadeValueByCategoryUid(Pipes, 35));
        EXPECT_TRUE(GetStyle(Document)->SetIsVisibleBySystemTypeId(SystemTypeId, false));
        EXPECT_TRUE(GetStyle(Document)->MarkLineColorOverriddenOrNot(SystemTypeId, true));
    });
    expect(Document, 35, 1);
    UndoRedoUtils::Undo(Document);
    expect(Document, 20, 0);
    // The changed state is brought back first, so what gets saved is 35 and one system type.
    UndoRedoUtils::Redo(Document);
    const ProjectDocument opened(ProjectDocument::SaveAndOpen(Document));
    expect(opened, 35, 1);
    EXPECT_TRUE(GetStyle(opened)->IsLineColorOverridden(SystemTypeId));
    // The mark belongs to the system type; pipes never got one.
    EXPECT_FALSE(GetStyle(opened)->IsLineColorOverridden(Pipes));
    EXPECT_EQ(MepViewGraphicsStyleUtils::GetModelViewsWithMepViewGraphicsStyle(opened),
              std::vector<IModelView*>{ObjectCast<IModelView>(opened->GetElement(ViewId))});

    // A deleted system type takes its entry with it, while the entry for pipes keeps its 35.
    Change([&] { Document->DeleteElement(SystemTypeId); });
    expect(Document, 35, 0);
}

TEST_F(MepViewGraphicsStyleTest, ASingleValueMakesAnEntryAndAMarkDoesNot)
{
    IMepViewGraphicsStyle* const style = GetStyle(Document);
    SystemTypeStyleTuple value;
    EXPECT_FALSE(style->GetMepViewGraphicsStyleBySystemTypeId(SystemTypeId, value));
    // Refused, as the system type has no entry that could carry the mark, and none is made for it.
    EXPECT_FALSE(style->MarkFaceColorOverriddenOrNot(SystemTypeId, true));
    EXPECT_FALSE(style->HasMepViewGraphicsStyleBySystemTypeId());
    // Makes the entry. What wasn't set gets defaults: visible, the default level of detail and no
    // element id.
    EXPECT_TRUE(style->SetFadeValueBySystemTypeId(SystemTypeId, 7));
    EXPECT_TRUE(style->GetMepViewGraphicsStyleBySystemTypeId(SystemTypeId, value));
    EXPECT_EQ(value, SystemTypeStyleTuple(true, 7, GraphicsStyleDetailLevel::Default, ElementId()));
    EXPECT_FALSE(style->AddMepViewGraphicsStyleBySyetemTypeId(SystemTypeId, {})) << "there is one";
    EXPECT_TRUE(style->DeleteMepViewGraphicsStyleBySystemTypeId(SystemTypeId));
    // The entry is gone by now, so deleting it again reports failure.
    EXPECT_FALSE(style->DeleteMepViewGraphicsStyleBySystemTypeId(SystemTypeId));
    EXPECT_FALSE(style->SetNativeParameter(nullptr, nullptr));
}

TEST_F(MepViewGraphicsStyleTest, ADocumentHasOneFadeValueForUnderlays)
{
    // A new document has no manager, and asking for it doesn't make one.
    EXPECT_FALSE(IMepViewUnderlayManager::Get(Document));
    Change([&] { EXPECT_TRUE(MepViewUnderlayManager::Create({Document})->SetFadeValue(45)); });
    // Refused because there is one already; the 45 it holds must still be there after saving and
    // opening.
    EXPECT_FALSE(MepViewUnderlayManager::Create({Document}));
    const ProjectDocument opened(ProjectDocument::SaveAndOpen(Document));
    EXPECT_EQ(IMepViewUnderlayManager::Get(opened)->GetFadeValue(), 45);
}
