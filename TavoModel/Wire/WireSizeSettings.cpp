/*
 * Registers the three wire size classes and gives a document its first standard, test_standard1,
 * with twelve areas from 1.5 to 120.
 */
#include "TavoModel/Wire/WireSizeSettings.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::WireSize)
ZUND_REGISTER_CLASS(tavo::WireSizeList)
ZUND_REGISTER_CLASS(tavo::WireSizeSettings)

namespace tavo
{
    void WireSizeSettings::CreateDefaults(IDocument* document)
    {
        if (!CreateWireSizeSettings({document, {{L"test_standard1", {{1.5}, {2.5}, {4}, {6}, {10}, {16}, {25}, {35}, {50}, {70}, {95}, {120}}}}}))
            Warn(L"创建pWireSizeSettings为空");
    }
} // namespace tavo
