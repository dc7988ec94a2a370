/*
 * Places an element by one frame kept in the coordinates of its owner's position. Reads carry that
 * frame out through the position's base frame, and edits bring world input back through it before
 * building a new frame. Those edits end in SetBaseCoordinate3d, which checks the origin and does
 * the write. A translation becomes a matrix and takes the same announced path as other transforms.
 */
#include "TavoModel/ElementPosition/MepPositionPoint3d.h"

#include "TavoModel/ElementPosition/PositionGeometryUtils.h"
#include "ZundDatabase/NdbDataChange.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepPositionPoint3d)

namespace tavo
{
    namespace Utils = PositionGeometryUtils;

    OwnerPtr<IMepPositionPoint3d> MepPositionPoint3d::Create(IElement* owner, const Coordinate3d& frame)
    {
        if (!owner)
            return Warn(L"无效pElement");
        return std::make_unique<MepPositionPoint3d>(owner, frame);
    }

    std::vector<Coordinate3d> MepPositionPoint3d::GetWorldCoordinateSystems() const
    {
        return Utils::ToWorld(GetLocalCoordinateSystems(), m_pOwnerElement);
    }

    Coordinate3d MepPositionPoint3d::GetWorldCoordinateSystemsFast() const
    {
        const IElementPosition* const pElementPosition = Utils::GetElementPosition(m_pOwnerElement);
        if (!pElementPosition)
            return Warn(L"获取pElementPosition失败");
        Coordinate3d frame = m_BaseCoordinate3d;
        // The stored frame is relative to the owner's base frame. With an unturned base at (10, 0,
        // 3), a stored origin of (1, 2, 0) comes out at (11, 2, 3).
        frame.Transform(pElementPosition->GetBaseCoordinate3d().GetWorldMatrix());
        return frame;
    }

    Vector3d MepPositionPoint3d::GetPointByIndex(int index) const
    {
        return Utils::GetOrigin(GetWorldCoordinateSystems(), index);
    }

    bool MepPositionPoint3d::SetPointByIndex(int index, const Vector3d& worldPoint)
    {
        if (index != 0)
            return Warn(L"无效的输入index");
        if (!worldPoint.IsValid())
            return false;
        if (!m_pOwnerElement)
            return Warn(L"获取pElement失败");
        const IElementPosition* const pElementPosition = m_pOwnerElement->GetElementPosition();
        if (!pElementPosition)
            return Warn(L"获取posBehavior失败");
        // The field holds local coordinates. Storing the world point as it is would apply the base
        // frame a second time on the next read.
        const Vector3d origin = pElementPosition->GetBaseCoordinate3d().GetLocalPoint(worldPoint);
        return SetBaseCoordinate3d(Coordinate3d(origin, m_BaseCoordinate3d.GetX(), m_BaseCoordinate3d.GetY()));
    }

    bool MepPositionPoint3d::Translate(const Vector3d& move)
    {
        // A move within the tolerance returns false before Transform is reached, so nothing is
        // announced for it.
        return move.IsValid() && !move.IsZero(Constants::DOUBLE_EPS) && Transform(Matrix4d::MakeTranslate(move));
    }

    bool MepPositionPoint3d::Transform(const Matrix4d& matrix)
    {
        if (matrix.IsIdentity())
            return true;
        // The world matrix goes in and its local counterpart comes back. With no result the frame
        // stays as it was.
        const std::optional<Matrix4d> localMatrix = Utils::AnnounceTransform(m_pOwnerElement, matrix);
        return localMatrix && SetBaseCoordinate3d(Utils::TransformFrame(m_BaseCoordinate3d, *localMatrix));
    }

    bool MepPositionPoint3d::IsSupportedAssociatedPlane(const IPositionAssociatedPlane* plane) const
    {
        return ObjectCast<IMepPositionSingleAssociatedPlane>(plane) != nullptr;
    }

    bool MepPositionPoint3d::SetBaseCoordinate3d(const Coordinate3d& frame)
    {
        // Callers pass computed frames unchecked, so an origin that isn't valid is stopped here.
        // The axes aren't looked at.
        return frame.GetOrigin().IsValid() && AssignField(this, m_BaseCoordinate3d, frame);
    }
} // namespace tavo
