/*
 * Guards the identities of parameters, categories and units against duplicates and accidental
 * change. Uniqueness is tested by inserting into sets, which drop repeats, and stability by
 * comparing samples with fixed GUIDs or GUIDs derived from fixed names.
 */
#include <set>

#include <gtest/gtest.h>

#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/Units.h"

using namespace tavo;

// Identities are stored in documents: two that are equal, or one that changes, would mix up what was saved.
TEST(Identities, NoTwoParametersShareAUidOrAName)
{
    std::set<zund::UniIdentity> uids;
    std::set<std::wstring> names;
    size_t count = 0;
// The table expands this macro once per entry, so new parameters are covered without touching the
// test. A repeated uid or name leaves its set smaller than count.
#define TAVO_PARAMETER(Name, ...)                                                                                                                              \
    uids.insert(GetParamDef_##Name()->GetUid());                                                                                                               \
    names.insert(GetParamDef_##Name()->GetName());                                                                                                             \
    ++count;
#include "TavoModelInterface/ParameterTable.inc"
#undef TAVO_PARAMETER
    EXPECT_EQ(uids.size(), count);
    EXPECT_EQ(names.size(), count);
}

TEST(Identities, CategoriesFormATree)
{
    const auto& codes = TavoCategoryUniIdentities::GetCategoryCodes();
    // The root is entered first, so no category can reuse its identity.
    std::set<zund::UniIdentity> uids{TavoCategoryUniIdentities::BICU_TAVO};
    for (const auto& [code, uid] : codes)
    {
        EXPECT_TRUE(uids.insert(uid).second) << code;
        // Three digits make up each level: 2001003 has parent 2001000, whose parent is 2000000. A
        // top code yields itself and passes.
        const int32_t parent = code % 1000 ? code / 1000 * 1000 : code / 1000000 * 1000000;
        EXPECT_TRUE(codes.contains(parent)) << code;
    }
}

TEST(Identities, StayAsStored)
{
    EXPECT_EQ(TavoCategoryUniIdentities::BICU_CONDUIT_CURVE.GetGuidString(), L"{2A02AAB0-EF75-4F59-A98D-FC4CEEF6A312}");
    EXPECT_EQ(TavoCategoryUniIdentities::BICU_PLUMBING.GetGuid(), zund::GuidUtils::FromName("BICU_PLUMBING"));
    EXPECT_EQ(GetUnitUid_TavoLength().GetGuid(), zund::GuidUtils::FromName("TavoUnitLength"));
    // Adding or removing a unit type means updating this number.
    EXPECT_EQ(TavoUnitDefinitionUtils::GetAllTavoUnitTypes().size(), 46u);
}
