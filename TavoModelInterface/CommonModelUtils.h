// The line types and hatch patterns of the product. Two files define them, which lie in the platform's folder.
#pragma once

#include "ZundGraphics/StylePatterns.h"

namespace tavo
{
    class CommonModelUtils
    {
    public:
        // Each adds to the document what it lacks by name; false when the file gives nothing.
        static bool LoadProductLineTypes(zund::IDocument* document);
        static bool LoadHatchPatterns(zund::IDocument* document);
        static std::vector<std::wstring> GetAllHatchPatterns(zund::IDocument* document); // their names

        static std::vector<zund::OwnerPtr<zund::ILineTypeData>> ReadLineTypes();
        static std::vector<zund::OwnerPtr<zund::IFillPatternData>> ReadHatchPatterns();
    };
} // namespace tavo
