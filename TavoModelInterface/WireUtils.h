#pragma once

#include "TavoModelInterface/IWire.h"

namespace tavo
{
    class WireUtils
    {
    public:
        static std::pair<std::wstring, zund::ElementId> GetWireSystemTypeNameAndId(const IWire* wire); // empty without a system
    };
} // namespace tavo
