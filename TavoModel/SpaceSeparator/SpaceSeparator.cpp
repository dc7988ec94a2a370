/*
 * Creates separator elements, answers for their curve and length, and draws them. Create checks
 * the input, makes a generic element around a new SpaceSeparator, hangs the components on it and
 * at last gives it a position made from the curve. From then on the curve lives in the element's
 * position, so the getters and RegenGRep reach it through the owner element; the object itself
 * keeps the scheme name.
 */
#include "TavoModel/SpaceSeparator/SpaceSeparator.h"

#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/SpaceSeparator/SpaceSeparatorComponents.h"
#include "TavoModelInterface/MepElementPositionUtils.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IGraphicsStyleManager.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(SpaceSeparator)

    SpaceSeparator* SpaceSeparator::Create(SpaceSeparatorInput* input)
    {
        // These three checks come before the element exists, so a refusal here has nothing to
        // undo.
        if (!input || !input->Document)
            return Warn(L"输入文档为空");
        if (!input->Curve)
            return Warn(L"空间分割符轮曲线为空");
        if (!input->Document->GetElement(input->AssociatedPlaneId))
            return Warn(L"无效associatedPlaneId");
        IGenericElement* const element = IGenericElement::Create(input->Document, std::make_unique<SpaceSeparator>(), GetClassId().GetGuid(),
                                                                 TavoCategoryUniIdentities::BICU_SPACESEPARATOR, input->CreationOption);
        if (!element)
            return Warn(L"pGenericElement为空");
        // From here on there is an element to undo. A return before Complete, as when the position
        // cannot be made, leaves it to the guard to take the element out again.
        CreationGuard guard(element);
        element->GetElementStatus()->SetStatusFlag(input->StatusFlag);
        element->SetElementRegenerationComponent(std::make_unique<SpaceSeparatorRegenerationComponent>());
        element->SetElementViewSpecificShapeComponent(std::make_unique<SpaceSeparatorViewSpecificShapeComponent>());
        element->SetElementTransformationComponent(std::make_unique<SpaceSeparatorTransformationComponent>());
        element->SetElementCopyStrategyComponent(std::make_unique<SpaceSeparatorCopyStrategyComponent>());
        element->SetElementCopyPasteComponent(std::make_unique<SpaceSeparatorCopyPasteComponent>());
        element->SetElementPositionPoints(std::make_unique<SpaceSeparatorPositionPoints>());
        element->GetElementParameters()->SetElementParametersCustomizer(std::make_unique<SpaceSeparatorParametersCustomizer>());
        element->GetElementParameters()->SetParameterGroupOverride(std::make_unique<SpaceSeparatorParameterGroupBehavior>());

        // The object was given away to IGenericElement::Create, so the typed pointer is fetched
        // back from the element; the caller of Create gets a pointer it does not own.
        auto* const separator = ObjectCast<SpaceSeparator>(element->GetExternalObject());
        separator->SetSpaceSeparatorScheme(input->SchemeName);
        // The curve is moved out of the input, so the input must not be counted on to hold it
        // afterwards.
        if (!MepElementPositionUtils::CreateCurve3dOnMepPositionSingleAssociatedPlaneWithTwoOffsetsPosition(element, input->AssociatedPlaneId,
                                                                                                            std::move(input->Curve)))
            return Warn(L"PositionBehavior创建失败");
        guard.Complete();
        return separator;
    }

    ISpaceSeparator* SpaceSeparator::Get(IGenericElement* element)
    {
        if (!element)
            return Warn(L"pElement为空");
        IExternalObject* const pExternalObject = element->GetExternalObject();
        return pExternalObject ? ObjectCast<SpaceSeparator>(pExternalObject) : static_cast<SpaceSeparator*>(Warn(L"pExternalObject为空"));
    }

    void SpaceSeparator::ReportParents(IElementParentReporter& reporter) const
    {
        if (!m_OwnerElement)
            return void(Warn(L"pElement为空"));
        ElementUtils::ReportParents(m_OwnerElement, reporter);
    }

    void SpaceSeparator::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        if (!m_OwnerElement)
            return void(Warn(L"pElement为空"));
        ElementUtils::UpdateForWeakParentDeletion(m_OwnerElement, deletedIds);
    }

    void SpaceSeparator::SetSpaceSeparatorScheme(std::wstring name)
    {
        // The id is made once, on the first call, and shared by all separators.
        static const int dataKind = IRegeneratorDataIdCreator::CreateRegenDataId(L"SpaceSeparatorScheme", L"SpaceSeparator");
        AssignField(this, m_SpaceSeparatorScheme, std::move(name));
        // Without an owner the name is just stored. With one, the scheme's regen id is marked
        // after the write, so that whatever depends on it finds the new name.
        if (m_OwnerElement)
            MarkElementRdId(m_OwnerElement, GetElementRdId(m_OwnerElement, dataKind));
    }

    // Follows owner, position, position geometry and curve in turn, and warns and returns null at
    // the first one missing. The result belongs to the position's geometry: the caller does not
    // own it and should not keep it across a change of position.
    const ICurve3d* SpaceSeparator::GetSpaceSeparatorCurve() const
    {
        if (!m_OwnerElement)
            return Warn(L"pOwnerElement为空");
        const IElementPosition* const pElementPosition = m_OwnerElement->GetElementPosition();
        if (!pElementPosition)
            return Warn(L"pElementPosition为空");
        const IPositionGeometry* const pPositionGeometry = pElementPosition->GetPositionGeometry();
        if (!pPositionGeometry)
            return Warn(L"pPositionGeometry为空");
        const auto* const pCurve = ObjectCast<ICurve3d>(pPositionGeometry->GetGeometry());
        return pCurve ? pCurve : static_cast<const ICurve3d*>(Warn(L"pCurve为空"));
    }

    // A missing curve counts as length 0.0. A straight separator from (0, 0, 0) to (3, 4, 0) gives
    // 5.
    double SpaceSeparator::GetSpaceSeparatorLength() const
    {
        const ICurve3d* const curve = GetSpaceSeparatorCurve();
        return curve ? curve->GetLength() : 0.0;
    }

    // Rebuilds the model shape from the position curve. The new shape is handed over only at the
    // end, so each early return leaves the former shape in place.
    void SpaceSeparator::RegenGRep()
    {
        const OwnerPtr<ICurve3d> curve = TavoElementUtils::GetPositionCurve(m_OwnerElement);
        if (!curve)
            return void(Warn(L"pSpaceSeparatorCurve为空"));
        IElement* const pOwnerElement = GetOwnerElement();
        const IDocument* const pDoc = pOwnerElement->GetDocument();
        if (!pDoc)
            return void(Warn(L"pDoc为空"));
        const IGraphicsStyleManager* const pStyleManager = pDoc->GetGraphicsStyleManager();
        if (!pStyleManager)
            return void(Warn(L"pStyleManager为空"));
        OwnerPtr<IGraphicsCurve3d> line = IGraphicsCurve3d::Create(curve.get());
        line->SetIsSnappable(true);
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        shape->SetElementId(pOwnerElement->GetElementId());
        shape->SetIsSnappable(true);
        // The line is given away here, so its own settings have to be made before.
        shape->AddChild(std::move(line));
        shape->SetGraphicsStyleId(pStyleManager->GetGraphicsStyleIdByCategoryUid(TavoCategoryUniIdentities::BICU_SPACESEPARATOR));
        pOwnerElement->GetElementModelShape()->SetGraphicsElementShape(std::move(shape));
    }
} // namespace tavo
