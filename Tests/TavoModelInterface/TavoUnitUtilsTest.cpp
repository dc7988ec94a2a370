/*
 * Checks both directions between numbers and display text: formatting with a precision and digit
 * grouping, and parsing with an optional unit. Parsing is tried against the flow units, with
 * accepted and refused input in separate tests.
 */
#include "TavoModelInterface/TavoUnitUtils.h"

#include <gtest/gtest.h>

using namespace tavo;

namespace
{
    const std::vector<UnitItem>& GetFlowUnits()
    {
        return TavoUnitDefinitionUtils::GetUnitEnumItemsByUnitCategory(UnitCategory::Flow);
    }
} // namespace

TEST(TavoUnitUtils, NumbersAreRoundedToThePrecisionAndGrouped)
{
    // Precision is a step, not a digit count: 0.6 at 0.25 is 2.4 steps, rounded to 2, hence 0.5.
    // As a double, 0.15 / 0.1 falls just below 1.5 and must still round up. A negative value
    // rounded to zero loses its sign.
    const struct
    {
        double Value, Precision;
        DigitGroupingType Grouping;
        const wchar_t* Text;
    } cases[] = {
        {1234567.891, 0.01, DigitGroupingType::None, L"1234567.89"},
        {1234567.891, 0.01, DigitGroupingType::Thousands, L"1,234,567.89"},
        {-1234567, 1, DigitGroupingType::TenThousands, L"-123,4567"},
        {-123, 1, DigitGroupingType::Thousands, L"-123"},
        {0.15, 0.1, DigitGroupingType::None, L"0.2"},
        {-0.04, 0.1, DigitGroupingType::None, L"0"},
        {0.6, 0.25, DigitGroupingType::None, L"0.5"},
        {1249, 100, DigitGroupingType::Thousands, L"1,200"},
        {5e11, 0.01, DigitGroupingType::None, L"500000000000"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(TavoUnitUtils::GetDisplayValueString(c.Value, c.Precision, c.Grouping), c.Text) << c.Value;
}

TEST(TavoUnitUtils, ReadsWhatConvertersShow)
{
    // Groups may have three or four digits. The value stays in the unit typed, and -1 means no
    // unit was given.
    const struct
    {
        const wchar_t* Text;
        double Value;
        int Unit;
    } cases[] = {
        {L"12.5", 12.5, -1}, {L" -1,234,567.5 L/min ", -1234567.5, 1}, {L"+123,4567 m³/h", 1234567, 2}, {L"3L/s", 3, 0}, {L".5", 0.5, -1}, {L"7.", 7, -1},
    };
    for (const auto& c : cases)
    {
        int unit = -1;
        double value = 0;
        EXPECT_TRUE(TavoUnitUtils::ParseDisplayString(c.Text, GetFlowUnits(), unit, value)) << c.Value;
        EXPECT_EQ(value, c.Value);
        EXPECT_EQ(unit, c.Unit);
    }
}

TEST(TavoUnitUtils, RefusesTextThatIsNoNumber)
{
    for (const wchar_t* const text :
         {L"", L" ", L"-", L".", L"abc", L"L/s", L"1 2", L"1.2.3", L"--1", L"1,5", L"1,23,456", L",123", L"1234,567", L"5 mm", L"5 L"})
    {
        int unit = -1;
        // The 42 must survive, as refused text may not alter the output.
        double value = 42;
        EXPECT_FALSE(TavoUnitUtils::ParseDisplayString(text, GetFlowUnits(), unit, value)) << testing::PrintToString(std::wstring(text));
        EXPECT_EQ(value, 42);
    }
}
