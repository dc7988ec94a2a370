/*
 * Turns stored values into one-line JSON and back. The writer recurses through a value and gives
 * each pair of class and version a short name, which it collects for the next class table. The
 * reader must be given the tables with these names before a line that uses them, since it looks up
 * each class there. Its parser walks the JSON once, front to back, and overwrites the values of
 * earlier lines in place, so a result holds only until the next reading.
 */
#include "ZundDatabase/NdbText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>
#include <nlohmann/json.hpp>
#include <simdjson.h>

#include "ZundDatabase/NdbClassSchema.h"
#include "ZundFoundation/Text.h"

namespace zund
{
    namespace
    {
        using Json = nlohmann::json;
        namespace ondemand = simdjson::ondemand;

        // Limits how many arrays and objects may be open at once, in the writer as in the parser;
        // the 501st is refused, which also bounds the recursion.
        constexpr size_t MaxDepth = 500;

        void AppendNumber(auto number, std::string& text)
        {
            // Enough for the longest case: an int64_t takes up to 20 characters, the shortest
            // exact form of a double up to 24.
            char digits[32];
            text.append(digits, std::to_chars(digits, std::end(digits), number).ptr);
        }

        void AppendDouble(double number, std::string& text)
        {
            // JSON has no literal for these, so they become a small object that ReadSpecialNumber
            // takes apart again.
            if (!std::isfinite(number))
            {
                text += std::isnan(number) ? R"({"Number":"nan"})" : number > 0 ? R"({"Number":"inf"})" : R"({"Number":"-inf"})";
                return;
            }
            const size_t begin = text.size();
            AppendNumber(number, text);
            // Keeps a whole double apart from an integer: 100.0 comes out of AppendNumber as "100"
            // and gets ".0", while "1e+300" already shows what it is. The search starts at begin,
            // as text may hold earlier numbers.
            if (text.find_first_of(".e", begin) == std::string::npos)
                text += ".0";
        }

        void AppendQuoted(std::string_view utf8, std::string& text)
        {
            text += '"';
            size_t begin = 0;
            // Characters that need no escape are gathered into runs and appended together; begin
            // is the start of the run not yet written.
            for (size_t i = 0; i < utf8.size(); ++i)
            {
                const auto c = static_cast<unsigned char>(utf8[i]);
                if (c >= 0x20 && c != '"' && c != '\\')
                    continue;
                text.append(utf8, begin, i - begin);
                begin = i + 1;
                constexpr const char* Digits = "0123456789abcdef";
                if (c >= 0x20)
                    text.append({'\\', static_cast<char>(c)});
                else
                    text.append("\\u00").append({Digits[c >> 4], Digits[c & 15]});
            }
            text.append(utf8, begin) += '"';
        }
    } // namespace

    bool NdbTextWriter::Write(const NdbValue& value, std::string& text)
    {
        if (value.IsNull())
            text += "null";
        else if (const auto* const boolean = value.As<bool>())
            text += *boolean ? "true" : "false";
        else if (const auto* const integer = value.As<int64_t>())
            AppendNumber(*integer, text);
        else if (const auto* const number = value.As<double>())
            AppendDouble(*number, text);
        else if (const auto* const wide = value.As<std::wstring>())
            AppendQuoted(ToUtf8(*wide), text);
        else
        {
            // Checked before the depth is raised, so the early return leaves m_Depth balanced for
            // the next call.
            if (m_Depth == MaxDepth)
                return false;
            ++m_Depth;
            bool isWhole = true;
            if (const auto* const items = value.As<NdbValue::Array>())
            {
                text += '[';
                for (const NdbValue& item : *items)
                {
                    // After the first failure the remaining items are skipped, but brackets and
                    // commas still follow. The text is then incomplete, and a caller must discard
                    // it when Write returns false.
                    isWhole = isWhole && Write(item, text);
                    text += ',';
                }
                // Each item leaves a comma behind it; the last one is taken back. An empty array
                // has none, and popping there would eat the bracket.
                if (!items->empty())
                    text.pop_back();
                text += ']';
            }
            else if (const auto& object = *value.As<NdbValue::Object>())
            {
                // The class goes first because the reader needs it to choose the node before it
                // can store a property.
                text += R"({"Class":)";
                AppendQuoted(GetClassName(object->Class, object->Version), text);
                for (const auto& property : object->Properties)
                    if (property.Value)
                    {
                        text += ',';
                        AppendQuoted(property.Name.GetUtf8(), text);
                        text += ':';
                        isWhole = isWhole && Write(*property.Value, text);
                    }
                text += '}';
            }
            else
                text += "null";
            --m_Depth;
            return isWhole;
        }
        return true;
    }

    const std::string& NdbTextWriter::GetClassName(const ClassId& classId, unsigned version)
    {
        // Creates an empty entry for a new pair; an empty name therefore means that the pair has
        // not come up before. References into a std::map survive later insertions, so the result
        // can be returned by reference.
        std::string& name = m_ClassNames[{classId, version}];
        if (!name.empty())
            return name;
        const NdbClassSchema* const schema = NdbClassSchemaLibraryOfCode::GetInstance()->FindClassSchema(classId);
        const std::string plain = schema ? ToUtf8(schema->GetName()) : "Unknown";
        std::string unique = plain;
        // Two versions of one class share the schema name and still need different names here: the
        // first becomes "Pipe", the next "Pipe_2", then "Pipe_3".
        for (int i = 2; std::ranges::any_of(m_ClassNames, [&](const auto& known) { return known.second == unique; }); ++i)
            unique = plain + '_' + std::to_string(i);
        m_NewClasses.emplace(unique, std::pair(classId, version));
        return name = unique;
    }

    // Names arise during Write, so the table is taken after it, yet must reach the reader before
    // the written line. m_ClassNames is kept, so that a class keeps its name and is listed only
    // once.
    std::string NdbTextWriter::TakeClassTable()
    {
        std::string text;
        for (const auto& [name, key] : m_NewClasses)
        {
            // Empty text marks the first entry, which opens the brace; without any entry there is
            // no brace to close either.
            text += text.empty() ? '{' : ',';
            AppendQuoted(name, text);
            text += R"(:{"Id":")" + ToUtf8(GuidUtils::ToString(key.first.GetGuid())) + R"(","Version":)" + std::to_string(key.second) + '}';
        }
        m_NewClasses.clear();
        return text.empty() ? text : text + '}';
    }

    namespace
    {
        // The value as one of the type, with the room of what it holds.
        template <class T>
        T& TakeAs(NdbValue& value)
        {
            // A value already of this type is returned with its old content, so that strings and
            // arrays keep their memory. The caller has to overwrite or trim all of it.
            if (T* const held = value.As<T>())
                return *held;
            value = T();
            return *value.As<T>();
        }

        void Assign(std::string_view utf8, std::wstring& text)
        {
            // Gathers the bits of all bytes: if the top bit is never set, the text is plain ASCII
            // and each byte widens to one character, within the memory the string already has.
            // Anything else needs real decoding.
            unsigned char bits = 0;
            for (const char c : utf8)
                bits |= static_cast<unsigned char>(c);
            if (bits >= 0x80)
            {
                text = FromUtf8(utf8);
                return;
            }
            text.resize(utf8.size());
            std::ranges::copy(utf8, text.begin());
        }
    } // namespace

    // Builds each value in the room of the last object of its class: most are alike, and need no memory of their own.
    class NdbTextReader::Parser
    {
    public:
        explicit Parser(NdbTextReader& reader) : m_Reader(reader) {}

        const NdbValue* Read(std::string_view line)
        {
            m_Depth = 0;
            m_pResult = &m_Value;
            // simdjson may read past the end of the text, so that many spare bytes must belong to
            // the buffer. Reserving before the assignment keeps them, and the capacity passed to
            // iterate proves it.
            m_Text.reserve(line.size() + simdjson::SIMDJSON_PADDING); // which the parser looks at
            m_Text = line;
            ondemand::document document;
            if (!Get(m_Parser.iterate(m_Text.data(), m_Text.size(), m_Text.capacity()), document) || !ReadValue(document, m_Value))
                return nullptr;
            // Once the value is read, a location out of bounds means that the text is used up;
            // anything left, such as a second value on the line, fails the reading.
            const bool isEnd = document.current_location().error() == simdjson::OUT_OF_BOUNDS;
            return isEnd || Fail("further text follows the value") ? m_pResult : nullptr;
        }

    private:
        bool Fail(const std::string& error)
        {
            m_Reader.m_Error = error;
            return false;
        }
        // Unwraps a simdjson result into value and turns an error into the reader's message, so
        // that calls can be chained with && and stop at the first failure.
        template <class T, class Result>
        bool Get(Result result, T& value)
        {
            const simdjson::error_code error = std::move(result).get(value);
            return !error || Fail(simdjson::error_message(error));
        }

        template <class Source>
        bool ReadValue(Source& source, NdbValue& value)
        {
            ondemand::json_type type;
            if (!Get(source.type(), type))
                return false;
            switch (type)
            {
            case ondemand::json_type::array: {
                ondemand::array array;
                return Get(source.get_array(), array) && ReadNested([&] { return ReadArray(array, TakeAs<NdbValue::Array>(value)); });
            }
            case ondemand::json_type::object: {
                ondemand::object object;
                return Get(source.get_object(), object) && ReadNested([&] { return ReadObject(object, value); });
            }
            case ondemand::json_type::number:
                return ReadNumber(source, value);
            case ondemand::json_type::string: {
                std::string_view text;
                return Get(source.get_string(), text) && (Assign(text, TakeAs<std::wstring>(value)), true);
            }
            case ondemand::json_type::boolean:
                return Get(source.get_bool(), TakeAs<bool>(value));
            case ondemand::json_type::null: {
                bool isNull = false;
                value = NdbValue();
                // The type is judged by the first letter only, so a word such as "nul" gets this
                // far and is refused here.
                return Get(source.is_null(), isNull) && (isNull || Fail("unknown value"));
            }
            }
            return Fail("unknown value");
        }

        template <class Action>
        bool ReadNested(Action read)
        {
            if (m_Depth == MaxDepth)
                return Fail("nested too deeply");
            ++m_Depth;
            const bool isRead = read();
            --m_Depth;
            return isRead;
        }

        // Some versions of the parser take a double of many digits for 0 unless they are told that it is one.
        template <class Source>
        bool ReadNumber(Source& source, NdbValue& value)
        {
            ondemand::number_type type;
            if (!Get(source.get_number_type(), type))
                return false;
            if (type == ondemand::number_type::floating_point_number)
                return Get(source.get_double(), TakeAs<double>(value));
            // Without a point or an exponent only the range of int64_t is accepted:
            // 9223372036854775807 is read, one more is an error and does not become a double.
            return !source.get_int64().get(TakeAs<int64_t>(value)) || Fail("an integer is out of range");
        }

        bool ReadArray(ondemand::array& array, NdbValue::Array& items)
        {
            size_t count = 0;
            for (auto item : array)
            {
                ondemand::value source;
                // Items left from an earlier reading are overwritten in order, and new ones are
                // added only beyond them. With three old items and two in the text, the resize
                // below drops the third.
                if (count == items.size())
                    items.emplace_back();
                if (!Get(item, source) || !ReadValue(source, items[count++]))
                    return false;
            }
            items.resize(count);
            return true;
        }

        // The first field decides what the object is: "Class" picks a node for the properties that
        // follow, "Number" makes it a double that allows no further field. An empty object is
        // neither and fails.
        bool ReadObject(ondemand::object& object, NdbValue& value)
        {
            NdbObjectMemoryModelGroupNode* node = nullptr;
            size_t count = 0;
            bool isNumber = false;
            for (auto field : object)
            {
                ondemand::raw_json_string name;
                ondemand::value source;
                if (!Get(field.key(), name))
                    return false;
                if (node)
                {
                    // Objects of a class mostly list the same properties in the same order, so the
                    // name is first compared with the one already in this position. Only a
                    // difference costs the unescaping and the lookup in SetName.
                    if (count == node->Properties.size() || !IsName(name, node->Properties[count].Name.GetUtf8()))
                    {
                        std::string_view text;
                        if (!Get(field.unescaped_key(), text))
                            return false;
                        SetName(*node, count, text);
                    }
                    NdbObjectMemoryModelGroupNode::Property& property = node->Properties[count++];
                    if (!Get(field.value(), source) || !ReadValue(source, *property.Value))
                        return false;
                    continue;
                }
                if (isNumber)
                    return Fail("a number is nothing but that");
                std::string_view text;
                isNumber = !IsName(name, "Class");
                if (isNumber && !IsName(name, "Number"))
                    return Fail("an object must name its class first");
                if (!Get(field.value(), source) || source.get_string().get(text))
                    return Fail("the name of a class must be a text");
                if (isNumber ? !ReadSpecialNumber(text, value) : !(node = MakeNode(text, value)))
                    return false;
            }
            // The node may have had more properties from its last use; those past count do not
            // belong to this object.
            if (node)
                node->Properties.erase(node->Properties.begin() + static_cast<std::ptrdiff_t>(count), node->Properties.end());
            return node || isNumber || Fail("an object must name its class first");
        }

        bool ReadSpecialNumber(std::string_view text, NdbValue& value)
        {
            const double infinity = std::numeric_limits<double>::infinity();
            value = text == "inf" ? infinity : text == "-inf" ? -infinity : std::numeric_limits<double>::quiet_NaN();
            return text == "inf" || text == "-inf" || text == "nan" || Fail("unknown number " + std::string(text));
        }

        // All objects here are such nodes: the next one in a place is mostly of the same class.
        struct Node : NdbObjectMemoryModelGroupNode
        {
            // Points to the key in m_Classes, which stays in place when the map grows, so MakeNode
            // can compare class names without a lookup.
            const std::string* ClassName = nullptr;
        };
        static Node& GetNode(const NdbValue::Object& object) { return static_cast<Node&>(const_cast<NdbObjectMemoryModelGroupNode&>(*object)); }

        NdbObjectMemoryModelGroupNode* MakeNode(std::string_view className, NdbValue& value)
        {
            const auto* const last = value.As<NdbValue::Object>();
            // The quick way for a nested object: the node in this place is reused if nobody else
            // holds it and its class name is the same. An object at the top goes on to the lookup,
            // since its node lives with its class.
            if (m_Depth > 1 && last && last->use_count() == 1 && *GetNode(*last).ClassName == className)
                return &GetNode(*last);
            const auto known = m_Reader.m_Classes.find(className);
            if (known == m_Reader.m_Classes.end())
            {
                Fail("unknown class " + std::string(className));
                return nullptr;
            }
            Class& type = known->second;
            // An object at depth 1 is the whole line. It is built in the LastObject of its class,
            // so that lines of alternating classes each find a node with fitting properties, and
            // Read returns that instead of m_Value.
            if (m_Depth == 1)
                m_pResult = &type.LastObject;
            auto& object = TakeAs<NdbValue::Object>(m_Depth == 1 ? type.LastObject : value);
            // The count is 0 for a place that held no object, and above 1 when a caller has kept
            // the last result, which must not change under it.
            if (object.use_count() != 1) // somebody keeps it
                object = std::make_shared<Node>();
            Node& node = GetNode(object);
            node.ClassName = &known->first;
            node.Class = type.Id;
            node.Version = type.Version;
            return &node;
        }

        // Whether the name stands there as it is. A name that needs an escape never does.
        bool IsName(const ondemand::raw_json_string& text, std::string_view name) const
        {
            const std::string_view rest(text.raw(), static_cast<size_t>(m_Text.data() + m_Text.size() - text.raw()));
            // The raw text has no length, so the closing quote must stand right behind the name:
            // "ClassId" does not pass for "Class". A name ending in a backslash is ruled out
            // because the quote after it would be an escaped one.
            return rest.size() > name.size() && rest[name.size()] == '"' && std::memcmp(rest.data(), name.data(), name.size()) == 0 && !name.ends_with('\\');
        }

        // Sets the name at index, which is at most the number of properties: equal to it adds one,
        // below it renames the old one and leaves its value for reuse. m_Names keeps each
        // converted name, so FromUtf8 runs once for each distinct one.
        void SetName(NdbObjectMemoryModelGroupNode& node, size_t index, std::string_view text)
        {
            auto known = m_Reader.m_Names.find(text);
            if (known == m_Reader.m_Names.end())
                known = m_Reader.m_Names.emplace(text, FromUtf8(text)).first;
            if (index == node.Properties.size())
                node.Properties.push_back({known->second, NdbValue()});
            else
                node.Properties[index].Name = known->second;
        }

        NdbTextReader& m_Reader;
        ondemand::parser m_Parser;
        std::string m_Text;
        NdbValue m_Value;                    // anything but an object
        const NdbValue* m_pResult = nullptr; // that or the last object of a class
        size_t m_Depth = 0;
    };

    NdbTextReader::NdbTextReader() : m_pParser(std::make_unique<Parser>(*this)) {}
    // Defined here, where Parser is complete, as the unique_ptr needs that to delete it.
    NdbTextReader::~NdbTextReader() = default;

    bool NdbTextReader::ReadClassTable(std::string_view line)
    {
        m_Error.clear();
        // With exceptions turned off, damaged text gives a discarded value, which is not an object
        // and so fails the next check.
        const Json table = Json::parse(line, nullptr, false);
        if (!table.is_object())
            return m_Error = "the class table is damaged", false;
        for (const auto& [name, described] : table.items())
        {
            const auto uid = described.is_object() ? described.find("Id") : described.end();
            const auto version = described.is_object() ? described.find("Version") : described.end();
            const Guid guid = uid != described.end() && uid->is_string() ? GuidUtils::FromString(FromUtf8(uid->get_ref<const std::string&>())) : Guid();
            // Subtracting 1 makes a version of 0 wrap around to the largest uint64_t, so one
            // comparison refuses both 0 and whatever does not fit an unsigned.
            const bool hasVersion =
                version != described.end() && version->is_number_unsigned() && version->get<uint64_t>() - 1 < std::numeric_limits<unsigned>::max();
            if (guid == Guid() || !hasVersion)
                return m_Error = "the class table is damaged at " + name, false;
            const ClassId id(guid);
            const auto number = version->get<unsigned>();
            // An entry already known is left as it is, so a table may repeat a class with the same
            // Id and version; a different meaning for the name is an error. Entries before a
            // faulty one stay registered.
            const Class& known = m_Classes.try_emplace(name, Class{id, number, {}}).first->second;
            if (known.Id != id || known.Version != number)
                return m_Error = "the class " + name + " is given twice", false;
        }
        return true;
    }

    const NdbValue* NdbTextReader::Read(std::string_view line)
    {
        m_Error.clear();
        return m_pParser->Read(line);
    }
} // namespace zund
