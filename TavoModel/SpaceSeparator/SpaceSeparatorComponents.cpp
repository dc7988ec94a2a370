/*
 * Carries out what a separator element does beyond holding its data: it supplies the drawing
 * calculator, the shape for plan views, moves, copying and a read-only length. The components work
 * on their owner element and take the geometry from its position. A move changes that position and
 * marks the element as transformed, which is an input of the drawing calculator. The offset and
 * snap components at the end are not installed by SpaceSeparator::Create.
 */
#include "TavoModel/SpaceSeparator/SpaceSeparatorComponents.h"

#include "RukView/ModelViewUtils.h"
#include "TavoModel/MepElement/ElementObject.h"
#include "TavoModel/MepElement/ValueRefusal.h"
#include "TavoModel/SpaceSeparator/SpaceSeparator.h"
#include "TavoModel/SpaceSeparator/SpaceSeparatorCalculators.h"
#include "TavoModelInterface/LinkedModelView.h"
#include "TavoModelInterface/ParameterDefinitions.h"
#include "TavoModelInterface/TavoElementUtils.h"
#include "ZundGeometry/Algorithms.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IGraphicsStyleManager.h"

using namespace zund;

namespace tavo
{
    ZUND_REGISTER_CLASS(SpaceSeparatorRegenerationComponent)
    ZUND_REGISTER_CLASS(SpaceSeparatorViewSpecificShapeComponent)
    ZUND_REGISTER_CLASS(SpaceSeparatorPositionPoints)
    ZUND_REGISTER_CLASS(SpaceSeparatorTransformationComponent)
    ZUND_REGISTER_CLASS(SpaceSeparatorCopyPasteComponent)
    ZUND_REGISTER_CLASS(SpaceSeparatorCopyStrategyComponent)
    ZUND_REGISTER_CLASS(SpaceSeparatorParametersCustomizer)
    ZUND_REGISTER_CLASS(SpaceSeparatorParameterGroupBehavior)
    ZUND_REGISTER_CLASS(SpaceSeparatorOffsetComponent)
    ZUND_REGISTER_CLASS(SpaceSeparatorSnapComponent)

    namespace
    {
        bool IsLength(const UniIdentity& definitionUid)
        {
            return definitionUid == GetParamDef_LengthParameter()->GetUid();
        }
    } // namespace

    // --- regeneration and views ---

    void SpaceSeparatorRegenerationComponent::GetCalculators(ICalculatorCollection* calculators) const
    {
        if (!m_pOwnerElement)
            return void(Warn(L"m_pOwnerElement为空"));
        const IElementModelShape* const pElementModelShape = m_pOwnerElement->GetElementModelShape();
        if (!pElementModelShape)
            return void(Warn(L"pElementModelShape为空"));
        // The calculator is tied to the regen id of the model shape, the very shape that RegenGRep
        // replaces.
        calculators->AddCalculator(std::make_unique<SpaceSeparatorGRepCalculator>(m_pOwnerElement->GetDocument(), pElementModelShape->GetGraphicsShapeRdId()),
                                   false);
    }

    bool SpaceSeparatorViewSpecificShapeComponent::IsVisibleInModelView(const IModelView* view) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        if (view->GetViewType() != IModelView::PlanViewType)
            return false;
        if (!m_pOwnerElement)
            return Warn(L"pOwnerElement为空");
        if (!m_pOwnerElement->GetElementStatus()->IsVisible())
            return false;
        const IModelView* const shownView = GetLinkedModelView(m_pOwnerElement, view);
        if (!shownView)
            return false;
        const ElementId levelId = ruk::DrelModelViewUtil::GetWorkLevelId(shownView);
        // A view without a valid work level shows each separator that got this far. Otherwise the
        // level must be the separator's own plane: with its plane at id 7, a view of level 7 shows
        // it and a view of level 8 does not.
        return !levelId.IsValid() || levelId == IElementPosition::GetAssociatedPlaneId(m_pOwnerElement);
    }

    OwnerPtr<IGraphicsElementShape> SpaceSeparatorViewSpecificShapeComponent::CreateViewSpecificElementShape(const IModelView* view) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        if (view->GetViewType() != IModelView::PlanViewType)
            return nullptr;
        const OwnerPtr<ICurve3d> line = TavoElementUtils::GetPositionCurve(m_pOwnerElement);
        if (!line)
            return Warn(L"pSpaceSeparatorCurve为空");
        const IModelView* const shownView = GetLinkedModelView(m_pOwnerElement, view);
        const OwnerPtr<IPlane> opPlane = shownView ? shownView->GetWorkPlane() : nullptr;
        if (!opPlane)
            return Warn(L"opPlane为空");
        // The curve may lie off the view's work plane, so it is projected onto that plane before
        // it is drawn.
        const OwnerPtr<ICurve3d> opCurve = AlgorithmProject::ProjectReturnCurve3d(line.get(), opPlane.get());
        if (!opCurve)
            return Warn(L"opCurve为空");
        OwnerPtr<IGraphicsElementShape> shape = IGraphicsElementShape::Create(GraphicsRenderLayer::Model);
        shape->AddChild(IGraphicsCurve3d::Create(opCurve.get()));
        Box3d box;
        // The box is read from the shape and stored back on it; this follows AddChild so that the
        // curve is counted in.
        shape->GetBox(box);
        shape->SetBox(box);
        shape->SetElementId(m_pOwnerElement->GetElementId());
        const IDocument* const pDocument = m_pOwnerElement->GetDocument();
        if (!pDocument)
            return Warn(L"pDocument为空");
        // Without a style manager the shape is still returned, only with no style set, whereas
        // RegenGRep gives up in that case.
        if (const IGraphicsStyleManager* const styles = pDocument->GetGraphicsStyleManager())
            shape->SetGraphicsStyleId(styles->GetGraphicsStyleIdByCategoryUid(m_pOwnerElement->GetBasicInformation()->GetCategoryUid()));
        return shape;
    }

    // --- dragging and moving ---

    int SpaceSeparatorPositionPoints::GetDataKind() const
    {
        static const int dataKind = CreateDataKind(L"SpaceSeparatorPositionPoints");
        return dataKind;
    }

    bool SpaceSeparatorTransformationComponent::Translate(const IElementMoveContext& context)
    {
        const Vector3d& move = context.GetMoveVector();
        // Height is dropped: a move of (5, 2, 3) becomes (5, 2, 0). A purely vertical move becomes
        // the identity, which Transform reports as done without touching the position.
        return Transform(Matrix4d::MakeTranslate({move.GetX(), move.GetY(), 0}));
    }

    // Applies the matrix to the position as it stands; only Translate removes the vertical part.
    bool SpaceSeparatorTransformationComponent::Transform(const Matrix4d& matrix)
    {
        if (!m_pOwnerElement)
            return Warn(L"pOwnerElement为空");
        IElementPosition* const pElementPostion = m_pOwnerElement->GetElementPosition();
        if (!pElementPostion)
            return Warn(L"pElementPostion为空");
        if (matrix.IsIdentity())
            return true;
        if (!pElementPostion->Transform(matrix))
            return false;
        // Marked only after the position took the matrix. The drawing calculator has the
        // transformed id among its inputs, so this leads to the redraw; the identity case above
        // returns before it.
        MarkTransformedRdId(m_pOwnerElement);
        return true;
    }

    // --- copying ---

    void SpaceSeparatorCopyStrategyComponent::Report(const ICopyContext& context, ICopyStrategyReporter& reporter) const
    {
        if (!m_pOwnerElement)
            return void(Warn(L"pOwnerElement为空"));
        ReportKeptElements(*m_pOwnerElement, context, reporter);
        if (const IGraphicsStyleOverride* const styles = m_pOwnerElement->GetGraphicsStyleOverride())
            reporter.ReportToKeep(styles->GetOverrideStyleId());
    }

    // --- parameters ---

    OwnerPtr<IParameter> SpaceSeparatorParametersCustomizer::GetNativeParameter(int definitionId) const
    {
        // Null means that no separator was found on the element; a definition other than length
        // gives an invalid parameter instead, so callers can tell the two apart.
        const SpaceSeparator* const separator = FindObjectOn<SpaceSeparator>(m_pOwnerElement);
        if (!separator)
            return nullptr;
        const UniIdentity uid = IParameterDefinitionLibrary::GetUidOfId(definitionId);
        if (!IsLength(uid))
            return IParameter::CreateInvalidParameter();
        OwnerPtr<IParameter> opParameter =
            IParameter::CreateParameter(separator->GetDocument(), ParameterStorageType::Double, {.Flag3 = true}, uid, ParameterProcessType::Type4);
        // Computed from the curve at each call, so it follows each change of the position; with no
        // curve it is 0.0.
        opParameter->SetValueAsDouble(separator->GetSpaceSeparatorLength());
        return opParameter;
    }

    bool SpaceSeparatorParametersCustomizer::SetNativeParameter(const IParameter* parameter, std::wstring* error)
    {
        // Cleared first, so no text of an earlier call stays behind when the result is false
        // without a reason.
        if (error)
            error->clear();
        // No parameter, or one other than length, gives false with the error left empty. Length
        // goes to WriteOrTellWhy, whose writer does nothing but refuse with OnlyShown.
        return parameter && IsLength(parameter->GetParameterDefinitionUid()) && WriteOrTellWhy(error, [] { return RefuseValue(OnlyShown); });
    }

    void SpaceSeparatorParametersCustomizer::ReportParameterDefinitions(std::vector<int>* definitionIds) const
    {
        if (!definitionIds)
            return void(Warn(L"pParamDefUids为空"));
        definitionIds->push_back(IParameterDefinitionLibrary::GetIdOfUid(GetParamDef_LengthParameter()->GetUid()));
    }

    bool SpaceSeparatorParametersCustomizer::IsParameterModifiable(int definitionId) const
    {
        if (!m_pOwnerElement)
            return Warn(L"OwnerElement为空");
        return !IsLength(IParameterDefinitionLibrary::GetUidOfId(definitionId)) && m_pOwnerElement->GetElementStatus()->IsModifiable();
    }

    void SpaceSeparatorParameterGroupBehavior::AdjustParameterGroup(const std::vector<ParameterGroup>& groups, std::vector<ParameterGroup>& adjusted) const
    {
        adjusted.clear();
        // Starts the one group of the result with a single empty slot and keeps a reference to it.
        // The reference stays good because adjusted is not grown again.
        OwnerPtr<IParameter>& length = adjusted.emplace_back(L"尺寸标注", std::vector<OwnerPtr<IParameter>>(1)).second.front();
        // Searches all groups and takes over nothing but length: from a group with length and x
        // and a group with y comes one group holding a clone of length. If length occurs twice the
        // last one wins, and if it is missing the slot stays null.
        for (const ParameterGroup& group : groups)
            for (const OwnerPtr<IParameter>& parameter : group.second)
                if (parameter && IsLength(parameter->GetParameterDefinitionUid()))
                    length = parameter->Clone();
    }

    // --- of stored documents ---

    std::vector<OwnerPtr<ICurve3d>> SpaceSeparatorOffsetComponent::GetListThird() const
    {
        return {};
    }

    std::vector<OwnerPtr<ICurve3d>> SpaceSeparatorOffsetComponent::GetListSixth() const
    {
        return {};
    }

    OwnerPtr<ICurve3d> SpaceSeparatorOffsetComponent::GetOffsetBaseCurve() const
    {
        const IElementPosition* const pElementPosition = m_pOwnerElement ? m_pOwnerElement->GetElementPosition() : nullptr;
        if (!pElementPosition)
            return Warn(L"pElementPosition为空");
        if (pElementPosition->GetControlPointCount() < 2)
            return Warn(L"分割符曲线定位点少于2");
        return ILine3d::Create(pElementPosition->GetPointByIndex(0), pElementPosition->GetPointByIndex(1));
    }

    bool SpaceSeparatorOffsetComponent::SetOffsetBaseCurve(int, const ICurve3d* curve)
    {
        if (!curve)
            return Warn(L"pCurve为空");
        IElementPosition* const pElementPosition = m_pOwnerElement ? m_pOwnerElement->GetElementPosition() : nullptr;
        if (!pElementPosition)
            return Warn(L"pElementPosition为空");
        IPositionGeometry* const geometry = pElementPosition->GetPositionGeometry();
        if (!geometry || !geometry->GetGeometry())
            return false;
        // Kept because the two ends are written one after the other. If the start is taken and the
        // end refused, the curve would be left with a new start and its old end; setting the
        // former geometry again undoes that.
        const OwnerPtr<IGeometry> former = OwnerCast<IGeometry>(geometry->GetGeometry()->Clone());
        if (pElementPosition->SetPointByIndex(0, curve->GetStartPoint()) && pElementPosition->SetPointByIndex(1, curve->GetEndPoint()))
            return true;
        geometry->SetGeometry(former.get());
        return false;
    }

    bool SpaceSeparatorSnapComponent::SetOwnerElement(IElement* element)
    {
        if (!element)
            return Warn(L"pOwnerElement为空");
        // Stored before the base component is asked, so the owner is set here even when the result
        // is false for want of a base component.
        m_OwnerElement = element;
        return m_BaseSnapComponent ? m_BaseSnapComponent->SetOwnerElement(element) : static_cast<bool>(Warn(L"pBaseSnapComponent为空"));
    }

    std::vector<OwnerPtr<IGeometry>> SpaceSeparatorSnapComponent::GetRemoteSnappableGeometry() const
    {
        if (!m_BaseSnapComponent)
            return Warn(L"pBaseSnapComponent为空");
        return m_BaseSnapComponent->GetRemoteSnappableGeometry();
    }
} // namespace tavo
