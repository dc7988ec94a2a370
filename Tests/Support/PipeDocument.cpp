/*
 * Fills a new project with a level, a pipe segment and a pipe type in one transaction, and keeps
 * their ids for what is drawn later. AddPipe passes its points through MakeInput, which adds those
 * ids and the diameter, and AddCurve then creates the pipe in a transaction of its own. Pipes and
 * plans therefore rely on the constructor having run.
 */
#include "Support/PipeDocument.h"

#include "TavoModelInterface/IPipeSegment.h"
#include "TavoModelInterface/IPipeType.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"

using namespace zund;
using namespace tavo;

namespace sample
{
    PipeDocument::PipeDocument()
    {
        IDocument* const document = *this;
        Change([&] {
            LevelId = ruk::ILevel::Create(document, L"1F", 0)->GetElementId();
            SegmentId =
                IPipeSegment::Create({document, L"Steel", L"", 0.01, {{15, 13, 17}, {20, 18, 22}, {25, 22, 28}, {32, 29, 35}, {100, 94, 106}}})->GetElementId();
            PipeTypeInput type;
            type.Document = document;
            type.Name = L"Steel";
            // The rule refers to the segment by id, so the segment has to be created before the
            // type.
            type.RoutingPreferenceInput.Rules[RoutingPreferenceRuleGroupType::Segments] = {{1000, 0, SegmentId}};
            PipeTypeId = IPipeType::Create(type)->GetElementId();
        });
    }

    PipeInput PipeDocument::MakeInput(const Vector3d& start, const Vector3d& end, double diameter) const
    {
        PipeInput input = MakeCurveInput<PipeInput>(PipeTypeId, TavoCategoryUniIdentities::BICU_PIPE_CURVE, start, end);
        input.Diameter = diameter;
        return input;
    }

    Pipe* PipeDocument::AddPipe(const Vector3d& start, const Vector3d& end, double diameter)
    {
        return AddCurve<Pipe>(MakeInput(start, end, diameter));
    }

    IModelView* PipeDocument::AddPlan()
    {
        // Assigned inside the action, which Change runs at once, so it is set by the time it is
        // returned.
        IModelView* plan = nullptr;
        Change([&] {
            plan = IModelView::Create(*this, IModelView::PlanViewType, L"1F");
            plan->SetWorkPlaneId(IWorkPlane::Create(*this, LevelId)->GetElementId());
        });
        return plan;
    }
} // namespace sample
