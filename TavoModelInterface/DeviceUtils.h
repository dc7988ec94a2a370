// What the category of an element says about devices.
#pragma once

#include "ZundFoundation/Identity.h"

namespace tavo
{
    class DeviceUtils
    {
    public:
        static bool IsDeviceCategory(const zund::UniIdentity& category);
        static bool IsAccessoryOrValve(const zund::UniIdentity& category); // devices, too, but within a pipe or duct
    };
} // namespace tavo
