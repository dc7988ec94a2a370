#include "TavoModel/MepCurve/MepCurveRegenGRepUtils.h"

#include "TavoModel/DebugModes.h"
#include "TavoModel/Graphics/MepCurveVisibilityFilter.h"
#include "TavoModel/MepCurve/MepCurveGeometryUtils.h"
#include "TavoModel/MepElement/MepComponentUtils.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/Family.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    bool MepCurveRegenGRepUtils::RegenModelGRep(IMepCurve& curve, OwnerPtr<IGraphicsElementShapeHolderKey> key, const UniIdentity& category,
                                                const Builder& build)
    {
        const IElement* const owner = std::as_const(curve).GetOwnerElement();
        IDocument* const document = owner ? owner->GetDocument() : nullptr;
        if (!document)
            return Warn(L"pDoc为空");
        IGraphicsElementShapeHolderManager* const pHolderManager = IGraphicsElementShapeHolderManager::Get(document);
        if (!pHolderManager)
            return Warn(L"pHolderManager为空");
        const IGraphicsStyleManager* const pStyleMgr = document->GetGraphicsStyleManager();
        if (!pStyleMgr)
            return Warn(L"pStyleMgr为空");
        IElementModelShape* const pElementModelShape = owner->GetElementModelShape();
        if (!pElementModelShape)
            return Warn(L"pElementModelShape为空");
        const Vector3d start = curve.GetStartPoint();
        const Vector3d end = curve.GetEndPoint();
        const Vector3d direction = end - start;
        if (direction.IsZero(Constants::DOUBLE_EPS))
            return false; // keeps what it has

        const auto buildShape = [&](const MepCurve2dConnectedPoints& points) -> OwnerPtr<IGraphicsElementShape> {
            OwnerPtr<IGraphicsElementShape> built = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            GRepNodeIdManager ids(built.get(), document);
            return build(*built, ids, points) ? std::move(built) : nullptr;
        };
        OwnerPtr<IGraphicsElementShape> shape;
        if (curve.IsTransient() || DisableShareGRepForMEPElements.IsOn)
        {
            MepCurve2dConnectedPoints points(start, end);
            GetMepCurve2dConnectedConnectorPoints(L"BMVI_BaseLevel", std::as_const(curve).GetConnectorManager(), points, true, true);
            shape = buildShape(points);
            if (!shape)
                return false;
        }
        else
        {
            ElementId holderId = pHolderManager->GetGraphicsElementShapeHolderId(key.get());
            if (!holderId.IsValid())
            {
                OwnerPtr<IGraphicsElementShape> shared = buildShape({Vector3d(), Vector3d(0, 0, direction.GetLength())});
                if (!shared)
                    return false;
                holderId = pHolderManager->CreateGraphicsElementShapeHolder(std::move(key), std::move(shared));
            }
            OwnerPtr<IGraphicsElementShapeReference> reference =
                IGraphicsElementShapeReference::Create(holderId, Coordinate3d(start, direction).GetWorldMatrix());
            if (!reference)
                return Warn(L"opGRepReference创建失败");
            shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            shape->AddChild(std::move(reference));
        }
        shape->SetElementId(owner->GetElementId());
        shape->SetIsEdgeSnappable(true);
        shape->SetGraphicsStyleId(pStyleMgr->GetGraphicsStyleIdByCategoryUid(category));
        pElementModelShape->SetGraphicsElementShape(std::move(shape));
        return true;
    }

    bool MepCurveRegenGRepUtils::AddRoundCurve(const IMepCurve& curve, double diameter, IGraphicsElementShape& shape, GRepNodeIdManager& ids,
                                               const MepCurve2dConnectedPoints& points)
    {
        OwnerPtr<IGraphicsBRepBody> opBRepBody = TavoGraphicsNodeUtils::CreateCylinder(points.StartPoint, points.EndPoint, diameter / 2);
        if (!opBRepBody)
            return Warn(L"opBRepBody为空");
        opBRepBody->SetGraphicsNodeId(ids.GetNextNodeId(GRepNodeIdManager::BodyKind));
        ids.SetGraphicsBRepBodyNodeIds(opBRepBody.get(), true);
        ids.SimplifyBodyFace(&curve, opBRepBody.get());
        opBRepBody->SetArcDiscreteAccuracy(TavoDiscretizeUtils::GetAngleDiscreteEpsilon(diameter));
        MepCurveGeometryUtils::AdjustEdgeVisibility(opBRepBody.get());
        AddGraphicsNodeOfVisibilityType(&shape, std::move(opBRepBody), VisibilityType::Fine);
        AddGraphicsNodeOfMiddleLine(&ids, &shape, points.StartPoint, points.EndPoint, VisibilityType::Fine, GraphicsDisplayState::Normal, true);
        AddGraphicsNodeOfMiddleLine(&ids, &shape, points.UsedStartPoint, points.UsedEndPoint, VisibilityType::Medium, GraphicsDisplayState::Normal, false);
        AddGraphicsNodeOfMiddleLine(&ids, &shape, points.UsedStartPoint, points.UsedEndPoint, VisibilityType::Coarse, GraphicsDisplayState::Normal, false);
        return true;
    }

    void MepCurveRegenGRepUtils::AddGraphicsNodeOfMiddleLine(GRepNodeIdManager* ids, IGraphicsElementShape* shape, const Vector3d& start, const Vector3d& end,
                                                             VisibilityType levels, int32_t displayState, bool isCenterLine)
    {
        if (!ids)
            return void(Warn(L"pGRepNodeIdManager为空"));
        OwnerPtr<IGraphicsLine> line = IGraphicsLine::Create(start, end);
        if (isCenterLine)
            line->SetTagGuid(FamilyElementCenterLineGuid);
        line->SetGraphicsNodeId(ids->GetNextNodeIdOfMiddleLine());
        line->SetDisplayState(displayState);
        line->SetIsSnappable(true);
        line->SetIsEdgeSnappable(true);
        AddGraphicsNodeOfVisibilityType(shape, std::move(line), levels);
    }

    void MepCurveRegenGRepUtils::AddGraphicsNodeOfVisibilityType(IGraphicsElementShape* shape, OwnerPtr<IGraphicsNode> node, VisibilityType levels)
    {
        if (!shape)
            return void(Warn(L"opGRep为空"));
        MepVisibilityFilterUtils::SetVisibilityFilterOfGRepNodeForViewDetail(node.get(), std::make_unique<MepCurveVisibilityFilter>(), levels);
        shape->AddChild(std::move(node));
    }

    bool MepCurveRegenGRepUtils::GetUsedConnected2dCoordinate(const std::wstring& viewKey, const IConnector* connector, Coordinate3d* out,
                                                              const ILinkElementProxy* proxy)
    {
        if (!connector)
            return Warn(L"连接点为空");
        const IConnector* const partner = connector->GetConnectedConnector();
        if (!partner || !ObjectCast<IInstance>(partner->GetOwnerElement()))
            return false;
        const IMepFitting* const fitting = TavoAndZundElementConverter::ToMepFitting(partner->GetOwnerElement());
        std::array<Vector3d, 4> points;
        if (fitting && FittingPartTypeUtils::IsTransitionFitting(fitting) && MepComponentUtils::IsTransitionInverseIn2D(viewKey, fitting, points))
        {
            const IConnectorManager* const pConnectorManager = fitting->GetConnectorManager();
            if (!pConnectorManager)
                return Warn(L"pConnectorManager指针无效");
            return MepComponentUtils::GetConnectedConnector2dCoordinate(pConnectorManager->GetConnectorById(1 - partner->GetConnectorId()), *out, viewKey);
        }
        *out = partner->Get2dCoordinate(viewKey);
        if (proxy)
            out->Transform(ConnectorUtils::GetLinkedDatasetToHostDatasetLatestTransformMat(proxy));
        return true;
    }

    bool MepCurveRegenGRepUtils::GetMepCurve2dConnectedConnectorPoints(const std::wstring& viewKey, const IConnectorManager* connectors,
                                                                       MepCurve2dConnectedPoints& points, bool doStart, bool doEnd)
    {
        if (!connectors)
            return Warn(L"connectorManager为空");
        if (connectors->GetConnectors().size() < 2)
            return Warn(L"应该至少有2个连接点");
        const auto move = [&](size_t index, const Vector3d& own, Vector3d& used, const ILinkElementProxy* proxy) {
            const IConnector* const connector = connectors->GetConnectors()[index].get();
            if (!connector)
                return static_cast<bool>(Warn(index == 0 ? L"opConnector0为空" : L"opConnector1为空"));
            Coordinate3d frame;
            const bool isMoved = GetUsedConnected2dCoordinate(viewKey, connector, &frame, proxy);
            used = isMoved ? frame.GetOrigin() : own;
            return isMoved;
        };
        const bool isStartMoved = doStart && move(0, points.StartPoint, points.UsedStartPoint, points.StartLinkProxy);
        const bool isEndMoved = doEnd && move(1, points.EndPoint, points.UsedEndPoint, points.EndLinkProxy);
        return isStartMoved || isEndMoved;
    }

    void MepCurveRegenGRepUtils::CopyModelGRepBoxToViewSpecificGRepBox(IGraphicsElementShape* viewShape, const IElement* element,
                                                                       const MepCurve2dConnectedPoints& points)
    {
        if (!viewShape)
            return void(Warn(L"pViewSpecificGRep为空"));
        if (!element)
            return void(Warn(L"pModelElement为空"));
        const IElementModelShape* const pModelShape = element->GetElementModelShape();
        if (!pModelShape)
            return void(Warn(L"pModelShape为空"));
        const IGraphicsElementShape* const shape = pModelShape->GetGraphicsElementShape();
        if (!shape)
            return void(Warn(L"pGraphicsElementShape为空"));
        Box3d box;
        shape->GetBox(box);
        box.Translate((points.UsedStartPoint + points.UsedEndPoint - points.StartPoint - points.EndPoint) * 0.5);
        const Vector3d own = points.EndPoint - points.StartPoint;
        const Vector3d used = points.UsedEndPoint - points.UsedStartPoint;
        const auto getFactor = [](double from, double to) {
            return MathUtils::IsZero(from, Constants::DOUBLE_EPS) || MathUtils::IsZero(to, Constants::DOUBLE_EPS) ? 1.0 : std::abs(to / from);
        };
        box.ScaleBasedOnCenterPoint(getFactor(own.GetX(), used.GetX()), getFactor(own.GetY(), used.GetY()), getFactor(own.GetZ(), used.GetZ()));
        viewShape->SetBox(box);
    }

    void MepCurveRegenGRepUtils::CreateRiserPipeAndConduitViewSpecificGRep(GRepNodeIdManager* ids, IGraphicsElementShape* shape, const IMepCurve* curve,
                                                                           const IModelView* view)
    {
        if (!ids)
            return void(Warn(L"pGRepNodeIdManager为空"));
        if (!shape)
            return void(Warn(L"opGRep为空"));
        if (!curve)
            return void(Warn(L"pMepCurve为空"));
        if (!view)
            return void(Warn(L"pModelView为空"));
        const OwnerPtr<IPlane> opBottomPlane = view->GetWorkPlane();
        if (!opBottomPlane)
            return void(Warn(L"opBottomPlane为空"));
        const Coordinate3d plane = opBottomPlane->GetCoordinate3d();
        const Vector3d centre = MepCurveGeometryUtils::GetCanSeePoint(view, curve);
        double diameter = curve->GetDiameter();
        if (view->GetDetailLevel() == 2)
            shape->AddChild(MepCurveGeometryUtils::CreateCrossLinesGNodeGroup(ids, plane, centre, diameter));
        else if (MathUtils::IsZero(view->GetViewScale(), Constants::DOUBLE_EPS))
            return void(Warn(L"viewScale为0"));
        else
            diameter = 1 / view->GetViewScale();
        const IPipe* const pipe = ObjectCast<IPipe>(curve);
        shape->AddChild(pipe ? MepCurveGeometryUtils::CreatePipeVerticalGNodeGroup(ids, view, pipe, centre, diameter)
                             : MepCurveGeometryUtils::CreateVerticalCircleGNodeGroup(ids, plane, centre, diameter));
    }
} // namespace tavo
