#include "TavoModel/NetworkUpdater/MepNetworkGraph.h"

#include <algorithm>

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/FollowingMoves.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IMepPositions.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundModel/IDocument.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;

        const IConnector* GetEnd(const IMepCurve& curve, int32_t connectorId)
        {
            const IConnectorManager* const manager = curve.GetConnectorManager();
            return manager ? manager->GetConnectorById(connectorId) : nullptr;
        }

        template <class Key, class Value>
        Value FindOr(const std::map<Key, Value>& map, const Key& key, const Value& other)
        {
            const auto found = map.find(key);
            return found == map.end() ? other : found->second;
        }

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

        template <class T>
        void ChangeId(std::unordered_map<ElementId, T*>& index, T& object, ElementId& id, const ElementId& newId)
        {
            const auto entry = index.find(id);
            if (entry != index.end() && entry->second == &object)
                index.erase(entry);
            id = newId;
            if (id.IsValid())
                index.try_emplace(id, &object);
        }
    } // namespace

    bool MepNetworkGraph::HasAllowedLength(double length)
    {
        return length >= TavoConstants::MinMepCurveLength && length <= TavoConstants::MaxMepCurveLength;
    }

    // --- building it ---

    bool MepNetworkGraph::Init(const IElement* source)
    {
        if (!source)
            return Warn(L"pSrcElement为空");
        bool isComplete = true;
        std::vector<const IElement*> waiting{source};
        while (!waiting.empty())
        {
            const IElement* const element = waiting.back();
            waiting.pop_back();
            if (!m_Elements.insert(element).second)
                continue;
            if (const IMepCurve* const curve = Converter::ToMepCurve(element))
                isComplete = AddCurve(*curve, false) && isComplete;
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(element))
                if (const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InNetwork))
                    waiting.push_back(partner->GetOwnerElement());
        }
        return isComplete || Warn(L"数据构造失败");
    }

    bool MepNetworkGraph::AddCurve(const IMepCurve& curve, bool endsAtBareJoints)
    {
        const IConnector* const startConnector = GetEnd(curve, 0);
        const IConnector* const endConnector = GetEnd(curve, 1);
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
        PutEnds(*AddEdge(startVertex, endVertex, MepNetworkSectionData::Of(&curve), curve.GetElementId(), IsReversed(curve)), curve);
        return true;
    }

    void MepNetworkGraph::PutEnds(MepNetworkEdge& edge, const IMepCurve& curve)
    {
        edge.SetStartOffset(GetConnectorOrigin(*GetEnd(curve, 0)) - edge.GetStartVertex()->GetPosition());
        edge.SetEndOffset(GetConnectorOrigin(*GetEnd(curve, 1)) - edge.GetEndVertex()->GetPosition());
    }

    void MepNetworkGraph::TakeInCurvesAt(const IElement& instance)
    {
        if (!m_Elements.insert(&instance).second)
            return;
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(&instance))
            if (const IConnector* const end =
                    ConnectorUtils::GetPartner(connector, Joined::InNetwork) ? ConnectorUtils::GetConnectedConnectorSkipTransition(connector) : nullptr)
                if (Converter::ToMepCurve(end->GetOwnerElement()) && end->GetConnectorType() != ConnectorType::Curve)
                    TakeIn(*end->GetOwnerElement());
    }

    // A curve, or all those at a fitting or device.
    void MepNetworkGraph::TakeIn(const IElement& element)
    {
        const IMepCurve* const curve = Converter::ToMepCurve(&element);
        if (!curve)
            TakeInCurvesAt(element);
        else if (element.GetDocument() == m_pDocument && !Converter::ToWire(&element) && !GetEdgeIncludeDeleted(element.GetElementId()))
            AddCurve(*curve, true);
    }

    // As much of the straight runs as decides on their new order: up to where all that lies further on stays beyond it.
    void MepNetworkGraph::TakeInCrossedRuns()
    {
        for (bool isAnyNew = true; isAnyNew;)
        {
            const size_t edgeCount = m_Edges.size();
            for (const StraightRun& run : GetCrossedRuns())
                for (const Stop& stop : run.Stops)
                    for (const ElementId& id : stop.OwnerIds)
                        if (const IElement* const element = stop.IsCrossed ? m_pDocument->GetElement(id) : nullptr; Converter::ToMepInstance(element))
                            TakeInCurvesAt(*element);
            isAnyNew = m_Edges.size() > edgeCount;
        }
    }

    bool MepNetworkGraph::InitAfterMove(const std::vector<const IElement*>& moved, const Vector3d& further, std::wstring* reason)
    {
        FollowingMoves::Moves moves;
        for (const IElement* const element : moved)
            moves.emplace_back(element, further);
        const FollowingMoves following(moves);
        SetImaginaryConnectorMoves(following.GetConnectorMoves());
        for (const IElement* const element : moved)
            TakeIn(*element);
        for (const auto& [element, move] : following.GetInstances())
            TakeIn(*element);
        for (const FollowingMoves::CurveMove& move : following.GetCurves())
            TakeIn(*move.Curve->GetOwnerElement());
        TakeInCrossedRuns();
        const bool isLegal = IsMoveLegal(moved, reason);
        CollectAirTerminalMoves();
        m_Elements.clear();
        SetImaginaryConnectorMoves({});
        return isLegal;
    }

    MepNetworkVertex* MepNetworkGraph::CreateMepNetworkVertex(const IConnector& curveEnd)
    {
        const IConnector* const partner = ConnectorUtils::GetPartner(&curveEnd, Joined::InNetwork);
        if (!partner)
            return AppendVertex(MepNetworkVertexType::CurveEnd, GetConnectorOrigin(curveEnd), curveEnd.GetOwnerElement()->GetElementId());

        // A transition before a fitting or device is part of that; between two curves, or with a free end, it stands for itself.
        const IMepInstance* vertexInstance = Converter::ToMepInstance(partner->GetOwnerElement());
        const IConnector* const behind = ConnectorUtils::GetConnectedConnectorSkipTransition(&curveEnd);
        const IElement* const elementBehind = behind ? behind->GetOwnerElement() : nullptr;
        if (elementBehind && elementBehind->GetDocument() == m_pDocument && Converter::ToMepInstance(elementBehind))
            vertexInstance = Converter::ToMepInstance(elementBehind);
        if (!vertexInstance)
            return Warn(L"vertexInstance为空"); // two curves joined without anything between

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
        if (!isTransition)
            vertex->SetRelatedMepInstanceIds(GetJoinedMepInstanceIds(*vertexInstance));
        return vertex;
    }

    // The instance itself, and all that are joined to it without a curve between.
    std::vector<ElementId> MepNetworkGraph::GetJoinedMepInstanceIds(const IMepInstance& instance) const
    {
        std::vector<ElementId> ids{instance.GetElementId()};
        for (size_t i = 0; i < ids.size(); ++i)
            for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(m_pDocument->GetElement(ids[i])))
            {
                const IConnector* const partner = ConnectorUtils::GetPartner(connector, Joined::InNetwork);
                const IElement* const element = partner ? partner->GetOwnerElement() : nullptr;
                if (element && Converter::ToMepInstance(element) && std::ranges::find(ids, element->GetElementId()) == ids.end())
                    ids.push_back(element->GetElementId());
            }
        return ids;
    }

    void MepNetworkGraph::Clear()
    {
        m_Elements.clear();
        m_Vertices.clear();
        m_Edges.clear();
        m_DeletedVertices.clear();
        m_DeletedEdges.clear();
        m_VertexOfOwner.clear();
        m_EdgeOfCurve.clear();
        m_ImaginaryConnectorMoves.clear();
        m_ImaginaryElementMoves.clear();
        m_RejoinedEdges.clear();
        m_DeletedIds.clear();
        m_ReplacedIds.clear();
        m_OtherMoves.clear();
        m_Asides.clear();
        m_ResizedIds.clear();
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
        MepNetworkVertex* const known = ownerId.IsValid() ? GetVertex(ownerId) : nullptr;
        return known ? known : AppendVertex(type, position, ownerId);
    }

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
        if (edge->GetCurveId().IsValid())
            m_EdgeOfCurve.try_emplace(edge->GetCurveId(), edge.get());
        start->AddEdge(edge.get());
        end->AddEdge(edge.get());
        return m_Edges.emplace_back(std::move(edge)).get();
    }

    OwnerPtr<MepNetworkEdge> MepNetworkGraph::RecoveryEdgeFromDeletedEdges(const MepNetworkVertex* start, const MepNetworkVertex* end)
    {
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
        const auto entry = m_VertexOfOwner.find(vertex->GetOwnerId());
        if (entry != m_VertexOfOwner.end() && entry->second == vertex)
            m_VertexOfOwner.erase(entry);
        return true;
    }

    bool MepNetworkGraph::RemoveEdge(const MepNetworkEdge* edge)
    {
        if (!MoveTo(m_DeletedEdges, m_Edges, edge))
            return false;
        edge->GetStartVertex()->RemoveEdge(edge);
        edge->GetEndVertex()->RemoveEdge(edge);
        m_EdgeOfCurve.erase(edge->GetCurveId());
        return true;
    }

    void MepNetworkGraph::SetOwnerId(MepNetworkVertex& vertex, const ElementId& ownerId)
    {
        ChangeId(m_VertexOfOwner, vertex, vertex.m_OwnerId, ownerId);
    }

    void MepNetworkGraph::SetCurveId(MepNetworkEdge& edge, const ElementId& curveId)
    {
        ChangeId(m_EdgeOfCurve, edge, edge.m_CurveId, curveId);
    }

    // --- the network after a move ---

    Vector3d MepNetworkGraph::GetConnectorOrigin(const IConnector& connector) const
    {
        return connector.GetCoordinate().GetOrigin() + FindOr(m_ImaginaryConnectorMoves, &connector, Vector3d::Zero);
    }

    Vector3d MepNetworkGraph::GetMepInstanceOrigin(const IMepInstance& instance) const
    {
        const IElement* const element = instance.GetOwnerElement();
        const IElementPosition* const pElementPosition = element ? element->GetElementPosition() : nullptr;
        if (!pElementPosition)
            return Warn(L"pElementPosition为空");
        return pElementPosition->GetPointByIndex(0) + FindOr(m_ImaginaryElementMoves, element, Vector3d::Zero);
    }

    Vector3d MepNetworkGraph::GetMepCurveConnectorZDirection(const IConnector& connector) const
    {
        const IMepCurve* const curve = Converter::ToMepCurve(connector.GetOwnerElement());
        if (!TavoMepCurveUtils::IsStraight(curve)) // the ends of a path look along its first and last piece
            return connector.GetCoordinate().GetZ();
        const IConnector* const pOtherConnector = GetEnd(*curve, 1 - connector.GetConnectorId());
        if (!pOtherConnector)
            return Warn(L"pOtherConnector为空");
        return (GetConnectorOrigin(connector) - GetConnectorOrigin(*pOtherConnector)).Normalize();
    }

    // Joined connectors face each other. They don't when the curve points through what it is joined to.
    bool MepNetworkGraph::IsReversed(const IMepCurve& curve) const
    {
        for (const int32_t id : {0, 1})
        {
            const IConnector* const end = GetEnd(curve, id);
            const IConnector* const partner = ConnectorUtils::GetPartner(end, Joined::InNetwork);
            if (partner && GetMepCurveConnectorZDirection(*end).Dot(GetMepCurveConnectorZDirection(*partner)) > Eps)
                return true;
        }
        return false;
    }

    // Several elements may have been moved in ways that don't go together.
    bool MepNetworkGraph::DoMovesTear() const
    {
        return std::ranges::any_of(m_ImaginaryConnectorMoves, [&](const auto& move) {
            const IConnector& connector = *move.first;
            const IConnector* const partner = ConnectorUtils::GetPartner(&connector, Joined::InNetwork);
            return partner && connector.GetConnectorDomain() != ConnectorDomain::Electrical && connector.GetConnectorType() != ConnectorType::Curve &&
                   partner->GetConnectorType() != ConnectorType::Curve &&
                   !Vector3dUtils::IsEqual(GetConnectorOrigin(connector), GetConnectorOrigin(*partner), TavoConstants::TavoLengthTolerance);
        });
    }

    bool MepNetworkGraph::CanMovedCurvesFollow(bool arePutInOrderWhenReversed) const
    {
        return std::ranges::all_of(m_ImaginaryConnectorMoves, [&](const auto& move) {
            const IMepCurve* const curve = Converter::ToMepCurve(move.first->GetOwnerElement());
            const IConnector* const start = curve && TavoMepCurveUtils::IsStraight(curve) ? GetEnd(*curve, 0) : nullptr;
            const IConnector* const end = start ? GetEnd(*curve, 1) : nullptr;
            if (!end)
                return true;
            const Vector3d axis = GetConnectorOrigin(*end) - GetConnectorOrigin(*start);
            return Vector3dUtils::IsParallel(axis, curve->GetEndPoint() - curve->GetStartPoint(), TavoConstants::TavoAngleRadianTolerance) &&
                   HasAllowedLength(axis.GetLength()) && (arePutInOrderWhenReversed || !IsReversed(*curve) || CanTurnRound(*curve));
        });
    }

    // An elbow, or a tee at its branch: at right angles it fits as well when the curve there points the other way. Where cable trays lead up or
    // down, they would then open to the wrong side.
    bool MepNetworkGraph::CanTurn(const IConnector& connector)
    {
        const IMepFitting* const fitting = Converter::ToMepFitting(connector.GetOwnerElement());
        const bool isBranch = FittingPartTypeUtils::IsTeeFitting(fitting) && connector.GetConnectorId() == 2;
        if (!isBranch && !FittingPartTypeUtils::IsElbowFitting(fitting))
            return false;
        const IConnector* const other = fitting->GetConnectorManager()->GetConnectorById(connector.GetConnectorId() == 0 ? 1 : 0);
        const auto isSquare = [&](const Vector3d& direction) {
            return std::abs(connector.GetCoordinate().GetZ().Dot(direction)) < TavoConstants::TavoAngleRadianTolerance;
        };
        return other && isSquare(other->GetCoordinate().GetZ()) &&
               (connector.GetConnectorDomain() != ConnectorDomain::CableTray || isSquare(other->GetCoordinate().GetY()));
    }

    // Whether the fittings at the ends of a reversed curve turn with it, and leave room for it between them.
    bool MepNetworkGraph::CanTurnRound(const IMepCurve& curve) const
    {
        double room = Vector3dUtils::Distance(GetConnectorOrigin(*GetEnd(curve, 0)), GetConnectorOrigin(*GetEnd(curve, 1)));
        for (const int32_t id : {0, 1})
            if (const IConnector* const partner = ConnectorUtils::GetPartner(GetEnd(curve, id), Joined::InNetwork))
            {
                if (!CanTurn(*partner))
                    return false;
                const IMepInstance& instance = *Converter::ToMepInstance(partner->GetOwnerElement());
                room -= 2 * Vector3dUtils::Distance(GetConnectorOrigin(*partner), GetMepInstanceOrigin(instance));
            }
        return HasAllowedLength(room);
    }

    // All that is joined comes along, but for what is held. False where it can't.
    bool MepNetworkGraph::BringAside(const IElement& element, const Vector3d& aside, std::set<const IElement*> held)
    {
        Aside& entry = m_Asides.emplace_back(Aside{element.GetElementId(), aside, {}});
        for (const IElement* const other : held)
            entry.HeldIds.push_back(other->GetElementId());
        const FollowingMoves following({{&element, aside}}, std::move(held));
        for (const FollowingMoves::CurveMove& move : following.GetCurves())
            TakeIn(*move.Curve->GetOwnerElement());
        struct Line
        {
            MepNetworkEdge* Edge;
            std::array<Vector3d, 2> Ends;
            Vector3d Direction;
        };
        std::vector<Line> lines;
        for (const FollowingMoves::CurveMove& move : following.GetCurves())
            if (MepNetworkEdge* const edge = GetEdge(move.Curve->GetElementId()))
                lines.push_back(
                    {edge,
                     {edge->GetStartPoint() + move.Ends[0] - move.Curve->GetStartPoint(), edge->GetEndPoint() + move.Ends[1] - move.Curve->GetEndPoint()},
                     edge->GetDirection()});
            else if (!move.IsSound)
                return false;
        for (const auto& [instance, move] : following.GetInstances())
            if (MepNetworkVertex* const moved = GetVertex(instance->GetElementId()))
                moved->SetPosition(moved->GetPosition() + move);
            else
            {
                const Vector3d former = FindOr(m_ImaginaryElementMoves, instance, Vector3d::Zero);
                Vector3d& whole = m_OtherMoves.try_emplace(instance->GetElementId(), former).first->second;
                whole = whole + move;
            }
        for (const auto& [edge, ends, direction] : lines)
        {
            edge->SetStartOffset(ends[0] - edge->GetStartVertex()->GetPosition());
            edge->SetEndOffset(ends[1] - edge->GetEndVertex()->GetPosition());
        }
        return std::ranges::all_of(lines, [](const Line& line) { return HasRoom(*line.Edge, line.Direction); });
    }

    void MepNetworkGraph::SetImaginaryConnectorMoves(const ConnectorMoves& moves)
    {
        m_ImaginaryConnectorMoves = moves;
        m_ImaginaryElementMoves.clear();
        for (const auto& [connector, move] : m_ImaginaryConnectorMoves)
        {
            const IElement* const element = connector->GetOwnerElement();
            if (!Converter::ToMepInstance(element))
                continue;
            const auto [known, isNew] = m_ImaginaryElementMoves.try_emplace(element, move);
            if (!isNew && !Vector3dUtils::IsEqual(known->second, move, Eps))
                Warn(L"不是刚体变换?");
        }
    }

    void MepNetworkGraph::SetImaginaryConnectorMovesAndUpdate(const ConnectorMoves& moves)
    {
        SetImaginaryConnectorMoves(moves);
        for (const auto& vertex : m_Vertices)
            if (vertex->IsMepInstance())
                vertex->SetPosition(vertex->GetPosition() +
                                    FindOr<const IElement*>(m_ImaginaryElementMoves, m_pDocument->GetElement(vertex->GetOwnerId()), Vector3d::Zero));
        for (const auto& edge : m_Edges)
        {
            const IMepCurve* const curve = Converter::ToMepCurve(m_pDocument->GetElement(edge->GetCurveId()));
            if (!curve)
                continue;
            for (const int32_t id : {0, 1})
                if (MepNetworkVertex* const vertex = id == 0 ? edge->GetStartVertex() : edge->GetEndVertex(); vertex->IsCurveEnd())
                    vertex->SetPosition(GetConnectorOrigin(*GetEnd(*curve, id)));
            PutEnds(*edge, *curve);
            edge->SetReversed(edge->IsReversed() || IsReversed(*curve));
        }
    }

    bool MepNetworkGraph::IsPointBetween(const Vector3d& a, const Vector3d& b, const Vector3d& point)
    {
        return (a - point).Dot(b - point) <= Eps;
    }
} // namespace tavo
