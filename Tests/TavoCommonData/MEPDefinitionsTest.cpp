/*
 * Checks the tables of system classifications: names must be unique over three disciplines, and
 * water pipes must come under piping.
 */
#include "TavoCommonData/MEPDefinitions.h"

#include <gtest/gtest.h>

using namespace tavo;

TEST(MEPSystemClassificationDefinition, EveryClassificationOfADisciplineHasANameOfItsOwn)
{
    // Starts with the name given for an unknown value, so a classification that falls back to it
    // fails to insert, just like a duplicate. With 14, 20 and 20 entries this makes 55.
    std::set<std::wstring> names{MEPSystemClassificationDefinition::GetSystemClassificationName(MEPSystemClassification(-1))};
    for (const int discipline : {1, 2, 3})
        for (const auto& [classification, name] : MEPSystemClassificationDefinition::GetAvailableSystemClassificationList(discipline))
            EXPECT_TRUE(names.insert(name).second) << static_cast<int>(classification);
    EXPECT_EQ(names.size(), 1u + 14 + 20 + 20);
}

TEST(MEPSystemClassificationDefinition, WaterPipesOfBothDisciplinesBelongToPiping)
{
    const auto piping = MEPSystemClassificationDefinition::GetAvailableSystemClassificationListBySystemClassificationType(MEPSystemClassificationType::Piping);
    EXPECT_TRUE(piping.contains(MEPSystemClassification(13)) && piping.contains(MEPSystemClassification(21)));
    EXPECT_FALSE(piping.contains(MEPSystemClassification(10)) || piping.contains(MEPSystemClassification(41)));
}
