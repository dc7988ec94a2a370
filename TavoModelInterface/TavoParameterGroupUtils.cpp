/*
 * Orders parameter groups by the place of their names in a fixed list. Names outside it rank
 * equal, behind all listed ones, so only a stable sort keeps their order.
 */
#include "TavoModelInterface/TavoParameterGroupUtils.h"

#include <algorithm>
#include <array>

namespace tavo
{
    bool TavoParameterGroupUtils::ParameterGroupComparator(const zund::ParameterGroup& first, const zund::ParameterGroup& second)
    {
        static constexpr std::array<const wchar_t*, 3> FirstGroups{L"定位信息", L"标识信息", L"尺寸标注"};
        const auto getRank = [](const zund::ParameterGroup& group) { return std::ranges::find(FirstGroups, group.first); };
        return getRank(first) < getRank(second);
    }
} // namespace tavo
