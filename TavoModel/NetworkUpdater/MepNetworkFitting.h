// How a fitting or device will look after a move: one that is still to be made, or that takes other sizes or turns.
#pragma once

#include <map>
#include <optional>
#include <set>

#include "TavoModel/NetworkUpdater/MepNetworkEdge.h"
#include "TavoModelInterface/Neighbours/FittingJoint.h"

namespace tavo
{
    class MepNetworkGraph;
    struct TavoFittingGrep;

    // What isn't there yet, in its place, with the transitions to its curves.
    struct MepNetworkFitting
    {
        std::vector<std::pair<const TavoFittingGrep*, zund::Matrix4d>> Parts;
        std::map<const MepNetworkEdge*, zund::Vector3d> CurveEnds; // of all curves at it; empty when the present one stays as it is
        std::set<zund::ElementId> ReplacedIds;
        FittingJoints Connectors; // by the ids of the present one's
    };

    std::optional<MepNetworkFitting> GetNewFitting(const MepNetworkGraph& graph, const MepNetworkVertex& vertex); // nothing where it can't be made
} // namespace tavo
