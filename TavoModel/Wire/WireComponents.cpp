/*
 * Gives a wire's element its behaviour when it is copied, pasted, moved, regenerated and shown in
 * views. The components find the Wire on their owner element and hand changes of place to
 * Wire::Transform. Moving first asks what the ends are connected to, because a device or a riser
 * that stays behind holds the wire. Pasting on another storey also looks for the views at the new
 * height and fits a riser into the storeys there. In views a riser appears as a symbol, other
 * wires as lines through their points.
 */
#include "TavoModel/Wire/WireComponents.h"

#include <algorithm>

#include "RukView/ModelViewUtils.h"
#include "TavoModel/Graphics/DetailLevels.h"
#include "TavoModel/MepCurve/MepCurveCalculators.h"
#include "TavoModel/MepElement/ElementObject.h"
#include "TavoModel/Wire/WireCalculators.h"
#include "TavoModel/Wire/WireGraphics.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/IMepNetworkUpdater.h"
#include "TavoModelInterface/LinkedModelView.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoModelViewUtils.h"
#include "TavoModelInterface/TavoTransformContext.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/Copying.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(WireCopyPasteComponent)
    ZUND_REGISTER_CLASS(WireCopyStrategyComponent)
    ZUND_REGISTER_CLASS(WireCustomizableParameterBehavior)
    ZUND_REGISTER_CLASS(WireParameterGroupBehavior)
    ZUND_REGISTER_CLASS(WireRegenerationComponent)
    ZUND_REGISTER_CLASS(WireTransformationComponent)
    ZUND_REGISTER_CLASS(WireViewSpecificShapeComponent)

    namespace
    {
        // --- copies on another storey ---

        // The lowest one that isn't below the given view's, so much higher.
        const ruk::ILevel* FindLevelAbove(const IModelView& view, double distance)
        {
            // With levels at 0, 3 and 6 and a view at 0, a distance of 3 finds the level at 3, a
            // distance of 3.5 the one at 6, and a distance of 7 none. The search takes the first
            // hit, so it needs the levels from low to high.
            const double wanted = TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(&view) + distance;
            const std::vector<ruk::ILevel*> levels = ruk::LevelUtils::GetStoreyLevelsFromLowToHigh(view.GetDocument());
            const auto level = std::ranges::find_if(
                levels, [&](const ruk::ILevel* each) { return !MathUtils::IsLessThan(each->GetElevation(), wanted, TavoConstants::TavoLengthTolerance); });
            return level != levels.end() ? *level : nullptr;
        }

        // That level's plan, or the view itself where it has none; null without such a level.
        const IModelView* FindPlanAbove(const IModelView* view, double distance)
        {
            if (!view)
                return nullptr;
            const ruk::ILevel* const level = FindLevelAbove(*view, distance);
            if (!level)
                return Warn(L"pNewLevel为空");
            const std::vector<IModelView*> views = IModelView::GetAllModelViews(view->GetDocument());
            const auto plan = std::ranges::find_if(views, [&](const IModelView* each) {
                return ruk::DrelModelViewUtil::IsPlanOrCeilingView(each) &&
                       MathUtils::IsEqual(TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(each), level->GetElevation(), Constants::DOUBLE_EPS);
            });
            // A level without a plan doesn't stop the paste: the wire then goes up but stays
            // assigned to its former view.
            return plan != views.end() ? *plan : view;
        }

        // The storeys above may have other heights than those that a copied riser comes from.
        void FitIntoStoreys(Wire& riser, double distance)
        {
            std::vector<WireFloor> floors;
            for (const IModelView* const plan : riser.GetFloorPlans())
                if (const ruk::ILevel* const level = FindLevelAbove(*plan, distance))
                {
                    // A plan at 3 copied up by 6 would stand at 9. If the next level lies at 9.5,
                    // the entry is a height of 9 and a rise of 0.5. Plans with no level above are
                    // left out.
                    const double height = TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(plan) + distance; // to which it was moved
                    floors.push_back({height, level->GetElevation() - height});
                }
            // The riser serves as its own former wire, since it has already been moved by the
            // distance and the heights above are counted after that move.
            riser.RiseWithFloors(floors, riser);
        }

        // Holds the document and an id instead of the wire, which is looked up again in every
        // call.
        class WirePasteHelper final : public IPasteHelper
        {
        public:
            WirePasteHelper(IDocument* document, const ElementId& elementId) : m_pDocument(document), m_elementId(elementId) {}

            bool TranslateAlongZDirection(const IPasteMoveContext& context) override
            {
                Wire* const wire = FindObjectOn<Wire>(m_pDocument->GetElement(m_elementId));
                if (!wire)
                    return false;
                const double distance = context.GetVerticalDistance();
                const IModelView* const base = FindPlanAbove(wire->FindModelView(wire->GetModelViewId()), distance);
                const IModelView* const target = wire->IsVerticalWire() ? FindPlanAbove(wire->FindModelView(wire->GetTargetModelViewId()), distance) : nullptr;
                // Both views are looked up before the wire is moved, so a storey without a level
                // above leaves the wire where it was. Move comes last in the condition because it
                // is the only part that changes anything.
                if (!base || (wire->IsVerticalWire() && !target) || !Move({0, 0, distance}))
                    return false;
                // This reads the plans from which the riser was copied and adds the distance
                // itself, so it must run before the view ids are replaced.
                if (target)
                    FitIntoStoreys(*wire, distance);
                wire->SetModelViewId(base->GetElementId());
                // The storey is derived from the base view, as in Wire::Initialize, and has to
                // change along with it.
                wire->SetBuildingStoreyId(ruk::DrelModelViewUtil::GetWorkLevelId(base));
                if (target)
                    wire->SetTargetModelViewId(target->GetElementId());
                return true;
            }

            // The height stays the same, so the views and the storey need no change.
            bool TranslateInXYPlane(const IPasteMoveContext& context) override { return Move({context.GetXYOffset(), 0}); }

        private:
            bool Move(const Vector3d& move)
            {
                // Goes straight to the wire, without the question about connected elements that
                // WireTransformationComponent asks.
                Wire* const wire = FindObjectOn<Wire>(m_pDocument->GetElement(m_elementId));
                return wire && wire->Transform(Matrix4d::MakeTranslate(move));
            }

            IDocument* m_pDocument;
            ElementId m_elementId;
        };

        // --- moving ---

        // What both ends are connected to.
        std::vector<const IConnector*> GetPartners(const Wire& wire)
        {
            std::vector<const IConnector*> partners;
            // Only the ends count. What is connected to a riser's connectors between them isn't
            // listed and so doesn't hold the riser.
            for (const int32_t end : {0, 1})
                if (const IConnector* const connector = wire.GetConnectorManager()->GetConnectorById(end))
                    std::ranges::copy(connector->GetAllConnectedConnectors(), std::back_inserter(partners));
            return partners;
        }

        bool IsOnRiser(const IConnector& partner)
        {
            const IWire* const wire = TavoAndZundElementConverter::ToWire(partner.GetOwnerElement());
            return wire && wire->IsVerticalWire();
        }

        // The reason is optional, as Translate and Rotate ask without wanting a text. The result
        // is false, so that callers can return it directly.
        bool Refuse(std::wstring* reason, const wchar_t* text)
        {
            if (reason)
                *reason = text;
            return false;
        }

        // Why the wire can't go where it goes; null when all that it is connected to goes along.
        template <class IsMoved>
        const wchar_t* FindHold(const Wire& wire, const IsMoved& isMoved)
        {
            for (const IConnector* const partner : GetPartners(wire))
            {
                const IElement* const element = partner->GetOwnerElement();
                // Ids are compared only within the wire's own document. A partner in a linked
                // document thus never counts as moved, even if an element with the same id moves
                // here.
                if (element->GetDocument() == wire.GetDocument() && isMoved(element->GetElementId()))
                    continue;
                if (TavoAndZundElementConverter::ToMepInstance(element))
                    return L"与电气设备相连，且相连的设备不在移动列表中，导线不能进行移动";
                // Other wires don't hold this one: joined ends follow each other by
                // WireEndCalculator.
                if (IsOnRiser(*partner))
                    return L"与竖直导线相连，且相连的竖直导线不在移动列表中，导线不能进行移动";
            }
            return nullptr;
        }
    } // namespace

    // --- copying ---

    OwnerPtr<IPasteHelper> WireCopyPasteComponent::GetPasteHelper() const
    {
        if (!m_pOwnerElement)
            return Warn(L"pElement为空");
        return std::make_unique<WirePasteHelper>(m_pOwnerElement->GetDocument(), m_pOwnerElement->GetElementId());
    }

    void WireCopyStrategyComponent::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        MepCurveCopyStrategyComponent::Report(context, reporter);
        // A copy goes on referring to these instead of getting copies of them. On another storey
        // the paste helper then replaces the views and the storey, but not the conduit type.
        if (const Wire* const wire = FindObjectOn<Wire>(m_pOwnerElement))
            for (const ElementId& id : {wire->GetModelViewId(), wire->GetTargetModelViewId(), wire->GetConduitTypeId(), wire->GetBuildingStoreyId()})
                reporter.ReportToKeep(id);
    }

    // --- parameters ---

    bool WireParameters::SetNativeParameter(const IParameter* parameter, std::wstring*)
    {
        if (!parameter)
            return Warn(L"pParameter为空");
        Wire* const wire = FindObjectOn<Wire>(GetOwnerElement());
        if (!wire)
            return false;
        // No value is stored here; the wire is only marked, so that whatever depends on its
        // independent parameters is updated.
        wire->MarkIndependentParameterUpdateRdId();
        return true;
    }

    // --- regeneration ---

    void WireRegenerationComponent::GetCalculators(ICalculatorCollection* calculators) const
    {
        const Wire* const wire = FindObjectOn<Wire>(m_OwnerElement);
        IDocument* const document = wire ? m_OwnerElement->GetDocument() : nullptr;
        if (!document)
            return;
        IMepNetworkUpdater* const updater = IMepNetworkUpdater::Get(document);
        if (!updater)
            return void(Warn(L"pMepNetworkUpdater为空"));
        // The drawing is kept up to date in any case, whereas the calculators below are added only
        // when the updater wants them for this element.
        calculators->AddCalculator(std::make_unique<WireGRepCalculator>(document, m_OwnerElement->GetElementModelShape()->GetGraphicsShapeRdId()), false);
        if (!updater->IsCalculatorNeedOpen(m_OwnerElement))
            return;
        calculators->AddCalculator(std::make_unique<WireVerticesCalculator>(document, wire->GetVerticesRdId()), false);
        calculators->AddCalculator(MepCurveSystemTypeCodeChangeCalculator::Create(document, wire->GetMepSystemChangeRdId()), false);
        if (!wire->IsVerticalWire()) // wires follow risers, never the other way round
            for (const int32_t end : {0, 1})
                if (const IConnector* const partner = wire->FindPartner(end); partner && TavoAndZundElementConverter::ToWire(partner->GetOwnerElement()))
                    calculators->AddCalculator(std::make_unique<WireEndCalculator>(document, wire->GetVerticesRdId(end)), false);
    }

    // --- moving ---

    bool WireTransformationComponent::Translate(const IElementMoveContext& context)
    {
        // The vertical part is dropped, so a move by (2, 1, 5) becomes (2, 1, 0). A change of
        // storey goes through the paste helper, which replaces the views as well.
        const Vector3d& move = context.GetMoveVector();
        return CanBeMoved(&context, nullptr) && Transform(Matrix4d::MakeTranslate({move.GetX(), move.GetY(), 0}));
    }

    bool WireTransformationComponent::CanBeMoved(const IElementMoveContext* context, std::wstring* reason) const
    {
        const Wire* const wire = FindObjectOn<Wire>(static_cast<const IElement*>(m_OwnerElement));
        if (!wire)
            return false;
        // Without a context nothing counts as moved, so a connected device or riser holds the
        // wire.
        const wchar_t* const hold = FindHold(*wire, [&](const ElementId& id) { return context && context->IsElementMoved(id); });
        return !hold || Refuse(reason, hold);
    }

    // Stricter than moving: a connected device or riser refuses the rotation even if it would turn
    // along, and a riser itself can't be rotated at all.
    bool WireTransformationComponent::CanBeRotated(std::wstring* reason) const
    {
        const Wire* const wire = FindObjectOn<Wire>(static_cast<const IElement*>(m_OwnerElement));
        if (!wire)
            return false;
        if (wire->IsVerticalWire())
            return Refuse(reason, L"竖直导线不能进行旋转");
        for (const IConnector* const partner : GetPartners(*wire))
        {
            if (TavoAndZundElementConverter::ToMepInstance(partner->GetOwnerElement()))
                return Refuse(reason, L"与电气设备相连，导线不能进行旋转");
            if (IsOnRiser(*partner))
                return Refuse(reason, L"与竖直导线相连，导线不能进行旋转");
        }
        return true;
    }

    bool WireTransformationComponent::Rotate(const Vector3d& point, const Vector3d& axis, double angle)
    {
        if (!CanBeRotated())
            return false;
        // A tilted axis would lift the points out of their plan. The zero vector is ruled out
        // first, as it has no direction to compare.
        if (axis.IsZero(Constants::DOUBLE_EPS) || !Vector3dUtils::IsParallel(Vector3d::UnitZ, axis, Constants::DOUBLE_EPS))
            return Warn(L"只允许绕Z轴方向旋转");
        return Transform(Matrix4d::MakeRotate(point, axis, angle));
    }

    bool WireTransformationComponent::Transform(const Matrix4d& matrix)
    {
        Wire* const wire = FindObjectOn<Wire>(m_OwnerElement);
        // There is no move context here, so the shared transform context tells which elements go
        // along.
        const auto isTransformed = [](const ElementId& id) { return TavoTransformContext::Get().IsTransformElementId(id); };
        if (wire && matrix.IsMirror() && FindHold(*wire, isTransformed))
            return false; // those that are moved or turned were asked before
        return wire && wire->Transform(matrix);
    }

    // --- views ---

    const IModelView& WireViewSpecificShapeComponent::GetShownView(const IModelView* view) const
    {
        // Without a linked view the given one is dereferenced, so it mustn't be null; both callers
        // check that first.
        const IModelView* const linkedView = GetLinkedModelView(m_OwnerElement, view);
        return linkedView ? *linkedView : *view;
    }

    bool WireViewSpecificShapeComponent::IsVisibleInModelView(const IModelView* view) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        // Leaves the wire null in any view but a plan or ceiling view, so the next check hides it
        // there.
        const Wire* const wire = ruk::DrelModelViewUtil::IsPlanOrCeilingView(view) ? FindObjectOn<Wire>(static_cast<const IElement*>(m_OwnerElement)) : nullptr;
        if (!wire || !m_OwnerElement->GetElementStatus()->IsVisible())
            return false;
        const IModelView* const base = wire->FindModelView(wire->GetModelViewId());
        if (!base)
            return false;
        const IModelView& shownView = GetShownView(view);
        if (!wire->IsVerticalWire())
        {
            // The levels are compared, not the views, so a plan and a ceiling view of the same
            // level both show the wire. A base view without a level shows it nowhere.
            const ruk::ILevel* const level = TavoModelViewUtils::GetLevelOfPlanOrCeilingModelView(base);
            return level && level == TavoModelViewUtils::GetLevelOfPlanOrCeilingModelView(&shownView);
        }
        const IModelView* const target = wire->FindModelView(wire->GetTargetModelViewId());
        if (!target)
            return false;
        // A riser may lead downwards, so the base isn't always the lower one. The list form of
        // minmax returns copies, which outlive the temporary list.
        const auto [low, high] =
            std::minmax({TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(base), TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(target)});
        const double elevation = TavoModelViewUtils::GetElevationOfPlanOrCeilingModelView(&shownView);
        // Both ends are included: a riser from 0 to 6 shows in plans at 0, 3 and 6, but not at 9.
        return low <= elevation && elevation <= high;
    }

    OwnerPtr<IGraphicsElementShape> WireViewSpecificShapeComponent::CreateViewSpecificElementShape(const IModelView* view) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        const Wire* const wire = FindObjectOn<Wire>(static_cast<const IElement*>(m_OwnerElement));
        if (!wire)
            return nullptr;
        // Risers branch off before the tests of view type and detail level, so those apply only to
        // the other wires. The symbol is made for the linked view where there is one.
        if (wire->IsVerticalWire())
            return CreateRiserSymbol(*wire, GetShownView(view));
        if (view->GetViewType() == IModelView::View3DViewType || view->GetDetailLevel() == FineDetail)
            return nullptr;
        return wire->CreateGRepByVertices(wire->GetViewVertices(view, nullptr, nullptr));
    }
} // namespace tavo
