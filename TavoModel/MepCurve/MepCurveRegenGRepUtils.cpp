/*
 * Builds the graphics that a curve shows in the model and works out where its ends lie in 2D once
 * fittings are connected. RegenModelGRep either has the kind draw a shape for this curve alone
 * through CreateShape, with ends moved to the fittings, or places a reference to a shape shared by
 * all curves with the same key. AddSectionAlong lays out bodies and middle lines for three detail
 * levels. GetSectionFrame orients rectangular bodies and shared shapes alike, so both follow the
 * same rule for which way is up.
 */
#include "TavoModel/MepCurve/MepCurveRegenGRepUtils.h"

#include "TavoModel/Graphics/DetailLevels.h"
#include "TavoModel/Graphics/MepCurveVisibilityFilter.h"
#include "TavoModel/MepCurve/MepCurveGeometryUtils.h"
#include "TavoModel/MepElement/DebugModes.h"
#include "TavoModel/MepInstance/InstanceViewSpecificShapeUtils.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/Family.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        // A diameter above zero makes a cylinder, anything else a box of width by height. The box
        // takes its direction from the curve's own ends in points, and only its origin and length
        // from start and end.
        OwnerPtr<IGraphicsBRepBody> CreateSectionBody(const IMepCurve& curve, GRepNodeIdManager& ids, const MepCurve2dConnectedPoints& points,
                                                      const Vector3d& start, const Vector3d& end)
        {
            const double diameter = curve.GetDiameter();
            const bool isRound = diameter > 0;
            OwnerPtr<IGraphicsBRepBody> opBRepBody =
                isRound ? TavoGraphicsNodeUtils::CreateCylinder(start, end, diameter / 2)
                        : MepCurveRegenGRepUtils::CreateRectangularBRepBody(
                              curve.GetWidth(), curve.GetHeight(), MepCurveRegenGRepUtils::GetSectionFrame(points, start), Vector3dUtils::Distance(start, end));
            if (!opBRepBody)
                return Warn(L"opBRepBody为空");
            opBRepBody->SetGraphicsNodeId(ids.GetNextNodeId(GRepNodeIdManager::BodyKind));
            ids.SetGraphicsBRepBodyNodeIds(opBRepBody.get(), true);
            ids.SimplifyBodyFace(&curve, opBRepBody.get());
            if (isRound)
            {
                opBRepBody->SetArcDiscreteAccuracy(TavoDiscretizeUtils::GetAngleDiscreteEpsilon(diameter));
                MepCurveGeometryUtils::AdjustEdgeVisibility(opBRepBody.get());
            }
            return opBRepBody;
        }

        // The shape that all curves of one key share, put where this one runs.
        OwnerPtr<IGraphicsElementShape> CreateReferenceToSharedShape(const MepCurveKind& kind, IGraphicsElementShapeHolderManager& holders, IDocument* document,
                                                                     const MepCurve2dConnectedPoints& points)
        {
            // The key must tell apart everything the shape depends on, its length included, as a
            // holder found by it is used without comparing.
            OwnerPtr<IGraphicsElementShapeHolderKey> key = kind.CreateHolderKey();
            if (!key)
                return Warn(L"newGRepHolderKey为空");
            ElementId holderId = holders.GetGraphicsElementShapeHolderId(key.get());
            if (!holderId.IsValid())
            {
                // The shared shape is built in local space, from the origin along Z, with Y as up
                // where the kind has one. A run from (1000, 0, 0) to (4000, 0, 0) becomes one from
                // (0, 0, 0) to (0, 0, 3000). GetSectionFrame then gives Y x Z = X and Z x X = Y,
                // the local axes themselves, so the turning and moving is left to the reference's
                // matrix.
                const Vector3d end(0, 0, Vector3dUtils::Distance(points.StartPoint, points.EndPoint));
                const std::optional<Vector3d> up = points.SectionUp ? std::optional(Vector3d::UnitY) : std::nullopt;
                OwnerPtr<IGraphicsElementShape> shared = MepCurveRegenGRepUtils::CreateShape(kind, document, {Vector3d(), end, up});
                if (!shared)
                    return nullptr;
                holderId = holders.CreateGraphicsElementShapeHolder(std::move(key), std::move(shared));
            }
            OwnerPtr<IGraphicsElementShapeReference> reference =
                IGraphicsElementShapeReference::Create(holderId, MepCurveRegenGRepUtils::GetSectionFrame(points, points.StartPoint).GetWorldMatrix());
            if (!reference)
                return Warn(L"opGRepReference创建失败");
            OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
            shape->AddChild(std::move(reference));
            return shape;
        }
    } // namespace

    // SectionUp need not be at right angles to the run, as the height axis is computed anew from
    // direction and width. For a run along X with up Z, width is Z x X = Y and height is X x Y =
    // Z. Up must not be parallel to the run, since the cross product would then be zero.
    Coordinate3d MepCurveRegenGRepUtils::GetSectionFrame(const MepCurve2dConnectedPoints& points, const Vector3d& origin)
    {
        const Vector3d direction = points.EndPoint - points.StartPoint;
        if (!points.SectionUp)
            return Coordinate3d(origin, direction);
        const Vector3d width = points.SectionUp->Cross(direction);
        return Coordinate3d(origin, width, direction.Cross(width));
    }

    // If the kind fails, the half-filled shape is dropped with its owner, so the caller gets a
    // finished shape or null.
    OwnerPtr<IGraphicsElementShape> MepCurveRegenGRepUtils::CreateShape(const MepCurveKind& kind, IDocument* document, const MepCurve2dConnectedPoints& points)
    {
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        GRepNodeIdManager ids(shape.get(), document);
        return kind.AddGraphics(*shape, ids, points) ? std::move(shape) : nullptr;
    }

    // The new shape is set only as the last step, so each earlier false leaves the element with
    // its present graphics.
    bool MepCurveRegenGRepUtils::RegenModelGRep(IMepCurve& curve, const MepCurveKind& kind)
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
        MepCurve2dConnectedPoints points(curve.GetStartPoint(), curve.GetEndPoint(), kind.GetSectionUp());
        if (MathUtils::IsZero(Vector3dUtils::Distance(points.StartPoint, points.EndPoint), Constants::DOUBLE_EPS))
            return false; // keeps what it has

        OwnerPtr<IGraphicsElementShape> shape;
        // A transient curve never gets to the shared branch, so it creates no holder in the
        // document. Ends moved by fittings belong to one curve and not to a key, hence they are
        // looked up only here. The lookup's result isn't needed: false can simply mean that no end
        // moved.
        if (curve.IsTransient() || !kind.IsShapeShared() || DisableShareGRepForMEPElements.IsOn)
        {
            GetMepCurve2dConnectedConnectorPoints(L"BMVI_BaseLevel", std::as_const(curve).GetConnectorManager(), points, true, true);
            shape = CreateShape(kind, document, points);
        }
        else
            shape = CreateReferenceToSharedShape(kind, *pHolderManager, document, points);
        if (!shape)
            return false;
        // These go on the outer shape, which is this curve's own even when the geometry below it
        // is shared.
        shape->SetElementId(owner->GetElementId());
        shape->SetIsEdgeSnappable(true);
        shape->SetGraphicsStyleId(pStyleMgr->GetGraphicsStyleIdByCategoryUid(curve.GetCategoryUid()));
        pElementModelShape->SetGraphicsElementShape(std::move(shape));
        return true;
    }

    // The fine level runs between the curve's own ends, medium and coarse between the used ones,
    // which fittings may have moved. When addFineBody is given, it replaces the standard body at
    // the fine level only. A failure stops the levels after it, but nodes already added stay in
    // the shape, so the caller must then discard it.
    bool MepCurveRegenGRepUtils::AddSectionAlong(const IMepCurve& curve, int bodyDetailLevel, IGraphicsElementShape& shape, GRepNodeIdManager& ids,
                                                 const MepCurve2dConnectedPoints& points, const std::function<bool()>& addFineBody)
    {
        const auto add = [&](int level, VisibilityType levels, const Vector3d& start, const Vector3d& end) {
            // Levels from bodyDetailLevel upwards have a body. This also decides the tag of the
            // middle line: beside a body it is marked as a centre line, alone it is not.
            const bool hasBody = level >= bodyDetailLevel;
            if (level == FineDetail && addFineBody)
            {
                if (!addFineBody())
                    return false;
            }
            else if (hasBody)
            {
                OwnerPtr<IGraphicsBRepBody> body = CreateSectionBody(curve, ids, points, start, end);
                if (!body)
                    return false;
                AddGraphicsNodeOfVisibilityType(&shape, std::move(body), levels);
            }
            AddGraphicsNodeOfMiddleLine(&ids, &shape, start, end, levels, GraphicsDisplayState::Normal, hasBody);
            return true;
        };
        return add(FineDetail, VisibilityType::Fine, points.StartPoint, points.EndPoint) &&
               add(MediumDetail, VisibilityType::Medium, points.UsedStartPoint, points.UsedEndPoint) &&
               add(CoarseDetail, VisibilityType::Coarse, points.UsedStartPoint, points.UsedEndPoint);
    }

    // The frame's origin is the middle of the section, while the cuboid starts from a corner,
    // hence the half steps back. With unit axes, width 400 and height 200, the corner lies 200
    // back along X and 100 back along Y.
    OwnerPtr<IGraphicsBRepBody> MepCurveRegenGRepUtils::CreateRectangularBRepBody(double width, double height, const Coordinate3d& frame, double length)
    {
        const Vector3d corner = frame.GetOrigin() - frame.GetX() * (width / 2) - frame.GetY() * (height / 2);
        return IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCuboid(Coordinate3d(corner, frame.GetX(), frame.GetY()), {width, height, length}));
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
        // The filter has to be set before the move below, as node is empty afterwards.
        MepVisibilityFilterUtils::SetVisibilityFilterOfGRepNodeForViewDetail(node.get(), std::make_unique<MepCurveVisibilityFilter>(), levels);
        shape->AddChild(std::move(node));
    }

    // False is not always an error: an open end, or a partner whose owner isn't an instance, just
    // means that the curve keeps its own end. The out pointer must not be null, and its content
    // counts only on true.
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
        // When the transition is inverse in this view, the position comes through its opposite
        // connector. 1 - id swaps 0 and 1, so this relies on a transition's connectors having
        // these two ids.
        if (fitting && FittingPartTypeUtils::IsTransitionFitting(fitting) && InstanceViewSpecificShapeUtils::IsTransitionInverseIn2D(viewKey, fitting, points))
        {
            const IConnectorManager* const pConnectorManager = fitting->GetConnectorManager();
            if (!pConnectorManager)
                return Warn(L"pConnectorManager指针无效");
            return InstanceViewSpecificShapeUtils::GetConnectedConnector2dCoordinate(pConnectorManager->GetConnectorById(1 - partner->GetConnectorId()), *out,
                                                                                     viewKey);
        }
        *out = partner->Get2dCoordinate(viewKey);
        // A join replaces the proxy passed in; with no proxy at all the frame stays as it is.
        if (connector->IsConnectedViaElementJoin()) // the partner lies where its own document is linked
            proxy = ObjectCast<ILinkElementProxy>(connector->GetConnectedElementViaElementJoin());
        if (proxy)
            out->Transform(ConnectorUtils::GetLinkedDatasetToHostDatasetLatestTransformMat(proxy));
        return true;
    }

    // True means that at least one end took its place from a fitting. If the start's fitting
    // answers (50, 0, 0) and the other end is open, UsedStartPoint becomes (50, 0, 0),
    // UsedEndPoint is set to EndPoint, and the result is true. An end that isn't asked for keeps
    // the used point it had.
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
        // Both results are stored first, as a direct || would skip the end once the start had
        // moved.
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
        // Shifts the box by the distance between the two midpoints. With own ends at 0 and 1000 on
        // X and used ends at 100 and 1000, the shift is 50 and the factor below is 900 / 1000 =
        // 0.9, so a box from 0 to 1000 goes to 50 to 1050 and then to 100 to 1000.
        box.Translate((points.UsedStartPoint + points.UsedEndPoint - points.StartPoint - points.EndPoint) * 0.5);
        const Vector3d own = points.EndPoint - points.StartPoint;
        const Vector3d used = points.UsedEndPoint - points.UsedStartPoint;
        // On an axis across the run the extent is zero; 1.0 keeps the box's thickness there and
        // avoids dividing by zero. The absolute value keeps the factor positive when the used run
        // points the other way.
        const auto getFactor = [](double from, double to) {
            return MathUtils::IsZero(from, Constants::DOUBLE_EPS) || MathUtils::IsZero(to, Constants::DOUBLE_EPS) ? 1.0 : std::abs(to / from);
        };
        box.ScaleBasedOnCenterPoint(getFactor(own.GetX(), used.GetX()), getFactor(own.GetY(), used.GetY()), getFactor(own.GetZ(), used.GetZ()));
        viewShape->SetBox(box);
    }
} // namespace tavo
