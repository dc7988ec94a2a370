/*
 * Turns GUID texts into two 64-bit halves and back. Both readers end in the same strict parser of
 * the 36-character form and differ in what they accept around it: FromString demands braces, while
 * ClassId drops whitespace and takes no braces. A text that does not fit gives the all-zero GUID
 * instead of an error, so a failure shows only in the value.
 */
#include "ZundFoundation/Identity.h"

#include <array>
#include <cwctype>

namespace zund
{
    namespace
    {
        // Built at compile time; -1 marks the characters that are no hexadecimal digit.
        constexpr auto HexDigits = [] {
            std::array<int8_t, 128> digits{};
            digits.fill(-1);
            for (int8_t i = 0; i < 16; ++i)
                digits["0123456789ABCDEF"[i]] = digits["0123456789abcdef"[i]] = i;
            return digits;
        }();
        // The cast makes a negative wchar_t a huge index, so one comparison guards both ends of
        // the table.
        int GetHexDigit(wchar_t c) { return static_cast<uint32_t>(c) < HexDigits.size() ? HexDigits[static_cast<uint32_t>(c)] : -1; }

        // The GUID in a text of 8, 4, 4, 4 and 12 hexadecimal digits joined by dashes; invalid for any other text.
        Guid ParseGroups(std::wstring_view text)
        {
            if (text.size() != 36)
                return {};
            Guid guid;
            for (size_t i = 0; i < text.size(); ++i)
            {
                const bool isDash = i == 8 || i == 13 || i == 18 || i == 23;
                const int digit = GetHexDigit(text[i]);
                if (isDash ? text[i] != L'-' : digit < 0)
                    return {};
                // Positions 0 to 17 hold two dashes and 16 digits, exactly the 64 bits of High;
                // the dash at 18 parts the halves.
                uint64_t& half = i < 18 ? guid.High : guid.Low;
                if (!isDash)
                    half = (half << 4) | static_cast<uint64_t>(digit);
            }
            return guid;
        }
    }

    Guid GuidUtils::FromString(const std::wstring& text)
    {
        if (text.size() != 38 || text.front() != L'{' || text.back() != L'}')
            return {};
        return ParseGroups(std::wstring_view(text).substr(1, 36));
    }

    std::wstring GuidUtils::ToString(const Guid& guid)
    {
        std::wstring text = L"{";
        for (int i = 0; i < 32; ++i)
        {
            // Counts digits, not characters, hence 12, 16 and 20 where the parser has dashes at
            // 13, 18 and 23.
            if (i == 8 || i == 12 || i == 16 || i == 20)
                text += L'-';
            const uint64_t half = i < 16 ? guid.High : guid.Low;
            // The highest digit comes first: digit 0 is shifted by 60, digit 15 by 0, and digit 16
            // starts again at 60 in Low.
            text += L"0123456789ABCDEF"[(half >> (60 - 4 * (i % 16))) & 15];
        }
        return text + L'}';
    }

    ClassId::ClassId(const std::wstring& uidText)
    {
        std::wstring text;
        for (const wchar_t c : uidText)
            if (!std::iswspace(static_cast<wint_t>(c)))
                text += c;
        m_Guid = ParseGroups(text);
    }

    UniIdentity UniIdentity::Create(const Guid& guid, const std::wstring&)
    {
        // The name plays no part: one GUID gives equal identities under different names.
        return UniIdentity(guid);
    }
}
