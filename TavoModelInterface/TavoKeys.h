// The keys under which the product's data hang on elements. Stored in documents: never change a text.
#pragma once

#include <string>

namespace tavo
{
    struct TavoExternalDataKey
    {
        static const std::wstring MepInstance;           // fittings, devices, openings, hangers
        static const std::wstring MepInstanceType;       // their types
        static const std::wstring MepGenericElementType; // types of curves, systems and texts
        static const std::wstring MepTerminalData;
        static const std::wstring PwEntityExternalDataId; // texts on curves
        static const std::wstring MepViewGraphicsStyle;   // on model views
    };

    struct TavoElementAttributeKey
    {
        static const std::wstring DisciplineOfMepSystemType;
    };
} // namespace tavo
