/*
 * Connects MEP systems with regeneration, copying and changes of their type. The regeneration
 * component registers the calculators, which find their system again through the owner id in their
 * regeneration data id. One calculator draws a box around the members, another reports dependence
 * on the system type. The type change handler restyles the members and marks the same type id that
 * the second calculator reports as input, which is how a new type reaches it.
 */
#include "TavoModel/MepSystem/MepSystemComponents.h"

#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/MepSystem/MepSystemMembers.h"
#include "TavoModel/MepSystem/SystemBoxes.h"
#include "TavoModelInterface/IMepCalculatorController.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundGeometry/Body.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IGraphicsStyleManager.h"
#include "ZundModel/TypeChange.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepSystemRegenerationComponent)
ZUND_REGISTER_CLASS(tavo::MepSystemCopyStrategyComponent)

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    void MepSystemRegenerationComponent::GetCalculators(ICalculatorCollection* calculators) const
    {
        if (!m_OwnerElement)
            return void(Warn(L"pMepSystemElement为空"));
        IDocument* const pDoc = m_OwnerElement->GetDocument();
        if (!pDoc)
            return void(Warn(L"pDoc为空"));
        const IMepCalculatorController* const pCalcController = IMepCalculatorController::Get(pDoc);
        if (!pCalcController)
            return void(Warn(L"pCalcController is null"));
        // In modes 2 and 3 no calculators are added, so neither the box nor the system's own
        // values are regenerated through this component.
        if (pCalcController->GetMode() == 2 || pCalcController->GetMode() == 3)
            return;
        const IMepSystem* const pMepSystem = Converter::ToMepSystem(std::as_const(m_OwnerElement));
        if (!pMepSystem)
            return void(Warn(L"pMepSystem为空"));
        // The id of the shape is what the box calculator is registered to produce.
        const RegenDataId graphics = m_OwnerElement->GetElementModelShape()->GetGraphicsShapeRdId();
        calculators->AddCalculator(std::make_unique<MepSystemGRepCalculator>(pDoc, graphics), false);
        pMepSystem->AddCalculators(calculators);
        calculators->AddCalculator(std::make_unique<MepSystemTypeCodeChangeCalculator>(pDoc, pMepSystem->GetMepSystemTypeCodeUpdateRdId()), false);
    }

    void MepSystemCopyStrategyComponent::Report(const ICopyContext&, ICopyStrategyReporter& reporter) const
    {
        if (!m_pOwnerElement)
            return void(Warn(L"m_pOwnerElement为空"));
        // The type is reported before the system itself is looked up, so it is kept even if that
        // lookup fails.
        reporter.ReportToKeep(m_pOwnerElement->GetBasicInformation()->GetTypeId());
        const IElementModelShape* const modelShape = m_pOwnerElement->GetElementModelShape();
        if (const IGraphicsElementShape* const shape = modelShape->GetGraphicsElementShape())
        {
            std::set<ElementId> ids;
            // Collected in a set, so an element that the graphics refer to several times is
            // reported once.
            shape->CollectReferencedElementIds(ids);
            for (const ElementId& id : ids)
                reporter.ReportToKeep(id);
        }
        const IMepSystem* const pMepSystem = Converter::ToMepSystem(std::as_const(m_pOwnerElement));
        if (!pMepSystem)
            return void(Warn(L"pMepSystem为空"));
        // Members are reported for reset, unlike the type and the elements the graphics refer to.
        for (const ElementId& id : pMepSystem->GetElementIds())
            reporter.ReportToReset(id);
    }

    IElement* MepSystemCalculator::GetTarget() const
    {
        // The id holds the owner, not a pointer, so the element is looked up on each call and may
        // be null.
        return GetDocument() ? GetDocument()->GetElement(GetRegenDataId().OwnerElementId) : nullptr;
    }

    RegenDataId MepSystemCalculator::GetTypeRdId(const IElement* system)
    {
        // Created once and shared, so that the id marked in FollowType equals the one reported as
        // input by the type calculator. With different kinds a change of type would not reach it.
        static const int s_Kind = IRegeneratorDataIdCreator::CreateRegenDataId(L"Type", L"MepSystem");
        return GetElementRdId(system, s_Kind);
    }

    // Warns and returns null if the element is gone or is no system; the calculators here then
    // simply stop.
    const IMepSystem* MepSystemCalculator::GetSystem() const
    {
        const IElement* const pMepSystemElement = GetTarget();
        if (!pMepSystemElement)
            return Warn(L"pMepSystemElement为空");
        const IMepSystem* const pMepSystem = Converter::ToMepSystem(pMepSystemElement);
        if (!pMepSystem)
            return Warn(L"pMepSystem为空");
        return pMepSystem;
    }

    // --- the box around the members ---

    // Whatever changes the box is marked as a change of the members.
    void MepSystemGRepCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        if (const IMepSystem* const system = GetSystem())
            ids->push_back(system->GetElementIdsRdId());
    }

    void MepSystemGRepCalculator::Execute()
    {
        const IMepSystem* const system = GetSystem();
        if (!system)
            return;
        // Without the boxes, or without a box to draw, the method ends early and the present
        // graphics stay as they are.
        SystemBoxes* const boxes = SystemBoxes::Get(GetDocument());
        const std::optional<Box3d> box = boxes ? boxes->GetBoxToDraw(*system) : std::nullopt;
        if (!box) // a system that is written has its members looked through again
            return;
        // The cuboid starts at the lowest corner and extends along the axes by the size of the
        // box. From (1, 2, 0) to (4, 6, 3) that is a body of 3 by 4 by 3 placed at (1, 2, 0).
        OwnerPtr<IGraphicsBRepBody> opBodyNode =
            IGraphicsBRepBody::Create(QoBodyBuilder::CreateSolidCuboid(Coordinate3d(box->GetMinPoint(), Vector3d::UnitX, Vector3d::UnitY), box->GetSize()));
        if (!opBodyNode)
            return void(Warn(L"opBodyNode为空"));
        OwnerPtr<IGraphicsElementShape> opGRep = IGraphicsElementShape::Create(GraphicsRenderLayer::Transient);
        opGRep->AddChild(std::move(opBodyNode));
        // The box is only an aid, so the cursor must not catch on it or its edges.
        opGRep->SetIsSnappable(false);
        opGRep->SetIsEdgeSnappable(false);
        opGRep->SetDisplayState(GraphicsDisplayState::Auxiliary);
        // The style comes from the system's category, not from its type, so a change of type
        // leaves the look of the box alone.
        opGRep->SetGraphicsStyleId(GetDocument()->GetGraphicsStyleManager()->GetGraphicsStyleIdByCategoryUid(system->GetCategoryUid()));
        // The target can't be null here, since GetSystem has already found the system through it.
        GetTarget()->GetElementModelShape()->SetGraphicsElementShape(std::move(opGRep));
    }

    // --- changes of the type ---

    void MepSystemTypeCodeChangeCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const IMepSystem* const system = GetSystem();
        if (!system)
            return;
        const IMepSystemType* const pTypeElement = system->GetSystemType();
        if (!pTypeElement)
            return void(Warn(L"pTypeElement为空"));
        // Two causes: the code of the present type changes, or the system is given another type.
        // The first id belongs to the type the system has when this is called, so the second is
        // needed to notice a switch.
        ids->insert(ids->end(), {pTypeElement->GetSystemTypeCodeChangeRdId(), GetTypeRdId(system->GetElement())});
    }

    namespace
    {
        // The members take the style of the new type where they had that of the former one.
        const class MepSystemTypeChange final : public TypeChangeHandler
        {
            // The system already has its new type at this point, which is why the former one is
            // passed in.
            void FollowType(IElement& element, const IElement& formerType) const override
            {
                const IMepSystem* const system = Converter::ToMepSystem(&std::as_const(element));
                if (!system)
                    return;
                const IMepSystemType* const former = Converter::ToMepSystemType(&formerType);
                const IMepSystemType* const type = system->GetSystemType();
                // A missing type on either side counts as a default style id.
                MepSystemMembers::ChangeStyle(element, former ? former->GetGraphicsStyleId() : ElementId(), type ? type->GetGraphicsStyleId() : ElementId());
                // Marked even if no member changed its style, because the type calculator depends
                // on the type and not on the styles.
                MarkElementRdId(&element, MepSystemCalculator::GetTypeRdId(&element));
            }
        } s_TypeChange;
    } // namespace
} // namespace tavo
