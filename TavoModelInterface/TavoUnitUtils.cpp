/*
 * Turns numbers into text for display, and typed text back into numbers. For display a number is
 * rounded to a step, written with as many fraction digits as that step needs, and then grouped
 * with commas. Parsing goes the other way: it takes the commas out if they stand where grouping
 * puts them, and looks up the rest of the text among the symbols of the units. It doesn't convert
 * the number, which is a separate call.
 */
#include "TavoModelInterface/TavoUnitUtils.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cwctype>

#include "TavoModelInterface/IUnitConverterManager.h"
#include "ZundFoundation/Text.h"

namespace tavo
{
    namespace
    {
        // 0 means no grouping; every kind but None and TenThousands has groups of three.
        int GetGroupSize(DigitGroupingType grouping)
        {
            return grouping == DigitGroupingType::None ? 0 : grouping == DigitGroupingType::TenThousands ? 4 : 3;
        }

        // How many digits behind the point the multiples of a step have: 2 for 0.25.
        int GetFractionDigits(double step)
        {
            int digits = 0;
            // 0.25 becomes 2.5 and then 25, which is whole after 2 rounds. The tolerance is
            // relative, so that a tiny step isn't taken for zero, and the limit of 15 ends the
            // loop for steps such as a third.
            for (double scaled = step; digits < 15 && std::fabs(scaled - std::round(scaled)) > 1e-9 * scaled; scaled *= 10)
                ++digits;
            return digits;
        }

        // Halves go away from zero, also one that is stored as a little less: 0.15 is 0.2 in steps of 0.1.
        double RoundToStep(double value, double step)
        {
            // 0.15 / 0.1 comes out a little below 1.5 and would round to 1; the correction of
            // about 1.5e-14 lifts it above, to 2 steps. It is capped at a thousandth of a step,
            // however large the number.
            const double steps = value / step;
            const double correction = std::min(std::fabs(steps) * 1e-14, 1e-3);
            const double rounded = std::round(steps + std::copysign(correction, steps)) * step;
            // A quotient that overflows leaves the value unrounded.
            return std::isfinite(rounded) ? rounded : value;
        }

        // The group size must be above 0, or the loop would never end; the caller skips grouping
        // for 0.
        void GroupDigits(std::wstring& number, size_t groupSize)
        {
            // Goes from the point to the left, so that earlier insertions don't shift later ones:
            // "-1234567.5" becomes "-1234,567.5" and then "-1,234,567.5". Skipping the sign keeps
            // "-123" from getting a comma behind the minus.
            const size_t first = number[0] == L'-' ? 1 : 0;
            for (size_t at = std::min(number.find(L'.'), number.size()); at > first + groupSize;)
                number.insert(at -= groupSize, L",");
        }

        bool IsDigit(wchar_t c)
        {
            return c >= L'0' && c <= L'9';
        }

        // Takes the commas out of "1,234,567"; false when they do not stand where grouping puts them.
        bool RemoveGrouping(std::wstring& digits)
        {
            const size_t firstComma = digits.find(L',');
            if (firstComma == std::wstring::npos)
                return true;
            // The last group sets the size for all: "1,2345,6789" passes with four, "1,234,5678"
            // fails because its second comma comes too early, and "1234,567" because its first
            // group is longer than the last.
            const size_t lastGroup = digits.size() - digits.rfind(L',') - 1;
            if (firstComma == 0 || firstComma > lastGroup || (lastGroup != 3 && lastGroup != 4))
                return false;
            for (size_t i = firstComma; i < digits.size(); ++i)
                if ((digits[i] == L',') != ((i - firstComma) % (lastGroup + 1) == 0))
                    return false;
            std::erase(digits, L',');
            return true;
        }
    } // namespace

    std::wstring TavoUnitUtils::GetDisplayValueString(double value, double precision, DigitGroupingType grouping)
    {
        int digits = 15;
        if (precision > 0)
        {
            digits = GetFractionDigits(precision);
            value = RoundToStep(value, precision);
        }
        std::wstring text = zund::StringUtil::ToWString(value, digits);
        if (const int groupSize = GetGroupSize(grouping))
            GroupDigits(text, static_cast<size_t>(groupSize));
        return text;
    }

    // `unit` and `value` are written only after every check, so a false result leaves both as they
    // were.
    bool TavoUnitUtils::ParseDisplayString(const std::wstring& text, const std::vector<UnitItem>& units, int& unit, double& value)
    {
        const std::wstring trimmed = zund::StringUtil::TrimSpace(text);
        size_t at = 0;
        const auto take = [&](auto isWanted) {
            const size_t start = at;
            while (at < trimmed.size() && isWanted(trimmed[at]))
                ++at;
            return trimmed.substr(start, at - start);
        };

        const bool isNegative = !trimmed.empty() && trimmed[0] == L'-';
        if (isNegative || (!trimmed.empty() && trimmed[0] == L'+'))
            ++at;
        std::wstring number = take([](wchar_t c) { return IsDigit(c) || c == L','; });
        if (!RemoveGrouping(number))
            return false;
        if (at < trimmed.size() && trimmed[at] == L'.')
        {
            ++at;
            number += L'.' + take(IsDigit);
        }
        // ".5" and "5." pass, while a lone sign or point is refused.
        if (number.empty() || number == L".")
            return false;

        take([](wchar_t c) { return std::iswspace(c) != 0; });
        // Everything left must be one symbol: "1.2.3" leaves ".3" and fails unless a unit is
        // written so. If units share a symbol, the first one wins.
        const std::wstring symbol = trimmed.substr(at);
        int foundUnit = unit;
        if (!symbol.empty())
        {
            const auto hasSymbol = [&](const UnitItem& item) { return std::find(item.Symbols.begin(), item.Symbols.end(), symbol) != item.Symbols.end(); };
            const auto found = std::find_if(units.begin(), units.end(), hasSymbol);
            if (found == units.end())
                return false;
            foundUnit = static_cast<int>(found - units.begin());
        }

        const std::string digits = zund::ToUtf8(number);
        double parsed = 0;
        // Fails also for numbers beyond the range of a double. The sign was taken off before, as
        // from_chars accepts no plus.
        if (std::from_chars(digits.data(), digits.data() + digits.size(), parsed).ec != std::errc())
            return false;
        unit = foundUnit;
        value = isNegative ? -parsed : parsed;
        return true;
    }

    // Without a document, manager or converter, or when the conversion fails, the value comes back
    // unchanged.
    double TavoUnitUtils::ConvertToStandardUnitValue(zund::IDocument* document, zund::UniIdentity unitType, double value, int unit)
    {
        const IUnitConverterManager* const manager = document ? IUnitConverterManager::Get(document) : nullptr;
        const IUnitConverter* const converter = manager ? manager->GetUnitConverter(unitType) : nullptr;
        double converted = 0;
        return converter && converter->ConvertCustomToStandardUnit(value, unit, converted) ? converted : value;
    }
} // namespace tavo
