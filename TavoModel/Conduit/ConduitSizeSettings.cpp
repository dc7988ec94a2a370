/*
 * Registers the size classes and fills a new document with two standards, SC and PVC.
 */
#include "TavoModel/Conduit/ConduitSizeSettings.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::ConduitSize)
ZUND_REGISTER_CLASS(tavo::ConduitSizeList)
ZUND_REGISTER_CLASS(tavo::ConduitSizeSettings)

namespace tavo
{
    void ConduitSizeSettings::CreateDefaults(IDocument* document)
    {
        ConduitSizeSettingsInput input{document, {}};
        // A nominal 16 gives 15 inside, 17 outside and a bend radius of 32.
        for (const double diameter : {16, 20, 25, 30, 35, 100})
            input.Standards[L"SC"].push_back({diameter, diameter - 1, diameter + 1, diameter * 2});
        // Must come before the next loop, since the assignment would wipe out the sizes added
        // there. PVC ends up with nine sizes, SC with six.
        input.Standards[L"PVC"] = input.Standards[L"SC"];
        for (const double diameter : {40, 50, 80})
            input.Standards[L"PVC"].push_back({diameter, diameter - 1, diameter + 1, diameter * 2});
        if (!CreateConduitSizeSettings(input))
            Warn(L"创建ConduitSizeSettings为空");
    }
} // namespace tavo
