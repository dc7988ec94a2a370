// The insulation of pipes and ducts, and the fire-proof coating of cable trays. Both stay where they lie when the curves are put elsewhere.
#pragma once

#include <array>

#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class CurveCovers
    {
    public:
        void Add(const IMepCurve& curve); // as it lies now
        // A curve is covered where most of it was, and as a whole when it grows over a covered one.
        void PutOn(const std::vector<IMepCurve*>& curves) const;

    private:
        struct Cover
        {
            zund::ElementId CurveId;
            std::array<zund::Vector3d, 2> Ends;
            zund::ElementId InsulationId; // invalid for a coating
        };
        const Cover* Find(const IMepCurve& curve) const;
        void PutInsulationOn(const std::vector<IMepCurve*>& curves) const;

        std::vector<Cover> m_Covers;
    };
} // namespace tavo
