// Supply air: a riser, a main duct in each corridor that gets narrower, and a branch with damper and air terminal for each room.
#pragma once

#include "Host/DeviceFamilies.h"
#include "Host/SampleProject.h"

namespace host
{
    struct SupplyAir
    {
        std::vector<std::vector<zund::ElementId>> MainIds; // of each storey, along the corridor
    };
    bool DrawSupplyAir(const Project& project, const DeviceTypes& devices, SupplyAir& air);
} // namespace host
