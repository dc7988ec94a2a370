/*
 * Parses GUID texts into identities and back: ClassId accepts blanks, either case and missing
 * braces, while GuidUtils::FromString turns malformed text into the invalid GUID.
 */
#include "ZundFoundation/Identity.h"

#include <gtest/gtest.h>

using namespace zund;

TEST(Identity, TextsOfOneGuidAreEqualWhateverBlanksAndCase)
{
    const ClassId id(L"D478287A - 2FDD - 4EFD - AE8B - AFCEF9C68364");
    EXPECT_EQ(id, ClassId(L"d478287a-2fdd -4efd- ae8b-afcef9c68364"));
    EXPECT_EQ(UniIdentity(id.GetGuid()).GetGuidString(), L"{D478287A-2FDD-4EFD-AE8B-AFCEF9C68364}");
    EXPECT_EQ(GuidUtils::FromString(L"{d478287a-2fdd-4efd-ae8b-afcef9c68364}"), id.GetGuid());
}

TEST(Identity, ATextThatIsNoGuidGivesTheInvalidOne)
{
    // In turn: empty, no braces, one digit short, a G among the digits, a 0 where the first dash
    // belongs.
    for (const wchar_t* const text : {L"", L"D478287A-2FDD-4EFD-AE8B-AFCEF9C68364", L"{D478287A-2FDD-4EFD-AE8B-AFCEF9C6836}", L"{D478287G-2FDD-4EFD-AE8B-AFCEF9C68364}",
                                      L"{D478287A02FDD-4EFD-AE8B-AFCEF9C68364}"})
        EXPECT_EQ(GuidUtils::FromString(text), GuidUtils::GetInvalid()) << GuidUtils::ToString(GuidUtils::FromString(text)).size();
}
