/*
 * Places an element by a drawing in the plan of its level, either a path or a single point, and by
 * a plane that adds the height, on one level or between two. PlanGeometry::Transform divides a
 * transform among them: TransformDrawing takes the part in the plan, TransformHeight the part
 * along the level's Z axis. Drawing and plane meet through the owner element's IElementPosition,
 * which supplies the base frame and the offset. Setters of the planes store a value first and then
 * mark the matching regen data id on that position. The creation functions at the end turn a world
 * point into such a pair.
 */
#include "ZundModel/PlanPosition.h"

#include <cmath>
#include <optional>

#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/IDocument.h"

ZUND_REGISTER_CLASS(zund::PlanPathGeometry)
ZUND_REGISTER_CLASS(zund::PlanPointGeometry)
ZUND_REGISTER_CLASS(zund::RaisedPlane)
ZUND_REGISTER_CLASS(zund::IPositionTwoAssociatedPlanes)

namespace zund
{
    namespace
    {
        IElementPosition* GetPosition(const IElement* owner)
        {
            return owner ? owner->GetElementPosition() : nullptr;
        }

        // Goes from the owner to its document, from there to the element with this id and on to
        // its report component. Null at any step gives null, so callers need a single check.
        const IElementPositionReportComponent* FindPlane(const IElement* owner, const ElementId& id)
        {
            const IDocument* const document = owner ? owner->GetDocument() : nullptr;
            const IElement* const plane = document ? document->GetElement(id) : nullptr;
            return plane ? plane->GetPositionReportComponent() : nullptr;
        }

        // Empty both when the plane is not found and when its report declines to give a height.
        // GetHeight and GetTopPlaneElevation then fall back on the stored height.
        std::optional<double> FindElevation(const IElement* owner, const ElementId& planeId)
        {
            double elevation = 0.0;
            const IElementPositionReportComponent* const plane = FindPlane(owner, planeId);
            return plane && plane->GetHeight(elevation) ? std::optional(elevation) : std::nullopt;
        }

        OwnerPtr<IPolyCurve> Copy(const IGeometry* path)
        {
            return path ? OwnerCast<IPolyCurve>(path->Clone()) : nullptr;
        }

        bool IsLevelKept(const Coordinate3d& frame, const Matrix4d& matrix)
        {
            // Only the direction of Z counts. A turn in the plan keeps it, and so does a mirroring
            // in a vertical plane, while turning the element upside down gives 180 degrees and is
            // refused.
            return Vector3dUtils::GetAngle(frame.GetZ(), Vector3dUtils::TransformVector(frame.GetZ(), matrix)) <= Constants::ANGLE_EPS;
        }

        // Null when one of the curves would be none.
        OwnerPtr<IPolyCurve> TransformPath(const IPolyCurve& path, const Coordinate3d& frame, const Matrix4d& matrix)
        {
            std::vector<OwnerPtr<ICurve2d>> curves;
            for (int32_t i = 0; i < path.GetCurveCount(); ++i)
            {
                const OwnerPtr<ICurve3d> curve = path.GetCurve(i)->ToCurve3d(frame);
                if (!curve || !curve->Transform(matrix))
                    return nullptr;
                // Laying the curve back into the frame it came from drops any change of height,
                // which TransformHeight works out separately.
                curves.push_back(curve->ToCurve2d(frame));
                if (!curves.back())
                    return nullptr;
            }
            return IPolyCurve::Create(std::move(curves));
        }

        // The plan's height above the level goes along with a transform of the element, and the top that stands above another level.
        bool TransformHeight(IPositionAssociatedPlane& plane, const Coordinate3d& frame, const Matrix4d& matrix)
        {
            const double offset = plane.GetBasePlaneOffset();
            const double height = frame.GetLocalPoint(Vector3dUtils::TransformPoint(frame.GetWorldPoint({0, 0, offset}), matrix)).GetZ();
            if (height == offset)
                return true;
            // With a top level the height is computed from both offsets, so both must grow by the
            // same amount. Moved up by 500, a bottom offset of 0 and a top offset of -200 become
            // 500 and 300, and the element stays as tall as before. Without a top level the stored
            // height rides on the bottom and needs no change.
            if (auto* const planes = ObjectCast<IPositionTwoAssociatedPlanes>(&plane); planes && planes->GetTopAssociatedPlaneId().IsValid())
                planes->SetTopOffset(planes->GetTopOffset() + height - offset);
            return plane.SetBasePlaneOffset(height);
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
        int GetTopLevelId()
        {
            return GetId(GetParamDef_TopAssociatedLevelBuiltInParameter());
        }
        int GetTopOffsetId()
        {
            return GetId(GetParamDef_TopOffsetBuiltInParameter());
        }

        template <class Value>
        OwnerPtr<IParameter> MakeParameter(const IElement* owner, int definitionId, const Value& value)
        {
            // The type of the value picks the storage type and the setter together, so the two
            // cannot disagree. Anything that is not an ElementId is stored as a double.
            constexpr bool isId = std::is_same_v<Value, ElementId>;
            OwnerPtr<IParameter> parameter =
                IParameter::CreateParameter(owner ? owner->GetDocument() : nullptr, isId ? ParameterStorageType::ElementId : ParameterStorageType::Double, {},
                                            IParameterDefinitionLibrary::GetUidOfId(definitionId), ParameterProcessType::Type3);
            if constexpr (isId)
                parameter->SetValueAsElementId(value);
            else
                parameter->SetValueAsDouble(value);
            return parameter;
        }

        // Of an element that stands between levels without being one.
        class StandingReport final : public IElementPositionReportComponent
        {
        public:
            explicit StandingReport(const IElement* element) : m_pElement(element) {}
            // Both queries answer false, so IsPlane and FindElevation turn down an element that
            // carries this report when its id is given as a level.
            bool GetCoordinate3d(Coordinate3d&) const override { return false; }
            bool GetHeight(double&) const override { return false; }
            void ReportRegenDataIds(std::vector<RegenDataId>* ids) const override
            {
                // Lists the ids for level, place and offset, which cover what the setters of both
                // plane classes mark.
                if (const IElementPosition* const position = GetPosition(m_pElement); position && ids)
                    ids->insert(ids->end(), {position->GetAssociatedPlaneRdId(), position->GetPositionRdId(), position->GetAssociatedPlaneOffsetRdId()});
            }

        private:
            // Not owned. SetOwnerElement hands the report to the very element it points to.
            const IElement* m_pElement;
        };
    } // namespace

    std::vector<Coordinate3d> PlanGeometry::GetWorldCoordinateSystems() const
    {
        std::vector<Coordinate3d> frames = GetLocalCoordinateSystems();
        // Without a position the frames stay in the level's coordinates, as there is no base frame
        // to carry them into the world.
        if (const IElementPosition* const position = GetPosition(GetOwnerElement()))
            for (Coordinate3d& frame : frames)
                frame.Transform(position->GetBaseCoordinate3d().GetWorldMatrix());
        return frames;
    }

    Matrix4d PlanGeometry::ComputeLocalToWorldCoordinateSystemTransformMatrix() const
    {
        const std::vector<Coordinate3d> frames = GetWorldCoordinateSystems();
        // The first frame stands for the whole element: the start of a path, or the point itself.
        return frames.empty() ? Matrix4d() : frames.front().GetWorldMatrix();
    }

    Vector3d PlanGeometry::GetPointByIndex(int index) const
    {
        const std::vector<Coordinate3d> frames = GetWorldCoordinateSystems();
        return index >= 0 && index < static_cast<int>(frames.size()) ? frames[static_cast<size_t>(index)].GetOrigin() : Vector3d();
    }

    bool PlanGeometry::Transform(const Matrix4d& matrix)
    {
        IElementPosition* const position = GetPosition(GetOwnerElement());
        IPositionAssociatedPlane* const plane = position ? position->GetPositionAssociatedPlane() : nullptr;
        if (!plane)
            return false;
        // Taken once before anything changes, so that drawing and height are worked out against
        // the same frame.
        const Coordinate3d level = position->GetBaseCoordinate3d();
        // The order matters: a tilt is refused before anything is touched, and the height is left
        // alone when the drawing could not be transformed.
        return IsLevelKept(level, matrix) && TransformDrawing(level, matrix) && TransformHeight(*plane, level, matrix);
    }

    OwnerPtr<IPositionGeometry> PlanPathGeometry::Clone() const
    {
        return std::make_unique<PlanPathGeometry>(m_pOwnerElement, Copy(m_Path.get()));
    }

    std::vector<Coordinate3d> PlanPathGeometry::GetLocalCoordinateSystems() const
    {
        const IElementPosition* const position = GetPosition(m_pOwnerElement);
        // An empty path has no first or last curve, so it has no control points either.
        if (!position || !m_Path || m_Path->GetCurveCount() == 0)
            return {};
        const PlanLoop curves = m_Path->GetPlanCurves();
        const auto makeFrame = [&](const Vector2d& point) {
            return Coordinate3d(Vector3d(point, position->GetBasePlaneOffset()), Vector3d::UnitX, Vector3d::UnitY);
        };
        return {makeFrame(curves.front().Start), makeFrame(curves.back().End)};
    }

    bool PlanPathGeometry::TransformDrawing(const Coordinate3d& level, const Matrix4d& matrix)
    {
        // TransformPath builds a new path, and the old one is replaced only once all of its curves
        // have come through.
        OwnerPtr<IPolyCurve> path = m_Path ? TransformPath(*m_Path, level, matrix) : nullptr;
        return path && AssignField(this, m_Path, std::move(path));
    }

    bool PlanPathGeometry::SetPointByIndex(int index, const Vector3d& worldPoint)
    {
        const IElementPosition* const position = GetPosition(m_pOwnerElement);
        if (!position || !m_Path || m_Path->GetCurveCount() == 0 || index < 0 || index > 1 || !worldPoint.IsValid())
            return false;
        // The world point is brought into the level's frame and loses its height there, so
        // dragging an end moves it in the plan and leaves the offset alone.
        const Vector2d point = position->GetBaseCoordinate3d().GetLocalPoint(worldPoint).Vec2d();
        std::vector<OwnerPtr<ICurve2d>> curves;
        for (int32_t i = 0; i < m_Path->GetCurveCount(); ++i)
            curves.push_back(m_Path->GetCurve(i));
        // Index 0 drags the start of the first curve, index 1 the end of the last; in a path of
        // one curve both are the same curve. Its other end stays, so it still meets its neighbour.
        // Dragging the end of a line from (0, 0) to (4000, 0) to (4000, 1000) gives a line from
        // (0, 0) to (4000, 1000).
        OwnerPtr<ICurve2d>& dragged = index == 0 ? curves.front() : curves.back();
        const PlanCurve old = dragged->GetPlanCurve();
        const Vector2d start = index == 0 ? point : old.Start, end = index == 0 ? old.End : point;
        // An arc is rebuilt from its two ends and the point halfway along the old arc, which keeps
        // it bending to the same side when an end moves a little.
        if (old.IsArc())
            dragged = IArc2d::Create(start, end, old.GetPoint(old.GetLength() / 2));
        else
            dragged = ILine2d::Create(start, end);
        // The check has to stand before the move, because dragged refers into the list that is
        // given away.
        return dragged && AssignField(this, m_Path, IPolyCurve::Create(std::move(curves)));
    }

    bool PlanPathGeometry::SetGeometry(const IGeometry* geometry)
    {
        OwnerPtr<IPolyCurve> path = Copy(geometry);
        return path && AssignField(this, m_Path, std::move(path));
    }

    std::vector<Coordinate3d> PlanPointGeometry::GetLocalCoordinateSystems() const
    {
        const IElementPosition* const position = GetPosition(m_pOwnerElement);
        // The stored frame lies at height 0 in the level's plan, and the offset is added only here
        // on reading. A change of offset therefore needs no change of the frame.
        const Vector3d raise(0, 0, position ? position->GetBasePlaneOffset() : 0.0);
        return {Coordinate3d(m_Frame.GetOrigin() + raise, m_Frame.GetX(), m_Frame.GetY())};
    }

    bool PlanPointGeometry::TransformDrawing(const Coordinate3d& level, const Matrix4d& matrix)
    {
        Coordinate3d frame = m_Frame;
        // Read from left to right: out of the level into the world, through the given matrix, and
        // back into the level.
        frame.Transform(level.GetWorldMatrix() * matrix * level.GetLocalMatrix());
        const Vector3d origin = frame.GetOrigin();
        // The new height is dropped to keep the stored origin at 0. TransformHeight puts it into
        // the plane's offset, and keeping it here as well would count it twice.
        return AssignField(this, m_Frame, Coordinate3d({origin.GetX(), origin.GetY(), 0}, frame.GetX(), frame.GetY()));
    }

    Coordinate3d RaisedPlane::GetBasePlaneCoordinate3d() const
    {
        Coordinate3d frame;
        if (const IElementPositionReportComponent* const plane = FindPlane(m_pOwnerElement, m_PlaneId))
            plane->GetCoordinate3d(frame);
        return frame;
    }

    double RaisedPlane::GetBasePlaneHeight() const
    {
        const IElementPosition* const position = GetPosition(m_pOwnerElement);
        // The position's base frame comes first; the plane's own level serves when the owner has
        // no position.
        const Coordinate3d frame = position ? position->GetBaseCoordinate3d() : GetBasePlaneCoordinate3d();
        return frame.GetWorldPoint({0, 0, m_Offset}).GetZ();
    }

    // Infinities fail the test as well, since adding to them changes nothing. A refused offset
    // leaves the stored one in place and marks nothing.
    bool RaisedPlane::SetBasePlaneOffset(double offset)
    {
        if (!(offset + Constants::DOUBLE_EPS > offset)) // no number, or so far off that lengths get lost there
            return false;
        AssignField(this, m_Offset, offset);
        if (IElementPosition* const position = GetPosition(m_pOwnerElement))
            position->MarkAssociatedPlaneOffsetRdId();
        return true;
    }

    // The frame is only a place to write to. What counts is that the element reports one at all,
    // which a StandingReport does not.
    bool IsPlane(const IElement* owner, const ElementId& id)
    {
        const IElementPositionReportComponent* const plane = FindPlane(owner, id);
        Coordinate3d frame;
        return plane && plane->GetCoordinate3d(frame);
    }

    bool RaisedPlane::SetAssociatedPlaneId(const ElementId& id)
    {
        // An invalid id passes and leaves the element without a level, while a valid one has to
        // name an element that reports a frame.
        if (id.IsValid() && !IsPlane(m_pOwnerElement, id))
            return false;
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
        return definitionId == GetLevelId() ? MakeParameter(m_pOwnerElement, definitionId, m_PlaneId) : MakeParameter(m_pOwnerElement, definitionId, m_Offset);
    }

    bool RaisedPlane::SetNativeParameter(const IParameter* parameter, std::wstring* errorText)
    {
        if (!parameter || !HasNativeParameter(parameter->GetParameterDefinitionId()))
            return false;
        const bool isLevel = parameter->GetParameterDefinitionId() == GetLevelId();
        const ElementId id = parameter->GetValueAsElementId();
        // SetAssociatedPlaneId alone would let an invalid id through, so IsPlane is asked first
        // and an edit of the parameter cannot take the level away.
        if (isLevel ? IsPlane(m_pOwnerElement, id) && SetAssociatedPlaneId(id) : SetBasePlaneOffset(parameter->GetValueAsDouble()))
            return true;
        if (errorText)
            *errorText = isLevel ? L"参照标高不正确" : L"高度超出允许范围";
        return false;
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
        id = definitionId == GetLevelId() ? position->GetAssociatedPlaneRdId() : position->GetAssociatedPlaneOffsetRdId();
        return true;
    }

    void IPositionTwoAssociatedPlanes::SetTopAssociatedPlaneId(const ElementId& id)
    {
        // Height and kind are read before the id changes, because both depend on the old top
        // level. An element 2700 tall that loses its top level keeps 2700 as its stored height.
        // The top offset goes back to 0 when a top level is gained or lost, but is kept when one
        // level replaces another.
        const double height = GetHeight();
        const bool isOtherKind = id.IsValid() != m_TopPlaneId.IsValid();
        AssignField(this, m_TopPlaneId, id);
        if (!id.IsValid())
            m_Height = height;
        if (isOtherKind)
            m_TopOffset = 0;
        if (IElementPosition* const position = GetPosition(GetOwnerElement()))
            position->MarkAssociatedPlaneRdId();
    }

    void IPositionTwoAssociatedPlanes::SetTopOffset(double offset)
    {
        AssignField(this, m_TopOffset, offset);
        if (IElementPosition* const position = GetPosition(GetOwnerElement()))
            position->MarkAssociatedPlaneOffsetRdId();
    }

    void IPositionTwoAssociatedPlanes::SetHeight(double height)
    {
        // As long as the top level is found, GetHeight computes its answer and does not look at
        // this value.
        AssignField(this, m_Height, height);
        if (IElementPosition* const position = GetPosition(GetOwnerElement()))
            position->MarkAssociatedPlaneOffsetRdId();
    }

    double IPositionTwoAssociatedPlanes::GetHeight() const
    {
        const std::optional<double> top = FindElevation(GetOwnerElement(), m_TopPlaneId);
        // With the top level at 6000, a top offset of -200, the bottom level at 3000 and an offset
        // of 100, the height is 6000 - 200 - 3000 - 100 = 2700. It follows when either level
        // moves.
        return top ? *top + m_TopOffset - GetBottomPlaneElevation() - GetOffset() : m_Height;
    }

    double IPositionTwoAssociatedPlanes::GetBottomPlaneElevation() const
    {
        const IElementPosition* const position = GetPosition(GetOwnerElement());
        return (position ? position->GetBaseCoordinate3d() : GetBasePlaneCoordinate3d()).GetOrigin().GetZ();
    }

    double IPositionTwoAssociatedPlanes::GetTopPlaneElevation() const
    {
        const std::optional<double> top = FindElevation(GetOwnerElement(), m_TopPlaneId);
        // With a top level this is the elevation of that level itself, without the top offset.
        // Otherwise it is where the element ends: 3000 + 100 + 2700 = 5800 for a bottom level at
        // 3000, an offset of 100 and a stored height of 2700.
        return top ? *top : GetBottomPlaneElevation() + GetOffset() + m_Height;
    }

    bool IPositionTwoAssociatedPlanes::SetOwnerElement(IElement* element)
    {
        // Each new owner gets a report that points to itself. A null owner is passed on to the
        // base class without one.
        if (element)
            element->SetPositionReportComponent(std::make_unique<StandingReport>(element));
        return RaisedPlane::SetOwnerElement(element);
    }

    void IPositionTwoAssociatedPlanes::ReportParameterDefinitions(std::vector<int>* ids) const
    {
        // The base class reports level and offset first, and the two top parameters are appended
        // after them.
        RaisedPlane::ReportParameterDefinitions(ids);
        if (ids)
            ids->insert(ids->end(), {GetTopLevelId(), GetTopOffsetId()});
    }

    OwnerPtr<IParameter> IPositionTwoAssociatedPlanes::GetNativeParameter(int definitionId) const
    {
        if (definitionId == GetTopLevelId())
            return MakeParameter(GetOwnerElement(), definitionId, m_TopPlaneId);
        // The top offset reads as 0 without a top level, matching SetNativeParameter, which
        // refuses to set it then.
        if (definitionId == GetTopOffsetId())
            return MakeParameter(GetOwnerElement(), definitionId, m_TopPlaneId.IsValid() ? m_TopOffset : 0.0);
        return RaisedPlane::GetNativeParameter(definitionId);
    }

    bool IPositionTwoAssociatedPlanes::SetNativeParameter(const IParameter* parameter, std::wstring* errorText)
    {
        // A null parameter travels on as InvalidId to the base method, which refuses it.
        const int definitionId = parameter ? parameter->GetParameterDefinitionId() : ParameterDefinition::InvalidId;
        if (definitionId == GetTopLevelId())
            return SetTopAssociatedPlaneId(parameter->GetValueAsElementId()), true;
        if (definitionId == GetTopOffsetId())
            return m_TopPlaneId.IsValid() && (SetTopOffset(parameter->GetValueAsDouble()), true);
        return RaisedPlane::SetNativeParameter(parameter, errorText);
    }

    bool IPositionTwoAssociatedPlanes::HasNativeParameter(int definitionId) const
    {
        return definitionId == GetTopLevelId() || definitionId == GetTopOffsetId() || RaisedPlane::HasNativeParameter(definitionId);
    }

    bool IPositionTwoAssociatedPlanes::GetRegenDataId(int definitionId, RegenDataId& id) const
    {
        const IElementPosition* const position = GetPosition(GetOwnerElement());
        if (!position || !HasNativeParameter(definitionId))
            return false;
        // Both levels share one id and both offsets the other, just as the setters for top and
        // bottom mark them.
        const bool isLevel = definitionId == GetTopLevelId() || definitionId == GetLevelId();
        id = isLevel ? position->GetAssociatedPlaneRdId() : position->GetAssociatedPlaneOffsetRdId();
        return true;
    }

    namespace
    {
        // The point as it lies in the plan of the element's level.
        bool CreatePlanPoint(IElement* element, OwnerPtr<RaisedPlane> plane, const Vector3d& point, const Vector3d& directionX, const Vector3d& directionY)
        {
            // The frame is asked of the plane itself, as the position is created only in the last
            // step, and it must be read before the plane is moved away there.
            const Coordinate3d level = plane->GetBasePlaneCoordinate3d();
            const Vector3d origin = level.GetLocalPoint(point);
            // The point's own height is dropped: with the level at 3000, a point at 3500 lies 500
            // up in the level's frame but is stored at 0. The element then stands at the level
            // plus the plane's offset.
            const Coordinate3d frame({origin.GetX(), origin.GetY(), 0}, level.GetLocalVector(directionX), level.GetLocalVector(directionY));
            return IElementPosition::Create(element, std::make_unique<PlanPointGeometry>(element, frame), std::move(plane));
        }
    } // namespace

    bool IElementPosition::CreatePoint2dOnSingleAssociatedPlanePositionBehavior(IElement* element, const ElementId& planeId, const Vector3d& point,
                                                                                const Vector3d& directionX, const Vector3d& directionY, double offset)
    {
        return CreatePlanPoint(element, std::make_unique<RaisedPlane>(element, planeId, offset), point, directionX, directionY);
    }

    bool IElementPosition::CreatePoint2dOnTwoAssociatedPlanesPositionBehavior(IElement* element, const ElementId& bottomPlaneId, const Vector3d& point,
                                                                              const Vector3d& directionX, const Vector3d& directionY,
                                                                              const ElementId& topPlaneId)
    {
        return CreatePlanPoint(element, std::make_unique<IPositionTwoAssociatedPlanes>(element, bottomPlaneId, topPlaneId), point, directionX, directionY);
    }
} // namespace zund
