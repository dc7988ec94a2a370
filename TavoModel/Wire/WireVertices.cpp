/*
 * Reads and changes the points of a wire and keeps its connectors in step with them. Edits work on
 * a copy of the points, check it and then pass through WriteVertices, which stores it, marks the
 * change and moves the connectors along a riser. Follow takes the same way when a connected
 * partner has moved, but without the length check. For views, the points come from
 * WireViewVertices, which shifts and trims them without touching the stored ones. Connector 0 is
 * the start of the wire and connector 1 its end.
 */
#include <algorithm>
#include <array>
#include <optional>

#include "TavoModel/Connector/MepCurveConnector.h"
#include "TavoModel/ElementPosition/ElementTranslateEvent.h"
#include "TavoModel/Wire/Wire.h"
#include "TavoModel/Wire/WireViewVertices.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/TransactionSteps.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // Both limits are exclusive, within the tolerance: a stretch has to be longer than the
        // minimum and shorter than the maximum.
        bool IsDistanceValid(const Vector3d& a, const Vector3d& b)
        {
            const double distance = Vector3dUtils::Distance(a, b);
            if (!MathUtils::IsGreaterThan(distance, TavoConstants::MinMepCurveLength, TavoConstants::MinSizeTolerance))
                return Warn(L"PointA is too close to PointB");
            if (!MathUtils::IsLessThan(distance, TavoConstants::MaxMepCurveLength, TavoConstants::MinSizeTolerance))
                return Warn(L"PointA is too far from PointB");
            return true;
        }
    } // namespace

    // --- reading and writing them ---

    Vector3d Wire::GetVertex(int32_t index) const
    {
        // An index out of range gives a warning and a fallback value, not an exception.
        return index >= 0 && index < GetVertexCount() ? m_Vertices[static_cast<size_t>(index)] : static_cast<Vector3d>(Warn(L"索引越界"));
    }

    bool Wire::SetVertex(int32_t index, const Vector3d& point)
    {
        TransactionSteps::BeforeEdit(GetDocument());
        if (index < 0 || index >= GetVertexCount())
            return Warn(L"索引越界");
        // The change is made on a copy, so a refusal in SetVertices leaves the wire as it was.
        std::vector<Vector3d> vertices = m_Vertices;
        vertices[static_cast<size_t>(index)] = point;
        return SetVertices(std::move(vertices));
    }

    bool Wire::SetStartAndEndPoint(const Vector3d& start, const Vector3d& end)
    {
        if (GetVertexCount() < 2)
            return Warn(L"wire should have 2 vertex at least");
        std::vector<Vector3d> vertices = m_Vertices;
        vertices.front() = start;
        vertices.back() = end;
        // Also compares the two ends with each other, which AreVerticesValid does only for
        // neighbours. A wire with corners therefore can't be closed into a loop here.
        return IsDistanceValid(end, start) && SetVertices(std::move(vertices));
    }

    bool Wire::InsertVertex(int32_t index, const Vector3d& point)
    {
        // An index equal to the count is allowed and appends the point after the last one.
        if (index < 0 || index > GetVertexCount())
            return Warn(L"索引越界");
        if (!point.IsValid())
            return Warn(L"point is invalid");
        std::vector<Vector3d> vertices = m_Vertices;
        vertices.insert(vertices.begin() + index, point);
        WriteVertices(std::move(vertices), Matrix4d());
        return true;
    }

    bool Wire::RemoveVertex(int32_t index)
    {
        // Two points have to remain, so the smallest wire that can lose one has three.
        if (GetVertexCount() < 3)
            return Warn(L"cannot remove when number of vertex is less than 3");
        if (index < 0 || index >= GetVertexCount())
            return Warn(L"索引越界");
        std::vector<Vector3d> vertices = m_Vertices;
        vertices.erase(vertices.begin() + index);
        WriteVertices(std::move(vertices), Matrix4d());
        return true;
    }

    // Takes the points by value so that callers can move their copy in. Either all of them are
    // written or none.
    bool Wire::SetVertices(std::vector<Vector3d> vertices)
    {
        if (!AreVerticesValid(vertices))
            return false;
        WriteVertices(std::move(vertices), Matrix4d());
        return true;
    }

    // Neighbours that keep their distance may be as near to each other as they were drawn.
    bool Wire::AreVerticesValid(const std::vector<Vector3d>& vertices) const
    {
        if (vertices.size() < 2)
            return Warn(L"wire should have 2 vertex at least");
        if (!std::ranges::all_of(vertices, &Vector3d::IsValid))
            return Warn(L"point is invalid");
        for (size_t i = 1; i < vertices.size(); ++i)
        {
            // A stretch whose length has not changed passes without the limits, so a wire that
            // already has a very short stretch can still be moved as a whole. The counts are
            // compared first because m_Vertices is read at the same indices.
            const bool isKept =
                vertices.size() == m_Vertices.size() && MathUtils::IsEqual(Vector3dUtils::Distance(vertices[i - 1], vertices[i]),
                                                                           Vector3dUtils::Distance(m_Vertices[i - 1], m_Vertices[i]), Constants::DOUBLE_EPS);
            if (!isKept && !IsDistanceValid(vertices[i - 1], vertices[i]))
                return false;
        }
        return true;
    }

    // The connectors along a riser stay at their points: those of the riser, or places between them that move with it.
    void Wire::WriteVertices(std::vector<Vector3d> vertices, const Matrix4d& move)
    {
        // The old points are kept, since the connectors can only be matched to vertices by where
        // they lay before the change.
        const std::vector<Vector3d> old = std::exchange(FieldForWrite(this, m_Vertices), std::move(vertices));
        MarkVerticesRdId();
        // With a different count, an old index no longer names the same vertex, so the connectors
        // are left where they are.
        if (!IsVerticalWire() || old.size() != m_Vertices.size())
            return;
        for (const OwnerPtr<IConnector>& connector : m_ConnectorManager->GetConnectors())
            if (connector && connector->GetConnectorType() == ConnectorType::Curve)
            {
                const Vector3d point = connector->GetCoordinate().GetOrigin();
                const auto vertex = std::ranges::find_if(old, [&](const Vector3d& each) { return Vector3dUtils::IsEqual(each, point, Constants::DOUBLE_EPS); });
                // A connector on an old vertex goes to the new vertex with the same index; the
                // others are carried by the matrix. If a riser from z 0 to 3000 moves by 100 in x,
                // a connector at (0, 0, 3000) takes the new last vertex, and one at (0, 0, 1000)
                // goes to (100, 0, 1000).
                connector->MoveTo(vertex != old.end() ? m_Vertices[static_cast<size_t>(vertex - old.begin())] : Vector3dUtils::TransformPoint(point, move));
            }
    }

    bool Wire::Transform(const Matrix4d& matrix)
    {
        TransactionSteps::BeforeEdit(GetDocument());
        std::vector<Vector3d> vertices = m_Vertices;
        for (Vector3d& vertex : vertices)
            vertex = Vector3dUtils::TransformPoint(vertex, matrix);
        // Checked before anything is announced or written, so a refused matrix has no effect on
        // the points.
        if (!AreVerticesValid(vertices))
            return false;
        // Only a move without rotation is announced, and this happens while the wire still holds
        // its old points.
        if (matrix.GetRotation().IsIdentity())
            ElementTranslateEventManager::Announce(m_OwnerElement, matrix.GetTranslation());
        WriteVertices(std::move(vertices), matrix);
        IElementTransformationComponent::MarkTransformedRdId(m_OwnerElement);
        return true;
    }

    // The index separates the ids of one wire, so that a dependent can refer to a particular end.
    RegenDataId Wire::GetVerticesRdId(int32_t end) const
    {
        static const int s_Kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"Vertices", L"Wire");
        RegenDataId id = GetElementRdId(m_OwnerElement, s_Kind);
        id.Index = end;
        return id;
    }

    // --- as a view shows them ---

    std::vector<Vector3d> Wire::GetViewVertices(const IModelView* view, const ILinkElementProxy* startProxy, const ILinkElementProxy* endProxy) const
    {
        // Without a view, the constructor warns and these are the stored points, neither shifted
        // nor trimmed.
        std::vector<Vector3d> points;
        for (const ViewVertex& vertex : WireViewVertices(*this, view, startProxy, endProxy).GetCutVertices())
            points.push_back(vertex.Point);
        return points;
    }

    // Makes up for the shift that a view gives to the points once the wire is connected, so that
    // corners and free ends appear about where they were drawn. Risers and views at fine detail
    // are left alone.
    void Wire::ResetWireVerticesAfterConnection(const ILinkElementProxy* startProxy, const ILinkElementProxy* endProxy)
    {
        const IModelView* const view = IsVerticalWire() ? nullptr : FindModelView(m_ModelViewId);
        if (!view || view->GetDetailLevel() == FineDetail)
            return;
        // Worked out once before the loop, because SetVertex changes the wire on which the shown
        // points are based.
        const std::vector<ViewVertex> shown = WireViewVertices(*this, view, startProxy, endProxy).GetVertices();
        for (int32_t i = 0; i < GetVertexCount(); ++i)
            if (const ViewVertex& vertex = shown[static_cast<size_t>(i)]; !vertex.IsConnectedEnd)
                SetVertex(i, GetVertex(i) * 2 - vertex.Point);
    }

    // --- connections ---

    IConnector* Wire::AddCurveConnector(const Vector3d& point)
    {
        if (!IsVerticalWire())
            return Warn(L"暂时只有垂直导线可以添加curvr连接点");
        TransactionSteps::BeforeEdit(GetDocument());
        auto* const pConnectorManager = ObjectCast<ConnectorManager>(GetConnectorManager());
        // The connectors for the two ends have to exist before any can be added between them.
        if (!pConnectorManager || pConnectorManager->GetConnectors().size() < 2)
            return Warn(L"管线没有添加起始和终止连接点");
        if (!point.IsValid())
            return Warn(L"point is invalid");
        OwnerPtr<IConnector> connector = MepCurveConnector::CreateCurveConnector(point);
        // Taken before ownership moves to the manager, as the owning pointer is empty afterwards.
        IConnector* const added = connector.get();
        return pConnectorManager->AddConnector(std::move(connector)) ? added : nullptr;
    }

    // A null partner means that this end is not to be connected, and it passes. The start is
    // checked first, so its reason is the one reported when both ends would be refused. The error
    // pointer may be null.
    bool Wire::CheckConnectorWillConnectTo(const IConnector* startTo, const IConnector* endTo, std::wstring* error) const
    {
        const auto refuse = [&](const wchar_t* reason) {
            if (error)
                *error = reason;
            return false;
        };
        const auto check = [&](int32_t end, const IConnector* other, const wchar_t* isConnected, const wchar_t* isNotElectrical) {
            if (!other)
                return true;
            const IConnector* const own = GetConnectorManager()->GetConnectorById(end);
            // A wire without its own connector is only warned about; the error text stays as the
            // caller passed it.
            if (!own)
                return static_cast<bool>(Warn(end == 0 ? L"pStartConnector为空" : L"pEndConnector为空"));
            if (own->IsConnected())
                return refuse(isConnected);
            return other->GetConnectorDomain() == ConnectorDomain::Electrical || refuse(isNotElectrical);
        };
        if (!check(0, startTo, L"起点连接点已存在连接", L"pStartConnectorTo不是电气连接点") ||
            !check(1, endTo, L"终点连接点已存在连接", L"pEndConnectorTo不是电气连接点"))
            return false;
        // One element can't hold both ends. With only one partner there is nothing to compare.
        return !startTo || !endTo || startTo->GetOwnerElement() != endTo->GetOwnerElement() || refuse(L"连接点不能来自相同element");
    }

    void Wire::ConnectTo(IConnector* startTo, IConnector* endTo)
    {
        std::wstring reason;
        // Both ends are checked before either is connected, so a refusal at the end can't leave
        // the start connected alone.
        if (!std::as_const(*this).CheckConnectorWillConnectTo(startTo, endTo, &reason))
            return void(Warn(reason));
        if (startTo)
            m_ConnectorManager->GetConnectorById(0)->ConnectTo(startTo);
        if (endTo)
            m_ConnectorManager->GetConnectorById(1)->ConnectTo(endTo);
    }

    const IConnector* Wire::FindPartner(int32_t end) const
    {
        const IConnector* const connector = GetConnectorManager()->GetConnectorById(end);
        return connector ? connector->GetConnectedConnector() : nullptr;
    }

    // Whatever its length becomes, and with all its corners: it is as before when the partner comes back.
    void Wire::Follow(int32_t index)
    {
        // An end stays empty here if it is not to move. Index 0 or 1 picks that end whatever its
        // partner belongs to; -1 picks both, but only where the partner's owner is a MEP instance.
        std::array<std::optional<Vector3d>, 2> places;
        for (const int32_t end : {0, 1})
            if (const IConnector* const partner = FindPartner(end);
                partner && (index == -1 ? TavoAndZundElementConverter::ToMepInstance(partner->GetOwnerElement()) != nullptr : index == end))
                places[static_cast<size_t>(end)] = ConnectorUtils::GetConnectedCoordinate(*GetConnectorManager()->GetConnectorById(end)).GetOrigin();
        const auto& [start, end] = places;
        if (!start && !end)
            return;
        std::vector<Vector3d> vertices = m_Vertices;
        Matrix4d move;
        if (IsVerticalWire()) // as a whole; where both ends are held, the last stretch may lean
        {
            // The x and y axes are zero, so the matrix drops the old plan position and keeps only
            // the height: with the start held at (100, 200), the point (5, 7, 3000) becomes (100,
            // 200, 3000). The start decides the position when both ends are held.
            move = Matrix4d({}, {}, Vector3d::UnitZ, {start.value_or(end.value_or(Vector3d())).Vec2d(), 0});
            for (Vector3d& vertex : vertices)
                vertex = Vector3dUtils::TransformPoint(vertex, move);
        }
        // Comes after the riser has been moved, because the held ends must lie exactly on their
        // partners, in height as well.
        vertices.front() = start.value_or(vertices.front());
        vertices.back() = end.value_or(vertices.back());
        // Writing marks the points as changed, so it is skipped when nothing has moved beyond the
        // tolerance.
        if (!std::ranges::equal(vertices, m_Vertices, [](const Vector3d& a, const Vector3d& b) { return Vector3dUtils::IsEqual(a, b, Constants::DOUBLE_EPS); }))
            WriteVertices(std::move(vertices), move);
    }
} // namespace tavo
