// Small values that the product's modules hand to each other.
#pragma once

#include <map>
#include <string>

#include "ZundDatabase/NdbField.h"

namespace tavo
{
    using TavoNdbElementIdSet = zund::NdbSet<zund::ElementId>;
    using TavoNdbElementIdVector = zund::NdbVector<zund::ElementId>;

    struct TavoParameterValue // of a family parameter
    {
        TavoParameterValue(double value) : Value(value) {}
        double Value;
    };

    // What a drag has done to the network so far.
    struct MepNetworkMouseStatus
    {
        bool IsDragging = true;
        bool IsNetworkValid = true;
        std::wstring Reason;
        std::map<zund::ElementId, zund::ElementId> ReplacedElementIds;
    };
} // namespace tavo
