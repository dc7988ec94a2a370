// What a move changes in the network, beside all that comes along as it is.
#pragma once

#include <map>
#include <set>

#include "TavoModel/NetworkUpdater/MepNetworkEdge.h"
#include "TavoModelInterface/Neighbours/RefusalReason.h"

namespace zund
{
    class IDocument;
    class IElement;
}

namespace tavo
{
    class IConnector;
    class IMepCurve;
    class MepNetworkGraph;

    struct MepNetworkPlan
    {
        struct Aside
        {
            zund::ElementId Id;
            zund::Vector3d Move;
            std::vector<zund::ElementId> HeldIds; // what doesn't come along
        };

        std::vector<MepNetworkEdge*> RejoinedEdges;           // those of the runs that were put in order, along each run
        std::vector<std::vector<zund::ElementId>> FormerRuns; // the curves that each of these runs had
        std::vector<zund::ElementId> DeletedIds;              // elements that the new order has no place for
        std::vector<Aside> Asides;                            // what goes to another axis of its run, or makes room for a fitting
        std::vector<zund::ElementId> ResizedIds;              // fittings for which others make room
        std::map<zund::ElementId, zund::Vector3d> OtherMoves; // of instances at no curve's end
        RefusalReason Refusal{RefusalReason::NoRoom, {}};     // why there is no new order, and what is in its way
        static constexpr const wchar_t* NoPlaceForTap = L"支管无处连接";

        std::vector<IMepCurve*> GetFormerCurves(zund::IDocument& document, size_t run) const;
        // The connectors along those curves, and along all that are joined anew or go.
        std::vector<const IConnector*> GetTapped(const zund::IDocument& document, std::set<zund::ElementId> curveIds) const;
        // The curve on which a tap of the former one sits then: one of the same run.
        const MepNetworkEdge* FindNewMain(const MepNetworkGraph& graph, const IMepCurve& former, const zund::Vector3d& place) const;
        void AddOtherMoves(const MepNetworkGraph& graph, const std::vector<std::pair<const zund::IElement*, zund::Vector3d>>& instances);
        void AddAirTerminalMoves(const MepNetworkGraph& graph); // they stay on the faces of their ducts

        // There is no new order, because of what stands there, or at both ends of the curve. False, for whoever gives up.
        bool RefuseAt(const MepNetworkVertex& vertex);
        bool RefuseAt(const MepNetworkEdge& edge) { return RefuseAt(*edge.GetStartVertex()) || RefuseAt(*edge.GetEndVertex()); }
        bool RefuseFor(const IConnector& tapped); // what is joined along a curve would lose it
    };
} // namespace tavo
