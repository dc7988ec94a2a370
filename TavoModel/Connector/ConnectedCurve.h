// What a connector asks of the curve that it belongs to, besides what IMepCurve tells.
#pragma once

#include <optional>

#include "TavoModelInterface/Enumerations.h"
#include "ZundMath/Matrix.h"
#include "ZundModel/Regeneration.h"

namespace tavo
{
    class ConnectedCurve
    {
    public:
        virtual ~ConnectedCurve() = default;
        virtual ConnectorDomain GetConnectorDomain() const = 0;
        virtual bool SetMepSystemId(const zund::ElementId& id) = 0;
        virtual std::optional<zund::Vector3d> GetSectionUp() const { return {}; } // of a curve whose section has an upper side
    };
} // namespace tavo
