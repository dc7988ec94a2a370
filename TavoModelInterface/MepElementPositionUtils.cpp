#include "TavoModelInterface/MepElementPositionUtils.h"

#include "TavoModelInterface/IMepPositions.h"
#include "ZundModel/PlanPosition.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        bool SetPosition(IElement* element, OwnerPtr<IPositionGeometry> geometry, OwnerPtr<IPositionAssociatedPlane> plane)
        {
            const ElementId planeId = plane ? plane->GetAssociatedPlaneId() : ElementId();
            if (planeId.IsValid() && !IsPlane(element, planeId))
                return Warn(L"The element " + std::to_wstring(planeId.GetValue()) + L" is no plane");
            return geometry && plane && IElementPosition::Create(element, std::move(geometry), std::move(plane));
        }
    } // namespace

    IPositionAssociatedPlane* MepElementPositionUtils::GetAssociatedPlane(IElement* element)
    {
        IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
        return position ? position->GetPositionAssociatedPlane() : nullptr;
    }

    bool MepElementPositionUtils::CreateCurve3dOnMepPositionSingleAssociatedPlaneWithTwoOffsetsPosition(IElement* element, const ElementId& planeId,
                                                                                                        const std::vector<Vector3d>& startAndEnd, bool, double)
    {
        return startAndEnd.size() == 2 &&
               CreateCurve3dOnMepPositionSingleAssociatedPlaneWithTwoOffsetsPosition(element, planeId, ILine3d::Create(startAndEnd[0], startAndEnd[1]));
    }

    bool MepElementPositionUtils::CreateCurve3dOnMepPositionSingleAssociatedPlaneWithTwoOffsetsPosition(IElement* element, const ElementId& planeId,
                                                                                                        OwnerPtr<ICurve3d> curve)
    {
        OwnerPtr<IPositionAssociatedPlane> plane = IMepPositionSingleAssociatedPlaneWithTwoOffsets::Create(element, planeId);
        if (!plane || !curve || !curve->Transform(plane->GetBasePlaneCoordinate3d().GetLocalMatrix()))
            return false;
        return SetPosition(element, IMepPositionCurve3d::Create(element, std::move(curve)), std::move(plane));
    }

    bool MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(IElement* element, const ElementId& planeId, double offset,
                                                                                       const Vector3d& point)
    {
        OwnerPtr<IPositionAssociatedPlane> plane = IMepPositionSingleAssociatedPlane::Create(element, planeId);
        if (!plane)
            return false;
        Vector3d origin = plane->GetBasePlaneCoordinate3d().GetLocalPoint(point);
        if (offset != 0)
            origin.SetZ(offset);
        return SetPosition(element, IMepPositionPoint3d::Create(element, Coordinate3d(origin, Vector3d::UnitX, Vector3d::UnitY)), std::move(plane));
    }

    bool MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(IElement* element, const ElementId& planeId, const Coordinate3d& frame)
    {
        return SetPosition(element, IMepPositionPoint3d::Create(element, frame), IMepPositionSingleAssociatedPlane::Create(element, planeId));
    }

    bool MepElementPositionUtils::CreateCoordinateOnCurve3dOnPositionSingleAssociatedPlanePosition(IElement* element, const ElementId& planeId,
                                                                                                   const Coordinate3d& frame)
    {
        return SetPosition(element, IAirTerminalPositionGeometry::Create(element, frame), IMepPositionSingleAssociatedPlane::Create(element, planeId));
    }

    bool MepElementPositionUtils::CreatePolyCurve2dOnSingleAssociatedPlanePosition(IElement* element, const ElementId& planeId, double offset,
                                                                                   OwnerPtr<IPolyCurve> path)
    {
        return element && path &&
               SetPosition(element, std::make_unique<PlanPathGeometry>(element, std::move(path)), std::make_unique<RaisedPlane>(element, planeId, offset));
    }

    bool MepElementPositionUtils::CreatePolyCurve3dOnSingleAssociatedPlanePosition(IElement* element, const ElementId& planeId, double offset,
                                                                                   std::vector<OwnerPtr<ICurve3d>> curves)
    {
        for (const auto& curve : curves)
            if (curve && !curve->Transform(Matrix4d::MakeTranslate(Vector3d(0, 0, offset))))
                return false;
        return SetPosition(element, IMepPositionPolyCurve3d::Create(element, std::move(curves)),
                           IMepPositionSingleAssociatedPlaneWithTwoOffsets::Create(element, planeId));
    }
} // namespace tavo
