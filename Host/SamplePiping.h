// Heating with its mains, risers and radiators, and the drains of the washrooms.
#pragma once

#include "Host/DeviceFamilies.h"
#include "Host/SampleProject.h"

namespace host
{
    struct Heating
    {
        std::vector<std::vector<zund::ElementId>> MainIds; // of the flow, on each storey along the corridor from the valve on
        std::vector<zund::ElementId> RadiatorIds;
    };
    bool DrawHeating(const Project& project, const zund::ElementId& pipeTypeId, const DeviceTypes& devices, Heating& heating);
    bool InsulatePipesAndFittings(zund::IDocument& document, const std::vector<zund::ElementId>& pipeIds);
    bool DrawDrains(const Project& project, const zund::ElementId& pipeTypeId, const DeviceTypes& devices);
    zund::ElementId CreatePipeType(zund::IDocument& document);
} // namespace host
