/*
 * Keeps an element's line or arc in the frame of its base coordinate and converts to and from
 * world coordinates at the border. Dragging and setting a geometry go through SetBaseCurve, which
 * checks the length and turns the section; transforms and offsets go through ReplaceByTransformed.
 * Both paths end in Replace, which checks the connectors along the curve, informs the neighbours,
 * writes the curve and puts the connectors back on it.
 */
#include "TavoModel/ElementPosition/MepPositionCurve3d.h"

#include "TavoModel/ElementPosition/NeighbourUpdater.h"
#include "TavoModel/ElementPosition/PositionGeometryUtils.h"
#include "TavoModel/ElementPosition/TurningSection.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoMepCurveUtils.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundFoundation/Text.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepPositionCurve3d)

namespace tavo
{
    namespace Utils = PositionGeometryUtils;

    namespace
    {
        // The other end keeps its place and its parameter, so that what is counted from there stays.
        OwnerPtr<ICurve3d> DragLineEnd(const ICurve3d& line, bool isStart, const Vector3d& point)
        {
            // Take a line from (0, 0, 0) to (10, 0, 0) with interval [0, 10] whose start is
            // dragged to (10, -5, 0). The fixed end is (10, 0, 0) at parameter 10, the length 5
            // and the direction (0, 1, 0). The origin becomes (10, -10, 0) and the interval [5,
            // 10], so the end is still found at parameter 10.
            const Vector3d fixed = isStart ? line.GetEndPoint() : line.GetStartPoint();
            const double length = Vector3dUtils::Distance(fixed, point);
            const Vector3d direction = (isStart ? fixed - point : point - fixed).Normalize();
            const double parameter = isStart ? line.GetInterval().GetMax() : line.GetInterval().GetMin();
            // Puts the line's zero point where the fixed end falls on its old parameter; this
            // relies on a direction of length 1.
            const Vector3d origin = fixed - direction * parameter;
            OwnerPtr<ILine3d> dragged = ILine3d::Create(origin, origin + direction);
            if (!dragged || !dragged->SetInterval(isStart ? Intervald(parameter - length, parameter) : Intervald(parameter, parameter + length)))
                return nullptr;
            return dragged;
        }

        OwnerPtr<ICurve3d> DragArcPoint(const ICurve3d& arc, int index, const Vector3d& point)
        {
            const Intervald old = arc.GetInterval();
            const double parameter = arc.GetParameter(point, TavoConstants::TavoLengthTolerance);
            const double half = arc.GetLength() / 2;
            // In the order of the control points: start, end, middle. With interval [0, 10], a
            // start dragged to parameter 3 gives [3, 10] and an end dragged to 7 gives [0, 7].
            // SetPointByIndex has already limited the index to these three.
            const Intervald intervals[] = {{parameter, old.GetMax()}, {old.GetMin(), parameter}, {parameter - half, parameter + half}};
            OwnerPtr<ICurve3d> dragged = OwnerCast<ICurve3d>(arc.Clone());
            const bool isArc =
                dragged->SetInterval(intervals[index]) && !Vector3dUtils::IsEqual(dragged->GetStartPoint(), dragged->GetEndPoint(), Constants::DOUBLE_EPS);
            return isArc ? std::move(dragged) : nullptr; // a full circle has no ends
        }
    } // namespace

    // Takes over the curve and refuses a null owner or curve. The default constructor leaves both
    // null, which is why the other methods test for them.
    OwnerPtr<IMepPositionCurve3d> MepPositionCurve3d::Create(IElement* owner, OwnerPtr<ICurve3d> curve)
    {
        if (!owner)
            return Warn(L"无效pOwnerElement");
        if (!curve)
            return Warn(L"无效opBaseCurve");
        return std::make_unique<MepPositionCurve3d>(owner, std::move(curve));
    }

    OwnerPtr<IPositionGeometry> MepPositionCurve3d::Clone() const
    {
        // The curve is copied, the owner only pointed to, so the copy names the same owner until
        // SetOwnerElement changes it.
        return std::make_unique<MepPositionCurve3d>(m_pOwnerElement, m_BaseCurve ? OwnerCast<ICurve3d>(m_BaseCurve->Clone()) : nullptr);
    }

    std::vector<Coordinate3d> MepPositionCurve3d::GetWorldCoordinateSystems() const
    {
        return Utils::ToWorld(GetLocalCoordinateSystems(), m_pOwnerElement);
    }

    std::vector<Coordinate3d> MepPositionCurve3d::GetLocalCoordinateSystems() const
    {
        // The frames come from the curve alone, yet without an element position and an associated
        // plane the list stays empty. GetPointByIndex tests the same conditions before it takes
        // its shortcut.
        const IElementPosition* const pElementPosition = Utils::GetElementPosition(m_pOwnerElement);
        if (!pElementPosition)
            return Warn(L"获取posBehavior失败");
        if (!pElementPosition->GetPositionAssociatedPlane())
            return Warn(L"获取pPlane失败");
        return m_BaseCurve ? Utils::GetGripFrames(*m_BaseCurve) : std::vector<Coordinate3d>();
    }

    Matrix4d MepPositionCurve3d::ComputeLocalToWorldCoordinateSystemTransformMatrix() const
    {
        return Utils::GetMatrixAlongCurve(GetWorldCoordinateSystems(), L"assistantArc创建失败");
    }

    int MepPositionCurve3d::GetControlPointCount() const
    {
        const int32_t type = m_BaseCurve ? m_BaseCurve->GetCurveType() : 0;
        if (type != ICurve3d::LineType && type != ICurve3d::ArcType)
            return Warn(L"未支持类型");
        return type == ICurve3d::LineType ? 2 : 3;
    }

    Vector3d MepPositionCurve3d::GetPointByIndex(int index) const
    {
        // The shortcut is taken only if curve, position, plane and index are all there; otherwise
        // the slower way through the frames decides on warning and result.
        const IElementPosition* const position = m_BaseCurve && m_pOwnerElement ? m_pOwnerElement->GetElementPosition() : nullptr;
        if (!position || !position->GetPositionAssociatedPlane() || index < 0 || index >= GetControlPointCount())
            return Utils::GetOrigin(GetWorldCoordinateSystems(), index);
        // Asked more often than anything else, so without the frames.
        const Vector3d point = index == 0 ? m_BaseCurve->GetStartPoint() : index == 1 ? m_BaseCurve->GetEndPoint() : m_BaseCurve->GetMiddlePoint();
        return Vector3dUtils::TransformPoint(point, position->GetBaseCoordinate3d().GetWorldMatrix());
    }

    bool MepPositionCurve3d::SetPointByIndex(int index, const Vector3d& worldPoint)
    {
        if (index < 0 || index >= GetControlPointCount())
            return Warn(L"无效的输入index");
        const IElementPosition* const pElementPosition = Utils::GetElementPosition(m_pOwnerElement);
        if (!pElementPosition)
            return Warn(L"获取posBehavior失败");
        // The curve is stored in the frame of the base coordinate, so the world point must be
        // brought there first.
        const Vector3d point = pElementPosition->GetBaseCoordinate3d().GetLocalPoint(worldPoint);
        const bool isLine = m_BaseCurve->GetCurveType() == ICurve3d::LineType;
        OwnerPtr<ICurve3d> dragged = isLine ? DragLineEnd(*m_BaseCurve, index == 0, point) : DragArcPoint(*m_BaseCurve, index, point);
        // A drag that can't be done arrives as null, which SetBaseCurve turns down without a
        // warning.
        return SetBaseCurve(std::move(dragged));
    }

    // Works in two halves: up to the check of the connectors nothing has been changed, so a
    // refusal leaves everything as it was. After that come the neighbours, the curve and the
    // connectors, in this order.
    bool MepPositionCurve3d::Replace(OwnerPtr<ICurve3d> curve)
    {
        if (!curve || !curve->GetStartPoint().IsValid() || !curve->GetEndPoint().IsValid())
            return false;
        // Without an owner or a former curve there is no place to preserve, and the new curve is
        // simply stored.
        const IElementPosition* const position = m_BaseCurve && m_pOwnerElement ? m_pOwnerElement->GetElementPosition() : nullptr;
        const Coordinate3d frame = position ? position->GetBaseCoordinate3d() : Coordinate3d();
        const Intervald interval = curve->GetInterval();
        std::vector<std::pair<IConnector*, double>> places;
        if (position)
            for (IConnector* const connector : ConnectorUtils::GetAllConnectors(m_pOwnerElement))
            {
                // Only connectors of type Curve are held by their parameter; others are left alone
                // here.
                if (!connector || connector->GetConnectorType() != ConnectorType::Curve)
                    continue;
                const Vector3d place = frame.GetLocalPoint(connector->GetCoordinate().GetOrigin());
                // Measured on the old curve, so it has to happen before the write. The parameter
                // outlasts the change: after a transform it marks the same spot on the moved
                // curve.
                const double parameter = m_BaseCurve->GetParameter(place, TavoConstants::TavoLengthTolerance);
                // A connected neighbour must not lose its footing. With a connection at parameter
                // 8 on [0, 10], trimming the end to 6 is refused, while moving the start to 3 is
                // allowed. Unconnected connectors don't stand in the way.
                if (connector->IsConnected() && (parameter < interval.GetMin() || parameter > interval.GetMax()))
                    return false;
                places.emplace_back(connector, parameter);
            }
        // Told before the write: the updater gets the new curve while the element still holds the
        // old one.
        if (NeighbourUpdater* const updater = position ? NeighbourUpdater::Get(m_pOwnerElement->GetDocument()) : nullptr)
            updater->OnCurveChange(*m_pOwnerElement, *curve, frame);
        AssignField(this, m_BaseCurve, std::move(curve));
        // From here on m_BaseCurve is the new curve, so each stored parameter gives the
        // connector's place on it.
        for (const auto& [connector, parameter] : places)
            connector->MoveTo(frame.GetWorldPoint(m_BaseCurve->GetPointByParameter(parameter)));
        return true;
    }

    // Works on a copy, so a failed transform leaves the stored curve untouched. It needs a curve,
    // which both callers make sure of, and bypasses the length check and the turning of the
    // section in SetBaseCurve.
    bool MepPositionCurve3d::ReplaceByTransformed(const Matrix4d& localMatrix)
    {
        OwnerPtr<ICurve3d> curve = OwnerCast<ICurve3d>(m_BaseCurve->Clone());
        return curve->Transform(localMatrix) && Replace(std::move(curve));
    }

    bool MepPositionCurve3d::Translate(const Vector3d& move)
    {
        // A move of zero gives false, just as an invalid one does, so false can also mean that
        // there was nothing to do.
        return move.IsValid() && !move.IsZero(Constants::DOUBLE_EPS) && Transform(Matrix4d::MakeTranslate(move));
    }

    bool MepPositionCurve3d::Transform(const Matrix4d& matrix)
    {
        if (matrix.IsIdentity())
            return false;
        if (!m_BaseCurve)
            return Warn(L"baseCurve为空");
        // Announces first and writes after, since listeners are to hear of a move before it
        // happens. The matrix that comes back is the one for the curve's own frame; without it
        // nothing is written.
        const std::optional<Matrix4d> localMatrix = Utils::AnnounceTransform(m_pOwnerElement, matrix);
        return localMatrix && ReplaceByTransformed(*localMatrix);
    }

    bool MepPositionCurve3d::SetGeometry(const IGeometry* geometry)
    {
        if (!geometry)
            return Warn(L"pGeometry为空");
        OwnerPtr<ICurve3d> curve = OwnerCast<ICurve3d>(geometry->Clone());
        // Null if the geometry is no curve.
        if (!curve)
            return Warn(L"opCurve3d为空");
        if (!SetBaseCurve(std::move(curve)))
            return Warn(L"SetBaseCurve失败");
        return true;
    }

    bool MepPositionCurve3d::IsSupportedAssociatedPlane(const IPositionAssociatedPlane* plane) const
    {
        return ObjectCast<IMepPositionSingleAssociatedPlaneWithTwoOffsets>(plane) != nullptr;
    }

    ICurve3d* MepPositionCurve3d::GetBaseCurveFW()
    {
        return FieldForWrite(this, m_BaseCurve).get();
    }

    bool MepPositionCurve3d::SetBaseCurve(OwnerPtr<ICurve3d> curve)
    {
        if (!curve)
            return false;
        const double length = curve->GetLength();
        if (!TavoMepCurveUtils::HasAllowedLength(length))
            return Warn(
                StringUtil::FormatWString(L"当前Curve的长度 %f 容许值(%f, %f)", length, TavoConstants::MinMepCurveLength, TavoConstants::MaxMepCurveLength));
        // Must be taken before Replace, after which the old direction is gone.
        const Vector3d former = GetRun();
        if (!Replace(std::move(curve)))
            return false;
        TurnSection(former);
        return true;
    }

    Vector3d MepPositionCurve3d::GetRun() const
    {
        // Runs straight from start to end in world coordinates, for an arc too, where it is the
        // chord.
        return m_BaseCurve && m_pOwnerElement ? GetPointByIndex(1) - GetPointByIndex(0) : Vector3d();
    }

    void MepPositionCurve3d::TurnSection(const Vector3d& formerRun)
    {
        const Vector3d run = GetRun();
        // Perpendicular to both runs. If the run goes from (1, 0, 0) to (0, 1, 0), the axis is (0,
        // 0, 1) and the section turns by 90 degrees. Parallel or missing runs give no axis, and
        // the section then stays as it is.
        const Vector3d axis = formerRun.Cross(run).Normalize();
        auto* const section = dynamic_cast<TurningSection*>(TavoAndZundElementConverter::ToMepCurve(m_pOwnerElement));
        if (section && !axis.IsZero(Constants::DOUBLE_EPS) && !Vector3dUtils::IsParallel(formerRun, run, Constants::ANGLE_EPS))
            section->TurnSection(Matrix4d::MakeRotate(Vector3d(), axis, Vector3dUtils::GetAngle(formerRun, run)));
    }

    bool MepPositionCurve3d::SetOffset(double offset)
    {
        if (!m_pOwnerElement)
            return Warn(L"无效pElement指针");
        if (!m_pOwnerElement->GetElementPosition())
            return Warn(L"获取pElementPosition失败");
        // Fewer than two frames also covers a missing curve or plane, so the curve can be used
        // below without a further test.
        if (GetLocalCoordinateSystems().size() < 2)
            return Warn(L"localCSS数量不对");
        // The whole curve is shifted, so a slope is kept. With the start at 2700 and the end at
        // 2800, an offset of 3000 gives a rise of 300 and ends at 3000 and 3100. No rise counts as
        // success without a write.
        const double rise = offset - m_BaseCurve->GetStartPoint().GetZ();
        return MathUtils::IsZero(rise, Constants::DOUBLE_EPS) || ReplaceByTransformed(Matrix4d::MakeTranslate(Vector3d(0, 0, rise)));
    }
} // namespace tavo
