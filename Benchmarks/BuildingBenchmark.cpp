// What a designer waits for in a building of 100,000 elements with all its services, against one of 10,000: it has a tenth of the storeys.
#include "Host/SampleBuilding.h"
#include "Measure.h"
#include "Support/ProjectDocument.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/UserTransaction.h"

using namespace zund;

namespace
{
    class Building
    {
    public:
        explicit Building(int storeyCount) : m_Building(*m_Document, storeyCount, RoomsOnASide)
        {
            for (const host::Step& step : m_Building.GetSteps())
                Run(m_Document, step.Do);
        }

        double MeasureDiameter()
        {
            tavo::IMepCurve& pipe = *tavo::TavoAndZundElementConverter::ToMepCurve(m_Document->GetElement(m_Building.GetPipeId()));
            return MeasureSeconds([&] { Run(m_Document, [&] { return pipe.SetDiameter(pipe.GetDiameter() == 50 ? 40 : 50); }); });
        }

        double MeasureDeletion()
        {
            return MeasureSeconds([&] { Run(m_Document, [&] { return m_Document->DeleteElement(m_Building.GetPipeId()); }); },
                                  [&] { UndoRedoUtils::Undo(m_Document); });
        }

        double MeasureScale()
        {
            return MeasurePlan([](IModelView& plan, bool isOther) { plan.SetViewScale(isOther ? 0.02 : 0.01); });
        }
        double MeasureDetailLevel()
        {
            return MeasurePlan([](IModelView& plan, bool isOther) { plan.SetDetailLevel(isOther ? 1 : 2); });
        }

        double MeasureEdit()
        {
            double distance = 100;
            return MeasureSeconds([&] { MoveWall(m_Document, distance = -distance); });
        }
        double MeasureFirstEdit()
        {
            std::optional<ProjectDocument> opened;
            const auto open = [&] { opened.emplace(ProjectDocument::SaveAndOpen(m_Document)); };
            open();
            return MeasureSeconds([&] { MoveWall(*opened, 100); }, open);
        }

    private:
        static constexpr int RoomsOnASide = 22; // make 2,000 elements on each storey

        static void Run(IDocument* document, const std::function<bool()>& change)
        {
            if (!host::Run(*document, {"Change", change}))
                std::abort(); // nothing would be measured
        }

        void MoveWall(IDocument* document, double distance) const
        {
            Run(document, [&] { return host::Drag(*document, m_Building.GetPartitionId(), {distance, 0, 0}); });
        }

        double MeasurePlan(const std::function<void(IModelView&, bool isOther)>& change)
        {
            IModelView& plan = *IModelView::GetAllModelViews(m_Document).front();
            bool isOther = false;
            return MeasureSeconds([&] {
                isOther = !isOther;
                Run(m_Document, [&] { return change(plan, isOther), true; });
            });
        }

        ProjectDocument m_Document;
        host::SampleBuilding m_Building;
    };
} // namespace

int main()
{
    Building small(5), large(50);
    bool isGood = ReportRatio("Another diameter for one pipe in a building of 100,000 elements against 10,000", large.MeasureDiameter(), small.MeasureDiameter(), 2);
    isGood &= ReportRatio("Deleting a pipe in a building of 100,000 elements against 10,000", large.MeasureDeletion(), small.MeasureDeletion(), 3);
    isGood &= ReportRatio("Another scale of a plan in a building of 100,000 elements against 10,000", large.MeasureScale(), small.MeasureScale(), 4);
    isGood &= ReportRatio("Another detail level of a plan in a building of 100,000 elements against 10,000", large.MeasureDetailLevel(), small.MeasureDetailLevel(), 4);
    isGood &= ReportRatio("The first edit after opening a building of 100,000 elements against a later one", large.MeasureFirstEdit(), large.MeasureEdit(), 13);
    return isGood ? 0 : 1;
}
