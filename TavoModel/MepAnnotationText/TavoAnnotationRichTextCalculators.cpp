#include "TavoModel/MepAnnotationText/TavoAnnotationRichTextCalculators.h"

#include "TavoModel/ElementPosition/PlaceInputs.h"
#include "TavoModel/MepAnnotationText/TavoAnnotationText.h"
#include "TavoModel/MepCurve/MepCurveKind.h"
#include "TavoModelInterface/AnnotationTextUtil.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/IModelView.h"

using namespace zund;

namespace tavo
{
    MepAnnotationText* AnnotationTextCalculator::GetText() const
    {
        auto* const pText = dynamic_cast<MepAnnotationText*>(AnnotationTextUtil::GetAnnotationText(GetTarget()));
        return pText ? pText : Warn(L"pAnnotationText为空");
    }

    const IElement* AnnotationTextCalculator::FindHost() const
    {
        const MepAnnotationText* const text = GetText();
        return text ? GetDocument()->GetElement(text->GetHostElementId()) : nullptr;
    }

    void AnnotationTextCalculator::ReportWorkPlane(std::vector<RegenDataId>* ids) const
    {
        const MepAnnotationText* const text = GetText();
        if (const IWorkPlane* const plane = text ? ObjectCast<IWorkPlane>(GetDocument()->GetElement(text->GetWorkPlaneId())) : nullptr)
            ids->push_back(plane->GetWorkPlaneRdId());
    }

    void AnnotationTextContentCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const auto* const kind = dynamic_cast<const MepCurveKind*>(TavoAndZundElementConverter::ToMepCurve(FindHost()));
        if (const RegenDataId id = kind ? kind->GetMepSystemChangeRdId() : RegenDataId(); id.OwnerElementId.IsValid())
            ids->push_back(id);
    }

    void AnnotationTextContentCalculator::Execute()
    {
        if (MepAnnotationText* const text = GetText())
            text->TakeCodeOfSystem();
    }

    void AnnotationTextHostElementMoveCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        if (const IElement* const host = FindHost())
            ids->push_back(host->GetElementModelShape()->GetGraphicsShapeRdId());
        ReportWorkPlane(ids);
    }

    void AnnotationTextHostElementMoveCalculator::Execute()
    {
        if (MepAnnotationText* const text = GetText())
            text->FollowHost();
    }

    void AnnotationTextScaleCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const IModelView* const view = FindHost() ? ObjectCast<IModelView>(GetDocument()->GetElement(GetText()->GetModelViewId())) : nullptr;
        if (view)
            ids->push_back(view->GetModelViewRdId());
    }

    void AnnotationTextScaleCalculator::Execute()
    {
        if (MepAnnotationText* const text = GetText())
            text->FollowScale();
    }

    void TavoTextUpdateByStyleCalculator::ReportInputDataIds(std::vector<RegenDataId>* ids) const
    {
        const MepAnnotationText* const text = GetText();
        if (!text)
            return;
        const IModelView* const pModelView = ObjectCast<IModelView>(GetDocument()->GetElement(text->GetModelViewId()));
        if (!pModelView)
            return void(Warn(L"pModelView为空"));
        ids->push_back(pModelView->GetModelViewRdId());
        const IElementPosition* const pPositionBehavior = GetTarget()->GetElementPosition();
        if (!pPositionBehavior)
            return void(Warn(L"pPositionBehavior指针无效"));
        ids->push_back(pPositionBehavior->GetPositionRdId());
        if (!ReportPlane(GetDocument()->GetElement(pPositionBehavior->GetPlaneElementId()), ids))
            return void(Warn(L"pPositionReportComponent指针无效"));
        ReportWorkPlane(ids);
        ids->push_back(text->GetStyleElementIdRdId());
    }

    void TavoTextUpdateByStyleCalculator::Execute()
    {
        AnnotationTextUtil::UpdateTextStyle(ObjectCast<IGenericElement>(GetTarget()));
    }
} // namespace tavo
