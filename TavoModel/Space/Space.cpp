/*
 * Creates rooms, finds their outline in plan and draws their body between a floor and a ceiling.
 * The levels, offsets and height live in the position of the owner element, while the Space keeps
 * its point, outline, references and status. UpdateRegion is the main path: it follows a moved
 * element, has the body customizer search the region, saves the outline, sets the status and draws
 * the body. The measures read that drawing, or for area and perimeter search again when changes
 * are pending. Setters that could bring floor and ceiling together ask HasRoomFor before they
 * change anything.
 */
#include "TavoModel/Space/Space.h"

#include "RukView/ILevel.h"
#include "RukView/ModelViewUtils.h"
#include "TavoModel/MepElement/AddedFields.h"
#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/MepElement/ValueRefusal.h"
#include "TavoModel/Space/SpaceComponents.h"
#include "TavoModel/Space/SpaceParameters.h"
#include "TavoModel/Space/TavoPlatformSpaceBodyCustomizer.h"
#include "TavoModelInterface/IMepSpaceFunctionManager.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/SpaceUtils.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoConstants.h"
#include "ZundGeometry/Algorithms.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundModel/PlanPosition.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(Space)

    namespace
    {
        const AddedFields s_Version2(Space::GetClassId(), 2, {L"SpaceNumber", L"SpaceFunctionName", L"SpaceFunctionTypeName"});

        // Runs before any element is made, so refused input leaves the document without a
        // half-built room. The document is tested first because the level lookups need it.
        bool CanBeCreated(const SpaceInput& input)
        {
            if (!input.Document)
                return Warn(L"输入文档为空");
            if (!input.BottomAssociatedPlaneId.IsValid())
                return Warn(L"必须提供底部关联平面");
            // A height is needed only without a top plane: height 0 passes when the top id is
            // valid. Written as !(Height > 0.0) so that NaN is refused as well.
            if (!input.TopAssociatedPlaneId.IsValid() && !(input.Height > 0.0))
                return Warn(L"必须提供大于0的高度或者有效顶部关联平面");
            if (input.ReferenceElementIds.empty() && !input.Profile)
                return Warn(L"必须提供关联元素或者轮廓线");
            if (!ruk::LevelUtils::GetLevelById(input.Document, input.BottomAssociatedPlaneId))
                return Warn(L"pAssociateLevel为空");
            // An invalid top id is allowed and means a room set by its height, but a valid id has
            // to lead to a level.
            if (input.TopAssociatedPlaneId.IsValid() && !ruk::LevelUtils::GetLevelById(input.Document, input.TopAssociatedPlaneId))
                return Warn(L"pTopAssociateLevel为空");
            if (!input.Position.IsValid())
                return Warn(L"无效的输入参数Position");
            return true;
        }

        bool SetUpParameters(IElement* element)
        {
            IElementParameters* const parameters = element->GetElementParameters();
            if (!parameters)
                return Warn(L"pOwnerElement->GetElementParameters()返回空指针？");
            parameters->SetElementParametersCustomizer(std::make_unique<SpaceParametersCustomizer>());
            parameters->SetParameterGroupOverride(std::make_unique<SpaceParameterGroupBehavior>());
            // Each definition is paired with the warning for its own failure, so that the loop can
            // tell which one was refused. The first refusal ends the setup, and with it Create.
            const std::pair<const IParameterDefinition*, const wchar_t*> validated[] = {
                {GetParamDef_TopOffsetBuiltInParameter(), L"设置顶部偏移参数定制器失败？"},
                {GetParamDef_BottomOffsetBuiltInParameter(), L"设置底部偏移参数定制器失败？"},
                {GetParamDef_TopAssociatedLevelBuiltInParameter(), L"设置顶部标高参数定制器失败？"},
                {GetParamDef_ElementAssociatedLevelBuiltInParameter(), L"设置底部标高参数定制器失败？"},
                {GetParamDef_SpaceHeightParameter(), L"设置空间高度参数定制器失败？"},
            };
            for (const auto& [definition, refusal] : validated)
                if (!parameters->AddParameterOverride(std::make_unique<SpaceParameterValidatorCustomizedOverride>(definition->GetUid())))
                    return Warn(refusal);
            // The created parameter is a temporary that lives until the end of the statement, so
            // the pointer from get() is good for the duration of the AddEmbeddedParameter call.
            for (const IParameterDefinition* const definition :
                 {GetParamDef_IsShaftParameter(), GetParamDef_ConditionTypeParameter(), GetParamDef_WinterIndoorHeatingLoadIndicatorsParameter()})
                parameters->AddEmbeddedParameter(IParameter::CreateParameter(element->GetDocument(), definition->GetStorageType(), {.Flag3 = true},
                                                                             definition->GetUid(), ParameterProcessType::Type3)
                                                     .get(),
                                                 true);
            return true;
        }

        const IGraphicsElementShape* FindGraphics(const IElement* element)
        {
            if (!element)
                return Warn(L"pOwnerElement为空！");
            const IElementModelShape* const pElementModelShape = element->GetElementModelShape();
            if (!pElementModelShape)
                return Warn(L"pElementModelShape为空");
            const IGraphicsElementShape* const pGrep = pElementModelShape->GetGraphicsElementShape();
            // The cast gives both branches of the conditional one type, as a warning and a pointer
            // have none in common. The same pattern returns below.
            return pGrep ? pGrep : static_cast<const IGraphicsElementShape*>(Warn(L"pGrep为空"));
        }
    } // namespace

    // Builds the element around a new Space, gives it components and a position, then fills in the
    // data. The order matters: the planes can be set only once the position exists, and the height
    // can be tested only once offsets and planes are in place.
    Space* Space::Create(const SpaceInput& input)
    {
        if (!CanBeCreated(input))
            return nullptr;
        IGenericElement* const element = IGenericElement::Create(input.Document, std::make_unique<Space>(), GetClassId().GetGuid(),
                                                                 TavoCategoryUniIdentities::BICU_SPACE, input.CreationOption);
        if (!element)
            return Warn(L"创建IGenericElement失败");
        // Complete is called as the very last step, so every failing return from here on leaves
        // the guard uncompleted.
        CreationGuard guard(element);
        auto* const space = ObjectCast<Space>(element->GetExternalObject());
        element->GetBasicInformation()->SetImplementationUid(ISpace::GetImplementationUid());
        element->GetElementStatus()->SetStatusFlag(input.StatusFlag);
        element->SetElementViewSpecificShapeComponent(std::make_unique<SpaceViewSpecificShapeComponent>());
        element->SetElementRegenerationComponent(std::make_unique<SpaceRegenerationComponent>());
        space->SetSpaceBodyCustomizer(std::make_unique<TavoPlatformSpaceBodyCustomizer>(element));

        if (!IElementPosition::CreatePoint2dOnTwoAssociatedPlanesPositionBehavior(element, input.BottomAssociatedPlaneId, input.Position, Vector3d::UnitX,
                                                                                  Vector3d::UnitY, input.TopAssociatedPlaneId))
            return Warn(L"PositionBehavior创建失败");
        IPositionTwoAssociatedPlanes* const planes = space->GetPositionTwoAssociatedPlanesFW();
        // With a top plane the height follows from the levels and offsets, and input.Height is not
        // used. With the bottom level at 0, the top level at 3000, Offset 100 and TopOffset -200,
        // the height is 3000 - 200 - 100 = 2700.
        if (input.TopAssociatedPlaneId.IsValid())
            planes->SetTopOffset(input.TopOffset);
        else
            planes->SetHeight(input.Height);
        // The height is tested after the base offset is set, because with a top plane the offset
        // takes from it.
        if (!planes->SetBasePlaneOffset(input.Offset) || !(space->GetHeight() > TavoConstants::TavoLengthTolerance))
            return Warn(L"空间高度太小");
        // Not null, since CanBeCreated has already found this level.
        const ruk::ILevel* const level = ruk::LevelUtils::GetLevelById(input.Document, input.BottomAssociatedPlaneId);
        space->SetBuildingStoreyId(input.BuildingStoreyId.IsValid() ? input.BuildingStoreyId : level->GetStoreyId());

        space->SetSpaceName(input.SpaceName);
        space->SetSpaceNumber(input.SpaceNumber);
        space->SetSpaceFunction(input.SpaceFunction);
        space->SetSpaceNotes(input.SpaceNotes);
        space->SetReferenceElementIds(input.ReferenceElementIds);
        // The position behaviour was created with this same point. Storing it in m_Position as
        // well gives FollowElement the place from which it measures later moves.
        space->SetPosition(input.Position);
        if (!SetUpParameters(element))
            return nullptr;
        space->SetSpaceProfile(std::move(input.Profile));
        guard.Complete();
        return space;
    }

    ISpace* Space::Get(IElement* element)
    {
        if (!element)
            return Warn(L"pElement为空");
        auto* const generic = ObjectCast<IGenericElement>(element);
        IExternalObject* const pExternalObject = generic ? generic->GetExternalObject() : nullptr;
        // The warning is for an element without an external object. An external object of another
        // class gives null from the cast.
        return pExternalObject ? ObjectCast<Space>(pExternalObject) : static_cast<Space*>(Warn(L"pExternalObject为空"));
    }

    bool Space::SetOwnerElement(IElement* element)
    {
        if (!element)
            return Warn(L"无效pOwnerElement");
        m_pOwnerElement = element;
        // The customizer keeps an owner of its own, which has to change together with this one.
        if (m_SpaceBodyCustomizer)
            m_SpaceBodyCustomizer->SetOwnerElement(element);
        return true;
    }

    // Reports as weak parents the top plane, the storey and the reference elements.
    // UpdateForWeakParentDeletion clears these same ids, so an id added to one method belongs in
    // the other too.
    void Space::ReportParents(IElementParentReporter& reporter) const
    {
        if (!m_pOwnerElement)
            return void(Warn(L"IElement为空"));
        ElementUtils::ReportParents(m_pOwnerElement, reporter);
        const IPositionTwoAssociatedPlanes* const planes = GetPositionTwoAssociatedPlanes();
        for (const ElementId& id : {planes ? planes->GetTopAssociatedPlaneId() : ElementId(), m_BuildingStoreyId})
            if (id.IsValid())
                reporter.ReportWeak(id);
        for (const ElementId& id : m_ReferenceElementIds)
            if (id.IsValid())
                reporter.ReportWeak(id);
    }

    void Space::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        if (!m_pOwnerElement)
            return void(Warn(L"IElement为空"));
        ElementUtils::UpdateForWeakParentDeletion(m_pOwnerElement, deletedIds);
        // Works on a copy so that the field changes through SetReferenceElementIds, which also
        // marks the datum. When none of the deleted ids is referenced, nothing is written or
        // marked.
        std::vector<ElementId> kept = m_ReferenceElementIds;
        if (std::erase_if(kept, [&](const ElementId& id) { return deletedIds.contains(id); }) > 0)
            SetReferenceElementIds(kept);
        if (deletedIds.contains(m_BuildingStoreyId))
            SetBuildingStoreyId(ElementId());
        const IPositionTwoAssociatedPlanes* const planes = GetPositionTwoAssociatedPlanes();
        if (!planes)
            return void(Warn(L"pPositionTwoAssociatedPlanes为空！"));
        // An invalid id takes the top plane away and skips the height check of the setter, so the
        // deletion is not refused for lack of room.
        if (deletedIds.contains(planes->GetTopAssociatedPlaneId()))
            SetTopAssociatedPlaneId(ElementId());
    }

    void Space::SetReferenceElementIds(const std::vector<ElementId>& ids)
    {
        AssignField(this, m_ReferenceElementIds, ids);
        // Marked on every call, also when the new ids equal the old ones.
        MarkElementRdId(m_pOwnerElement, GetReferenceElementIdsRdId());
    }

    // Keeps m_Position and the element's control point together in plan. If the point alone moved,
    // FollowElement would take the difference for a move and shift the outline by it.
    void Space::SetPosition(const Vector3d& position)
    {
        if (!position.IsValid())
            return void(Warn(L"无效的输入参数Position"));
        AssignField(this, m_Position, position);
        // A Space without an owner or without a control point just stores the position.
        IElementPosition* const place = m_pOwnerElement ? m_pOwnerElement->GetElementPosition() : nullptr;
        if (!place || place->GetControlPointCount() == 0)
            return;
        const Vector3d point = place->GetPointByIndex(0);
        // The point keeps its own height: a point at (1, 2, 5) set to (4, 6, 0) goes to (4, 6, 5).
        // An unchanged plan position does not touch the element.
        if (point.Vec2d() != position.Vec2d())
            place->SetPointByIndex(0, Vector3d(position.Vec2d(), point.GetZ()));
    }

    IMepSpaceFunction* Space::GetMepSpaceFunction() const
    {
        const IDocument* const pDoc = GetDocument();
        if (!pDoc)
            return Warn(L"pDoc为空");
        const IMepSpaceFunctionManager* const mepSpaceFunctionManager = IMepSpaceFunctionManager::Get(pDoc);
        if (!mepSpaceFunctionManager)
            return Warn(L"mepSpaceFunctionManager为空");
        // Both names must match, and they are paired crosswise: m_SpaceFunctionName is compared
        // with GetSpaceTypeName. The first match wins and remains the manager's property; no match
        // gives null without a warning.
        for (const OwnerPtr<IMepSpaceFunction>& function : mepSpaceFunctionManager->GetSpaceFunctionArr())
            if (function && function->GetSpaceFunctionTypeName() == m_SpaceFunctionTypeName && function->GetSpaceTypeName() == m_SpaceFunctionName)
                return function.get();
        return nullptr;
    }

    // --- levels, offsets and height ---

    const IPositionTwoAssociatedPlanes* Space::GetPositionTwoAssociatedPlanes() const
    {
        if (!m_pOwnerElement)
            return Warn(L"pElement为空");
        const IElementPosition* const position = m_pOwnerElement->GetElementPosition();
        // Null also when the element is placed by something other than two associated planes, so
        // callers have to check.
        return position ? ObjectCast<IPositionTwoAssociatedPlanes>(position->GetPositionAssociatedPlane()) : nullptr;
    }

    IPositionTwoAssociatedPlanes* Space::GetPositionTwoAssociatedPlanesFW()
    {
        GetOwnerElement();
        // Uses the const lookup for the write path too, so that both find the planes in the same
        // way.
        auto* const planes = const_cast<IPositionTwoAssociatedPlanes*>(GetPositionTwoAssociatedPlanes());
        return planes ? planes : static_cast<IPositionTwoAssociatedPlanes*>(Warn(L"pPositionTwoAssociatedPlanes不能为空"));
    }

    // Whether the floor stays below the ceiling when they come nearer to each other.
    bool Space::HasRoomFor(double loss) const
    {
        // `loss` is the height that a change would take away, negative when floor and ceiling move
        // apart. At height 3000 a loss of 2500 leaves 500 to compare with the tolerance, and a
        // loss of -200 leaves 3200. NaN fails the comparison and is refused.
        return GetHeight() - loss > TavoConstants::TavoLengthTolerance || RefuseValue(L"空间高度太小");
    }

    bool Space::SetAssociatedPlaneId(const ElementId& id)
    {
        const ruk::ILevel* const level = ruk::LevelUtils::GetLevelById(GetDocument(), id);
        if (!level)
            return RefuseValue(L"必须提供底部关联平面");
        IPositionTwoAssociatedPlanes* const planes = GetPositionTwoAssociatedPlanesFW();
        const bool isBounded = planes && planes->GetTopAssociatedPlaneId().IsValid();
        // Raising the floor from a level at 0 to one at 500 costs 500 of height. This is asked
        // only with a top plane, since otherwise the ceiling is not held by a second level.
        if (!planes || (isBounded && !HasRoomFor(level->GetElevation() - planes->GetBottomPlaneElevation())))
            return false;
        if (m_BuildingStoreyId == planes->GetAssociatedPlaneId())
            SetBuildingStoreyId(level->GetStoreyId());
        return planes->SetAssociatedPlaneId(id);
    }

    // An invalid id is accepted and removes the top plane; a valid id that leads to no level is
    // refused.
    bool Space::SetTopAssociatedPlaneId(const ElementId& id)
    {
        const ruk::ILevel* const level = ruk::LevelUtils::GetLevelById(GetDocument(), id);
        if (id.IsValid() && !level)
            return Warn(L"pTopAssociateLevel为空");
        IPositionTwoAssociatedPlanes* const planes = GetPositionTwoAssociatedPlanesFW();
        // Lowering the top level from 3000 to 2800 costs 200. The comma expression turns the call
        // into true, so the method succeeds once the checks before it have passed.
        return planes && (!level || HasRoomFor(planes->GetTopPlaneElevation() - level->GetElevation())) && (planes->SetTopAssociatedPlaneId(id), true);
    }

    double Space::GetOffset() const
    {
        const IPositionTwoAssociatedPlanes* const planes = GetPositionTwoAssociatedPlanes();
        return planes ? planes->GetOffset() : 0.0;
    }

    bool Space::SetOffset(double offset)
    {
        IPositionTwoAssociatedPlanes* const planes = GetPositionTwoAssociatedPlanesFW();
        const bool isBounded = planes && planes->GetTopAssociatedPlaneId().IsValid();
        // Raising the base offset from 0 to 100 under a fixed ceiling costs 100 of height. Without
        // a top plane there is no such loss to check.
        return planes && (!isBounded || HasRoomFor(offset - planes->GetOffset())) && planes->SetBasePlaneOffset(offset);
    }

    double Space::GetTopOffset() const
    {
        const IPositionTwoAssociatedPlanes* const planes = GetPositionTwoAssociatedPlanes();
        return planes ? planes->GetTopOffset() : 0.0;
    }

    bool Space::SetTopOffset(double offset)
    {
        // Needed besides HasRoomFor: an infinite offset would count there as an endless gain in
        // height and pass.
        if (!std::isfinite(offset))
            return false;
        IPositionTwoAssociatedPlanes* const planes = GetPositionTwoAssociatedPlanesFW();
        const bool isBounded = planes && planes->GetTopAssociatedPlaneId().IsValid();
        // Missing planes end here as well, so `planes` can be used below without another check.
        if (!isBounded)
            return RefuseValue(L"没有顶部关联平面，不能设置顶部偏移");
        // The loss is old minus new, as a smaller top offset lowers the ceiling: going from 0 to
        // -200 costs 200.
        return HasRoomFor(planes->GetTopOffset() - offset) && (planes->SetTopOffset(offset), true);
    }

    double Space::GetHeight() const
    {
        const IPositionTwoAssociatedPlanes* const planes = GetPositionTwoAssociatedPlanes();
        return planes ? planes->GetHeight() : static_cast<double>(Warn(L"pPositionTwoAssociatedPlanes不能为空"));
    }

    bool Space::SetHeight(double height)
    {
        // The negated comparison catches NaN, and isfinite catches infinity, which is greater than
        // any tolerance.
        if (!(height > TavoConstants::TavoLengthTolerance) || !std::isfinite(height))
            return RefuseValue(L"空间高度太小");
        IPositionTwoAssociatedPlanes* const planes = GetPositionTwoAssociatedPlanesFW();
        if (!planes)
            return false;
        planes->SetHeight(height);
        // With a top plane the ceiling is given by its offset from that plane, so the height is
        // turned into one. With offset 100, the bottom plane at 0, height 2700 and the top plane
        // at 3000 it becomes 100 + 0 + 2700 - 3000 = -200.
        if (planes->GetTopAssociatedPlaneId().IsValid())
            planes->SetTopOffset(planes->GetOffset() + planes->GetBottomPlaneElevation() + height - planes->GetTopPlaneElevation());
        return true;
    }

    // --- measures ---

    double Space::GetArea() const
    {
        return AlgorithmProperty::GetArea(GetPresentRegion().get());
    }

    // Adds up the curves of all loops, so inner outlines count too: a room of 4 by 3 around a
    // column of 1 by 1 gives 14 + 4 = 18. Without a region the result is 0.
    double Space::GetPerimeter() const
    {
        double perimeter = 0.0;
        if (const OwnerPtr<IPolygon> region = GetPresentRegion())
            for (const PlanLoop& loop : region->GetPlanLoops())
                for (const PlanCurve& curve : loop)
                    perimeter += curve.GetLength();
        return perimeter;
    }

    // Measured on the body as last drawn. Unlike area and perimeter it starts no new search, and
    // it is 0 when there is no body.
    double Space::GetVolume() const
    {
        const OwnerPtr<IGraphicsBRepBody> opBrep = GetDrawnBody();
        return opBrep ? AlgorithmProperty::GetVolume(opBrep->GetBody()) : 0.0;
    }

    // The middle of the bounding box of the graphics, not the centroid. In an L-shaped room it can
    // lie outside the room.
    Vector3d Space::GetCenter() const
    {
        Box3d box;
        if (const IGraphicsElementShape* const graphics = FindGraphics(m_pOwnerElement))
            graphics->GetBox(box);
        return box.GetCenter();
    }

    // --- plan and body ---

    bool Space::SetSpaceBodyCustomizer(OwnerPtr<ISpaceBodyCustomizer> customizer)
    {
        // A null customizer is refused, and the present one stays.
        return customizer ? AssignField(this, m_SpaceBodyCustomizer, std::move(customizer)) : static_cast<bool>(Warn(L"opSpaceBodyCustomizer指针为空"));
    }

    void Space::SaveSpaceProfile(const IPolygon& region)
    {
        // Only the first loop is kept, so inner loops do not survive in the saved outline. A
        // region without loops leaves the former outline in place.
        if (region.GetLoopCount() > 0)
            SetSpaceProfile(region.GetLoop(0));
    }

    OwnerPtr<IPolygon> Space::GetStoredRegion() const
    {
        // The saved outline stands in when there are no reference elements to search between, or
        // when the last search found nothing. A room with references and the status Found gets
        // null here, even if it has an outline.
        const bool isRegionLost = m_ReferenceElementIds.empty() || m_Status == SpaceStatus::NotFound;
        if (!isRegionLost || !m_SpaceProfile)
            return nullptr;
        OwnerPtr<IPolygon> region = IPolygon::Create();
        region->AddLoop(m_SpaceProfile.get());
        return region;
    }

    OwnerPtr<IGraphicsBRepBody> Space::GetDrawnBody() const
    {
        // A room not yet computed has nothing drawn, so it gets null before FindGraphics can warn.
        const IGraphicsElementShape* const graphics = m_Status == SpaceStatus::NotComputed ? nullptr : FindGraphics(m_pOwnerElement);
        if (!graphics)
            return nullptr;
        OwnerPtr<IGraphicsBRepBody> opBrep = ruk::GraphicsNodeUtils::GetGRepBody(GetDocument(), graphics);
        return opBrep ? std::move(opBrep) : static_cast<OwnerPtr<IGraphicsBRepBody>>(Warn(L"opBrep为空"));
    }

    // Searched for anew only when something has changed since it was drawn.
    OwnerPtr<IPolygon> Space::GetPresentRegion() const
    {
        if (m_Status == SpaceStatus::NotComputed)
            return nullptr;
        const IRegenerator* const regenerator = GetDocument() ? GetDocument()->GetRegenerator() : nullptr;
        // With no marks of either kind pending, the drawn body is up to date, and projecting it to
        // the plan spares the search. Without a document or regenerator this cannot be known, and
        // the region is searched.
        if (regenerator && regenerator->GetMarks().empty() && regenerator->GetPlatformMarks().empty())
        {
            const OwnerPtr<IGraphicsBRepBody> opBrep = GetDrawnBody();
            return opBrep ? AlgorithmProject::Project(Coordinate3d(), opBrep->GetBody()) : nullptr;
        }
        if (!m_SpaceBodyCustomizer)
            return Warn(L"pISpaceBodyCustomizer为空");
        OwnerPtr<IPolygon> region = m_SpaceBodyCustomizer->ComputeSpaceRegion();
        // A search without result falls back on the saved outline, under the conditions of
        // GetStoredRegion.
        return region ? std::move(region) : GetStoredRegion();
    }

    OwnerPtr<IBody> Space::CreateSpaceBody() const
    {
        return m_SpaceBodyCustomizer ? m_SpaceBodyCustomizer->CreateSpaceBody() : static_cast<OwnerPtr<IBody>>(Warn(L"pSpaceBodyCustomizer不能为空"));
    }

    void Space::UpdateRegion()
    {
        if (!m_SpaceBodyCustomizer)
            return void(Warn(L"pISpaceBodyCustomizer不能为空"));
        // Comes first, so that the search starts with the point and outline already at the
        // element's new place.
        FollowElement();
        const OwnerPtr<IPolygon> region = m_SpaceBodyCustomizer->ComputeSpaceRegion();
        // When nothing is found, the last good outline is kept, and GetStoredRegion can hand it
        // out under the status NotFound.
        if (region)
            SaveSpaceProfile(*region);
        SetStatus(region ? SpaceStatus::Found : SpaceStatus::NotFound);
        // Runs also without a region, with a null pointer. If no body comes back, DrawBody warns
        // and the old drawing stays.
        DrawBody(m_SpaceBodyCustomizer->CreateBodyOfRegion(region.get()));
    }

    // An element that was moved, turned, mirrored or copied takes its point and its outline along. Its frame tells how it was turned
    // since, and lies along the axes again when that is done.
    void Space::FollowElement()
    {
        IElementPosition* const place = m_pOwnerElement ? m_pOwnerElement->GetElementPosition() : nullptr;
        if (!place || place->GetControlPointCount() == 0)
            return;
        // Kept as a copy, because x and y below refer into it and are still needed when the place
        // is transformed.
        const Coordinate3d frame = place->GetWorldCoordinateSystems().front();
        // Both points have height 0, so the move is measured in plan and m_Position keeps its own
        // height.
        const Vector3d &x = frame.GetX(), &y = frame.GetY(), point(frame.GetOrigin().Vec2d(), 0), formerPoint(m_Position.Vec2d(), 0);
        const bool isTurned =
            !Vector3dUtils::IsEqual(x, Vector3d::UnitX, Constants::ANGLE_EPS) || !Vector3dUtils::IsEqual(y, Vector3d::UnitY, Constants::ANGLE_EPS);
        // The axes are compared with a tolerance, but the points exactly, so even a tiny move is
        // followed.
        if (point.Vec2d() == formerPoint.Vec2d() && !isTurned)
            return;
        AssignField(this, m_Position, m_Position + point - formerPoint);
        // The frame that carries the former point to the new one. With the former point (2, 1),
        // the new one (10, 5) and a quarter turn, x = (0, 1) and y = (-1, 0), the origin is (10,
        // 5) - (0, 2) - (-1, 0) = (11, 3). A corner at (3, 1) then goes to (11, 3) + (0, 3) + (-1,
        // 0) = (10, 6).
        const Coordinate3d placed(point - x * formerPoint.GetX() - y * formerPoint.GetY(), x, y);
        if (m_SpaceProfile)
            SetSpaceProfile(SpaceUtils::MakePolyCurve(m_SpaceProfile->GetPlanCurves(), placed));
        // The transpose of the axes, which for perpendicular unit axes is their inverse and so
        // undoes turns and mirrorings alike.
        const Matrix4d turnBack({x.GetX(), y.GetX(), 0}, {x.GetY(), y.GetY(), 0}, Vector3d::UnitZ, {});
        // Turned back about the point itself, which stays where it is. If the frame kept its turn,
        // the next update would see it again and turn the outline a second time.
        if (isTurned)
            place->Transform(Matrix4d::MakeTranslate(-point) * turnBack * Matrix4d::MakeTranslate(point));
    }

    // Replaces the whole graphics shape of the element. Every check comes before anything is
    // built, so a failing one leaves the present drawing as it was.
    void Space::DrawBody(OwnerPtr<IBody> body)
    {
        if (!body)
            return void(Warn(L"opBody为空"));
        IElement* const pElement = GetOwnerElement();
        if (!pElement)
            return void(Warn(L"pElement为空！"));
        const IDocument* const pDoc = pElement->GetDocument();
        if (!pDoc)
            return void(Warn(L"pDoc为空！"));
        const IGraphicsStyleManager* const pStyleMgr = pDoc->GetGraphicsStyleManager();
        if (!pStyleMgr)
            return void(Warn(L"pStyleMgr为空"));
        OwnerPtr<IGraphicsBRepBody> node = IGraphicsBRepBody::Create(std::move(body));
        // Done while the node is still held here, as it is moved into the shape below.
        AdjustBodyVisibility(*node);
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        shape->SetElementId(pElement->GetElementId());
        shape->SetIsSnappable(true);
        shape->AddChild(std::move(node));
        shape->SetGraphicsStyleId(pStyleMgr->GetGraphicsStyleIdByCategoryUid(TavoCategoryUniIdentities::BICU_SPACE));
        pElement->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
    }

    // Numbers faces and edges; the edges are not drawn, and nothing of a room is snapped to.
    void Space::AdjustBodyVisibility(IGraphicsBRepBody& body)
    {
        // Faces and edges are both numbered from 0, so face 0 and edge 0 carry the same number. A
        // face is hidden only if it is hideable, and the others keep their display state.
        const auto adjust = [](IGraphicsNode& part, int index, bool isHidden) {
            part.SetGraphicsNodeId(GraphicsNodeId(index));
            if (isHidden)
                part.SetDisplayState(GraphicsDisplayState::Hidden);
            part.SetIsSnappable(false);
            part.SetIsEdgeSnappable(false);
        };
        for (int i = 0; i < body.GetFaceCount(); ++i)
            adjust(*body.GetFace(i), i, body.GetFace(i)->IsHideable());
        for (int i = 0; i < body.GetEdgeCount(); ++i)
            adjust(*body.GetEdge(i), i, true);
    }

// The static inside makes the id of a kind once, at the first call, and later calls reuse it. The
// macro ends in a return and reads m_pOwnerElement, so it has to be the last thing in a member
// function.
#define TAVO_SPACE_DATUM(Name)                                                                                                                                 \
    static const int s_##Name = IRegeneratorDataIdCreator::CreateRegenDataId(L"" #Name, L"Space");                                                             \
    return GetElementRdId(m_pOwnerElement, s_##Name)

    RegenDataId Space::GetIndependentParameterUpdateRdId() const
    {
        TAVO_SPACE_DATUM(IndependentParameterUpdate);
    }
    RegenDataId Space::GetReferenceElementIdsRdId() const
    {
        TAVO_SPACE_DATUM(ReferenceElementIds);
    }
#undef TAVO_SPACE_DATUM

    void Space::MarkIndependentParameterUpdateRdId()
    {
        MarkElementRdId(m_pOwnerElement, GetIndependentParameterUpdateRdId());
    }
    void Space::MarkSpaceNameRdId()
    {
        // Written out because the macro would return the id, whereas here it is marked at once.
        static const int dataKind = IRegeneratorDataIdCreator::CreateRegenDataId(L"SpaceName", L"Space");
        MarkElementRdId(m_pOwnerElement, GetElementRdId(m_pOwnerElement, dataKind));
    }
} // namespace tavo
