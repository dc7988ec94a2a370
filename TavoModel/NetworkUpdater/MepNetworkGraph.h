// A picture in memory of all that is connected to an element: each curve is an edge, and each place where curves end a
// vertex. It shows the network as it would be after a move, tells whether that move may be made, and puts in order what comes
// past its neighbours.
#pragma once

#include <array>
#include <map>
#include <set>
#include <string>
#include <unordered_map>
#include <unordered_set>

#include "TavoModel/NetworkUpdater/MepNetworkEdge.h"
#include "TavoModelInterface/FittingSizeSource.h"
#include "ZundModel/IElement.h"

namespace zund
{
    class IInstanceType;
}

namespace tavo
{
    class IConnector;
    class IMepCurve;
    class IMepDevice;
    class IMepFitting;
    class IMepInstance;
    class ThingsAlongMepCurves;
    struct TavoFittingGrep;

    // What isn't there yet, in its place: a fitting or device with its transitions.
    struct MepNetworkFitting
    {
        std::vector<std::pair<const TavoFittingGrep*, zund::Matrix4d>> Parts;
        std::map<const MepNetworkEdge*, zund::Vector3d> CurveEnds; // of all curves at it; empty when the present one stays as it is
        std::set<zund::ElementId> ReplacedIds;
        FittingJoints Connectors; // by the ids of the present one's
    };

    using ConnectorMoves = std::map<const IConnector*, zund::Vector3d>;

    class MepNetworkGraph
    {
    public:
        explicit MepNetworkGraph(zund::IDocument* document) : m_pDocument(document) {}
        MepNetworkGraph(const MepNetworkGraph&) = delete;
        MepNetworkGraph& operator=(const MepNetworkGraph&) = delete;

        // Takes in all that is connected to the element and not there yet. Wires and linked documents are left out. False when a curve found no place
        // in the graph; the others are in it.
        bool Init(const zund::IElement* source);
        // Shows how the elements' surroundings lie once they have gone `further`: all that comes along, and the straight runs in which
        // something comes past its neighbour, in their new order. False, with the reason, when the move is refused; the graph then shows
        // what was asked for. The document isn't changed, and the graph refers to it by ids alone.
        bool InitAfterMove(const std::vector<const zund::IElement*>& moved, const zund::Vector3d& further, std::wstring* reason);
        // Carries out the new order, once all has come along but the ends of the curves that it concerns. False when a step fails: the fittings that were to
        // go then stay.
        bool Rebuild(ThingsAlongMepCurves& things);
        void ImaginaryRebuild(); // shows the extra curves, too, by which an installed factory would connect others
        std::vector<IMepCurve*> GetRejoinedCurves() const;
        // What is to stand at the vertex, with the transitions to its curves. False where that can't be made.
        bool GetNewFitting(const MepNetworkVertex& vertex, MepNetworkFitting& fitting) const;
        bool IsNeedlessTransition(const MepNetworkVertex& vertex) const; // it comes to lie between equal curves, which are joined in its place
        void JoinEdgesAt(MepNetworkVertex& vertex);                      // one takes the place of two
        const std::map<zund::ElementId, zund::Vector3d>& GetOtherMoves() const { return m_OtherMoves; }    // of instances at no curve's end
        const std::map<zund::ElementId, zund::ElementId>& GetReplacedIds() const { return m_ReplacedIds; } // of fittings, and those in their place
        void Clear();

        zund::IDocument* GetDocument() const { return m_pDocument; }
        const std::vector<zund::OwnerPtr<MepNetworkVertex>>& GetVertexs() const { return m_Vertices; }
        const std::vector<zund::OwnerPtr<MepNetworkEdge>>& GetEdges() const { return m_Edges; }
        const std::vector<zund::ElementId>& GetDeletedIds() const { return m_DeletedIds; } // elements that the new order has no place for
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
        void SetCurveId(MepNetworkEdge& edge, const zund::ElementId& curveId);

        // Connectors are then seen as if they had moved. Before `Init` that shapes the whole graph; the second form moves one that stands.
        void SetImaginaryConnectorMoves(const ConnectorMoves& moves);
        void SetImaginaryConnectorMovesAndUpdate(const ConnectorMoves& moves);
        bool IsImaginary() const { return !m_ImaginaryConnectorMoves.empty(); }
        // Both are known without a graph. A curve can follow when it keeps its direction and a length that curves may have. One that
        // comes to point the other way is put in order by others, or the elbows and tees at its ends turn with it; they need room, too.
        bool DoMovesTear() const;
        bool CanMovedCurvesFollow(bool arePutInOrderWhenReversed) const;
        zund::Vector3d GetConnectorOrigin(const IConnector& connector) const;
        zund::Vector3d GetMepInstanceOrigin(const IMepInstance& instance) const;
        zund::Vector3d GetMepCurveConnectorZDirection(const IConnector& connector) const; // outwards

        // Curves may not be pushed through everything that they end at. The reason is given only with a refusal.
        bool IsNetworkMoveLegal(std::wstring* reason) const;
        bool HasReversedMepCurve() const;
        bool IsCrossIllegalDevice() const;
        bool IsCrossIllegalFitting() const;
        bool HasCoincidentFitting() const;
        bool IsCrossIncompleteConnectedFitting() const;

        static bool IsPointBetween(const zund::Vector3d& a, const zund::Vector3d& b, const zund::Vector3d& point); // measured along their line

    private:
        // What a straight run goes through between two curves, or at its ends: a fitting or device, or several that are joined without a curve.
        struct Stop
        {
            std::array<MepNetworkVertex*, 2> Vertices; // at the curve before it, and at that behind it
            std::vector<zund::ElementId> OwnerIds;
            zund::Intervald Extent; // along the run
            bool IsCrossed;         // something comes past it
        };
        struct StraightRun
        {
            std::vector<MepNetworkEdge*> Edges; // as they are joined
            std::vector<Stop> Stops;            // one more, likewise
            zund::Vector3d Direction;           // from the first to the last, before the move
        };
        StraightRun GetStraightRun(MepNetworkEdge& base) const;
        std::vector<StraightRun> GetCrossedRuns() const; // those in which something comes past its neighbour, or past what is joined along a curve
        template <class Test>
        bool IsAnyCrossed(Test isMeant) const;

        void TakeIn(const zund::IElement& element);
        void TakeInCurvesAt(const zund::IElement& instance);
        void TakeInCrossedRuns();
        void TakeInCurvesAtChangedFittings();
        bool IsOutOfOrder(const MepNetworkEdge& edge) const;
        bool AddCurve(const IMepCurve& curve, bool endsAtBareJoints);
        void PutEnds(MepNetworkEdge& edge, const IMepCurve& curve);
        MepNetworkVertex* CreateMepNetworkVertex(const IConnector& curveEnd);
        MepNetworkEdge* FindEdgeStraightOn(const MepNetworkVertex& vertex, const zund::Vector3d& straightOn, const zund::Vector3d& pointOnAxis) const;
        MepNetworkEdge* PassThrough(const MepNetworkEdge& edge, MepNetworkVertex*& vertex, std::vector<zund::ElementId>& passedIds) const;
        std::vector<zund::ElementId> GetJoinedMepInstanceIds(const IMepInstance& instance) const;
        MepNetworkVertex* AppendVertex(MepNetworkVertexType type, const zund::Vector3d& position, const zund::ElementId& ownerId);
        zund::OwnerPtr<MepNetworkEdge> RecoveryEdgeFromDeletedEdges(const MepNetworkVertex* start, const MepNetworkVertex* end);
        bool IsReversed(const IMepCurve& curve) const;
        bool CanTurnRound(const IMepCurve& curve) const;
        zund::Intervald GetVertexProjectIntervald(const MepNetworkVertex& vertex, const zund::Vector3d& direction) const;

        bool IsMoveLegal(const std::vector<const zund::IElement*>& moved, std::wstring* reason);
        bool Adjust();
        bool AreBranchesAlong(const MepNetworkVertex& vertex, const StraightRun& run) const;
        bool PutInOrder(const StraightRun& run);
        bool BringAside(const zund::IElement& element, const zund::Vector3d& aside, std::set<const zund::IElement*> held);
        std::set<const zund::IElement*> GetCurves(const std::vector<MepNetworkEdge*>& edges) const;
        bool MakeRoomBesideChangedFittings();
        void CollectAirTerminalMoves();
        bool TurnRound(MepNetworkEdge& edge);
        bool MakeAnew(MepNetworkVertex& vertex);
        static bool CanTurn(const IConnector& connector);
        IConnector* GetCurveEnd(const MepNetworkEdge& edge, const MepNetworkVertex& vertex) const;
        void Disconnect(IConnector& curveEnd);
        void Disconnect(ThingsAlongMepCurves& things);
        bool ConnectByCurve(const MepNetworkEdge& edge, const zund::ElementId& typeId);
        bool ConnectByFitting(const MepNetworkVertex& vertex);
        double GetWayAlong(const Stop& stop, const StraightRun& run) const;
        const IConnector* FindPort(const zund::ElementId& instanceId, const zund::Vector3d& wayOut, const zund::Vector3d& pointOnAxis) const;
        static bool HasAllowedLength(double length);
        static bool HasRoom(const MepNetworkEdge& edge, const zund::Vector3d& direction);
        bool HaveFittingsRoom() const;
        std::optional<std::vector<zund::OwnerPtr<zund::ILine3d>>> AskConnectFactory(const MepNetworkVertex& vertex) const;
        using CurveEnds = std::map<const MepNetworkEdge*, std::array<zund::Vector3d, 2>>; // at the fittings that are to come
        bool HaveTapsAPlace(const CurveEnds& curveEnds) const;
        std::vector<const IConnector*> GetTapped(std::set<zund::ElementId> curveIds) const;
        const MepNetworkEdge* FindNewMain(const IMepCurve& former, const zund::Vector3d& place) const;
        std::pair<FittingJoint, bool> GetMainOfTap(const MepNetworkVertex& vertex, const IConnector& connector) const;
        void AdjustEdgeOrderInVertex(MepNetworkVertex& vertex);
        FittingJoint GetJoint(const MepNetworkEdge& edge, const MepNetworkVertex& vertex) const;
        std::vector<const MepNetworkEdge*> GetEdgesByConnector(const MepNetworkVertex& vertex) const;
        FittingSizeSource::CurveJoints GetCurvesAround(const MepNetworkVertex& vertex) const;
        bool IsJoinedDirectly(const IConnector& connector) const;
        FittingJoints GetJoints(const MepNetworkVertex& vertex, const std::vector<const MepNetworkEdge*>& edges) const;
        std::optional<FittingJoints> PlaceNewFitting(const MepNetworkVertex& vertex, const FittingJoints& joints, MepNetworkFitting& fitting) const;
        std::optional<FittingJoints> Resize(const MepNetworkVertex& vertex, const std::vector<const MepNetworkEdge*>& edges, const FittingJoints& joints,
                                            MepNetworkFitting& fitting) const;
        std::optional<std::pair<const TavoFittingGrep*, zund::Matrix4d>> FindTransition(const MepNetworkEdge& edge, const FittingJoint& curveEnd,
                                                                                        const FittingJoint& other, const IMepFitting* present) const;
        bool ReplaceUnion(const MepNetworkVertex& vertex, const std::vector<const MepNetworkEdge*>& edges, const FittingJoints& joints,
                          MepNetworkFitting& fitting) const;
        bool AddTransition(const MepNetworkEdge& edge, const FittingJoint& curveEnd, const FittingJoint& connector, const IMepFitting* present,
                           MepNetworkFitting& fitting) const;
        const zund::IInstanceType* FindFittingType(const MepNetworkVertex& vertex, const FittingJoints& joints) const;

        zund::IDocument* m_pDocument;
        std::unordered_set<const zund::IElement*> m_Elements; // taken in
        std::vector<zund::OwnerPtr<MepNetworkVertex>> m_Vertices;
        std::vector<zund::OwnerPtr<MepNetworkEdge>> m_Edges;
        std::vector<zund::OwnerPtr<MepNetworkVertex>> m_DeletedVertices;
        std::vector<zund::OwnerPtr<MepNetworkEdge>> m_DeletedEdges;
        std::unordered_map<zund::ElementId, MepNetworkVertex*> m_VertexOfOwner;
        std::unordered_map<zund::ElementId, MepNetworkEdge*> m_EdgeOfCurve;

        ConnectorMoves m_ImaginaryConnectorMoves;
        std::map<const zund::IElement*, zund::Vector3d> m_ImaginaryElementMoves; // fittings and devices move as a whole
        std::vector<MepNetworkEdge*> m_RejoinedEdges;                            // those of the runs that were put in order, along each run
        std::vector<zund::ElementId> m_DeletedIds;
        std::map<zund::ElementId, zund::ElementId> m_ReplacedIds;
        std::map<zund::ElementId, zund::Vector3d> m_OtherMoves;
        struct Aside
        {
            zund::ElementId Id;
            zund::Vector3d Move;
            std::vector<zund::ElementId> HeldIds; // what doesn't come along
        };
        std::vector<Aside> m_Asides;               // what goes to another axis of its run, or makes room for a fitting
        std::vector<zund::ElementId> m_ResizedIds; // fittings for which others make room
    };
} // namespace tavo
