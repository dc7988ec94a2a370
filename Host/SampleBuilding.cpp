#include "Host/SampleBuilding.h"

#include <algorithm>

#include "RukView/ILevel.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/IPipeSegment.h"
#include "TavoModelInterface/IPipeType.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundFoundation/Text.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;
using namespace tavo;

namespace host
{
    namespace
    {
        constexpr double StoreyHeight = 3600;
        constexpr double PipeHeight = 2800;

        void AddView(IDocument& document, const wchar_t* type, const std::wstring& name, int detailLevel, const ElementId& workPlaneId)
        {
            IModelView* const view = IModelView::Create(&document, type, name);
            view->SetDetailLevel(detailLevel);
            view->SetViewScale(0.02);
            if (workPlaneId.IsValid())
                view->SetWorkPlaneId(workPlaneId);
        }
    } // namespace

    bool Run(IDocument& document, const Step& step)
    {
        const OwnerPtr<IUserTransaction> transaction = IUserTransaction::Create(&document, FromUtf8(step.Name), false);
        return transaction && step.Do() && transaction->Commit();
    }

    std::vector<Step> SampleBuilding::GetSteps()
    {
        return {
            {"Levels and views:", [this] { return AddLevelsAndViews(); }},
            {"A type of pipe:", [this] { return AddPipeType(); }},
            {"Pipes drawn:", [this] { return DrawPipes(); }},
        };
    }

    bool SampleBuilding::AddLevelsAndViews()
    {
        m_LevelId = ruk::ILevel::Create(&m_Document, L"1F", 0)->GetElementId();
        ruk::ILevel::Create(&m_Document, L"2F", StoreyHeight);
        const ElementId workPlaneId = IWorkPlane::Create(&m_Document, m_LevelId)->GetElementId();
        AddView(m_Document, IModelView::PlanViewType, L"1F, fine", 2, workPlaneId);
        AddView(m_Document, IModelView::PlanViewType, L"1F, medium", 1, workPlaneId);
        AddView(m_Document, IModelView::PlanViewType, L"1F, coarse", 0, workPlaneId);
        AddView(m_Document, IModelView::View3DViewType, L"3D", 2, workPlaneId);
        return true;
    }

    bool SampleBuilding::AddPipeType()
    {
        const std::vector<IElement*> segments = m_Document.GetElementsByCategory(TavoCategoryUniIdentities::BICU_PIPE_SEGMENT);
        if (segments.empty())
            return false;
        PipeTypeInput input;
        input.Document = &m_Document;
        input.Name = L"Heating";
        input.RoutingPreferenceInput.Rules[RoutingPreferenceRuleGroupType::Segments] = {{1000, 0, segments.back()->GetElementId()}};
        const IPipeType* const type = IPipeType::Create(input);
        m_PipeTypeId = type ? type->GetElementId() : ElementId();
        return type != nullptr;
    }

    ElementId SampleBuilding::DrawPipe(const Vector3d& start, const Vector3d& end, double diameter)
    {
        PipeInput input;
        input.Document = &m_Document;
        input.TypeId = m_PipeTypeId;
        input.LevelId = m_LevelId;
        input.CategoryUid = TavoCategoryUniIdentities::BICU_PIPE_CURVE;
        input.StartPoint = start;
        input.EndPoint = end;
        input.Diameter = diameter;
        const IPipe* const pipe = IPipe::Create(input);
        return pipe ? pipe->GetElementId() : ElementId();
    }

    bool SampleBuilding::DrawPipes()
    {
        m_MainId = DrawPipe({0, 0, PipeHeight}, {3000, 0, PipeHeight}, 100);
        const ElementId ids[] = {m_MainId,
                                 DrawPipe({3000, 0, PipeHeight}, {6000, 0, PipeHeight}, 100),
                                 DrawPipe({6000, 0, PipeHeight}, {6000, 3000, PipeHeight}, 100),
                                 DrawPipe({6000, 3000, PipeHeight}, {6000, 3000, 0}, 100),
                                 DrawPipe({3000, 0, PipeHeight}, {3000, 2000, PipeHeight}, 50),
                                 DrawPipe({3000, 2000, PipeHeight}, {3000, 4000, PipeHeight}, 25)};
        return std::ranges::all_of(ids, &ElementId::IsValid);
    }

    std::vector<NamedView> GetViews(const IDocument& document)
    {
        std::vector<NamedView> views;
        for (IModelView* const view : IModelView::GetAllModelViews(&document))
            views.push_back({view, view->GetBasicInformation()->GetName()});
        return views;
    }

    std::vector<ElementId> GetDrawnElementIds(const IDocument& document)
    {
        std::vector<ElementId> ids;
        for (const IElement* const element : document.GetAllElements())
            if (element->GetElementModelShape()->GetGraphicsElementShape())
                ids.push_back(element->GetElementId());
        return ids;
    }

    std::map<const char*, size_t> CountElements(const IDocument& document)
    {
        std::map<const char*, size_t> counts;
        for (const IElement* const element : document.GetAllElements())
            ++counts[TavoAndZundElementConverter::ToPipe(element)         ? "pipes"
                     : TavoAndZundElementConverter::ToMepFitting(element) ? "fittings"
                                                                          : "other elements"];
        return counts;
    }
} // namespace host
