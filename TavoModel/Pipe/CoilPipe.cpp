/*
 * Creates floor heating pipes, edits their path and builds their graphics. The path is kept in the
 * element's position and not in the pipe: lengths, end points and graphics are derived from it on
 * each call, so there is no second copy to keep in step. Creation sets the position first, then
 * the components and the diameter, and builds the graphics last, since these need both path and
 * diameter. Changes of level or height are announced here for plan paths only, and before the
 * value changes.
 */
#include "TavoModel/Pipe/CoilPipe.h"

#include "TavoModel/ElementPosition/ElementTranslateEvent.h"
#include "TavoModel/ElementPosition/PositionGeometryUtils.h"
#include "TavoModel/MepElement/AddedFields.h"
#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModel/Pipe/CoilPipeComponents.h"
#include "TavoModelInterface/IMepPositions.h"
#include "TavoModelInterface/IPipeType.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "ZundFoundation/Text.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IGraphicsStyleManager.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(CoilPipe)

    namespace
    {
        const AddedFields s_Version2(CoilPipe::GetClassId(), 2, {L"IsSingleBody"});
        const AddedFields s_Version3(CoilPipe::GetClassId(), 3, {L"CurveSimplifyEnum"});

        using Path = std::vector<OwnerPtr<ICurve3d>>;

        // Each curve begins where the one before ends.
        bool IsChain(const Path& path)
        {
            // The null test comes first in each round, so path[i - 1] is known to exist when its
            // end is compared. Two curves whose ends differ by more than the length tolerance
            // break the chain, and an empty path is none.
            for (size_t i = 0; i < path.size(); ++i)
                if (!path[i] || (i > 0 && !Vector3dUtils::IsEqual(path[i - 1]->GetEndPoint(), path[i]->GetStartPoint(), TavoConstants::TavoLengthTolerance)))
                    return false;
            return !path.empty();
        }

        // The first form of path that the input holds wins: plan path, then chain, then the two
        // points. An invalid plan path or a broken chain fails at once and does not fall back to
        // the points.
        bool SetPosition(IElement& element, const CoilPipeInput& input)
        {
            if (input.PolyCurve)
                return input.PolyCurve->IsValid() && MepElementPositionUtils::CreatePolyCurve2dOnSingleAssociatedPlanePosition(
                                                         &element, input.AssociatedPlaneId, input.Offset, std::move(input.PolyCurve));
            if (!input.Curves.empty())
                return IsChain(input.Curves) && MepElementPositionUtils::CreatePolyCurve3dOnSingleAssociatedPlanePosition(
                                                    &element, input.AssociatedPlaneId, input.Offset, std::move(input.Curves));
            return MepElementPositionUtils::CreateCurve3dOnMepPositionSingleAssociatedPlaneWithTwoOffsetsPosition(
                &element, input.AssociatedPlaneId, {input.StartPoint, input.EndPoint}, input.PositionFlag, input.Offset);
        }

        // The section is a full circle about the origin of its plane; a diameter of 100 gives a
        // radius of 50.
        OwnerPtr<IPolygon> MakeSection(double diameter)
        {
            OwnerPtr<IPolyCurve> circle = IPolyCurve::Create();
            circle->AddCurve(IArc2d::Create(Vector2d(), diameter / 2, 0, Constants::MATH_2PI, true));
            OwnerPtr<IPolygon> section = IPolygon::Create();
            section->AddLoop(circle.get());
            return section;
        }

        // Null where the element, its position or the geometry is absent, so callers can cast the
        // result without testing each step.
        IPositionGeometry* FindGeometry(const IElement* element)
        {
            IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
            return position ? position->GetPositionGeometry() : nullptr;
        }

        // One tube along the whole path; where that has corners, one for each of its curves.
        std::vector<OwnerPtr<IBody>> CreateTubes(const Path& path, double diameter, std::wstring& failures)
        {
            // The curves are passed on as plain pointers; path keeps owning them and must outlive
            // the sweep.
            const OwnerPtr<IPolygon> section = MakeSection(diameter);
            std::vector<const ICurve3d*> curves;
            for (const OwnerPtr<ICurve3d>& curve : path)
                curves.push_back(curve.get());
            std::vector<OwnerPtr<IBody>> tubes;
            if (OwnerPtr<IBody> tube = QoBodyBuilder::CreateSweepBody(section.get(), curves, Vector3d(), 0))
            {
                tubes.push_back(std::move(tube));
                return tubes;
            }
            // Reached only when the sweep along the whole path gave no body. A curve that fails is
            // left out and noted by its index, counted from 0: if the first and third fail, the
            // text becomes "第0根线,第2根线".
            for (size_t i = 0; i < curves.size(); ++i)
                if (OwnerPtr<IBody> tube = QoBodyBuilder::CreateSweepBody(section.get(), {curves[i]}, Vector3d(), 0))
                    tubes.push_back(std::move(tube));
                else
                    failures += (failures.empty() ? L"第" : L",第") + std::to_wstring(i) + L"根线";
            return tubes;
        }

        void AddTube(IGraphicsElementShape& shape, GRepNodeIdManager& ids, OwnerPtr<IBody> tube, bool isSingle)
        {
            OwnerPtr<IGraphicsBRepBody> node = IGraphicsBRepBody::Create(std::move(tube));
            // Only the bodies of a divided pipe take their ids from the manager; a single tube
            // goes without them.
            if (!isSingle)
            {
                node->SetGraphicsNodeId(ids.GetNextNodeId(GRepNodeIdManager::BodyKind));
                ids.SetGraphicsBRepBodyNodeIds(node.get(), true);
            }
            for (int edge = 0; edge < node->GetEdgeCount(); ++edge)
            {
                node->GetEdge(edge)->SetGraphicsNodeId(GraphicsNodeId(edge));
                node->GetEdge(edge)->SetDisplayState(GraphicsDisplayState::Hidden);
            }
            // The tube is added for the fine level alone. At medium and coarse level the pipe is
            // shown by its axes.
            MepCurveRegenGRepUtils::AddGraphicsNodeOfVisibilityType(&shape, std::move(node), VisibilityType::Fine);
        }

        // Each curve gets one line per level, so a path of four curves gives twelve lines. Ids are
        // drawn in loop order, curve by curve and then level by level; swapping the loops would
        // give the lines other ids.
        void AddAxes(IGraphicsElementShape& shape, GRepNodeIdManager& ids, const Path& path)
        {
            for (const OwnerPtr<ICurve3d>& curve : path)
                for (const VisibilityType level : {VisibilityType::Fine, VisibilityType::Medium, VisibilityType::Coarse})
                {
                    OwnerPtr<IGraphicsCurve3d> line = IGraphicsCurve3d::Create(curve.get());
                    line->SetGraphicsNodeId(ids.GetNextNodeIdOfMiddleLine());
                    line->SetIsSnappable(true);
                    line->SetIsEdgeSnappable(true);
                    MepCurveRegenGRepUtils::AddGraphicsNodeOfVisibilityType(&shape, std::move(line), level);
                }
        }
    } // namespace

    CoilPipe* CoilPipe::Create(const CoilPipeInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        MepCurveInput common;
        common.Document = input.Document;
        common.TypeId = input.TypeId;
        common.LevelId = input.AssociatedPlaneId;
        common.CreationOptions = input.CreationOption;
        common.CategoryUid = input.CategoryUid;
        common.StatusFlag = input.StatusFlag;
        // The common input has no place for a path, so the position is set through this callback
        // while the element is being created.
        CoilPipe* const coilPipe = MepCurveObjectUtils::CreateElement<CoilPipe>(common, ICoilPipe::GetImplementationUid(),
                                                                                [&](IElement& element) { return SetPosition(element, input); });
        if (!coilPipe)
            return Warn(L"创建pCoilPipe失败");
        IElement* const element = coilPipe->GetOwnerElement();
        // From here on each early return leaves the guard incomplete, and the new element does not
        // stay in the document. Complete must therefore come after the last step that can fail.
        CreationGuard guard(element);
        element->SetElementCopyStrategyComponent(std::make_unique<CoilPipeCopyStrategyComponent>(element));
        element->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<CoilPipeParametersCustomizer>(element));
        element->GetElementParameters()->SetParameterGroupOverride(std::make_unique<CoilPipeParameterGroupBehavior>());
        MepCurveObjectUtils::AddCalculatedParameters(element,
                                                     {GetParamDef_FlowParameter(), GetParamDef_FlowVelocityParameter(), GetParamDef_PressureLossParameter()});
        // The diameter has to be in place before RegenGRep, which sweeps the section from
        // m_Diameter.
        coilPipe->SetDiameter(input.Diameter);
        if (!coilPipe->RegenGRep())
            return nullptr;
        guard.Complete();
        return coilPipe;
    }

    // A size that is refused never reaches the field, so the former diameter stays.
    bool CoilPipe::SetDiameter(double diameter)
    {
        return IsSectionSize(diameter, L"直径不能小于0") && AssignSize(m_Diameter, diameter);
    }

    std::wstring CoilPipe::GetSizeString() const
    {
        return StringUtil::ToWString(m_Diameter, 3) + L" mm";
    }

    // The segment is not stored but looked up in the routing preferences of the pipe's type, with
    // the present diameter as the condition. Another diameter or type can therefore give another
    // segment.
    ElementId CoilPipe::GetCoilPipeSegmentId() const
    {
        const IDocument* const pDoc = GetDocument();
        if (!pDoc)
            return Warn(L"pDoc为空");
        const IPipeType* const pCoilPipeType = TavoAndZundElementConverter::ToPipeType(pDoc->GetElement(GetTypeId()));
        if (!pCoilPipeType)
            return Warn(L"pCoilPipeType为空");
        const IRoutingPreferenceManager* const pRoutingPreferenceManager = pCoilPipeType->GetRoutingPreferenceManager();
        if (!pRoutingPreferenceManager)
            return Warn(L"pRoutingPreferenceManager为空");
        return pRoutingPreferenceManager->GetMepPartId(RoutingPreferenceRuleGroupType::Segments, RoutingConditions({RoutingCondition(m_Diameter)}));
    }

    // --- the path ---

    const IPolyCurve* CoilPipe::GetCoilPipePath() const
    {
        // Null for a chain in space, for which GetCoilPipePath3d answers instead. The setters of
        // level and height use a non-null result as their test for a plan path.
        const IPositionGeometry* const geometry = FindGeometry(m_OwnerElement);
        return geometry && !ObjectCast<IMepPositionPolyCurve3d>(geometry) ? ObjectCast<IPolyCurve>(geometry->GetGeometry()) : nullptr;
    }

    // Empty for a plan path and for a single line; only a chain in space is returned here.
    Path CoilPipe::GetCoilPipePath3d() const
    {
        const auto* const chain = ObjectCast<IMepPositionPolyCurve3d>(FindGeometry(m_OwnerElement));
        return chain ? chain->GetCurvesList() : Path();
    }

    // Sums the curves of any of the three kinds of path; without a path the length is 0.
    double CoilPipe::GetLength() const
    {
        double length = 0;
        for (const OwnerPtr<ICurve3d>& curve : TavoElementUtils::GetPositionPath(m_OwnerElement))
            length += curve->GetLength();
        return length;
    }

    double CoilPipe::GetTotalLength() const
    {
        // The set counts each pipe once, even where pipes are joined in a ring. The cast is there
        // because the search takes a pointer that is not const; the sum itself only reads.
        std::set<ICoilPipe*> connected;
        CoilPipeUtils::GetAllConnectedCoilPipes(const_cast<CoilPipe*>(this), connected);
        double length = 0;
        for (const ICoilPipe* const coilPipe : connected)
            length += coilPipe->GetLength();
        return length;
    }

    // Without a path the result is the zero vector, which a caller cannot tell from a pipe that
    // starts at the origin.
    Vector3d CoilPipe::GetStartPoint() const
    {
        const Path path = TavoElementUtils::GetPositionPath(m_OwnerElement);
        return path.empty() ? Vector3d() : path.front()->GetStartPoint();
    }

    Vector3d CoilPipe::GetEndPoint() const
    {
        const Path path = TavoElementUtils::GetPositionPath(m_OwnerElement);
        return path.empty() ? Vector3d() : path.back()->GetEndPoint();
    }

    // The start is point 0 in every kind of position, so unlike the end it needs no look at the
    // geometry.
    bool CoilPipe::SetStartPoint(const Vector3d& start)
    {
        if (!start.IsValid())
            return Warn(L"startPoint is invalid");
        IElementPosition* const pPosition = m_OwnerElement ? m_OwnerElement->GetElementPosition() : nullptr;
        return pPosition ? pPosition->SetPointByIndex(0, start) : static_cast<bool>(Warn(L"pPosition为空"));
    }

    bool CoilPipe::SetEndPoint(const Vector3d& end)
    {
        if (!end.IsValid())
            return Warn(L"endPoint is invalid");
        IElementPosition* const pPosition = m_OwnerElement ? m_OwnerElement->GetElementPosition() : nullptr;
        if (!pPosition)
            return Warn(L"pPosition为空");
        // In a chain the index of the end depends on the number of curves: with three curves,
        // curve 2 is asked for its points. Other positions use point 1.
        const auto* const chain = ObjectCast<IMepPositionPolyCurve3d>(pPosition->GetPositionGeometry());
        // The last point of a chain that ends with an arc is the middle of that arc.
        const std::vector<int32_t> points =
            chain ? chain->GetPointIndexByCurveIndex(static_cast<int32_t>(chain->GetCurvesList().size()) - 1) : std::vector{0, 1};
        // The second index is the end for lines and arcs alike. Taking the last one would move the
        // middle of a closing arc.
        return points.size() > 1 && pPosition->SetPointByIndex(points[1], end);
    }

    bool CoilPipe::SetStartAndEndPoint(const Vector3d& start, const Vector3d& end)
    {
        if (!start.IsValid())
            return Warn(L"startPoint is invalid");
        if (!end.IsValid())
            return Warn(L"endPoint is invalid");
        // The limits apply to the straight distance between the ends and not to the length of the
        // path, so a long path whose ends nearly meet is refused as well.
        const double distance = Vector3dUtils::Distance(start, end);
        if (!MathUtils::IsGreaterThan(distance, TavoConstants::MinMepCurveLength, TavoConstants::MinSizeTolerance))
            return Warn(L"startPoint and endPoint are too close and distance is less than TavoConstants::MinMepCurveLength");
        if (!MathUtils::IsLessThan(distance, TavoConstants::MaxMepCurveLength, TavoConstants::MinSizeTolerance))
            return Warn(L"startPoint and endPoint are too far and distance is large than TavoConstants::MaxMepCurveLength");
        // A single line leaves both points to the base class. The other paths set them one after
        // the other below.
        if (ObjectCast<IMepPositionCurve3d>(FindGeometry(m_OwnerElement)))
            return IMepCurve::SetStartAndEndPoint(start, end);
        // Kept so that the start can be put back if the end is refused; otherwise the pipe would
        // be left with only one end moved.
        const Vector3d old = GetStartPoint();
        if (!SetStartPoint(start))
            return false;
        if (SetEndPoint(end))
            return true;
        SetStartPoint(old);
        return false;
    }

    // All positions but the platform's plan paths announce their moves themselves.
    bool CoilPipe::SetAssociatedPlaneId(const ElementId& id)
    {
        // The announcement needs the old and the new level, so it must come before the base class
        // stores the new one.
        if (GetCoilPipePath())
            ElementTranslateEventManager::Announce(m_OwnerElement, GetAssociatedPlaneId(), id);
        return ICoilPipe::SetAssociatedPlaneId(id);
    }

    bool CoilPipe::SetBottomOffset(double offset)
    {
        // A refused height returns before the announcement, so that nothing follows a move that
        // does not take place.
        if (!IsHeight(offset))
            return false;
        if (GetCoilPipePath())
            ElementTranslateEventManager::Announce(m_OwnerElement, GetBottomOffset(), offset);
        return ICoilPipe::SetBottomOffset(offset);
    }

    // --- graphics ---

    bool CoilPipe::RegenGRep()
    {
        IDocument* const pDoc = GetDocument();
        const Path path = TavoElementUtils::GetPositionPath(m_OwnerElement);
        if (!pDoc || path.empty())
            return Warn(L"sweepPath必须有有效ICurve3d");
        std::wstring failures;
        std::vector<OwnerPtr<IBody>> tubes = CreateTubes(path, m_Diameter, failures);
        // One tube alone does not prove a single body: of two curves one may have failed, which
        // also leaves one tube. Hence the test for failures.
        const bool isSingle = tubes.size() == 1 && failures.empty();
        // The flag is only ever cleared here; a later path that sweeps in one piece does not set
        // it again.
        if (!isSingle && m_IsSingleBody)
            AssignField(this, m_IsSingleBody, false);

        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        GRepNodeIdManager ids(shape.get(), pDoc);
        for (OwnerPtr<IBody>& tube : tubes)
            AddTube(*shape, ids, std::move(tube), isSingle);
        // The axes are drawn from the path and not from the tubes, so a stretch whose tube failed
        // still has its line.
        AddAxes(*shape, ids, path);
        shape->SetElementId(m_OwnerElement->GetElementId());
        shape->SetGraphicsStyleId(pDoc->GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(TavoCategoryUniIdentities::BICU_COILPIPE_CURVE));
        // The shape is handed over once it is filled; until then the element keeps its former
        // graphics.
        m_OwnerElement->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
        // Failed tubes are reported but do not fail the call, so Create keeps such a pipe.
        if (!failures.empty())
            Warn(L"创建地热盘管Body" + failures + L"失败");
        return true;
    }
} // namespace tavo
