/*
 * Checks the text helpers: number and printf-style formatting, trimming, reading booleans,
 * comparison without case, and conversion between wide text and UTF-8. The cases sit mostly at the
 * edges, such as rounding to zero, very long results and malformed bytes.
 */
#include "ZundFoundation/Text.h"

#include <gtest/gtest.h>

using namespace zund;

TEST(Text, NumbersAreWrittenWithoutNeedlessZeros)
{
    // Digits is the most decimals written. Zeros go only after the point, so 300 and 1000 keep
    // theirs, and -0.0004 at 3 digits becomes 0 without a sign.
    const struct
    {
        double Value;
        int Digits;
        const wchar_t* Text;
    } cases[] = {{300, 0, L"300"},  {12.5, 2, L"12.5"}, {25, 3, L"25"},      {1.005, 1, L"1"},
                 {0.0004, 3, L"0"}, {-0.0004, 3, L"0"}, {-2.50, 2, L"-2.5"}, {1000, 2, L"1000"}};
    for (const auto& [value, digits, text] : cases)
        EXPECT_EQ(StringUtil::ToWString(value, digits), text);
    const double length = 1234.5678901234567;
    // With 20 digits allowed, the text must be exact enough to read back as the same double.
    EXPECT_EQ(std::stod(StringUtil::ToWString(length, 20)), length);
    // 1e300 has 301 digits before the point, so a small fixed buffer would not do.
    EXPECT_EQ(StringUtil::ToWString(1e300, 20).size(), 301u);
}

TEST(Text, FormattedTextsMayBeLong)
{
    EXPECT_EQ(StringUtil::FormatWString(L"当前Curve的长度 %f 容许值(%f, %f)", 1.5, 2.0, 3.0), L"当前Curve的长度 1.500000 容许值(2.000000, 3.000000)");
    const std::wstring longText(5000, L'管');
    EXPECT_EQ(StringUtil::FormatWString(L"%ls", longText.c_str()), longText);
}

TEST(Text, BlanksAndCase)
{
    EXPECT_EQ(StringUtil::TrimSpace(L" \t a b\n"), L"a b");
    EXPECT_EQ(StringUtil::TrimSpace(L"  "), L"");
    EXPECT_TRUE(StringUtil::ToBool(L"TRUE") && StringUtil::ToBool(L"1"));
    EXPECT_FALSE(StringUtil::ToBool(L"") || StringUtil::ToBool(L"0"));
    EXPECT_EQ(StrICmp(L"Pipe", L"pIPE"), 0);
    // A text that is the beginning of the other sorts first.
    EXPECT_LT(StrICmp(L"pip", L"PIPE"), 0);
    EXPECT_GT(StrICmp(L"Z", L"a"), 0);
}

TEST(Text, Utf8AndBack)
{
    // These sit at the borders of the UTF-8 lengths: U+07FF is the last with two bytes, U+0800 to
    // U+FFFF take three, U+10000 to U+10FFFF four.
    const std::wstring text = L"a\u00E9\u07FF\u0800管\uFFFF\U00010000\U0010FFFF";
    EXPECT_EQ(ToUtf8(text), "a\xC3\xA9\xDF\xBF\xE0\xA0\x80\xE7\xAE\xA1\xEF\xBF\xBF\xF0\x90\x80\x80\xF4\x8F\xBF\xBF");
    EXPECT_EQ(FromUtf8(ToUtf8(text)), text);
    // Overlong forms, surrogates, a text that ends too early, and a byte that begins nothing.
    for (const char* const bytes : {"\xC0\xAF", "\xE0\x80\xAF", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xE7\xAE", "\x80"})
        EXPECT_EQ(FromUtf8(bytes), std::wstring(std::string(bytes).size(), L'\uFFFD')) << ToUtf8(FromUtf8(bytes));
    // The literal is split because the a would otherwise be read as part of the hex escape. The
    // broken sequence must not swallow the a after it.
    EXPECT_EQ(FromUtf8("\xE7"
                       "a"),
              L"\uFFFD"
              L"a");
}
