// Sizes and places fittings by what they are joined to, and brings along what sits on them: curves end there, transitions turn, and what is
// joined without a curve between makes room.
#pragma once

#include <set>

#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepFitting.h"

namespace tavo
{
    class FittingPlacement
    {
    public:
        using Partners = std::vector<const IConnector*>; // by the fitting's connector ids, connected already or not; null for none

        static bool Resize(IMepFitting* fitting, const Partners& partners);
        static bool Place(IMepFitting* fitting, const Partners& partners);
        static bool PlaceTap(IMepFitting* tap, const IConnector* mainPartner, const IConnector* branchPartner); // the branch curve ends there then
        static void Turn(const std::vector<IMepFitting*>& fittings); // after the curves that they join have been turned
        static void TurnTransitions(const Partners& partners); // those that own them, with what they are joined to there; the curves behind end where they do

        // Where something got longer or shorter that is joined without a curve between, one of both goes along with all behind it:
        // otherwise the fitting would leave its run.
        static void MakeRoom(const IMepFitting& fitting, const Partners& partners);
        // Where a linked document holds the fitting, it can't come to what it joins: that goes aside as a whole, rather than turn.
        static void BringPartnersAside(const IMepFitting& fitting, const Partners& partners);
        static void PutCurveEndsOntoFitting(const Partners& partners);
        static bool PutEndsOntoInstances(IMepCurve& curve, const std::set<int32_t>& ends = {0, 1}); // a curve isn't turned round by it
    };
} // namespace tavo
