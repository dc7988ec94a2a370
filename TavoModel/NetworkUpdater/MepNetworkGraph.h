// A picture in memory of all that is connected to an element: each curve is an edge, and each place where curves end a
// vertex. It shows the network as it would be after a move, tells whether that move may be made, and puts in order what comes
// past its neighbours.
#pragma once

#include <unordered_map>

#include "TavoModel/NetworkUpdater/ImaginaryMoves.h"
#include "TavoModel/NetworkUpdater/MepNetworkPlan.h"

namespace tavo
{
    class FollowingMoves;
    class ThingsAlongMepCurves;

    class MepNetworkGraph
    {
    public:
        explicit MepNetworkGraph(zund::IDocument* document) : m_pDocument(document) {}
        MepNetworkGraph(const MepNetworkGraph&) = delete;
        MepNetworkGraph& operator=(const MepNetworkGraph&) = delete;

        // Takes in all that is connected to the element and not there yet. Wires and linked documents are left out. False when a curve found no place
        // in the graph; the others are in it.
        bool Init(const zund::IElement* source);
        void TakeIn(const zund::IElement& element); // a curve, or all those at a fitting or device
        void TakeInCurvesAt(const zund::IElement& instance);
        void Clear();

        // Shows how the elements' surroundings lie once they have gone `further`: all that comes along, and the straight runs in which
        // something comes past its neighbour, in their new order. When the move is refused, the graph shows what was asked for. The document
        // isn't changed, and the graph refers to it by ids alone.
        std::optional<RefusalReason> InitAfterMove(const std::vector<const zund::IElement*>& moved, const zund::Vector3d& further);
        std::optional<RefusalReason> InitAfterMove(const std::vector<const zund::IElement*>& moved, const FollowingMoves& following);
        bool Adjust();                                           // puts the straight runs in order; false where there is no room
        const MepNetworkPlan& GetPlan() const { return m_Plan; } // of the new order
        MepNetworkPlan& GetPlan() { return m_Plan; }
        // Carries out the new order, once all has come along but the ends of the curves that it concerns. For each run that had an order come the things
        // along it. False when a step fails: the fittings that were to go then stay. Tells which were replaced, and by which.
        bool Rebuild(std::vector<ThingsAlongMepCurves>& things, std::map<zund::ElementId, zund::ElementId>& replacedIds) const;
        void ImaginaryRebuild(); // shows the extra curves, too, by which an installed factory would connect others

        zund::IDocument* GetDocument() const { return m_pDocument; }
        const std::vector<zund::OwnerPtr<MepNetworkVertex>>& GetVertexs() const { return m_Vertices; }
        const std::vector<zund::OwnerPtr<MepNetworkEdge>>& GetEdges() const { return m_Edges; }
        MepNetworkVertex* GetVertex(const zund::ElementId& ownerId) const;
        MepNetworkEdge* GetEdge(const zund::ElementId& curveId) const;
        MepNetworkEdge* GetEdgeIncludeDeleted(const zund::ElementId& curveId) const;

        // The vertex of that owner, if there is one; so with the edge of a curve. An edge that was removed between the same two
        // vertices comes back as it was.
        MepNetworkVertex* AddVertex(MepNetworkVertexType type, const zund::Vector3d& position, const zund::ElementId& ownerId);
        MepNetworkEdge* AddEdge(MepNetworkVertex* start, MepNetworkVertex* end, const MepNetworkSectionData& section, const zund::ElementId& curveId,
                                bool isReversed);
        // What is removed lives on until the graph is cleared, so that pointers to it stay valid. An edge leaves its vertices, a
        // vertex keeps its edges.
        bool RemoveVertex(const MepNetworkVertex* vertex);
        bool RemoveEdge(const MepNetworkEdge* edge);
        void SetOwnerId(MepNetworkVertex& vertex, const zund::ElementId& ownerId);
        void JoinEdgesAt(MepNetworkVertex& vertex); // one takes the place of two

        // Connectors are then seen as if they had moved. Before `Init` that shapes the whole graph; the second form moves one that stands.
        void SetImaginaryConnectorMoves(const ConnectorMoves& moves) { m_ImaginaryMoves = ImaginaryMoves(moves); }
        void SetImaginaryConnectorMovesAndUpdate(const ConnectorMoves& moves);
        const ImaginaryMoves& GetImaginaryMoves() const { return m_ImaginaryMoves; }
        bool IsImaginary() const { return !m_ImaginaryMoves.IsEmpty(); }
        zund::Vector3d GetConnectorOrigin(const IConnector& connector) const { return m_ImaginaryMoves.GetOrigin(connector); }
        zund::Vector3d GetMepInstanceOrigin(const IMepInstance& instance) const { return m_ImaginaryMoves.GetOrigin(instance); }
        zund::Vector3d GetMepCurveConnectorZDirection(const IConnector& connector) const { return m_ImaginaryMoves.GetZDirection(connector); }
        // The connector that faces there: of several the one nearest to the axis.
        const IConnector* FindPort(const zund::ElementId& instanceId, const zund::Vector3d& wayOut, const zund::Vector3d& pointOnAxis) const;

        // Curves may not be pushed through everything that they end at.
        std::optional<RefusalReason> FindIllegalCrossing() const;
        bool HasReversedMepCurve() const;

        static bool IsPointBetween(const zund::Vector3d& a, const zund::Vector3d& b, const zund::Vector3d& point); // measured along their line

    private:
        bool AddCurve(const IMepCurve& curve, bool endsAtBareJoints);
        MepNetworkVertex* CreateMepNetworkVertex(const IConnector& curveEnd);
        MepNetworkVertex* AppendVertex(MepNetworkVertexType type, const zund::Vector3d& position, const zund::ElementId& ownerId);
        zund::OwnerPtr<MepNetworkEdge> RecoveryEdgeFromDeletedEdges(const MepNetworkVertex* start, const MepNetworkVertex* end);

        zund::IDocument* m_pDocument;
        std::vector<zund::OwnerPtr<MepNetworkVertex>> m_Vertices;
        std::vector<zund::OwnerPtr<MepNetworkEdge>> m_Edges;
        std::vector<zund::OwnerPtr<MepNetworkVertex>> m_DeletedVertices;
        std::vector<zund::OwnerPtr<MepNetworkEdge>> m_DeletedEdges;
        std::unordered_map<zund::ElementId, MepNetworkVertex*> m_VertexOfOwner;
        std::unordered_map<zund::ElementId, MepNetworkEdge*> m_EdgeOfCurve;
        ImaginaryMoves m_ImaginaryMoves;
        MepNetworkPlan m_Plan;
    };
} // namespace tavo
