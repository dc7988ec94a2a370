/*
 * Builds the grip frames of curves, takes them from the plane's coordinates to the world, and
 * turns world transforms into those of the plane. Frames from GetGripFrames go through ToWorld
 * before GetMatrixAlongCurve reads them as world frames. For a change, AnnounceTransform sends out
 * the move first and then answers the local matrix; it has to run while the element is still in
 * its old place, because the joints are measured there. Nothing is kept between calls.
 */
#include "TavoModel/ElementPosition/PositionGeometryUtils.h"

#include "TavoModel/ElementPosition/ElementTranslateEvent.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundMath/MathUtils.h"

using namespace zund;

namespace tavo::PositionGeometryUtils
{
    IElementPosition* GetElementPosition(const IElement* owner)
    {
        if (!owner)
            return Warn(L"获取Element失败");
        return owner->GetElementPosition();
    }

    std::vector<Coordinate3d> GetGripFrames(const ICurve3d& curve)
    {
        const bool isArc = curve.GetCurveType() == ICurve3d::ArcType;
        if (!isArc && curve.GetCurveType() != ICurve3d::LineType)
            return {};
        const Vector3d start = curve.GetStartPoint(), end = curve.GetEndPoint();
        const Vector3d direction = (end - start).Normalize();
        const bool isVertical = Vector3dUtils::IsParallel(direction, Vector3d::UnitZ, Constants::DOUBLE_EPS);
        // A vertical line has no horizontal part, and X would be zero, so the X axis of the
        // coordinates stands in. A line from (0,0,0) to (3,0,4) has the direction (0.6,0,0.8), and
        // its X runs along (0.6,0,0).
        const Vector3d x = isVertical ? Vector3d::UnitX : Vector3d(direction.Vec2d(), 0);
        const Vector3d y = Vector3d::UnitZ.Cross(x);
        std::vector<Coordinate3d> frames{Coordinate3d(start, x, y), Coordinate3d(end, x, y)};
        // The middle comes last, so that 0 and 1 are the ends of lines and arcs alike.
        // GetMatrixAlongCurve relies on this order and knows an arc by its third frame.
        if (isArc)
            frames.emplace_back(curve.GetMiddlePoint(), x, y);
        return frames;
    }

    std::vector<Coordinate3d> ToWorld(std::vector<Coordinate3d> frames, const IElement* owner)
    {
        const IElementPosition* const position = GetElementPosition(owner);
        if (!position)
            return Warn(L"获取pElementPosition失败");
        const Matrix4d matrix = position->GetBaseCoordinate3d().GetWorldMatrix();
        for (Coordinate3d& frame : frames)
            frame.Transform(matrix);
        return frames;
    }

    Vector3d GetOrigin(const std::vector<Coordinate3d>& frames, int index)
    {
        if (index < 0 || index >= static_cast<int>(frames.size()))
            return Warn(L"无效的输入index");
        return frames[static_cast<size_t>(index)].GetOrigin();
    }

    Matrix4d GetMatrixAlongCurve(const std::vector<Coordinate3d>& grips, const wchar_t* arcRefusal)
    {
        if (grips.size() != 2 && grips.size() != 3)
            return Warn(L"未支持类型");
        const Vector3d start = grips[0].GetOrigin();
        const Vector3d x = (grips[1].GetOrigin() - start).Normalize();
        if (grips.size() == 2)
        {
            const Vector3d up = grips[0].GetZ();
            // On a vertical line the cross product of up and X would be zero, so the grip's own Y
            // is taken. On a sloping one Y stays horizontal and Z leans with the line.
            const bool isVertical = Vector3dUtils::IsParallel(up, x, Constants::DOUBLE_EPS);
            return Coordinate3d(start, x, isVertical ? grips[0].GetY() : up.Cross(x)).GetWorldMatrix();
        }
        const OwnerPtr<IArc3d> arc = IArc3d::Create(start, grips[1].GetOrigin(), grips[2].GetOrigin());
        if (!arc)
            return Warn(arcRefusal);
        Vector3d normal = arc->GetCoordinate3d().GetZ();
        // The arc's own Z may point down, as with (0,0,-1) for a flat arc; it is then reversed to
        // (0,0,1). The test is a strict one, so the normal of an upright arc, at 90 degrees to the
        // vertical, is reversed too.
        if (!MathUtils::IsLessThan(Vector3dUtils::GetAngle(normal, Vector3d::UnitZ), Constants::MATH_PI_2, Constants::ANGLE_EPS))
            normal = -normal;
        return Coordinate3d(start, x, normal.Cross(x)).GetWorldMatrix();
    }

    namespace
    {
        // A curve that is mirrored or turned is moved, too, for what it is joined to, if its ends there go on looking the same way. Zero if not.
        Vector3d GetMoveOfJoints(const IElement& owner, const Matrix4d& matrix)
        {
            Vector3d move;
            // Other elements than curves get an empty list, so their move stays zero and
            // AnnounceIfMove sends out nothing for them.
            for (const IConnector* const connector : TavoAndZundElementConverter::ToMepCurve(&owner) ? ConnectorUtils::GetAllConnectors(&owner)
                                                                                                     : std::vector<const IConnector*>())
            {
                if (!connector || !connector->IsConnected())
                    continue;
                const Coordinate3d frame = connector->GetCoordinate();
                // A single joined end that looks another way is enough to give up the whole move.
                // A pipe mirrored in a plane parallel to it and 500 away keeps the direction of
                // both ends, and each moves by 1000.
                if (!Vector3dUtils::IsEqual(Vector3dUtils::TransformVector(frame.GetZ(), matrix), frame.GetZ(), Constants::ANGLE_EPS))
                    return {};
                const Vector3d way = Vector3dUtils::TransformPoint(frame.GetOrigin(), matrix) - frame.GetOrigin();
                // Ends may move by different lengths; the longest move stands for the curve.
                move = way.GetLength() > move.GetLength() ? way : move;
            }
            return move;
        }
    } // namespace

    bool AnnounceIfMove(IElement& owner, const Matrix4d& matrix)
    {
        if (!matrix.GetTranslation().IsValid())
            return false;
        const bool isTranslation = matrix.GetRotation().IsIdentity();
        const Vector3d move = isTranslation ? matrix.GetTranslation() : GetMoveOfJoints(owner, matrix);
        // A turn or mirroring that moves no joint succeeds without an announcement, and even
        // without a document. A pure translation goes on from here even when its length is zero.
        if (!isTranslation && move.IsZero(Constants::DOUBLE_EPS))
            return true;
        if (!owner.GetDocument())
            return Warn(L"pDoc为空");
        ElementTranslateEventManager::Announce(&owner, move);
        return true;
    }

    std::optional<Matrix4d> AnnounceTransform(IElement* owner, const Matrix4d& matrix)
    {
        const IElementPosition* const position = GetElementPosition(owner);
        // The position is checked first, so nothing is announced for an element that can't be
        // transformed. It also proves that the owner isn't null before it is dereferenced.
        if (position && AnnounceIfMove(*owner, matrix))
            return ToLocal(matrix, position->GetBaseCoordinate3d());
        return std::nullopt;
    }

    Matrix4d ToLocal(const Matrix4d& matrix, const Coordinate3d& frame)
    {
        // The factors apply from left to right: out of the frame into the world, the transform
        // there, and back. In a frame turned by 90 degrees about Z, a world move of (100,0,0)
        // becomes (0,-100,0).
        return frame.GetWorldMatrix() * matrix * frame.GetLocalMatrix();
    }

    Coordinate3d TransformFrame(const Coordinate3d& frame, const Matrix4d& matrix)
    {
        const Vector3d origin = Vector3dUtils::TransformPoint(frame.GetOrigin(), matrix);
        const Vector3d x = Vector3dUtils::TransformVector(frame.GetX(), matrix);
        // Mirroring X and Y alone would turn Z over, so Z is mirrored and Y derived from it. In a
        // mirroring that reverses X, (1,0,0) becomes (-1,0,0), Z stays (0,0,1), and Y comes out as
        // (0,-1,0).
        if (matrix.IsMirror())
            return Coordinate3d(origin, x, Vector3dUtils::TransformVector(frame.GetZ(), matrix).Cross(x));
        return Coordinate3d(origin, x, Vector3dUtils::TransformVector(frame.GetY(), matrix));
    }
} // namespace tavo::PositionGeometryUtils
