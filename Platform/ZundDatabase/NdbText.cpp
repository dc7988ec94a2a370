#include "ZundDatabase/NdbText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

#include "ZundDatabase/NdbClassSchema.h"
#include "ZundFoundation/Text.h"

namespace zund
{
    namespace
    {
        using Json = nlohmann::json;

        constexpr size_t MaxDepth = 500;

        void AppendNumber(auto number, std::string& text)
        {
            char digits[32];
            text.append(digits, std::to_chars(digits, std::end(digits), number).ptr);
        }

        void AppendDouble(double number, std::string& text)
        {
            if (!std::isfinite(number))
            {
                text += std::isnan(number) ? R"({"Number":"nan"})" : number > 0 ? R"({"Number":"inf"})" : R"({"Number":"-inf"})";
                return;
            }
            const size_t begin = text.size();
            AppendNumber(number, text);
            if (text.find_first_of(".e", begin) == std::string::npos)
                text += ".0";
        }

        void AppendQuoted(std::string_view utf8, std::string& text)
        {
            text += '"';
            for (const char c : utf8)
            {
                if (c == '"' || c == '\\')
                    text += '\\';
                if (static_cast<unsigned char>(c) >= 0x20)
                    text += c;
                else
                {
                    constexpr const char* Digits = "0123456789abcdef";
                    text.append("\\u00").append({Digits[c >> 4], Digits[c & 15]});
                }
            }
            text += '"';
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
            if (m_Depth == MaxDepth)
                return false;
            ++m_Depth;
            bool isWhole = true;
            if (const auto* const items = value.As<NdbValue::Array>())
            {
                text += '[';
                for (const NdbValue& item : *items)
                {
                    isWhole = isWhole && Write(item, text);
                    text += ',';
                }
                if (!items->empty())
                    text.pop_back();
                text += ']';
            }
            else if (const auto& object = *value.As<NdbValue::Object>())
            {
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
        std::string& name = m_ClassNames[{classId, version}];
        if (!name.empty())
            return name;
        const NdbClassSchema* const schema = NdbClassSchemaLibraryOfCode::GetInstance()->FindClassSchema(classId);
        const std::string plain = schema ? ToUtf8(schema->GetName()) : "Unknown";
        std::string unique = plain;
        for (int i = 2; std::ranges::any_of(m_ClassNames, [&](const auto& known) { return known.second == unique; }); ++i)
            unique = plain + '_' + std::to_string(i);
        return name = unique;
    }

    std::string NdbTextWriter::GetClassTable() const
    {
        std::map<std::string, std::pair<ClassId, unsigned>> classes;
        for (const auto& [key, name] : m_ClassNames)
            classes.emplace(name, key);
        std::string text = "{";
        for (const auto& [name, key] : classes)
        {
            if (text.size() > 1)
                text += ',';
            AppendQuoted(name, text);
            text += R"(:{"Id":")" + ToUtf8(GuidUtils::ToString(key.first.GetGuid())) + R"(","Version":)" + std::to_string(key.second) + '}';
        }
        return text + '}';
    }

    // Builds the value while the text is parsed. Finished values wait in one list until the array or object that they
    // belong to ends, so that each is made in its final size.
    class NdbTextReader::Handler
    {
    public:
        Handler(NdbTextReader& reader, const wchar_t* lastProperty)
            : m_Reader(reader), m_LastProperty(lastProperty ? std::optional<NdbName>(lastProperty) : std::nullopt)
        {
        }

        bool null() { return Add({}); }
        bool boolean(bool value) { return Add(value); }
        bool number_integer(int64_t value) { return Add(value); }
        bool number_unsigned(uint64_t value)
        {
            return value <= uint64_t(std::numeric_limits<int64_t>::max()) ? Add(int64_t(value)) : Fail("an integer is out of range");
        }
        bool number_float(double value, const std::string& digits)
        {
            return digits.find_first_not_of("-0123456789") != std::string::npos ? Add(value) : Fail("an integer is out of range");
        }
        bool string(const std::string& text)
        {
            if (m_Levels.empty() || m_Levels.back().Next == EnNext::Value)
                return Add(FromUtf8(text));
            Level& level = m_Levels.back();
            if (level.Next == EnNext::Number)
            {
                if (text != "inf" && text != "-inf" && text != "nan")
                    return Fail("unknown number " + text);
                const double infinity = std::numeric_limits<double>::infinity();
                m_Values.emplace_back(text == "inf" ? infinity : text == "-inf" ? -infinity : std::numeric_limits<double>::quiet_NaN());
                level.Next = EnNext::End;
                return true;
            }
            const auto known = m_Reader.m_Classes.find(text);
            if (known == m_Reader.m_Classes.end())
                return Fail("unknown class " + text);
            level.Class = known->second;
            level.Next = EnNext::Value;
            return true;
        }
        bool binary(const std::vector<uint8_t>&) { return false; }

        bool start_array(size_t) { return Start(EnNext::Value); }
        bool end_array()
        {
            const auto first = m_Values.begin() + static_cast<ptrdiff_t>(m_Levels.back().FirstValue);
            NdbValue::Array items(std::make_move_iterator(first), std::make_move_iterator(m_Values.end()));
            m_Values.erase(first, m_Values.end());
            m_Levels.pop_back();
            return Add(std::move(items));
        }

        bool start_object(size_t) { return Start(EnNext::Key); }
        bool key(const std::string& name)
        {
            Level& level = m_Levels.back();
            if (level.Next == EnNext::Value)
            {
                const auto known = m_Reader.m_Names.find(name);
                m_Names.push_back(known != m_Reader.m_Names.end() ? known->second : m_Reader.m_Names.emplace(name, FromUtf8(name)).first->second);
                return true;
            }
            if (level.Next != EnNext::Key || (name != "Class" && name != "Number"))
                return Fail("an object must name its class first");
            level.Next = name == "Class" ? EnNext::Class : EnNext::Number;
            return true;
        }
        bool end_object()
        {
            const Level level = m_Levels.back();
            if (level.Next == EnNext::Key)
                return Fail("an object must name its class first");
            m_Levels.pop_back();
            if (level.Next == EnNext::Value)
                return Add(TakeObject(level));
            const NdbValue number = std::move(m_Values.back());
            m_Values.pop_back();
            return Add(number);
        }

        bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& exception) { return Fail(exception.what()); }

        // The value as far as it was read; none after a fault.
        std::optional<NdbValue> Take()
        {
            if (!m_Reader.m_Error.empty())
                return std::nullopt;
            return m_Levels.empty() ? std::move(m_Values.back()) : NdbValue(TakeObject(m_Levels.front()));
        }

    private:
        enum class EnNext
        {
            Key, // the first one of an object
            Class,
            Number,
            Value,
            End
        };
        struct Level
        {
            EnNext Next;
            size_t FirstValue;
            size_t FirstName;
            NdbTextReader::Class Class;
        };

        bool Fail(const std::string& error)
        {
            m_Reader.m_Error = error;
            return false;
        }
        bool Start(EnNext next)
        {
            if (!m_Levels.empty() && m_Levels.back().Next != EnNext::Value)
                return Fail("the name of a class must be a text");
            if (m_Levels.size() == MaxDepth)
                return Fail("nested too deeply");
            m_Levels.push_back({next, m_Values.size(), m_Names.size(), {}});
            return true;
        }
        // False ends the parsing.
        bool Add(NdbValue value)
        {
            if (!m_Levels.empty() && m_Levels.back().Next != EnNext::Value)
                return Fail("the name of a class must be a text");
            m_Values.push_back(std::move(value));
            return !m_LastProperty || m_Levels.size() != 1 || m_Names.empty() || m_Names.back() != *m_LastProperty;
        }
        NdbValue::Object TakeObject(const Level& level)
        {
            auto node = std::make_shared<NdbObjectMemoryModelGroupNode>();
            node->Class = level.Class.Id;
            node->Version = level.Class.Version;
            node->Properties.reserve(m_Names.size() - level.FirstName);
            for (size_t i = level.FirstName; i < m_Names.size(); ++i)
                node->Properties.push_back({m_Names[i], std::move(m_Values[level.FirstValue + i - level.FirstName])});
            m_Names.erase(m_Names.begin() + static_cast<ptrdiff_t>(level.FirstName), m_Names.end());
            m_Values.erase(m_Values.begin() + static_cast<ptrdiff_t>(level.FirstValue), m_Values.end());
            return node;
        }

        NdbTextReader& m_Reader;
        std::optional<NdbName> m_LastProperty;
        std::vector<Level> m_Levels;
        std::vector<NdbValue> m_Values;
        std::vector<NdbName> m_Names;
    };

    bool NdbTextReader::ReadClassTable(std::string_view line)
    {
        m_Error.clear();
        m_Classes.clear();
        const Json table = Json::parse(line, nullptr, false);
        if (!table.is_object())
            return m_Error = "the class table is damaged", false;
        for (const auto& [name, entry] : table.items())
        {
            const auto id = entry.is_object() ? entry.find("Id") : entry.end();
            const auto version = entry.is_object() ? entry.find("Version") : entry.end();
            const Guid guid = id != entry.end() && id->is_string() ? GuidUtils::FromString(FromUtf8(id->get_ref<const std::string&>())) : Guid();
            const bool hasVersion =
                version != entry.end() && version->is_number_unsigned() && version->get<uint64_t>() - 1 < std::numeric_limits<unsigned>::max();
            if (guid == Guid() || !hasVersion)
                return m_Error = "the class table is damaged at " + name, false;
            m_Classes[name] = {ClassId(guid), version->get<unsigned>()};
        }
        return true;
    }

    std::optional<NdbValue> NdbTextReader::Read(std::string_view line, const wchar_t* lastProperty)
    {
        m_Error.clear();
        Handler handler(*this, lastProperty);
        Json::sax_parse(line, &handler);
        return handler.Take();
    }
} // namespace zund
