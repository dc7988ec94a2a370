/*
 * Checks the text form of saved objects: writing, reading back, telling classes apart, and
 * refusing damaged or too deeply nested input. A writer gathers the classes it meets, and a reader
 * needs that class table before it can read the lines, so the table is taken after writing and
 * read first. A reader is used again for many lines, and neither earlier nor failed reads may show
 * in later results.
 */
#include <gtest/gtest.h>

#include <bit>

#include "Platform/ZundDatabase/Plant.h"
#include "ZundDatabase/NdbText.h"

using namespace plant;
using namespace zund;

namespace
{
    // Gives the name used in the lines below its class id and version. The id must be the one
    // Valve has in Plant.h, since the deepest chain is also loaded as real objects.
    const char* const Table = R"({"Valve":{"Id":"{0B1DB2D0-0B5A-4E0A-8C0C-6A8A6B0A0001}","Version":1}})";

    std::string Write(const NdbValue& value)
    {
        std::string text;
        EXPECT_TRUE(NdbTextWriter().Write(value, text));
        return text;
    }

    // Wraps the value from the inside out: depth 0 gives a bare empty value, depth 2 a list in a
    // list around it.
    NdbValue NestedLists(int depth)
    {
        NdbValue value;
        for (int i = 0; i < depth; ++i)
        {
            NdbValue::Array outer;
            outer.push_back(std::move(value));
            value = std::move(outer);
        }
        return value;
    }
} // namespace

TEST(NdbText, AWholePlantIsReadFromItsText)
{
    const auto plant = Plant::MakeFull();
    NdbTextWriter writer;
    std::string line;
    ASSERT_TRUE(writer.Write(NdbObjectUtils::Save(*plant), line));
    // The plant's name contains a line break, which must be escaped for an object to stay on one
    // line.
    EXPECT_EQ(line.find('\n'), std::string::npos);

    NdbTextReader reader;
    ASSERT_TRUE(reader.ReadClassTable(writer.TakeClassTable())) << reader.GetError();
    const auto value = reader.Read(line);
    ASSERT_TRUE(value) << reader.GetError();
    const auto loaded = OwnerCast<Plant>(NdbObjectUtils::Load(*value));
    ASSERT_TRUE(loaded);
    std::string withoutLostPart = line;
    // MakeFull puts a null behind the first part. It is written as null but is gone after loading,
    // so these five characters are cut from the expected text.
    withoutLostPart.erase(line.find(R"(,null],"Routes")"), 5);
    EXPECT_EQ(ToText(*loaded), withoutLostPart);
    EXPECT_EQ(loaded->Name(), plant->Name());
    EXPECT_EQ(loaded->Ticks(), plant->Ticks());
}

TEST(NdbText, NothingOfEarlierObjectsIsLeft)
{
    NdbTextReader reader;
    ASSERT_TRUE(reader.ReadClassTable(Table));
    const std::string nested = R"({"Class":"Valve","A":[[1,2],"text",{"Class":"Valve","B":1.5}],"B":{"Class":"Valve","A":"long text"}})";
    // Read returns a pointer into the reader, so the value is copied here. The last check shows
    // that later reads don't change the copy.
    const NdbValue kept = *reader.Read(nested);
    // Each line puts other kinds of values in the places of A and B than the line before, so
    // anything left over would show when written again. Some names differ only after their first
    // letter or hold escaped characters.
    for (const char* const line : {R"({"Class":"Valve","A":[[3]],"B":true})", R"({"Class":"Valve"})", R"({"Class":"Valve","B":{"Class":"Valve"},"A":null})",
                                   R"({"Class":"Valve","A":{"Class":"Valve","B":[]},"AB":"é","A\\":2,"A\"":3})", R"({"Class":"Valve","A":["x",null,5,false]})"})
    {
        const NdbValue* const value = reader.Read(line);
        ASSERT_TRUE(value) << reader.GetError();
        EXPECT_EQ(Write(*value), line);
        // Breaks off inside a nested object, so the next line is read after a half-built value.
        EXPECT_FALSE(reader.Read(R"({"Class":"Valve","A":[1,{"Class":"Valve","C":)"));
    }
    EXPECT_EQ(Write(kept), nested);
}

TEST(NdbText, NumbersKeepTypeAndBits)
{
    // The ".0" is what tells the double 100.0 from the integer 100 when the text is read again.
    EXPECT_EQ(Write(NdbValue::Array{100.0, 100, 1e22, -0.0, 0.1}), "[100.0,100,1e+22,-0.0,0.1]");
    const double infinity = std::numeric_limits<double>::infinity();
    NdbTextReader reader;
    for (const double number : {0.0, -0.0, 1.0 / 3, 123456789012345680.0, 1e22, 5e-324, std::numeric_limits<double>::max(), infinity, -infinity})
    {
        const auto value = reader.Read(Write(number));
        ASSERT_TRUE(value && value->As<double>()) << number << reader.GetError();
        // Compares bits because 0.0 == -0.0 holds, so a lost sign would go unnoticed.
        EXPECT_EQ(std::bit_cast<uint64_t>(*value->As<double>()), std::bit_cast<uint64_t>(number)) << number;
    }
    // A NaN is unequal even to itself, so only its being a NaN is asked for.
    EXPECT_TRUE(std::isnan(*reader.Read(Write(std::numeric_limits<double>::quiet_NaN()))->As<double>()));
}

TEST(NdbText, ClassesOfOneNameAreToldApart)
{
    const auto creator = []() -> OwnerPtr<NdbObject> { return std::make_unique<Valve>(); };
    // A second class also called Valve, with its own id and from another module. Together with the
    // copy of version 7 below, the line holds two ids under one name and two versions under one
    // id.
    NdbClassSchemaLibraryOfCode::GetInstance()->CreateClassSchema(NdbObject::GetClassId(), ClassId(Guid{4, 4}), L"", L"Valve", creator, Guid(), L"Other", 0);
    auto other = std::make_shared<NdbObjectMemoryModelGroupNode>();
    other->Class = ClassId(Guid{4, 4});
    auto old = std::make_shared<NdbObjectMemoryModelGroupNode>(*other);
    old->Version = 7;
    NdbTextWriter writer;
    std::string line;
    writer.Write(NdbValue::Array{NdbObjectUtils::Save(Valve()), NdbValue::Object(other), NdbValue::Object(old)}, line);
    // Reading needs only the class table: the nodes come back with id and version although the
    // class is no longer registered.
    NdbClassSchemaLibraryOfCode::GetInstance()->RetireModule(L"Other");

    NdbTextReader reader;
    ASSERT_TRUE(reader.ReadClassTable(writer.TakeClassTable()));
    const auto value = reader.Read(line);
    ASSERT_TRUE(value) << reader.GetError();
    const auto nodeAt = [&](size_t i) { return *(*value->As<NdbValue::Array>())[i].As<NdbValue::Object>(); };
    EXPECT_EQ(nodeAt(0)->Class, Valve::GetClassId());
    EXPECT_EQ(nodeAt(1)->Class, other->Class);
    EXPECT_EQ(nodeAt(1)->Version, 1u);
    EXPECT_EQ(nodeAt(2)->Version, 7u);
}

TEST(NdbText, DamagedTextGivesAnError)
{
    NdbTextReader reader;
    ASSERT_TRUE(reader.ReadClassTable(Table));
    const std::string sound = R"({"Class":"Valve","Label":"\u0041","SystemId":5,"Inner":{"Class":"Valve"}})";
    ASSERT_TRUE(reader.Read(sound)) << reader.GetError();
    // Tries each shorter beginning of the line, from the empty one up, and then the whole line
    // with one byte replaced. 0xFF never occurs in UTF-8, so it must fail even inside a string.
    for (size_t length = 0; length < sound.size(); ++length)
    {
        EXPECT_FALSE(reader.Read(sound.substr(0, length))) << length;
        std::string changed = sound;
        changed[length] = '\xFF';
        EXPECT_FALSE(reader.Read(changed)) << length;
        EXPECT_FALSE(reader.GetError().empty());
    }
    // Among these are integers one step outside 64 bits, such as 9223372036854775808, numbers too
    // large for a double, half a surrogate pair, a bare tab in a string, and text that goes on
    // after a complete value.
    for (const char* const text : {"{}", R"({"Label":"a"})", R"({"Class":5})", R"({"Class":null,"A":1})", R"({"Class":["Valve"]})", R"({"Class":"Pump"})",
                                   R"({"Number":"1"})", R"({"Number":"inf","A":1})", R"({"Number":{"Number":"inf"}})", "1 2", "1e999", "-1e999",
                                   "9223372036854775808", "-9223372036854775809", "1e", "nan", "\"\xC3\"", "\"\\ud800\"", "\"\t\""})
    {
        EXPECT_FALSE(reader.Read(text)) << text;
        EXPECT_FALSE(reader.GetError().empty());
    }
    // A table entry needs both a well-formed id and a version, and version 0 is refused.
    for (const char* const table : {"", "[]", "{", R"({"A":1})", R"({"A":{"Id":"{0B1DB2D0-0B5A-4E0A-8C0C-6A8A6B0A0001}"}})", R"({"A":{"Id":"x","Version":1}})",
                                    R"({"A":{"Id":"{0B1DB2D0-0B5A-4E0A-8C0C-6A8A6B0A0001}","Version":0}})"})
        EXPECT_FALSE(reader.ReadClassTable(table)) << table;
}

TEST(NdbText, NestingHasALimitThatWritingKnows)
{
    NdbTextReader reader;
    EXPECT_TRUE(reader.Read(Write(NestedLists(500))));
    std::string text;
    // Writer and reader share the limit of 500 levels, so the writer refuses 501 instead of
    // producing text that can't be read.
    EXPECT_FALSE(NdbTextWriter().Write(NestedLists(501), text));
    // Must end with an error at the limit, not by using up the stack.
    EXPECT_FALSE(reader.Read(std::string(100'000, '[')));

    // The deepest chain of objects that can be read can be loaded too.
    ASSERT_TRUE(reader.ReadClassTable(Table));
    std::string chain;
    // 499 outer objects and the innermost one make 500, just what the reader allows.
    for (int i = 0; i < 499; ++i)
        chain += R"({"Class":"Valve","Inner":)";
    const auto value = reader.Read(chain + R"({"Class":"Valve"})" + std::string(499, '}'));
    ASSERT_TRUE(value) << reader.GetError();
    EXPECT_TRUE(NdbObjectUtils::Load(*value));
}
