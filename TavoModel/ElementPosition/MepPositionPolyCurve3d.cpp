/*
 * Keeps a chain of curves in local coordinates and lets it be moved as a whole, curve by curve or
 * grip by grip. Control points are numbered straight through the chain, curve after curve, so
 * finding a point's curve and finding a curve's points both rest on the same grip count. Questions
 * about points need an owner whose position has an associated plane; without these no frames come
 * back and the control point count is zero. World input is turned into local coordinates before a
 * curve is changed.
 */
#include "TavoModel/ElementPosition/MepPositionPolyCurve3d.h"

#include <algorithm>

#include "TavoModel/ElementPosition/PositionGeometryUtils.h"
#include "ZundDatabase/NdbDataChange.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepPositionPolyCurve3d)

namespace tavo
{
    namespace Utils = PositionGeometryUtils;
    using CurveList = MepPositionPolyCurve3d::CurveList;

    namespace
    {
        // A line has two grips and an arc three. Another type counts as 0 and takes up no point
        // index. Utils::GetGripFrames has to give as many frames per curve as this says, or point
        // indices and curves drift apart.
        int GetGripCount(const ICurve3d& curve)
        {
            const int32_t type = curve.GetCurveType();
            return type == ICurve3d::LineType ? 2 : type == ICurve3d::ArcType ? 3 : 0;
        }

        OwnerPtr<ICurve3d> Copy(const ICurve3d& curve)
        {
            return OwnerCast<ICurve3d>(curve.Clone());
        }

        CurveList Copy(const CurveList& curves)
        {
            CurveList copies;
            for (const auto& curve : curves)
                copies.push_back(Copy(*curve));
            return copies;
        }

        // Null when no curve runs through the points.
        OwnerPtr<ICurve3d> DragGrip(const ICurve3d& curve, int grip, const Vector3d& point)
        {
            // The grip order is start, end, middle, so grip 2 of an arc is its middle and not its
            // end. A line uses the first two places.
            Vector3d points[] = {curve.GetStartPoint(), curve.GetEndPoint(), curve.GetMiddlePoint()};
            // The other points hold still: dragging grip 2 of an arc bends it between unmoved
            // ends.
            points[grip] = point;
            if (curve.GetCurveType() == ICurve3d::LineType)
                return ILine3d::Create(points[0], points[1]);
            return IArc3d::Create(points[0], points[1], points[2]);
        }

        OwnerPtr<ICurve3d> MoveRigidly(const ICurve3d& curve, const Vector3d& move)
        {
            OwnerPtr<ICurve3d> moved = Copy(curve);
            // A failed transform becomes null, so callers can test moved and dragged curves in the
            // same way.
            return moved->Transform(Matrix4d::MakeTranslate(move)) ? std::move(moved) : nullptr;
        }
    } // namespace

    OwnerPtr<IMepPositionPolyCurve3d> MepPositionPolyCurve3d::Create(IElement* owner, CurveList curves)
    {
        if (!owner)
            return Warn(L"无效pOwnerElement");
        if (curves.empty())
            return Warn(L"无效curve3dList");
        // The rest of the class dereferences its curves without a check, so a null must not get in
        // here.
        if (std::ranges::any_of(curves, [](const auto& curve) { return !curve; }))
            return Warn(L"curve3d为空");
        return std::make_unique<MepPositionPolyCurve3d>(owner, std::move(curves));
    }

    bool MepPositionPolyCurve3d::SetOwnerElement(IElement* element)
    {
        // The index and grip functions dereference each place, so this has to run before a stored
        // chain with empty places is used. Later curves move down: A, null, B becomes A, B, and B
        // goes from index 2 to 1.
        std::erase(m_CurvesList, nullptr);
        m_pOwnerElement = element;
        return true;
    }

    OwnerPtr<IPositionGeometry> MepPositionPolyCurve3d::Clone() const
    {
        // Each curve has one owner, so the clone needs curves of its own, which GetCurvesList
        // makes.
        return std::make_unique<MepPositionPolyCurve3d>(m_pOwnerElement, GetCurvesList());
    }

    // --- questions ---

    std::vector<Coordinate3d> MepPositionPolyCurve3d::GetWorldCoordinateSystems() const
    {
        return Utils::ToWorld(GetLocalCoordinateSystems(), m_pOwnerElement);
    }

    std::vector<Coordinate3d> MepPositionPolyCurve3d::GetLocalCoordinateSystems() const
    {
        const IElementPosition* const pPosition = Utils::GetElementPosition(m_pOwnerElement);
        if (!pPosition)
            return Warn(L"获取pPosition失败");
        // The plane is asked for but doesn't enter the result. Without one the chain gives no
        // frames and so has no control points to drag.
        if (!pPosition->GetPositionAssociatedPlane())
            return Warn(L"pPlane为空");
        if (m_CurvesList.empty())
            return Warn(L"GetCurvesList为空");
        std::vector<Coordinate3d> frames;
        // Frames come in chain order. A line, an arc and a line give 2 + 3 + 2 = 7 frames, with
        // those of the arc at 2, 3 and 4.
        for (const auto& curve : m_CurvesList)
            std::ranges::copy(Utils::GetGripFrames(*curve), std::back_inserter(frames));
        return frames;
    }

    // Heights are compared at the grips, which for an arc are its two ends and its middle.
    std::vector<Coordinate3d> MepPositionPolyCurve3d::GetHightestLocalCoordinateSystems() const
    {
        const std::vector<Coordinate3d> frames = GetLocalCoordinateSystems();
        if (frames.empty())
            return Warn(L"localCSS至少应该有一个值");
        const Coordinate3d* highest = &frames.front();
        for (const Coordinate3d& frame : frames)
            if (frame.GetOrigin().GetZ() >= highest->GetOrigin().GetZ())
                highest = &frame;
        return {*highest};
    }

    std::vector<Coordinate3d> MepPositionPolyCurve3d::GetLowestLocalCoordinateSystems() const
    {
        const std::vector<Coordinate3d> frames = GetLocalCoordinateSystems();
        if (frames.empty())
            return Warn(L"localCSS至少应该有一个值");
        const Coordinate3d* lowest = &frames.front();
        // At equal heights the later frame wins here too, so a level chain gives its last grip
        // both as highest and as lowest.
        for (const Coordinate3d& frame : frames)
            if (frame.GetOrigin().GetZ() <= lowest->GetOrigin().GetZ())
                lowest = &frame;
        return {*lowest};
    }

    Matrix4d MepPositionPolyCurve3d::ComputeLocalToWorldCoordinateSystemTransformMatrix() const
    {
        if (m_CurvesList.empty())
            return Warn(L"GetCurvesList__为空");
        std::vector<Coordinate3d> grips = GetWorldCoordinateSystems();
        // Leaves the grips of the first curve, 2 for a line and 3 for an arc. Without the minimum,
        // resize would fill an empty list with made-up default frames.
        grips.resize(std::min(grips.size(), static_cast<size_t>(GetGripCount(*m_CurvesList.front()))));
        return Utils::GetMatrixAlongCurve(grips, L"assistantArc为空");
    }

    Vector3d MepPositionPolyCurve3d::GetPointByIndex(int index) const
    {
        return Utils::GetOrigin(GetWorldCoordinateSystems(), index);
    }

    const IGeometry* MepPositionPolyCurve3d::GetGeometry() const
    {
        return Warn(L"不支持GetGeometry");
    }

    bool MepPositionPolyCurve3d::IsSupportedAssociatedPlane(const IPositionAssociatedPlane* plane) const
    {
        // The plane with two offsets reads its start height from the lowest grip of this chain and
        // its end height from the highest.
        return ObjectCast<IMepPositionSingleAssociatedPlaneWithTwoOffsets>(plane) != nullptr;
    }

    CurveList MepPositionPolyCurve3d::GetCurvesList() const
    {
        return Copy(m_CurvesList);
    }

    CurveList MepPositionPolyCurve3d::GetWorldCoordinateCurvesList() const
    {
        const IElementPosition* const pPosition = Utils::GetElementPosition(m_pOwnerElement);
        if (!pPosition)
            return Warn(L"获取pPosition失败");
        // These are copies, so the transform below leaves the stored local curves alone.
        CurveList curves = GetCurvesList();
        const Matrix4d matrix = pPosition->GetBaseCoordinate3d().GetWorldMatrix();
        for (const auto& curve : curves)
            curve->Transform(matrix);
        return curves;
    }

    std::vector<int32_t> MepPositionPolyCurve3d::GetLineCurveIndex() const
    {
        std::vector<int32_t> indices;
        for (size_t i = 0; i < m_CurvesList.size(); ++i)
            if (m_CurvesList[i]->GetCurveType() == ICurve3d::LineType)
                indices.push_back(static_cast<int32_t>(i));
        return indices;
    }

    std::vector<int32_t> MepPositionPolyCurve3d::GetPointIndexByCurveIndex(int32_t curveIndex) const
    {
        if (curveIndex < 0 || curveIndex >= static_cast<int32_t>(m_CurvesList.size()))
            return {};
        // Counts the grips of the curves before this one. In a chain of line, arc, line, curve 2
        // starts after 2 + 3 grips and has the point indices 5 and 6.
        int first = 0;
        for (int32_t i = 0; i < curveIndex; ++i)
            first += GetGripCount(*m_CurvesList[static_cast<size_t>(i)]);
        std::vector<int32_t> indices;
        for (int grip = 0; grip < GetGripCount(*m_CurvesList[static_cast<size_t>(curveIndex)]); ++grip)
            indices.push_back(first + grip);
        return indices;
    }

    // Walks away from the curve, backward with step -1 and forward with step 1. In line, arc,
    // line, arc, line, curve 2 gives 1, 0 backward and 3, 4 forward. The curve itself isn't in the
    // result.
    std::vector<int32_t> MepPositionPolyCurve3d::GetAffectedIndices(int32_t curveIndex, int32_t step) const
    {
        const auto count = static_cast<int32_t>(m_CurvesList.size());
        if (curveIndex < 0 || curveIndex >= count)
            return Warn(L"opCurve为空");
        std::vector<int32_t> indices;
        for (int32_t i = curveIndex + step; i >= 0 && i < count; i += step)
        {
            const int32_t type = m_CurvesList[static_cast<size_t>(i)]->GetCurveType();
            if (type == ICurve3d::LineType || type == ICurve3d::ArcType)
                indices.push_back(i);
            // A line can take up the move by changing its length and direction, so the curves
            // beyond it needn't follow. An arc can't, and the walk goes on.
            if (type == ICurve3d::LineType)
                break;
        }
        return indices;
    }

    // --- changes: each is built first, and refused as a whole when one of its curves can't be ---

    bool MepPositionPolyCurve3d::SetPointByIndex(int index, const Vector3d& worldPoint)
    {
        // The count comes from the frames, so an index from 0 up that passes also proves that the
        // chain isn't empty. The walk below relies on this to end at a curve inside the list.
        if (index >= GetControlPointCount())
            return Warn(L"无效的输入index");
        const IElementPosition* const pPosition = Utils::GetElementPosition(m_pOwnerElement);
        if (!pPosition)
            return Warn(L"获取pPosition失败");
        if (index < 0)
            return false;
        size_t owner = 0;
        int grip = index;
        // Takes off the grips of whole curves until the rest falls within one. Index 4 in line,
        // arc, line becomes 4 - 2 = 2, which is below 3, so it is the middle of the arc.
        while (grip >= GetGripCount(*m_CurvesList[owner]))
            grip -= GetGripCount(*m_CurvesList[owner++]);
        OwnerPtr<ICurve3d> dragged = DragGrip(*m_CurvesList[owner], grip, pPosition->GetBaseCoordinate3d().GetLocalPoint(worldPoint));
        if (!dragged)
            return false;
        // Write access is asked for once the new curve exists, so a refused drag leaves the field
        // untouched. A neighbour's grip at the same place doesn't come along; TranslateSingleCurve
        // is the call that keeps joints closed.
        FieldForWrite(this, m_CurvesList)[owner] = std::move(dragged);
        return true;
    }

    bool MepPositionPolyCurve3d::Translate(const Vector3d& move)
    {
        if (!move.IsValid())
            return false;
        if (!m_pOwnerElement)
            return Warn(L"pInstance为空");
        const IElementPosition* const pPosition = m_pOwnerElement->GetElementPosition();
        if (!pPosition)
            return Warn(L"pPosition指针为空");
        // A move is a direction with a length, so it is turned into the base frame without the
        // base origin, unlike the point in SetPointByIndex. With a base turned 90 degrees about Z,
        // a world move of (1, 0, 0) becomes (0, -1, 0).
        return TransformCurves(Matrix4d::MakeTranslate(pPosition->GetBaseCoordinate3d().GetLocalVector(move)));
    }

    bool MepPositionPolyCurve3d::TranslateSingleCurve(int32_t curveIndex, const Vector3d& move)
    {
        if (curveIndex < 0 || curveIndex >= static_cast<int32_t>(m_CurvesList.size()))
            return Warn(L"curveIndex无效");
        if (!move.IsValid())
            return false;
        if (!m_pOwnerElement)
            return Warn(L"pInstance为空");
        const IElementPosition* const pElementPosition = m_pOwnerElement->GetElementPosition();
        if (!pElementPosition)
            return Warn(L"pElementPosition指针为空");

        const Vector3d localMove = pElementPosition->GetBaseCoordinate3d().GetLocalVector(move);
        // The replacements wait here with their places, because the stored curves are still being
        // read while the neighbours are worked out.
        std::vector<std::pair<size_t, OwnerPtr<ICurve3d>>> changed;
        const auto add = [&](int32_t index, int lineEnd) {
            const auto place = static_cast<size_t>(index);
            const ICurve3d& curve = *m_CurvesList[place];
            // The dragged curve and the arcs beside it keep their shape. A neighbouring line keeps
            // its far end and moves just the end that faces the dragged curve: a line from (0, 0)
            // to (4, 0) before it, with a move of (0, 1), then runs from (0, 0) to (4, 1).
            const bool isStretched = index != curveIndex && curve.GetCurveType() == ICurve3d::LineType;
            const Vector3d end = lineEnd == 0 ? curve.GetStartPoint() : curve.GetEndPoint();
            changed.emplace_back(place, isStretched ? DragGrip(curve, lineEnd, end + localMove) : MoveRigidly(curve, localMove));
        };
        // The end given here has no effect, since the dragged curve is moved rigidly even when it
        // is a line.
        add(curveIndex, 0);
        // Curves before the dragged one meet it with their end, and those after it with their
        // start. This relies on the curves running the same way along the chain.
        for (const int32_t index : GetPreIndexAffectedByCurveIndex(curveIndex))
            add(index, 1);
        for (const int32_t index : GetPostIndexAffectedByCurveIndex(curveIndex))
            add(index, 0);
        // A stretched line can fail when no line runs through its two points, and then the
        // neighbours must not move either.
        if (std::ranges::any_of(changed, [](const auto& entry) { return !entry.second; }))
            return false;
        auto& curves = FieldForWrite(this, m_CurvesList);
        for (auto& [place, curve] : changed)
            curves[place] = std::move(curve);
        return true;
    }

    bool MepPositionPolyCurve3d::Transform(const Matrix4d& matrix)
    {
        if (matrix.IsIdentity())
            return false;
        const std::optional<Matrix4d> localMatrix = Utils::AnnounceTransform(m_pOwnerElement, matrix);
        return localMatrix && TransformCurves(*localMatrix);
    }

    bool MepPositionPolyCurve3d::SetGeometry(const IGeometry*)
    {
        return Warn(L"不支持SetGeometry");
    }

    bool MepPositionPolyCurve3d::SetOffset(double height)
    {
        if (!m_pOwnerElement)
            return Warn(L"无效pElement指针");
        if (!m_pOwnerElement->GetElementPosition())
            return Warn(L"获取pPosition失败");
        const std::vector<Coordinate3d> lowest = GetLowestLocalCoordinateSystems();
        if (lowest.empty())
            return Warn(L"localCSS数量不对");
        // The chain is shifted by the difference and keeps its shape. With the lowest grip at 2.5
        // and a height of 3.0, each curve rises by 0.5.
        return TransformCurves(Matrix4d::MakeTranslate(Vector3d(0, 0, height - lowest.front().GetOrigin().GetZ())));
    }

    bool MepPositionPolyCurve3d::TransformCurves(const Matrix4d& localMatrix)
    {
        // Transforms copies, so a failure halfway through leaves the stored chain unmixed.
        CurveList curves = GetCurvesList();
        for (const auto& curve : curves)
            if (!curve->Transform(localMatrix))
                return false;
        return AssignField(this, m_CurvesList, std::move(curves));
    }
} // namespace tavo
