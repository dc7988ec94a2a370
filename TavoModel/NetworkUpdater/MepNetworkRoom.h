// Room for what a new order of the network brings: other things go aside, as far as their curves allow.
#pragma once

#include <vector>

#include "ZundMath/Vector.h"

namespace zund
{
    class IElement;
}

namespace tavo
{
    class MepNetworkEdge;
    class MepNetworkGraph;

    bool HasRoom(const MepNetworkEdge& edge, const zund::Vector3d& direction); // it still leads that way, and has a length that curves may have
    // All that is joined comes along, but for what is held. False where it can't.
    bool BringAside(MepNetworkGraph& graph, const zund::IElement& element, const zund::Vector3d& aside, const std::vector<MepNetworkEdge*>& heldCurves,
                    const zund::IElement* heldFitting = nullptr);
    // Where a device or another fitting sits on one that takes another size, it goes to where that ends then. It may take another size, too.
    bool MakeRoomBesideChangedFittings(MepNetworkGraph& graph);
    // Whether the fittings that are still to be made, or take other sizes, exist and leave room for the curves at them, and for all that is joined
    // along these.
    bool HaveFittingsRoom(MepNetworkGraph& graph);
} // namespace tavo
