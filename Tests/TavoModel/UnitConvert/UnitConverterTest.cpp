/*
 * Checks how values are converted between units, shown as text and read back, and how a document
 * keeps its converters. Some tests use independent converters, which belong to no document and can
 * be altered freely. The others change the converters held by the document's manager, inside
 * transactions, and then undo the changes or save and reopen the document. Values pass through a
 * standard unit for each quantity: custom to standard, then standard to custom.
 */
#include <cmath>
#include <filesystem>

#include <gtest/gtest.h>
#include <unistd.h>

#include "Support/ProjectDocument.h"
#include "TavoModel/UnitConvert/UnitConverter.h"
#include "TavoModelInterface/IUnitConverterManager.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/IDocument.h"
#include "ZundModel/UserTransaction.h"

using namespace tavo;
using namespace zund;

namespace
{
    // Gives the newest message of a list that is shared by the whole process, or an empty text if
    // there is none. Read it right after the call in question, before another one can warn.
    std::wstring GetLastWarning()
    {
        const auto& warnings = DebugMessageMgr::GetDebugMessageMgr()->GetDebugWarns();
        return warnings.empty() ? std::wstring() : warnings.back().Message;
    }

    class UnitConverterTest : public testing::Test
    {
    protected:
        // Runs the change between opening and committing a transaction, so each call makes one
        // step for undo.
        template <class Change>
        void Transact(Change change)
        {
            const auto transaction = IUserTransaction::Create(m_Document, L"Units", false);
            change();
            transaction->Commit();
        }
        IUnitConverterManager& GetManager() { return *IUnitConverterManager::Get(m_Document); }

        const ProjectDocument m_Document;
    };
} // namespace

TEST_F(UnitConverterTest, ThereAndBackGivesTheValueForEveryUnitTypeAndPairOfUnits)
{
    for (const auto& [unitType, name] : TavoUnitDefinitionUtils::GetAllTavoUnitTypes())
    {
        const OwnerPtr<IUnitConverter> converter = GetManager().CreateUnitConerterIndependent(unitType);
        ASSERT_TRUE(converter) << ToUtf8(name);
        const int count = static_cast<int>(converter->GetUnitEnumItems().size());
        for (int from = 0; from < count; ++from)
            for (int to = 0; to < count; ++to)
            {
                // The value goes from the first unit to standard, to the second, to standard and
                // back to the first. A wrong factor cancels out on this way, which is why the
                // fixed numbers further down are needed as well.
                double standard = 0, there = 0, back = 0;
                EXPECT_TRUE(converter->ConvertCustomToStandardUnit(12.5, from, standard) && converter->ConvertStandardToCustomUnit(standard, to, there));
                EXPECT_TRUE(converter->ConvertCustomToStandardUnit(there, to, standard) && converter->ConvertStandardToCustomUnit(standard, from, back));
                EXPECT_NEAR(back, 12.5, 1e-5) << ToUtf8(name) << ": " << from << ", " << to;
            }
    }
}

TEST_F(UnitConverterTest, WhatIsShownReadsBackAsTheSameValue)
{
    for (const auto& [unitType, name] : TavoUnitDefinitionUtils::GetAllTavoUnitTypes())
        for (const double shown : {-1234567.0, 0.0, 7654321.0})
        {
            const OwnerPtr<IUnitConverter> converter = GetManager().CreateUnitConerterIndependent(unitType);
            converter->SetIsUsePlusSign(true);
            converter->SetIsUseDigitGrouping(true);
            // Ends when the converter refuses an index. The call also makes the unit current, so
            // the text is written and read in the same one.
            for (int unit = 0; converter->SetCurrentUnitByIndex(unit); ++unit)
            {
                const std::wstring text = converter->GetDisplayStringByValue(shown, unit, true);
                double standard = 0, expected = 0;
                EXPECT_TRUE(converter->ParseDisplayStringToStandard(text, standard)) << ToUtf8(text);
                converter->ConvertCustomToStandardUnit(shown, unit, expected);
                // The tolerance grows with the value. Where 0 is expected it is 0 too, and the
                // match must be exact.
                EXPECT_NEAR(standard, expected, std::fabs(expected) * 1e-12) << ToUtf8(text);
            }
        }
}

TEST_F(UnitConverterTest, ConvertsByTheRightFactors)
{
    // From and To are unit numbers of the quantity. Temperatures need an offset besides the
    // factor: 100 becomes 100 * 1.8 + 32 = 212, and 0 kelvin becomes -459.67 degrees Fahrenheit.
    const struct
    {
        UnitCategory Quantity;
        int From, To;
        double Value, Result;
    } cases[] = {
        {UnitCategory::Length, 1, 4, 12, 12000},
        {UnitCategory::Area, 4, 3, 1, 1e12},
        {UnitCategory::Volume, 4, 3, 2, 2e6},
        {UnitCategory::Angle, 0, 1, 180, Constants::MATH_PI},
        {UnitCategory::Mass, 4, 1, 1, 1e6},
        {UnitCategory::Temperature, 0, 1, 100, 212},
        {UnitCategory::Temperature, 2, 1, 0, -459.67},
        {UnitCategory::Temperature, 1, 2, 32, 273.15},
        {UnitCategory::Speed, 1, 0, 36, 10},
        {UnitCategory::Flow, 0, 2, 1, 3.6},
        {UnitCategory::Power, 4, 0, 1, 1000},
        {UnitCategory::PressureIntensity, 5, 0, 1, 101325},
        {UnitCategory::PressureIntensity, 8, 0, 1, 9806.71},
        {UnitCategory::Voltage, 1, 0, 0.4, 400},
        {UnitCategory::Current, 1, 2, 1.5, 1500},
        {UnitCategory::Resistance, 0, 4, 1, 1e12},
        {UnitCategory::Ratio, 0, 1, 3, 30},
        {UnitCategory::AngularVelocity, 1, 0, 60, Constants::MATH_2PI},
        {UnitCategory::MassFlow, 0, 2, 1, 3.6},
    };
    for (const auto& c : cases)
    {
        double result = 0;
        EXPECT_TRUE(ConvertUnit(c.Quantity, c.Value, c.From, c.To, result));
        // Allows for the last few bits only, so a rounded factor fails.
        EXPECT_DOUBLE_EQ(result, c.Result) << static_cast<int>(c.Quantity);
    }
}

TEST_F(UnitConverterTest, ShowsSignAndSymbolAsChosen)
{
    const OwnerPtr<IUnitConverter> converter = GetManager().CreateUnitConerterIndependent(GetUnitUid_TavoJetRange()); // kept in mm, shown in m
    // -1 stands for the standard unit: 12340 mm are 12.34 m, shown with one decimal.
    EXPECT_EQ(converter->GetDisplayStringByValue(12340, -1, false), L"12.3 m");
    converter->SetIsUsePlusSign(true);
    EXPECT_EQ(converter->GetDisplayStringByValue(12340, -1, false), L"+12.3 m");
    // Zero gets its plus sign only if the last argument asks for it, whereas 12340 got one
    // without.
    EXPECT_EQ(converter->GetDisplayStringByValue(0, -1, false), L"0 m");
    EXPECT_EQ(converter->GetDisplayStringByValue(0, -1, true), L"+0 m");
    converter->SetCurrentUnitSymbolIndex(1);
    EXPECT_EQ(converter->GetDisplayStringByValue(1, -1, false), L"");

    double value = 42;
    // A number without a unit is read in the current one, so 12 m give 12000 mm. A unit in the
    // text goes first: 12 cm give 120.
    EXPECT_TRUE(converter->ParseDisplayStringToStandard(L"12", value));
    EXPECT_EQ(value, 12000);
    EXPECT_TRUE(converter->ParseDisplayStringToStandard(L"12 cm", value));
    EXPECT_EQ(value, 120);
    EXPECT_FALSE(converter->ParseDisplayStringToStandard(L"twelve", value));
    // A text that can't be read leaves the value as it was.
    EXPECT_EQ(value, 120);
}

// Documents can hold any number where a unit stands.
TEST_F(UnitConverterTest, RefusesUnitsThatTheQuantityLacks)
{
    // Of these numbers only 4 is a length unit. The first pair spoils the current unit, the second
    // the standard unit and the third both, with equal numbers, so comparing the two isn't enough
    // to accept them.
    for (const auto& [current, standard] : {std::pair(99, 4), std::pair(4, 99), std::pair(-7, -7)})
    {
        LengthUnitConverterCreationData input;
        input.OwnerElement = GetManager().GetOwnerElement();
        input.UnitTypeUid = GetUnitUid_TavoLength();
        input.CurrentUnit = LengthUnit(current);
        input.StandardUnit = LengthUnit(standard);
        const OwnerPtr<ILengthUnitConverter> converter = LengthUnitConverter::Create(input);
        double value = 42;
        EXPECT_FALSE(converter->ParseDisplayStringToStandard(L"5", value));
        EXPECT_EQ(GetLastWarning(), L"单位枚举值范围不合理！");
        // Unit 0 is named in the call, so the current unit plays no part here. With 99 and 4 the
        // conversion works, while with a bad standard unit it is refused.
        EXPECT_EQ(converter->ConvertCustomToStandardUnit(5, 0, value), standard == 4);
        EXPECT_EQ(converter->ConvertStandardToCustomUnit(5, 0, value), standard == 4);
        // No text is expected; the call just has to return.
        converter->GetDisplayStringByValue(5, -1, false);
    }
}

TEST_F(UnitConverterTest, ADocumentHasOneConverterForEachUnitType)
{
    Transact([&] {
        // Converts 1 from unit 0 to standard: 1 square metre is 1e6 square millimetres. The
        // converter is looked up at each call, so the result shows whether there is one.
        const auto convertSquareMetre = [&] { return TavoUnitUtils::ConvertToStandardUnitValue(m_Document, GetUnitUid_TavoArea(), 1, 0); };
        EXPECT_EQ(convertSquareMetre(), 1e6);
        EXPECT_TRUE(GetManager().DeleteUnitConverter(GetUnitUid_TavoArea()));
        EXPECT_FALSE(GetManager().HasUnitConverter(GetUnitUid_TavoArea()));
        // Without a converter the value comes back unchanged.
        EXPECT_EQ(convertSquareMetre(), 1);
        IUnitConverter* const converter = GetManager().CreateUnitConerter(GetUnitUid_TavoArea());
        EXPECT_EQ(convertSquareMetre(), 1e6);
        EXPECT_EQ(GetManager().GetUnitConverter(GetUnitUid_TavoArea()), converter);
        // A second converter for the same type, one for an unknown type and a second manager are
        // all refused with null.
        EXPECT_EQ(GetManager().CreateUnitConerter(GetUnitUid_TavoArea()), nullptr);
        EXPECT_EQ(GetManager().CreateUnitConerter(UniIdentity(GuidUtils::FromName("Unknown"))), nullptr);
        EXPECT_EQ(IUnitConverterManager::Create(m_Document), nullptr);
    });
}

TEST_F(UnitConverterTest, UndoBringsGroupingAndUnitsBack)
{
    Transact([&] { GetManager().GetUnitConverterFW(GetUnitUid_TavoPower())->SetIsUseDigitGrouping(true); });
    // Fetches the converter anew each time, so it shows the state after an undo and holds no
    // pointer across one.
    const auto show = [&] { return GetManager().GetUnitConverter(GetUnitUid_TavoPower())->GetDisplayStringByValue(1234567000, -1, false); };
    // 1234567000 W are 1234567 kW, in groups of three. Grouping by ten thousands makes groups of
    // four: 123,4567.
    EXPECT_EQ(show(), L"1,234,567 kW");

    Transact([&] { GetManager().SetDigitGroupingType(DigitGroupingType::TenThousands); });
    EXPECT_EQ(show(), L"123,4567 kW");
    Transact([&] { GetManager().GetUnitConverterFW(GetUnitUid_TavoPower())->SetCurrentUnitByIndex(2); });
    // Only four digits stand before the point, so there is nothing to separate.
    EXPECT_EQ(show(), L"1234.567 MW");
    Transact([&] { GetManager().CreateUnitConerterIndependent(GetUnitUid_TavoPower())->SetPrecision(1); }); // of no document: nothing to undo

    // Takes back the change to megawatts, not the transaction after it, which left the document
    // alone. The second undo takes back the grouping.
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(show(), L"123,4567 kW");
    UndoRedoUtils::Undo(m_Document);
    EXPECT_EQ(show(), L"1,234,567 kW");
}

TEST_F(UnitConverterTest, ConvertersAreStoredWithTheirDocument)
{
    Transact([&] {
        GetManager().SetDigitGroupingType(DigitGroupingType::TenThousands);
        GetManager().GetUnitConverterFW(GetUnitUid_TavoLength())->SetIsUseDigitGrouping(true);
    });
    // The process id keeps test runs that go on at the same time from using one file.
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("units" + std::to_string(getpid()));
    ASSERT_TRUE(IDocumentManager::Get()->SaveDocument(m_Document, FromUtf8(path.string()))) << ToUtf8(IDocumentManager::Get()->GetLastError());
    IDocument* const opened = IDocumentManager::Get()->OpenDocument(FromUtf8(path.string()), false);
    // Removed before the next check, so the file is gone even if the document didn't open.
    std::filesystem::remove(path);
    ASSERT_TRUE(opened);
    const IUnitConverterManager* const manager = IUnitConverterManager::Get(opened);
    ASSERT_TRUE(manager);
    for (const auto& [unitType, name] : TavoUnitDefinitionUtils::GetAllTavoUnitTypes())
    {
        const IUnitConverter* const converter = manager->GetUnitConverter(unitType);
        ASSERT_TRUE(converter) << ToUtf8(name);
        EXPECT_EQ(converter->GetDisplayStringByValue(12345678, -1, false),
                  GetManager().GetUnitConverter(unitType)->GetDisplayStringByValue(12345678, -1, false));
    }
    // The comparison above would also hold if both documents had lost their settings, so one text
    // is checked in full: it needs the grouping type of the manager and the switch of the
    // converter.
    EXPECT_EQ(manager->GetUnitConverter(GetUnitUid_TavoLength())->GetDisplayStringByValue(12345678, -1, false), L"1234,5678 mm");
    IDocumentManager::Get()->CloseDocument(opened);
}
