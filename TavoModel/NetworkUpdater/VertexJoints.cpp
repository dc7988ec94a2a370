/*
 * Works out what meets at a vertex of the network graph: which edge belongs to which connector,
 * and where, in which direction and with what section each one joins. Place and direction of a
 * curve come from its edge, since the model may still show it elsewhere. GetEdgesByConnector puts
 * the edges in connector order, which GetJoints relies on when it fills the ends without an edge
 * from the model. A vertex that needs a new fitting has no connectors to go by, so there the order
 * of its edges counts, which PutEdgesInOrder arranges.
 */
#include "TavoModel/NetworkUpdater/VertexJoints.h"

#include <algorithm>

#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModel/PipingFitting/TransitionManager.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoFittingUtils.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // At all that is joined to the vertex without a curve between: those that will end there, as far as the graph knows them.
        FittingSizeSource::CurveJoints GetCurvesAround(const MepNetworkGraph& graph, const MepNetworkVertex& vertex)
        {
            const IDocument& document = *graph.GetDocument();
            FittingSizeSource::CurveJoints curves;
            for (const ElementId& id : vertex.GetRelatedMepInstanceIds())
            {
                const MepNetworkVertex* const other = graph.GetVertex(id);
                if (!other || other->NeedsNewFitting())
                    continue;
                const IElement* const element = document.GetElement(id);
                const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(element);
                // Has one entry per connector, because vertices that need a new fitting were
                // skipped above; that is why both lists can share an index.
                const std::vector<const MepNetworkEdge*> edges = GetEdgesByConnector(document, *other);
                for (size_t i = 0; i < connectors.size(); ++i)
                {
                    const IConnector* const end = connectors[i] ? ConnectorUtils::GetConnectedConnectorSkipTransition(connectors[i]) : nullptr;
                    if (edges[i])
                        curves[connectors[i]] = GetJoint(document, *edges[i], *other);
                    else if (end && graph.GetEdgeIncludeDeleted(end->GetOwnerElement()->GetElementId()))
                        curves[connectors[i]] = std::nullopt;
                }
            }
            return curves;
        }
    } // namespace

    bool AreOpposite(const Vector3d& first, const Vector3d& second)
    {
        // The second is turned round first: (1, 0, 0) and (-1, 0, 0) give an angle of 0 and are
        // opposite, while two equal directions give 180 degrees and are not.
        return Vector3dUtils::GetAngle(first, -second) <= TavoConstants::TavoAngleRadianTolerance;
    }

    FittingJoint GetJoint(const IDocument& document, const MepNetworkEdge& edge, const MepNetworkVertex& vertex)
    {
        const auto getEnd = [&](const ElementId& id) {
            const IElement* const curve = document.GetElement(id);
            const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(curve);
            // Either end will do, as the place and direction read from it are replaced below.
            return connectors.empty() ? nullptr : connectors.front();
        };
        FittingJoint joint;
        if (const IConnector* const end = getEnd(edge.GetCurveId()))
            joint = FittingJoint::To(*end);
        // The section of the model curve, if there is one, takes precedence over that of the curve
        // itself. With neither, the section stays null, which callers have to expect.
        if (const IConnector* const model = edge.GetModelCurveId().IsValid() ? getEnd(edge.GetModelCurveId()) : nullptr)
            joint.Section = model->GetSectionData();
        const Vector3d curveEnd = edge.GetStartVertex() == &vertex ? edge.GetStartPoint() : edge.GetEndPoint();
        joint.Point = vertex.IsTransition() || vertex.IsDevice() ? curveEnd : vertex.GetPosition(); // their ends may lie aside
        joint.Away = edge.GetWayOut(vertex);
        // What was read from the curve's present connector says nothing about how the edge will
        // end at this vertex.
        joint.IsLoose = joint.IsFixed = joint.KeepsSize = false;
        return joint;
    }

    std::vector<const MepNetworkEdge*> GetEdgesByConnector(const IDocument& document, const MepNetworkVertex& vertex)
    {
        std::vector<const MepNetworkEdge*> waiting(vertex.GetEdges().begin(), vertex.GetEdges().end());
        // Without connectors the edges keep their own order, and the result is as long as their
        // list; otherwise it is as long as that of the connectors, with null where no edge fits.
        if (vertex.NeedsNewFitting())
            return waiting;
        const IElement* const fitting = document.GetElement(vertex.GetOwnerId());
        const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(fitting);
        std::vector<const MepNetworkEdge*> edges(connectors.size());
        for (size_t i = 0; i < connectors.size(); ++i) // several may lead the same way
        {
            const IConnector* const end = connectors[i] ? ConnectorUtils::GetConnectedConnectorSkipTransition(connectors[i]) : nullptr;
            // What is joined already stays with its connector, but only while the edge still leads
            // its way. An edge that has turned round waits for the passes below.
            const auto found = std::ranges::find_if(waiting, [&](const MepNetworkEdge* edge) {
                return end && end->GetOwnerElement()->GetElementId() == edge->GetCurveId() &&
                       Vector3dUtils::GetAngle(edge->GetWayOut(vertex), connectors[i]->GetCoordinate().GetZ()) <= TavoConstants::MaxJointAngle;
            });
            if (found == waiting.end())
                continue;
            edges[i] = *found;
            waiting.erase(found);
        }
        // All connectors first get a chance at an edge that leads their way, and only then at one
        // that leads the opposite way. If two edges both lead along +x and the connectors face +x
        // and -x, the first edge takes the one and the second is left for the other.
        for (const double side : {1, -1})
            for (size_t i = 0; i < connectors.size(); ++i)
            {
                const auto found = std::ranges::find_if(waiting, [&](const MepNetworkEdge* edge) {
                    // An edge that lies along none of the free connectors stays in the waiting
                    // list and is missing from the result.
                    return connectors[i] &&
                           Vector3dUtils::GetAngle(edge->GetWayOut(vertex), connectors[i]->GetCoordinate().GetZ() * side) <= TavoConstants::MaxJointAngle;
                });
                if (edges[i] || found == waiting.end())
                    continue;
                edges[i] = *found;
                waiting.erase(found);
            }
        return edges;
    }

    bool IsJoinedDirectly(const IConnector& connector)
    {
        const IConnector* const partner = ConnectorUtils::GetPartner(&connector, Joined::InNetwork);
        const IMepFitting* const fitting = Converter::ToMepFitting(connector.GetOwnerElement());
        // A true result implies that the owner is a fitting, which lets GetJoints use the
        // converted pointer unchecked. Devices always give false.
        return partner && fitting && !FittingPartTypeUtils::IsTransitionOrCapFitting(fitting) && !FittingPartTypeUtils::IsTapFitting(fitting) &&
               ConnectorUtils::IsJoinedDirectly(connector);
    }

    // Unless the vertex needs a new fitting, the edges have to be in connector order and no more
    // than the connectors. An entry stays empty only where there is neither an edge nor a
    // connector.
    FittingJoints GetJoints(const MepNetworkGraph& graph, const MepNetworkVertex& vertex, const std::vector<const MepNetworkEdge*>& edges)
    {
        const IDocument& document = *graph.GetDocument();
        FittingJoints joints;
        for (const MepNetworkEdge* const edge : edges)
            joints.push_back(edge ? std::optional(GetJoint(document, *edge, vertex)) : std::nullopt);
        if (vertex.NeedsNewFitting())
            return joints;
        const IElement* const fitting = document.GetElement(vertex.GetOwnerId());
        const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(fitting);
        const FittingSizeSource::CurveJoints curves = GetCurvesAround(graph, vertex);
        for (size_t i = 0; i < joints.size(); ++i)
            if (!joints[i] && connectors[i])
            {
                joints[i] = IsJoinedDirectly(*connectors[i]) ? FittingSizeSource::GetOwnJoint(*Converter::ToMepFitting(fitting), i, curves)
                                                             : FittingJoint::Of(*connectors[i]);
                // The ends of a transition keep their distance from its place: if it stands at (0,
                // 0, 0) and the vertex is at (10, 0, 0), an end at (50, 0, 0) comes to (60, 0, 0).
                // For others, all joints meet in the vertex.
                joints[i]->Point =
                    vertex.IsTransition() ? joints[i]->Point + vertex.GetPosition() - fitting->GetElementPosition()->GetPointByIndex(0) : vertex.GetPosition();
                if (!connectors[i]->IsConnected())
                    joints[i]->Section = nullptr; // a free end takes the size of the others
            }
        return joints;
    }

    bool IsNeedlessTransition(const IDocument& document, const MepNetworkVertex& vertex)
    {
        // With fewer than two edges there is something other than a curve on one side, or nothing,
        // and the two joints can't be compared.
        if (!vertex.IsTransition() || vertex.GetEdges().size() != 2)
            return false;
        const FittingJoint joints[] = {GetJoint(document, *vertex.GetEdges()[0], vertex), GetJoint(document, *vertex.GetEdges()[1], vertex)};
        return TransitionManager::IsNeedless(joints[0], joints[1]);
    }

    void PutEdgesInOrder(const IDocument& document, MepNetworkVertex& vertex)
    {
        std::vector<MepNetworkEdge*> edges = vertex.GetEdges();
        std::vector<MepNetworkEdge*> ordered;
        // Moves the first edge that fits from the copy to the ordered list, so none is taken
        // twice. The vertex keeps its old order until the end.
        const auto take = [&](auto isMeant) {
            const auto found = std::ranges::find_if(edges, isMeant);
            if (found == edges.end())
                return;
            ordered.push_back(*found);
            edges.erase(found);
        };
        if (!vertex.NeedsNewFitting())
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(document.GetElement(vertex.GetOwnerId())))
                take([&](const MepNetworkEdge* edge) { return connector && AreOpposite(edge->GetWayOut(vertex), -connector->GetCoordinate().GetZ()); });
        else if (edges.size() > 2)
            for (size_t i = 0; i < edges.size() && ordered.empty(); ++i)
                for (size_t j = i + 1; j < edges.size() && ordered.empty(); ++j)
                    if (AreOpposite(edges[i]->GetWayOut(vertex), edges[j]->GetWayOut(vertex)))
                        ordered = {edges[i], edges[j]};
        // Edges that found no place follow in their old order, so that none is lost when the list
        // is set.
        for (MepNetworkEdge* const edge : vertex.GetEdges())
            if (std::ranges::find(ordered, edge) == ordered.end())
                ordered.push_back(edge);
        if (vertex.NeedsNewFitting() && ordered.size() == 3 &&
            TavoFittingUtils::IsRunTurned(GetJoint(document, *ordered[0], vertex), GetJoint(document, *ordered[2], vertex)))
            std::swap(ordered[0], ordered[1]);
        const auto getArea = [&](const MepNetworkEdge* edge) {
            const FittingJoint joint = GetJoint(document, *edge, vertex);
            // A joint without a section counts as the smallest.
            return joint.Section ? joint.Section->GetArea() : 0;
        };
        // The pair with the largest section becomes the run; for equal areas the first one counts,
        // so the order stays. Areas of 1, 1, 4 and 4 give index 2 and a change.
        if (vertex.NeedsNewFitting() && ordered.size() == 4 && std::ranges::max_element(ordered, {}, getArea) - ordered.begin() >= 2)
            ordered = {ordered[2], ordered[3], ordered[1], ordered[0]};
        vertex.SetEdges(std::move(ordered));
    }
} // namespace tavo
