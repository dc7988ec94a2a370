// What each kind of curve adds to the components and calculators that all kinds share.
#pragma once

#include <vector>

#include "ZundModel/Regeneration.h"

namespace tavo
{
    class MepCurveKind
    {
    public:
        virtual ~MepCurveKind() = default;
        virtual bool RegenGRep() = 0;                                            // builds the model graphics anew
        virtual void ReportGraphicsInputs(std::vector<RegenDataId>*) const {}    // what they depend on besides place and section
        virtual RegenDataId GetCurveConnectorPositionRdId() const { return {}; } // invalid for kinds without connectors along the curve
        virtual RegenDataId GetMepSystemChangeRdId() const { return {}; }        // invalid for kinds whose system has no code
    };
} // namespace tavo
