#include "TavoModel/MepAnnotationText/TavoAnnotationText.h"

#include <algorithm>

#include "TavoModel/MepAnnotationText/MepAnnotationTextType.h"
#include "TavoModel/MepAnnotationText/TavoAnnotationRichTextBehavior.h"
#include "TavoModel/MepAnnotationText/TavoAnnotationRichTextCalculators.h"
#include "TavoModel/MepElement/CreationGuard.h"
#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModelInterface/AnnotationTextUtil.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoKeys.h"
#include "TavoModelInterface/TextParametersCustomizer.h"
#include "ZundDatabase/NdbUpgrade.h"
#include "ZundGeometry/Curves.h"
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundMath/MathUtils.h"
#include "ZundModel/Copying.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepAnnotationText)

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // The gap between the host's line and the anchor, as a share of the text's height.
        constexpr double DistanceOfNewText = 0.43;
        constexpr double DistanceFromHost = 0.45;

        void NDBUpgradeMepAnnotationTextToVersion2(const ClassId&, NdbClassSchemaChange& change)
        {
            change.AddPropertyChange(NdbRenamePropertyChange(L"StyleElementId", L"StyleElementIdDeprecate"));
        }
        const NdbClassSchemaVersion s_Version2(MepAnnotationText::GetClassId(), 2, NDBUpgradeMepAnnotationTextToVersion2);

        bool IsOnePoint(const std::vector<Vector3d>& points) // of a host that stands upright
        {
            const auto isFirst = [&](const Vector3d& point) { return Vector3dUtils::IsEqual(point, points.front(), Constants::DOUBLE_EPS); };
            return !points.empty() && std::ranges::all_of(points, isFirst);
        }

        int CreateDataKind(const wchar_t* name)
        {
            return IRegeneratorDataIdCreator::CreateRegenDataId(name, L"MepAnnotationText");
        }

        void SetUpElement(IGenericElement& element, const MepAnnotationTextInput& input)
        {
            IElementBasicInformation* const pBasic = element.GetBasicInformation();
            pBasic->SetImplementationUid(IMepAnnotationText::GetImplementationUid());
            pBasic->SetCategoryUid(input.CategoryUid);
            pBasic->SetTypeId(input.TypeId);
            element.GetElementStatus()->SetStatusFlag(input.StatusFlag);
            element.SetElementPositionPoints(std::make_unique<DrawingAnnotationTextPositionPoints>(&element));
            element.SetElementViewSpecificShapeComponent(std::make_unique<DrawingAnnotationTextViewSpecificShapeComponent>());
            if (const IElementTransformationComponent* const base = element.GetTransformationComponent())
                element.SetElementTransformationComponent(std::make_unique<DrawingAnnotationTextTransformationComponent>(
                    OwnerCast<IElementTransformationComponent>(base->GetCloneBehavior()->Clone(*base))));
            auto customizer = std::make_unique<TextParametersCustomizer>(&element, input.ModelViewId);
            customizer->SetFrameGap(input.FrameGap);
            customizer->SetFrameVisible(input.FrameVisible);
            customizer->SetTextFitType(input.TextFitType);
            element.GetElementParameters()->SetElementParametersCustomizer(std::move(customizer));
            if (ICommandBehavior* const commands = element.GetCommandBehavior())
                commands->SetCommand(ICommandBehavior::GetDoubleClickCommandType(), nullptr);
        }

        void SetUpText(MepAnnotationText& text, const MepAnnotationTextInput& input)
        {
            text.SetCharSizeChangeWithViewScale(true);
            text.SetCadStyleString(input.CadStyleString);
            text.SetCharacterSpacing(0.0);
            text.SetLineSpaceScale(0.7);
            text.SetHorizontalAnchorPointType(input.HorizontalAnchorPointType);
            text.SetVerticalAnchorPointType(input.VerticalAnchorPointType);
            text.SetHorizontalAlignmentType(input.HorizontalAlignmentType);
            text.SetVerticalAlignmentType(input.VerticalAlignmentType);
            text.SetTextAreaWidth(input.TextAreaWidth);
            text.SetTextAreaHeight(input.TextAreaHeight);
            text.SetBorderMargins(input.FrameGap, input.FrameGap, input.FrameGap, input.FrameGap);
            input.FrameVisible ? text.ShowBorder() : text.HideBorder();
            text.SetIsAutoWrap(input.TextFitType != TextFitType::NoWrap);
            text.SetWidthFactor(input.WidthFactor, nullptr);
            text.SetHostElementLocationPositions(
                AnnotationTextUtil::CalculateHostElementLocationPoints(input.Document, input.HostElementId, text.GetWorkPlaneId()));
            text.SetTextDirectionAndPosition(input.Position, DistanceOfNewText * input.TextAreaHeight / AnnotationTextUtil::GetSizeFactor(text));
            AnnotationTextUtil::UpdateTextStyle(&text, input.StyleElementId);
            text.SetIsEnableBackgroundFill(input.IsEnableBackgroundFill);
            text.SetBackgroundFillColor(input.BackgroundFillColor);
            text.SetIsBackgroundFillTransparency(input.IsBackgroundFillTransparency);
            text.SetIsEnableThemeDefaultColor(input.IsEnableThemeDefaultColor);
        }
    } // namespace

    // --- creation ---

    IMepAnnotationText* MepAnnotationText::Create(const MepAnnotationTextInput& input)
    {
        if (input.CadStyleString.empty())
            return Warn(L"input.CadStyleString为空");
        if (!input.Document)
            return Warn(L"input.Document非法");
        if (!input.Position.IsValid())
            return Warn(L"input.Position非法");
        if (!input.ModelViewId.IsValid())
            return Warn(L"input.ModelViewId非法");
        const IModelView* const pModelView = ObjectCast<IModelView>(input.Document->GetElement(input.ModelViewId));
        if (!pModelView)
            return Warn(L"pModelView为空");
        if (!pModelView->GetWorkPlaneId().IsValid())
            return Warn(L"workPlaneId无效");
        Text* const pText = Text::CreateRichText(input.Document, input.ModelViewId, input.CreationOption);
        IGenericElement* const pGenericElement = pText ? ObjectCast<IGenericElement>(pText->GetOwnerElement()) : nullptr;
        if (!pGenericElement)
            return Warn(L"pText不应该为nullptr");
        CreationGuard guard(pGenericElement);

        auto opAnnotationText = std::make_unique<MepAnnotationText>(pGenericElement, input.StyleElementId);
        MepAnnotationText* const created = opAnnotationText.get();
        pGenericElement->GetExternalDataComponent()->SetExternalData(TavoExternalDataKey::PwEntityExternalDataId, std::move(opAnnotationText));
        if (input.HostElementId.IsValid() && !created->SetHostElementId(input.HostElementId))
            return nullptr;
        created->SetWorkPlaneId(pModelView->GetWorkPlaneId());

        SetUpElement(*pGenericElement, input);
        SetUpText(*created, input);
        pText->SetHostOption(1);
        created->m_IsNew = true;
        guard.Complete();
        return created;
    }

    // --- the element and what it depends on ---

    IDrawingAnnotationText* MepAnnotationText::GetInternalText()
    {
        if (!m_pOwnerElement)
            return Warn(L"pTextElement为空");
        IGenericElement* const pOwnerElement = dynamic_cast<IGenericElement*>(m_pOwnerElement);
        if (!pOwnerElement)
            return Warn(L"pOwnerElement为空");
        if (!pOwnerElement->GetExternalObject())
            return Warn(L"externalObject为空");
        Text* const pDrawingAnnotationText = dynamic_cast<Text*>(pOwnerElement->GetExternalObject());
        if (!pDrawingAnnotationText)
            return Warn(L"pDrawingAnnotationText为空");
        return pDrawingAnnotationText;
    }

    void MepAnnotationText::ReportParents(IElementParentReporter& reporter) const
    {
        reporter.ReportWeak(m_StyleElementIdDeprecate); // the type depends on the style in force
        if (m_WorkPlaneId.IsValid())
            reporter.ReportStrong(m_WorkPlaneId);
        reporter.ReportStrong(m_HostElementId);
        if (!m_pOwnerElement)
            return void(Warn(L"pElement为空"));
        reporter.ReportStrong(m_pOwnerElement->GetBasicInformation()->GetTypeId());
        reporter.ReportWeak(GetModelViewId());
    }

    void MepAnnotationText::GetCalculators(ICalculatorCollection* calculators) const
    {
        if (!m_pOwnerElement)
            return void(Warn(L"pElement为空"));
        IDocument* const document = m_pOwnerElement->GetDocument();
        calculators->AddCalculator(std::make_unique<TavoTextUpdateByStyleCalculator>(document, GetTextStyleChangeRdId()), false);
        calculators->AddCalculator(std::make_unique<AnnotationTextHostElementMoveCalculator>(document, GetTextHostElementMovedRdId()), false);
        calculators->AddCalculator(std::make_unique<AnnotationTextScaleCalculator>(document, GetTextHostElementMovedRdId()), false);
        calculators->AddCalculator(std::make_unique<AnnotationTextContentCalculator>(document, GetTextContentChangeRdId()), false);
    }

    const MepAnnotationTextType* MepAnnotationText::FindType() const
    {
        const IElement* const type = m_pOwnerElement ? m_pOwnerElement->GetBasicInformation()->GetTypeElement() : nullptr;
        return dynamic_cast<const MepAnnotationTextType*>(Converter::ToMepAnnotationTextType(type));
    }

    const ElementId& MepAnnotationText::GetStyleElementId() const
    {
        if (!GetDocument())
            return Warn(L"pDoc为空"), ElementId::InvalidID;
        const MepAnnotationTextType* const type = FindType();
        if (!type)
            return Warn(L"pAnnotationTextStyleData为空"), ElementId::InvalidID;
        return type->GetStyleElementId();
    }

    RegenDataId MepAnnotationText::GetStyleElementIdRdId() const
    {
        if (!GetDocument())
            return Warn(L"pDoc为空");
        const MepAnnotationTextType* const type = FindType();
        return type ? type->GetStyleElementIdRdId() : GetStyleElementIdDeprecateRdId();
    }

    RegenDataId MepAnnotationText::GetTextStyleChangeRdId() const
    {
        static const int s_Kind = CreateDataKind(L"TextStyleChange");
        return {GetOwnerElementId(), s_Kind, -1};
    }

    RegenDataId MepAnnotationText::GetTextHostElementMovedRdId() const
    {
        static const int s_Kind = CreateDataKind(L"TextHostElementMoved");
        return {GetOwnerElementId(), s_Kind, -1};
    }

    RegenDataId MepAnnotationText::GetTextContentChangeRdId() const
    {
        static const int s_Kind = CreateDataKind(L"TextContentChange");
        return {GetOwnerElementId(), s_Kind, -1};
    }

    RegenDataId MepAnnotationText::GetStyleElementIdDeprecateRdId() const
    {
        static const int s_Kind = CreateDataKind(L"StyleElementIdDeprecate");
        return {GetOwnerElementId(), s_Kind, -1};
    }

    const UniIdentity& MepAnnotationText::GetOwnerCategoryUid() const
    {
        return m_pOwnerElement ? m_pOwnerElement->GetBasicInformation()->GetCategoryUid() : UniIdentity::InvalidUid;
    }

    const std::wstring& MepAnnotationText::GetOwnerName() const
    {
        static const std::wstring none;
        return m_pOwnerElement ? m_pOwnerElement->GetBasicInformation()->GetName() : none;
    }

    // --- its place ---

    bool MepAnnotationText::SetHostElementId(ElementId id)
    {
        const IDocument* const document = GetDocument();
        if (id.IsValid() && document && (!document->GetElement(id) || id == GetOwnerElementId()))
            return Warn(L"pHostElement为空");
        return AssignField(this, m_HostElementId, id);
    }

    void MepAnnotationText::SetHostElementLocationPositions(const std::vector<Vector3d>& points)
    {
        if (&points != &m_HostElementLocationPositions)
            AssignField(this, m_HostElementLocationPositions, points);
    }

    void MepAnnotationText::SetTextDirectionAndPosition(const Vector3d& point, double offset)
    {
        Text* const pText = GetInternalText();
        if (!pText)
            return void(Warn(L"pText为空"));
        const IElementPosition* const pPosition = m_pOwnerElement->GetElementPosition();
        if (!pPosition)
            return void(Warn(L"pPosition为空"));
        const Coordinate3d plane = pPosition->GetBaseCoordinate3d();
        const std::vector<Vector3d> linePoints = AnnotationTextUtil::GetPointsContainPoint(point, m_HostElementLocationPositions);
        const OwnerPtr<ILine3d> line = linePoints.size() == 2 ? ILine3d::Create(linePoints[0], linePoints[1]) : nullptr;
        if (!line)
        {
            pText->SetDirection(plane.GetX());
            return void(pText->SetAnchorPosition(ProjectOnWorkPlane(point)));
        }
        Vector3d direction = line->GetDirection();
        const double right = direction.Dot(plane.GetX());
        const bool isUpright = MathUtils::IsZero(right, Constants::DOUBLE_EPS);
        if (isUpright ? direction.Dot(plane.GetY()) < 0 : right < 0)
            direction = -direction;
        pText->SetDirection(direction);
        pText->SetAnchorPosition(AnnotationTextUtil::GetProjectPointOnCurve(line.get(), point) + plane.GetZ().Cross(direction).Normalize() * offset);
    }

    Vector3d MepAnnotationText::ProjectOnWorkPlane(const Vector3d& point) const
    {
        const IElementPosition* const position = m_pOwnerElement ? m_pOwnerElement->GetElementPosition() : nullptr;
        const Coordinate3d plane = position ? position->GetBaseCoordinate3d() : Coordinate3d();
        return plane.GetWorldPoint(Vector3d(plane.GetLocalPoint(point).Vec2d(), 0));
    }

    void MepAnnotationText::FollowHost()
    {
        const auto isSame = [](const Vector3d& a, const Vector3d& b) { return Vector3dUtils::IsEqual(a, b, Constants::DOUBLE_EPS); };
        if (std::ranges::equal(m_HostElementLocationPositions,
                               AnnotationTextUtil::CalculateHostElementLocationPoints(GetDocument(), m_HostElementId, m_WorkPlaneId), isSame))
            StandInWorkPlane();
        else
            StandBesideHost();
    }

    void MepAnnotationText::StandInWorkPlane()
    {
        SetAnchorPosition(ProjectOnWorkPlane(GetAnchorPosition()));
    }

    void MepAnnotationText::StandBesideHost()
    {
        const std::vector<Vector3d> oldPoints = m_HostElementLocationPositions;
        const std::vector<Vector3d> newPoints = AnnotationTextUtil::CalculateHostElementLocationPoints(GetDocument(), m_HostElementId, m_WorkPlaneId);
        const Vector3d anchor = GetAnchorPosition();
        const auto findOnHost = [&](const std::vector<Vector3d>& points) {
            return AnnotationTextUtil::GetNewTextPositionWhenMoveLineTargetElement(anchor, oldPoints, points);
        };
        const Vector3d position = findOnHost(newPoints);
        if (newPoints.size() >= 2)
            SetHostElementLocationPositions(newPoints);
        const bool isLaidDown = IsOnePoint(oldPoints) && !IsOnePoint(newPoints);
        if (!m_ViewIdOfOriginal.IsValid() && (isLaidDown || !AnnotationTextUtil::GetPointsContainPoint(anchor, oldPoints).empty()))
            SetTextDirectionAndPosition(position, DistanceFromHost * GetTextAreaHeight() / AnnotationTextUtil::GetSizeFactor(*this));
        else // it stands free, or off the host's ends: from there it keeps its distance
            SetAnchorPosition(ProjectOnWorkPlane(anchor + position - findOnHost(oldPoints)));
    }

    void MepAnnotationText::FollowScale()
    {
        const auto* const view = ObjectCast<IModelView>(GetDocument()->GetElement(GetModelViewId()));
        const auto* const former =
            ObjectCast<IModelView>(m_ViewIdOfOriginal.IsValid() ? GetDocument()->GetElement(m_ViewIdOfOriginal)
                                                                : UserTransactionUtils::GetFormerElement(GetDocument(), GetModelViewId()));
        const bool isScaled = view && former && former->GetViewScale() != view->GetViewScale();
        if (isScaled)
            m_ViewIdOfOriginal = {};
        if (isScaled || m_IsNew || m_ViewIdOfOriginal.IsValid())
            StandBesideHost();
        m_IsNew = false;
        m_ViewIdOfOriginal = {};
    }

    void MepAnnotationText::TakeCodeOfSystem()
    {
        const IDocument* const document = GetDocument();
        const IMepCurve* const curve = document ? Converter::ToMepCurve(document->GetElement(m_HostElementId)) : nullptr;
        if (!curve)
            return;
        const IElement* const pSystemElement = document->GetElement(curve->GetMepSystemId());
        if (!pSystemElement)
            return void(Warn(L"pSystemElement为空"));
        const IMepSystem* const pSystem = Converter::ToMepSystem(pSystemElement);
        const IMepSystemType* const pSystemType = pSystem ? pSystem->GetSystemType() : nullptr;
        if (!pSystemType)
            return void(Warn(L"pSystemType为空"));
        SetCadStyleString(pSystemType->GetSystemCode());
    }

    OwnerPtr<IGraphicsElementShape> MepAnnotationText::GetAnnotationTextGrep() const
    {
        const Text* const text = GetInternalText();
        return text ? text->GetAnnotationTextGrep() : Warn(L"pInternalText为空");
    }

    void MepAnnotationText::GetBorderMargins(double& left, double& top, double& right, double& bottom) const
    {
        if (const Text* const text = GetInternalText())
            text->GetBorderMargins(left, top, right, bottom);
        else
            Warn(L"pInternalText为空");
    }

    // --- copying and moving ---

    void MepAnnotationText::Report(const ICopyContext&, ICopyStrategyReporter& reporter) const
    {
        reporter.ReportToKeep(m_StyleElementIdDeprecate);
        reporter.ReportToKeep(m_HostElementId);
    }

    void MepAnnotationText::UpdateAfterCopy(const ICopyContext& context)
    {
        const ElementId viewId = context.GetModelViewId();
        if (viewId.IsValid() && viewId != GetModelViewId())
            SetModelViewId(viewId);
        else
            m_ViewIdOfOriginal = GetModelViewId();
    }

    void MepAnnotationText::SetModelViewId(const ElementId& id)
    {
        Text* const text = GetInternalText();
        if (!text)
            return void(Warn(L"pInternalText为空"));
        if (text->GetModelViewId() == id)
            return;
        const IDocument* const pDoc = GetDocument();
        if (!pDoc)
            return void(Warn(L"pDoc为空"));
        const IModelView* const pModelView = ObjectCast<IModelView>(pDoc->GetElement(id));
        if (!pModelView)
            return void(Warn(L"pModelView为空"));
        const ElementId workPlaneId = pModelView->GetWorkPlaneId();
        if (!workPlaneId.IsValid())
            return void(Warn(L"workPlaneId无效"));
        SetWorkPlaneId(workPlaneId);
        text->SetModelViewId(id);
        IElementPosition::CreatePoint2dOnSingleAssociatedPlanePositionBehavior(m_pOwnerElement, workPlaneId, text->GetAnchorPosition(), Vector3d::UnitX,
                                                                               Vector3d::UnitY, 0.0);
        StandBesideHost();
    }

    bool MepAnnotationText::Transform(const Matrix4d& matrix)
    {
        if (!m_pOwnerElement)
            return Warn(L"pOwnerElement为空");
        IElementPosition* const pPosBehavior = m_pOwnerElement->GetElementPosition();
        if (!pPosBehavior)
            return Warn(L"pPosBehavior为空");
        pPosBehavior->Transform(matrix);
        return true;
    }
} // namespace tavo
