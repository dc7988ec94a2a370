// A project with a type of conduits, of standard "SC", and the fittings that join them.
#pragma once

#include "Support/DeviceNetwork.h"
#include "TavoModel/Conduit/Conduit.h"

namespace sample
{
    class ConduitDocument : public DeviceNetwork
    {
    public:
        ConduitDocument();
        tavo::ConduitInput MakeConduit(const zund::Vector3d& start, const zund::Vector3d& end, double diameter = 25) const;
        tavo::Conduit* AddConduit(const zund::Vector3d& start, const zund::Vector3d& end, double diameter = 25); // in a transaction of its own

        host::FittingTypes ConduitFittingTypes;
        zund::ElementId ConduitTypeId;
    };
} // namespace sample
