// How the neighbours of a moved or turned element follow: fittings and devices as a whole, curves by keeping their direction.
#pragma once

#include <array>
#include <map>
#include <set>

#include "TavoModelInterface/IMepCurve.h"

namespace tavo
{
    class FollowingMoves;

    class NetworkUtils
    {
    public:
        // Puts in place what follows elements that have moved. `unresolved` gets the curves that can't follow soundly.
        // The ends of some are left to the caller.
        static void UpdateNetwork(const FollowingMoves& following, std::set<IMepCurve*>& unresolved, const std::set<zund::ElementId>& unstretchedIds = {});
        // What would follow if these elements went by `move` from where they stand now: their connectors, and all that go along.
        static std::map<const IConnector*, zund::Vector3d> CollectConnectorMoves(const std::vector<const zund::IElement*>& moved, const zund::Vector3d& move);

        // The curve goes aside as a whole. Fittings at its ends and branches come along; transitions, devices and the curves that go on
        // straight stay, to be bridged. False, and nothing changed, where the neighbours can't follow.
        // What others have carried it that way already it doesn't go again; that is kept by the curves' ids from one call to the next.
        static bool MoveAside(IMepCurve& curve, const zund::Vector3d& move, std::map<zund::ElementId, zund::Vector3d>& carried);

        // A curve that was turned or drawn out. What it ends at goes to where its new axis meets the other curves there, all behind
        // that comes along, and what lies along it, too. False where they can't follow.
        struct TurnedCurve
        {
            const IMepCurve* Curve;
            std::array<zund::Vector3d, 2> FormerEnds;
        };
        static bool FollowTurnedCurves(const std::vector<TurnedCurve>& turned, const std::vector<const zund::IElement*>& moved);
        // How much the curve rises for each unit of its length in plan. It is turned about the corner at its start, or at its end if
        // a linked document holds that; what is at the other one comes along, and all behind that. False, and nothing changed, where that can't follow.
        static bool SetSlope(IMepCurve* curve, double rise);
        // Of an air terminal on a duct only the part along the duct.
        static zund::Vector3d GetRealMove(zund::IDocument* document, const zund::ElementId& id, const zund::Vector3d& wanted);
    };
} // namespace tavo
