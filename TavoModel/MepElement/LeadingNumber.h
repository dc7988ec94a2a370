// Sizes that older documents and some fields hold as texts: 25, or 25 mm.
#pragma once

#include <locale>
#include <optional>
#include <sstream>
#include <string>

namespace tavo
{
    // The number that the text begins with, written with a point wherever the document is opened.
    inline std::optional<double> GetLeadingNumber(const std::wstring& text)
    {
        std::wistringstream stream(text);
        stream.imbue(std::locale::classic());
        double number = 0;
        return stream >> number ? std::optional(number) : std::nullopt;
    }
} // namespace tavo
