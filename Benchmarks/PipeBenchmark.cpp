// What pipes cost: drawing more of them, moving one among many, and the memory of one more.
#include <malloc.h>

#include <algorithm>
#include <deque>

#include "Measure.h"
#include "Support/PipeDocument.h"
#include "TavoModelInterface/IPipingSystem.h"

using namespace zund;
using namespace tavo;

namespace
{
    // Rows of equal pipes, the next one 500 mm to the north. Each is drawn in one go.
    std::vector<Pipe*> DrawPipes(sample::PipeDocument& document, int count)
    {
        constexpr int RowLength = 100;
        std::vector<Pipe*> pipes;
        for (int row = 0; row * RowLength < count; ++row)
            document.Change([&] {
                for (int i = 0; i < std::min(RowLength, count - row * RowLength); ++i)
                {
                    const Vector3d start(i * 2000., row * 500., 2800);
                    pipes.push_back(Pipe::Create(document.MakeInput(start, start + Vector3d(1500, 0, 0))));
                }
            });
        return pipes;
    }

    // Each time in a document of its own, which stays: in memory used again, small drawings would find themselves in the processor's cache.
    double MeasureDrawing(int count)
    {
        std::deque<sample::PipeDocument> documents(1);
        return MeasureSeconds([&] { DrawPipes(documents.back(), count); }, [&] { documents.emplace_back(); });
    }

    // Each fifty pipes are a system.
    double MeasureMove(int count)
    {
        sample::PipeDocument document;
        const std::vector<Pipe*> pipes = DrawPipes(document, count);
        document.Change([&] {
            MepSystemTypeInput type;
            type.Document = document;
            type.Name = L"Heating";
            type.SystemClassification = MEPSystemClassification{21};
            MepSystemInput input;
            input.Document = document;
            input.SystemTypeId = IPipingSystemType::Create(type)->GetElementId();
            IPipingSystem* system = nullptr;
            for (int i = 0; i < count; ++i)
            {
                if (i % 50 == 0)
                    system = IPipingSystem::Create(input);
                system->Add(pipes[i]->GetConnectorManager()->GetConnectorById(0));
            }
        });
        const IElement* const moved = pipes[count / 2]->GetOwnerElement();
        double direction = 1;
        return MeasureSeconds([&] {
            document.Change([&] { moved->GetTransformationComponent()->Transform(Matrix4d::MakeTranslate({0, direction * 100, 0})); });
            direction = -direction;
        });
    }
} // namespace

int main()
{
    const double smallDrawing = MeasureDrawing(1000);
    bool isGood = ReportRatio("Drawing 10,000 pipes against 1,000, a hundred at a time", MeasureDrawing(10000), smallDrawing, 12);
    const double smallMove = MeasureMove(50);
    isGood &= ReportRatio("Moving one pipe among 50,000 against 50", MeasureMove(50000), smallMove, 1.5);

    sample::PipeDocument document;
    DrawPipes(document, 10000);
    const size_t before = mallinfo2().uordblks;
    DrawPipes(document, 10000);
    std::printf("Memory of one more pipe of a size that exists: %zu bytes\n", (mallinfo2().uordblks - before) / 10000);
    return isGood ? 0 : 1;
}
