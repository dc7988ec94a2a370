/*
 * Checks how the routing rules of a pipe type choose a part for given diameters, and what becomes
 * of the rules when they are refused, edited, undone or saved. A rule ties a size range to a part
 * id; a query goes through one group in order and returns the first part that fits, or an invalid
 * id. The fixture makes a pipe type without rules, and its tests set the ones they need before
 * they query. The last test covers size ranges on their own.
 */
#include "TavoModel/Rules/RoutingPreferenceManager.h"

#include <filesystem>

#include <gtest/gtest.h>
#include <unistd.h>

#include "Support/ProjectDocument.h"
#include "Support/SmallNetwork.h"
#include "TavoModel/Rules/RoutingPreferenceRule.h"
#include "TavoModelInterface/IPipeSegment.h"
#include "TavoModelInterface/IPipeSettings.h"
#include "TavoModelInterface/IPipeType.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;
using Group = RoutingPreferenceRuleGroupType;

namespace
{
    class RoutingPreferenceManagerTest : public testing::Test
    {
    protected:
        IRoutingPreferenceManager& GetManager() { return *m_pType->GetRoutingPreferenceManager(); }
        const IRoutingPreferenceManager& GetConstManager() const { return *std::as_const(*m_pType).GetRoutingPreferenceManager(); }
        ElementId FindSegment(double diameter) const { return GetConstManager().GetMepPartId(Group::Segments, {{diameter}}); }
        // The part type is attached to the instance type as external data, which takes ownership
        // of it. Its number goes into the name, so different part types get different names.
        ElementId AddFittingType(FittingPartType partType)
        {
            IInstanceType* const type = FamilyLibrary::AddInstanceType(m_pFamily, L"Fitting" + std::to_wstring(static_cast<int>(partType)));
            auto data = std::make_unique<sample::SmallFittingType>();
            data->SetPartType(partType);
            type->GetExternalDataComponent()->SetExternalData(TavoExternalDataKey::MepInstanceType, std::move(data));
            return type->GetElementId();
        }
        static IFamily* LoadFamily(IDocument* document)
        {
            FamilyDefinition definition;
            definition.Name = L"Fittings";
            FamilyLibrary::Register(L"Fittings", std::move(definition));
            return FamilyLibrary::Load(document, L"Fittings");
        }

        ProjectDocument m_Document;
        // The order of these members counts, as later ones use earlier ones. A new document has to
        // bring at least two pipe segments, or at() throws before the test begins.
        const std::vector<IElement*> m_Segments = m_Document->GetElementsByCategory(TavoCategoryUniIdentities::BICU_PIPE_SEGMENT);
        const ElementId m_First = m_Segments.at(0)->GetElementId(), m_Second = m_Segments.at(1)->GetElementId();
        IFamily* const m_pFamily = LoadFamily(m_Document);
        IPipeType* m_pType = IPipeType::Create({m_Document, L"Pipes", {}});
    };
} // namespace

TEST_F(RoutingPreferenceManagerTest, TakesTheFirstPartWhoseRangeHoldsAllDiameters)
{
    const ElementId gone(987654);
    const double max = Constants::MAX_MODEL_SIZE;
    // In these rules the upper bound comes first, then the lower one, then the part. The third
    // rule runs from 80 to 30 and so holds no diameter, but SetRules still takes it.
    ASSERT_TRUE(GetManager().SetRules({{Group::Segments, {{100, 20, gone}, {50, 20, m_First}, {30, 80, m_First}, {100, 0, m_Second}}}, //
                                       {Group::Elbows, {{max, -max, m_First}}}}));
    const auto find = [&](Group group, const std::vector<RoutingCondition>& diameters) { return GetConstManager().GetMepPartId(group, diameters); };

    EXPECT_EQ(find(Group::Segments, {20.0}), m_First) << "both ends of the range belong to it; a part that is gone is passed over";
    EXPECT_EQ(find(Group::Segments, {50.0}), m_First);
    EXPECT_EQ(find(Group::Segments, {50.1}), m_Second);
    // One range has to hold both diameters: 20 to 50 holds 25 but not 80, so 0 to 100 is chosen.
    EXPECT_EQ(find(Group::Segments, {25.0, 80.0}), m_Second);
    // Without a diameter no range can fail, so the first part that exists is taken.
    EXPECT_EQ(find(Group::Segments, {}), m_First);
    EXPECT_FALSE(find(Group::Segments, {100.1}).IsValid());
    EXPECT_EQ(find(Group::Elbows, {5000.0}), m_First) << "a rule for all sizes";
    EXPECT_FALSE(find(Group::Crosses, {50.0}).IsValid());
    EXPECT_FALSE(find(Group::Invalid, {50.0}).IsValid());
}

TEST_F(RoutingPreferenceManagerTest, ChoosesTeesOrTapsForJunctions)
{
    const ElementId elbow = AddFittingType(FittingPartType::Elbow), tap = AddFittingType(FittingPartType::Tap), wye = AddFittingType(FittingPartType::Wye);
    // The ranges are equal, so the kind of part decides. The segment and the elbow come first and
    // must be passed over, as neither makes a junction.
    ASSERT_TRUE(GetManager().SetRules({{Group::Junctions, {{100, 0, m_First}, {100, 0, elbow}, {100, 0, tap}, {100, 0, wye}}}}));

    EXPECT_EQ(m_pType->GetTeeTypeId({{50.0}}), wye);
    EXPECT_EQ(GetConstManager().GetTapPartId({{50.0}}), tap);
    // The preference changes the answer for a tee from the wye to the tap; the answer for a tap
    // stays the same.
    m_pType->SetPreferredJunctionType(PreferredJunctionType::Tap);
    EXPECT_EQ(m_pType->GetTeeTypeId({{50.0}}), tap);
    EXPECT_EQ(GetConstManager().GetTapPartId({{50.0}}), tap);
    const std::vector<RoutingCondition> threeEnds(3, 50.0);
    EXPECT_EQ(GetConstManager().GetMepPartId(Group::Junctions, threeEnds), wye) << "a tap joins no ends";
}

TEST_F(RoutingPreferenceManagerTest, RefusedRulesLeaveTheOldOnes)
{
    ASSERT_TRUE(GetManager().SetRules({{Group::Segments, {{50, 0, m_First}}}}));
    // The first of these rules is valid, but the invalid part id in the second refuses the whole
    // set, so m_Second must not be found later.
    EXPECT_FALSE(GetManager().SetRules({{Group::Segments, {{50, 0, m_Second}, {100, 0, ElementId()}}}}));
    EXPECT_FALSE(GetManager().AddRule(Group::Segments, nullptr));
    // One rule is held, at index 0, so position 2 lies beyond the end.
    EXPECT_FALSE(GetManager().AddRule(Group::Segments, RoutingPreferenceRule::Create(m_Second, L""), 2));
    EXPECT_FALSE(GetManager().AddRule(Group::Segments, RoutingPreferenceRule::Create(m_Second, L""), -1));
    EXPECT_FALSE(GetManager().RemoveRule(Group::Segments, 1));
    EXPECT_EQ(GetConstManager().GetNumberOfRules(Group::Segments), 1);
    EXPECT_EQ(FindSegment(40), m_First);

    const size_t count = m_Document->GetAllElements().size();
    EXPECT_FALSE(IPipeType::Create({m_Document, L"Other pipes", {nullptr, {}, {{Group::Elbows, {{50, 0, ElementId()}}}}}}));
    EXPECT_EQ(m_Document->GetAllElements().size(), count) << "a type that can't be made leaves no element";
}

TEST_F(RoutingPreferenceManagerTest, RulesGoWithTheirPartAndComeBackWithUndo)
{
    // The first segment is used in two groups, and deleting it has to remove its rules from both.
    ASSERT_TRUE(GetManager().SetRules({{Group::Segments, {{50, 0, m_First}, {100, 0, m_Second}}}, {Group::Elbows, {{50, 0, m_First}}}}));
    const auto transact = [&](const auto& change) {
        const auto transaction = IUserTransaction::Create(m_Document, L"Rules", false);
        change();
        transaction->Commit();
    };

    transact([&] { m_Document->DeleteElement(m_First); });
    EXPECT_EQ(GetConstManager().GetNumberOfRules(Group::Segments), 1);
    EXPECT_EQ(GetConstManager().GetNumberOfRules(Group::Elbows), 0);
    EXPECT_EQ(FindSegment(40), m_Second);
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(FindSegment(40), m_First);

    // Edits the range inside the stored rule, without SetRules. As 40 is above the new limit of
    // 30, the second rule answers, and the undo has to reach into the rule to bring 50 back.
    transact([&] { GetManager().GetRule(Group::Segments, 0)->GetCriterion(0)->SetMaximumSize(30); });
    EXPECT_EQ(FindSegment(40), m_Second);
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(FindSegment(40), m_First);
}

TEST_F(RoutingPreferenceManagerTest, SavedDocumentsKeepRulesAndSizes)
{
    ASSERT_TRUE(GetManager().SetRules({{Group::Segments, {{50, 0, m_First}, {100, 0, m_Second}}}}));
    // The process id keeps test runs at the same time from sharing a file.
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("routing" + std::to_string(getpid()));
    ASSERT_TRUE(ProjectDocument::GetManager().SaveDocument(m_Document, path.wstring()));
    const ProjectDocument opened(ProjectDocument::GetManager().OpenDocument(path.wstring(), false));
    // Removed at once, so a failing ASSERT further down can't leave the file behind.
    std::filesystem::remove(path);

    const IPipeType* const type = TavoAndZundElementConverter::ToPipeType(std::as_const(*opened).GetElement(m_pType->GetElementId()));
    ASSERT_TRUE(type);
    EXPECT_EQ(type->GetRoutingPreferenceManager()->GetMepPartId(Group::Segments, {{60.0}}), m_Second);
    IPipeSegment* const segment = TavoAndZundElementConverter::ToPipeSegment(opened->GetElement(m_Second));
    EXPECT_EQ(segment->GetMepSizes().size(), 17u);
    EXPECT_TRUE(segment->DeleteMepSize(65));
    EXPECT_FALSE(IPipeSettings::GetPipeSettings(opened)->AddSlope(0.6));
}

TEST(PrimarySizeCriterionTest, KnowsWhichRangesAreValid)
{
    EXPECT_TRUE(PrimarySizeCriterion::All().IsValid());
    // Here the lower bound comes first, unlike in the rule lists above. A single size, 50 to 50,
    // is a valid range; one that runs backwards or starts at -5 isn't.
    EXPECT_TRUE(PrimarySizeCriterion(0, 100).IsValid());
    EXPECT_TRUE(PrimarySizeCriterion(50, 50).IsValid());
    EXPECT_FALSE(PrimarySizeCriterion::None().IsValid());
    EXPECT_FALSE(PrimarySizeCriterion(80, 50).IsValid());
    EXPECT_FALSE(PrimarySizeCriterion(-5, 50).IsValid());

    PrimarySizeCriterion criterion(20, 100);
    // The setter refuses a minimum of 0, although a range constructed from 0 is valid. Both
    // refusals must leave 20 to 100 in place.
    EXPECT_FALSE(criterion.SetMinimumSize(0));
    EXPECT_FALSE(criterion.SetMaximumSize(-5));
    const PrimarySizeCriterion same(20, 100);
    EXPECT_TRUE(criterion.IsEqual(&same));
    EXPECT_FALSE(criterion.IsEqual(nullptr));
}
