/*
 * Reads and changes the height at which an element with one point stands above its plane. The
 * height isn't kept here: GetOffset takes it from the element's position geometry and SetOffset
 * writes it back there. Two geometries are supported, a plain point, which gets the new height
 * directly, and an air terminal, which is moved in the coordinates of its duct. An edit has a
 * fixed order: checks, BeforeEdit, announcement, change, and last the mark on the position.
 */
#include "TavoModel/ElementPosition/MepPositionSingleAssociatedPlane.h"

#include "TavoModel/ElementPosition/AirTerminalPositionGeometry.h"
#include "TavoModel/ElementPosition/ElementTranslateEvent.h"
#include "TavoModel/ElementPosition/MepPositionPoint3d.h"
#include "TavoModel/ElementPosition/PositionGeometryUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "ZundModel/TransactionSteps.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepPositionSingleAssociatedPlane)

namespace tavo
{
    namespace
    {
        void SetHeight(MepPositionPoint3d& point, double height)
        {
            const Coordinate3d& old = point.GetBaseCoordinate3d();
            Vector3d origin = old.GetOrigin();
            // The height replaces Z and isn't added to it. X, Y and the axes carry over, so the
            // element neither shifts sideways nor turns.
            origin.SetZ(height);
            point.SetBaseCoordinate3d(Coordinate3d(origin, old.GetX(), old.GetY()));
        }

        // The terminal stays on its duct, which may take back a part of the move.
        void Move(AirTerminalPositionGeometry& terminal, const Vector3d& worldMove)
        {
            const Coordinate3d& old = terminal.GetBaseCoordinate();
            // The base coordinate is relative to the duct, so the world move is turned into the
            // duct's frame before it is added.
            terminal.SetBaseCoordinate(Coordinate3d(old.GetOrigin() + terminal.GetCoordinateOnDuct().GetLocalVector(worldMove), old.GetX(), old.GetY()));
        }
    } // namespace

    OwnerPtr<IMepPositionSingleAssociatedPlane> MepPositionSingleAssociatedPlane::Create(IElement* owner, const ElementId& planeId)
    {
        return std::make_unique<MepPositionSingleAssociatedPlane>(owner, planeId);
    }

    MepPositionSingleAssociatedPlane::MepPositionSingleAssociatedPlane(IElement* owner, const ElementId& planeId)
        : m_pOwnerElement(owner), m_AssociatedPlaneId(planeId), m_AssociatedPlaneParameterUid(GetParamDef_ReferenceLevelParameter()->GetUid()),
          m_AssociatedPlaneOffsetParameterUid(GetParamDef_OffsetParameter()->GetUid())
    {
    }

    Coordinate3d MepPositionSingleAssociatedPlane::GetBasePlaneCoordinate3d() const
    {
        if (!m_pOwnerElement)
            return Warn(L"输入无效参数pDoc");
        return AssociatedPlane::GetBasePlaneCoordinate3d();
    }

    bool MepPositionSingleAssociatedPlane::SetAssociatedPlaneId(const ElementId& id)
    {
        // The last argument is true just for a change from one valid plane to another. Setting a
        // first plane or clearing the present one passes false.
        return AssociatedPlaneUtils::ChangePlane(m_pOwnerElement, this, m_AssociatedPlaneId, id, m_AssociatedPlaneId.IsValid() && id.IsValid());
    }

    double MepPositionSingleAssociatedPlane::GetOffset() const
    {
        if (!m_pOwnerElement)
            return Warn(L"pElement为空");
        const IElementPosition* const pElementPosition = m_pOwnerElement->GetElementPosition();
        if (!pElementPosition)
            return Warn(L"pElementPosition为空");
        const IPositionGeometry* const geometry = pElementPosition->GetPositionGeometry();
        // The point is stored in local coordinates, so its Z already is the height.
        if (const auto* const point = ObjectCast<MepPositionPoint3d>(geometry))
            return point->GetBaseCoordinate3d().GetOrigin().GetZ();
        // The terminal's point first has to go through the base frame. With an unturned base at
        // height 3 and the point at 5, the offset is 2.
        if (const auto* const terminal = ObjectCast<AirTerminalPositionGeometry>(geometry))
            return pElementPosition->GetBaseCoordinate3d().GetLocalPoint(terminal->GetPointByIndex(0)).GetZ();
        return Warn(L"暂不支持的类型");
    }

    bool MepPositionSingleAssociatedPlane::SetOffset(double offset)
    {
        if (!m_pOwnerElement || !m_pOwnerElement->GetDocument())
            return Warn(L"pDoc为空");
        IElementPosition* const pElementPosition = m_pOwnerElement->GetElementPosition();
        if (!pElementPosition)
            return Warn(L"pElementPosition为空");
        auto* const point = ObjectCast<MepPositionPoint3d>(pElementPosition->GetPositionGeometry());
        auto* const terminal = ObjectCast<AirTerminalPositionGeometry>(pElementPosition->GetPositionGeometry());
        if (!point && !terminal)
            return Warn(L"暂不支持的类型");
        // The last of the refusals. They come before BeforeEdit, so a refused height announces
        // nothing.
        if (!IsHeight(offset))
            return false;

        TransactionSteps::BeforeEdit(m_pOwnerElement->GetDocument());
        // The announcement carries the old and the new height, so GetOffset has to be read before
        // the geometry changes.
        ElementTranslateEventManager::Announce(m_pOwnerElement, GetOffset(), offset);
        // A point takes the target height, a terminal the difference along the base Z axis: from
        // 2.0 to 2.6 it is asked to move by 0.6.
        if (point)
            SetHeight(*point, offset);
        else
            Move(*terminal, pElementPosition->GetBaseCoordinate3d().GetZ() * (offset - GetOffset()));
        pElementPosition->MarkAssociatedPlaneOffsetRdId();
        return true;
    }
} // namespace tavo
