// Lamps and switches in all rooms, a board on each storey that is fed from the one below, and the trays and conduits in which wires run.
#pragma once

#include "Host/DeviceFamilies.h"
#include "Host/SampleProject.h"

namespace host
{
    bool DrawTraysAndConduits(const Project& project);
    bool DrawWiring(const Project& project, const DeviceTypes& devices);
} // namespace host
