// What the curves at a vertex ask of the fitting or device there.
#pragma once

#include "TavoModel/NetworkUpdater/MepNetworkEdge.h"
#include "TavoModelInterface/Neighbours/FittingSizeSource.h"

namespace tavo
{
    class MepNetworkGraph;

    FittingJoint GetJoint(const zund::IDocument& document, const MepNetworkEdge& edge, const MepNetworkVertex& vertex);
    // Of a fitting that stays, a curve can also lie behind its connector: there the fitting turns. Null where no curve is joined.
    std::vector<const MepNetworkEdge*> GetEdgesByConnector(const zund::IDocument& document, const MepNetworkVertex& vertex);
    FittingJoints GetJoints(const MepNetworkGraph& graph, const MepNetworkVertex& vertex, const std::vector<const MepNetworkEdge*>& edges);
    bool IsJoinedDirectly(const IConnector& connector); // of a fitting: to another, or to a device
    // It comes to lie between equal curves, which are joined in its place.
    bool IsNeedlessTransition(const zund::IDocument& document, const MepNetworkVertex& vertex);
    // As the fitting's connectors; of one that is still to be made the run comes first, of a cross the one with the largest curve.
    void PutEdgesInOrder(const zund::IDocument& document, MepNetworkVertex& vertex);
    bool AreOpposite(const zund::Vector3d& first, const zund::Vector3d& second);
} // namespace tavo
