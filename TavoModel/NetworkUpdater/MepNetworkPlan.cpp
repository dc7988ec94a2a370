/*
 * Works out what becomes of things joined along curves when runs are put in a new order. GetTapped
 * gathers the connectors in use along the curves concerned, and FindNewMain then names the edge
 * that will carry such a tap, or null. AddAirTerminalMoves chains the two and writes its results
 * to OtherMoves, which AddOtherMoves fills as well. The Refuse methods write to the shared Refusal
 * and return false, so that a caller can hand their result straight on.
 */
#include "TavoModel/NetworkUpdater/MepNetworkPlan.h"

#include <algorithm>

#include "TavoModel/Device/DeviceWithinRun.h"
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"
#include "TavoModel/NetworkUpdater/VertexJoints.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // From the section's middle to its edge.
        double GetReach(const FittingJoint& joint, const Vector3d& direction)
        {
            if (!joint.Section || joint.Section->GetSectionType() == SectionType::Round)
                return joint.Section ? joint.Section->GetDiameter() / 2 : 0;
            // With unit vectors, a product beyond 0.5 means less than 60 degrees from the up
            // direction or its opposite. A duct 400 wide and 200 high gives 100 along its up
            // direction and 200 across it.
            return (std::abs(joint.SectionUp.Dot(direction)) > 0.5 ? joint.Section->GetHeight() : joint.Section->GetWidth()) / 2;
        }
    } // namespace

    std::vector<IMepCurve*> MepNetworkPlan::GetFormerCurves(IDocument& document, size_t run) const
    {
        std::vector<IMepCurve*> curves;
        for (const ElementId& id : FormerRuns[run])
            curves.push_back(Converter::ToMepCurve(document.GetElement(id)));
        return curves;
    }

    std::vector<const IConnector*> MepNetworkPlan::GetTapped(const IDocument& document, std::set<ElementId> curveIds) const
    {
        // The set drops duplicates, so a curve that is both passed in and rejoined gives its
        // connectors once. Ids of elements that aren't curves are left out by the cast below.
        curveIds.insert(DeletedIds.begin(), DeletedIds.end());
        for (const MepNetworkEdge* const edge : RejoinedEdges)
            curveIds.insert(edge->GetCurveId());
        std::vector<const IConnector*> tapped;
        for (const ElementId& id : curveIds)
            if (const IElement* const element = document.GetElement(id); Converter::ToMepCurve(element))
                std::ranges::copy_if(ConnectorUtils::GetAllConnectors(element), std::back_inserter(tapped), [](const IConnector* connector) {
                    return connector && connector->GetConnectorType() == ConnectorType::Curve && connector->IsConnected();
                });
        return tapped;
    }

    const MepNetworkEdge* MepNetworkPlan::FindNewMain(const MepNetworkGraph& graph, const IMepCurve& former, const Vector3d& place) const
    {
        const MepNetworkEdge* const present = graph.GetEdge(former.GetElementId());
        // A curve that is in the graph and isn't rejoined keeps its own taps, so nothing is
        // measured for it.
        if (present && std::ranges::find(RejoinedEdges, present) == RejoinedEdges.end())
            return present;
        const auto run = std::ranges::find_if(FormerRuns, [&](const auto& ids) { return std::ranges::count(ids, former.GetElementId()) > 0; });
        const MepNetworkEdge* main = nullptr;
        double nearest = Constants::MATH_INFINITY;
        for (const MepNetworkEdge* const edge : RejoinedEdges)
        {
            // The cross product with the unit direction has the length of the distance from the
            // axis: for an edge along X, a place 3 along and 2 beside it gives 2. On a tie the
            // edge found first stays.
            const double distance = (place - edge->GetStartPoint()).Cross(edge->GetDirection()).GetLength();
            if (distance >= nearest || run == FormerRuns.end() || !std::ranges::count(*run, edge->GetCurveId()) ||
                !TavoMathUtils::IsAlong({edge->GetStartPoint(), edge->GetEndPoint()}, place))
                continue;
            main = edge;
            nearest = distance;
        }
        return main;
    }

    // Adds to the ids gathered so far and leaves the text alone. The overload for an edge links
    // two calls with ||, so it needs the false from the first to reach the second end.
    bool MepNetworkPlan::RefuseAt(const MepNetworkVertex& vertex)
    {
        if (vertex.GetOwnerId().IsValid()) // nothing stands where curves are joined bare
            Refusal.ElementIds.insert(vertex.GetOwnerId());
        return false;
    }

    bool MepNetworkPlan::RefuseFor(const IConnector& tapped)
    {
        // Replaces the whole Refusal, so ids gathered before are dropped and just this tap and its
        // partner are named.
        Refusal = {NoPlaceForTap, {tapped.GetOwnerElement()->GetElementId(), tapped.GetConnectedElementId()}};
        return false;
    }

    void MepNetworkPlan::AddOtherMoves(const MepNetworkGraph& graph, const std::vector<std::pair<const IElement*, Vector3d>>& instances)
    {
        std::set<ElementId> idsAtVertices;
        for (const auto& vertex : graph.GetVertexs())
        {
            idsAtVertices.insert(vertex->GetOwnerId());
            idsAtVertices.insert(vertex->GetRelatedMepInstanceIds().begin(), vertex->GetRelatedMepInstanceIds().end());
        }
        // A move that is already recorded for an instance stays, whereas AddAirTerminalMoves
        // overwrites one.
        for (const auto& [instance, move] : instances)
            if (!idsAtVertices.contains(instance->GetElementId()))
                OtherMoves.try_emplace(instance->GetElementId(), move);
    }

    void MepNetworkPlan::AddAirTerminalMoves(const MepNetworkGraph& graph)
    {
        const IDocument& document = *graph.GetDocument();
        std::set<ElementId> curveIds;
        for (const auto& edge : graph.GetEdges())
            curveIds.insert(edge->GetCurveId());
        for (const IConnector* const connector : GetTapped(document, std::move(curveIds)))
        {
            const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InDocument);
            const IElement* const terminal = partner ? partner->GetOwnerElement() : nullptr;
            const Vector3d place = graph.GetConnectorOrigin(*connector);
            const MepNetworkEdge* const edge = terminal && ConnectorUtils::IsAirTerminalOnDuct(*terminal)
                                                   ? FindNewMain(graph, *Converter::ToMepCurve(connector->GetOwnerElement()), place)
                                                   : nullptr;
            if (!edge)
                continue;
            FittingJoint duct = GetJoint(document, *edge, *edge->GetStartVertex());
            duct.Point = edge->GetStartPoint();
            const Vector3d inwards = partner->GetCoordinate().GetZ();
            // Half the size of the duct to come less half the present one, both measured along the
            // terminal's direction: from 200 to 300 high, growth is 50.
            const double growth = GetReach(duct, inwards) - GetReach(FittingJoint::To(*connector), inwards);
            // Three parts: how far the place along the duct moves, the step from there onto the
            // new axis, and the way back by which the face has come out, 50 in the example above.
            const Vector3d move = place - connector->GetCoordinate().GetOrigin() + DeviceWithinRun::GetMoveOntoAxis(place, duct) - inwards * growth;
            if (!move.IsZero(Constants::DOUBLE_EPS))
                OtherMoves[terminal->GetElementId()] = move;
        }
    }
} // namespace tavo
