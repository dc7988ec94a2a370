/*
 * Turns connected elements into vertices and edges and keeps both in step with two maps that lead
 * from element ids to them. Init walks the document from partner to partner; AddCurve gives a
 * curve its two vertices and the edge between them, with CreateMepNetworkVertex deciding what an
 * end stands at. Positions are read through the imaginary moves, so a vertex must have its place
 * before the offsets of its edges are measured from it. What is removed passes to the lists of
 * deleted objects, from which AddEdge may fetch an edge back.
 */
#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"

#include <algorithm>
#include <unordered_set>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // Only the owning pointer changes lists. The object keeps its address, so the raw pointers
        // in edges, vertices and maps still hold. False, with both lists untouched, when the
        // object isn't in the first one.
        template <class T>
        bool MoveTo(std::vector<OwnerPtr<T>>& to, std::vector<OwnerPtr<T>>& from, const T* object)
        {
            const auto found = std::ranges::find(from, object, &OwnerPtr<T>::get);
            if (found == from.end())
                return false;
            to.push_back(std::move(*found));
            from.erase(found);
            return true;
        }

        // Two vertices may have the same owner, as the free ends of one curve do, and the map
        // knows just one of them. The entry goes only when it leads to this very vertex; otherwise
        // removing one end would lose the other.
        void Forget(std::unordered_map<ElementId, MepNetworkVertex*>& vertexOfOwner, const MepNetworkVertex& vertex)
        {
            const auto entry = vertexOfOwner.find(vertex.GetOwnerId());
            if (entry != vertexOfOwner.end() && entry->second == &vertex)
                vertexOfOwner.erase(entry);
        }

        // An offset is the way from the vertex to the curve's connector: with the vertex at 1000
        // and the connector at 1150 it is 150. Both vertices must be in their final place by now,
        // and the curve must have connectors 0 and 1.
        void PutEnds(MepNetworkEdge& edge, const IMepCurve& curve, const ImaginaryMoves& moves)
        {
            edge.SetStartOffset(moves.GetOrigin(*ConnectorUtils::GetConnector(curve, 0)) - edge.GetStartVertex()->GetPosition());
            edge.SetEndOffset(moves.GetOrigin(*ConnectorUtils::GetConnector(curve, 1)) - edge.GetEndVertex()->GetPosition());
        }

        // The instance itself, and all that are joined to it without a curve between.
        std::vector<ElementId> GetJoinedMepInstanceIds(const IDocument& document, const IMepInstance& instance)
        {
            std::vector<ElementId> ids{instance.GetElementId()};
            // The list is the result and the queue at once. It grows while it is read, hence the
            // index: an iterator would not outlive a push_back.
            for (size_t i = 0; i < ids.size(); ++i)
                for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(document.GetElement(ids[i])))
                {
                    const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InNetwork);
                    const IElement* const element = partner ? partner->GetOwnerElement() : nullptr;
                    // A curve ends the search in that direction. Ids that are there already are
                    // passed over, which also ends it where instances are joined in a ring.
                    if (element && Converter::ToMepInstance(element) && std::ranges::find(ids, element->GetElementId()) == ids.end())
                        ids.push_back(element->GetElementId());
                }
            return ids;
        }
    } // namespace

    // --- building it ---

    bool MepNetworkGraph::Init(const IElement* source)
    {
        if (!source)
            return Warn(L"pSrcElement为空");
        bool isComplete = true;
        std::unordered_set<const IElement*> examined;
        // A stack of its own takes the place of recursion, so the depth of the calls doesn't grow
        // with the network.
        std::vector<const IElement*> waiting{source};
        while (!waiting.empty())
        {
            const IElement* const element = waiting.back();
            waiting.pop_back();
            // An element is pushed once for each neighbour that leads to it, and may turn up again
            // in a ring; it is examined the first time alone.
            if (!examined.insert(element).second)
                continue;
            // A curve whose edge was removed counts as known, so a further Init doesn't bring it
            // back. AddCurve stands before the && because it has to run even when an earlier curve
            // has failed.
            if (const IMepCurve* const curve = Converter::ToMepCurve(element); curve && !GetEdgeIncludeDeleted(element->GetElementId()))
                isComplete = AddCurve(*curve, false) && isComplete;
            // The walk goes on past a curve that found no place, so that what lies behind it still
            // gets into the graph.
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                if (const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InNetwork))
                    waiting.push_back(partner->GetOwnerElement());
        }
        return isComplete || Warn(L"数据构造失败");
    }

    // The flag settles what happens where two curves meet with nothing between. When it is set,
    // that end gets a vertex without an owner, and PutInOrder and TurnRound look for such vertices
    // by their invalid id. Otherwise the end goes to CreateMepNetworkVertex like the rest.
    bool MepNetworkGraph::AddCurve(const IMepCurve& curve, bool endsAtBareJoints)
    {
        const IConnector* const startConnector = ConnectorUtils::GetConnector(curve, 0);
        const IConnector* const endConnector = ConnectorUtils::GetConnector(curve, 1);
        if (!startConnector || !endConnector)
            return Warn(L"管道至少有两个连接点");
        const auto createVertex = [&](const IConnector& end) {
            const IConnector* const partner = endsAtBareJoints ? ConnectorUtils::GetPartner(&end, Joined::InNetwork) : nullptr;
            return partner && Converter::ToMepCurve(partner->GetOwnerElement()) ? AppendVertex(MepNetworkVertexType::CurveEnd, GetConnectorOrigin(end), {})
                                                                                : CreateMepNetworkVertex(end);
        };
        MepNetworkVertex* const startVertex = createVertex(*startConnector);
        MepNetworkVertex* const endVertex = createVertex(*endConnector);
        if (!startVertex || !endVertex)
            return Warn(startVertex ? L"endVertex为空" : L"startVertex为空");
        // The offsets are set on whatever edge comes back: AddEdge may return one that was known
        // or removed before, with offsets from then.
        PutEnds(*AddEdge(startVertex, endVertex, MepNetworkSectionData::Of(&curve), curve.GetElementId(), m_ImaginaryMoves.IsReversed(curve)), curve,
                m_ImaginaryMoves);
        return true;
    }

    void MepNetworkGraph::TakeInCurvesAt(const IElement& instance)
    {
        // GetPartner is asked first, so that connections which don't belong to the network aren't
        // followed; then the way goes past a transition to the curve. An end of type Curve lies
        // along its curve: the instance sits on that one, and it doesn't end here.
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&instance))
            if (const IConnector* const end =
                    ConnectorUtils::GetPartner(connector, Joined::InNetwork) ? ConnectorUtils::GetConnectedConnectorSkipTransition(connector) : nullptr)
                if (Converter::ToMepCurve(end->GetOwnerElement()) && end->GetConnectorType() != ConnectorType::Curve)
                    TakeIn(*end->GetOwnerElement());
    }

    void MepNetworkGraph::TakeIn(const IElement& element)
    {
        const IMepCurve* const curve = Converter::ToMepCurve(&element);
        // This goes one step and no further: the curves found there come back to this method, and
        // a curve is added without looking at its own neighbours.
        if (!curve)
            TakeInCurvesAt(element);
        else if (element.GetDocument() == m_pDocument && !Converter::ToWire(&element) && !GetEdgeIncludeDeleted(element.GetElementId()))
            AddCurve(*curve, true);
    }

    MepNetworkVertex* MepNetworkGraph::CreateMepNetworkVertex(const IConnector& curveEnd)
    {
        const IConnector* const partner = ConnectorUtils::GetPartner(&curveEnd, Joined::InNetwork);
        // The curve itself owns the vertex of its free end. AppendVertex is used, since AddVertex
        // would return the vertex of the other free end and the edge would begin and end at the
        // same one.
        if (!partner)
            return AppendVertex(MepNetworkVertexType::CurveEnd, GetConnectorOrigin(curveEnd), curveEnd.GetOwnerElement()->GetElementId());

        // A transition before a fitting or device is part of that; between two curves, or with a free end, it stands for itself.
        const IMepInstance* vertexInstance = Converter::ToMepInstance(partner->GetOwnerElement());
        // With curve, transition and elbow in a row, the elbow becomes the owner. With curve,
        // transition and curve, what lies behind is no instance, and the transition stays the
        // owner.
        const IConnector* const behind = ConnectorUtils::GetConnectedConnectorSkipTransition(&curveEnd);
        const IElement* const elementBehind = behind ? behind->GetOwnerElement() : nullptr;
        if (elementBehind && elementBehind->GetDocument() == m_pDocument && Converter::ToMepInstance(elementBehind))
            vertexInstance = Converter::ToMepInstance(elementBehind);
        if (!vertexInstance)
            return Warn(L"vertexInstance为空"); // two curves joined without anything between

        // This is how curves come to share a vertex: the first to reach a fitting creates it, and
        // the others find it by the owner's id.
        if (MepNetworkVertex* const known = GetVertex(vertexInstance->GetElementId()))
            return known;
        const auto* const fitting = static_cast<const IMepFitting*>(vertexInstance->QueryObject(IMepFitting::ClassType()));
        if (!fitting && !vertexInstance->QueryObject(IMepDevice::ClassType()))
            return Warn(L"不是管件也不是设备？");
        const bool isTransition = FittingPartTypeUtils::IsTransitionFitting(fitting);
        const MepNetworkVertexType type = !fitting       ? MepNetworkVertexType::Device
                                          : isTransition ? MepNetworkVertexType::Transition
                                                         : MepNetworkVertexType::Fitting;
        MepNetworkVertex* const vertex = AddVertex(type, GetMepInstanceOrigin(*vertexInstance), vertexInstance->GetElementId());
        // A transition's vertex gets no related ids. Code that needs the elements at a vertex has
        // to take the owner's id there, as TakeInCurvesAtChangedFittings does.
        if (!isTransition)
            vertex->SetRelatedMepInstanceIds(GetJoinedMepInstanceIds(*m_pDocument, *vertexInstance));
        return vertex;
    }

    // Ends the life of the removed objects as well, so no pointer to a vertex or edge may be kept
    // beyond this. The imaginary moves go too and have to be set again before the next Init.
    void MepNetworkGraph::Clear()
    {
        m_Vertices.clear();
        m_Edges.clear();
        m_DeletedVertices.clear();
        m_DeletedEdges.clear();
        m_VertexOfOwner.clear();
        m_EdgeOfCurve.clear();
        m_ImaginaryMoves = {};
        m_Plan = {};
    }

    // --- vertices and edges ---

    MepNetworkVertex* MepNetworkGraph::GetVertex(const ElementId& ownerId) const
    {
        if (!ownerId.IsValid())
            return Warn(L"ownerId无效");
        const auto found = m_VertexOfOwner.find(ownerId);
        return found == m_VertexOfOwner.end() ? nullptr : found->second;
    }

    MepNetworkEdge* MepNetworkGraph::GetEdge(const ElementId& curveId) const
    {
        if (!curveId.IsValid())
            return Warn(L"curveId无效");
        const auto found = m_EdgeOfCurve.find(curveId);
        return found == m_EdgeOfCurve.end() ? nullptr : found->second;
    }

    MepNetworkEdge* MepNetworkGraph::GetEdgeIncludeDeleted(const ElementId& curveId) const
    {
        if (!curveId.IsValid())
            return Warn(L"curveId无效");
        // The map knows just the edges that are in the graph; the removed ones are searched one by
        // one.
        if (MepNetworkEdge* const edge = GetEdge(curveId))
            return edge;
        const auto deleted = std::ranges::find(m_DeletedEdges, curveId, [](const auto& edge) { return edge->GetCurveId(); });
        return deleted == m_DeletedEdges.end() ? nullptr : deleted->get();
    }

    MepNetworkVertex* MepNetworkGraph::AppendVertex(MepNetworkVertexType type, const Vector3d& position, const ElementId& ownerId)
    {
        MepNetworkVertex* const vertex = m_Vertices.emplace_back(std::make_unique<MepNetworkVertex>(type, position, ownerId)).get();
        if (ownerId.IsValid())
            m_VertexOfOwner.try_emplace(ownerId, vertex); // a curve with two free ends is found by its first
        return vertex;
    }

    MepNetworkVertex* MepNetworkGraph::AddVertex(MepNetworkVertexType type, const Vector3d& position, const ElementId& ownerId)
    {
        // Vertices without an owner are quite ordinary, so an invalid id is sorted out here before
        // GetVertex would warn of it.
        MepNetworkVertex* const known = ownerId.IsValid() ? GetVertex(ownerId) : nullptr;
        return known ? known : AppendVertex(type, position, ownerId);
    }

    // A known edge of the curve comes first, then a removed one between the same vertices, then a
    // new one. The section, the curve id and the direction given are used for a new one alone, so
    // the caller can't rely on finding them in the result.
    MepNetworkEdge* MepNetworkGraph::AddEdge(MepNetworkVertex* start, MepNetworkVertex* end, const MepNetworkSectionData& section, const ElementId& curveId,
                                             bool isReversed)
    {
        if (!start || !end)
            return Warn(start ? L"endVertex为空" : L"startVertex为空");
        if (MepNetworkEdge* const known = curveId.IsValid() ? GetEdge(curveId) : nullptr)
        {
            Warn(L"已经存在该边，请勿重复连接");
            return known;
        }
        OwnerPtr<MepNetworkEdge> edge = RecoveryEdgeFromDeletedEdges(start, end);
        if (!edge)
            edge = std::make_unique<MepNetworkEdge>(start, end, section, curveId, isReversed);
        // The edge's own id is the key, not the one passed in: an edge that was fetched back may
        // belong to another curve.
        if (edge->GetCurveId().IsValid())
            m_EdgeOfCurve.try_emplace(edge->GetCurveId(), edge.get());
        start->AddEdge(edge.get());
        end->AddEdge(edge.get());
        return m_Edges.emplace_back(std::move(edge)).get();
    }

    OwnerPtr<MepNetworkEdge> MepNetworkGraph::RecoveryEdgeFromDeletedEdges(const MepNetworkVertex* start, const MepNetworkVertex* end)
    {
        // The direction counts: an edge from A to B isn't found when one from B to A is wanted.
        const auto found =
            std::ranges::find_if(m_DeletedEdges, [&](const auto& edge) { return edge->GetStartVertex() == start && edge->GetEndVertex() == end; });
        if (found == m_DeletedEdges.end())
            return nullptr;
        OwnerPtr<MepNetworkEdge> edge = std::move(*found);
        m_DeletedEdges.erase(found);
        return edge;
    }

    bool MepNetworkGraph::RemoveVertex(const MepNetworkVertex* vertex)
    {
        if (!MoveTo(m_DeletedVertices, m_Vertices, vertex))
            return false;
        // The vertex is still alive here, as the list of deleted ones owns it now. A second call
        // for it finds nothing and returns false, on which PutInOrder relies.
        Forget(m_VertexOfOwner, *vertex);
        return true;
    }

    bool MepNetworkGraph::RemoveEdge(const MepNetworkEdge* edge)
    {
        if (!MoveTo(m_DeletedEdges, m_Edges, edge))
            return false;
        // The edge goes on naming its two vertices. By these RecoveryEdgeFromDeletedEdges finds it
        // again.
        edge->GetStartVertex()->RemoveEdge(edge);
        edge->GetEndVertex()->RemoveEdge(edge);
        m_EdgeOfCurve.erase(edge->GetCurveId());
        return true;
    }

    void MepNetworkGraph::SetOwnerId(MepNetworkVertex& vertex, const ElementId& ownerId)
    {
        // This must come before the id changes, because the entry is looked up by the former
        // owner. If the new owner has a vertex already, that one is still found by the id.
        Forget(m_VertexOfOwner, vertex);
        vertex.m_OwnerId = ownerId;
        if (ownerId.IsValid())
            m_VertexOfOwner.try_emplace(ownerId, &vertex);
    }

    void MepNetworkGraph::JoinEdgesAt(MepNetworkVertex& vertex)
    {
        // The list is copied, since RemoveEdge changes that of the vertex. At least two edges must
        // be there; the first one stays and goes on to where the second one led.
        const std::vector<MepNetworkEdge*> edges = vertex.GetEdges();
        RemoveEdge(edges[1]);
        RemoveVertex(&vertex);
        edges[0]->GoOnAs(*edges[1], vertex);
    }

    // --- the network after a move ---

    void MepNetworkGraph::SetImaginaryConnectorMovesAndUpdate(const ConnectorMoves& moves)
    {
        SetImaginaryConnectorMoves(moves);
        // The move is added to the place that the vertex has now, so the graph must have been
        // built without it. Free ends get their place from the connector below, and the offsets
        // come last because they are measured from both.
        for (const auto& vertex : m_Vertices)
            if (vertex->IsMepInstance())
                vertex->SetPosition(vertex->GetPosition() + m_ImaginaryMoves.GetMove(m_pDocument->GetElement(vertex->GetOwnerId())));
        for (const auto& edge : m_Edges)
        {
            const IMepCurve* const curve = Converter::ToMepCurve(m_pDocument->GetElement(edge->GetCurveId()));
            if (!curve)
                continue;
            for (const int32_t id : {0, 1})
                if (MepNetworkVertex* const vertex = id == 0 ? edge->GetStartVertex() : edge->GetEndVertex(); vertex->IsCurveEnd())
                    vertex->SetPosition(GetConnectorOrigin(*ConnectorUtils::GetConnector(*curve, id)));
            PutEnds(*edge, *curve, m_ImaginaryMoves);
            // A reversal found earlier stays. Adjust clears it once the curves are in order.
            edge->SetReversed(edge->IsReversed() || m_ImaginaryMoves.IsReversed(*curve));
        }
    }

    const IConnector* MepNetworkGraph::FindPort(const ElementId& instanceId, const Vector3d& wayOut, const Vector3d& pointOnAxis) const
    {
        const IConnector* port = nullptr;
        double nearest = Constants::MATH_INFINITY;
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(std::as_const(*m_pDocument).GetElement(instanceId)))
        {
            if (!connector || Vector3dUtils::GetAngle(connector->GetCoordinate().GetZ(), wayOut) > TavoConstants::MaxJointAngle)
                continue;
            // The cross product leaves out what lies along the axis: for a difference of (100, 30,
            // 0) and a way out of (1, 0, 0) its length is 30.
            const double distance = (GetConnectorOrigin(*connector) - pointOnAxis).Cross(wayOut).GetLength();
            if (distance < nearest)
            {
                port = connector;
                nearest = distance;
            }
        }
        return port;
    }

    bool MepNetworkGraph::IsPointBetween(const Vector3d& a, const Vector3d& b, const Vector3d& point)
    {
        // On the line through a and b, the product is negative between them and zero at either.
        // With a at 0 and b at 10, a point at 4 gives -4 * 6 = -24, and one at 12 gives -12 * -2 =
        // 24, which is outside.
        return (a - point).Dot(b - point) <= Constants::DOUBLE_EPS;
    }
} // namespace tavo
