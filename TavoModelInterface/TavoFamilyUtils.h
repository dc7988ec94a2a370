#pragma once

#include "ZundModel/IElement.h"

namespace tavo
{
    class TavoFamilyUtils
    {
    public:
        // How far the instance stands back against what it is mounted on; false when neither it nor its type says so.
        static bool GetFamilyOffsetDepth(const zund::IElement* element, double& depth);
    };
} // namespace tavo
