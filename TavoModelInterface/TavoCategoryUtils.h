#pragma once

#include "ZundModel/IDocument.h"

namespace tavo
{
    class TavoCategoryUtils
    {
    public:
        static bool IsElectricalCategory(zund::IDocument* document, const zund::UniIdentity& category); // also for all below the electrical one
    };

    class TavoElectricalCategoryUtil
    {
    public:
        static bool IsElectricalDistributionBoard(const zund::IElement* element); // false for null
    };
} // namespace tavo
