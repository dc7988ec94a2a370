// What texts on pipes cost in large buildings: moving a pipe with its text, and placing one more.
#include "Measure.h"
#include "Support/PipeDocument.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundModel/IModelView.h"

using namespace zund;
using namespace tavo;

namespace
{
    // Rows of pipes in one plan, each with a text.
    class TextDocument : public sample::PipeDocument
    {
    public:
        // Draws the pipes row by row, each row in a Change of its own, and leaves m_PipeIds.back()
        // and m_LastTextId as a pair: the last pipe and the text it hosts. MeasureMove relies on
        // that pair.
        explicit TextDocument(int count)
        {
            constexpr int RowLength = 100;
            for (int row = 0; row * RowLength < count; ++row)
                Change([&] {
                    // The last row may be shorter: 250 pipes would make rows of 100, 100 and 50,
                    // and the 20 of the small document make a single row of 20.
                    for (int i = 0; i < std::min(RowLength, count - row * RowLength); ++i)
                    {
                        const Vector3d start(i * 2000., row * 500., 2800);
                        m_PipeIds.push_back(Pipe::Create(MakeInput(start, start + Vector3d(1500, 0, 0)))->GetElementId());
                        m_LastTextId = AddText(m_PipeIds.back(), start);
                    }
                });
        }

        // Creates an element, so both callers wrap it in Change. The pipe becomes the host of the
        // text, and the plan m_PlanId the view it belongs to.
        ElementId AddText(const ElementId& pipeId, const Vector3d& position)
        {
            MepAnnotationTextInput input;
            input.Document = *this;
            input.ModelViewId = m_PlanId;
            input.CadStyleString = L"J";
            input.HostElementId = pipeId;
            input.TypeId = IMepAnnotationTextType::CreateAndGetMepAnnotationTypeId(*this, true);
            input.CategoryUid = TavoCategoryUniIdentities::BICU_COMMON_CURVE_TEXT_NOTES;
            input.TextAreaHeight = 3.5;
            input.WidthFactor = 0.7;
            input.Position = position;
            return IMepAnnotationText::Create(input)->GetOwnerElementId();
        }

        double MeasureMove()
        {
            // Changes its sign after each move, so the pipe goes 100 to the north and comes back,
            // however often the action is repeated.
            double direction = 1;
            const std::set<ElementId> ids{m_PipeIds.back(), m_LastTextId};
            return MeasureSeconds([&] {
                Change([&] {
                    const auto context = IElementMoveContext::CreateElementMoveContext(*this, ids, {0, direction * 100, 0});
                    for (const ElementId& id : ids)
                        (*this)->GetElement(id)->GetTransformationComponent()->Translate(*context);
                });
                direction = -direction;
            });
        }

        double MeasureAdding()
        {
            ElementId addedId;
            // The new text is deleted after each action, outside the measured time, so each
            // placing finds the same number of texts.
            return MeasureSeconds([&] { Change([&] { addedId = AddText(m_PipeIds.back(), {}); }); }, [&] { Change([&] { (*this)->DeleteElement(addedId); }); });
        }

    private:
        // Set before the constructor's body runs, which needs the plan for its first text.
        const ElementId m_PlanId = AddPlan()->GetElementId();
        ElementId m_LastTextId;
        std::vector<ElementId> m_PipeIds;
    };
} // namespace

int main()
{
    TextDocument small(20);
    TextDocument large(20000);
    const double smallMove = small.MeasureMove();
    bool isGood = ReportRatio("Moving a pipe with its text among 20,000 texts against 20", large.MeasureMove(), smallMove, 1.5);
    const double smallAdding = small.MeasureAdding();
    isGood &= ReportRatio("Placing a text among 20,000 against 20", large.MeasureAdding(), smallAdding, 1.5);
    return isGood ? 0 : 1;
}
