/*
 * Places an element by a path drawn in the plan of its level and an offset that lifts this plan
 * above the level. PlanPathGeometry holds the path in the level's two-dimensional coordinates,
 * RaisedPlane holds the level's id and the offset, and the two reach each other through the
 * position of their owner element. World frames come from local ones by way of the position's base
 * frame. A transform is split between both: the path takes the part in the plan, the plane the
 * part along the level's Z axis.
 */
#include "ZundModel/PlanPathPosition.h"

#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/IDocument.h"

ZUND_REGISTER_CLASS(zund::PlanPathGeometry)
ZUND_REGISTER_CLASS(zund::RaisedPlane)

namespace zund
{
    namespace
    {
        IElementPosition* GetPosition(const IElement* owner)
        {
            return owner ? owner->GetElementPosition() : nullptr;
        }

        OwnerPtr<IPolyCurve> Copy(const IGeometry* path)
        {
            return path ? OwnerCast<IPolyCurve>(path->Clone()) : nullptr;
        }

        // Compares the level's Z axis before and after the matrix. A shift or a turn about Z gives
        // an angle of 0 and passes, while a quarter turn about X gives 90 degrees and fails,
        // because a path stored in two dimensions could not hold the result.
        bool IsLevelKept(const Coordinate3d& frame, const Matrix4d& matrix)
        {
            return Vector3dUtils::GetAngle(frame.GetZ(), Vector3dUtils::TransformVector(frame.GetZ(), matrix)) <= Constants::ANGLE_EPS;
        }

        // Null when one of the curves would be none.
        OwnerPtr<IPolyCurve> TransformPath(const IPolyCurve& path, const Coordinate3d& frame, const Matrix4d& matrix)
        {
            // Each curve is lifted into space, transformed there and laid back into the same
            // frame. A two-dimensional curve cannot carry height, so a shift along Z has to be
            // handled by the caller. The results gather in a new list, so a failure halfway leaves
            // the given path as it was.
            std::vector<OwnerPtr<ICurve2d>> curves;
            for (int32_t i = 0; i < path.GetCurveCount(); ++i)
            {
                const OwnerPtr<ICurve3d> curve = path.GetCurve(i)->ToCurve3d(frame);
                if (!curve || !curve->Transform(matrix))
                    return nullptr;
                curves.push_back(curve->ToCurve2d(frame));
                if (!curves.back())
                    return nullptr;
            }
            return IPolyCurve::Create(std::move(curves));
        }

        int GetId(const IParameterDefinition* definition)
        {
            return IParameterDefinitionLibrary::GetIdOfUid(definition->GetUid());
        }
        int GetLevelId()
        {
            return GetId(GetParamDef_ElementAssociatedLevelBuiltInParameter());
        }
        int GetOffsetId()
        {
            return GetId(GetParamDef_BottomOffsetBuiltInParameter());
        }
    } // namespace

    OwnerPtr<IPositionGeometry> PlanPathGeometry::Clone() const
    {
        return std::make_unique<PlanPathGeometry>(m_pOwnerElement, Copy(m_Path.get()));
    }

    std::vector<Coordinate3d> PlanPathGeometry::GetLocalCoordinateSystems() const
    {
        const IElementPosition* const position = GetPosition(m_pOwnerElement);
        // At least one curve is needed for front and back below. A path from (0, 0) to (4000, 0)
        // at an offset of 500 gives frames at (0, 0, 500) and (4000, 0, 500), with axes along the
        // level's X and Y whatever the direction of the path.
        if (!position || !m_Path || m_Path->GetCurveCount() == 0)
            return {};
        const PlanLoop curves = m_Path->GetPlanCurves();
        const auto makeFrame = [&](const Vector2d& point) {
            return Coordinate3d(Vector3d(point, position->GetBasePlaneOffset()), Vector3d::UnitX, Vector3d::UnitY);
        };
        return {makeFrame(curves.front().Start), makeFrame(curves.back().End)};
    }

    std::vector<Coordinate3d> PlanPathGeometry::GetWorldCoordinateSystems() const
    {
        std::vector<Coordinate3d> frames = GetLocalCoordinateSystems();
        // The position is not null here: without one GetLocalCoordinateSystems returns no frames
        // and the loop body does not run.
        for (Coordinate3d& frame : frames)
            frame.Transform(GetPosition(m_pOwnerElement)->GetBaseCoordinate3d().GetWorldMatrix());
        return frames;
    }

    Matrix4d PlanPathGeometry::ComputeLocalToWorldCoordinateSystemTransformMatrix() const
    {
        const std::vector<Coordinate3d> frames = GetWorldCoordinateSystems();
        return frames.empty() ? Matrix4d() : frames.front().GetWorldMatrix();
    }

    Vector3d PlanPathGeometry::GetPointByIndex(int index) const
    {
        const std::vector<Coordinate3d> frames = GetWorldCoordinateSystems();
        return index >= 0 && index < static_cast<int>(frames.size()) ? frames[static_cast<size_t>(index)].GetOrigin() : Vector3d();
    }

    bool PlanPathGeometry::Transform(const Matrix4d& matrix)
    {
        IElementPosition* const position = GetPosition(m_pOwnerElement);
        IPositionAssociatedPlane* const plane = position ? position->GetPositionAssociatedPlane() : nullptr;
        if (!plane || !m_Path)
            return false;
        const Coordinate3d frame = position->GetBaseCoordinate3d();
        // A tilting matrix and a curve that fails to transform both end as a null path, so the
        // refusal below comes before path or offset has changed.
        OwnerPtr<IPolyCurve> path = IsLevelKept(frame, matrix) ? TransformPath(*m_Path, frame, matrix) : nullptr;
        if (!path)
            return false;
        AssignField(this, m_Path, std::move(path));
        // Follows the point above the level's origin at the plan's height and reads its new height
        // in the level's frame. With the level at 3000 and an offset of 300, a move up by 200
        // takes the point from 3300 to 3500, which is an offset of 500.
        const double height = frame.GetLocalPoint(Vector3dUtils::TransformPoint(frame.GetWorldPoint({0, 0, plane->GetBasePlaneOffset()}), matrix)).GetZ();
        // A move within the plan leaves the height equal, and then the offset is neither set nor
        // marked as changed.
        return height == plane->GetBasePlaneOffset() || plane->SetBasePlaneOffset(height);
    }

    bool PlanPathGeometry::SetGeometry(const IGeometry* geometry)
    {
        OwnerPtr<IPolyCurve> path = Copy(geometry);
        return path && AssignField(this, m_Path, std::move(path));
    }

    Coordinate3d RaisedPlane::GetBasePlaneCoordinate3d() const
    {
        const IDocument* const document = m_pOwnerElement ? m_pOwnerElement->GetDocument() : nullptr;
        const IElement* const plane = document ? document->GetElement(m_PlaneId) : nullptr;
        // This default frame is the answer when there is no owner, document, level element or
        // report component.
        Coordinate3d frame;
        if (plane && plane->GetPositionReportComponent())
            plane->GetPositionReportComponent()->GetCoordinate3d(frame);
        return frame;
    }

    double RaisedPlane::GetBasePlaneHeight() const
    {
        const IElementPosition* const position = GetPosition(m_pOwnerElement);
        const Coordinate3d frame = position ? position->GetBaseCoordinate3d() : GetBasePlaneCoordinate3d();
        return frame.GetWorldPoint({0, 0, m_Offset}).GetZ();
    }

    bool RaisedPlane::SetBasePlaneOffset(double offset)
    {
        AssignField(this, m_Offset, offset);
        // Marked after the new value is stored. A plane whose owner has no position yet keeps the
        // value and marks nothing.
        if (IElementPosition* const position = GetPosition(m_pOwnerElement))
            position->MarkAssociatedPlaneOffsetRdId();
        return true;
    }

    bool RaisedPlane::SetAssociatedPlaneId(const ElementId& id)
    {
        AssignField(this, m_PlaneId, id);
        if (IElementPosition* const position = GetPosition(m_pOwnerElement))
            position->MarkAssociatedPlaneRdId();
        return true;
    }

    void RaisedPlane::ReportParameterDefinitions(std::vector<int>* ids) const
    {
        if (ids)
            ids->insert(ids->end(), {GetLevelId(), GetOffsetId()});
    }

    OwnerPtr<IParameter> RaisedPlane::GetNativeParameter(int definitionId) const
    {
        if (!HasNativeParameter(definitionId))
            return nullptr;
        const bool isLevel = definitionId == GetLevelId();
        OwnerPtr<IParameter> parameter = IParameter::CreateParameter(m_pOwnerElement ? m_pOwnerElement->GetDocument() : nullptr,
                                                                     isLevel ? ParameterStorageType::ElementId : ParameterStorageType::Double, {},
                                                                     IParameterDefinitionLibrary::GetUidOfId(definitionId), ParameterProcessType::Type3);
        // The setter has to match the storage type chosen above: an element id for the level, a
        // double for the offset.
        isLevel ? parameter->SetValueAsElementId(m_PlaneId) : parameter->SetValueAsDouble(m_Offset);
        return parameter;
    }

    bool RaisedPlane::SetNativeParameter(const IParameter* parameter, std::wstring*)
    {
        if (!parameter || !HasNativeParameter(parameter->GetParameterDefinitionId()))
            return false;
        return parameter->GetParameterDefinitionId() == GetLevelId() ? SetAssociatedPlaneId(parameter->GetValueAsElementId())
                                                                     : SetBasePlaneOffset(parameter->GetValueAsDouble());
    }

    bool RaisedPlane::HasNativeParameter(int definitionId) const
    {
        return definitionId == GetLevelId() || definitionId == GetOffsetId();
    }

    bool RaisedPlane::GetRegenDataId(int definitionId, RegenDataId& id) const
    {
        const IElementPosition* const position = GetPosition(m_pOwnerElement);
        if (!position || !HasNativeParameter(definitionId))
            return false;
        // These are the same ids that SetAssociatedPlaneId and SetBasePlaneOffset mark, so a
        // change of either parameter shows under the id given out here.
        id = definitionId == GetLevelId() ? position->GetAssociatedPlaneRdId() : position->GetAssociatedPlaneOffsetRdId();
        return true;
    }
} // namespace zund
