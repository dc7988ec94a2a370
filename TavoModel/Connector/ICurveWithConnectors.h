// What a kind of curve tells the connectors on it. Pipes, ducts and every other kind that is connected implement it beside IMepCurve.
#pragma once

#include <optional>

#include "TavoModelInterface/Enumerations.h"
#include "ZundFoundation/Identity.h"
#include "ZundFoundation/Object.h"
#include "ZundMath/Vector.h"

namespace tavo
{
    class ICurveWithConnectors
    {
    public:
        ZUND_CLASS_TYPE(tavo::ICurveWithConnectors)
        virtual void* QueryObject(const char* classType) const
        {
            return classType && classType == ClassType() ? const_cast<ICurveWithConnectors*>(this) : nullptr;
        }
        virtual ~ICurveWithConnectors() = default;

        virtual ConnectorDomain GetConnectorDomain() const = 0;
        virtual bool SetMepSystemId(const zund::ElementId& id) = 0;
        virtual std::optional<zund::Vector3d> GetSectionUp() const { return {}; } // of a curve whose section has an upper side
    };
} // namespace tavo
