// What each kind of curve tells the components, calculators and connectors that all kinds share. Pipes, ducts and the
// others implement it beside IMepCurve.
#pragma once

#include <optional>
#include <vector>

#include "TavoModelInterface/Enumerations.h"
#include "ZundMath/Vector.h"
#include "ZundModel/Regeneration.h"

namespace tavo
{
    class MepCurveKind
    {
    public:
        virtual ~MepCurveKind() = default;
        virtual ConnectorDomain GetConnectorDomain() const = 0;
        virtual bool SetMepSystemId(const zund::ElementId& id) = 0;
        virtual std::optional<zund::Vector3d> GetSectionUp() const { return {}; } // of a curve whose section has an upper side
        virtual bool RegenGRep() = 0;                                             // builds the model graphics anew
        virtual void ReportGraphicsInputs(std::vector<RegenDataId>*) const {}     // what they depend on besides place and section
        virtual RegenDataId GetCurveConnectorPositionRdId() const { return {}; }  // invalid for kinds without connectors along the curve
        virtual RegenDataId GetMepSystemChangeRdId() const { return {}; }         // invalid for kinds whose system has no code
    };
} // namespace tavo
