/*
 * Checks how objects stored by older versions of a class are brought up to date on loading, and in
 * what order the steps for a whole document run. The first test registers two versions for Plant
 * and loads lines that claim to be of version 1, 2 or 3. The second builds a small graph of steps
 * that only append their number to a text, so the text shows the order.
 */
#include <gtest/gtest.h>

#include "Platform/ZundDatabase/Plant.h"
#include "ZundDatabase/NdbText.h"
#include "ZundDatabase/NdbUpgrade.h"

using namespace plant;
using namespace zund;

namespace
{
    // Version 2 adds a word that version 3 deletes again; 3 renames "Title", and its upgrader makes the count of the old word.
    void InsertVersionsOfPlant()
    {
        NdbClassSchemaChange third(3);
        third.AddPropertyChange(NdbDeletePropertyChange(L"Word"));
        third.AddPropertyChange(NdbRenamePropertyChange(L"Title", L"Name"));
        third.AddPropertyChange(NdbAddPropertyChange(L"Count"));
        third.AddPropertyChange(NdbAddPropertyChange(L"Flow"));
        // Reads from the old node, where "Word" still exists although this version deletes it, and
        // writes to the new one. The chain stops at the first failure: without a word, neither
        // Count nor Labels is set.
        third.AddCustomizedUpgrader([](const NdbObjectMemoryModelGroupNode* oldNode, NdbObjectMemoryModelGroupNode* newNode) {
            std::wstring word;
            return NdbCustomUpgraderPropertyGetter<std::wstring>::GetPropertyValue(oldNode, L"Word", word) &&
                   NdbCustomUpgraderPropertySetter<int32_t>::SetPropertyValue(newNode, L"Count", static_cast<int32_t>(word.size())) &&
                   NdbCustomUpgraderPropertySetter<LabelMap>::SetPropertyValue(newNode, L"Labels", {{ElementId(1), {word}}}) &&
                   NdbCustomUpgraderPropertySetter<int32_t>::SetPropertyValue(newNode, L"Word", 1);
        });
        NdbClassSchemaChange second(2);
        second.AddPropertyChange(NdbAddPropertyChange(L"Word"));
        // Inserted in the wrong order, the third before the second; objects must still pass
        // through them by version number.
        NdbUpgradeManager::GetInstance()->InsertClassSchemaChange(Plant::GetClassId(), third);
        NdbUpgradeManager::GetInstance()->InsertClassSchemaChange(Plant::GetClassId(), second);
    }

    // Puts the version into a class table and reads one line with it. The short name "P" stands
    // for Plant only through the id in that table. Gives null if the line can't be read.
    OwnerPtr<Plant> LoadLine(const std::string& version, const std::string& line)
    {
        NdbTextReader reader;
        EXPECT_TRUE(reader.ReadClassTable(R"({"P":{"Id":"{0B1DB2D0-0B5A-4E0A-8C0C-6A8A6B0A0004}","Version":)" + version + "}}"));
        const auto value = reader.Read(line);
        EXPECT_TRUE(value) << reader.GetError();
        return value ? OwnerCast<Plant>(NdbObjectUtils::Load(*value)) : nullptr;
    }
} // namespace

TEST(Upgrade, StoredObjectsGoThroughAllLaterVersions)
{
    InsertVersionsOfPlant();
    EXPECT_EQ(NdbUpgradeManager::GetInstance()->GetCurrentVersion(Plant::GetClassId()), 3u);

    const auto second = LoadLine("2", R"({"Class":"P","Title":"old","Word":"four","Byte":3})");
    ASSERT_TRUE(second);
    EXPECT_EQ(second->Name(), L"old");
    // The length of "four", computed by the upgrader of version 3.
    EXPECT_EQ(second->Count(), 4);
    EXPECT_EQ(second->Flow(), 1.5);                           // added without a value
    EXPECT_EQ(second->Labels().at(ElementId(1))[0], L"four"); // empty maps are not stored, yet an upgrader can fill them

    const auto first = LoadLine("1", R"({"Class":"P","Title":"older"})"); // its upgrader finds no word, and fails
    ASSERT_TRUE(first);
    // The rename takes effect even though the upgrader of the same version fails.
    EXPECT_EQ(first->Name(), L"older");
    EXPECT_EQ(first->Count(), 0);

    // The line already claims the current version, so no rename runs. "Title" is then no known
    // field, and Name keeps its default.
    EXPECT_EQ(LoadLine("3", R"({"Class":"P","Title":"no field of version 3"})")->Name(), L"room");
}

TEST(Upgrade, DocumentStepsFollowTheirPredecessors)
{
    std::string ran;
    // The id is captured by value because the step runs long after this call, while all steps
    // share the one text they append to.
    const auto add = [&](uint64_t id, std::vector<uint64_t> predecessors) {
        auto upgrader = std::make_unique<NdbDocUpgrader>(Guid{0, id}, L"", [&ran, id](void*) { ran += std::to_string(id); });
        for (const uint64_t predecessor : predecessors)
            upgrader->AddPreId(Guid{0, predecessor});
        NdbDocUpgradeManager::GetInstance()->AddDocUpgrader(std::move(upgrader), "DocumentSteps");
    };
    add(1, {3});
    add(2, {});
    add(3, {2, 77}); // nobody registers 77
    add(4, {5});     // a ring
    add(5, {4});
    add(6, {1});
    // Step 6 counts as done and is not run again, although its predecessor 1 runs only now.
    std::set<Guid> had{{0, 6}};
    NdbDocUpgradeManager::GetInstance()->UpgradeDocument(nullptr, had);
    // 2 waits for nothing and comes first. 3 follows, since the unregistered 77 doesn't hold it
    // up, and then 1, which waited for 3. 4 and 5 wait for each other, so neither runs, and
    // neither is entered in the set below.
    EXPECT_EQ(ran, "231");
    EXPECT_EQ(had, (std::set<Guid>{{0, 1}, {0, 2}, {0, 3}, {0, 6}}));
    // The manager is shared by the program, so these steps are taken out again.
    NdbClassSchemaLibraryOfCode::GetInstance()->RetireModule(L"DocumentSteps");
}
