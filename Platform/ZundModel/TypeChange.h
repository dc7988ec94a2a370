// Which types an element can get. Products know more of that than the platform does.
#pragma once

namespace zund
{
    class IElement;

    class TypeChange
    {
    public:
        using Check = bool (*)(const IElement& element, const IElement& type);
        static void SetCheck(Check check); // asked before an element that has a type gets another one; null: all can be had
        static bool IsPossible(const IElement& element, const IElement& type);
    };
} // namespace zund
