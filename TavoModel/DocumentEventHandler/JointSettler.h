// Lets the joints of changed elements come to rest. A calculator runs once in a regeneration; what it would do about later changes
// is done here.
#pragma once

#include "ZundModel/IDocument.h"

namespace tavo
{
    class JointSettler
    {
    public:
        static void Settle(const zund::IDocument& document, const std::vector<zund::IElement*>& elements);
    };
} // namespace tavo
