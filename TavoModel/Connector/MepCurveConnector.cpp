/*
 * Answers for a connector on a curve by asking the curve: system, domain, section and place are
 * read from the owner at each call, so they follow its changes. The connector itself adds its type
 * and, for one along the curve, the point where it was put. Numbers 0 and 1 select the start and
 * the end, any other number that stored point. Owner and number therefore have to be set, as
 * ConnectorManager::AddConnector does, before a place is asked for. Setting the system or moving
 * an end writes to the curve and so affects its other connectors too.
 */
#include "TavoModel/Connector/MepCurveConnector.h"

#include "TavoModel/Connector/ConnectedCurve.h"
#include "TavoModel/Connector/SectionData.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepPositions.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundGeometry/Polygon.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepCurveConnector)

namespace tavo
{
    namespace
    {
        constexpr int32_t StartId = 0;
        constexpr int32_t EndId = 1;

        // Returns Invalid both for a curve without a type and for a type without a valid section,
        // with a warning in either case, so callers need not warn again.
        SectionType GetSectionType(const IMepCurve& curve)
        {
            const IMepCurveType* const pMepCurveType = curve.GetMepCurveType();
            if (!pMepCurveType)
                return Warn(L"pMepCurveType指针为空"), SectionType::Invalid;
            const auto type = static_cast<SectionType>(pMepCurveType->GetSectionType());
            if (type == SectionType::Invalid)
                Warn(L"管线截面类型不合法");
            return type;
        }

        struct CurveEnd
        {
            Vector3d Point;
            Vector3d Outwards; // of any length
        };

        // Finds the end point and the direction that leaves the curve there. There are three
        // sources: the vertices of a wire, the path of a curve made of pieces, and otherwise the
        // straight line between start and end.
        CurveEnd GetEnd(const IMepCurve& curve, bool isStart)
        {
            if (const auto* const wire = ObjectCast<IWire>(&curve))
            {
                // The direction runs from the neighbouring vertex to the end one, so at least two
                // vertices are needed. With (0, 0), (5, 0), (5, 3) the start points to (-5, 0) and
                // the end to (0, 3).
                const int32_t last = wire->GetVertexCount() - 1;
                const Vector3d point = wire->GetVertex(isStart ? 0 : last);
                return {point, point - wire->GetVertex(isStart ? 1 : last - 1)};
            }
            const IElementPosition* const position = curve.GetElement()->GetElementPosition();
            const IPositionGeometry* const geometry = position ? position->GetPositionGeometry() : nullptr;
            std::vector<OwnerPtr<ICurve3d>> path;
            if (geometry && !ObjectCast<IMepPositionCurve3d>(geometry))
                path = TavoElementUtils::GetPositionPath(curve.GetElement());
            // Reached without a path, which includes a missing position and an
            // IMepPositionCurve3d. Each end then points away from the other one.
            if (path.empty())
            {
                const Vector3d start = curve.GetStartPoint();
                const Vector3d end = curve.GetEndPoint();
                return isStart ? CurveEnd{start, start - end} : CurveEnd{end, end - start};
            }
            // The first piece runs into the curve, so its direction is reversed to point outwards.
            if (isStart)
                return {path.front()->GetStartPoint(), -path.front()->GetDirection()};
            const ICurve3d& last = *path.back();
            // The direction of an arc changes along it, so the tangent is taken where the arc
            // ends.
            const auto* const arc = ObjectCast<IArc3d>(&last);
            return {last.GetEndPoint(), arc ? arc->GetTangent(arc->GetInterval().GetMax()) : last.GetDirection()};
        }

        // On a line, straight above or below where the point was put: the line may have been lifted since, with its level.
        Vector3d GetPointOnCurve(const IMepCurve& curve, const Vector3d& point)
        {
            const IElementPosition* const position = curve.GetElement()->GetElementPosition();
            if (!position || !position->GetPositionGeometry() || !ObjectCast<ILine3d>(position->GetPositionGeometry()->GetGeometry()))
                return point;
            const Vector3d start = curve.GetStartPoint();
            const Vector3d axis = curve.GetEndPoint() - start;
            const Vector3d inPlan(axis.Vec2d(), 0);
            // On an upright line the plan gives no measure of how far along the point is, and the
            // division below would be by almost zero. The point goes onto the axis and keeps its
            // height.
            if (inPlan.GetLength() < TavoConstants::TavoLengthTolerance * axis.GetLength())
                return {start.GetX(), start.GetY(), point.GetZ()};
            // The share along the line is measured in plan and then applied to the sloping axis.
            // For a line from (0, 0, 3) to (10, 0, 8) and the point (4, 0, 2), it is 40 / 100 =
            // 0.4, which gives (4, 0, 5).
            return start + axis * ((point - start).Dot(inPlan) / inPlan.Dot(inPlan));
        }

        // What the Y axis of a connector leans to; nothing for a section that would need an upper side and has none.
        std::optional<Vector3d> GetUp(const IMepCurve& curve, SectionType sectionType, const Vector3d& z)
        {
            const auto* const connected = dynamic_cast<const ConnectedCurve*>(&curve);
            // The curve's own upper side comes first, even for a round section.
            if (const std::optional<Vector3d> up = connected ? connected->GetSectionUp() : std::nullopt)
                return up;
            if (sectionType != SectionType::Round)
                return {};
            // A round section looks the same from all sides, so any direction not parallel to the
            // axis will do. Z is used unless the curve is upright, where its cross product with
            // the axis would be zero.
            return Vector3dUtils::IsParallel(Vector3d::UnitZ, z, Constants::DOUBLE_EPS) ? Vector3d::UnitY : Vector3d::UnitZ;
        }

        // Null for an element that is not a curve and for a kind of curve that is not a
        // ConnectedCurve.
        ConnectedCurve* GetCurve(IElement* element)
        {
            return dynamic_cast<ConnectedCurve*>(TavoAndZundElementConverter::ToMepCurve(element));
        }
    } // namespace

    // Makes a connector without owner and number. For a curve, the one for the start has to be
    // added first and the one for the end second, to get 0 and 1.
    OwnerPtr<MepCurveConnector> MepCurveConnector::CreateEndConnector()
    {
        auto connector = std::make_unique<MepCurveConnector>();
        connector->SetConnectorType(ConnectorType::End);
        return connector;
    }

    // The origin is kept as given and brought onto the curve when GetCoordinate reads it.
    OwnerPtr<MepCurveConnector> MepCurveConnector::CreateCurveConnector(const Vector3d& origin)
    {
        auto connector = std::make_unique<MepCurveConnector>();
        connector->SetConnectorType(ConnectorType::Curve);
        connector->SetCurveConnectorOrigin(origin);
        return connector;
    }

    // Follows the chain from the owner's document to the system and its type. A curve without a
    // system is normal and gives None silently; a valid id that leads to no system gives None with
    // a warning.
    MEPSystemClassification MepCurveConnector::GetSystemClassification() const
    {
        constexpr auto None = MEPSystemClassification::None;
        const IElement* const pOwnerElement = GetOwnerElement();
        if (!pOwnerElement)
            return Warn(L"pOwnerElement为空"), None;
        const IDocument* const pDoc = pOwnerElement->GetDocument();
        if (!pDoc)
            return Warn(L"pDoc为空"), None;
        const ElementId systemId = GetMepSystemId();
        if (!systemId.IsValid())
            return None;
        const IElement* const pSystemElement = pDoc->GetElement(systemId);
        if (!pSystemElement)
            return Warn(L"pSystemElement为空"), None;
        const IMepSystem* const pMepSystem = TavoAndZundElementConverter::ToMepSystem(pSystemElement);
        if (!pMepSystem)
            return Warn(L"pMepSystem为空"), None;
        const IMepSystemType* const pMepSystemType = pMepSystem->GetSystemType();
        if (!pMepSystemType)
            return Warn(L"pMepSystemType为空"), None;
        return pMepSystemType->GetSystemClassification();
    }

    ElementId MepCurveConnector::GetMepSystemId() const
    {
        const IElement* const pOwnerElement = GetOwnerElement();
        if (!pOwnerElement)
            return Warn(L"pOwnerElement为空");
        const IMepCurve* const pMepCurve = TavoAndZundElementConverter::ToMepCurve(pOwnerElement);
        if (!pMepCurve)
            return Warn(L"pMepCurve为空");
        return pMepCurve->GetMepSystemId();
    }

    // The id is stored in the curve, so this changes the system for all connectors on it.
    bool MepCurveConnector::SetMepSystemId(const ElementId& id)
    {
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        ConnectedCurve* const curve = GetCurve(m_OwnerElement);
        if (!curve)
            return Warn(L"暂不支持类型");
        return curve->SetMepSystemId(id);
    }

    bool MepCurveConnector::SetConnectorType(ConnectorType type)
    {
        if (type == ConnectorType::Invalid)
            return Warn(L"连接点类型不正确");
        return AssignField(this, m_ConnectorType, type);
    }

    ConnectorDomain MepCurveConnector::GetConnectorDomain() const
    {
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空"), ConnectorDomain::Invalid;
        const ConnectedCurve* const curve = GetCurve(m_OwnerElement);
        if (!curve)
            return Warn(L"暂不支持类型"), ConnectorDomain::Invalid;
        return curve->GetConnectorDomain();
    }

    // Builds the frame from a point, the axis and an upper side. Z leaves the curve at its ends;
    // for a connector along it, Z runs from start to end.
    Coordinate3d MepCurveConnector::GetCoordinate() const
    {
        const IMepCurve* const pOwnerMepCurve = TavoAndZundElementConverter::ToMepCurve(GetOwnerElement());
        if (!pOwnerMepCurve)
            return Warn(L"pOwnerMepCurve指针为空");
        // Number and type have to agree, because the number selects the point and the type says
        // whether an own point was stored.
        const bool isEnd = m_ConnectorId == StartId || m_ConnectorId == EndId;
        if (isEnd && m_ConnectorType != ConnectorType::End)
            return Warn(L"当前连接点的类型不是ConnectorType::End");
        if (!isEnd && m_ConnectorType != ConnectorType::Curve)
            return Warn(L"当前连接点的类型不是ConnectorType::Curve");
        const SectionType sectionType = GetSectionType(*pOwnerMepCurve);
        if (sectionType == SectionType::Invalid)
            return {};

        auto [origin, z] =
            isEnd ? GetEnd(*pOwnerMepCurve, m_ConnectorId == StartId)
                  : CurveEnd{GetPointOnCurve(*pOwnerMepCurve, m_CurveConnectorOrigin), pOwnerMepCurve->GetEndPoint() - pOwnerMepCurve->GetStartPoint()};
        // The direction can have any length up to here; the parallel test and the cross products
        // below work with the unit vector.
        z.Normalize();
        const std::optional<Vector3d> up = GetUp(*pOwnerMepCurve, sectionType, z);
        if (!up)
            return Warn(L"暂时还未支持");
        // X is square to both the upper side and Z, and Y is then the upper side without its part
        // along Z. For a round pipe along (1, 0, 0) with the upper side (0, 0, 1), X is (0, 1, 0)
        // and Y is (0, 0, 1).
        const Vector3d x = up->Cross(z);
        return Coordinate3d(origin, x, z.Cross(x));
    }

    // Makes a new object from the curve's present size at each call, so changing it has no effect
    // on the curve.
    OwnerPtr<ISectionData> MepCurveConnector::GetSectionData() const
    {
        const IMepCurve* const pOwnerMepCurve = TavoAndZundElementConverter::ToMepCurve(GetOwnerElement());
        if (!pOwnerMepCurve)
            return Warn(L"pOwnerMepCurve指针为空");
        if (ObjectCast<IWire>(pOwnerMepCurve))
            return nullptr; // it has no section
        const SectionType sectionType = GetSectionType(*pOwnerMepCurve);
        switch (sectionType)
        {
        case SectionType::Invalid:
            return nullptr;
        case SectionType::Round:
            return std::make_unique<SectionData>(pOwnerMepCurve->GetDiameter(), 0.0);
        case SectionType::Rectangular:
        case SectionType::Oval:
            // Both shapes are given by width and height, so the type is passed along to tell them
            // apart.
            return std::make_unique<SectionData>(pOwnerMepCurve->GetWidth(), pOwnerMepCurve->GetHeight(), 0.0, UniIdentity(), UniIdentity(), UniIdentity(),
                                                 sectionType);
        }
        return Warn(L"暂时还未支持");
    }

    // Moving an end reshapes the curve, while moving a connector along it just stores a new point.
    bool MepCurveConnector::MoveTo(const Vector3d& point)
    {
        IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(m_OwnerElement);
        if (!curve)
            return Warn(L"pConnectedMepCurve为空");
        if (m_ConnectorId != StartId && m_ConnectorId != EndId)
        {
            if (m_ConnectorType != ConnectorType::Curve)
                return Warn(L"前两个连接点之外的连接点应该是Curve连接点");
            // The point need not lie on the curve: for a straight line, GetCoordinate brings it
            // there.
            SetCurveConnectorOrigin(point);
            return true;
        }
        if (m_ConnectorType != ConnectorType::End)
            return Warn(L"前两个连接点应该是End连接点");
        const bool isStart = m_ConnectorId == StartId;
        // An end that is already in place counts as moved, and the curve is not touched, which
        // spares it a needless change.
        if (Vector3dUtils::IsEqual(point, isStart ? curve->GetStartPoint() : curve->GetEndPoint(), Constants::DOUBLE_EPS))
            return true;
        // The curve may refuse the point, for instance for its length; the warning then reports
        // that it was not moved.
        if (!(isStart ? curve->SetStartPoint(point) : curve->SetEndPoint(point)))
            return Warn(L"管线长度不合法");
        return true;
    }

    void MepCurveConnector::SetCurveConnectorOrigin(const Vector3d& origin)
    {
        AssignField(this, m_CurveConnectorOrigin, origin);
    }
} // namespace tavo
