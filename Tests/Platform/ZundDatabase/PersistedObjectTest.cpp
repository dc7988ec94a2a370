/*
 * Checks what happens to the fields of persisted objects when they are saved, loaded, cloned,
 * exchanged or visited, and what the class schemas know about them. Most tests start from
 * Plant::MakeFull and compare the texts of whole objects, then look at single fields the text
 * can't vouch for, such as addresses and comparers. Schemas, upgrades and warnings sit in managers
 * shared by the whole program, so a test that registers something there also has to retire it.
 */
#include <gtest/gtest.h>

#include "Platform/ZundDatabase/Plant.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundFoundation/Text.h"

using namespace plant;
using namespace zund;

namespace
{
    OwnerPtr<Plant> SaveAndLoad(const Plant& plant)
    {
        return OwnerCast<Plant>(NdbObjectUtils::Load(NdbObjectUtils::Save(plant)));
    }

    // The warnings are kept in one shared manager, so a count of zero also needs none to be left
    // from earlier tests.
    size_t CountWarns()
    {
        return DebugMessageMgr::GetDebugMessageMgr()->GetDebugWarns().size();
    }

    // Every element id becomes a thousand greater.
    struct Renumbering : NdbFieldVisitor
    {
        // The id is passed by reference and changed in place. Invalid ids stay as they are, or "no
        // element" would turn into a number.
        void VisitElementId(ElementId& id) override
        {
            if (id.IsValid())
                id = ElementId(id.GetValue() + 1000);
        }
        void VisitObject(NdbObject&) override { ++Objects; }
        int Objects = 0;
    };
} // namespace

TEST(PersistedObject, EveryFieldComesBackFromItsSavedForm)
{
    const auto plant = Plant::MakeFull();
    const auto loaded = SaveAndLoad(*plant);
    ASSERT_TRUE(loaded);
    std::string withoutLostPart = ToText(*plant);
    // The null behind the first part isn't loaded again, so ",null" is cut from the expected text.
    withoutLostPart.erase(withoutLostPart.find(R"(,null],"Routes")"), 5);
    EXPECT_EQ(ToText(*loaded), withoutLostPart);
    EXPECT_EQ(loaded->Name(), plant->Name());
    EXPECT_EQ(loaded->Mask(), plant->Mask());
    EXPECT_EQ(loaded->MainValve(), nullptr);           // though a fresh one has it
    EXPECT_TRUE(loaded->Entrance().Heights().empty()); // likewise
    EXPECT_EQ(LabelOf(loaded->Parts()[0].get()), L"first");
    EXPECT_EQ(loaded->Flows().at(Spot(7, {0.5})), 3.0);
    EXPECT_EQ(CountWarns(), 0u);
}

TEST(PersistedObject, ACopyHasItsOwnObjects)
{
    const auto plant = Plant::MakeFull();
    const auto clone = OwnerCast<Plant>(NdbObjectUtils::Clone(*plant));
    ASSERT_TRUE(clone);
    EXPECT_EQ(ToText(*clone), ToText(*plant));
    // Equal text alone would also hold if both plants shared their parts, so the addresses have to
    // differ.
    EXPECT_NE(clone->Parts()[0], plant->Parts()[0]);

    const auto& part = *plant->Parts()[0];
    // Clones through the interface only, without naming Valve; the label shows that the concrete
    // object was copied.
    EXPECT_EQ(LabelOf(ObjectCast<IPart>(part.GetCloneBehavior()->Clone(part).get())), L"first");
}

TEST(PersistedObject, SetsKeepTheirTolerance)
{
    const auto plant = Plant::MakeFull();
    const auto loaded = SaveAndLoad(*plant);
    const auto clone = OwnerCast<Plant>(NdbObjectUtils::Clone(*plant));
    // Swaps the contents of the loaded and the cloned plant, so the tolerance must have come
    // through loading, cloning and exchanging.
    NdbObjectUtils::ExchangeState(*loaded, *clone);
    for (Plant* const each : {plant.get(), loaded.get(), clone.get()})
    {
        // With the tolerance of 0.5, 20.3 counts as 20.0, since 20.0 < 19.8 is false, and so is
        // 20.3 < 19.5. Had the comparer fallen back to 0, the value would be inserted.
        EXPECT_FALSE(each->Sizes().insert(20.3).second);
        EXPECT_EQ(each->Sizes(), SizeSet({10.0, 20.0}, NearlyLess{0.5}));
    }
}

TEST(PersistedObject, ExchangedObjectsStayWhereTheyAre)
{
    const auto live = Plant::MakeFull();
    const auto before = OwnerCast<Plant>(NdbObjectUtils::Clone(*live));
    const std::string stateBefore = ToText(*live);
    // These addresses are compared after both exchanges: contents move between the objects, but
    // parts at the same index or key stay where they are.
    IPart* const part = live->Parts()[0].get();
    IPart* const partInMap = live->PartsByLabel()[L"a"].get();

    ObjectCast<Valve>(part)->Label() = L"changed";
    ObjectCast<Valve>(partInMap)->Label() = L"changed too";
    live->Parts().push_back(Valve::Make(L"new"));
    live->PartsByLabel()[L"b"] = Valve::Make(L"new");
    live->Flow() = 7;
    const std::string stateAfter = ToText(*live);

    // The exchange works both ways: afterwards "before" holds the changed state, and the same call
    // again brings it back, like undo and redo.
    NdbObjectUtils::ExchangeState(*live, *before);
    EXPECT_EQ(ToText(*live), stateBefore);
    EXPECT_EQ(live->Parts()[0].get(), part);
    EXPECT_EQ(live->PartsByLabel()[L"a"].get(), partInMap);

    NdbObjectUtils::ExchangeState(*live, *before);
    EXPECT_EQ(ToText(*live), stateAfter);
    EXPECT_EQ(live->Parts()[0].get(), part);
    EXPECT_EQ(LabelOf(part), L"changed");
}

TEST(PersistedObject, AVisitorChangesIdsWhereverTheyStand)
{
    const auto plant = Plant::MakeFull();
    Renumbering renumbering;
    NdbObjectUtils::VisitState(*plant, renumbering);
    EXPECT_EQ(plant->Entrance().LevelId(), ElementId(1003));
    // Goes down two levels, from the part to its inner valve, whose id 8 has become 1008.
    EXPECT_EQ(ObjectCast<Valve>(ObjectCast<Valve>(plant->Parts()[0].get())->Inner().get())->SystemId(), ElementId(1008));
    EXPECT_EQ(plant->Routes()[0][1].LevelId(), ElementId(1002));
    // Ids that are map keys change too. The size of 2 shows that the entries for 7 and 9 did not
    // stay behind.
    EXPECT_TRUE(plant->Labels().contains(ElementId(1007)) && plant->Labels().contains(ElementId(1009)) && plant->Labels().size() == 2);
    EXPECT_EQ(plant->Flows().at(Spot(1007, {0.5})), 3.0); // found under its new hash
    // The entrance, the part and its inner valve, two spots in the routes, the part in the map,
    // and the spot that is a key in Flows make 7. The plant itself is not counted, and MainValve
    // is null.
    EXPECT_EQ(renumbering.Objects, 7);
}

TEST(PersistedObject, VisitingLeavesHashMapsInTheirOrder)
{
    Plant plant;
    // SpotHash looks only at the level, so the 100 keys share 7 hashes, with 14 or 15 keys each.
    // Refilling the map could reorder such keys, and a visitor that changes nothing must not cause
    // that.
    for (int i = 0; i < 100; ++i)
        plant.Flows()[Spot(i % 7, {double(i)})] = i;
    const std::string before = ToText(plant);
    NdbFieldVisitor visitor;
    NdbObjectUtils::VisitState(plant, visitor);
    EXPECT_EQ(ToText(plant), before);
}

TEST(PersistedObject, LoadingForgivesWhatItCantUse)
{
    auto node = std::make_shared<NdbObjectMemoryModelGroupNode>();
    node->Class = Plant::GetClassId();
    // A text for a double and 256 for a uint8_t can't be taken over, so both fields keep what the
    // constructor gave them: 1.5 and 0. Each of the two is named in a warning.
    node->SetProperty(L"Flow", L"3");
    node->SetProperty(L"Byte", 256);
    node->SetProperty(L"Gone", L"of a class that had it once");
    node->SetProperty(L"Count", 4);
    auto unknown = std::make_shared<NdbObjectMemoryModelGroupNode>();
    unknown->Class = ClassId(Guid{9, 9});
    node->SetProperty(L"Parts", NdbValue::Array{NdbValue::Object(unknown), NdbObjectUtils::Save(*Valve::Make(L"known"))});

    const auto plant = OwnerCast<Plant>(NdbObjectUtils::Load(NdbValue::Object(node)));
    ASSERT_TRUE(plant);
    EXPECT_EQ(plant->Flow(), 1.5);
    EXPECT_EQ(plant->Byte(), 0);
    EXPECT_EQ(plant->Count(), 4);
    EXPECT_EQ(LabelOf(plant->MainValve().get()), L"main"); // not stored: as the constructor gives it
    ASSERT_EQ(plant->Parts().size(), 2u);
    // The part of unknown class leaves a null in its place, so the known one stays at index 1.
    EXPECT_EQ(plant->Parts()[0], nullptr);
    EXPECT_EQ(LabelOf(plant->Parts()[1].get()), L"known");

    const auto& warns = DebugMessageMgr::GetDebugMessageMgr()->GetDebugWarns();
    ASSERT_EQ(warns.size(), 3u);
    EXPECT_NE(warns[0].Message.find(L"Plant.Flow"), std::wstring::npos);
    EXPECT_NE(warns[1].Message.find(L"Plant.Byte"), std::wstring::npos);
}

TEST(ClassSchema, FieldsStandInTheirOrderAndTheParentsFirst)
{
    const NdbClassSchema* const schema = NdbClassSchemaLibraryOfCode::GetInstance()->FindClassSchema(Plant::GetClassId());
    ASSERT_TRUE(schema);
    EXPECT_EQ(schema->GetParentName(), L"plant::Room");
    EXPECT_EQ(schema->GetName(), L"Plant");
    // 19 fields are Plant's own. With Name and MainValve from Room there are 21, so the first own
    // field, IsOpen, has index 2 in the full list.
    EXPECT_EQ(schema->GetPropertySchemas().size(), 19u);
    EXPECT_EQ(schema->GetPropertySchemas()[12].TypeText, L"zund::NdbVector<zund::OwnerPtr<IPart>>");
    ASSERT_EQ(schema->GetAllPropertySchemas().size(), 21u);
    EXPECT_EQ(schema->GetAllPropertySchemas()[0]->Name, L"Name");
    EXPECT_EQ(schema->GetAllPropertySchemas()[2]->Name, L"IsOpen");
    // Reports any assert recorded so far as a failure of this test.
    for (const AssertRecord& record : AssertHelper::GetInstance()->GetAsserts())
        ADD_FAILURE() << ToUtf8(record.Message) << " in " << record.File;
}

TEST(ClassSchema, ARetiredModuleIsForgottenUntilItRegistersAgain)
{
    auto* const library = NdbClassSchemaLibraryOfCode::GetInstance();
    const ClassId classId(Guid{5, 5});
    const NdbObjectMemoryModelGroupNode stored;
    // Registers the same module with three managers: a class, a change to version 2 and a document
    // upgrader. The single RetireModule call below has to clear all of them.
    const auto load = [&] {
        const auto creator = []() -> OwnerPtr<NdbObject> { return std::make_unique<Valve>(); };
        library->CreateClassSchema(NdbObject::GetClassId(), classId, L"zund::NdbObjectSchematic", L"Valve", creator, Guid(), L"AddIn", sizeof(Valve));
        NdbUpgradeManager::GetInstance()->InsertClassSchemaChange(classId, NdbClassSchemaChange(2), "AddIn");
        NdbDocUpgradeManager::GetInstance()->AddDocUpgrader(std::make_unique<NdbDocUpgrader>(Guid{6, 6}, L"", nullptr), "AddIn");
    };
    const size_t count = library->GetClassSchemas().size();
    // The second round shows that nothing left from the first stands in the way of registering
    // again.
    for (int i = 0; i < 2; ++i)
    {
        load();
        EXPECT_TRUE(NdbUpgradeManager::GetInstance()->LoadObject(classId, 1, stored));
        library->RetireModule(L"AddIn");
        EXPECT_FALSE(NdbUpgradeManager::GetInstance()->LoadObject(classId, 1, stored));
        // The version falls back from 2 to 1 because the change was forgotten along with the
        // class.
        EXPECT_EQ(NdbUpgradeManager::GetInstance()->GetCurrentVersion(classId), 1u);
        EXPECT_TRUE(NdbDocUpgradeManager::GetInstance()->GetDocUpgraders().empty());
        EXPECT_EQ(library->GetClassSchemas().size(), count);
    }
    EXPECT_TRUE(SaveAndLoad(*Plant::MakeFull())); // other modules' classes go on
}
