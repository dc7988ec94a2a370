// Numbers as users read and type them.
#pragma once

#include "TavoModelInterface/Enumerations.h"
#include "TavoModelInterface/Units.h"

namespace zund
{
    class IDocument;
}

namespace tavo
{
    class TavoUnitUtils
    {
    public:
        static std::wstring GetDisplayValueString(double value, double precision, DigitGroupingType grouping); // rounded to the step `precision`
        // Reads a number and, when one follows, the whole symbol of a unit; `unit` stays as it is when none does. False for any other text.
        static bool ParseDisplayString(const std::wstring& text, const std::vector<UnitItem>& units, int& unit, double& value);
        static double ConvertToStandardUnitValue(zund::IDocument* document, zund::UniIdentity unitType, double value, int unit);

        // Called for each new or opened document. All parameters are shown by their unit types alone, which needs no preparation.
        static void InitializeParameterDisplay(zund::IDocument*) {}
    };
} // namespace tavo
