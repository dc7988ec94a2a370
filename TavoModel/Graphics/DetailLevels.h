// The levels of detail at which views draw.
#pragma once

namespace tavo
{
    constexpr int CoarseDetail = 0;
    constexpr int MediumDetail = 1;
    constexpr int FineDetail = 2;
} // namespace tavo
