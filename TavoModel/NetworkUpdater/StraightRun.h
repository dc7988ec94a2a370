// Curves that lie on one line, and what they go through. A move can bring something past its neighbours on it.
#pragma once

#include <array>

#include "TavoModel/NetworkUpdater/MepNetworkEdge.h"
#include "ZundMath/Box3d.h"

namespace tavo
{
    class IConnector;
    class MepNetworkGraph;

    struct StraightRun
    {
        // What the run goes through between two curves, or at its ends: a fitting or device, or several that are joined without a curve.
        struct Stop
        {
            std::array<MepNetworkVertex*, 2> Vertices; // at the curve before it, and at that behind it
            std::vector<zund::ElementId> OwnerIds;
            zund::Intervald Extent; // along the run
            bool IsCrossed;         // something comes past it
        };
        std::vector<MepNetworkEdge*> Edges; // as they are joined
        std::vector<Stop> Stops;            // one more, likewise
        zund::Vector3d Direction;           // from the first to the last, before the move
    };

    // Those in which something comes past its neighbour, or past what is joined along a curve.
    std::vector<StraightRun> GetCrossedRuns(const MepNetworkGraph& graph);
    // The connectors at which something is joined along it, but lies beyond its ends.
    std::vector<const IConnector*> FindLostTaps(const MepNetworkGraph& graph, const MepNetworkEdge& edge);
} // namespace tavo
