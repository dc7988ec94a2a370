// How views of linked documents are to be shown.
#include <gtest/gtest.h>

#include "Support/ProjectDocument.h"
#include "TavoModel/LinkView/MepLinkViewWrapper.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundModel/LinkedDocuments.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;

namespace
{
    class MepLinkViewWrapperTest : public testing::Test
    {
    protected:
        // Of a view of its own.
        IMepLinkViewWrapper* AddWrapper()
        {
            // Each call makes a new view, link and proxy first, because the wrapper is given their
            // ids. Two wrappers made here therefore start with different proxies.
            const IModelView* const view = IModelView::Create(Document, IModelView::PlanViewType);
            const ILinkDocumentElement* const link = ILinkDocumentElement::Create(Document, nullptr, Linked);
            const ILinkModelViewProxy* const proxy = ILinkModelViewProxy::Create(Document, link, view->GetElementId(), ElementId());
            return IMepLinkViewWrapper::Create({Document, proxy->GetElementId(), link->GetElementId(), view->GetElementId()});
        }

        // Document holds the views, links and wrappers; Linked is just what the links point to.
        ProjectDocument Document, Linked;
    };
} // namespace

TEST_F(MepLinkViewWrapperTest, BelongsToItsLinkedView)
{
    IMepLinkViewWrapper* const wrapper = AddWrapper();
    // Taken now, because the pointer must not be used once the deletion below has removed the
    // wrapper.
    const ElementId id = wrapper->GetElementId();
    ASSERT_TRUE(wrapper->GetLinkModelViewProxy());
    EXPECT_EQ(wrapper->GetFadeValue(), 60);
    EXPECT_TRUE(wrapper->SetApplyUnderlay(true) && wrapper->GetApplyUnderlay());
    // Without a proxy the underlay switch reads false and refuses to be set, but the earlier true
    // is kept and shows again once the wrapper gets another proxy, here that of a second wrapper.
    EXPECT_TRUE(wrapper->SetLinkModelViewProxy(nullptr));
    EXPECT_FALSE(wrapper->GetLinkModelViewProxy());
    EXPECT_FALSE(wrapper->GetApplyUnderlay());
    EXPECT_FALSE(wrapper->SetApplyUnderlay(false));
    EXPECT_TRUE(wrapper->SetLinkModelViewProxy(AddWrapper()->GetLinkModelViewProxy()));
    EXPECT_TRUE(wrapper->GetApplyUnderlay()) << "as it was";
    Document->DeleteElement(wrapper->GetLinkModelViewProxy()->GetElementId());
    EXPECT_FALSE(Document->GetElement(id));
}

TEST_F(MepLinkViewWrapperTest, KeepsItsStylesThroughUndoAndOpening)
{
    // Gives each action a transaction of its own, so that one undo takes back exactly one action.
    const auto change = [&](const auto& action) {
        const auto transaction = IUserTransaction::Create(Document, L"Change", false);
        action();
        EXPECT_TRUE(transaction->Commit());
    };
    IMepLinkViewWrapper* wrapper = nullptr;
    change([&] { wrapper = AddWrapper(); });
    const ElementId id = wrapper->GetElementId();
    change([&] { wrapper->SetAnnotationFadeValue(L"Texts", 20); });
    change([&] { wrapper->SetAnnotationFadeValue(L"Texts", 70); });
    // Goes by id, since a document opened from a file has its own objects and the pointer from
    // above would not lead to them.
    const auto getFadeValue = [&](const IDocument* document) {
        const auto* const opened = TavoAndZundElementConverter::ToLinkViewWrapper(static_cast<const IElement*>(document->GetElement(id)));
        return opened->GetAnnotationGraphicsStyle(L"Texts")->GetFadeValue();
    };
    // Takes back the change to 70 but not the one to 20 before it, so the style stays and shows
    // 20.
    UndoRedoUtils::Undo(Document);
    EXPECT_EQ(getFadeValue(Document), 20);
    UndoRedoUtils::Redo(Document);
    EXPECT_EQ(getFadeValue(ProjectDocument(ProjectDocument::SaveAndOpen(Document))), 70);
}

TEST_F(MepLinkViewWrapperTest, ACopyTakesTheSwitchesAndTheStylesThatAreMissing)
{
    IMepLinkViewWrapper &source = *AddWrapper(), &target = *AddWrapper();
    source.SetVisibility(false);
    source.SetFadeValue(10);
    source.SetDisplayOption(MepLinkViewTabOption::Tab1, MepLinkViewDisplayOption::Option0);
    source.SetModelObjectFadeValue(L"Walls", 11);
    source.SetModelObjectFadeValue(L"Doors", 12);
    EXPECT_FALSE(source.SetModelObjectFadeValue(L"", 12));
    // Both sides now have a style for the walls. The copy must leave the target's 99 and not bring
    // the source's 11, while the missing doors are added with 12.
    target.SetModelObjectFadeValue(L"Walls", 99);
    auto pipes = std::make_unique<MepViewGraphicsStyleData>();
    EXPECT_TRUE(source.AddCategoryGraphicsStyle(TavoCategoryUniIdentities::BICU_PIPE_CURVE, std::move(pipes)));
    auto refused = std::make_unique<MepViewGraphicsStyleData>();
    // A category takes one style. When the second is refused, the pointer must not have been
    // emptied, so the callee may move from it only once it accepts.
    EXPECT_FALSE(source.AddCategoryGraphicsStyle(TavoCategoryUniIdentities::BICU_PIPE_CURVE, std::move(refused)));
    EXPECT_TRUE(refused) << "stays with the caller";

    target.CopyFrom(Document, &source);
    EXPECT_FALSE(target.GetVisibility());
    EXPECT_EQ(target.GetFadeValue(), 10);
    EXPECT_EQ(target.GetDisplayOption(MepLinkViewTabOption::Tab1), MepLinkViewDisplayOption::Option0);
    EXPECT_EQ(target.GetDisplayOption(MepLinkViewTabOption::Tab2), MepLinkViewDisplayOption::NoEntry);
    EXPECT_EQ(target.GetModelObjectGraphicsStyle(L"Walls")->GetFadeValue(), 99);
    EXPECT_EQ(target.GetModelObjectGraphicsStyle(L"Doors")->GetFadeValue(), 12);
    EXPECT_EQ(target.GetFadeState(L"Doors"), 1);
    // Different pointers show that the copy made its own style object instead of sharing the
    // source's.
    EXPECT_NE(target.GetCategoryGraphicsStyle(TavoCategoryUniIdentities::BICU_PIPE_CURVE),
              source.GetCategoryGraphicsStyle(TavoCategoryUniIdentities::BICU_PIPE_CURVE));

    target.ResetGraphicsStylesAndSetFadeValue(30);
    EXPECT_TRUE(target.GetLinkViewGraphicsStyleModelObjectMap().empty() && target.GetCategoryToMepViewGraphicsStyle().empty());
    EXPECT_EQ(target.GetFadeValue(), 30);
    // The reset empties the style maps but leaves the display options, so the entry copied for
    // Tab1 is still there.
    EXPECT_EQ(target.GetDisplayOptionMap().size(), 1u);
}

TEST(MepLinkViewWrapperVersions, OpenWithTheirFadeValues)
{
    const struct
    {
        // A StyleFadeValue of -1 stands for no style of that name. Fractions are cut off, 37.9
        // giving 37, and 300 gives 44, which is 300 modulo 256. Values that no integer can hold,
        // such as NaN and 1e300, give 60 for the wrapper but 0 for a style.
        unsigned Version;
        std::optional<double> Halftone;
        int FadeValue, StyleFadeValue;
    } cases[] = {{1, {}, 60, -1}, {2, 37.9, 37, -1}, {5, 37.9, 37, 37}, {5, 300, 44, 44}, {5, std::nan(""), 60, 0}, {5, 1e300, 60, 0}};
    for (const auto& [version, halftone, fadeValue, styleFadeValue] : cases)
    {
        SCOPED_TRACE(testing::Message() << "version " << version << ", " << halftone.value_or(-1));
        NdbObjectMemoryModelGroupNode stored;
        // Version 1 stores a switch instead of a number, so its case has no halftone and must not
        // dereference it.
        if (version == 1)
            stored.SetProperty(L"ApplyHalftone", true);
        else
            stored.SetProperty(L"HalftoneValue", *halftone);
        if (version == 5)
            for (const wchar_t* const name : {L"ObjectHalftoneMap", L"AnnotationHalftoneMap", L"MepObjectHalftoneMap", L"MepSystemHalftoneMap"})
                stored.SetProperty(name, NdbField<NdbMap<std::wstring, double>>::Save({{L"Walls", *halftone}}));
        // Passing the stored version makes the loader bring the old properties up to the present
        // class.
        const OwnerPtr<NdbObject> loaded = NdbUpgradeManager::GetInstance()->LoadObject(MepLinkViewWrapper::GetClassId(), version, stored);
        const auto* const wrapper = dynamic_cast<const MepLinkViewWrapper*>(loaded.get());
        ASSERT_TRUE(wrapper);
        EXPECT_EQ(wrapper->GetFadeValue(), fadeValue);
        EXPECT_TRUE(wrapper->GetVisibility());
        for (const auto* const style : {wrapper->GetModelObjectGraphicsStyle(L"Walls"), wrapper->GetAnnotationGraphicsStyle(L"Walls")})
            EXPECT_EQ(style ? style->GetFadeValue() : -1, styleFadeValue);
    }
}
