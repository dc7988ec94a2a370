/*
 * Formats, trims, compares and converts wide texts, and keeps the directory path under which the
 * platform's files lie. The UTF-8 routines treat each wchar_t as a whole code point and put U+FFFD
 * where the input is malformed, so neither reports an error. The path is one string for the whole
 * process, which SetSdkDirPath replaces and GetSdkDirPath copies.
 */
#include "ZundFoundation/Text.h"

#include <charconv>
#include <cmath>
#include <cstdarg>
#include <cwchar>
#include <cwctype>

namespace zund
{
    namespace
    {
        std::wstring& SdkDirPath()
        {
            // Never destroyed, so destructors of other statics can still read it at exit.
            static auto& path = *new std::wstring(L"./");
            return path;
        }
    } // namespace

    std::wstring StringUtil::ToWString(double value, int digits)
    {
        if (!std::isfinite(value))
            return std::isnan(value) ? L"nan" : value > 0 ? L"inf" : L"-inf";
        // The largest double has 309 digits before the point; with sign and point, 201 decimal
        // places still fit.
        char buffer[512];
        std::string text(buffer, std::to_chars(std::begin(buffer), std::end(buffer), value, std::chars_format::fixed, digits).ptr);
        // Only a text with a point loses zeros; otherwise "100" would shrink to "1". With two
        // places, 3 goes from "3.00" through "3." to "3".
        if (text.find('.') != std::string::npos)
        {
            text.erase(text.find_last_not_of('0') + 1);
            if (text.back() == '.')
                text.pop_back();
        }
        // Small negative values round to this: -0.001 with two places is "-0.00", then "-0".
        if (text == "-0")
            text = "0";
        return {text.begin(), text.end()};
    }

    std::wstring StringUtil::FormatWString(const wchar_t* format, ...)
    {
        std::wstring text(256, L'\0');
        for (;;)
        {
            // The list is started anew on each pass, because the call below uses it up.
            va_list arguments;
            va_start(arguments, format);
            // A negative result does not tell how much room is needed, so the buffer grows
            // fourfold from 256 up to 1048576 characters before giving up.
            const int length = std::vswprintf(text.data(), text.size(), format, arguments);
            va_end(arguments);
            if (length >= 0)
            {
                text.resize(static_cast<size_t>(length));
                return text;
            }
            if (text.size() >= 1u << 20) // no room was ever enough: the format itself is at fault
                return {};
            text.resize(text.size() * 4);
        }
    }

    std::wstring StringUtil::TrimSpace(const std::wstring& text)
    {
        size_t begin = 0;
        size_t end = text.size();
        while (begin < end && std::iswspace(static_cast<wint_t>(text[begin])))
            ++begin;
        while (end > begin && std::iswspace(static_cast<wint_t>(text[end - 1])))
            --end;
        return text.substr(begin, end - begin);
    }

    bool StringUtil::ToBool(const std::wstring& text)
    {
        // Nothing is trimmed, and any other text, such as "yes" or " 1", counts as false.
        return text == L"1" || StrICmp(text, L"true") == 0;
    }

    int StrICmp(const std::wstring& a, const std::wstring& b)
    {
        for (size_t i = 0; i < a.size() && i < b.size(); ++i)
        {
            const auto left = std::towlower(static_cast<wint_t>(a[i]));
            const auto right = std::towlower(static_cast<wint_t>(b[i]));
            if (left != right)
                return left < right ? -1 : 1;
        }
        // Where one text begins the other, the shorter sorts first.
        return a.size() == b.size() ? 0 : a.size() < b.size() ? -1 : 1;
    }

    std::string ToUtf8(std::wstring_view text)
    {
        std::string bytes;
        bytes.reserve(text.size());
        for (const wchar_t wide : text)
        {
            auto c = static_cast<uint32_t>(wide);
            // Surrogates and values above U+10FFFF have no UTF-8 form.
            if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000))
                c = 0xFFFD;
            if (c < 0x80)
                bytes += static_cast<char>(c);
            else
            {
                const int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
                // The shift leaves the marker C0, E0 or F0 in the low byte for 1, 2 or 3 following
                // bytes. U+20AC has two: 0xE0 | 2 gives E2, and the loop adds 82 and AC.
                bytes += static_cast<char>((0xF00 >> (more + 1)) | (c >> (6 * more)));
                for (int i = more - 1; i >= 0; --i)
                    bytes += static_cast<char>(0x80 | ((c >> (6 * i)) & 0x3F));
            }
        }
        return bytes;
    }

    std::wstring FromUtf8(std::string_view text)
    {
        std::wstring wide;
        wide.reserve(text.size());
        for (size_t i = 0; i < text.size();)
        {
            const auto lead = static_cast<unsigned char>(text[i]);
            // -1 marks a byte that cannot start a character. C0 and C1 are among them, as they
            // could only begin overlong forms.
            const int more = lead < 0x80 ? 0 : lead >= 0xC2 && lead < 0xE0 ? 1 : lead >= 0xE0 && lead < 0xF0 ? 2 : lead >= 0xF0 && lead < 0xF5 ? 3 : -1;
            uint32_t c = more <= 0 ? lead : lead & (0x3Fu >> more);
            int read = 0;
            while (read < more && i + 1 + static_cast<size_t>(read) < text.size() && (text[i + 1 + static_cast<size_t>(read)] & 0xC0) == 0x80)
                c = (c << 6) | (static_cast<unsigned char>(text[i + 1 + static_cast<size_t>(read++)]) & 0x3Fu);
            // Beyond the byte count, this rejects overlong forms, surrogates and values above
            // U+10FFFF. For a lead of -1 the first test already fails, since read stays 0.
            const bool isSound = read == more && (more != 2 || (c >= 0x800 && (c < 0xD800 || c >= 0xE000))) && (more != 3 || (c >= 0x10000 && c <= 0x10FFFF));
            wide += static_cast<wchar_t>(isSound ? c : 0xFFFD);
            // After a malformed sequence only one byte is skipped, so a sound character behind it
            // is not swallowed: E2 82 41 gives two U+FFFD and then "A".
            i += isSound ? static_cast<size_t>(more) + 1 : 1;
        }
        return wide;
    }

    TranslatorManager* TranslatorManager::Get()
    {
        static auto* const manager = new TranslatorManager;
        return manager;
    }

    std::wstring TranslatorManager::Translate(const std::wstring&, const std::wstring& text)
    {
        // The module is ignored and the text comes back unchanged.
        return text;
    }

    std::wstring FileSystem::GetSdkDirPath()
    {
        return SdkDirPath();
    }

    void FileSystem::SetSdkDirPath(const std::wstring& path)
    {
        // An empty path stays empty; with a slash added, names appended to it would start at the
        // root directory.
        SdkDirPath() = path.empty() || path.back() == L'/' ? path : path + L'/';
    }
} // namespace zund
