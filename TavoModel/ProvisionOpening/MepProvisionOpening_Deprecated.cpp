/*
 * Builds an opening as a generic element of its own and draws its body: a solid for the void
 * category, a tube for the casing category. Create fills and checks the data, makes the element,
 * places it, attaches the regeneration component and draws once. Later that component hands out a
 * calculator, with the element's place as input and its graphics shape as output, which calls the
 * same RegenGRep. Drawing needs the owner element, its position and its category, so it can't come
 * earlier in Create.
 */
#include "TavoModel/ProvisionOpening/MepProvisionOpening_Deprecated.h"

#include <algorithm>

#include "TavoModel/ElementPosition/PlaceInputs.h"
#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModel/MepElement/ElementObject.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/TavoCalculatorBase.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IGenericElement.h"
#include "ZundModel/IGraphicsStyleManager.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(MepProvisionOpening_Deprecated)
    ZUND_REGISTER_CLASS(ProvisionOpeningRegeneration)

    namespace
    {
        OwnerPtr<IPolyCurve> CreateRectangle(double width, double height)
        {
            const double x = width / 2;
            const double y = height / 2;
            // Runs counter-clockwise around the origin and repeats the first corner to close the
            // loop: 100 by 60 gives (-50, -30), (50, -30), (50, 30), (-50, 30), (-50, -30).
            return IPolyCurve::Create(std::vector<Vector2d>{{-x, -y}, {x, -y}, {x, y}, {-x, y}, {-x, -y}});
        }

        OwnerPtr<IPolyCurve> CreateCircle(double diameter)
        {
            std::vector<OwnerPtr<ICurve2d>> circle;
            circle.push_back(IArc2d::Create(Vector2d(), diameter / 2, 0, 2 * Constants::MATH_PI, true));
            return IPolyCurve::Create(std::move(circle));
        }

        // Hides the edges and takes them out of snapping. RegenGRep calls it for round sections
        // only, so the edges of a box stay visible.
        void SetEdgesInvisible(IGraphicsBRepBody& body)
        {
            for (int i = 0; i < body.GetEdgeCount(); ++i)
            {
                IGraphicsBRepEdge* const edge = body.GetEdge(i);
                edge->SetDisplayState(GraphicsDisplayState::Hidden);
                edge->SetIsSnappable(false);
                edge->SetIsEdgeSnappable(false);
            }
        }

        class ProvisionOpeningGRepCalculator final : public TavoCalculatorBase
        {
        public:
            using TavoCalculatorBase::TavoCalculatorBase;
            void ReportInputDataIds(std::vector<RegenDataId>* ids) const override
            {
                // What ReportPlace adds is the whole input; without a target the list stays as it
                // came.
                if (const IElement* const element = GetTarget())
                    ReportPlace(*element, ids);
            }
            void Execute() override
            {
                if (auto* const opening = FindObjectOn<MepProvisionOpening_Deprecated>(GetTarget()))
                    opening->RegenGRep();
            }
            std::wstring GetCalculatorName() const override { return L"ProvisionOpeningGRepCalculator"; }
        };
    } // namespace

    MepProvisionOpening_Deprecated* MepProvisionOpening_Deprecated::Create(const MepProvisionOpeningInput& input)
    {
        if (!input.Document)
            return Warn(L"input.Document为空");
        auto created = std::make_unique<MepProvisionOpening_Deprecated>();
        MepProvisionOpening_Deprecated* const opening = created.get();
        opening->SetSectionType(static_cast<int32_t>(input.SectionType)); // a refused value leaves what a new opening has
        // The setters normalize, so (0, 0, 5) is stored as (0, 0, 1). No owner is set yet, so they
        // mark no regeneration data.
        opening->SetDirection(input.LengthDirection);
        opening->SetUpDirection(input.SectionHeightDirection);
        opening->SetLength(input.Length);
        opening->SetDiameter(input.Diameter);
        opening->SetWidth(input.Width);
        opening->SetHeight(input.Height);
        // Tests the stored directions, not the input: a zero length direction was refused above
        // and counts here as the default (1, 0, 0). No element exists yet, so there is nothing to
        // undo.
        if (!Vector3dUtils::IsPerpendicular(opening->m_Direction, opening->m_UpDirection, TavoConstants::TavoAngleRadianTolerance))
            return Warn(L"孔洞截面的高度方向要和孔洞长度方向垂直");

        IElement* const pElement = IGenericElement::Create(input.Document, std::move(created), GetClassId().GetGuid(), input.CategoryUid, input.CreationOption);
        if (!pElement)
            return Warn(L"创建IGenericElement失败");
        // From here on a failure must take the new element out of the document again, which the
        // guard does unless Complete is reached.
        CreationGuard guard(pElement);
        pElement->GetElementStatus()->SetStatusFlag(input.StatusFlag);
        if (!MepElementPositionUtils::CreatePoint3dOnPositionSingleAssociatedPlanePosition(pElement, input.AssociatedPlaneId, input.Offset, input.Position))
            return Warn(L"创建pProvisionOpening失败");
        pElement->SetElementRegenerationComponent(std::make_unique<ProvisionOpeningRegeneration>());
        // The component only supplies calculators for later, so the first body is made by this
        // direct call. It returns nothing: an opening for which no body can be built is still
        // created.
        opening->RegenGRep();
        opening->Regenerate();
        guard.Complete();
        return opening;
    }

    void MepProvisionOpening_Deprecated::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        if (m_OwnerElement)
            ElementUtils::UpdateForWeakParentDeletion(m_OwnerElement, deletedIds);
        else
            Warn(L"IElement为空");
    }

    void MepProvisionOpening_Deprecated::ReportParents(IElementParentReporter& reporter) const
    {
        if (!m_OwnerElement)
            return void(Warn(L"IElement为空"));
        // Both calls are needed: this one reports the element's own parents, the next the ids of
        // curves and structures.
        ElementUtils::ReportParents(m_OwnerElement, reporter);
        ProvisionOpeningObject::ReportParents(reporter);
    }

    OwnerPtr<IBody> MepProvisionOpening_Deprecated::CreateVoid(const Coordinate3d& section) const
    {
        // With length 100 and additional length 40 the body starts 20 before the section's origin
        // and is 140 long, so it ends at 120.
        const Vector3d start = section.GetOrigin() - m_Direction * (m_AdditionalLength / 2);
        const double length = m_Length + m_AdditionalLength;
        if (m_SectionType == SectionType::Round)
            return QoBodyBuilder::CreateSolidCylinder(start, start + m_Direction * length, m_Diameter / 2);
        // The cuboid is given by a corner, so the centre of the section moves back by half the
        // width and half the height.
        const Vector3d corner = start - section.GetX() * (m_Width / 2) - section.GetY() * (m_Height / 2);
        return QoBodyBuilder::CreateSolidCuboid(Coordinate3d(corner, section.GetX(), section.GetY()), {m_Width, m_Height, length});
    }

    // A tube. Null when its wall leaves no hole.
    OwnerPtr<IBody> MepProvisionOpening_Deprecated::CreateCasing(const Coordinate3d& section) const
    {
        const bool isRound = m_SectionType == SectionType::Round;
        const double walls = 2 * m_Thickness;
        // The wall counts on both sides, and the smaller side of a rectangle decides. With
        // thickness 2, a diameter of 100 leaves a hole of 96, while a diameter of 4 leaves 0 and
        // gives null.
        if ((isRound ? m_Diameter : std::min(m_Width, m_Height)) - walls <= Constants::DOUBLE_EPS)
            return nullptr;
        const OwnerPtr<IPolygon> profile = IPolygon::Create();
        profile->AddLoop((isRound ? CreateCircle(m_Diameter) : CreateRectangle(m_Width, m_Height)).get());
        // The second loop lies inside the first and becomes the hole of the tube.
        profile->AddLoop((isRound ? CreateCircle(m_Diameter - walls) : CreateRectangle(m_Width - walls, m_Height - walls)).get());
        // The limits are distances along the direction, -20 and 120 for the default lengths, which
        // is the same span as that of the void.
        return QoBodyBuilder::CreateExtrudeBody(section, profile.get(), m_Direction, -m_AdditionalLength / 2, m_Length + m_AdditionalLength / 2);
    }

    void MepProvisionOpening_Deprecated::RegenGRep()
    {
        // Tested again because each direction has its own setter, and neither compares its value
        // with the other direction.
        if (!Vector3dUtils::IsPerpendicular(m_Direction, m_UpDirection, TavoConstants::TavoAngleRadianTolerance))
            return void(Warn(L"孔洞方向不正确"));
        // X is up cross direction, so that X cross Y gives the direction back: up (0, 0, 1) and
        // direction (1, 0, 0) give X = (0, 1, 0). CreateVoid relies on this to extend its cuboid
        // the right way.
        const Coordinate3d section(GetPositionPoint(), m_UpDirection.Cross(m_Direction), m_UpDirection);
        const Guid category = GetCategoryUid().GetGuid();
        OwnerPtr<IBody> opBody;
        if (category == TavoCategoryUniIdentities::BICU_PROVISION_VOID_OPENING.GetGuid())
            opBody = CreateVoid(section);
        else if (category == TavoCategoryUniIdentities::BICU_PROVISION_CASING_OPENING.GetGuid())
            opBody = CreateCasing(section);
        // Reached for a category that is neither of the two, and for a casing whose wall fills it.
        // The shape already on the element then stays.
        if (!opBody)
            return void(Warn(L"opBody为空"));

        OwnerPtr<IGraphicsBRepBody> graphics = IGraphicsBRepBody::Create(std::move(opBody));
        if (m_SectionType == SectionType::Round)
            SetEdgesInvisible(*graphics);
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        shape->SetElementId(GetElementId());
        shape->SetIsEdgeSnappable(true);
        shape->AddChild(std::move(graphics));
        if (const IGraphicsStyleManager* const styles = GetDocument()->GetGraphicsStyleManager())
            shape->SetGraphicsStyleId(styles->GetGraphicsStyleIdByCategoryUid(GetCategoryUid()));
        m_OwnerElement->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
    }

    void ProvisionOpeningRegeneration::GetCalculators(ICalculatorCollection* calculators) const
    {
        // Names the graphics shape as what the calculator produces; the inputs come from its
        // ReportInputDataIds.
        const RegenDataId output = m_pOwnerElement->GetElementModelShape()->GetGraphicsShapeRdId();
        calculators->AddCalculator(std::make_unique<ProvisionOpeningGRepCalculator>(m_pOwnerElement->GetDocument(), output), false);
    }
} // namespace tavo
