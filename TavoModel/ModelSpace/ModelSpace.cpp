/*
 * Builds a region as a body extruded from its outline and keeps the two alike through later edits.
 * Height, level and transformation changes all end in SetShape, which makes the new body first and
 * stores outline, base and height only if that worked. It then marks the body's regeneration id
 * and the grips, which is how the drawing learns of the change. TakeOutlineOfBody runs the other
 * way, from body to outline, when the space is given its element.
 */
#include "TavoModel/ModelSpace/ModelSpace.h"

#include <algorithm>

#include "RukView/ILevel.h"
#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/ModelSpace/ModelSpaceComponent.h"
#include "TavoModel/ModelSpace/ModelSpaceParamentersCustomizer.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoConstants.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::ModelSpace)

namespace tavo
{
    namespace
    {
        // Gives null for an outline that is no valid loop, so callers have to test the result
        // before they store anything.
        OwnerPtr<IBody> CreateSpaceBody(const std::vector<Vector2d>& points, double baseElev, double height)
        {
            const OwnerPtr<IPolyCurve> opPolyCurve = IPolyCurve::Create(points);
            if (!opPolyCurve)
                return Warn(L"opPolyCurve为空");
            // The curve is closed here and not the list, so callers may pass an outline with or
            // without a repeated last point.
            if (!opPolyCurve->IsClosed())
                opPolyCurve->Close();
            // Written as a negation so that a NaN height is turned away too; the test of the sum
            // catches a base or a height that isn't finite.
            if (!opPolyCurve->IsValidLoop() || !(height > Constants::DOUBLE_EPS) || !std::isfinite(baseElev + height))
                return nullptr;
            const OwnerPtr<IPolygon> opPolygon = IPolygon::Create();
            opPolygon->AddLoop(opPolyCurve.get());
            return QoBodyBuilder::CreateExtrudeBody(Coordinate3d(), opPolygon.get(), Vector3d::UnitZ, baseElev, baseElev + height);
        }

        // Of one end, in the order of the outline.
        std::vector<Vector3d> GetCorners(const IBody& body)
        {
            std::vector<Vector3d> corners;
            // One point for each edge: a face with four edges gives four corners and no closing
            // fifth. Without the face the list is empty, which the caller must test before it uses
            // front().
            if (const IFace* const top = body.GetFace(1))
                for (const IEdge* const edge : top->GetEdges())
                    corners.push_back(edge->GetCurve()->GetStartPoint());
            return corners;
        }
    } // namespace

    ModelSpace* ModelSpace::Create(const ModelSpaceInput& input)
    {
        if (!input.Document)
            return Warn(L"input.pDoc为空");
        auto opSpaceBody = std::make_unique<ModelSpace>();
        // Kept because ownership moves into the element on the next line, while the fields are
        // still to be filled.
        ModelSpace* const created = opSpaceBody.get();
        IGenericElement* const pGenericElement = IGenericElement::Create(input.Document, std::move(opSpaceBody), GetClassId().GetGuid(),
                                                                         TavoCategoryUniIdentities::BICU_SPACE, input.CreationOption);
        if (!pGenericElement)
            return Warn(L"pGenericElement非法!");
        // From here on an early return takes the new element back out of the document; only
        // Complete() lets it stay.
        CreationGuard guard(pGenericElement);
        pGenericElement->GetBasicInformation()->SetImplementationUid(GetImplementationUid());
        pGenericElement->SetElementRegenerationComponent(std::make_unique<ModelSpaceRegenerationComponent>());
        pGenericElement->SetElementPositionPoints(std::make_unique<ModelSpacePositionPoints>());
        pGenericElement->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<ModelSpaceParamentersCustomizer>());
        pGenericElement->SetElementTransformationComponent(std::make_unique<ModelSpaceTransformationComponent>());
        pGenericElement->SetElementDeletionComponent(std::make_unique<ModelSpaceDeletionComponent>());
        pGenericElement->SetElementCopyStrategyComponent(std::make_unique<ModelSpaceCopyStrategyComponent>());
        created->m_StrName = input.StrName;
        created->m_StandardArea = input.StandardArea;
        // Follows the components because SetShape looks up the grips through the element. The
        // level isn't set in this method, so m_LevelId keeps its default until SetLevelId or
        // StandOnLevel is called.
        if (!created->SetShape(input.PtList, input.BaseElev, input.Height))
            return nullptr;
        guard.Complete();
        return created;
    }

    bool ModelSpace::SetOwnerElement(IElement* element)
    {
        // Has to come with the body already in place to have an effect on the outline; a space
        // without one passes through unchanged.
        m_OwnerElement = element;
        TakeOutlineOfBody();
        return true;
    }

    // In documents of earlier versions the body alone was turned and lifted.
    void ModelSpace::TakeOutlineOfBody()
    {
        // The body that the stored numbers describe, for comparison with the one that is stored.
        // If there is no body, or the numbers make none, the outline is left alone.
        const OwnerPtr<IBody> described = m_Body ? CreateSpaceBody(m_PtList, m_BaseElev, m_Height) : nullptr;
        if (!described)
            return;
        const auto isEqual = [](const Vector3d& a, const Vector3d& b) { return Vector3dUtils::IsEqual(a, b, TavoConstants::TavoLengthTolerance); };
        const std::vector<Vector3d> corners = GetCorners(*m_Body);
        const auto isTilted = [&](const Vector3d& corner) { return !isEqual(corner, Vector3d(corner.Vec2d(), corners.front().GetZ())); };
        // The test for empty comes first because isTilted reads corners.front(). A tilted body
        // can't be told as outline, base and height, so it is left as it is; equal corners mean
        // there is nothing to take over.
        if (corners.empty() || std::ranges::any_of(corners, isTilted) || std::ranges::equal(corners, GetCorners(*described), isEqual))
            return;
        // Read before the list is cleared, so that a list of five points for a rectangle is again
        // one of five and the grips keep their numbers.
        const bool isStoredClosed = GetCornerCount() < m_PtList.size();
        m_PtList.clear();
        for (const Vector3d& corner : corners)
            m_PtList.push_back(corner.Vec2d());
        if (isStoredClosed)
            m_PtList.push_back(corners.front().Vec2d());
        // The corners may be those of the upper end, so the base comes from the box. The height
        // stays, as turning and lifting don't alter it.
        m_BaseElev = m_Body->GetBox().GetMinPoint().GetZ();
    }

    // --- shape ---

    size_t ModelSpace::GetCornerCount() const
    {
        // The comparison is exact. Five points that end at the first count as four corners; a
        // single point counts as one.
        return m_PtList.size() > 1 && m_PtList.front() == m_PtList.back() ? m_PtList.size() - 1 : m_PtList.size();
    }

    bool ModelSpace::SetShape(std::vector<Vector2d> points, double baseElev, double height)
    {
        // Nothing is written before the body exists, so a refused shape leaves the space as it
        // was. The points come by value, which lets SetHeight pass m_PtList itself.
        OwnerPtr<IBody> body = CreateSpaceBody(points, baseElev, height);
        if (!body)
            return Warn(L"body为空");
        FieldForWrite(this, m_PtList) = std::move(points);
        m_BaseElev = baseElev;
        m_Height = height;
        AssignField(this, m_Body, std::move(body));
        MarkBodyRdId();
        // Each grip depends on the outline, the base or the height, so all are marked. The count
        // is read after the new outline is stored and is that of the new shape.
        IElementPositionPoints* const grips = m_OwnerElement ? m_OwnerElement->GetElementPositionPoints() : nullptr;
        for (int i = 0; grips && i < grips->GetControlPointCount(); ++i)
            grips->MarkControlPointRdId(i);
        return true;
    }

    bool ModelSpace::SetHeight(double height)
    {
        // The base stays and the top moves. The size is tested first, so a bad height is reported
        // as such and not as a failed body.
        return IsSectionSize(height, L"高度不能小于0") && SetShape(m_PtList, m_BaseElev, height);
    }

    bool ModelSpace::Transform(const Matrix4d& matrix)
    {
        // The vertical must stay vertical; turning about Z, moving and mirroring pass.
        if (Vector3dUtils::TransformVector(Vector3d::UnitZ, matrix).Vec2d().GetLength() > Constants::DOUBLE_EPS)
            return Warn(L"模型空间不能倾斜");
        std::vector<Vector2d> points;
        for (const Vector2d& point : m_PtList)
            points.push_back(Vector3dUtils::TransformPoint(Vector3d(point, m_BaseElev), matrix).Vec2d());
        // Both ends are carried over because a mirror can swap them: base 0 and height 3000,
        // mirrored at Z = 0, give 0 and -3000, hence base -3000 and height 3000.
        const double bottom = Vector3dUtils::TransformPoint({0, 0, m_BaseElev}, matrix).GetZ();
        const double top = Vector3dUtils::TransformPoint({0, 0, m_BaseElev + m_Height}, matrix).GetZ();
        return SetShape(std::move(points), std::min(bottom, top), std::fabs(top - bottom));
    }

    bool ModelSpace::StandOnLevel(const ElementId& id)
    {
        const ruk::ILevel* const pLevel = ruk::LevelUtils::GetLevelById(GetDocument(), id);
        if (!pLevel)
            return RefuseValue(WrongLevel);
        // The level is stored only after the move has worked, so a refused shape leaves the former
        // level in place.
        return SetShape(m_PtList, pLevel->GetElevation(), m_Height) && AssignField(this, m_LevelId, id);
    }

    double ModelSpace::GetArea() const
    {
        // Adds up twice the signed area of a fan of triangles from the first point. A rectangle of
        // 4000 by 3000 gives 12000000 twice, and 24000000 / 2000000 is 12 square metres. A
        // repeated last point adds zero, and fabs makes the direction of the outline irrelevant.
        double sum = 0;
        for (size_t i = 1; i + 1 < m_PtList.size(); ++i)
        {
            const Vector2d a = m_PtList[i] - m_PtList[0], b = m_PtList[i + 1] - m_PtList[0];
            sum += a.GetX() * b.GetY() - a.GetY() * b.GetX();
        }
        return std::fabs(sum) / 2000000;
    }

    void ModelSpace::SetStandardArea(double area)
    {
        AssignField(this, m_StandardArea, area);
        MarkBodyRdId(); // the colour of the area shows how far it is off
    }

    // --- regeneration, parents, panel ---

    bool ModelSpace::MarkBodyRdId()
    {
        return MarkElementRdId(m_OwnerElement, GetBodyRdId());
    }

    RegenDataId ModelSpace::GetBodyRdId() const
    {
        static const int s_Kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"Body", L"ModelSpace");
        return GetElementRdId(m_OwnerElement, s_Kind);
    }

    void ModelSpace::ReportParents(IElementParentReporter& reporter) const
    {
        if (!m_OwnerElement)
            return void(Warn(L"IElement为空"));
        ElementUtils::ReportParents(m_OwnerElement, reporter);
        // Weak, as the shape is stored in the space itself and can do without the level.
        reporter.ReportWeak(m_LevelId);
    }

    const NativeParameterTable<ModelSpace>& ModelSpace::GetParameters()
    {
        // Writes go through StandOnLevel and SetHeight, so a change in the panel is checked and
        // rebuilds the body. The offset definition carries the height here.
        static constexpr NativeParameter<ModelSpace> rows[]{
            {GetParamDef_ReferenceLevelParameter, ParameterStorageType::ElementId, ParameterProcessType::Type3, true, ReadValue<&ModelSpace::GetLevelId>,
             WriteValue<&ModelSpace::StandOnLevel>},
            {GetParamDef_OffsetParameter, ParameterStorageType::Double, ParameterProcessType::Type3, true, ReadValue<&ModelSpace::GetHeight>,
             WriteValue<&ModelSpace::SetHeight>},
        };
        static constexpr NativeParameterTable<ModelSpace> table(rows);
        return table;
    }
} // namespace tavo
