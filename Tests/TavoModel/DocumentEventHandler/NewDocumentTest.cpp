// What the module gives to new documents and to new views.
#include <gtest/gtest.h>

#include "Support/ProjectDocument.h"
#include "TavoModel/GraphicsStyle/TavoGraphicsStyleAndMaterialSettingManager.h"
#include "TavoModelInterface/IUnitConverterManager.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundGraphics/GraphicsStyle.h"
#include "ZundModel/Categories.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;
using Uids = TavoCategoryUniIdentities;

namespace
{
    // Gives null for a category that has no style, which lets a test ask for the absence of one.
    // Callers that expect a style use the result directly.
    OwnerPtr<IGraphicsStyleData> GetStyle(const IDocument& document, const UniIdentity& category)
    {
        const ElementId id = document.GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(category);
        const auto* const style = ObjectCast<IGraphicsStyle>(document.GetElement(id));
        return style ? style->GetGraphicsStyleData() : nullptr;
    }
} // namespace

TEST(NewDocument, HasTheCategoriesOfTheProductWithTheirStyles)
{
    const ProjectDocument document;
    const IUidTree* const tree = ICategoryLibrary::Get(document)->GetUiTree();
    // The product's own category hangs directly below the root, and the categories of the trades
    // below that.
    EXPECT_EQ(tree->GetParentUid(Uids::BICU_TAVO), tree->GetRootUid());
    EXPECT_EQ(tree->GetParentUid(Uids::BICU_PLUMBING), Uids::BICU_TAVO);
    EXPECT_EQ(tree->GetParentUid(Uids::BICU_COILPIPE_CURVE), Uids::BICU_HVAC);
    EXPECT_EQ(tree->GetParentUid(Uids::BICU_ELECTRICAL_INTELL_LIGHTMODULE), Uids::BICU_ELECTRICAL_COMPONENT);
    // Counts all levels below the product's category, so adding or removing a category anywhere in
    // that branch changes this number.
    EXPECT_EQ(tree->GetDescendantUids(Uids::BICU_TAVO).size(), 137u);

    EXPECT_EQ(GetStyle(*document, Uids::BICU_PIPE_CURVE)->GetColor(), Color(0, 255, 0, 255));
    EXPECT_EQ(GetStyle(*document, Uids::BICU_PROVISION_VOID_OPENING)->GetNumber(), 0.5);
    EXPECT_EQ(GetStyle(*document, Uids::BICU_PIPING_SYSTEM)->GetColor(), Color::Gray);
    // The general system category has no style, though the piping system above does: a style has
    // to be given category by category.
    EXPECT_FALSE(GetStyle(*document, Uids::BICU_SYSTEM));
    EXPECT_EQ(GetStyle(*document, BuiltInCategoryUniIdentities::BICU_DRAWING_VIEWPORT)->GetViewportSetting(), 2);
    // The category at the top only groups the others, so it is not among those with settings.
    EXPECT_EQ(TavoGraphicsStyleAndMaterialSettingManager::GetCategoryUidSet().count(Uids::BICU_TAVO), 0u);
}

TEST(NewDocument, ItsViewsStartWithFullDetail)
{
    const ProjectDocument document;
    // Nothing is set on the view after this, so the values checked below come from its creation.
    const IModelView* const view = IModelView::Create(document, IModelView::PlanViewType, L"1F");
    EXPECT_EQ(view->GetDetailLevel(), 2);
    // The parameter is found by the uid of its definition, not by its name.
    EXPECT_EQ(view->GetElementParameters()->GetParameterByUid(GetParamDef_DisciplineModeParameter()->GetUid())->GetValueAsInt(), 1);
    EXPECT_TRUE(view->GetElementParameters()->HasParameter(GetParamDef_SpaceSeparationScheme()->GetUid()));
}

TEST(NewDocument, ShowsTheValuesOfEveryUnitType)
{
    const ProjectDocument document;
    const IUnitConverterManager* const manager = IUnitConverterManager::Get(document);
    // Goes through the full list of unit types, so a type added there without a converter fails
    // here; the name tells which one.
    for (const auto& [unitType, name] : TavoUnitDefinitionUtils::GetAllTavoUnitTypes())
        EXPECT_TRUE(manager->HasUnitConverter(unitType)) << testing::PrintToString(name);
    // 3500 is 3.5 kW, shown without decimals and rounded up to 4.
    EXPECT_EQ(manager->GetUnitConverter(GetUnitUid_TavoHeatingLoad())->GetDisplayStringByValue(3500, -1, false), L"4 kW");
}
