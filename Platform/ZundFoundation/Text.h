// Wide texts: formatting, comparing, translating; where the platform's files lie.
#pragma once

#include <string>
#include <string_view>

namespace zund
{
    class StringUtil
    {
    public:
        // Fixed notation with at most `digits` places, without zeros at the end of the fraction: (12.50, 2) gives "12.5".
        static std::wstring ToWString(double value, int digits);
        static std::wstring FormatWString(const wchar_t* format, ...);
        static std::wstring TrimSpace(const std::wstring& text);
        static bool ToBool(const std::wstring& text);
    };

    // 0 when the texts are equal without regard to letter case.
    int StrICmp(const std::wstring& a, const std::wstring& b);

    std::string ToUtf8(std::wstring_view text);
    std::wstring FromUtf8(std::string_view text); // bytes that are no UTF-8 become U+FFFD

    class TranslatorManager
    {
    public:
        static TranslatorManager* Get();
        std::wstring Translate(const std::wstring& module, const std::wstring& text);
    };

    class FileSystem
    {
    public:
        static std::wstring GetSdkDirPath(); // ends in a separator
        static void SetSdkDirPath(const std::wstring& path);
    };
}
