// Documents of earlier versions have today's categories, line types and views.
#include <gtest/gtest.h>

#include "IndependentTag/IIndependentTag.h"
#include "Support/DeviceNetwork.h"
#include "TavoModelInterface/CommonModelUtils.h"
#include "TavoModelInterface/ICableTraySystem.h"
#include "TavoModelInterface/IDisplayPickFilterSettings.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/IMepLinkViewWrapper.h"
#include "TavoModelInterface/IMepViewGraphicsStyle.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/DocumentSettings.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

namespace
{
    using Uids = TavoCategoryUniIdentities;

    // The document as one that has had no step.
    IDocument* OpenAsOld(IDocument& document)
    {
        // The record is cleared in the document that is passed in, before it is saved, so the copy
        // that is opened has all steps ahead of it. The callers wrap the returned pointer in a
        // ProjectDocument.
        document.GetSettings().GetUpgradeStepsHad().clear();
        return ProjectDocument::SaveAndOpen(&document);
    }

    OwnerPtr<IFillPatternData> MakeHatch(const std::wstring& name)
    {
        auto data = std::make_unique<IFillPatternData>();
        data->SetName(name);
        // Differs from the 1 that is expected for the solid fill later, so the test can tell that
        // the scale was set anew.
        data->SetScale(5);
        return data;
    }

    OwnerPtr<ILineTypeData> MakeLine(const std::wstring& name)
    {
        auto data = std::make_unique<ILineTypeData>();
        data->SetName(name);
        return data;
    }
} // namespace

// The tree and the names are brought into an old state, and opening has to put known categories
// back in place while leaving those of others where they hang.
TEST(UpgradeCategories, HangWhereTheyDoTodayAndHaveTheirNewNames)
{
    // Three identities that are not among the known categories. They are computed from names, so
    // they are the same in each run.
    constexpr UniIdentity foreign{GuidUtils::FromName("Foreign")}, below{GuidUtils::FromName("BelowForeign")}, layer{GuidUtils::FromName("Layer")};
    const std::pair<UniIdentity, std::wstring> names[] = {{Uids::BICU_CONDUIT_CURVE, L"线管"},
                                                          {Uids::BICU_CONDUIT_FITTING, L"线管配件"},
                                                          {Uids::BICU_PROVISION_VOID_OPENING, L"孔洞"},
                                                          {Uids::BICU_ELECTRICAL_DISTRIBUTION_BOARD, L"配电柜(箱)"},
                                                          {tag::IndependentTagCategoryUniIdentities::BICU_TAG_COMMON, L"标记"}};
    const ProjectDocument document;
    ICategoryLibrary& library = *ICategoryLibrary::Get(document);
    IUidTree* const tree = library.GetUiTree();
    // Moves the pipes from their place to below HVAC; after opening they must be under plumbing
    // again.
    tree->RemoveUid(Uids::BICU_PIPE_CURVE);
    IUidTree::AddChildUid(tree, Uids::BICU_HVAC, Uids::BICU_PIPE_CURVE);
    // A foreign category hangs below a known one and has a child of its own. Both links must
    // outlast the rebuilding of the tree.
    IUidTree::AddChildUid(tree, Uids::BICU_PIPE_FITTING, foreign);
    IUidTree::AddChildUid(tree, foreign, below);
    // Each category gets an outdated name but keeps the parent it has in the tree, so only the
    // name is left to be corrected.
    for (const auto& [uid, name] : names)
        EXPECT_TRUE(library.UpdateCategory(ICategory::Create(uid, tree->GetParentUid(uid), L"旧", L"")));
    // Gives an element a category that was not added to the library here. After opening the
    // library must have an entry for it.
    ObjectCast<GStyleElement>(IGraphicsStyle::Create(document, OrdinaryElement))->SetCategoryUid(layer);

    const ProjectDocument opened(OpenAsOld(*document));
    const ICategoryLibrary& today = *ICategoryLibrary::Get(opened);
    EXPECT_EQ(today.GetUiTree()->GetParentUid(Uids::BICU_PIPE_CURVE), Uids::BICU_PLUMBING);
    EXPECT_EQ(today.GetUiTree()->GetParentUid(foreign), Uids::BICU_PIPE_FITTING);
    EXPECT_EQ(today.GetUiTree()->GetParentUid(below), foreign);
    EXPECT_FALSE(today.GetUiTree()->ContainsUid(Uids::BICU_3D_COORDINATE));
    EXPECT_TRUE(today.GetCategory(layer));
    for (const auto& [uid, name] : names)
        EXPECT_EQ(today.GetCategory(uid)->GetName(), name);
}

// The name of the family marks it as an ordinary faucet, and the new category has to reach the
// family, its type and the device placed from it.
TEST(UpgradeCategories, OrdinaryFaucetsAreAccessories)
{
    sample::DeviceNetwork network;
    ElementId ids[3];
    network.Change([&] {
        IFamily* const family = FamilyLibrary::Load(network, L"Pump");
        family->GetBasicInformation()->SetName(L"普通龙头");
        IInstanceType* const type = family->GetInstanceTypes().front();
        ids[0] = family->GetElementId();
        ids[1] = type->GetElementId();
        ids[2] = host::PlaceDevice(network, ids[1], network.LevelId, {});
        // Done once all three ids are filled, so that family, type and device start out in the
        // same category.
        for (const ElementId& id : ids)
            network->GetElement(id)->GetBasicInformation()->SetCategoryUid(Uids::BICU_PLUMBING_PLUMBING_FIXTURE);
    });
    const ProjectDocument opened(OpenAsOld(*network));
    for (const ElementId& id : ids)
        EXPECT_EQ(opened->GetElement(id)->GetBasicInformation()->GetCategoryUid(), Uids::BICU_PLUMBING_OTHER_ACCESSORY);
}

// Styles refer to line types and hatches by name, so renaming or removing one means correcting the
// name wherever a style is kept: in the style of a category, in a view's styles, in those of a
// link, in a cable tray system and in a view's override. The same hatch can end differently:
// ANSI31 becomes 石材 for the pipe curve, but the fuse keeps it.
TEST(UpgradeStyles, NameOnlyLineTypesAndPatternsThatTheDocumentHas)
{
    const ProjectDocument document;
    const auto getStyle = [](const IDocument* owner, const UniIdentity& category) {
        return ObjectCast<IGraphicsStyle>(owner->GetElement(owner->GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(category)));
    };
    struct Case
    {
        UniIdentity Category;
        const wchar_t *LineType, *Hatch, *NewLineType, *NewHatch;
    };
    const Case cases[] = {{Uids::BICU_PIPE_CURVE, L"DASHED2", L"ANSI31", L"虚线 (Dashed)", L"石材"},
                          {Uids::BICU_PIPE_FITTING, L"DASHDOT", L"AR-CONC", L"单点长画线 (DashDot)", L"毛石"},
                          {Uids::BICU_HVAC_DUCT, L"轴线（CENTER）", L"CROSS", L"网格线 (GridLine)", L"十字形"},
                          {Uids::BICU_UNIVERSAL_SUPPORT_HANGER, L"Aligning Line 1/8\"", L"土壤", L"分区边界线 (LongDash)", L""},
                          {Uids::BICU_ELECTRICAL_FUSE, L"dashed", L"ANSI31", L"dashed", L"ANSI31"},
                          {Uids::BICU_ELECTRICAL_CONTACTOR, L"轴线（CENTER）", L"土壤", L"网格线 (GridLine)", L""}}; // which are gone
    IModelView* const view = IModelView::Create(document, IModelView::PlanViewType);
    IMepViewGraphicsStyle* const viewStyles = IMepViewGraphicsStyle::Create({document, view->GetElementId(), {}, {}});
    IMepLinkViewWrapper* const linkStyles = IMepLinkViewWrapper::Create({document, {}, {}, {}});
    // Remembers for each style element the case it was made from. The pointers lead into the array
    // above, which lives until the end of the test.
    std::vector<std::pair<ElementId, const Case*>> ids;
    for (const Case& each : cases)
    {
        OwnerPtr<IGraphicsStyleData> data = IGraphicsStyleData::Create();
        data->SetColor(Color::Red);
        data->SetLineTypeName(each.LineType);
        data->SetHatchPatternName(each.Hatch);
        getStyle(document, each.Category)->SetGraphicsStyleData(*data);
        // Makes a new style element at each call, so the three places that refer to one by id
        // don't share it. With six cases that is 18 elements to check.
        const auto addStyle = [&] {
            IGraphicsStyle* const style = IGraphicsStyle::Create(document, OrdinaryElement);
            style->SetGraphicsStyleData(*data);
            return ids.emplace_back(style->GetElementId(), &each).first;
        };
        viewStyles->SetGraphicsStyleIdByCategoryUid(each.Category, addStyle());
        auto ofLink = std::make_unique<MepViewGraphicsStyleData>();
        ofLink->SetGraphicsStyleId(addStyle());
        linkStyles->AddCategoryGraphicsStyle(each.Category, std::move(ofLink));
        EXPECT_TRUE(ICableTraySystemType::Create({document, MEPSystemClassification::OtherElectrical, each.LineType, addStyle(), L""}));
        // Must stay last in the loop: it moves the data away, and addStyle still reads it through
        // its reference.
        view->SetCategoryGraphicsStyleOverride(each.Category, std::move(data));
    }
    // Two outdated line types and one of the user's own. The second differs from today's name in a
    // single character, 划 in place of 画, so it counts as another name.
    for (const wchar_t* const name : {L"轴线（CENTER）", L"单点长划线 (DashDot)", L"Mine"})
        ILineTypeNew::Create(document, MakeLine(name));
    for (const wchar_t* const name : {L"土壤", L"实体填充"})
        IFillPattern::Create(document, MakeHatch(name));

    const ProjectDocument opened(OpenAsOld(*document));
    // Looks at both places that hold the data directly. The colour was not up for change, so red
    // shows that the rest of the style was left alone.
    for (const Case& each : cases)
        for (const auto& data : {getStyle(opened, each.Category)->GetGraphicsStyleData(),
                                 IModelView::GetAllModelViews(opened).front()->GetCategoryGraphicsStyleOverride(each.Category)})
        {
            EXPECT_EQ(data->GetLineTypeName(), each.NewLineType);
            EXPECT_EQ(data->GetHatchPatternName(), each.NewHatch);
            EXPECT_EQ(data->GetColor(), Color::Red);
        }
    for (const auto& [id, each] : ids)
        EXPECT_EQ(ObjectCast<IGraphicsStyle>(opened->GetElement(id))->GetGraphicsStyleData()->GetLineTypeName(), each->NewLineType);
    // The expected names are those that ReadLineTypes gives and the user's own one.
    std::set<std::wstring> lineTypes{L"Mine"};
    for (const auto& definition : CommonModelUtils::ReadLineTypes())
        lineTypes.insert(definition->GetName());
    EXPECT_EQ(lineTypes.size(), 7u);
    // A multiset, so that a line type that is there twice fails the comparison; a set would hide
    // it.
    std::multiset<std::wstring> present;
    for (const ILineTypeNew* const lineType : ILineTypeNew::GetAllLineTypes(opened))
        present.insert(lineType->GetName());
    EXPECT_EQ(present, std::multiset<std::wstring>(lineTypes.begin(), lineTypes.end()));
    // This hatch is removed, which is why the styles that named it end up with an empty name.
    EXPECT_FALSE(IFillPattern::GetFillPatternByName(opened, L"土壤"));
    // The solid fill remains under its name, but its data is replaced: the scale of 5 is back to
    // 1.
    const IFillPattern* const solid = IFillPattern::GetFillPatternByName(opened, L"实体填充");
    EXPECT_TRUE(solid->GetFillPatternData()->IsSolidFill());
    EXPECT_EQ(solid->GetFillPatternData()->GetScale(), 1);
    EXPECT_TRUE(solid->GetOwnerElement()->GetAttributes()->HasAttribute(L"product"));
}

TEST(UpgradeStyles, AreKnownInDocumentsThatBeganWithoutLineTypes)
{
    const ProjectDocument document;
    // A new document has this step on record, which the count of 1 confirms. Erasing it alone
    // makes only this step due, while the others still count as done.
    EXPECT_EQ(document->GetSettings().GetUpgradeStepsHad().erase(GuidUtils::FromString(L"{90DA7C22-B7E2-4298-BE49-BCB76CF10361}")), 1u);
    const ProjectDocument opened(ProjectDocument::SaveAndOpen(document));
    const ElementId styleId = opened->GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(Uids::BICU_PIPE_CURVE);
    const std::wstring lineType = ObjectCast<IGraphicsStyle>(opened->GetElement(styleId))->GetGraphicsStyleData()->GetLineTypeName();
    // The style may name any line type, as long as the document has one of that name; the name is
    // printed if it has none.
    EXPECT_TRUE(ILineTypeNew::GetLineTypeByName(opened, lineType)) << ToUtf8(lineType);
}

// What was hidden through the filter settings has to be hidden in the view itself after opening,
// and a section whose vertical direction was stored reversed has to be turned back. The trees of
// the settings are brought up to date as well.
TEST(UpgradeViews, HideWhatTheSettingsHidAndLookAtSectionsFromTheirFront)
{
    const ProjectDocument document;
    IModelView* const plan = IModelView::Create(document, IModelView::PlanViewType);
    IModelView* const section = IModelView::Create(document, IModelView::SectionViewType);
    const Vector3d up = section->GetDirectionY();
    // Stores the opposite of the direction that a new section has. The check below uses a
    // tolerance of 0, so turning it back must give exactly the original vector.
    section->SetDirectionY(-up);

    const auto category = [](const UniIdentity& uid) { return IDisplayPickFilterTreeNodeUniIdentityData::Create(uid); };
    IDisplayPickFilterSettings& settings = *IDisplayPickFilterSettings::Get(static_cast<IDocument*>(document));
    // Builds three groups: one with two leaves, one without data that holds a leaf, and one
    // without children. Of these, a single group with a single leaf is expected after opening.
    IDisplayPickFilterGroupTreeNode* const categories = settings.CreateTree(L"类别", DisplayPickFilterTreeType::CategoryTree);
    IDisplayPickFilterGroupTreeNode* const universal = settings.CreateGroupTreeNode(L"", category(Uids::BICU_UNIVERSAL));
    IDisplayPickFilterGroupTreeNode* const spaces = settings.CreateGroupTreeNode(L"", nullptr);
    categories->AddChild(universal);
    categories->AddChild(spaces);
    categories->AddChild(settings.CreateGroupTreeNode(L"", category(Uids::BICU_GROUP)));
    spaces->AddChild(settings.CreateLeafTreeNode(L"", category(Uids::BICU_SPACE)));
    universal->AddChild(settings.CreateLeafTreeNode(L"", category(Uids::BICU_3D_COORDINATE)));
    IDisplayPickFilterLeafTreeNode* const openings = settings.CreateLeafTreeNode(L"", category(Uids::BICU_PROVISION_VOID_OPENING));
    universal->AddChild(openings);
    // The same leaf is hidden in the plan and shown in the section, so the setting has to be
    // carried over for each view separately.
    openings->Hide(plan->GetElementId());
    openings->Display(section->GetElementId());

    const std::wstring guid = L"5F834D47-D406-4F34-BE28-3E157D241279";
    // Long enough to hold the 36 characters of a guid, but not a guid, so a check of the length
    // alone would not be enough to tell them apart.
    const std::wstring noGuid = L"a text of thirty-six characters, more";
    IDisplayPickFilterGroupTreeNode* const systems = settings.CreateTree(L"系统", DisplayPickFilterTreeType::SystemTypeTree);
    for (int i = 0; i < 3; ++i)
        systems->AddChild(settings.CreateGroupTreeNode(L"", nullptr));
    // Only the first of the three groups gets leaves; the other two stay empty.
    auto* const plumbing = ObjectCast<IDisplayPickFilterGroupTreeNode>(systems->GetChild(0));
    // The first label is a name, a blank and a guid; the second has no guid in it.
    for (const std::wstring& label : {L"给水 " + guid, noGuid})
        plumbing->AddChild(settings.CreateLeafTreeNode(L"", IDisplayPickFilterTreeNodeStringData::Create(label)));
    const ElementId openingId = IGenericType::Create(document, L"")->GetElementId();
    // The category links this element to the leaf above, so its visibility shows what became of
    // the setting.
    document->GetElement(openingId)->GetBasicInformation()->SetCategoryUid(Uids::BICU_PROVISION_VOID_OPENING);

    const ProjectDocument opened(OpenAsOld(*document));
    const auto* const planToday = ObjectCast<IModelView>(opened->GetElement(plan->GetElementId()));
    const auto* const sectionToday = ObjectCast<IModelView>(opened->GetElement(section->GetElementId()));
    EXPECT_FALSE(planToday->IsElementVisible(openingId, true));
    EXPECT_TRUE(sectionToday->IsElementVisible(openingId, true));
    EXPECT_TRUE(Vector3dUtils::IsEqual(sectionToday->GetDirectionY(), up, 0));
    // Neither this flag nor the threshold was set above, so both are values that the opened view
    // has without any doing of the test.
    EXPECT_TRUE(planToday->GetViewSettings().Flag);
    EXPECT_EQ(planToday->GetContourLineThreshold(), -1);

    const IDisplayPickFilterSettings& settingsToday = *IDisplayPickFilterSettings::Get(static_cast<const IDocument*>(static_cast<IDocument*>(opened)));
    const auto children = settingsToday.GetTree(DisplayPickFilterTreeType::CategoryTree)->GetChildren();
    ASSERT_EQ(children.size(), 1u);
    EXPECT_EQ(ObjectCast<IDisplayPickFilterGroupTreeNode>(children[0])->GetChildren().size(), 1u);
    const auto labels =
        ObjectCast<IDisplayPickFilterGroupTreeNode>(settingsToday.GetTree(DisplayPickFilterTreeType::SystemTypeTree)->GetChild(0))->GetChildren();
    // A label with a guid becomes an identity: the name in front is dropped and the guid is given
    // in braces. A label without one stays the text it was.
    EXPECT_EQ(ObjectCast<IDisplayPickFilterTreeNodeUniIdentityData>(labels[0]->GetNodeData())->GetValue().GetGuidString(), L"{" + guid + L"}");
    EXPECT_EQ(ObjectCast<IDisplayPickFilterTreeNodeStringData>(labels[1]->GetNodeData())->GetValue(), noGuid);
}
