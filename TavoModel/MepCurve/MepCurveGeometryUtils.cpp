/*
 * Finds the point about which a curve turns while one of its grips is dragged, and turns the curve
 * about such a point. The pivot is the corner with the curve behind a joined fitting where there
 * is one, otherwise the curve's other end. The turn itself is measured in the work plane of the
 * view that shows the grip. Both ends are then carried from an old frame at the pivot into a
 * rotated one, and each end that moved is marked. The pivot comes in as a parameter, so the two
 * steps share no state.
 */
#include "TavoModel/MepCurve/MepCurveGeometryUtils.h"

#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "TavoModelInterface/TavoMathUtils.h"
#include "ZundGeometry/Body.h"
#include "ZundGeometry/Curves.h"
#include "ZundModel/IElementShapeHandle.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        constexpr double Eps = Constants::DOUBLE_EPS;

        // The curve that goes on behind the fitting at a connector: round an elbow, or from the main run of a tee or tap to its branch and back.
        const IMepCurve* GetCurveBehindFitting(const IConnector& connector)
        {
            // The connector's partner belongs to the fitting, and its id tells through which
            // opening the curve enters.
            const IConnector* const ofFitting = ConnectorUtils::GetPartner(&connector, Joined::InDocument);
            const IMepFitting* const fitting = ofFitting ? TavoAndZundElementConverter::ToMepFitting(ofFitting->GetOwnerElement()) : nullptr;
            if (!fitting)
                return nullptr;
            const FittingPartType partType = fitting->GetFittingPartType();
            const bool isElbow = FittingPartTypeUtils::IsElbowFitting(partType);
            if (!isElbow && !FittingPartTypeUtils::IsTeeFitting(partType) && !FittingPartTypeUtils::IsTapFitting(partType))
                return nullptr;
            const int32_t id = ofFitting->GetConnectorId();
            // An elbow has connectors 0 and 1, so 1 - id is the opposite one. On a tee or tap, 2
            // is the branch: entering by 0 or 1 leads to 2, entering by 2 leads to 0.
            const IConnector* const far = ConnectorUtils::GetConnector(*fitting, isElbow ? 1 - id : id == 2 ? 0 : 2);
            const IConnector* const next = far ? far->GetConnectedConnector() : nullptr;
            return next ? TavoAndZundElementConverter::ToMepCurve(next->GetOwnerElement()) : nullptr;
        }

        // The normal of the work plane in which the grip is dragged: that of the last view that shows it.
        bool FindDragNormal(const IDocument& document, const ElementId& curveId, int index, Vector3d& normal)
        {
            for (const IElement* const auxiliary : document.GetAuxiliaryElements())
            {
                if (!auxiliary)
                    return Warn(L"pAuxiliaryElement为空");
                const IElementShapeHandle* const handle = ObjectCast<IElementShapeHandle>(auxiliary);
                // Grips of other curves, and this curve's other grip, are passed over. There is no
                // break after a match, so a later one overwrites the normal.
                if (!handle || handle->GetMasterElementId() != curveId || handle->GetIndexInMasterElement() != index)
                    continue;
                const IElementShapeHandleBehavior* const behavior = handle->GetElementShapeHandleBehavior();
                if (!behavior)
                    return Warn(L"pElementShapeHandleBehavior为空");
                const IModelView* const view = ObjectCast<IModelView>(document.GetElement(behavior->GetModelViewId()));
                if (!view)
                    return Warn(L"pModelView为空");
                const OwnerPtr<IPlane> plane = view->GetWorkPlane();
                if (!plane)
                    return Warn(L"opPlane为空");
                normal = plane->GetNormal();
            }
            if (normal.IsZero(Eps))
                return Warn(L"normalVector为零");
            normal.Normalize();
            return true;
        }
    } // namespace

    Vector3d MepCurveGeometryUtils::GetRotatePointOnDraggingGripPoint(const IMepCurve* curve, int32_t gripIndex)
    {
        if (!curve)
            return Warn(L"pMepCurve为空");
        const IElement* const owner = curve->GetOwnerElement();
        if (!owner)
            return Warn(L"pOwnerElement为空");
        const IElementPositionPoints* const points = owner->GetElementPositionPoints();
        if (!points)
            return Warn(L"pElementPositionPoints为空");
        // Control points and connectors number the ends alike, so one index serves both. gripIndex
        // must be 0 or 1.
        const int32_t otherIndex = 1 - gripIndex;
        const Vector3d otherEnd = points->GetControlPoint(otherIndex);
        const IConnector* const connector = ConnectorUtils::GetConnector(*curve, otherIndex);
        if (!connector)
            return Warn(L"pConnector为空"), otherEnd;
        const IMepCurve* const next = GetCurveBehindFitting(*connector);
        if (!next)
            return otherEnd;
        const OwnerPtr<ICurve3d> ownLine = TavoElementUtils::GetPositionPointsCurve(curve);
        const OwnerPtr<ICurve3d> nextLine = TavoElementUtils::GetPositionPointsCurve(next);
        // Only two straight lines give a corner here; with any other shape the curve turns about
        // its own end.
        const ILine3d* const first = ObjectCast<ILine3d>(ownLine.get());
        const ILine3d* const second = ObjectCast<ILine3d>(nextLine.get());
        if (!first || !second)
            return otherEnd;
        // A fitting takes up room, so the end stops short of the corner. If the curve runs along y
        // = 0 up to x = 900 and the next one along x = 1000, the pivot is (1000, 0), not (900, 0).
        Vector3d corner;
        if (!TavoMathUtils::GetCommonPerpendicularSegmentPoint(first, second, corner))
            return Warn(L"GetCommonPerpendicularSegmentPoint失败"), otherEnd;
        return corner;
    }

    void SetMepCurveGripPointsPositionAroundOnePoint(IMepCurve* curve, int index, const Vector3d& newPoint, const Vector3d& pivot)
    {
        if (!curve)
            return void(Warn(L"pMepCurve为空"));
        if (index != 0 && index != 1)
            return void(Warn(L"索引越界"));
        IElement* const owner = curve->GetOwnerElement();
        if (!owner)
            return void(Warn(L"pOwnerElement为空"));
        const IDocument* const document = owner->GetDocument();
        if (!document)
            return void(Warn(L"pDoc为空"));
        IElementPosition* const position = owner->GetElementPosition();
        if (!position)
            return void(Warn(L"pElementPosition为空"));
        IElementPositionPoints* const points = owner->GetElementPositionPoints();
        if (!points)
            return void(Warn(L"pElementPositionPoints为空"));
        const Vector3d oldPoint = points->GetControlPoint(index);
        Vector3d from = oldPoint - pivot;
        Vector3d to = newPoint - pivot;
        // An end lying on the pivot has no direction from it, so no angle could be measured.
        if (Vector3dUtils::IsEqual(oldPoint, newPoint, Eps) || from.IsZero(Eps) || to.IsZero(Eps))
            return;
        Vector3d normal;
        if (!FindDragNormal(*document, owner->GetElementId(), index, normal))
            return;

        // Normalize changes both vectors in place; from here on they hold directions, no longer
        // distances.
        const double angle = Vector3dUtils::GetAngle(from.Normalize(), to.Normalize(), normal);
        const Coordinate3d oldFrame(pivot, normal);
        Coordinate3d newFrame = oldFrame;
        newFrame.Transform(Matrix4d::MakeRotate(pivot, normal, angle));
        // What the rotation alone leaves over, such as a changed distance from the pivot. With the
        // pivot at the origin and a drag from (1000, 0, 0) to (0, 1200, 0), the angle is 90
        // degrees and the rest is 200 outward.
        const Vector3d drag = newFrame.GetLocalPoint(newPoint) - oldFrame.GetLocalPoint(oldPoint);
        // Reads an end's place in the old frame and puts it at the same place, plus extra, in the
        // new one. An end that stays where it was is neither written nor marked.
        const auto turn = [&](int end, const Vector3d& extra) {
            const Vector3d point = position->GetPointByIndex(end);
            const Vector3d turned = newFrame.GetWorldPoint(oldFrame.GetLocalPoint(point) + extra);
            if (Vector3dUtils::IsEqual(point, turned, Eps))
                return;
            position->SetPointByIndex(end, turned);
            points->MarkControlPointRdId(end);
        };
        turn(index, drag);
        // The other end gets the rotation without the shift: in the example above, (100, 0, 0)
        // goes to (0, 100, 0). If it is the pivot itself, it stays.
        turn(1 - index, Vector3d());
    }
} // namespace tavo
