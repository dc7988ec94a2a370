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
        // Draws into a temporary document and then keeps only a copy that was saved and opened
        // again, so what is measured works on a building as it comes from a file.
        explicit Building(int storeyCount)
        {
            constexpr int roomsOnASide = 22; // make 2,000 elements on each storey
            const ProjectDocument drawn;
            host::SampleBuilding building(*drawn, storeyCount, roomsOnASide);
            for (const host::Step& step : building.GetSteps())
                Run(drawn, step.Do);
            // An id is kept and not a pointer, because it must still find the pipe in the copy
            // that Open makes, where the elements are other objects.
            m_PipeId = building.GetPipeId();
            Open(drawn);
        }

        double MeasureDiameter()
        {
            tavo::IMepCurve& pipe = *tavo::TavoAndZundElementConverter::ToMepCurve(GetDocument().GetElement(m_PipeId));
            // Goes back and forth between 50 and 40, so each action is a real change. A pipe of
            // another size gets 50 in the first action, which isn't timed.
            return MeasureSeconds([&] { Run(&GetDocument(), [&] { return pipe.SetDiameter(pipe.GetDiameter() == 50 ? 40 : 50); }); });
        }

        double MeasureDeletion()
        {
            // Undo brings the pipe back before the next action, under the same id, and its time
            // doesn't count.
            return MeasureSeconds([&] { Run(&GetDocument(), [&] { return GetDocument().DeleteElement(m_PipeId); }); },
                                  [&] { UndoRedoUtils::Undo(&GetDocument()); });
        }

        double MeasureScale()
        {
            return MeasurePlan([](IModelView& plan, bool isOther) { plan.SetViewScale(isOther ? 0.02 : 0.01); });
        }
        double MeasureDetailLevel()
        {
            return MeasurePlan([](IModelView& plan, bool isOther) { plan.SetDetailLevel(isOther ? 1 : 2); });
        }

        double MeasureDrag()
        {
            return MeasureSeconds([&] { Drag(); });
        }
        double MeasureFirstDrag()
        {
            // Opens once before measuring, since earlier measurements may have dragged in this
            // document, and again after each action. So each drag is the first one in its
            // document.
            const auto openAgain = [&] { Open(&GetDocument()); };
            openAgain();
            return MeasureSeconds([&] { Drag(); }, openAgain);
        }

    private:
        static void Run(IDocument* document, const std::function<bool()>& change)
        {
            // A change that reports failure ends the program.
            if (!host::Run(*document, {"Change", change}))
                std::abort(); // nothing would be measured
        }

        IDocument& GetDocument() { return **m_Document; }
        // The argument is evaluated before emplace destroys the old document, so `saved` may be
        // the document held now. References into the old one are invalid afterwards.
        void Open(IDocument* saved) { m_Document.emplace(ProjectDocument::SaveAndOpen(saved)); }

        // Some 500 elements of its storey follow the pipe.
        void Drag()
        {
            // The sign changes with each drag: down 50, then up 50. A copy opened in between has
            // the last drag in its file, so the pipe still stays near its place.
            m_Distance = -m_Distance;
            Run(&GetDocument(), [&] { return host::Drag(GetDocument(), m_PipeId, {0, 0, m_Distance}); });
        }

        double MeasurePlan(const std::function<void(IModelView&, bool isOther)>& change)
        {
            IModelView& plan = *IModelView::GetAllModelViews(&GetDocument()).front();
            bool isOther = false;
            return MeasureSeconds([&] {
                isOther = !isOther;
                // The comma makes the result true, as `change` returns nothing that could tell of
                // a failure.
                Run(&GetDocument(), [&] { return change(plan, isOther), true; });
            });
        }

        std::optional<ProjectDocument> m_Document;
        ElementId m_PipeId;
        double m_Distance = 50;
    };
} // namespace

int main()
{
    Building small(5), large(50);
    bool isGood = ReportRatio("Another diameter for one pipe in a building of 100,000 elements against 10,000", large.MeasureDiameter(), small.MeasureDiameter(), 2);
    isGood &= ReportRatio("Deleting a pipe in a building of 100,000 elements against 10,000", large.MeasureDeletion(), small.MeasureDeletion(), 3);
    isGood &= ReportRatio("Another scale of a plan in a building of 100,000 elements against 10,000", large.MeasureScale(), small.MeasureScale(), 4);
    isGood &= ReportRatio("Another detail level of a plan in a building of 100,000 elements against 10,000", large.MeasureDetailLevel(), small.MeasureDetailLevel(), 4);
    // The two arguments may be evaluated in either order: one opens the building anew for each
    // drag, the other has its first drag outside the timing.
    isGood &= ReportRatio("Dragging a pipe right after a building of 100,000 elements was opened against later", large.MeasureFirstDrag(), large.MeasureDrag(), 13);
    return isGood ? 0 : 1;
}
