// Documents as files: text that people can read, and write by hand. Each line is one JSON value:
//
//     {"Format":"ZundDocument","Version":4,"Kind":"Project","NextId":58}
//     {"DocumentSettings":{"Id":"{...}","Version":1}}
//     {"Class":"DocumentSettings","UpgradeStepsHad":["{...}"]}
//     {"GenericElement":{"Id":"{...}","Version":2}}
//     {"Class":"GenericElement","ElementId":57}
//     {"Elements":2,"Checksum":"..."}
//
// The elements follow each other, the settings first; every id is below NextId. Classes are described before the first
// element that has them. The checksum is that of all lines before the last one; a file written by hand does without it.
// Version 1 described all classes in the second line. Versions 1 and 2 knew no upgrade steps: their documents hold what today's hold.
// Up to version 3 the checksum took one byte at a time.
#pragma once

#include <array>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <string>
#include <string_view>

#include "ZundFoundation/Object.h"

namespace zund
{
    class IDocument;

    constexpr int64_t DocumentFileVersion = 4;

    // Null, with the reason, when the file can't be read to its end.
    OwnerPtr<IDocument> ReadDocumentFile(const std::string& path, bool asLink, std::string& error);

    void PrepareClassSchemas(); // they work out some things at their first use, which several threads may only read

    template <class Action>
    void ForEachLine(std::string_view text, Action action)
    {
        for (size_t end = text.find('\n'); end != std::string_view::npos; text.remove_prefix(end + 1), end = text.find('\n'))
            action(text.substr(0, end));
    }

    class DocumentFileChecksum
    {
    public:
        explicit DocumentFileChecksum(int64_t fileVersion = DocumentFileVersion) : m_TakesWords(fileVersion >= FirstVersionWithWords) {}

        void AddLine(std::string_view line)
        {
            if (!m_TakesWords)
            {
                for (const char c : line)
                    Add(m_Values[0], static_cast<unsigned char>(c));
                return Add(m_Values[0], '\n');
            }
            Words values = m_Values; // a copy, since the text could lie in the members for all that the compiler knows
            Add(values[0], line.size());
            for (; line.size() >= sizeof(Words); line.remove_prefix(sizeof(Words)))
                AddWords(values, line.data(), sizeof(Words));
            AddWords(values, line.data(), line.size());
            m_Values = values;
        }
        std::string GetText() const
        {
            uint64_t value = m_Values[0];
            for (size_t i = 1; m_TakesWords && i < m_Values.size(); ++i)
                AddWord(value, m_Values[i]);
            char digits[17];
            std::snprintf(digits, sizeof(digits), "%016llx", static_cast<unsigned long long>(value));
            return digits;
        }

    private:
        using Words = std::array<uint64_t, 4>; // each has a value of its own, so that none waits for the one before
        static constexpr int64_t FirstVersionWithWords = 4;

        static void Add(uint64_t& value, uint64_t added) { value = (value ^ added) * 0x100000001b3u; }
        static void AddWord(uint64_t& value, uint64_t word)
        {
            Add(value, word);
            value ^= value >> 32;
        }
        static void AddWords(Words& values, const char* text, size_t size)
        {
            Words words{};
            std::memcpy(words.data(), text, size); // little-endian, as the machines that run this
            for (size_t i = 0; i < words.size(); ++i)
                AddWord(values[i], words[i]);
        }

        bool m_TakesWords;
        Words m_Values{0xcbf29ce484222325u, 1, 2, 3};
    };
} // namespace zund
